#include "delver.h"

#include "rules/dungeon/run_tracker.h"

#include <gtest/gtest.h>

TEST(Dungeons, hide_the_name_of_a_boss_who_hears_one_outside_the_hill) {
	Delver d("rabbit_den");
	const auto& hall = d.layout.rooms.back();
	d.w.warps.go(d.place(hall.cx - hall.hw - 7, hall.cz, 1), -PI / 2);
	MonsterBody* boss = nullptr;
	for (int i = 0; i < 200 && !(boss && flat_distance(boss->world_at(), d.body.world_at()) < 9); i++) {
		d.run(6);
		boss = d.hunter();
	}
	ASSERT_TRUE(boss && boss->data.id == "rabbit_princess");
	EXPECT_FALSE(boss->find("Name")->visible);
}

// Clears 토끼 미로 with a character of level 20. DELVER_LEVEL=5 tries it with one who may only just enter.
TEST(Dungeons, the_first_one_is_cleared_on_foot) {
	Delver d("rabbit_den");
	d.who.state.name  = "가람별빛";
	d.who.state.level = d.def->level_min - 1;
	d.w.warps.go(d.before_the_door(9));
	d.run(60);
	ASSERT_EQ(d.doors(), 4);  // the gate, the two doors before the boss, and the way out
	EXPECT_FALSE(d.walk(d.middle(0), 6)) << "the gate let a child in";
	Node* reason = nullptr;
	d.walls().each([&](Node& node) { if (auto* sign = node.as<LabelNode>(); sign && contains(sign->text, "레벨 5부터")) reason = sign; });
	EXPECT_TRUE(reason);
	for (auto& one : d.w.monsters.all()) EXPECT_FALSE(one->zone == "rabbit_den" && one->shown()) << one->data.name << "'s name stands on the gate";

	const char* asked = std::getenv("DELVER_LEVEL");
	d.who.state.level = asked ? std::atoi(asked) : 20;
	for (const char* thing : {"iron_sword", "rusty_sword", "cloth_shirt", "cloth_hood", "cloth_glove", "straw_shoes"}) {
		d.who.add_item(thing);
		if (d.who.equip_item(thing) && asked) std::printf("wears %s\n", thing);
		if (d.who.equipment[GearSlot::Hand] == "iron_sword") break;
	}
	d.who.add_item("potion_small", 40);
	d.who.refresh_hp(true);
	d.run(60);
	EXPECT_TRUE(d.heard("토끼 미로의 문이 열렸다!"));
	EXPECT_EQ(d.doors(), 3);
	int falls = 0;
	d.w.fights.fell.connect(d.w, [&falls] { falls++; });
	ASSERT_TRUE(d.walk(d.before_the_door(0)) && d.walk(d.middle(0)));
	d.hunt_in(0, 2);
	ASSERT_GE(Dungeon::kills(d.who.state, "rabbit_den"), 2);

	ASSERT_TRUE(d.w.session.save());
	d.run(60);
	int64_t kills = Dungeon::kills(d.who.state, "rabbit_den");
	Dungeon::mark_cleared(d.who.state, "rabbit_den");  // this happens after the save: loading must undo it, and shut the doors again
	d.run(60);
	EXPECT_EQ(d.doors(), 0);
	ASSERT_TRUE(d.w.session.reload());
	d.run(60);
	EXPECT_EQ(d.doors(), 3);
	EXPECT_EQ(d.room(), 0);
	EXPECT_EQ(Dungeon::kills(d.who.state, "rabbit_den"), kills);

	std::vector<int> rooms = d.way_to_the_boss();
	for (int room : rooms) {
		if (d.layout.is_boss(room)) break;
		ASSERT_TRUE(d.walk_into(room)) << room;
		d.hunt_in(room, 4);
	}
	EXPECT_TRUE(d.heard("보스방 문이 열렸다!"));
	EXPECT_EQ(d.doors(), 1);
	ASSERT_TRUE(d.walk_into(d.layout.boss_room()) || Dungeon::is_cleared(d.who.state, "rabbit_den"));
	for (double t = 0; t < 240 && !Dungeon::is_cleared(d.who.state, "rabbit_den"); t += 0.1) {
		if (d.who.hp * 2 < d.who.hp_max) d.input.tap(Key::Num3);
		MonsterBody* princess = d.w.monsters.find("dungeon_rabbit_den#11");
		for (auto& one : d.w.monsters.all())
			if (one && one->data.id == "rabbit_princess") princess = one.get();
		ASSERT_TRUE(princess);
		d.fight(*princess);
	}
	ASSERT_TRUE(Dungeon::is_cleared(d.who.state, "rabbit_den"));
	d.input.push(key_up(Key::W));
	EXPECT_EQ(d.doors(), 0);

	Vec2 chest = Dungeon::chest_spot(d.layout);
	Vec3 trove = d.place(chest.x, chest.y), here = d.body.world_at() - trove;
	EXPECT_TRUE(d.walk(trove + glm::normalize(Vec3{here.x, 0, here.z}) * 1.8));
	int64_t gold = d.who.wallet.gold;
	d.input.tap(Key::Enter);
	d.run(60);
	EXPECT_GE(d.who.wallet.gold, gold + d.def->reward_gold);  // the day's tasks may have paid some gold, too
	gold = d.who.wallet.gold;
	d.input.tap(Key::Enter);
	d.run(10);
	EXPECT_EQ(d.who.wallet.gold, gold);
	EXPECT_TRUE(d.heard("상자는 이미 비었다."));

	ASSERT_TRUE(d.layout.exit);
	Vec2 out = step_of(d.layout.exit->side);
	EXPECT_TRUE(d.walk(trove + Vec3{4, 0, 0}) && d.walk(d.middle(d.layout.boss_room())));
	EXPECT_TRUE(d.walk(d.place(d.layout.exit->x + out.x * 6, d.layout.exit->z + out.y * 6)));
	EXPECT_EQ(d.room(), -1);

	d.w.warps.go(d.middle(d.layout.boss_room()));
	d.run(10);
	ASSERT_TRUE(d.w.session.save() && d.w.session.reload());
	d.run(10);
	EXPECT_EQ(d.room(), -1) << "wakes beside the boss, who lives again";
	EXPECT_LT(flat_distance(d.body.world_at(), d.place(d.layout.entrance.x, d.layout.entrance.y)), 10) << "the way back is long";
	if (asked) std::printf("level %d, %d potions left, fell %d times\n", int(d.who.state.level), int(d.who.count_of("potion_small")), falls);
}

