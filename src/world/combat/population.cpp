#include "world/combat/population.h"

#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "core/wall_clock.h"
#include "engine/scene/scene.h"
#include "net/net.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/player/player.h"
#include "rules/sky/day_number.h"
#include "world/combat/fights.h"
#include "world/combat/monster_key.h"
#include "world/combat/monsters.h"
#include "world/land/site_stream.h"
#include "world/land/terrain_stream.h"
#include "world/land/warp_scene.h"
#include "world/stage.h"

#include <algorithm>

namespace {

constexpr size_t MIX_SPECIES = 8;    // kinds of monsters that a zone without its own borrows from others
constexpr double RIM         = 1.5;  // m that they keep inside
constexpr int    GROUPS      = 3;    // groups of three monsters in a high field

}  // namespace

Population::Population(Stage& stage) : _stage(stage) {
	_stage.sites.dressed.connect(*this, [this](Node&, const MapSite& site) {
		if (site.kind == "high_field") fill_field(site);
	});
	_stage.game.data.data_changed.connect(*this, [this](const std::string& kind) {
		if (kind == "monsters" || kind == "all") welcome_newcomers();
	});
}

static std::string names(const std::vector<const Monster*>& folk) {
	std::string all;
	for (auto* monster : folk) all += monster->id + " ";
	return all;
}

// The workshop has changed who lives in a zone: the zone is emptied, and filled again at the next look.
void Population::welcome_newcomers() {
	for (const MonsterSite& site : _stage.warps.sites()) {
		auto found = _folk.find(site.id);
		if (found == _folk.end() || names(folk_of(site)) == found->second.kinds) continue;
		if (found->second.holder) found->second.holder->remove_later();
		_folk.erase(found);
	}
}

// First empties what was left: else it would take the room of what comes.
void Population::look() {
	for (const MonsterSite& site : _stage.warps.sites())
		if (site.dungeon.empty()) empty_if_left(site.id, false);
	for (const MonsterSite& site : _stage.warps.sites())
		if (site.dungeon.empty() && _stage.monsters.away(site.origin) - site.radius <= LOAD_PAD) fill_zone(site);
	look_at_fields();
}

// Empties a zone when all players have left it. Also when a room was joined while the zone held fewer monsters than others
// see there: then it is filled anew.
void Population::empty_if_left(const std::string& id, bool stands) {
	auto found = _folk.find(id);
	if (found == _folk.end()) return;
	Folk& folk = found->second;
	if (folk.holder) {
		const bool left = !stands && _stage.monsters.away(folk.centre) - folk.radius > UNLOAD_PAD;
		folk.holder->visible = stands || _stage.monsters.from_me(folk.centre) - folk.radius <= UNLOAD_PAD;  // hidden while the player here is too far away to see them
		if (!left && (folk.whole || _stage.net.alone())) return;
		folk.holder->remove_later();
		_stage.fights.kills.forget_helpers(id);
	}
	_folk.erase(found);
}

// The monsters of a high field. Round the player here they come when the field has been built; round other players nothing
// of the field is built except its monsters.
void Population::look_at_fields() {
	for (auto field = _fields.begin(); field != _fields.end();) {
		const MapSite site   = field->second;
		const bool    stands = _stage.sites.holder(site.chunk);
		empty_if_left(site.name, stands);
		if (stands) fill_field(site);
		field = _folk.count(site.name) ? std::next(field) : _fields.erase(field);
	}
}

void Population::look_round(const Vec3& player) {
	for (Chunk chunk : WorldMap::chunks_around(WorldMap::chunk_of(player.x, player.z), 1)) {
		if (_fields.count(chunk) || _stage.sites.holder(chunk) || flat_distance(player, WorldMap::chunk_center(chunk)) > LOAD_PAD) continue;
		if (const MapSite site = _stage.map.site_for(chunk); site.kind == "high_field") fill_field(site);
	}
}

// Levels the land round monsters that fight far away from here, so that they stand at the height that the players there
// see.
void Population::open_ground(const Vec3& at, Node& holder) {
	if (_stage.ground.ready_at(at)) return;
	for (Chunk chunk : WorldMap::chunks_around(WorldMap::chunk_of(at.x, at.z), 1)) _stage.monsters.bring(holder, [this, chunk](Node&) { _stage.ground.level_site(chunk); });
}

void Population::tick() {
	const std::vector<Peer>& peers = _stage.net.peers;
	if (_stage.net.role() == Net::Host && !peers.empty()) look_round(peers[_turn++ % peers.size()].now.at);
}

