#include "world/dungeon/dungeon_scene.h"

#include <algorithm>

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "models/places/dungeon_kit.h"
#include "net/net.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/game.h"
#include "rules/monsters/loot.h"
#include "rules/monsters/spawn_plan.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/window_memory.h"
#include "sound/sfx.h"
#include "world/character_session.h"
#include "world/combat/fights.h"
#include "world/combat/monster_key.h"
#include "world/combat/monsters.h"
#include "world/combat/population.h"
#include "world/land/warp_scene.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/use_key.h"
#include "world/village/signs.h"
#include "world/village/village.h"

namespace {

constexpr const char* BOSS_ROOM = "보스방";  // how the way line calls it
constexpr double RUN_MARGIN  = 8;     // m outside of the dungeon where the player still counts as being inside
constexpr double CLEAR_FOR   = 45;    // s until the monsters of a cleared room come back
constexpr double BOSS_AWAY   = 180;   // s: time enough for the chest and the way out
constexpr double HEARD       = 25;    // m outside of the dungeon at which one hears the boss's door open
constexpr double CHEST_REACH = 3;     // m
constexpr double THRESHOLD   = 3;     // m from the boss's door at which one has come to its room
constexpr double BESIDE      = 1.6;   // m from the chest's middle at which one stands beside it, and not in it
constexpr double LOOK_IN     = 45;    // m from a door within which its room can be seen
constexpr double DARK_UNTIL  = 14;    // m from it at which one sees all of it
constexpr double WALL        = 1;     // m: how near monsters come to the walls and doors of their room. With more, a player would be safe in a corner
constexpr double EARTH       = 6;     // m of earth round the rooms
constexpr double DUSTY       = 0.03;  // how much light one metre of the dusty air inside scatters
constexpr double SOFT_FROM   = 16;    // m: farther away, things get blurred
constexpr double DARKENS     = 1.5;   // a second
constexpr double PANE_CLEARS = 5;     // a second
constexpr double KEPT_FOR    = 60;    // s that a host keeps a dungeon standing for a guest after the guest's last message from inside
constexpr double NEXT_VISIT  = 5;     // s after that message in which the host believes no message from another dungeon
constexpr double SEEN_INSIDE = 90;    // m: no room is longer than this, and walls hide everything else

bool sees_door(double x, double z, Vec2 door) { return std::hypot(door.x - x, door.y - z) < LOOK_IN; }

// Marks the rooms that can be seen: this one, and those behind its open doors. From inside a room one sees through all
// doors; from there on only straight ahead.
void look_into(const DungeonLayout& layout, int room, std::optional<Side> ahead, bool boss_shut, std::vector<bool>& seen) {
	seen[size_t(room)] = true;
	for (auto& door : layout.doors) {
		if (door.room != room || door.to < 0 || (ahead && door.side != *ahead) || (door.locked && boss_shut)) continue;
		look_into(layout, door.to, door.side, boss_shut, seen);
	}
}

void vanish(Handle<Node>& node) {
	if (node) node->remove_later();
	node = {};
}

}  // namespace

bool DungeonScene::Standing::under_roof(const Vec3& at, double margin) const {
	double x = at.x - origin.x, z = at.z - origin.z;
	for (int i = 0; i < int(layout.rooms.size()); i++)
		if (layout.distance_to(i, x, z) <= margin) return true;
	return std::any_of(layout.corridors.begin(), layout.corridors.end(), [&](auto& way) {
		return std::abs(x - way.x) < way.w / 2 + margin && std::abs(z - way.z) < way.d / 2 + margin;
	});
}

std::vector<std::string> DungeonScene::standing() const {
	std::vector<std::string> ids;
	for (auto& [id, dungeon] : _standing) ids.push_back(id);
	for (auto& [id, dungeon] : _rising) ids.push_back(id);
	return ids;
}