TEST(Dungeons, the_glow_in_the_way_out_is_never_before_the_players_back) {
	Delver d("rabbit_den");
	Dungeon::mark_cleared(d.who.state, "rabbit_den");
	const Vec2 out = step_of(d.layout.exit->side);
	struct { double ahead, yaw; bool shown; } cases[] = {{-2, 0, true}, {-2, PI, false}, {2, 0, false}, {2, PI, true}};  // m beyond the door; 0: looks out
	for (auto [ahead, yaw, shown] : cases) {
		d.w.warps.go(d.place(d.layout.exit->x + out.x * ahead, d.layout.exit->z + out.y * ahead, 1.3), std::atan2(-out.x, -out.y) + yaw, false);
		d.run(120);
		EXPECT_EQ(d.walls().find("Pane")->visible, shown) << ahead << " m, turned by " << yaw;
	}
}

static bool is_indoors(const DungeonLayout& layout, const Vec3& at) {
	auto in = [&](auto& way) { return std::abs(at.x - way.x) < way.w / 2 && std::abs(at.z - way.z) < way.d / 2; };
	return layout.room_at(at.x, at.z) >= 0 || std::any_of(layout.corridors.begin(), layout.corridors.end(), in);
}

// The height of the hill above a place, in m. Far below 0 where the hill has a hole.
static double height_over(const MeshData& mesh, const Vec3& at) {
	auto turn = [](Vec3 a, Vec3 b, Vec3 c) { return (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x); };
	for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
		const Vec3   a = mesh.points[mesh.indices[i]], b = mesh.points[mesh.indices[i + 1]], c = mesh.points[mesh.indices[i + 2]];
		const double all = turn(a, b, c), u = turn(at, b, c) / all, v = turn(a, at, c) / all;
		if (u >= 0 && v >= 0 && u + v <= 1) return u * a.y + v * b.y + (1 - u - v) * c.y;
	}
	return -9;
}

