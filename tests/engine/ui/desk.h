// A UI without a window, and hands to press it.
#pragma once
#include "engine/ui/ui.h"

#include <gtest/gtest.h>

struct Desk {
	Input  input;
	Window window{input, {.size = {1280, 720}, .headless = true}};
	Font   font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui     ui{window, input, font};

	void frame(std::initializer_list<Event> events = {}) {
		for (auto& event : events) input.push(event);
		input.deliver();
		ui.layout();
	}
	void click(const Element& element) {
		Vec2 at = element.on_screen().centre();
		frame({mouse_down(at)});
		frame({mouse_up(at)});
	}
};