DungeonScene::DungeonScene(Stage& stage) : _stage(stage) {
	// Another character has opened other doors. So all dungeons are built again, before the character's body is placed: it
	// may have been saved inside one.
	_stage.game.player.replaced.connect(*this, [this] {
		while (!_standing.empty()) remove(_standing.begin()->first);
		_rising.clear();
		if (!_stage.body.scene()) return;
		build_revealed();
		// Some dungeons stand only at night. A character who stayed inside one after dawn and saved there finds its walls
		// again.
		for (auto& def : _stage.game.data.dungeons)
			if (!_standing.count(def.id) && Dungeon::was_inside(_stage.character(), def.id)) build(def);
	});
	_stage.session.saving.connect(*this, [this](Saving&) {
		for (auto& def : _stage.game.data.dungeons) {
			auto found = _standing.find(def.id);
			Dungeon::mark_inside(_stage.character(), def.id, found != _standing.end() && found->second.under_roof(_stage.body.world_at()));
		}
	});
	_stage.net.calls.inside.heard.connect(*this, [this](PeerId who, std::string id) { note_visit(who, id); });
	_stage.fights.slain.connect(*this, [this](MonsterBody& monster) { count(monster); });
}

// ---- which of them stand

void DungeonScene::look() {
	Vec3 player = _stage.body.world_at();

	std::vector<std::string> gone;
	for (auto& [id, dungeon] : _standing) {
		const DungeonDef* def = _stage.game.data.dungeons.find(id);
		if ((!def || !stands(*def)) && !dungeon.within(player, RUN_MARGIN)) gone.push_back(id);
	}
	for (auto& id : gone) remove(id);
	std::erase_if(_rising, [&](auto& rising) {
		const DungeonDef* def = _stage.game.data.dungeons.find(rising.first);
		return !def || !stands(*def);
	});
	for (auto& def : _stage.game.data.dungeons)
		if (!_standing.count(def.id) && !_rising.count(def.id) && stands(def)) begin(def);
	// Somebody may have put a dungeon on the place where dead players wake up. They are moved before its door, so that
	// they don't wake up locked in.
	for (auto& [id, dungeon] : _standing)
		if (flat_distance(player, Village::REVIVE_POINT) < 4 && dungeon.under_roof(player)) step_out_of(dungeon);
	_stage.dungeons.hidden.clear();
	for (auto& def : _stage.game.data.dungeons)
		if (!_standing.count(def.id)) _stage.dungeons.hidden.push_back(def.id);

	for (auto& [id, dungeon] : _standing) {
		refresh(dungeon);
		show_rooms(dungeon, player);
		// Where the areas of two dungeons overlap, the visit goes on as long as the player is in the area of its own.
		if (_run.in(id) && !dungeon.within(player, RUN_MARGIN)) leave();
		else if (!_run.under_way() && dungeon.within(player, RUN_MARGIN)) _run.enter(id);
	}
	if (_run.under_way() && _stage.net.role() == Net::Guest) _stage.net.tell(_stage.net.calls.inside, HOST, _run.dungeon());
	_run.tick();
}

void DungeonScene::leave() {
	_run.leave();
	if (_stage.hud.desk.memory.destination.name == BOSS_ROOM) _stage.hud.set_destination(std::exchange(_before, {}));
}

// The host's game runs the monsters for everybody. So a dungeon that only a guest has found stands here, too, while that
// guest is inside.
bool DungeonScene::stands(const DungeonDef& def) const {
	if (Dungeon::is_revealed(def, _stage.character(), _stage.sky.is_night())) return true;
	const auto visit = _visits.find(def.id);
	return _stage.net.role() == Net::Host && visit != _visits.end() && _stage.frame.clock.seconds() - visit->second.said < KEPT_FOR;
}

// A guest could name many dungeons at once, to slow the host down. So each guest can only be in a new one every few
// seconds.
void DungeonScene::note_visit(PeerId who, const std::string& id) {
	const double now       = _stage.frame.clock.seconds();
	const auto   elsewhere = [&](auto& visit) { return visit.first != id && visit.second.who == who && now - visit.second.said < NEXT_VISIT; };
	if (!_stage.game.data.dungeons.has(id) || std::any_of(_visits.begin(), _visits.end(), elsewhere)) return;
	_visits[id] = {who, now};
}

void DungeonScene::build_revealed() {
	for (auto& def : _stage.game.data.dungeons)
		if (!_standing.count(def.id) && stands(def)) build(def);
}

