#include "../all_windows.h"
#include "../screen_faults.h"

#include "rules/life/shop.h"
#include "rules/social/jail.h"
#include "screens/menu/satchel.h"

#include <gtest/gtest.h>

#include <ctime>

TEST(Windows, show_everything_on_every_screen_to_every_hand) {
	for (auto& screen : SCREENS)
		for (bool veteran : {false, true}) {
			const Density density(screen);
			HudAlone h(screen.size);
			h.game.platform.mobile = h.input.touch_mode = screen.touch;
			if (veteran) become_veteran(h);
			for (auto& shown : ALL_WINDOWS) {
				ASSERT_TRUE(open(h, shown)) << shown.name;
				for (auto& fault : ScreenFaults::of(h.ui, *h.hud_layer()))
					ADD_FAILURE() << screen.name << ", " << shown.name << (veteran ? " of a veteran: " : " of a newcomer: ") << fault.what;
			}
		}
}

TEST(Windows, follow_a_phone_that_is_turned_while_they_are_open) {
	const ScreenKind& lying = SCREENS[4], &upright = SCREENS[5];
	const Density density(lying);
	for (auto [before, after] : {std::pair{&lying, &upright}, std::pair{&upright, &lying}}) {
		HudAlone h(before->size);
		h.game.platform.mobile = h.input.touch_mode = true;
		for (auto& shown : ALL_WINDOWS) {
			h.window.resize(before->size);
			h.run();
			ASSERT_TRUE(open(h, shown)) << shown.name;
			h.window.resize(after->size);
			h.run();
			h.run();
			for (auto& fault : ScreenFaults::of(h.ui, *h.hud_layer())) ADD_FAILURE() << shown.name << ", now " << after->name << ": " << fault.what;
		}
	}
}

TEST(Windows, keep_what_is_chosen_in_the_bag_in_view) {
	for (const ScreenKind& screen : {SCREENS[4], SCREENS[5]}) {
		const Density density(screen);
		HudAlone h(screen.size);
		h.game.platform.mobile = h.input.touch_mode = true;
		h.game.player.add_item("wooden_club", 1);
		h.hud->windows.open(bag_window(h.hud->desk));
		h.run();
		h.hud->desk.satchel.press(h.hud->desk.satchel.chosen = ItemSlots::HOTBAR, ItemGrid::Pick);
		h.run();
		const std::string name = h.game.data.items.name_of("wooden_club");
		const Element *use = h.see("쓰기 / 입기 — " + name), *about = h.see(name + " x1");
		ASSERT_TRUE(use && about) << screen.name;
		const Element* cells = h.see("── 가방");
		const Vec2     list = cells->on_screen().centre(), button = use->on_screen().at, words = about->on_screen().at;
		for (int i = 0; i < 5; i++) h.run({wheel(list, -1)});
		EXPECT_LT(cells->on_screen().centre().y, list.y) << screen.name;
		EXPECT_EQ(use->on_screen().at, button) << screen.name;
		EXPECT_EQ(about->on_screen().at, words) << screen.name;
	}
}

TEST(Windows, explain_the_game_to_fingers_and_gamepads_without_keys) {
	for (const bool fingers : {true, false}) {
		HudAlone h;
		h.game.platform.mobile = h.input.touch_mode = fingers;
		h.game.platform.pad    = !fingers;
		for (auto& chapter : h.game.data.guide) {
			ASSERT_TRUE(open(h, {"guide", guide_window, "", chapter.title.c_str()})) << chapter.title;
			for (const char* key : {"W A S D", "Shift", "Esc", "Enter", "Tab", "마우스", "오른쪽 단추", "F3", "F4", "T로 말", "K를", "J를"}) EXPECT_FALSE(h.see(key)) << chapter.title << ": " << key;
		}
	}
}

