#include "../hud_alone.h"

#include "screens/menu/satchel.h"

#include <gtest/gtest.h>

namespace {

using Rows = std::vector<Page::Row>;

// A window with one row for each of these words. Pressing a row adds its word to `pressed`.
Page words(HudAlone& h, std::vector<std::string>& list, std::string& pressed) {
	h.hud->windows.close();
	return {.title = "낱말", .field = "찾기", .rows = [&](const Page::Asked& asked) {
		Rows rows{{.state = Page::Row::Note, .text = "고르자"}};
		for (auto& word : list)
			if (contains(word, asked.text)) rows.push_back({.text = word, .press = [&, word] { pressed = word; std::erase(list, word); }});
		return rows;
	}};
}

}  // namespace

TEST(WindowPanel, keeps_focus_and_place_when_a_pressed_row_goes) {
	HudAlone h;
	std::vector<std::string> list{"하나", "둘", "셋"};
	std::string pressed;
	h.tap(Key::F12);  // tells the UI that the player uses keys
	h.hud->windows.open(words(h, list, pressed));
	h.run();
	struct { PadButton button; const char *focus, *pressed; } steps[] = {
		{PadButton::Down, "둘", ""}, {PadButton::A, "셋", "둘"}, {PadButton::A, "하나", "셋"}, {PadButton::A, "", "하나"}};
	EXPECT_EQ(h.focused(), "하나");
	for (auto& step : steps) {
		h.pad(step.button);
		EXPECT_EQ(h.focused(), step.focus);
		EXPECT_EQ(pressed, step.pressed);
	}
	h.pad(PadButton::B);
	EXPECT_FALSE(h.hud->windows.is_open());
}

TEST(WindowPanel, goes_on_at_the_same_row_after_a_question) {
	HudAlone h;
	h.game.clock.stop();
	std::function<Page()> shop = [&] {
		return Page{.title = "가게", .rows = [&](const Page::Asked&) {
			Rows rows;
			for (const char* word : {"하나", "둘", "셋"})
				rows.push_back({.text = word, .press = [&] { h.hud->windows.confirm("정말?", "응", [&] { h.hud->windows.open(shop()); }); }});
			return rows;
		}};
	};
	h.pad(PadButton::Down);
	h.hud->windows.open(shop());
	h.run();
	struct { PadButton button; const char* focus; } steps[] = {{PadButton::Down, "둘"}, {PadButton::A, "[그만두기]"}, {PadButton::Up, "[응]"}, {PadButton::A, "둘"}, {PadButton::A, "[그만두기]"}};
	for (auto& step : steps) {
		h.game.clock.advance(1);
		h.pad(step.button);
		EXPECT_EQ(h.focused(), step.focus);
	}
}

TEST(WindowPanel, lets_both_hands_hold_the_club) {
	for (bool pad : {true, false}) {
		HudAlone h;
		h.game.platform.pad = pad;
		h.game.player.add_item("carrot");
		h.game.player.add_item("wooden_club");
		h.tap(Key::I);
		h.run();
		Satchel& satchel = h.hud->desk.satchel;
		if (pad) {
			h.pad(PadButton::A);
			EXPECT_EQ(satchel.held().id, "carrot") << "it begins at the first thing";
			continue;
		}
		for (auto& item : h.game.data.items) h.game.player.add_item(item.id);  // a bag in which most is out of sight
		h.run();
		satchel.chosen = ItemSlots::HOTBAR + 1;  // the mouse points at it
		h.tap(Key::Enter);
		EXPECT_EQ(h.game.player.equipment[GearSlot::Hand], "wooden_club");
	}
}

TEST(WindowPanel, takes_no_blanks_from_who_chats) {
	HudAlone h;
	h.tap(Key::T);
	h.run();
	ASSERT_TRUE(h.ui.is_typing());
	h.hud->windows.open({.title = "가게", .rows = [](const Page::Asked&) { return Rows{{.text = "씨앗", .press = [] {}}}; }});
	h.run();
	EXPECT_TRUE(h.ui.is_typing());
}

TEST(WindowPanel, turns_its_tabs_under_the_focus) {
	HudAlone h;
	h.pad(PadButton::Down);
	h.hud->windows.open({.title = "가게", .tabs = {{"buy", "사기"}, {"sell", "팔기"}}, .rows = [](const Page::Asked& asked) { return Rows{{.text = asked.tab, .press = [] {}}}; }});
	h.run();
	h.pad(PadButton::Up);
	EXPECT_EQ(h.focused(), "사기");
	h.pad(PadButton::RB);
	EXPECT_EQ(h.focused(), "팔기") << "two would be lit, and A would lead back";
}

TEST(WindowPanel, finds_a_syllable_that_is_still_being_written) {
	HudAlone h;
	std::vector<std::string> list{"검", "방패"};
	std::string pressed;
	h.hud->windows.open(words(h, list, pressed));
	h.run();
	ASSERT_TRUE(h.click("찾기"));
	h.run({composing("검")});
	EXPECT_TRUE(see(*h.see("고르자")->parent()->parent(), "검"));
	EXPECT_FALSE(h.see("방패"));
}

TEST(WindowPanel, takes_a_double_click_for_one) {
	HudAlone h;
	std::vector<std::string> list{"하나", "둘", "셋"};
	std::string pressed;
	h.hud->windows.open(words(h, list, pressed));
	h.run();
	Vec2 at = h.see("하나")->on_screen().centre();
	for (int i = 0; i < 2; i++) h.run({mouse_down(at), mouse_up(at)});
	EXPECT_EQ(pressed, "하나");  // the second click came when "둘" had moved under the pointer, and must not press it

	h.game.clock.stop();
	// Enter at the merchant's opens the shop. A second one, pressed at once, is no reason to buy.
	h.hud->windows.close();
	h.input.listen(*h.hud, [&](const Event& event) { return event.enter() && !h.hud->windows.is_open() && (h.hud->windows.open(words(h, list, pressed)), true); }, 1);
	for (int i = 0; i < 2; i++) h.tap(Key::Enter);
	EXPECT_EQ(pressed, "하나");
	h.game.clock.advance(1);
	h.tap(Key::Enter);
	EXPECT_EQ(pressed, "둘");
}

TEST(WindowPanel, closes_one_window_before_the_next_opens) {
	HudAlone h;
	std::string told;
	auto page = [&](std::string name) { return Page{.title = name, .closed = [&told, name] { told += "-" + name; }}; };
	h.hud->windows.toggled.connect([&](bool open) { told += open ? "+" : "0"; });
	h.hud->windows.open(page("a"));
	h.hud->windows.open(page("b"));
	h.hud->windows.confirm("정말?", "응", [&] { h.hud->windows.open(page("c")); });
	h.run();
	ASSERT_TRUE(h.click("[응]"));
	EXPECT_EQ(h.hud->windows.title(), "c");  // the window that was opened by the answer "yes" stays open
	h.hud->windows.close();
	h.hud->windows.close();
	EXPECT_EQ(told, "+-a+-b+0+-c0");
}

TEST(Hud, opens_the_hub_with_escape_and_every_window_from_there) {
	HudAlone h;
	for (auto& entry : window_entries()) {
		h.tap(Key::Escape);
		ASSERT_EQ(h.hud->windows.title(), "메뉴");
		auto* tile = dynamic_cast<Button*>(h.hud_layer()->find(entry.label));
		ASSERT_TRUE(tile && tile->shown()) << entry.label;
		tile->press();
		EXPECT_NE(h.hud->windows.title(), "메뉴") << entry.label;
		h.tap(Key::Escape);
		EXPECT_TRUE(h.hud->hands_free());
	}
}