// A dungeon may appear round a player who stands on its meadow. They are moved before its door.
void DungeonScene::step_out_of(const Standing& dungeon) {
	if (!dungeon.under_roof(_stage.body.world_at(), EARTH)) return;
	auto covered = [&](const Vec3& at) {
		return std::any_of(_standing.begin(), _standing.end(), [&](auto& other) { return &other.second != &dungeon && other.second.under_roof(at, EARTH); });
	};
	Vec3 before;
	for (double out = 4; out < 100; out += 4) {  // dungeons that were edited may overlap
		Vec2 at = dungeon.layout.entrance + step_of(dungeon.layout.entrance_side) * out;
		before  = dungeon.origin + Vec3{at.x, 1, at.y};
		if (!covered(before)) break;
	}
	_stage.body.warp_to(before);
	_stage.toast(fill("땅이 솟더니 %s의 문 앞이다.", dungeon.def.name));
}

void DungeonScene::build(const DungeonDef& def) {
	for (auto& step : begin(def).steps) step();
	open(def.id);
}

DungeonScene::Rising& DungeonScene::begin(const DungeonDef& def) {
	const Vec3 origin = Dungeon::origin(_stage.game.data, def);
	auto       root   = std::make_unique<Node>("dungeon_" + def.id, origin);
	Standing   made{.building = {.root = *root}, .def = def, .layout = _stage.dungeons.of(def), .origin = origin};
	Rising&    rising = _rising.emplace(def.id, Rising{std::move(root), std::move(made), {}}).first->second;
	rising.steps      = DungeonBuilding::steps(_stage, rising.made.def, rising.made.layout, rising.made.building);
	return rising;
}

void DungeonScene::go_on() {
	if (_rising.empty()) return;
	auto& [id, next] = *_rising.begin();
	if (!next.steps.empty()) {
		next.steps.front()();
		next.steps.pop_front();
		return;
	}
	step_out_of(open(std::string(id)));
	look();
}

DungeonScene::Standing& DungeonScene::open(const std::string& id) {
	auto                 risen  = _rising.extract(id);
	Standing&            made   = _standing.emplace(id, std::move(risen.mapped().made)).first->second;
	Node&                root   = _stage.root().add(std::move(risen.mapped().root));
	const DungeonDef&    def    = made.def;
	const DungeonLayout& layout = made.layout;
	for (auto& door : layout.doors) {
		if (door.to == DungeonLayout::OUTSIDE) {
			if (Dungeon::can_enter(_stage.game.player, def, _stage.game.data)) continue;
			DungeonLayout::Door mouth = door;  // in front of the porch, where the player can read why the door is shut
			mouth.x = layout.entrance.x, mouth.z = layout.entrance.y;
			made.gate   = hang_door(_stage, root, def, mouth);
			Vec2 out    = step_of(layout.entrance_side) * 0.7;
			made.reason = add_sign(root, "", {mouth.x + out.x, 2.3, mouth.z + out.y});
		} else if (door.to == DungeonLayout::EXIT) {
			if (Dungeon::is_cleared(_stage.character(), def.id)) continue;
			made.exit_slab = hang_door(_stage, root, def, door);
			add_sign(*made.exit_slab, "나가는 문 — 보스를 잡으면 열린다", {0, 4.2, 0});
		} else if (door.locked && !Dungeon::boss_door_open(def, _stage.character())) {
			made.boss_doors.emplace_back(hang_door(_stage, root, def, door));
		}
	}
	return made;
}

void DungeonScene::remove(std::string id) {
	auto found = _standing.find(id);
	if (found == _standing.end()) return;
	if (_run.in(id)) leave();
	Standing& dungeon = found->second;
	vanish(dungeon.folk);
	dungeon.building.root.remove_later();
	_standing.erase(found);
	_stage.dungeons.forget(id);
}

// ---- doors