TEST(Windows, open_at_once_and_cost_little_while_they_are_open) {
#ifdef __SANITIZE_ADDRESS__
	constexpr double SLOWER = 20;
#else
	constexpr double SLOWER = 1;
#endif
	auto took = [](auto what) {  // ms that this program has worked, however busy the machine is
		const std::clock_t begin = std::clock();
		what();
		return double(std::clock() - begin) * 1000 / CLOCKS_PER_SEC;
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
		EXPECT_LT(opens, 80 * SLOWER) << shown.name;  // ten times as long as usual, because machines may be busy
		EXPECT_LT(look, 60 * SLOWER) << shown.name;
	}
}

// Buys, wears, enhances, sells, buys back, reads and goes home, with the buttons of a pad. Some of them are keys (pad.cpp).
TEST(Windows, let_one_live_a_merchants_day_with_a_gamepad_alone) {
	HudAlone h;
	h.game.clock.stop();
	h.game.platform.pad = true;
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
	auto seek = [&](std::string_view words) {  // looks for the words column by column, each from the top
		h.game.clock.advance(1);  // who presses a button at once is taken for somebody in a hurry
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

// The last cell whose tooltip contains these words.
static Element* cell_of(const Element& in, std::string_view words) {
	Element* found = nullptr;
	for (auto& child : in.children()) {
		if (child->visible && child->name == "cell" && contains(child->tooltip, words)) found = child.get();
		if (Element* inside = cell_of(*child, words)) found = inside;
	}
	return found;
}

TEST(Windows, only_tell_what_a_cell_holds_when_the_right_button_asks) {
	HudAlone    h;
	Player&     who = h.game.player;
	who.add_item("wooden_club");
	ASSERT_TRUE(who.equip_item("wooden_club"));
	who.add_item("potion_small", 2);
	who.add_item("potion_mid", 3);
	who.take_damage(10);
	who.state.bag_slots = {{"potion_small", 2}};  // these two are in a quick slot, the others in the bag
	h.tap(Key::I);
	h.run();
	const Satchel& satchel = h.hud->desk.satchel;
	const int64_t  hurt    = who.hp;
	auto click = [&](Vec2 at, MouseButton button) { h.run({mouse_move(at), mouse_down(at, button)}), h.run({mouse_up(at, button)}); };
	const Vec2 worn = cell_of(*h.hud_layer(), "[손]")->on_screen().centre(), bag = cell_of(*h.hud_layer()->find("window"), "x3")->on_screen().centre();
	const Vec2 quick = cell_of(*h.hud_layer(), "x2")->on_screen().centre();  // in the row of quick slots below the window
	for (Vec2 at : {worn, bag, quick}) click(at, MouseButton::Right);
	EXPECT_TRUE(ItemSlots::is_empty(satchel.held()));
	EXPECT_EQ(who.equipment[GearSlot::Hand], "wooden_club");
	EXPECT_EQ(who.hp, hurt);

	click(quick, MouseButton::Left);
	EXPECT_GT(who.hp, hurt);
	click(bag, MouseButton::Left);
	EXPECT_EQ(satchel.held().id, "potion_mid");
	click(worn, MouseButton::Right);
	EXPECT_EQ(satchel.held().id, "potion_mid");

	bool drinks = false;
	h.wishes.potion_requested.connect([&] { drinks = true; });
	click(cell_of(*h.hud_layer(), "물약 칸")->on_screen().centre(), MouseButton::Left);
	EXPECT_EQ(ItemSlots::id_at(satchel.cells(), ItemSlots::POTION_INDEX), "potion_mid");
	EXPECT_FALSE(drinks) << "who carries something puts it there";
}

TEST(Windows, lead_from_one_to_the_next) {
	HudAlone h;
	auto press = [&](std::string_view words) {
		auto* row = dynamic_cast<Button*>(h.see(words));
		ASSERT_TRUE(row) << words;
		row->press();
		h.run();
	};
	h.tap(Key::I);
	const Vec2 pet = cell_of(*h.hud_layer(), "[펫]")->on_screen().centre();
	h.run({mouse_down(pet)}), h.run({mouse_up(pet)});
	EXPECT_EQ(h.hud->windows.title(), "펫 (F3)");

	h.hud->windows.open(convenience_window(h.hud->desk));
	h.run();
	press("[아이템]");
	ASSERT_TRUE(h.click("이름을 쳐 봐"));
	h.run({typed("나무 몽둥이")});
	press("나무 몽둥이   ");
	press("← 아이템 찾기로");
	EXPECT_TRUE(h.see("1개 찾았다.")) << "the search is still there";

	h.hud->windows.open(convenience_window(h.hud->desk));
	h.run();
	press("[사냥터]");
	press("[추천]");
	press("[지도에서 보기]");
	EXPECT_TRUE(h.see("[고른 곳] 토끼 사냥터"));

	h.hud->windows.open(realty_window(h.hud->desk));
	h.run();
	press("[길 안내]");
	EXPECT_FALSE(h.hud->desk.memory.destination.name.empty()) << "who has seen no land yet is led to some";
}

TEST(Windows, take_nothing_for_good_from_who_only_goes_on_pressing) {
	HudAlone h;
	Player&  who = h.game.player;
	become_veteran(h);
	h.game.clock.stop();
	who.state.lands.erase("3:4");  // for sale
	std::string lost;
	h.wishes.tower_leave_requested.connect([&] { lost += " the climb"; });
	h.wishes.guild_leave_requested.connect([&] { lost += " the guild"; });
	h.wishes.guild_removal_requested.connect([&](std::string name) { lost += " " + name; });
	h.wishes.land_changed_hands.connect([&](std::string land) { lost += " " + land; });
	h.wishes.job_taken.connect([&](std::string job) { lost += " the choice: " + job; });
	h.wishes.setting_picked.connect([&](Setting setting) { if (setting == Setting::Load) lost += " since the save"; });
	for (bool pad : {false, true}) {
		h.game.platform.pad = pad;
		h.tap(Key::F12);  // tells the UI that the player uses keys
		for (auto& shown : ALL_WINDOWS) {
			const size_t skills = who.skills.size();
			h.hud->windows.close();
			open(h, shown);
			for (int i = 0; i < 8; i++) h.game.clock.advance(1), pad ? h.pad(PadButton::A) : h.tap(Key::Enter);
			EXPECT_EQ(lost, "") << shown.name;
			EXPECT_EQ(who.skills.size(), skills) << shown.name;
			lost.clear();
		}
	}
}

TEST(Windows, give_back_all_that_was_sold) {
	HudAlone h;
	Player&  who = h.game.player;
	h.game.clock.stop();
	who.wallet.gold = 100;
	who.inventory   = {{"carrot", 3}, {"wooden_club", 1}};
	const Inventory had  = who.inventory;
	Page            sale = shop_window(h.hud->desk);
	sale.tab             = "sell";
	h.tap(Key::F12);  // tells the UI that the player uses keys
	h.hud->windows.open(sale);
	h.run();
	auto press = [&] { for (int i = 0; i < 6; i++) h.game.clock.advance(1), h.tap(Key::Enter); };
	press();
	EXPECT_TRUE(who.inventory.empty()) << "who goes on pressing sells the whole list";
	h.tap(Key::Down);
	press();
	EXPECT_EQ(who.inventory, had);
	EXPECT_EQ(who.wallet.gold, 100);
}

TEST(Windows, undo_nothing_when_enter_is_pressed_once_too_often) {
	HudAlone h;
	Player&  who = h.game.player;
	h.game.clock.stop();
	who.wallet.gold       = 5000;
	who.state.lands["2:0"]      = {.kind = "healing", .price = 1200};
	who.state.seen_lands["2:0"] = {.name = "호숫가", .kind = "healing"};
	who.add_item("wooden_club");
	h.hud->desk.memory.sales = {{"slime_jelly", 1, 5, {}}};
	Page sale = shop_window(h.hud->desk);
	sale.tab  = "sell";
	h.tap(Key::F12);  // tells the UI that the player uses keys
	auto press = [&](Key key) { h.game.clock.advance(1), h.tap(key); };
	h.hud->windows.open(realty_window(h.hud->desk));
	for (int i = 0; i < 3; i++) press(Key::Enter);
	EXPECT_EQ(who.wallet.gold, 5000) << "who only goes on pressing keeps the house";

	struct { Page page; std::vector<Key> keys; int64_t gold; } cases[] = {
		{realty_window(h.hud->desk), {Key::Enter, Key::Up, Key::Enter}, 5600}, {sale, {Key::Enter}, 5595}};
	for (auto& [page, keys, gold] : cases) {
		h.hud->windows.open(page);
		h.run();
		for (Key key : keys) press(key);
		EXPECT_EQ(who.wallet.gold, gold) << page.title;
		press(Key::Enter);
		EXPECT_EQ(who.wallet.gold, gold) << page.title << ": once too often";
		h.tap(Key::Down);
		EXPECT_NE(h.focused(), "") << "the way on isn't lost";
		h.hud->windows.close();
	}
}

TEST(Windows, begin_with_one_when_they_ask_how_many_to_give) {
	HudAlone h;
	h.game.clock.stop();
	h.game.player.inventory = {{"carrot", 40}, {"potato", 40}, {"cabbage", 40}};
	h.pad(PadButton::Down);
	h.hud->windows.open(present_window(h.hud->desk, 1));
	h.run();
	for (PadButton button : {PadButton::Down, PadButton::Down, PadButton::A}) h.game.clock.advance(1), h.pad(button);
	EXPECT_EQ(h.focused(), "1개");
}

TEST(Windows, found_a_guild_with_a_gamepad_alone) {
	HudAlone    h;
	std::string name;
	h.wishes.guild_create_requested.connect([&](std::string its) { name = its; });
	h.game.platform.pad = true;
	h.pad(PadButton::Down);
	h.hud->windows.open(guild_window(h.hud->desk));
	h.run();
	EXPECT_EQ(h.focused(), "[길드 만들기] — 500골드");
	h.pad(PadButton::A);
	EXPECT_EQ(name, "가람과 친구들");

	h.game.platform.pad = false;
	h.hud->windows.open(guild_window(h.hud->desk));
	h.run();
	EXPECT_FALSE(h.see("가람과 친구들")) << "who can write chooses a name of their own";
}

// Pressing this button without having written anything must not delete the notice that the guild reads.
TEST(Windows, keep_the_notice_that_a_leader_leaves_as_it_is) {
	HudAlone    h;
	std::string notice;
	h.wishes.guild_notice_requested.connect([&](std::string text) { notice = text; });
	h.game.guild.from_save({"토끼단", "가람", {"가람"}, 1, 0, "여덟 시에 모이자"});
	h.tap(Key::L);
	h.run();
	ASSERT_TRUE(h.click("[공지 바꾸기]"));
	EXPECT_EQ(notice, "여덟 시에 모이자");
}

TEST(Windows, take_no_longer_name_than_a_pet_may_have) {
	HudAlone h;
	h.game.pets.hatch(h.game.player.state, "dragonet");
	h.tap(Key::F3);
	ASSERT_TRUE(h.click("이름 짓기"));
	ASSERT_TRUE(h.click("이름을 지어 줘"));
	h.run({typed("아홉글자나되는이름")});
	EXPECT_TRUE(h.see("아홉글자나되는이"));
	EXPECT_FALSE(h.see("아홉글자나되는이름"));
	h.tap(Key::Enter);
	EXPECT_EQ(h.hud->windows.title(), "펫 (F3)") << "Enter presses the button below the field";
	EXPECT_TRUE(h.see("아홉글자나되는이"));
}

// Content that somebody edited, and words that others wrote.
TEST(Windows, bear_whatever_is_in_them) {
	constexpr const char* TYPES[] = {"weapon", "armor", "potion", "seed", "nonsense"};
	const std::string odd = "[b]<토끼>%s%d\n\t— \xF0\x9F\x90\xB0";
	for (int count : {0, 100, 2000}) {
		HudAlone h({844, 390});
		h.game.platform.mobile = h.input.touch_mode = true;
		std::vector<Item>   items;
		std::vector<Recipe> recipes;
		for (int i = 0; i < count; i++) {
			Item item;
			item.id   = fill("odd_%d", i);
			item.type = TYPES[i % 5];
			for (int syllable = 0; syllable < 60; syllable++) item.name += from_character(U'가' + char32_t((i * 31 + syllable * 7) % 11172));
			item.price = i % 7 ? 1'000'000'000'000 + i : -5;
			item.shop  = i % 3;
			Recipe nothing;
			nothing.id     = item.id;
			nothing.result = i % 2 ? item.id : "";
			recipes.push_back(nothing);
			items.push_back(std::move(item));
		}
		h.game.data.items.replace(std::move(items));
		h.game.data.recipes.replace(std::move(recipes));
		become_veteran(h);
		h.surroundings.friends[0].name = odd;
		h.game.board.add_post(odd, odd + odd);
		for (auto& shown : ALL_WINDOWS) {
			open(h, shown);
			EXPECT_TRUE(h.hud->windows.is_open()) << shown.name;
			if (count == 100)
				for (auto& fault : ScreenFaults::of(h.ui, *h.hud_layer())) ADD_FAILURE() << shown.name << ": " << fault.what;
		}
	}
}

TEST(Windows, close_on_the_dead_and_on_prisoners) {
	HudAlone h;
	for (bool dies : {true, false}) {
		h.hud->windows.open(shop_window(h.hud->desk));
		h.run();
		dies ? void(h.game.player.take_damage(1'000'000'000)) : h.game.jail.send("장난");
		EXPECT_FALSE(h.hud->windows.is_open()) << dies;
	}
}

TEST(Windows, sell_to_a_thumb) {
	HudAlone h({844, 390});
	Player&  who = h.game.player;
	h.game.platform.mobile = h.input.touch_mode = true;
	who.wallet.gold        = 100;
	h.hud->windows.open(shop_window(h.hud->desk));
	h.run();
	const auto tap = [&](Vec2 at) { h.run({finger_down(1, at)}), h.run({finger_up(1, at)}); };
	const std::string wanted = h.game.data.items["potion_small"].name;
	const Vec2 middle{h.see("자세히")->parent()->on_screen().centre().x, 230};
	for (int drags = 0; drags < 60 && h.see(wanted)->on_screen().centre().y > 300; drags++) {
		h.run({finger_down(1, middle)});
		for (int i = 1; i <= 8; i++) h.run({finger_move(1, middle - Vec2{0, 10.0 * i}, {0, -10})});
		h.run({finger_up(1, middle - Vec2{0, 80})});
	}
	EXPECT_EQ(who.wallet.gold, 100) << "a drag buys nothing";
	tap(h.see(wanted)->on_screen().centre());
	EXPECT_EQ(who.count_of("potion_small"), 1);
	tap(h.hud_layer()->find("CloseButton")->on_screen().centre());
	EXPECT_FALSE(h.hud->windows.is_open());

	bool drinks = false;
	h.wishes.potion_requested.connect([&] { drinks = true; });
	tap(cell_of(*h.hud_layer(), "물약 칸")->on_screen().centre());
	EXPECT_TRUE(drinks) << "the empty place for potions shows one of the bag";
}

TEST(Windows, tell_that_the_daily_wheel_gives_a_thing) {
	HudAlone h;
	const auto press = [&](const std::string& row) {
		auto* button = dynamic_cast<Button*>(h.see(row));
		ASSERT_TRUE(button) << row;
		button->press();
		h.run();
	};
	h.hud->windows.open(convenience_window(h.hud->desk));
	h.run();
	for (const std::string& row : {std::string("[아이템]"), std::string("물약"), h.game.data.items["potion_luck"].name}) press(row);
	EXPECT_TRUE(h.see("하루 한 번 룰렛에서 x1"));
}
