// Plays a little and takes pictures through the player's own eyes: `play FOLDER [844x390] [name …]`. On a screen as small as
// a phone's it plays with fingers.
//
//     rabbit_den_road …_gate …_room …_hall   each dungeon has these four pictures
//     tower_37, tower_top                    that floor as one arrives, and the end of the tower
//     bare                                   with other names: neither words nor windows lie over the pictures
//     night, cornered                        with a dungeon's: it is dark outside; the player has a wall at their back
//     wander                                 walks about the village for an hour of the game, and tells how often something
//                                            near covers a third of the picture
//     fights [prettiest|lightest] [other] [eyes]
//                                            twenty pictures of fights at different moments, and whom each shows: look at
//                                            them first, and see whether a stranger could tell. other: new ones each time;
//                                            eyes: in first person
#include "hands.h"
#include "homes.h"

#include "actors/monsters/monster_body.h"
#include "actors/people/npc_body.h"
#include "core/random.h"
#include "models/beings/human.h"
#include "models/items/held_models.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/tower.h"
#include "rules/home/realty.h"
#include "rules/life/fishing.h"
#include "rules/life/pet.h"
#include "rules/people/gossip.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "rules/social/jail.h"
#include "screens/menu/satchel.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/village/paving.h"

#include <cstdio>
#include <random>

namespace {

struct Answerer : Tracked {};  // pretends to react to keys that nothing uses yet, so that their touch buttons are shown

struct Play {
	Program&    game;
	PlayerBody& body = game.world.stage.body;
	std::optional<Answerer> answerer = {};

	void wait(double seconds) {
		for (int i = 0; i < seconds * 20; i++) game.frame(1 / 20.0);
	}
	void wait_unseen(double seconds) {  // nothing is drawn meanwhile
		game.input.push({.kind = Event::Hidden});
		wait(seconds);
		game.input.push({.kind = Event::Shown});
		wait(0.1);
	}
	void touch(bool on = true) {
		game.game.platform.mobile = on;
		game.game.platform.mode_changed(on);
	}
	void press(Key key) { game.input.push(key_down(key)); }
	void release(Key key) { game.input.push(key_up(key)); }
	void go(const Vec3& to, double yaw = 0) { game.world.warps.go(game.world.stage.terrain.snap(to, 1), yaw); }
	void go_to(const std::string& npc, double away = 2.2) {  // face to face
		for (Node* node : game.world.stage.scene.group("npc"))
			if (auto* who = node->as<NpcBody>(); who && who->npc_id == npc) go(who->world_at() + Vec3{0, 0, away}, 0);
		wait(0.6);
	}
	void talk_to(const std::string& npc) {
		game.game.player.state.name = "가람별빛";
		go_to(npc);
		body.interact();
		wait(0.5);
	}
	// Goes in front of a dungeon's gate, into its first room or into the boss's hall.
	void go_to_dungeon(const std::string& id, std::string_view where, bool night) {
		const DungeonDef& def = *game.game.data.dungeons.find(id);
		auto&           state = game.game.player.state;
		state.level           = 100;
		if (!def.reveal_clear.empty()) Dungeon::mark_cleared(state, def.reveal_clear);
		if (!def.key_item.empty()) game.game.player.inventory.add(def.key_item, 1);
		game.game.player.refresh_hp(true);
		state.clock = GameTime::DAY_SECONDS * (1 + Daylight::t_of_hour(def.reveal_night || night ? 23 : 11));  // a dungeon that stands only at night doesn't disappear while somebody is inside
		game.world.sky.repaint();
		game.world.look_around();  // builds a dungeon that was hidden now, before the player stands in its place

		const DungeonLayout& layout = game.world.dungeons.of(def);
		Vec2                 out = step_of(layout.entrance_side), at = layout.entrance + out * (where == "road" ? 24.0 : 9.0);
		double               yaw = std::atan2(out.x, out.y);
		if (where == "room") {
			auto& room = layout.rooms.front();
			at = Vec2{room.cx, room.cz} + out * ((out.x != 0 ? room.hw : room.hd) - 4.5);
		}
		if (where == "hall") {
			auto& hall = layout.rooms.back();
			for (auto& door : layout.doors)
				if (layout.is_boss(door.room) && door.to >= 0) out = step_of(door.side);
			at  = Vec2{hall.cx, hall.cz} + out * (hall.hw - 3);
			yaw = std::atan2(out.x, out.y);
		}
		Vec3 to = Dungeon::origin(game.game.data, def) + Vec3{at.x, 0, at.y};
		game.world.ground.build_now(to);
		body.warp_to(to + Vec3{0, where == "road" || where == "gate" ? game.world.ground.surface(to.x, to.z) + 1 : 1.3, 0}, yaw);
		game.world.look_around();
		wait_unseen(1);
	}
	void climb_to(int floor) {
		if (game.world.tower.floor() == 0) {
			game.game.player.add_item(Tower::TICKET);
			game.world.wishes.tower_start_requested();
		}
		game.game.player.state.level = std::max(floor, 5);
		game.game.player.state.flags.set("tower_floor", floor);  // a saved climb goes on there
		game.world.session.save();
		game.world.session.reload();
		wait(0.9);
	}
	void open_map_in(int season) {
		game.game.player.state.clock = GameTime::DAY_SECONDS * (season * Season::SEASON_DAYS + 1.5);
		game.world.sky.repaint();
		game.input.tap(Key::M);
		wait(1);
	}
	void grow_strong() {  // nothing there kills them
		game.game.player.state.level = 100;
		game.game.player.refresh_hp(true);
	}
	void set_hour(double hour) {
		game.game.player.state.clock = GameTime::DAY_SECONDS * (1 + Daylight::t_of_hour(hour));
		game.world.sky.repaint();
	}