void DungeonScene::refresh(Standing& dungeon) {
	const DungeonDef& def    = dungeon.def;
	Vec3              player = _stage.body.world_at();

	if (dungeon.gate) {
		Result enter  = Dungeon::can_enter(_stage.game.player, def, _stage.game.data);
		bool   inside = dungeon.under_roof(player);
		if (enter || inside) {
			vanish(dungeon.gate);
			if (dungeon.reason) dungeon.reason->remove_later();
			if (!inside) _stage.toast(fill("%s의 문이 열렸다!", def.name));
		} else if (dungeon.reason) {
			dungeon.reason->text = enter.reason;
		}
	}
	if (!dungeon.boss_doors.empty() && Dungeon::boss_door_open(def, _stage.character())) {
		const auto& doors = dungeon.layout.doors;
		const auto  last  = std::find_if(doors.begin(), doors.end(), [&](auto& door) { return door.locked && dungeon.layout.is_boss(door.room); });
		if (last != doors.end() && dungeon.under_roof(player)) {
			_before = _stage.hud.desk.memory.destination;
			_stage.hud.set_destination({.name = BOSS_ROOM, .at = {dungeon.origin.x + last->x, dungeon.origin.z + last->z}, .near = THRESHOLD});
		}
		for (auto& door : dungeon.boss_doors) vanish(door);
		dungeon.boss_doors.clear();
		if (dungeon.within(player, HEARD) && def.boss_kills > 0) _stage.toast(fill("%s — 보스방 문이 열렸다!", def.name));
	}
	if (Dungeon::is_cleared(_stage.character(), def.id) && (!dungeon.chest || dungeon.exit_slab)) open_reward(dungeon);

	double edge = _stage.monsters.away(dungeon.origin) - dungeon.layout.radius;
	if (dungeon.folk && (edge > Population::UNLOAD_PAD || (dungeon.thinned && !_stage.net.alone()))) vanish(dungeon.folk);
	if (!dungeon.folk && edge <= Population::LOAD_PAD) populate(dungeon);
	// Hidden while only far-away players fight there, or behind a shut gate, on which their names would stand.
	if (dungeon.folk) dungeon.folk->visible = !dungeon.gate && _stage.monsters.from_me(dungeon.origin) - dungeon.layout.radius <= Population::UNLOAD_PAD;
}

void DungeonScene::open_reward(Standing& dungeon) {
	Node& root = dungeon.building.root;
	if (!dungeon.chest) {
		Vec2 at    = Dungeon::chest_spot(dungeon.layout);
		auto chest = treasure_chest(_stage.models, dungeon.def.accent_color);
		chest->at({at.x, DungeonLayout::FLOOR_H, at.y});
		chest->turn_y(PI);  // its lock faces the room
		dungeon.chest = root.add(std::move(chest));

		Vec3 trove = dungeon.chest->world_at(), player = _stage.body.world_at();
		if (flat_distance(trove, player) < BESIDE)  // the boss fell right here
			_stage.body.warp_to({trove.x, player.y, trove.z - BESIDE});
	}
	if (!dungeon.layout.exit) return;
	vanish(dungeon.exit_slab);
	if (dungeon.exit_gate) return;
	auto& door = *dungeon.layout.exit;
	auto  gate = exit_gate(_stage.models, dungeon.def.accent_color, DungeonLayout::DOOR_W);
	gate->at({door.x, DungeonLayout::FLOOR_H, door.z});
	gate->turn_y(door_yaw(door.side));
	add_sign(*gate, "나가는 문", {0, 4.2, 0});
	dungeon.exit_gate = root.add(std::move(gate));
}

// ---- what can be seen

std::vector<bool> DungeonScene::Standing::rooms_seen_from(const Vec3& at) const {
	std::vector<bool> seen(layout.rooms.size());
	const double x = at.x - origin.x, z = at.z - origin.z;
	const auto   look = [&](int room, std::optional<Side> ahead = {}) { look_into(layout, room, ahead, !boss_doors.empty(), seen); };
	if (const int here = layout.room_at(x, z); here >= 0) {
		look(here);
	} else if (under_roof(at)) {
		for (auto& way : layout.corridors)
			if (std::abs(x - way.x) <= way.w / 2 && std::abs(z - way.z) <= way.d / 2)
				for (int end : {way.from, way.to})
					if (end >= 0) look(end);
	} else {
		if (!gate && sees_door(x, z, layout.entrance)) look(0, opposite(layout.entrance_side));
		if (layout.exit && !exit_slab && sees_door(x, z, {layout.exit->x, layout.exit->z})) look(layout.boss_room(), opposite(layout.exit->side));
	}
	return seen;
}

