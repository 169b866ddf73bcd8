#include "screens/overlays/pad.h"
#include "core/text.h"
#include "rules/settings/pad_buttons.h"
#include "screens/menu/windows.h"

#include <gtest/gtest.h>

#include <set>

namespace {

struct Sofa {
	Input    input;
	Controls controls;
	GamePad  pad{input, controls};
	std::string keys;  // that were tapped

	Sofa() {
		controls.locked = false;
		input.pads.push_back({.id = 3});
		input.push({.kind = Event::PadsChanged, .connected = true});
		input.listen(pad, [this](const Event& event) {
			if (event.kind == Event::KeyDown) keys += event.key == Key::Escape ? '<' : char(event.key);
			return false;
		}, 1);
		frame();
	}
	void frame(double seconds = 1 / 60.0) {
		input.deliver();
		pad.tick(seconds);
		input.deliver();
	}
	void press(PadButton button, bool on = true) {
		input.pads[0].buttons[size_t(button)] = on;
		frame();
	}
};

}  // namespace

TEST(GamePad, sticks_have_a_dead_middle) {
	EXPECT_EQ(GamePad::stick({0.22, 0}, 0.22), Vec2(0, 0));
	EXPECT_NEAR(GamePad::stick({0, 0.61}, 0.22).y, 0.5, 1e-9);
	EXPECT_NEAR(glm::length(GamePad::stick({1, 1}, 0.22)), 1, 1e-9);
}

TEST(GamePad, walks_looks_and_leaves_the_finger_alone) {
	Sofa s;
	s.controls.move = {0, -1};  // a finger's
	s.controls.run  = true;
	s.frame();
	EXPECT_EQ(s.controls.move, Vec2(0, -1));
	EXPECT_TRUE(s.controls.run);
	s.input.pads[0].left = {1, 0}, s.input.pads[0].right = {1, 0};
	for (int i = 0; i < 60; i++) s.frame();
	EXPECT_EQ(s.controls.move, Vec2(1, 0));
	EXPECT_NEAR(s.controls.look.x, 2.6, 1e-6);
	s.input.pads[0].left = {0, 0};
	s.frame();
	EXPECT_EQ(s.controls.move, Vec2(0, 0));
}

TEST(GamePad, holds_actions_and_taps_keys) {
	Sofa s;
	s.press(PadButton::A);
	EXPECT_TRUE(s.input.held(Action::Jump));
	s.press(PadButton::A, false);
	EXPECT_FALSE(s.input.held(Action::Jump));
	s.input.pads[0].left_trigger = 0.5;
	s.frame();
	EXPECT_TRUE(s.input.held(Action::Guard));
	s.press(PadButton::Y);
	s.frame();
	EXPECT_EQ(s.keys, "Q");
}

TEST(GamePad, dives_with_the_run_button) {
	Sofa s;
	s.press(PadButton::L3);
	s.controls.swimming = true;
	s.frame();
	EXPECT_FALSE(s.controls.dive);  // it only ran in
	s.press(PadButton::L3, false);
	s.press(PadButton::L3);
	EXPECT_TRUE(s.controls.dive);
	s.press(PadButton::L3, false);
	EXPECT_FALSE(s.controls.dive);
}

TEST(GamePad, in_a_window_only_the_menu_buttons_count) {
	Sofa s;
	s.press(PadButton::A);
	s.controls.locked = true;
	s.press(PadButton::Y);
	s.press(PadButton::Back);
	EXPECT_EQ(s.keys, "<");
	EXPECT_FALSE(s.input.held(Action::Jump));
	s.controls.locked = false;
	s.frame();
	EXPECT_EQ(s.keys, "<");                     // Y was pressed while the window was open, so it isn't for the game
	EXPECT_TRUE(s.input.held(Action::Jump));    // A is still down
	EXPECT_FALSE(s.input.fresh(Action::Jump));  // A has closed the window, and must not make the player jump as well
}

TEST(GamePad, walks_through_long_lists_while_the_stick_is_held) {
	Sofa s;
	int  steps = 0;
	s.input.listen(s.pad, [&](const Event& event) { return steps += event.kind == Event::PadDown && event.pad_button == PadButton::Down, false; }, 1);
	auto hold = [&](Vec2 stick, double seconds) {
		steps = 0;
		s.input.pads[0].left = stick;
		for (int i = 0; i < seconds * 60; i++) s.frame();
		return steps;
	};
	EXPECT_EQ(hold({0, 1}, 2), 0) << "that is a walk";
	s.controls.locked = true;
	EXPECT_EQ(hold({0, 1}, 2), 0) << "still the same";
	hold({0, 0}, 0.1);
	EXPECT_EQ(hold({0, 1}, 0.2), 1);
	EXPECT_GT(hold({0, 1}, 4), 60);
	EXPECT_EQ(hold({0, 0}, 1), 0);
	steps = 0;
	s.input.pads[0].left = {0, 1};
	s.frame(0.5);
	EXPECT_EQ(steps, 1) << "a slow frame makes no second step";
}

