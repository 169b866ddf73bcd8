// The workshop without a world behind it, and hands to use it.
#pragma once
#include "../all_windows.h"
#include "screens/editor/editor.h"

struct Workshop : HudAlone {
	Editor editor{ui, frame, game.data, game.platform};

	explicit Workshop(Vec2 size = {1280, 720}, bool touch = false, bool headless = true) : HudAlone(size, headless) {
		hud->cover(true);
		game.platform.mobile = input.touch_mode = touch;
		editor.open();
		tick();
	}
	void tick(double seconds = 0.11) {
		frame.run(seconds, {[this] { input.deliver(); }, [](double) {}, [](double) {}, [] {}, [this] { ui.layout(); }, [] {}});
	}
	const Layer& layer() const {
		for (auto& one : ui.layers())
			if (one->order == Layers::EDITOR) return *one;
		return *ui.layers().front();
	}
	bool press(std::string_view words) {
		auto* button = dynamic_cast<Button*>(see(words));
		if (button) button->press();
		tick();
		return button;
	}
};