// The hill is always shown. Of the rooms inside, only those that can be seen from where the player is.
void DungeonScene::show_rooms(Standing& dungeon, const Vec3& player) {
	const std::vector<bool> seen = dungeon.rooms_seen_from(player);
	const double x = player.x - dungeon.origin.x, z = player.z - dungeon.origin.z;
	const bool   inside = dungeon.under_roof(player);
	for (int i = 0; i < int(seen.size()); i++)
		if (auto& room = dungeon.building.inside[size_t(i)]) room->visible = seen[size_t(i)];
	if (dungeon.building.porch) dungeon.building.porch->visible = seen[0] || sees_door(x, z, dungeon.layout.entrance);
	for (auto& dark : dungeon.building.dark) {
		auto* pane = dark.node ? dark.node->as<MeshNode>() : nullptr;
		if (!pane) continue;
		const bool room = seen[size_t(dark.from)];
		pane->visible   = room != (dark.to < 0 || seen[size_t(dark.to)]);
		if (dark.to >= 0) continue;
		// Seen from outside, the darkness in the doorway gets thinner as one comes near, so that the room doesn't appear
		// suddenly.
		const double away = inside ? 0 : std::hypot(pane->at().x - x, pane->at().z - z), left = room ? smoothstep(DARK_UNTIL, 0.9 * LOOK_IN, away) : 1;
		pane->visible            = pane->visible || left > 0;
		pane->material->albedo.a = left;
	}
}

// The pane in the way out would colour the whole picture while it is between the camera and the player.
void DungeonScene::clear_view(Standing& dungeon, const Vec3& eye, const Vec3& player, double dt) {
	auto* pane = dungeon.exit_gate ? dungeon.exit_gate->find_as<MeshNode>("Pane") : nullptr;
	if (!pane) return;
	const Mat4   inward  = glm::inverse(dungeon.exit_gate->world());
	const bool   between = (inward * Vec4{eye, 1}).z * (inward * Vec4{player, 1}).z < 0;
	const double step    = EXIT_GLOW * PANE_CLEARS * dt;
	double&      glow    = pane->material->albedo.a;
	glow                 = clamp(glow + (between ? -step : step), 0, EXIT_GLOW);
	pane->visible        = glow > 0;
}

void DungeonScene::tick(double dt) {
	go_on();
	if (!_stage.scene.camera) return;
	Vec3 player = _stage.body.world_at(), eye = _stage.scene.camera->world_at();
	const Standing* here = nullptr;
	for (auto& [id, dungeon] : _standing) {
		if (dungeon.within(player, LOOK_IN)) show_rooms(dungeon, player), clear_view(dungeon, eye, player, dt);
		if (dungeon.under_roof(player) || dungeon.under_roof(eye)) here = &dungeon;
	}

	const bool   roofed = here || _stage.surroundings.hall;
	const double step   = DARKENS * dt;
	_dark = clamp(_dark + (roofed ? step : -step), 0, 1);
	_stage.sky.roof(_dark);
	Environment& air = _stage.scene.environment;
	air.mist_density = blend(Environment{}.mist_density, DUSTY, _dark);  // only if the graphics show mist at all
	air.soft_from    = blend(Environment{}.soft_from, SOFT_FROM, _dark);
	bool deep = here && here->layout.room_at(player.x - here->origin.x, player.z - here->origin.z) > 0;
	_stage.body.camera.eye().far = deep ? SEEN_INSIDE : _stage.gfx.far_plane;
	_stage.scene.opens_view      = !here;  // behind these walls is only the inside of the hill, so they don't become transparent for the camera
}

// ---- who waits inside

