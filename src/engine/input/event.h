// What the player's hands did, one plain record each.
#pragma once
#include "core/geometry.h"
#include "core/keys.h"

#include <string>

enum class MouseButton { None, Left, Right, Middle };

inline constexpr int MOUSE      = -1;   // the mouse as a pointer; fingers count from 0
inline constexpr int NO_POINTER = -99;  // the number of no pointer

struct Event {
	enum Kind {
		KeyDown, KeyUp,                        // key, physical, shift, ctrl, repeat
		PointerDown, PointerMove, PointerUp,   // pointer, at, step; the mouse: button, too
		Wheel,                                 // at; step.y > 0 turns away from the player
		Text,                                  // text: characters that were typed and are finished
		Composition,                           // text: the Korean syllable that is still being put together; "" when it ended
		PadDown, PadUp,                        // pad_button
		PadsChanged,                           // a gamepad was plugged in or pulled out; `connected` tells which
		CaptureLost,                           // the browser took the pointer back: act as on Escape
		CloseAsked,                            // the window's close button
		BackAsked,                             // a phone's back button
		Hidden, Shown,                         // the page or window
	};

	Kind        kind = KeyDown;
	Key         key = Key::None;       // by its letter; by its place where the keyboard writes Hangul
	Key         physical = Key::None;  // the key at this place on an American keyboard, whatever is printed on it
	bool        shift = false, ctrl = false, repeat = false;
	int         pointer = MOUSE;
	MouseButton button  = MouseButton::None;
	Vec2        at{0, 0}, step{0, 0};  // viewport pixels
	PadButton   pad_button = PadButton::A;
	bool        connected  = false;
	std::string text;

	bool pressed(Key k) const { return kind == KeyDown && key == k; }                  // true also for the repeats of a held key
	bool tapped(Key k) const { return pressed(k) && !repeat; }
	bool enter() const { return tapped(Key::Enter) || tapped(Key::KeypadEnter); }
	bool pressed(MouseButton b) const { return kind == PointerDown && button == b; }
	bool by_finger() const { return pointer >= 0; }
	bool about_pointer() const { return kind >= PointerDown && kind <= Wheel; }
	bool about_key() const { return kind == KeyDown || kind == KeyUp; }
};

// Makes events for tests, and for buttons on the screen that stand for keys.
inline Event key_down(Key key, bool shift = false, bool ctrl = false) {
	return {.kind = Event::KeyDown, .key = key, .physical = key, .shift = shift, .ctrl = ctrl};
}
inline Event key_up(Key key) { return {.kind = Event::KeyUp, .key = key, .physical = key}; }
inline Event typed(std::string text) { return {.kind = Event::Text, .text = std::move(text)}; }
inline Event composing(std::string text) { return {.kind = Event::Composition, .text = std::move(text)}; }
inline Event mouse_down(Vec2 at, MouseButton button = MouseButton::Left) {
	return {.kind = Event::PointerDown, .button = button, .at = at};
}
inline Event mouse_move(Vec2 at, Vec2 step = {0, 0}) { return {.kind = Event::PointerMove, .at = at, .step = step}; }
inline Event mouse_up(Vec2 at, MouseButton button = MouseButton::Left) {
	return {.kind = Event::PointerUp, .button = button, .at = at};
}
inline Event wheel(Vec2 at, double turns) { return {.kind = Event::Wheel, .at = at, .step = {0, turns}}; }
inline Event finger_down(int finger, Vec2 at) { return {.kind = Event::PointerDown, .pointer = finger, .at = at}; }
inline Event finger_move(int finger, Vec2 at, Vec2 step) {
	return {.kind = Event::PointerMove, .pointer = finger, .at = at, .step = step};
}
inline Event finger_up(int finger, Vec2 at) { return {.kind = Event::PointerUp, .pointer = finger, .at = at}; }
inline Event pad_down(PadButton button) { return {.kind = Event::PadDown, .pad_button = button}; }
