// Offers every event to its listeners, one after the other, until one of them takes it. What nobody takes counts for the
// game: this class keeps which actions are held and which were freshly pressed.
// Each frame the main loop calls window.poll(), then deliver(), then begin_step() and end_step() round each fixed step,
// then the updates. Exactly one step and one frame's updates see a fresh press, even when the key was released before they
// ran. An event that a listener or a text field took never becomes a press for the game, not even later.
#pragma once
#include "core/handle.h"
#include "engine/input/event.h"

#include <array>
#include <bitset>
#include <functional>
#include <memory>
#include <vector>

struct Pad {
	int    id = 0;
	Vec2   left{0, 0}, right{0, 0};               // sticks, -1..1, +y down
	double left_trigger = 0, right_trigger = 0;   // 0..1
	std::bitset<size_t(PadButton::COUNT)> buttons;

	bool down(PadButton button) const { return buttons[size_t(button)]; }
};

class Input {
public:
	// Returns true when it takes the event: then no other listener hears it.
	using Listener = std::function<bool(const Event&)>;

	// Listeners with a higher rank hear an event first; among equals the newest does. A listener ends with its owner. The
	// UI has rank UI_FIRST.
	static constexpr int UI_FIRST = 1000;
	void listen(const Tracked& owner, Listener listener, int rank = 0);

	// Call this for each key that you react to: then players with a touch screen get a button for it. It ends with its
	// owner.
	void answers(const Tracked& owner, Key key) { _answered[size_t(key)].push_back(owner.life()); }
	bool answered(Key key) const;

	void push(Event event);  // heard with the next deliver()
	void tap(Key key);       // a press and a release, as if typed
	void deliver();          // once a frame, before anything else

	void begin_step();
	void end_step();

	bool held(Action action) const { return _held[size_t(action)]; }
	bool fresh(Action action) const;  // inside a step: for this step; outside: for this frame
	// An action is held or not, however many keys lead to it. Only its first key makes a fresh press. `fresh` false: the
	// key was already down when it came to count for the game.
	void press(Action action, bool fresh = true);
	void release(Action action);
	bool presses(const Event& event, Action action) const;  // would this event press the action if nobody took it?

	bool down(Key key) const { return _keys[size_t(key)]; }             // whether the key is down, even if a listener has taken the event
	bool down(MouseButton button) const { return _buttons[size_t(button)]; }

	std::vector<Pad> pads;  // in the order in which they were plugged in. Tests fill this list by hand
	bool touch_mode = false;  // then mouse buttons press no actions: the player clicks on the touch buttons instead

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
	Actions _next_frame, _next_step;            // what was pressed since the last frame, and since the last step
	bool    _in_step = false;
	std::bitset<size_t(Key::COUNT)> _keys;
	std::bitset<4>                  _buttons;

	void note(const Event& event);
	bool hand_round(const Event& event);
};
