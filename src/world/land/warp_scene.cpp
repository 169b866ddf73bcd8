#include "world/land/warp_scene.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "engine/ui/ui.h"
#include "net/net.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/home/building.h"
#include "rules/home/realty.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/social/jail.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"
#include "world/combat/monsters.h"
#include "world/land/site_stream.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"
#include "world/village/village.h"

#include <algorithm>

namespace {

constexpr double PAD_LEAST = 0.5;  // s that the invisible floor under an arriving player stays at least
constexpr double PAD_MOST  = 10;
constexpr double EVERY     = 0.4;
constexpr double VEIL_MOST  = 3;     // s: then one sees the place, even if parts of it are still missing
constexpr double VEIL_FADES = 0.25;

struct Goal {
	Vec3        to;
	double      yaw;
	std::string name;
};

// One arrives at the zone's edge. If the zone has a dungeon, its gate is straight ahead.
Goal goal_at(const Stage& stage, const MonsterSite& site) {
	Vec3 gate = site.origin;
	for (auto* dungeon : Dungeon::defs(stage.game.data)) {
		if (site.dungeon.empty() ? dungeon->zone != site.id : dungeon->id != site.dungeon) continue;
		const Vec2 door = stage.dungeons.of(*dungeon).entrance;
		gate += Vec3{door.x, 0, door.y};
		break;
	}
	const Vec3 to = Warp::arrival_point(site.origin, site.radius, Village::REVIVE_POINT);
	return {to, Warp::face_yaw(to, gate), site.name};
}

}  // namespace

WarpScene::WarpScene(Stage& stage) : _stage(stage), _veil(stage.ui.layer(Layers::UNDER_WATER)) {
	_veil.add<Fill>(Colour{0.03, 0.045, 0.08}).place = Place::whole();
	_veil.visible = false;
	_stage.wishes.warp_requested.connect(*this, [this](std::string id) { request(id); });
}

void WarpScene::go(const Vec3& to, std::optional<double> yaw, bool pad) {
	_stage.ground.build_now(to);
	double ground = _stage.terrain.height(to.x, to.z);
	if (pad) {
		if (_pad) _pad->remove_now();
		_pad     = _stage.root().make<StaticBody>("LandingPad", std::vector{Collider::box({6, 0.4, 6})}, Vec3{to.x, ground - 0.2, to.z});
		_pad_age = 0;
	}
	_stage.body.warp_to({to.x, std::max(to.y, ground + 1), to.z}, yaw);
	moved();
	if (all_stands()) return;
	_veil.visible = true;
	_veil.opacity = 1;
	_veiled       = 0;
}

bool WarpScene::all_stands() const {
	const Vec3 here = _stage.body.world_at();
	return _stage.ground.stands_round(here) && _stage.sites.stands_round(here) && !_stage.monsters.coming();
}

bool WarpScene::veiled() const { return _veil.visible && _veil.opacity == 1; }

void WarpScene::lift_veil() {
	if (!_veil.visible) return;
	const double dt = _stage.frame.real_seconds();
	_veiled += dt;
	if (veiled() && _veiled < VEIL_MOST && !all_stands()) return;
	_veil.opacity = std::max(0.0, _veil.opacity - dt / VEIL_FADES);
	_veil.visible = _veil.opacity > 0;
}

// Each player in a room has a place of their own, arranged like the seeds of a sunflower.
void WarpScene::meet(const Vec3& to, std::optional<double> yaw) {
	constexpr double TURN = 2.4, APART = 0.55;  // radians, m
	const int        seat = int(_stage.net.me()) % ServerSlots::MAX_PLAYERS;
	const double     away = APART * std::sqrt(seat);
	go(to + Vec3{away * std::cos(TURN * seat), 0, away * std::sin(TURN * seat)}, yaw);
}

void WarpScene::tick_pad(double dt) {
	if (!_pad) return;
	_pad_age += dt;
	if ((_stage.body.on_floor() && _pad_age > PAD_LEAST) || _pad_age > PAD_MOST) _pad->remove_later();
}

const std::vector<MonsterSite>& WarpScene::sites() {
	if (!_sites.empty()) return _sites;
	const GameData& data = _stage.game.data;
	for (auto& zone : data.zones) _sites.push_back({zone.id, zone.name, zone.origin, zone.radius, zone.dungeon});
	for (auto& dungeon : data.dungeons)
		if (!data.zones.has(dungeon.zone))
			_sites.push_back({"dungeon_" + dungeon.id, dungeon.name, Dungeon::origin(data, dungeon), _stage.dungeons.of(dungeon).radius, dungeon.id});
	return _sites;
}