// A body that walks against the hill, from any side, must be stopped before the hill reaches its waist.
static void expect_solid_hill(Delver& d) {
	const MeshData& hill    = *static_cast<MeshNode*>(d.walls().find("Hill"))->form.mesh;
	Physics&        physics = d.w.stage.scene.physics();
	const BodyId    walker  = physics.add_walker(PlayerBody::HEIGHT, PlayerBody::RADIUS, d.origin);
	Walker&         me      = physics.walker(walker);
	for (double angle = 0; angle < TAU; angle += TAU / 90) {
		const Vec3 way = forward_minus_z(angle);
		me.at          = d.origin - way * (d.layout.radius + 9);
		for (int i = 0; i < 300; i++) {
			me.at       = d.w.stage.terrain.snap(me.at, PlayerBody::HEIGHT / 2);  // the ground is solid only near the player, so the test keeps this body on it
			me.velocity = way * 6.0;
			physics.slide(walker, 1 / 60.0);
		}
		const Vec3 at = me.at - d.origin;
		if (is_indoors(d.layout, at)) continue;
		EXPECT_LT(height_over(hill, at) - (at.y - PlayerBody::HEIGHT / 2), 0.6) << d.def->id << " at " << at.x << " " << at.z;
	}
	physics.remove(walker);
}

TEST(Dungeons, are_open_inside_and_closed_around) {
	Delver d("rabbit_den");
	d.who.state.level = 100;
	d.set_time(0, 23);
	for (auto& dungeon : d.game.data.dungeons) {
		if (!dungeon.reveal_clear.empty()) Dungeon::mark_cleared(d.who.state, dungeon.reveal_clear);
		if (!dungeon.key_item.empty()) d.who.add_item(dungeon.key_item);
	}
	for (auto& dungeon : d.game.data.dungeons) {
		d.look_at(dungeon);
		d.w.warps.go(d.before_the_door(6), {}, false);
		d.run(20);
		ASSERT_TRUE(d.w.stage.root().find("dungeon_" + dungeon.id)) << dungeon.id;

		const size_t planned = Dungeon::spawn_plan(dungeon, d.layout).size();
		auto folk = [&] {
			auto all = d.w.monsters.all();
			std::erase_if(all, [&](auto& monster) { return monster->zone != dungeon.id; });
			return all;
		};
		for (int i = 0; i < 200 && folk().size() < planned; i++) d.run(1);  // on a slow machine only one monster comes in each frame
		EXPECT_EQ(folk().size(), planned) << dungeon.id;

		// Nobody is born in a wall or leaves its room, and whoever stands in a corner of it can be struck.
		for (auto& monster : folk()) {
			Vec3 at   = monster->world_at() - d.origin;
			int  room = d.layout.room_at(at.x, at.z);
			ASSERT_GE(room, 0) << dungeon.id;
			auto& r = d.layout.rooms[size_t(room)];
			const Vec3 corner = d.place(r.cx + r.hw, r.cz + r.hd);
			EXPECT_TRUE(MonsterBody::reaches(monster->leash.clamped(corner), corner)) << dungeon.id;
			EXPECT_LE(monster->leash.beyond(monster->world_at()), 0) << dungeon.id;
			for (auto& door : d.layout.doors) {
				if (door.room != room) continue;
				EXPECT_GT(monster->leash.beyond(d.place(door.x, door.z)), 0) << dungeon.id;
			}
		}
		expect_solid_hill(d);
	}

	// The eye stays inside, wherever one stands and looks.
	Random random(7);
	for (auto& dungeon : d.game.data.dungeons) {
		d.look_at(dungeon);
		d.w.warps.go(d.before_the_door(6), {}, false);
		for (auto& monster : d.w.monsters.all())
			if (monster) monster->remove_later();
		for (int i = 0; i < 40; i++) {
			auto& r  = d.layout.rooms[size_t(random.whole(0, d.layout.boss_room()))];
			Vec3  at = d.place(r.cx + random.real(-1, 1) * (r.hw - 0.9), r.cz + random.real(-1, 1) * (r.hd - 0.9), 1.2);
			d.body.warp_to(at, random.real(0, TAU));
			d.run(12);
			Vec3 eye = d.body.camera.at() - d.origin;
			EXPECT_TRUE(is_indoors(d.layout, eye)) << dungeon.id << " from " << at.x - d.origin.x << " " << at.z - d.origin.z << ": " << eye.x << " " << eye.z;
			EXPECT_LT(eye.y, DungeonBuilding::HALL);
		}
	}
}