std::vector<const Monster*> Population::folk_of(const MonsterSite& site) const {
	const GameData& data = _stage.game.data;
	std::vector<const Monster*> folk;
	for (auto& monster : data.monsters)
		if (monster.zone == site.id) folk.push_back(&monster);
	const Zone* zone = data.zones.find(site.id);
	if (folk.empty() && zone && zone->levels) {
		auto [lowest, highest] = *zone->levels;
		for (auto& monster : data.monsters)
			if (folk.size() < MIX_SPECIES && monster.level >= lowest && monster.level <= highest) folk.push_back(&monster);
	}
	std::sort(folk.begin(), folk.end(), [](auto* a, auto* b) { return std::tie(a->level, a->id) < std::tie(b->level, b->id); });
	return folk;
}

void Population::fill_zone(const MonsterSite& site) {
	if (_folk.count(site.id)) return;
	const std::vector<const Monster*> folk = folk_of(site);
	const Zone* zone = _stage.game.data.zones.find(site.id);
	const int want  = zone ? zone->mobs : 0;
	const int all   = SpawnPlan::target_count(site.radius, int(folk.size()), false, want);
	const int here  = _stage.net.alone() ? SpawnPlan::target_count(site.radius, int(folk.size()), _stage.light(), want) : all;
	const int count = std::min(here, _stage.monsters.room());
	if (folk.empty() || count <= 0) return;

	Node& holder   = _stage.root().make<Node>("mobs_" + site.id);
	_folk[site.id] = {holder, site.origin, site.radius, count == all, names(folk)};
	open_ground(site.origin, holder);

	std::vector<int>  sizes = SpawnPlan::pack_sizes(site.id, count, int(folk.size()));
	Vec2              gate  = SpawnPlan::entrance(site.origin, site.radius, Warp::ARRIVE_PAD);
	std::vector<Vec2> spots = SpawnPlan::pack_spots(site.id, site.radius, int(sizes.size()), gate);
	int64_t           day   = DayNumber::today(_stage.game.clock, _stage.character().daily.day);
	int               slot  = 0;
	for (size_t pack = 0; pack < sizes.size(); pack++)
		for (int member = 0; member < sizes[pack]; member++, slot++) {
			const Vec2 at = spots[pack] + SpawnPlan::member_offset(site.id, int(pack), member, sizes[pack]);
			_stage.monsters.bring(holder, [=, this, kind = folk[pack % folk.size()]->id](Node& holder) {
				const Monster* record = _stage.game.data.monsters.find(kind);
				if (!record) return;
				auto& monster = _stage.monsters.make(*record, _stage.terrain.snap(site.origin + Vec3{at.x, 0, at.y}, 0), {site.origin, site.radius - RIM}, holder,
				                                     MonsterKey{site.id, slot}.text());
				monster.roams = true;
				monster.zone  = site.id;
				if (!monster.follows_host() && SpawnPlan::is_rare(site.id, day, slot)) monster.make_rare();  // else its host says so
			});
		}
	_stage.monsters.look();
}

void Population::fill_field(const MapSite& site) {
	const auto folk = WorldMap::pick_monsters(_stage.game.data.monsters, site.level);
	if (folk.empty() || _folk.count(site.name)) return;
	const int count = std::min(GROUPS * GROUPS, _stage.monsters.room());
	if (count <= 0) return;

	Node& holder        = _stage.root().make<Node>("folk_" + site.name);
	_folk[site.name]    = {holder, site.center, site.radius, count == GROUPS * GROUPS};
	_fields[site.chunk] = site;
	open_ground(site.center, holder);
	for (int i = 0; i < count; i++)
		_stage.monsters.bring(holder, [=, this, kind = folk[size_t(i) % folk.size()]->id](Node& holder) {
			const Monster* record = _stage.game.data.monsters.find(kind);
			if (!record) return;
			Random random(StableHash::fnv31(fill("%d:%d:mob%d", site.chunk.x, site.chunk.z, i)));
			double angle = random.real(0, TAU), far = random.real(5, site.radius - 4);
			Vec3   middle = _stage.terrain.snap(site.center, 0);
			Vec3   at     = _stage.terrain.snap(middle + Vec3{std::cos(angle) * far, 0, std::sin(angle) * far}, 0);
			_stage.monsters.make(*record, at, {middle, site.radius - RIM}, holder, MonsterKey{site.name, i}.text()).zone = site.name;
		});
	_stage.monsters.look();
}