void WarpScene::tick(double dt) {
	tick_pad(dt);
	lift_veil();
	_stage.surroundings.warp_point = _here;
	_stage.surroundings.no_warp    = blocked();
	_wait -= dt;
	if (_wait > 0) return;
	_wait = EVERY;

	Vec3 player = _stage.body.world_at();
	discover(player);
	_here = place_at(player);
	_monster_near = _stage.monsters.threaten(Warp::MONSTER_BLOCK);
}

std::string WarpScene::blocked() const {
	return held_back.empty() ? std::string(Warp::blocked_reason(_monster_near, _stage.game.jail.locked(), _stage.game.player.hp <= 0)) : held_back;
}

void WarpScene::discover(const Vec3& player) {
	bool night = Daylight::is_night(GameTime::day_progress(_stage.clock()));
	for (auto& site : sites()) {
		const DungeonDef* dungeon = _stage.game.data.dungeons.find(site.dungeon);
		if (dungeon && !Dungeon::is_revealed(*dungeon, _stage.character(), night)) continue;
		if (!Warp::in_range(player, site.origin, site.radius) || !Warp::discover(_stage.character().warps, site.id)) continue;
		_stage.sfx.play("levelup");
		const std::string how = _stage.input.answered(Key::H) ? _stage.game.platform.hint(" 이제 H를 눌러 여기로 순간이동할 수 있어.", " 이제 [순간이동]으로 여기에 올 수 있어.") : "";
		_stage.toast(fill("%s 발견!%s", site.name, how));
	}
}

std::string WarpScene::place_at(const Vec3& player) const {
	if (flat_distance(player, {0, 0, 0}) <= Village::RADIUS) return Warp::VILLAGE_ID;
	for (auto& zone : _stage.game.data.zones)
		if (flat_distance(player, zone.origin) <= zone.radius) return zone.id;
	const MapSite     site = _stage.map.site_for(WorldMap::chunk_of(player.x, player.z));
	const std::string land = Realty::land_id(site.chunk);
	return Realty::at_plot(site, player) && Realty::owns(_stage.character(), land) ? Warp::land_warp_id(land) : "";
}

void WarpScene::request(const std::string& id) {
	if (const std::string why = blocked(); !why.empty()) return _stage.toast(fill("지금은 못 써 — %s", why));
	if (std::string land = Warp::land_id_of(id); !land.empty()) return go_to_land(land);
	if (!Warp::is_found(_stage.character().warps, id)) return _stage.toast("아직 안 가 본 곳이야. 한 번은 걸어가야 해!");

	Goal goal{Village::REVIVE_POINT, Village::REVIVE_FACING, Warp::VILLAGE_NAME};
	if (id != Warp::VILLAGE_ID) {
		const auto site = std::find_if(sites().begin(), sites().end(), [&](const MonsterSite& one) { return one.id == id; });
		if (site == sites().end()) return _stage.toast("거기가 어딘지 모르겠어…");
		goal = goal_at(_stage, *site);
	}
	meet(goal.to, goal.yaw);
	arrive(fill("%s 도착!", goal.name));
}

void WarpScene::go_to_land(const std::string& land) {
	auto chunk = Realty::chunk_of(land);
	if (!chunk || !Realty::owns(_stage.character(), land)) return _stage.toast("그건 이제 내 땅이 아니야.");
	MapSite site = _stage.map.site_for(*chunk);
	_stage.ground.level_site(*chunk);
	const Building::Arrival to = Building::arrival_cell(_stage.character().lands[land].blocks);
	go(Realty::plot_origin(site, _stage.terrain) + Vec3{to.cell.x + 0.5, PlayerBody::HEIGHT / 2 + to.lift + 0.05, to.cell.z + 0.5}, to.yaw, false);
	arrive(fill(_stage.game.platform.hint("%s 도착! B를 눌러 집을 지어 봐.", "%s 도착! [집짓기]를 눌러 집을 지어 봐."), site.name));
	came_home();
}

void WarpScene::arrive(const std::string& text) {
	_stage.hud.windows.close();  // windows are closed: after arriving, one wants to look round and walk
	_stage.sfx.play("levelup");
	_stage.toast(text);
}
