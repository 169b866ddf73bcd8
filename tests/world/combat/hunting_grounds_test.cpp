// Monsters left to themselves on the real ground, among the real rocks. GROUND_MINUTES makes it last longer.
#include "../whole_world.h"

#include "actors/monsters/monster_body.h"
#include "rules/monsters/spawn_plan.h"

#include <gtest/gtest.h>

#include <cstdlib>

TEST(HuntingGrounds, nobody_hangs_sinks_or_floats) {
	const char* asked   = std::getenv("GROUND_MINUTES");
	const int   seconds = int((asked ? std::atof(asked) : 1) * 60);
	WholeWorld  w;
	Stage&      stage = w.world->stage;
	for (const Zone& zone : w.game.data.zones) {
		if (!zone.dungeon.empty()) continue;
		for (auto& monster : stage.monsters.all())  // removes the monsters of the last zone, which would leave no room for new ones
			if (monster) monster->parent()->remove_later();
		w.run(150);  // a player whom monsters killed meanwhile must wake up first
		w.world->warps.go(stage.terrain.snap(zone.origin + Vec3{zone.radius + 20, 0, 0}, 1));  // only near the player is the ground solid
		w.run(90);
		Node* filled = stage.root().child("mobs_" + zone.id);
		ASSERT_TRUE(filled) << zone.id;
		Node& holder = *filled;
		struct Walker {
			Vec3   since{0};
			double still = 0, longest = 0, lowest = 9, highest = 0;
		};
		std::map<Node*, Walker> seen;
		for (auto& one : holder.children()) one->as<MonsterBody>()->sleep(false);
		for (int i = 0; i < seconds * 60; i++) {
			w.world->scene.step(1 / 60.0);
			for (auto& one : holder.children()) {
				auto&   monster = *one->as<MonsterBody>();
				Walker& s       = seen[one.get()];
				s.still         = flat_distance(s.since, monster.world_at()) > 0.003 ? 0 : s.still + 1 / 60.0;
				s.longest       = std::max(s.longest, s.still);
				s.since         = monster.world_at();
				double over     = monster.soles().y - w.world->ground.surface(s.since.x, s.since.z);
				if (i > 120) s.lowest = std::min(s.lowest, over), s.highest = std::max(s.highest, over);
			}
		}
		int stuck = 0, off = 0;
		for (auto& [one, s] : seen) stuck += s.longest > 8, off += s.lowest < -0.3 || s.highest > 2.5;  // a monster that stands still for 8 s is stuck: pauses last 4.2 s at most
		if (asked) std::printf("%s: %d monsters\n", zone.id.c_str(), int(seen.size()));
		EXPECT_EQ(stuck, 0) << zone.id;
		EXPECT_EQ(off, 0) << zone.id;
		for (auto& other : stage.monsters.all()) other->remove_now();  // room for the next
		for (auto& other : w.game.data.zones)
			if (Node* done = stage.root().child("mobs_" + other.id)) done->remove_now();
	}
}

TEST(HuntingGrounds, a_thousand_kills_leave_nothing_behind) {
	WholeWorld w;
	w.game.platform.juice_level = 0;
	Stage&     stage            = w.world->stage;
	Node&      holder           = stage.root().make<Node>("Arena");
	w.set_time(0, 12);  // some dungeons stand only at night,
	w.game.player.state.level = 100;  // and their gates go when one may enter
	w.run(60 * 3);
	int before = w.world->scene.node_count();
	for (int i = 0; i < 1000; i++) {
		auto& rabbit   = stage.monsters.make(w.game.data.monsters["grass_rabbit"], stage.body.world_at(), {}, holder);
		rabbit.belongs = MonsterBody::ToSummoner;
		rabbit.respawn = 0;
		rabbit.take_damage(1000);
		w.run(1);
	}
	w.run(60 * 12);
	EXPECT_TRUE(holder.children().empty());
	EXPECT_NEAR(w.world->scene.node_count(), before, 40);  // some nodes of decoration come and go meanwhile
}

// Jumps to every zone and dungeon, and home again.
TEST(HuntingGrounds, are_full_before_one_comes_and_empty_when_one_has_left) {
	WholeWorld w;
	Stage&     stage = w.world->stage;
	w.set_time(0, 12);
	w.game.player.state.level = 100;
	auto filled = [&] {
		int holders = 0;
		for (auto& holder : stage.root().children()) holders += holder->name.starts_with("mobs_");
		return holders;
	};
	for (const MonsterSite& site : stage.warps.sites()) {
		const DungeonDef* dungeon = w.game.data.dungeons.find(site.dungeon);
		if (dungeon && dungeon->hidden) continue;
		w.world->warps.go({5000, 0, 5000});  // far away from everything, where no monsters live
		w.run(60);
		EXPECT_EQ(filled(), 0) << "after " << site.id;

		w.world->warps.go(stage.terrain.snap(site.origin + Vec3{site.radius + 60, 0, 0}, 1));
		while (stage.warps.veiled()) w.run(1);
		Node* holder = stage.root().child("mobs_" + site.id);
		ASSERT_TRUE(holder) << site.id;
		EXPECT_FALSE(holder->children().empty()) << site.id;
		int awake = 0;
		for (auto& monster : stage.monsters.all()) awake += !monster->asleep();
		EXPECT_LE(awake, stage.awake_max) << site.id;
		EXPECT_LE(int(stage.monsters.all().size()), SpawnPlan::budget(true)) << site.id;
	}
}

// Whoever jumps from one hunting ground straight into the next finds as many monsters there as one who comes on foot.
TEST(HuntingGrounds, are_as_full_after_a_jump_from_another) {
	WholeWorld w;
	Stage&     stage = w.world->stage;
	for (const Zone& zone : w.game.data.zones) {
		if (!zone.dungeon.empty()) continue;
		w.world->warps.go(stage.terrain.snap(zone.origin, 1));
		while (stage.warps.veiled() || stage.monsters.coming()) w.run(1);
		const Node* holder = stage.root().child("mobs_" + zone.id);
		ASSERT_TRUE(holder) << zone.id;
		EXPECT_GE(std::ssize(holder->children()), SpawnPlan::target_count(zone.radius, 0, true, zone.mobs)) << zone.id;
	}
}
