#include "../whole_world.h"

#include <gtest/gtest.h>

#include "core/text.h"
#include "rules/dungeon/tower.h"
#include "rules/social/jail.h"

namespace {

struct Climber {
	WholeWorld  w;
	World&      world = *w.world;
	Player&     who   = w.game.player;
	Vec3        before{0};

	Climber() {
		EXPECT_TRUE(world.session.start_new());
		who.state.name = "오름이";
		who.state.clock = 5000;
		who.state.level = 10;
		who.add_item(Tower::TICKET, 3);
		world.warps.go({9, 2, 24}, 0);
		w.run(60);
		before = world.stage.body.world_at();
		world.tower.start();
		w.run(10);
	}
	void clear_floor() {
		for (auto& monster : world.monsters.all())
			if (monster && monster->belongs == MonsterBody::ToTower) monster->take_damage(1000000000);
	}
	void expect_home() {
		w.run(90);
		EXPECT_LT(flat_distance(world.stage.body.world_at(), before), 1);
		EXPECT_TRUE(world.stage.body.on_floor());
		EXPECT_EQ(world.tower.floor(), 0);
		for (const char* left : {"TowerArena", "tower_mobs"}) EXPECT_FALSE(world.scene.root().find(left)) << left;
		EXPECT_EQ(world.warps.blocked(), "");
	}
};

}  // namespace

TEST(Tower, is_climbed_floor_by_floor_until_one_falls) {
	Climber c;
	EXPECT_EQ(c.who.count_of(Tower::TICKET), 2);
	for (int floor = 1; floor <= 10; floor++) {
		ASSERT_EQ(c.world.tower.floor(), floor);
		ASSERT_EQ(c.world.tower.monsters_left(), Tower::mob_count(floor));
		const int64_t gold = c.who.wallet.gold;
		c.clear_floor();
		EXPECT_GE(c.who.wallet.gold, gold + Tower::reward_of(floor).gold);
		EXPECT_EQ(Tower::best(c.who.state), floor);
		c.w.run(60 * 5 + 30);
	}
	EXPECT_EQ(c.world.tower.floor(), 11);
	EXPECT_EQ(c.who.state.stat("tower_floors"), 10);
	EXPECT_TRUE(contains(c.world.warps.blocked(), "타워"));
	EXPECT_EQ(c.world.hud.place_name(c.world.stage.body.world_at().x, c.world.stage.body.world_at().z), "타워 11층");  // the display names the floor of the tower, not the meadow far below
	c.world.fights.fell();
	c.expect_home();
	EXPECT_EQ(Tower::best(c.who.state), 10);
}

TEST(Tower, ends_well_in_every_way) {
	Climber c;
	c.world.tower.leave();
	c.expect_home();
	const int nodes = c.world.scene.node_count();
	c.world.tower.start();
	c.w.run(15);
	c.world.tower.leave();
	c.expect_home();
	EXPECT_LE(c.world.scene.node_count(), nodes);
	c.who.add_item(Tower::TICKET);

	c.world.tower.start();
	c.w.run(15);
	c.w.game.jail.send("장난");
	EXPECT_EQ(c.world.tower.floor(), 0);
	EXPECT_NEAR(c.world.stage.body.world_at().y, 71, 3);  // the player is in the cage now, not where the climb began
	c.w.game.jail.release();

	c.world.tower.start();
	c.w.run(15);
	c.clear_floor();
	c.w.run(60 * 5 + 30);
	ASSERT_EQ(c.world.tower.floor(), 2);
	ASSERT_TRUE(c.world.session.save());
	ASSERT_TRUE(c.world.session.reload());  // goes on at the same floor
	EXPECT_EQ(c.world.tower.floor(), 2);
	EXPECT_EQ(c.world.tower.monsters_left(), Tower::mob_count(2));
	EXPECT_GT(c.world.stage.body.world_at().y, 130);
	ASSERT_TRUE(c.world.session.start_new());  // for a new character nothing of the arena may be left
	c.w.run(5);
	EXPECT_FALSE(c.world.scene.root().find("TowerArena"));
	EXPECT_EQ(c.world.warps.held_back, "");
}

TEST(Tower, survives_a_spoiled_floor) {
	Climber c;
	c.world.tower.leave();
	c.who.state.flags.set("tower_floor", 9999);
	ASSERT_TRUE(c.world.session.save());
	ASSERT_TRUE(c.world.session.reload());
	EXPECT_EQ(c.world.tower.floor(), 100);
	c.w.run(30);
	c.clear_floor();
	c.w.run(60 * 5 + 30);
	EXPECT_EQ(c.world.tower.floor(), 0);
	EXPECT_LT(c.world.stage.body.world_at().y, 20);
}
