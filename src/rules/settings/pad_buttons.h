// What each button of a gamepad does, and how texts name it. GamePad (screens/overlays/pad) plays by these tables, the guide
// lists them, and sentences that name a key are told with the button that does the same.
#pragma once
#include "core/keys.h"
#include "rules/movement/controls.h"

#include <string>
#include <string_view>

namespace PadButtons {

struct Hold {
	PadButton        button;
	Action           action;
	const char*      job;
	std::string_view keys[2];  // that do the same, as texts name them
};
inline constexpr Hold HOLDS[] = {
	{PadButton::A, Action::Jump,     "점프",   {"Space"}},
	{PadButton::X, Action::Attack,   "때리기", {"좌클릭"}},
	{PadButton::B, Action::Interact, "말걸기", {"Enter", "F"}},
};

struct Tap {
	PadButton   button;
	Key         key;
	const char* job;
	bool        in_menus = false;  // also while a window has the input
};
inline constexpr Tap TAPS[] = {
	{PadButton::Y,     Key::Q,      "스킬"},
	{PadButton::RB,    Key::Tab,    "스킬 바꾸기"},
	{PadButton::LB,    Key::Num1,   "물약"},
	{PadButton::Start, Key::I,      "가방",     true},
	{PadButton::Back,  Key::Escape, "창 닫기",  true},
	{PadButton::Up,    Key::H,      "순간이동"},
	{PadButton::Down,  Key::X,      "도감"},
	{PadButton::Left,  Key::K,      "스킬창"},
	{PadButton::Right, Key::T,      "채팅"},
	{PadButton::R3,    Key::U,      "책"},
	{PadButton::Share, Key::F12,    "찰칵",     true},
};

// A gamepad has too few buttons for everything. So some of them mean something else while a question is asked, on the
// player's own land, or while building. The first row that applies counts; for a key that is in two rows, texts name the
// first.
struct Elsewhere {
	PadButton   button;
	bool Controls::*where;
	Key         key;
	const char* when;
	const char* job;
};
inline constexpr Elsewhere ELSEWHERE[] = {
	{PadButton::Up,   &Controls::asked,    Key::Y, "누가 물을 때", "예"},
	{PadButton::Down, &Controls::asked,    Key::N, "누가 물을 때", "아니오"},
	{PadButton::Y,    &Controls::building, Key::R, "집 지을 때",   "돌리기"},
	{PadButton::LB,   &Controls::building, Key::Z, "집 지을 때",   "다른 종류"},
	{PadButton::Up,   &Controls::building, Key::H, "집 지을 때",   "집 한 채"},
	{PadButton::Down, &Controls::building, Key::B, "집 지을 때",   "끝내기"},
	{PadButton::R3,   &Controls::run,      Key::R, "L3 누른 채",   "필살기"},
	{PadButton::Left, &Controls::run,      Key::P, "L3 누른 채",   "결투"},
	{PadButton::Down, &Controls::on_land,  Key::B, "내 땅에서",    "집짓기"},
	{PadButton::Left, &Controls::on_land,  Key::G, "내 땅에서",    "농사"},
};

std::string name_of(PadButton button);              // "Ⓐ", "시작"
std::string instead_of_keys(std::string_view text);  // "F를 눌러" is "Ⓑ를 눌러". Only for texts without names in them: a player may be called "F"

}  // namespace PadButtons
