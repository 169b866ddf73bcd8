#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/life/market.h"
#include "rules/sky/game_time.h"

namespace {

struct Seller : SmallGame {
	Character& who = player;
	Seller() {
		on_day(6);
		who.wallet.gold = 1000;
		who.inventory = {{"sword", 2}, {"tail", 1}};
	}
	void on_day(int day) { who.state.clock = (day + 0.5) * GameTime::DAY_SECONDS; }
};

}  // namespace

TEST(Market, rents_one_stall_a_day) {
	Seller game;
	Character& who = game.who;
	EXPECT_EQ(Market::stock(who, "tail").reason, "먼저 자리를 빌려야지.");
	struct { int day, slot; int64_t gold; const char* reason; } cases[] = {
		{5, 3, 999, "장은 매월 7일에만 서. 오늘은 아니야."}, {6, 8, 999, "그런 자리는 없어."}, {6, -1, 999, "그런 자리는 없어."}, {6, 3, 199, "자리값 200골드가 있어야 해."},
		{6, 3, 200, ""}, {6, 3, 999, "이미 내 자리인데?"}, {6, 4, 999, "오늘은 4번 자리를 이미 빌렸어."}, {36, 4, 200, ""}};
	for (const auto& c : cases) {
		game.on_day(c.day);
		who.wallet.gold = c.gold;
		EXPECT_EQ(Market::rent(who, c.slot).reason, c.reason) << c.day << " " << c.slot;
		EXPECT_EQ(who.wallet.gold, *c.reason ? c.gold : 0);
	}
	who.state.market.slot = 99;  // a broken save
	EXPECT_EQ(Market::rented_slot(who.state), -1);
}

TEST(Market, customers_take_turns_with_the_goods) {
	Seller game;
	Character& who = game.who;
	Market::rent(who, 0);
	who.state.plus_bag = {{"sword", 5}, {"sword", 2}};
	EXPECT_EQ(Market::stock(who, "sword", 3).reason, "가방에 그만큼 없어.");
	EXPECT_TRUE(Market::stock(who, who.inventory.begin()->first, 2));  // the id is a reference to the bag's own key
	EXPECT_TRUE(Market::stock(who, "tail"));
	EXPECT_EQ(who.inventory.size(), 0u);
	EXPECT_EQ(who.state.plus_bag.size(), 2u) << "what lies on the stall keeps its records";
	EXPECT_EQ(Market::booth_value(who.state, game.data.items), 180);

	std::string sold;
	for (int customer = 1; customer <= 4; ++customer) {
		const Market::Sale sale = Market::serve_customer(who, game.data.items, customer);
		sold += fill("%s %d ", sale.item, sale.gold);
		EXPECT_EQ(who.state.plus_bag.size(), customer == 1 ? 2u : customer == 2 ? 1u : 0u);
	}
	EXPECT_EQ(sold, "tail 1 sword 90 sword 90  0 ");
	EXPECT_EQ(who.wallet.gold, 800 + 181);
}

TEST(Market, gives_back_what_nobody_bought) {
	Seller game;
	Character& who = game.who;
	Market::rent(who, 0);
	Market::stock(who, "sword", 2);
	EXPECT_EQ(Market::unstock(who, "sword", 3).reason, "좌판에 그만큼 없어.");
	EXPECT_TRUE(Market::unstock(who, Market::goods(who.state).begin()->first));
	EXPECT_EQ(who.inventory.count("sword"), 1);
	game.on_day(36);  // the next market day, on which an older save is loaded
	Market::rent(who, 2);
	EXPECT_EQ(who.inventory.count("sword"), 2);
	EXPECT_TRUE(Market::close(who).empty());
}
