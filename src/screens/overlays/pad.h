// Plays the game with the first connected gamepad: sticks become wishes of the body, buttons become actions and keys.
#pragma once
#include "core/signal.h"
#include "engine/input/input.h"
#include "rules/movement/controls.h"

#include <string>
#include <vector>

class GamePad : public Tracked {
public:
	static constexpr double MOVE_DEAD = 0.22, LOOK_DEAD = 0.18;  // of a stick's way
	static constexpr double LOOK_SPEED = 2.6;                    // rad/s with the stick all the way
	static constexpr double TRIGGER_ON = 0.5;

	GamePad(Input& input, Controls& controls);

	void tick(double seconds);  // each frame, before the steps
	bool connected() const { return !_input.pads.empty(); }
	bool in_hand() const { return connected() && _in_hand; }  // it was used later than the mouse

	Signal<std::string> greeted;  // a gamepad was found; the text is what the player reads

	static Vec2        stick(const Vec2& way, double dead);
	static std::string job_of(PadButton button);  // "" for none
	struct GuideRow {
		std::string control, job;
	};
	static std::vector<GuideRow> guide_rows();

private:
	Input&    _input;
	Controls& _controls;
	int       _reading = -1;  // the pad's id
	std::bitset<size_t(PadButton::COUNT)> _down;
	bool      _right_trigger = false, _left_trigger = false;
	bool      _in_hand = false;
	bool      _moved = false, _ran = false;  // what it wrote into the controls
	int       _way = -1, _steps = 0;         // in menus: the direction that is held on the cross or the left stick, and how many steps it has made
	double    _next_step = 0;                // s

	bool hear(const Event& event);
	void steer(const Pad& pad, double seconds);
	void browse(const Pad& pad, double seconds);
	void hold(bool now, bool before, Action action);
	void taps(const Pad& pad);
	void release_holds();
};
