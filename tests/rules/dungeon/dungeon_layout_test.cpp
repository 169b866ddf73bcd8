#include "rules/dungeon/dungeon_layout.h"

#include <gtest/gtest.h>

#include "core/text.h"

TEST(DungeonLayout, draws_the_same_rooms_for_the_same_id) {
	DungeonLayout dungeon = lay_out_dungeon("abc", 5, Side::South);
	struct { double cx, cz, hw, hd; int parent; } rooms[] = {
		{0, 0, 6.4, 7.07, -1}, {-24, 0, 6.22, 7.49, 0}, {-24, 24, 6.8, 6.43, 1}, {0, 24, 7.62, 6.25, 2}, {24, 24, 9, 9, 3},
	};
	ASSERT_EQ(dungeon.rooms.size(), 5u);
	for (int i = 0; i < 5; i++) {
		auto& room = dungeon.rooms[i];
		EXPECT_EQ(room.cx, rooms[i].cx) << i;
		EXPECT_EQ(room.cz, rooms[i].cz) << i;
		EXPECT_NEAR(room.hw, rooms[i].hw, 1e-9) << i;
		EXPECT_NEAR(room.hd, rooms[i].hd, 1e-9) << i;
		EXPECT_EQ(room.parent, rooms[i].parent) << i;
	}
	EXPECT_NEAR(dungeon.entrance.y, 14.07, 1e-9);
	ASSERT_TRUE(dungeon.exit);
	EXPECT_EQ(dungeon.exit->x, 33);
	EXPECT_NEAR(dungeon.radius, 48.67, 1e-9);
	EXPECT_EQ(dungeon.room_at(0, 12), -1);  // on the porch
	EXPECT_NEAR(dungeon.distance_to(0, 0, 12.07), 5, 1e-9);
}

TEST(DungeonLayout, can_always_be_entered) {
	for (int seed = 0; seed < 400; seed++) {
		for (int rooms : {2, 5, 8, 12}) {
			DungeonLayout dungeon = lay_out_dungeon(fill("cave%d", seed), rooms, Side(seed % 4));
			ASSERT_EQ(int(dungeon.rooms.size()), rooms);
			int on_that_side = 0;
			for (auto& door : dungeon.doors) on_that_side += door.room == 0 && door.side == dungeon.entrance_side;
			EXPECT_EQ(on_that_side, 1) << dungeon.id;

			// In front of the porch there must be at least a metre of free room.
			Vec2 before = dungeon.entrance + step_of(dungeon.entrance_side) * 0.99;
			EXPECT_EQ(dungeon.room_at(before.x, before.y), -1) << dungeon.id << " " << rooms;
		}
	}
}
