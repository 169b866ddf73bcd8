/*
 * Turns queued events into held and freshly pressed actions. deliver() first notes the raw key and
 * button state, then offers each event to the listeners, and passes what nobody took through the
 * binding table to press(). A press is marked twice, for the next frame and for the next step. The
 * two marks are cleared separately, so a frame that runs no step doesn't lose the press for the
 * steps.
 */
#include "engine/input/input.h"

#include <algorithm>

namespace {

struct Binding {
	Action      action;
	Key         key;
	MouseButton button = MouseButton::None;
};

constexpr Binding BINDINGS[] = {
	{Action::MoveLeft,    Key::A},
	{Action::MoveRight,   Key::D},
	{Action::MoveForward, Key::W},
	{Action::MoveBack,    Key::S},
	{Action::Jump,        Key::Space},
	{Action::Attack,      Key::None, MouseButton::Left},
	{Action::Guard,       Key::None, MouseButton::Right},
	{Action::Guard,       Key::E},
	{Action::Interact,    Key::Enter},
	{Action::Interact,    Key::KeypadEnter},
	{Action::Use,         Key::F},
};

// None marks the unused half of a binding. Without these tests, an event that carries None would
// match it.
bool means(const Binding& binding, const Event& event) {
	if (event.about_key()) return binding.key != Key::None && binding.key == event.key;
	return binding.button != MouseButton::None && event.pointer == MOUSE && binding.button == event.button;
}

}  // namespace

void Input::listen(const Tracked& owner, Listener listener, int rank) {
	// Stops at the first ear of equal or lower rank: among ranks 1000, 0, 0 a new 0 goes in
	// second.
	auto before = std::find_if(_ears.begin(), _ears.end(), [&](auto& ear) { return ear->rank <= rank; });
	_ears.insert(before, std::make_shared<Ear>(Ear{owner.life(), rank, std::move(listener)}));
}

bool Input::answered(Key key) const {
	auto& owners = _answered[size_t(key)];
	return std::any_of(owners.begin(), owners.end(), [](auto& owner) { return !owner.expired(); });
}

void Input::push(Event event) { _coming.push_back(std::move(event)); }

void Input::tap(Key key) {
	push(key_down(key));
	push(key_up(key));
}

void Input::deliver() {
	// What a listener pushes during the loop lands in _coming and waits for the next deliver(), so
	// _now never grows while it is walked.
	_now.swap(_coming);
	for (const Event& event : _now) {
		note(event);
		bool taken   = hand_round(event);
		bool is_over = event.kind == Event::KeyUp || event.kind == Event::PointerUp;
		for (const Binding& binding : BINDINGS) {
			if (!means(binding, event)) continue;
			if (is_over) release(binding.action);  // releases always count, even when somebody else took the event: else a key could stay held for ever
			else if (!taken && presses(event, binding.action)) press(binding.action);
		}
	}
	_now.clear();
	_fresh_frame = _next_frame;
	_next_frame.reset();
}

bool Input::hand_round(const Event& event) {
	auto ears = _ears;  // listeners come and go while they hear
	for (auto& ear : ears)
		if (!ear->owner.expired() && ear->listener(event)) return true;
	std::erase_if(_ears, [](auto& ear) { return ear->owner.expired(); });
	return false;
}

void Input::note(const Event& event) {
	if (event.about_key()) _keys[size_t(event.key)] = event.kind == Event::KeyDown;
	if (event.pointer != MOUSE) return;
	if (event.kind == Event::PointerDown) _buttons[size_t(event.button)] = true;
	if (event.kind == Event::PointerUp) _buttons[size_t(event.button)] = false;
}

void Input::begin_step() {
	// When a frame runs several steps, only the first sees the press; the next one copies an empty
	// set.
	_fresh_step = _next_step;
	_next_step.reset();
	_in_step = true;
}

void Input::end_step() { _in_step = false; }

bool Input::fresh(Action action) const { return (_in_step ? _fresh_step : _fresh_frame)[size_t(action)]; }

void Input::press(Action action, bool fresh) {
	size_t i = size_t(action);
	// E pressed while the right button already guards ends here and makes no second fresh press.
	if (_held[i]) return;
	_held[i] = true;
	if (fresh) _next_frame[i] = _next_step[i] = true;
}

void Input::release(Action action) { _held[size_t(action)] = false; }

bool Input::presses(const Event& event, Action action) const {
	if (event.repeat || (event.kind != Event::KeyDown && event.kind != Event::PointerDown)) return false;
	if (event.kind == Event::PointerDown && touch_mode) return false;
	return std::any_of(std::begin(BINDINGS), std::end(BINDINGS),
	                   [&](const Binding& binding) { return binding.action == action && means(binding, event); });
}
