#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/player/owner_gifts.h"

TEST(OwnerGifts, go_to_the_owner_on_an_own_device) {
	Creative creative{Config{"Q4", {"D1F7E2"}}};
	Character who;
	who.wallet.gold = 5;
	who.state.name = "Q4";
	EXPECT_FALSE(OwnerGifts::grant_gold(who, creative));
	creative.device_code = "D1F7E2";
	who.state.name = "q4";
	EXPECT_FALSE(OwnerGifts::grant_gold(who, creative));
	who.state.name = "Q4";
	struct { int64_t before, after; } cases[] = {{5, 1'000'000'000}, {2'000'000'000, 2'000'000'000}, {10'000'000'000'000, 1'000'000'000}};
	for (auto [before, after] : cases) {
		who.wallet.gold = before;
		EXPECT_EQ(OwnerGifts::grant_gold(who, creative), before != after);
		EXPECT_EQ(who.wallet.gold, after);
	}

	SmallGame game;
	game.player.state.name = "Q4";
	EXPECT_TRUE(OwnerGifts::grant_kit(game.player, creative, game.data.items));
	EXPECT_EQ(game.player.state.level, 100);
	EXPECT_EQ(game.player.count_of("tail"), 99);
	EXPECT_FALSE(OwnerGifts::grant_kit(game.player, creative, game.data.items));
}

TEST(Creative, gives_each_device_a_short_code) {
	EXPECT_EQ(Creative::code_for("my-machine"), "62A09D");
	EXPECT_EQ(Creative::code_for("  "), "??????");
}

TEST(Creative, knows_its_device_again) {
	TempFolder one, other;
	const std::string id = device_id(one.folders());
	EXPECT_EQ(id.size(), 32u);
	EXPECT_EQ(device_id(one.folders()), id);
	EXPECT_NE(device_id(other.folders()), id);
}

TEST(OwnerGifts, show_and_give_any_item) {
	SmallGame game;
	Character who;
	who.inventory.add("sword", 150);
	EXPECT_FALSE(OwnerGifts::give(who, game.creative, "sword"));
	game.creative.set_enabled(true);
	for (const char* item : {"sword", "club"}) EXPECT_TRUE(OwnerGifts::give(who, game.creative, item));
	EXPECT_EQ(who.inventory.count("sword"), 150) << "a gift takes nothing away";
	EXPECT_EQ(who.inventory.count("club"), 99);
	std::string found;
	for (const Item* item : OwnerGifts::catalog(game.data.items, "weapon", " 검")) found += item->id + " ";
	EXPECT_EQ(found, "sword greatsword ");
}