TEST(Dungeons, no_corner_is_safe_from_the_boss) {
	Delver d("rabbit_den");
	d.who.state.level = 100;
	d.set_time(0, 23);
	Dungeon::mark_cleared(d.who.state, "ember_nest");
	for (auto& dungeon : d.game.data.dungeons) {
		d.look_at(dungeon);
		auto& hall = d.layout.rooms.back();
		for (double corner : {-1.0, 1.0}) {
			d.w.warps.go(d.middle(d.layout.boss_room()), {}, false);
			do d.run(5);
			while (d.w.warps.veiled());
			MonsterBody* boss = nullptr;
			for (auto& monster : d.w.monsters.all())
				if (monster && monster->data.id == dungeon.boss) boss = monster.get();
			ASSERT_TRUE(boss) << dungeon.id;
			int blows = 0;
			boss->hit_player.connect(d.w, [&blows](MonsterBody&) { blows++; });
			d.body.warp_to(d.place(hall.cx + corner * (hall.hw - 0.9), hall.cz - corner * (hall.hd - 0.9), 1.2));
			for (int i = 0; i < 25 && !blows; i++) {
				d.who.refresh_hp(true);
				d.run(60);
			}
			EXPECT_GT(blows, 0) << dungeon.id << " " << corner;
			boss->remove_now();
			d.w.stage.root().child("mobs_" + (d.game.data.zones.has(dungeon.zone) ? dungeon.zone : "dungeon_" + dungeon.id))->remove_now();
		}
	}
}

TEST(Dungeons, who_falls_inside_wakes_outside) {
	Delver d("rabbit_den");
	d.who.state.level = 9;
	d.run(60);
	d.w.warps.go(d.middle(0), {}, false);
	d.run(60);
	EXPECT_TRUE(RunTracker::active_in(d.who.state, "rabbit_den"));
	d.who.take_damage(1000000);
	d.run(2);
	EXPECT_FALSE(RunTracker::active_in(d.who.state, "rabbit_den"));
	d.run(60 * 4);
	EXPECT_EQ(d.who.hp, d.who.hp_max);
	EXPECT_LT(flat_distance(d.body.world_at(), Village::REVIVE_POINT), 3);
}

