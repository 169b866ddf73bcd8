#include "../all_windows.h"
#include "../screen_faults.h"

#include "rules/life/shop.h"

#include <gtest/gtest.h>

#include <chrono>

TEST(Windows, show_everything_on_every_screen_to_every_hand) {
	for (auto& screen : SCREENS)
		for (bool veteran : {false, true}) {
			HudAlone h(screen.size);
			h.game.platform.mobile = screen.touch;
			if (veteran) become_veteran(h);
			for (auto& shown : ALL_WINDOWS) {
				ASSERT_TRUE(open(h, shown)) << shown.name;
				for (auto& fault : ScreenFaults::of(h.ui, *h.hud_layer(), screen.touch))
					ADD_FAILURE() << screen.name << ", " << shown.name << (veteran ? " of a veteran: " : " of a newcomer: ") << fault.what;
			}
		}
}

TEST(Windows, open_at_once_and_cost_little_while_they_are_open) {
#ifdef __SANITIZE_ADDRESS__
	constexpr double SLOWER = 20;
#else
	constexpr double SLOWER = 1;
#endif
	using Clock = std::chrono::steady_clock;
	auto took   = [](auto what) {
		auto begin = Clock::now();
		what();
		return std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
	};
	HudAlone h;
	become_veteran(h);
	h.run();
	double frames = took([&] {
		for (int i = 0; i < 1000; i++) h.hud->tick(0.016), h.ui.layout();
	});
	std::printf("a frame of the HUD takes %.3f ms\n", frames / 1000);
	EXPECT_LT(frames, 1000 * SLOWER);
	for (auto& shown : ALL_WINDOWS) {
		double opens = took([&] { open(h, shown); });
		double look = 1e9;
		for (int i = 0; i < 5; i++) look = std::min(look, took([&] { h.hud->windows.refresh(); h.ui.layout(); }));
		std::printf("%-20s opens in %5.2f ms, looks in %5.2f ms\n", shown.name, opens, look);
		EXPECT_LT(opens, 80 * SLOWER) << shown.name;  // ten times what it takes: machines are busy at times
		EXPECT_LT(look, 60 * SLOWER) << shown.name;
	}
}

// Buys, wears, enhances, sells, buys back, reads and goes home, with the buttons of a pad. Some of them are keys (pad.cpp).
TEST(Windows, let_one_live_a_merchants_day_with_a_gamepad_alone) {
	HudAlone h;
	Player&  who = h.game.player;
	std::string wish;
	h.wishes.upgrade_requested.connect([&](std::string item, GearSlot) { wish = item; });
	h.wishes.warp_requested.connect([&](std::string place) { wish = place; });
	who.wallet.gold = 5000;
	who.state.level = 20;
	const Item *club = nullptr, *potion = nullptr;
	for (auto* item : Shop::stock(h.game.data.items)) {
		if (!club && item->type == "weapon") club = item;
		if (!potion && item->type == "potion") potion = item;
	}
	ASSERT_TRUE(club && potion);

	auto told = [&] {
		auto* button = dynamic_cast<Button*>(h.ui.focused());
		return !h.ui.focused() ? std::string() : (button ? *button->text : std::string()) + h.ui.focused()->tooltip;
	};
	auto seek = [&](std::string_view words) {  // column by column, from the top
		for (int column = 0; column < 3; column++) {
			for (int i = 0; i < 20; i++) h.pad(PadButton::Up);
			for (int i = 0; i < 10; i++) h.pad(PadButton::Left);
			for (int i = 0; i < column; i++) h.pad(PadButton::Right);
			for (int i = 0; i < 400; i++) {
				if (contains(told(), words)) return true;
				Element* before = h.ui.focused();
				h.pad(PadButton::Down);
				if (h.ui.focused() == before) break;
			}
		}
		return false;
	};

	h.tap(Key::Escape);
	h.hud->windows.open(shop_window(h.hud->desk));
	for (const Item* item : {club, potion}) {
		ASSERT_TRUE(seek(item->name)) << item->name;
		h.pad(PadButton::A);
		EXPECT_EQ(who.count_of(item->id), 1);
	}
	int64_t gold = who.wallet.gold;
	h.pad(PadButton::LB);  // round to the last tab: selling
	ASSERT_TRUE(seek(potion->name));
	h.pad(PadButton::A);
	EXPECT_EQ(who.wallet.gold, gold + Shop::sell_price(*potion));
	ASSERT_TRUE(seek("[되사기]"));
	h.pad(PadButton::A);
	EXPECT_EQ(who.wallet.gold, gold);
	EXPECT_EQ(who.count_of(potion->id), 1);
	h.pad(PadButton::B);

	h.tap(Key::I);
	ASSERT_TRUE(seek(club->name));
	h.pad(PadButton::A);
	ASSERT_TRUE(seek("[손]"));
	h.pad(PadButton::A);
	EXPECT_EQ(who.equipment[GearSlot::Hand], club->id);
	h.pad(PadButton::B);

	h.hud->windows.open(upgrade_window(h.hud->desk));
	ASSERT_TRUE(seek("[강화 도전!]"));
	h.pad(PadButton::A);
	EXPECT_EQ(wish, club->id);
	h.pad(PadButton::B);

	h.tap(Key::X);
	h.pad(PadButton::RB);
	EXPECT_TRUE(h.see("모아 본 물건"));
	h.pad(PadButton::B);

	h.tap(Key::H);
	ASSERT_TRUE(seek("시작의 마을"));
	h.pad(PadButton::A);
	EXPECT_EQ(wish, "village");
	h.pad(PadButton::B);
	EXPECT_TRUE(h.hud->hands_free());
}
