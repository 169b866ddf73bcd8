#include <gtest/gtest.h>
#include "../small_game.h"
#include "core/random.h"
#include "rules/gear/gear_copies.h"
#include "rules/social/gifts.h"

TEST(Gifts, can_be_given) {
	SmallGame game;
	Gifts     gifts;
	game.player.inventory = {{"bread", 120}, {"sword", 2}};
	GearCopies::push_bag(game.player.state, "sword", {"", 7});
	struct { const char* item; int64_t count, given; const char* reason; } cases[] = {
		{" ", 1, 0, "뭘 줄지 골라야 해."}, {"moon", 1, 0, "그건 줄 수 없는 물건이야."}, {"stew", 1, 0, "그만큼 안 갖고 있어."},
		{"sword", 2, 0, "강화했거나 쓰던 건 줄 수 없어."}, {"sword", 1, 1, ""}, {"sword", 1, 0, "강화했거나 쓰던 건 줄 수 없어."},
		{"bread", 0, 1, ""}, {"bread", 150, 99, ""}};
	for (auto& c : cases) {
		const auto given = gifts.give(game.player, 5, c.item, c.count, game.data.items);
		EXPECT_EQ(given.reason, c.reason) << c.item;
		EXPECT_EQ(given.count, c.given) << c.item;
	}
	EXPECT_EQ(game.player.plus_of("sword"), 7);
	EXPECT_EQ(game.player.count_of("bread"), 20);
}

TEST(Gifts, wait_in_a_short_line) {
	SmallGame game;
	Gifts     gifts;
	auto offer = [&](int from, int64_t id, const char* item = "bread") {
		Gifts::Offer one;
		one.from = from, one.id = id, one.item = item, one.count = 500;
		return gifts.receive(std::move(one), game.data.items);
	};
	EXPECT_EQ(offer(5, 1, "moon"), Gifts::SendBack);
	for (int id = 2; id <= 9; id++) EXPECT_EQ(offer(5, id), Gifts::Waits);
	EXPECT_EQ(offer(5, 9), Gifts::Known);
	EXPECT_EQ(offer(5, 10), Gifts::SendBack);
	EXPECT_EQ(offer(6, 9), Gifts::Waits);
	EXPECT_EQ(gifts.offers()[0]->count, Gifts::MOST);
	gifts.forget(5);
	EXPECT_EQ(gifts.offers().size(), 1u);
	EXPECT_EQ(gifts.tick_offers(31).size(), 1u);
	EXPECT_TRUE(gifts.offers().empty());
}

// Gives things to and fro over a line that may break, with saves in between. Nothing may get lost or be doubled.
TEST(Gifts, are_never_lost) {
	SmallGame giver, taker;
	Gifts     out, in;
	Random    dice(7);
	auto      below = [&dice](int64_t count) { return dice.whole(0, count - 1); };
	giver.player.inventory = {{"bread", 1000}};

	auto back = [&](const std::vector<PendingGift>& gifts) {
		for (auto& gift : gifts) giver.player.add_item(gift.item, gift.count);
	};
	for (int i = 0; i < 10000; i++) {
		auto given = out.give(giver.player, 5, "bread", 1 + below(99), giver.data.items);
		if (given) {
			Gifts::Offer offer;
			offer.from = 1, offer.id = given.id, offer.item = "bread", offer.count = given.count;
			const bool arrives = below(4) > 0;
			if (arrives && in.receive(std::move(offer), taker.data.items) == Gifts::SendBack) back(out.close(giver.player.state, given.id, 5));
		}
		switch (below(6)) {
		case 0:  // taken
		case 1: {
			if (in.offers().empty()) break;
			const int64_t id = in.offers().front()->id;
			in.accept(in.take(*in.offers().front()));
			const bool late = below(3) == 0;  // the line has paused, and each takes the other for gone before the yes arrives
			if (late) in.forget(1), back(out.drop(giver.player.state, 5));
			EXPECT_EQ(out.close(giver.player.state, id, 5).size(), late ? 0u : 1u);
			EXPECT_TRUE(out.close(giver.player.state, id, 5).empty());  // once
			const auto gift = in.accepted(1, id);
			ASSERT_TRUE(gift && !in.accepted(1, id));
			if (!late) taker.player.add_item(gift->item, gift->count);
			break;
		}
		case 2:  // forgotten
			for (auto& late : in.tick_offers(31)) back(out.close(giver.player.state, late->id, 5));
			back(out.tick(giver.player.state, 31));
			break;
		case 3:  // the line breaks, and the character is saved and loaded
			in.forget(1);
			if (below(2)) {
				ASSERT_TRUE(giver.player.from_save(giver.player.to_save()));
				back(out.restore(giver.player.state, giver.data.items));
			} else {
				back(out.drop(giver.player.state, 5));
			}
			break;
		case 4:  // the taker gives everything back, so that the giver always has something to give
			giver.player.add_item("bread", taker.player.count_of("bread"));
			taker.player.remove_item("bread", taker.player.count_of("bread"));
		}
		int64_t under_way = 0;
		for (auto& [id, gift] : giver.player.state.gift_pending) under_way += gift.count;
		ASSERT_EQ(giver.player.count_of("bread") + taker.player.count_of("bread") + under_way, 1000) << "after " << i;
	}
}
