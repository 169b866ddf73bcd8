// What the player's hands did, one plain record each.
#pragma once
#include "core/geometry.h"

#include <string>

enum class Key {
	None  = 0,
	Enter = 13, Tab = 9, Escape = 27, Space = ' ', Backspace = 8, Delete = 127,
	Num0  = '0', Num1, Num2, Num3, Num4, Num5, Num6, Num7, Num8, Num9,
	A     = 'A', B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
	F1    = 256, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
	Left, Right, Up, Down, Home, End, PageUp, PageDown, Shift, Ctrl, Alt, KeypadEnter,
	Other,  // a key that the game has no name for
	COUNT
};

enum class MouseButton { None, Left, Right, Middle };

// The names of a common gamepad: of the four round buttons A is at the bottom, B right, X left and Y at the top.
enum class PadButton { A, B, X, Y, Back, Start, L3, R3, LB, RB, Up, Down, Left, Right, Share, COUNT };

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