	// Which share of the picture is covered by things that are nearer than the player: first all of them, then only
	// those that don't become transparent.
	std::pair<double, double> covered() {
		constexpr int    ACROSS = 16, DOWN = 9;
		constexpr double NEAR   = 2.5;  // m
		Scene&           scene  = game.world.stage.scene;
		CameraNode&      eye    = body.camera.eye();
		Vec3             at = eye.world_at(), way = body.world_at() - at;
		double           tall = std::tan(radians(eye.fov) / 2), away = glm::dot(way, way), all = 0, left = 0;
		for (int i = 0; i < ACROSS * DOWN; i++) {
			Vec3 to{((i % ACROSS + 0.5) / ACROSS * 2 - 1) * tall * ACROSS / DOWN, (1 - (i / ACROSS + 0.5) / DOWN * 2) * tall, -1};
			to       = Vec3{eye.world() * Vec4{glm::normalize(to) * std::min(NEAR, std::sqrt(away)), 1}};
			auto hit = scene.ray(at, to, {&body});
			if (!hit || hit->normal.y > 0.7) continue;  // the ground
			double along = glm::dot(hit->at - at, way) / away;
			bool   gone  = away > 2 && along > 0 && along < 0.93 && glm::length(hit->at - at - way * along) < 0.75 * blend(1.6, 1.0, along) && hit->at.y > body.world_at().y - 0.4;
			all++, left += !gone;
		}
		return {all / (ACROSS * DOWN), left / (ACROSS * DOWN)};
	}