TEST(Dungeons, stand_after_dawn_round_whoever_saved_inside) {
	Delver d("rabbit_den");
	d.who.state.name  = "가람별빛";
	d.who.state.level = 100;
	const DungeonDef* nightly = nullptr;
	for (auto& def : d.game.data.dungeons)
		if (Dungeon::is_revealed(def, d.who.state, true) && !Dungeon::is_revealed(def, d.who.state, false)) nightly = &def;
	ASSERT_TRUE(nightly);
	d.set_time(0, 23);
	d.look_at(*nightly);
	d.w.warps.go(d.middle(0), {}, false);
	d.run(60);
	d.set_time(1, 12);
	d.run(60);
	ASSERT_TRUE(d.w.session.save() && d.w.session.reload());
	d.run(60);
	ASSERT_TRUE(d.w.stage.root().find("dungeon_" + nightly->id));
	EXPECT_EQ(d.room(), 0);
	d.w.warps.go(Village::REVIVE_POINT, {}, false);
	d.run(120);
	EXPECT_FALSE(d.w.stage.root().find("dungeon_" + nightly->id));
}

TEST(Dungeons, leave_nothing_behind) {
	Delver d("rabbit_den");
	d.set_time(0, 12);
	d.who.state.level = 100;
	auto in_and_out = [&] {
		d.w.warps.go(d.before_the_door(-10), {}, false);
		d.run(30);
		d.w.warps.go({0, 0, 12}, {}, false);
		d.run(60);
	};
	for (int i = 0; i < 3; i++) in_and_out();
	d.run(60 * 10);
	auto count = [&] {  // counts walls, lamps and monsters, but not the land, which comes and goes by itself
		int nodes = 0;
		for (auto& holder : d.w.stage.root().children())
			if (holder->name.starts_with("dungeon_") || holder->name.starts_with("mobs_")) holder->each([&](Node&) { nodes++; });
		return nodes;
	};
	int nodes = count();
	for (int i = 0; i < 30; i++) {
		in_and_out();
		if (i % 5 == 0) d.who.from_save(d.who.to_save());  // loading a character also takes down all dungeons
	}
	d.run(60 * 10);
	EXPECT_EQ(count(), nodes);
}

TEST(Dungeons, may_be_as_odd_as_their_editor) {
	Delver d("rabbit_den");
	std::vector<DungeonDef> odd;
	auto add = [&](const char* id, auto change) {
		DungeonDef def = *d.game.data.dungeons.find("rabbit_den");
		def.id         = id;
		change(def);
		odd.push_back(def);
	};
	add("rabbit_den", [](DungeonDef& def) { def.rooms = 12; });
	add("twin", [](DungeonDef&) {});
	add("in_the_village", [](DungeonDef& def) { def.x = 0, def.z = 8; });
	add("where_one_wakes", [](DungeonDef& def) { def.x = Village::REVIVE_POINT.x, def.z = Village::REVIVE_POINT.z; });
	add("empty", [](DungeonDef& def) { def.x = 300, def.mobs.clear(), def.boss = ""; });
	add("unknown", [](DungeonDef& def) { def.x = 400, def.mobs = {"nobody"}, def.boss = "nobody", def.floor_tex = "nothing", def.rooms = -5; });
	add("far", [](DungeonDef& def) { def.x = 1e300, def.z = -1e300; });
	d.w.warps.go({0, 0, 8});
	d.run(30);
	d.game.data.dungeons.replace(odd);
	d.game.data.data_changed("dungeons");
	d.run(120);

	// A player who stood where a dungeon has appeared must be able to walk away.
	auto free_way = [&] {
		Vec3   since    = d.body.world_at();
		double farthest = 0;
		for (int i = 0; i < 8; i++) {
			d.body.camera.yaw(i * TAU / 8);
			d.input.push(key_down(Key::W));
			d.run(40);
			farthest = std::max(farthest, flat_distance(since, d.body.world_at()));
		}
		d.input.push(key_up(Key::W));
		return farthest;
	};
	EXPECT_GT(free_way(), 3);
	d.who.take_damage(1000000);  // a player who wakes up where a dungeon was put must be able to walk away, too
	d.run(60 * 5);
	ASSERT_GT(d.who.hp, 0);
	EXPECT_GT(free_way(), 3);
	for (auto& def : odd) {
		d.look_at(def);
		if (std::abs(d.origin.x) < 1e4) d.w.warps.go(d.middle(0));
		d.run(60);
	}
}
