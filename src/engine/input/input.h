// Hands every event round until somebody takes it, and keeps what is held and what was freshly pressed.
//
// The loop, each frame: window.poll(), deliver(), then begin_step()/end_step() round each fixed step, then the updates.
// A fresh press is seen by exactly one step and by the updates of exactly one frame, also when the key was up again
// before either ran. What a listener or a text field took never counts as a press for the game, not even later.
#pragma once
#include "core/handle.h"
#include "engine/input/event.h"

#include <array>
#include <bitset>
#include <functional>
#include <memory>
#include <vector>

// What the game asks for without caring which key, button or finger it came from.
enum class Action { MoveLeft, MoveRight, MoveForward, MoveBack, Jump, Attack, Guard, Interact, Use, COUNT };

struct Pad {
	int    id = 0;
	Vec2   left{0, 0}, right{0, 0};               // sticks, -1..1, +y down
	double left_trigger = 0, right_trigger = 0;   // 0..1
	std::bitset<size_t(PadButton::COUNT)> buttons;

	bool down(PadButton button) const { return buttons[size_t(button)]; }
};

class Input {
public:
	// True: taken, nobody after it hears the event.
	using Listener = std::function<bool(const Event&)>;

	// The higher rank hears first, among equals the one that came last. Ends with its owner. The UI has rank UI_FIRST.
	static constexpr int UI_FIRST = 1000;
	void listen(const Tracked& owner, Listener listener, int rank = 0);

	// Whoever makes a key work says so, and the touch screen has its button. Ends with its owner.
	void answers(const Tracked& owner, Key key) { _answered[size_t(key)].push_back(owner.life()); }
	bool answered(Key key) const;

	void push(Event event);  // heard with the next deliver()
	void tap(Key key);       // a press and a release, as if typed
	void deliver();          // once a frame, before anything else

	void begin_step();
	void end_step();

	bool held(Action action) const { return _held[size_t(action)]; }
	bool fresh(Action action) const;  // inside a step: for this step; outside: for this frame
	// An action is one flag, however many keys lead to it. Pressing what is held is not a fresh press, nor is going on
	// with one that began elsewhere.
	void press(Action action, bool fresh = true);
	void release(Action action);
	bool presses(const Event& event, Action action) const;  // would it press the action, if nobody takes it?

	bool down(Key key) const { return _keys[size_t(key)]; }             // raw, whoever took it
	bool down(MouseButton button) const { return _buttons[size_t(button)]; }

	std::vector<Pad> pads;  // in the order in which they were plugged in; tests fill it by hand
	bool touch_mode = false;  // a mouse then presses no action: its clicks are fingers' doing

private:
	using Actions = std::bitset<size_t(Action::COUNT)>;
	struct Ear {
		std::weak_ptr<void> owner;
		int                 rank;
		Listener            listener;
	};

	std::array<std::vector<std::weak_ptr<void>>, size_t(Key::COUNT)> _answered;
	std::vector<std::shared_ptr<Ear>> _ears;  // in the order in which they hear
	std::vector<Event> _coming, _now;
	Actions _held, _fresh_frame, _fresh_step;   // what this frame and this step see
	Actions _next_frame, _next_step;            // pressed since then
	bool    _in_step = false;
	std::bitset<size_t(Key::COUNT)> _keys;
	std::bitset<4>                  _buttons;

	void note(const Event& event);
	bool hand_round(const Event& event);
};