	// Fights the nearest monster by hand, for so many seconds after the first blow or warning.
	bool fight(double seconds) {
		bool began = false;
		for (double waited = 0; seconds > 0 && waited < (nearest_foe() ? 20 : 1); waited += 0.1) {
			game.game.player.refresh_hp(true);
			MonsterBody* foe = nearest_foe();
			if (foe) {
				const Vec3   way = foe->world_at() - body.world_at();
				const double far = std::hypot(way.x, way.z);
				body.camera.yaw(std::atan2(-way.x, -way.z));
				far > 2 ? press(Key::W) : release(Key::W);
				if (far < 2.6) game.input.push(mouse_down({0, 0})), game.input.push(mouse_up({0, 0}));
				began |= far < 2.6 || foe->winding_up();
			}
			for (int i = 0; i < 6; i++) game.game.clock.advance(1 / 60.0), game.frame(1 / 60.0);
			if (began) seconds -= 0.1;
		}
		return began && game.game.player.hp > 0 && game.world.monsters.foe && game.world.monsters.from_me(game.world.monsters.foe->world_at()) < 5;
	}
	MonsterBody* nearest_foe() const {
		MonsterBody* foe = nullptr;
		for (auto& one : game.world.monsters.all())
			if (const double far = game.world.monsters.from_me(one->world_at()); !one->dead() && far < 30 && (!foe || far < game.world.monsters.from_me(foe->world_at()))) foe = one.get();
		return foe;
	}
	void fights(const std::function<void(const std::string&)>& take, int64_t seed, bool first_person) {
		Random dice(seed);
		Player& who = game.game.player;
		game.game.clock.stop_at(1800000000);
		game.game.platform.capture_mouse();
		body.set_first_person(first_person);
		who.state.level = 25;
		who.add_item("iron_sword");
		who.equip_item("iron_sword");
		auto any_of = [&](const auto& records) {
			auto one = records.begin();
			for (int64_t i = dice.whole(0, int64_t(records.size()) - 1); i > 0; i--) ++one;
			return *one;
		};
		for (int i = 0; i < 20;) {
			game.input.push({.kind = Event::Hidden});
			std::string where;
			if (i % 2) {
				const DungeonDef& den = any_of(game.game.data.dungeons);
				go_to_dungeon(den.id, i % 4 == 1 ? "hall" : "room", false);
				where = den.name;
			} else {
				const Zone& zone = any_of(game.game.data.zones);
				set_hour(dice.real(7, 21));
				go(zone.origin + Vec3{dice.real(-0.6, 0.6), 0, dice.real(-0.6, 0.6)} * zone.radius);
				where = zone.name;
			}
			who.state.level = 25;
			game.input.push({.kind = Event::Hidden});
			wait(3);
			if (const MonsterBody* foe = nearest_foe()) who.state.level = foe->data.level;  // as most players do
			const bool there = fight(dice.real(0.3, 5));
			game.input.push({.kind = Event::Shown});
			wait(0.1);
			if (!there) continue;
			const std::string name = fill("fight_%02d", ++i);
			take(name);
			const CameraNode& eye = body.camera.eye();
			std::printf("\t%s", where.c_str());
			const Vec2 wide = game.ui.size();
			for (auto& one : game.world.monsters.all()) {  // who is in the picture
				const Vec3 way = one->world_at() - eye.world_at();
				if (one->dead() || !one->hunting() || game.world.monsters.from_me(one->world_at()) > 8 || glm::dot(way, Vec3{eye.world()[2]}) > 0) continue;
				const double across = -glm::dot(way, Vec3{eye.world()[0]}) / glm::dot(way, Vec3{eye.world()[2]}) / std::tan(radians(eye.fov) / 2) * wide.y / wide.x;
				if (std::abs(across) > 1) continue;
				std::printf("; %s%s at %.0f %% of the width%s", one.get() == game.world.monsters.foe.get() ? "THE FOE " : "", one->data.name.c_str(), 50 + across * 50, one->threatens() ? ", about to strike" : "");
			}
			std::printf(" (foe shows %.2f)\n", game.world.stage.scene.foe_shows);
			std::fflush(stdout);
		}
	}

	void wander() {
		constexpr int SECONDS = 3600;
		Random        dice(7);
		int           before = 0, after = 0, looks = 0;
		game.input.push({.kind = Event::Hidden});  // nothing has to be drawn
		for (int second = 0; second < SECONDS; second++) {
			if (second % 60 == 0) go({dice.real(-30, 30), 0, dice.real(-30, 30)});
			if (second % 4 == 0) body.camera.yaw(dice.real() * TAU);
			press(Key::W);
			wait(1);
			auto [all, left] = covered();
			before += all > 1 / 3.0, after += left > 1 / 3.0, looks++;
		}
		release(Key::W);
		game.input.push({.kind = Event::Shown});
		std::printf("something near covers a third of the picture %.2f %% of the time, %.2f %% where it doesn't give way\n", 100.0 * after / looks, 100.0 * before / looks);
	}

