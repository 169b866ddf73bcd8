// What lies under the player's hands: the input tells which of it was pressed, and the rules what it does.
#pragma once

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

// The names of a common gamepad: of the four round buttons A is at the bottom, B right, X left and Y at the top.
enum class PadButton { A, B, X, Y, Back, Start, L3, R3, LB, RB, Up, Down, Left, Right, Share, COUNT };

// What the player wants to do, whichever key, button or finger says so.
enum class Action { MoveLeft, MoveRight, MoveForward, MoveBack, Jump, Attack, Guard, Interact, Use, COUNT };