TEST(GamePad, pulled_out_it_lets_go_of_everything) {
	Sofa s;
	std::string greeting;
	s.pad.greeted.connect([&](std::string text) { greeting = text; });
	s.press(PadButton::X);
	s.input.pads.push_back({.id = 4});
	s.input.push({.kind = Event::PadsChanged, .connected = true});
	s.frame();
	EXPECT_EQ(greeting, "");  // only the first gamepad is used
	s.press(PadButton::Y);
	s.input.pads.pop_back();
	s.input.push({.kind = Event::PadsChanged});
	s.frame();
	EXPECT_EQ(s.keys, "Q");  // pulling out the second gamepad changes nothing
	EXPECT_TRUE(s.input.held(Action::Attack));
	s.input.pads.clear();
	s.input.push({.kind = Event::PadsChanged});
	s.frame();
	EXPECT_FALSE(s.input.held(Action::Attack));
	EXPECT_FALSE(s.pad.connected());
}

TEST(GamePad, builds_and_sows_on_ones_own_land) {
	Sofa s;
	s.controls.on_land = true;
	s.press(PadButton::Down);
	s.press(PadButton::Left);
	s.controls.building = true;
	s.press(PadButton::Y);
	s.input.pads[0].left_trigger = 1;
	s.frame();
	EXPECT_EQ(s.keys, "BGR");
	EXPECT_TRUE(std::exchange(s.controls.break_block, false));
	EXPECT_FALSE(s.input.held(Action::Guard));
	s.frame();
	EXPECT_FALSE(s.controls.break_block) << "once a pull";
	for (bool in_a_window : {false, true}) {
		s.input.pads[0].left_trigger = 0;
		s.frame();
		s.controls.locked            = in_a_window;
		s.input.pads[0].left_trigger = 1;
		s.frame();
		EXPECT_EQ(std::exchange(s.controls.break_block, false), !in_a_window);
	}
}

TEST(GamePad, answers_whoever_asks) {
	Sofa s;
	s.controls.on_land = s.controls.asked = true;
	s.press(PadButton::Up);
	s.press(PadButton::Down);
	s.press(PadButton::Down, false);
	s.controls.asked = false;
	s.press(PadButton::Down);
	EXPECT_EQ(s.keys, "YNB");
}

TEST(GamePad, explains_itself) {
	for (int button = 0; button < int(PadButton::COUNT); button++) EXPECT_NE(GamePad::job_of(PadButton(button)), "") << button;
	EXPECT_EQ(GamePad::job_of(PadButton::L3), "달리기");
	EXPECT_EQ(GamePad::job_of(PadButton::COUNT), "");
	std::set<std::string> told;
	for (auto& row : GamePad::guide_rows()) {
		EXPECT_NE(row.job, "") << row.control;
		EXPECT_TRUE(told.insert(row.control).second) << row.control << " is told twice";
	}
	EXPECT_TRUE(told.count("공유"));
}

TEST(GamePad, is_named_in_sentences_instead_of_keys) {
	struct { const char *keys, *pad; } texts[] = {
		{"가방 (I)", "가방 ([시작])"}, {"I를 눌러", "[시작]을 눌러"}, {"스킬: %s (Q로 사용)", "스킬: %s (Ⓨ로 사용)"}, {"F를 다시 눌러", "Ⓑ를 다시 눌러"},
		{"Tab으로 골라", "RB로 골라"}, {"K를 눌러", "십자키\u00a0←을 눌러"}, {"F9로 불러오기", "[뒤로]▸[설정]으로 불러오기"}, {"Shift+G로 바꾸기", "Shift+G로 바꾸기"}, {"Lv.3 HP 1", "Lv.3 HP 1"}};
	for (auto& text : texts) {
		const std::string told = PadButtons::instead_of_keys(text.keys);
		EXPECT_EQ(told, text.pad);
		EXPECT_EQ(PadButtons::instead_of_keys(told), told) << "a button was taken for a key";
	}
	for (auto& window : window_entries()) {
		if (window.key < Key::A || window.key > Key::Z) continue;
		const std::string told = PadButtons::instead_of_keys(std::string(1, char(window.key)));
		if (contains(told, "▸")) EXPECT_TRUE(contains(told, window.label)) << told;
		else EXPECT_NE(told, std::string(1, char(window.key))) << "no way to " << window.label;
	}
}