	// The nearest lake: its dock, and the plot beside it.
	MapSite lake() const {
		for (int ring = 1; ring < 9; ring++)
			for (Chunk chunk : WorldMap::chunks_around({}, ring))
				if (MapSite site = game.world.map.site_for(chunk); WorldMap::ring(chunk) == ring && site.kind == "healing") return site;
		return {};
	}
	void go_to_dock(double from_tip) {
		game.game.player.add_item("fishing_rod");
		go(Fishing::dock_middle(lake()) + Vec3{0, 1.5, from_tip - 2});
		wait_unseen(1);
	}
	void go_to_plot(const Vec3& on_it, double yaw = 0) {
		body.warp_to(Realty::plot_origin(lake(), game.world.stage.terrain) + on_it + Vec3{0, 1, 0}, yaw);
		game.world.look_around();
		wait_unseen(3);
	}
	void own(const Building::Blocks& blocks, const OrderedMap<Crop>& crops = {}) {
		CharacterState&   state = game.game.player.state;
		const std::string land  = Realty::land_id(lake().chunk);
		state.seen_lands[land]  = {};
		state.lands[land].blocks = blocks;
		state.lands[land].crops  = crops;
		go_to_plot({7, 0, 13}, 0.5);
		game.world.plots.renew(land);
		wait_unseen(1);
	}
	void own_field() {  // six rows; from left to right they were sown ever earlier
		const char* seeds[] = {"seed_carrot", "seed_corn", "seed_pumpkin", "seed_wheat", "seed_tomato", "seed_potato"};
		OrderedMap<Crop> crops;
		for (int row = 0; row < 6; row++)
			for (int x = -8; x < 8; x++) crops[fill("%d,%d", x, row * 2 - 6)] = {seeds[row], game.game.clock.unix_time() - (x + 8) * 200};
		own({}, crops);
	}
	void go_to_stall(int slot) {
		game.game.player.state.clock = 6.45 * GameTime::DAY_SECONDS;
		game.world.sky.repaint();
		const Vec3 at = Paving::market_slot(slot);
		go(at + glm::normalize(Paving::PLAZA - at) * 2.6 + Vec3{0, 1, 0}, Warp::face_yaw(Paving::PLAZA, at));
		wait_unseen(1);
	}

