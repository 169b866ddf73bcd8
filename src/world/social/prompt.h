// The question of the moment: Y or N answers it, with fingers two buttons.
#pragma once
#include <functional>
#include <string>

#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/overlays/touch_controls.h"

class Prompt {
public:
	Prompt(Hud& hud, TouchControls& touch, const Platform& platform) : _hud(hud), _touch(touch), _platform(platform) {}

	// Takes the place of an open question, which is never answered then. `yes` says what a yes does: "불러오기".
	void ask(const std::string& question, const std::string& yes, std::function<void(bool yes)> answer);
	void answer(bool yes);
	void close();

	bool open() const { return bool(_answer); }

private:
	Hud&                      _hud;
	TouchControls&            _touch;
	const Platform&           _platform;
	std::function<void(bool)> _answer;
};
