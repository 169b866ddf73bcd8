#include "engine/input/input.h"

#include <gtest/gtest.h>

namespace {

struct Ears : Tracked {};

// A game that counts how often its steps and its frames saw a fresh jump, at any frame rate.
struct Loop {
	Input  input;
	double owed  = 0;
	int    steps = 0, frames = 0;

	void frame(double seconds) {
		input.deliver();
		for (owed += seconds; owed >= 1 / 60.0; owed -= 1 / 60.0) {
			input.begin_step();
			steps += input.fresh(Action::Jump);
			input.end_step();
		}
		frames += input.fresh(Action::Jump);
	}
};

}  // namespace

TEST(Input, a_press_is_fresh_for_one_step_and_one_frame) {
	for (double rate : {20.0, 144.0}) {
		Loop loop;
		for (int i = 0; i < 30; i++) {
			if (i == 3) loop.input.tap(Key::Space);  // pressed and released before any step or frame could look
			if (i == 12) loop.input.push(key_down(Key::Space));
			if (i == 13) loop.input.push({.kind = Event::KeyDown, .key = Key::Space, .repeat = true});
			loop.frame(1 / rate);
		}
		EXPECT_EQ(loop.steps, 2) << rate << " frames a second";
		EXPECT_EQ(loop.frames, 2) << rate << " frames a second";
		EXPECT_TRUE(loop.input.held(Action::Jump));
	}
}

TEST(Input, a_press_from_code_is_seen_like_any_other) {
	Loop loop;
	loop.frame(1 / 60.0);
	loop.input.press(Action::Jump);  // a gamepad's button is pressed in the middle of the updates
	loop.input.press(Action::Jump);
	loop.frame(1 / 50.0);
	loop.frame(1 / 50.0);
	EXPECT_EQ(loop.steps, 1);
	EXPECT_EQ(loop.frames, 1);
	loop.input.release(Action::Jump);
	EXPECT_FALSE(loop.input.held(Action::Jump));
}

TEST(Input, what_was_taken_is_never_a_press_for_the_game) {
	Input input;
	Ears  chat;
	bool  open = true;
	input.listen(chat, [&](const Event& event) {
		bool taken = open && event.about_key();
		if (event.enter()) open = false;  // this Enter sends the line, and closes it
		return taken;
	});
	input.push(key_down(Key::Enter));
	input.push({.kind = Event::KeyDown, .key = Key::Enter, .repeat = true});  // the key is still held when the line has closed: that must not open it again
	input.deliver();
	input.begin_step();
	EXPECT_FALSE(input.fresh(Action::Interact));
	EXPECT_FALSE(input.held(Action::Interact));
	EXPECT_TRUE(input.down(Key::Enter)) << "the raw key is down all the same";

	input.push(key_up(Key::Enter));
	input.push(key_down(Key::Enter));
	input.deliver();
	input.begin_step();
	EXPECT_TRUE(input.fresh(Action::Interact));
}

TEST(Input, a_release_always_arrives) {
	Input input;
	input.push(key_down(Key::E));
	input.deliver();
	ASSERT_TRUE(input.held(Action::Guard));
	Ears window;
	input.listen(window, [](const Event&) { return true; });
	input.push(key_up(Key::E));
	input.deliver();
	EXPECT_FALSE(input.held(Action::Guard));
}

TEST(Input, the_higher_rank_hears_first_then_the_latest) {
	Input       input;
	std::string heard;
	Ears        world, hud, ui;
	auto        gone = std::make_unique<Ears>();
	auto        note = [&](char who, bool takes = false) { return [&heard, who, takes](const Event&) { heard += who; return takes; }; };
	input.listen(world, note('w', true));
	input.listen(ui, note('u'), Input::UI_FIRST);
	input.listen(*gone, note('x'));
	input.listen(hud, note('h'));
	gone.reset();
	input.tap(Key::Q);
	input.deliver();
	EXPECT_EQ(heard, "uhwuhw");
}

TEST(Input, fingers_and_their_mouse_never_swing_the_sword) {
	struct { Event event; bool touch_mode; bool swings; } cases[] = {
		{mouse_down({5, 5}), false, true},
		{mouse_down({5, 5}), true, false},
		{mouse_down({5, 5}, MouseButton::Middle), false, false},
		{finger_down(0, {5, 5}), false, false},
	};
	for (auto& c : cases) {
		Input input;
		input.touch_mode = c.touch_mode;
		input.push(c.event);
		input.deliver();
		EXPECT_EQ(input.held(Action::Attack), c.swings);
	}
}