	void go_before(const char* thing, double away) {  // so that it stands between the player and the eye
		Vec3 at = game.world.stage.root().find(thing)->world_at();
		go(at - Vec3{PlayerCamera::HOME.x, 0, away}, 0);
		wait(1);
	}
};

const struct {
	const char* name;
	void (*act)(Play&);
} SCENES[] = {
	{"begin", [](Play& p) { p.body.warp_to(Village::REVIVE_POINT, 0); p.wait(1.5); }},
	{"run", [](Play& p) { p.press(Key::W); p.press(Key::Shift); p.wait(1.2); }},
	{"jump", [](Play& p) { p.press(Key::W); p.press(Key::Space); p.wait(0.25); }},
	{"strike", [](Play& p) { p.game.input.push(mouse_down({0, 0})); p.wait(0.25); p.game.input.push(mouse_up({0, 0})); }},
	{"skill", [](Play& p) { p.game.input.tap(Key::Q); p.wait(0.15); }},
	{"shield", [](Play& p) {
		p.grow_strong();
		for (const char* item : {"iron_sword", "iron_kite_shield"}) p.game.game.player.add_item(item), p.game.game.player.equip_item(item);
		p.wait(0.5);
	}},
	{"level_up", [](Play& p) { p.game.game.player.gain_exp(5000); p.wait(0.2); }},
	{"talk", [](Play& p) { p.go(p.game.world.villagers.find("village_chief")->world_at() + Vec3{0, 0, 3}); p.wait(1); }},
	{"quest", [](Play& p) { p.talk_to("gossip_aunt"); }},
	{"gossip", [](Play& p) {
		p.game.game.player.state.name = "가람별빛";
		p.game.game.gossip.record("died_to", {"풀토끼"});
		p.go_to("gossip_aunt", 4);
		p.wait(10);
	}},
	{"fallen", [](Play& p) { p.game.game.player.add_item("potion_small"); p.talk_to("fallen_rabbit_meadow"); }},
	{"wanderer", [](Play& p) {
		Chunk lake = p.lake().chunk;
		p.go(p.lake().center);
		p.wait_unseen(2);
		p.talk_to(fill("wander_%d_%d", lake.x, lake.z));
	}},
	{"duel", [](Play& p) {
		p.go_to("well_scholar");
		p.body.duel_requested(p.body.attacks.nearest_npc());
		p.wait(3.5);
	}},
	{"duel_won", [](Play& p) {
		for (auto& monster : p.game.world.monsters.all())
			if (monster->belongs == MonsterBody::ToDuel) monster->take_damage(100000);
		p.wait(0.4);
	}},
	{"gesture", [](Play& p) { p.game.world.social.emote(7); p.game.input.tap(Key::Num5); p.wait(0.8); }},
	{"jail", [](Play& p) { p.game.game.jail.send("장난을 쳤다"); p.wait(1); }},
	{"first_person", [](Play& p) { p.body.set_first_person(true); p.wait(0.5); }},
	{"first_person_wood", [](Play& p) {
		p.grow_strong();
		p.go({-72, 0, -92});
		p.body.set_first_person(true);
		p.wait(2);
	}},
	{"wood", [](Play& p) { p.grow_strong(); p.go({-72, 0, -92}); p.wait(2); }},
	{"mine", [](Play& p) { p.go({60, 0, -70}); p.press(Key::W); p.wait(3); }},
	{"dusk", [](Play& p) { p.set_hour(19.75); p.go({3, 0, 24}, 0.3); p.wait(1); }},
	{"hall", [](Play& p) { p.set_hour(12); p.go({0, 0, -27}, 0); p.wait(1); }},
	{"hunt", [](Play& p) { p.go((*p.game.game.data.zones.begin()).origin + Vec3{0, 0, 8}); p.wait(4); }},
	{"wounded", [](Play& p) {
		p.set_hour(12);
		p.go({-30, 0, 84});
		for (int i = 0; i < 4; i++) {
			Monster record = p.game.game.data.monsters[i % 2 ? "orc_raider" : "grass_rabbit"];
			record.hp = 1200, record.boss = true;
			auto& made = p.game.world.monsters.make(record, p.game.world.terrain.snap(p.body.world_at() + Vec3{i * 1.8 - 2.7, 0, -2 - i}), {}, p.game.world.stage.root());
			made.take_damage(i * 390 + 10);
		}
		p.wait(1);
	}},
	{"swim", [](Play& p) { p.go({720, 0, 200}); p.press(Key::W); p.wait(3); }},
	{"wall", [](Play& p) { p.go({0, 0, 24}, 0); p.wait(1); }},
	{"lamp_behind", [](Play& p) { p.go_before("StreetLamp", 1); }},
	{"tree_behind", [](Play& p) { p.go_before("Tree", 1.5); }},
	{"tree_at_the_eye", [](Play& p) { p.go_before("Tree", 4); }},
	{"stall_behind", [](Play& p) { p.go_before("Stall", 2.5); }},
	{"touch_all", [](Play& p) {
		p.answerer.emplace();
		for (int key = 1; key < int(Key::COUNT); key++) p.game.input.answers(*p.answerer, Key(key));
		p.touch();
		auto& state = p.game.game.player.state;
		state.bag_slots.clear();
		for (auto& item : p.game.game.data.items) {
			if (state.bag_slots.size() == 9) break;  // the quick slots
			p.game.game.player.add_item(item.id);
			state.bag_slots.push_back({item.id, 1});
		}
		p.game.world.stage.hud.desk.satchel.forget();
		p.wait(0.5);
	}},
	{"touch", [](Play& p) { p.touch(); p.wait(0.5); }},
	{"touch_roll", [](Play& p) {
		p.touch();
		p.wait(0.1);
		Vec2 at = Hands(p.game).see("구르기")->on_screen().centre();
		p.game.input.push(finger_down(1, at));
		p.wait(0.05);
		p.game.input.push(finger_up(1, at));
		p.wait(0.15);
	}},
	{"touch_build", [](Play& p) { p.touch(); p.body.build_mode = true; p.wait(0.5); }},
	{"question", [](Play& p) { p.game.input.tap(Key::F9); p.wait(0.5); }},
	{"touch_question", [](Play& p) { p.touch(); p.game.input.tap(Key::F9); p.wait(0.5); }},
	{"plot_for_sale", [](Play& p) { p.go_to_plot({0, 0, -12}, PI); }},
	{"dock", [](Play& p) { p.go_to_dock(9); }},
	{"line_out", [](Play& p) { p.go_to_dock(0); p.game.input.tap(Key::F); p.wait(1.5); }},
	{"tree_to_fell", [](Play& p) {
		p.grow_strong();
		for (auto& one : p.game.world.zones.gatherables())
			if (one.kind == "wood" && one.zone == "rabbit_meadow") p.go(one.node->world_at() + Vec3{0, 1, 2.6});
		p.wait(1);
	}},
	{"field", [](Play& p) { p.set_hour(12); p.own_field(); p.go_to_plot({0, 0, 11}); }},
	{"field_afar", [](Play& p) { p.own_field(); p.go_to_plot({0, 0, 34}); }},
	{"build", [](Play& p) { p.own({}); p.go_to_plot({0.5, 0, 3.5}); p.game.input.tap(Key::B); p.wait(0.5); }},
	{"cottage", [](Play& p) { p.set_hour(12); p.own(cottage_with_a_garden()); }},
	{"cottage_night", [](Play& p) { p.set_hour(22); p.own(cottage_with_a_garden()); }},
	{"stone_tower", [](Play& p) { p.set_hour(12); p.own(tower_of_stone()); }},
	{"stone_tower_night", [](Play& p) { p.set_hour(22); p.own(tower_of_stone()); }},
	{"log_hall", [](Play& p) { p.set_hour(12); p.own(hall_of_logs()); }},
	{"log_hall_night", [](Play& p) { p.set_hour(22); p.own(hall_of_logs()); }},
	{"home", [](Play& p) {  // as one arrives there
		p.own(Building::blueprint_blocks(Building::blueprint_by_id("cabin")));
		p.go({0, 0, 12});
		p.game.world.wishes.warp_requested(Warp::land_warp_id(Realty::land_id(p.lake().chunk)));
		p.wait_unseen(2);
	}},
	{"stall", [](Play& p) { p.go_to_stall(4); }},
	{"pet", [](Play& p) { p.set_hour(12); p.game.game.pets.hatch(p.game.game.player.state, "slimy"); p.go({0, 0, 16}); p.wait(2); }},
	{"horse", [](Play& p) {
		p.game.game.player.add_item("horse_whistle");
		p.game.world.wishes.mount_requested();
		p.body.camera.yaw(1.3);
		p.wait(1);
	}},
	{"tower", [](Play& p) {
		p.grow_strong();
		p.game.game.player.add_item("tower_ticket");
		p.game.world.wishes.tower_start_requested();
		p.wait(1);
	}},
	{"tower_top", [](Play& p) {
		p.climb_to(Tower::MAX_FLOOR);
		for (auto& monster : p.game.world.monsters.all())
			if (monster->belongs == MonsterBody::ToTower) monster->take_damage(1000000000);
		p.wait(2);
	}},
	{"shore", [](Play& p) { p.go({648, 0, 150}, -1.6); p.wait(3); }},
	{"map", [](Play& p) { p.game.input.tap(Key::M); p.wait(1); }},
	{"map_summer", [](Play& p) { p.open_map_in(1); }},
	{"map_autumn", [](Play& p) { p.open_map_in(2); }},
	{"map_winter", [](Play& p) { p.open_map_in(3); }},
	{"map_far", [](Play& p) { p.go({7000, 0, 900}); p.wait(1); p.game.input.tap(Key::M); p.wait(1); }},
	{"photo", [](Play& p) { p.game.input.tap(Key::F12); p.wait(1); p.game.world.stage.hud.windows.open(album_window(p.game.world.stage.hud.desk)); p.wait(1); }},
	{"wheel", [](Play& p) { p.game.input.tap(Key::F2); p.wait(0.3); p.game.world.stage.hud.turn_wheel(3, "100골드"); p.wait(1); }},
	{"shop", [](Play& p) {
		Page page = shop_window(p.game.world.stage.hud.desk);
		page.tab  = "weapon";
		p.game.world.stage.hud.windows.open(std::move(page));
		p.wait(1.5);
	}},
	{"codex", [](Play& p) {
		for (auto& monster : p.game.game.data.monsters) p.game.game.player.state.kill_counts[monster.id] = 3;
		p.game.world.stage.hud.windows.open(codex_window(p.game.world.stage.hud.desk));
		p.wait(1.5);
	}},
	{"hurt", [](Play& p) { p.game.game.player.hp = p.game.game.player.hp_max / 8; p.wait(0.3); }},
	{"creative", [](Play& p) {
		p.game.game.creative.set_enabled(true);
		p.game.input.tap(Key::V);
		p.wait(1);
	}},
	{"touch_fly", [](Play& p) {
		p.touch();
		p.game.game.creative.set_enabled(true);
		p.wait(0.2);
		p.body.flying = true;
		p.press(Key::Space);
		p.wait(1);
	}},
	{"workshop", [](Play& p) {
		p.game.input.push(key_down(Key::F1, false, true));
		p.wait(0.5);
	}},
	{"torches", [](Play& p) {
		p.set_hour(20);
		for (int i = 0; i < 30; i++) {
			auto   body  = human(p.game.models);
			double angle = i * TAU / 30, far = 3 + i % 5 * 2;
			attach_held(p.game.models, *body, "torch:fire", "none");
			body->at(p.game.world.stage.body.world_at() + Vec3{std::cos(angle) * far, 0, std::sin(angle) * far});
			p.game.world.stage.root().add(std::move(body));
		}
		p.wait(1);
	}},
	{"speed", [](Play& p) { p.game.speed.toggle(); p.wait(0.5); }},
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: play FOLDER [name …]\n"), 2;
	int wide = 1280, tall = 720;
	if (count > 2) std::sscanf(words[2], "%dx%d", &wide, &tall);
	const bool  phone  = std::min(wide, tall) < 480;
	std::string folder = words[1], user = std::filesystem::temp_directory_path() / "morakan_play";
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);
	std::filesystem::create_directories(folder);
	auto  game = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .size = {wide, tall}});
	Hands hands(*game);
	for (const char* words : {"컴퓨터 —", "새 캐릭터"}) {
		hands.wait_for(words);
		hands.click(words);
	}
	hands.wait(3);
	hands.type("가람별빛");
	hands.tap(Key::Enter, SDLK_RETURN);
	hands.wait_for("알겠네");
	hands.click("알겠네");
	game->input.push({.kind = Event::Hidden});
	hands.wait_for("이장:");
	for (int line = 0; line < 4; line++) hands.tap(Key::Enter, SDLK_RETURN);
	game->input.push({.kind = Event::Shown});

	const bool all = count == 2 || (count == 3 && std::isdigit(words[2][0]));
	auto wanted = [&](const std::string& name) { return all || std::find(words + 2, words + count, name) != words + count; };
	auto asked  = [&](std::string_view word) { return std::find(words + 2, words + count, word) != words + count; };
	auto take   = [&](const std::string& name) {
		for (auto& layer : game->ui.layers()) layer->visible = layer->visible && !asked("bare");
		if (asked("bare")) game->world.stage.root().each([](Node& node) { node.visible = node.visible && node.kind() != Node::Kind::Label; });
		hands.photograph(folder + "/" + name + ".png");
		std::printf("%s\n", name.c_str());
	};
	Play play{*game};
	for (auto& dungeon : game->game.data.dungeons)
		for (std::string where : {"road", "gate", "room", "hall"}) {
			std::string name = fill("%s_%s", dungeon.id, where);
			if (!wanted(name)) continue;
			play.go_to_dungeon(dungeon.id, where, asked("night"));
			if (asked("cornered")) play.press(Key::S), play.wait(4), play.game.input.push(key_up(Key::S)), play.wait(0.5);
			take(name);
		}
	for (int floor = 1; floor <= Tower::MAX_FLOOR && !all; floor++) {
		const std::string name = fill("tower_%d", floor);
		if (wanted(name)) play.climb_to(floor), take(name);
	}
	if (count > 2 && std::string_view(words[2]) == "wander") play.wander();
	if (asked("fights")) {
		while (game->game.platform.gfx_step() != (asked("lightest") ? 0 : asked("prettiest") ? 3 : 2)) game->game.platform.cycle_gfx();
		play.fights(take, asked("other") ? std::random_device{}() : 1, asked("eyes"));
	}
	for (auto& scene : SCENES) {
		if (!wanted(scene.name)) continue;
		play.go({0, 0, 12});
		play.wait(1);
		play.touch(phone);
		scene.act(play);
		take(scene.name);
		for (Key key : {Key::W, Key::Shift, Key::Space}) play.release(key);
		play.body.set_first_person(false);
		if (play.body.build_mode) game->input.tap(Key::B);
		game->game.jail.release();
		game->world.mount.dismount();
		game->world.wishes.tower_leave_requested();
		play.touch(false);
		game->game.creative.set_enabled(false);
		game->world.stage.hud.windows.close();
		if (game->speed.shown()) game->speed.close();
	}
}