void DungeonScene::populate(Standing& dungeon) {
	const DungeonDef& def  = dungeon.def;
	std::string       site = _stage.game.data.zones.has(def.zone) ? def.zone : "dungeon_" + def.id;
	std::vector<Dungeon::Spawn> plan = Dungeon::spawn_plan(def, dungeon.layout);
	std::vector<size_t> order;
	for (bool boss : {true, false})  // first the boss: it must be there even when there are already so many monsters that others are left out
		for (size_t i = 0; i < plan.size(); i++)
			if (plan[i].boss == boss) order.push_back(i);

	dungeon.thinned = false;
	for (size_t i : order) {
		if (!_stage.game.data.monsters.has(plan[i].monster)) continue;
		if (_stage.monsters.room() <= 0) {
			dungeon.thinned = true;
			break;
		}
		if (!dungeon.folk) dungeon.folk = _stage.root().make<Node>("mobs_" + site);
		const auto& room  = dungeon.layout.rooms[size_t(plan[i].room)];
		const Vec3  floor = dungeon.origin + Vec3{0, DungeonLayout::FLOOR_H, 0};
		const Leash leash = Leash::hall(floor + Vec3{room.cx, 0, room.cz}, {room.hw - WALL, room.hd - WALL});
		_stage.monsters.bring(*dungeon.folk, [=, this, spawn = plan[i], id = def.id](Node& folk) {
			const Monster* record = _stage.game.data.monsters.find(spawn.monster);
			if (!record) return;
			auto& monster   = _stage.monsters.make(*record, floor + Vec3{spawn.x, 0, spawn.z}, leash, folk, MonsterKey{site, int64_t(i)}.text());
			monster.zone    = id;
			monster.on_land = false;
			monster.belongs = spawn.boss ? MonsterBody::ToBossRoom : MonsterBody::ToDungeon;
			monster.respawn = spawn.boss ? BOSS_AWAY : CLEAR_FOR;
		});
	}
	_stage.monsters.look();
}

// A monster's death counts for the player if they are inside the dungeon, whoever killed it. In the game that runs the
// monster it also counts for a player who fights from outside the door.
bool DungeonScene::took_part(const Standing& dungeon, const MonsterBody& slain) const {
	if (dungeon.within(_stage.body.world_at(), RUN_MARGIN)) return true;
	return !slain.follows_host() && _stage.monsters.from_me(slain.world_at()) <= SpawnPlan::AWAKE_RANGE;
}

void DungeonScene::count(MonsterBody& slain) {
	auto found = _standing.find(slain.zone);
	if (found == _standing.end() || (slain.belongs != MonsterBody::ToDungeon && slain.belongs != MonsterBody::ToBossRoom)) return;
	Standing&       dungeon = found->second;
	if (!took_part(dungeon, slain)) return;
	CharacterState& state   = _stage.character();
	const std::string id    = found->first;

	if (slain.belongs == MonsterBody::ToDungeon) {
		Dungeon::add_kill(state, id);
		if (int64_t left = Dungeon::kills_left(dungeon.def, state)) _stage.toast(fill("보스방 문까지 %d마리 남았다.", left));
		return refresh(dungeon);
	}
	_run.pay_trials();
	bool first = !Dungeon::is_cleared(state, id);
	if (first) _stage.game.gossip.record("boss_kill", {slain.data.name.empty() ? "보스" : slain.data.name});
	Dungeon::mark_cleared(state, id);
	Dungeon::refill_loot(state, id);
	_stage.toast(first ? fill("%s를 깼다! 보물 상자와 '나가는 문'이 열렸다.", dungeon.def.name) : "보스를 다시 잡았다! 보물 상자가 다시 채워졌다.");
	open_reward(dungeon);
}

// ---- the chest

const DungeonScene::Standing* DungeonScene::chest_near() const {
	for (auto& [id, dungeon] : _standing)
		if (dungeon.chest && _stage.monsters.from_me(dungeon.chest->world_at()) <= CHEST_REACH) return &dungeon;
	return nullptr;
}

std::optional<UseOffer> DungeonScene::offer() const {
	const Standing* dungeon = chest_near();
	if (!dungeon) return {};
	return UseOffer{Dungeon::is_looted(_stage.character(), dungeon->def.id) ? "빈 상자" : "보물 상자 열기", dungeon->chest->world_at() + Vec3{0, 2, 0}};
}

void DungeonScene::open_chest() {
	const Standing* dungeon = chest_near();
	if (!dungeon) return;
	CharacterState&   state = _stage.character();
	const std::string id    = dungeon->def.id;
	if (Dungeon::is_looted(state, id)) return _stage.toast("상자는 이미 비었다.");

	Reward reward = Dungeon::reward_of(dungeon->def);
	Loot::grant(_stage.game.player, reward);
	Dungeon::mark_looted(state, id);
	Texts parts;
	for (auto& [item, count] : reward.items) parts.push_back(fill("%s x%d", _stage.game.data.items.name_of(item), count));
	if (reward.gold > 0) parts.push_back(fill("%d골드", reward.gold));
	_stage.sfx.play("coin");
	_stage.toast(fill("보물 상자! %s", join(parts, " / ")));
}
