// The buttons of the touch screen as tables: where each one is, what is written on it, and which key or action it stands
// for.
#pragma once
#include "engine/input/input.h"
#include "rules/movement/controls.h"

namespace TouchButtons {

// A disc of radius `r` around a point. Pixels at scale 1, from the corner of its group.
struct Disc {
	const char* label;
	double      r, x, y;
	Key         key    = Key::None;      // the key that a tap stands for
	Action      action = Action::COUNT;  // held as long as the finger stays
};

// Places are counted from the lower right corner. The order is that of `Main`.
enum Main { Attack, Jump, Talk, Skill, Ultimate, Potion, Drink, Eat, Switch, PickUp, Guard, Dive, Run, Farm, MAIN };
inline constexpr Disc MAIN_DISCS[MAIN] = {
	{"때리기", 62, -112, -112, Key::None, Action::Attack},
	{"점프",   44, -108, -248, Key::None, Action::Jump},
	{"말걸기", 44, -232, -214, Key::None, Action::Interact},
	{"스킬",   46, -238, -92,  Key::Q},
	{"필살기", 44, -346, -268, Key::R},
	{"물약",   36, -352, -84,  Key::Num1},
	{"마시기", 36, -434, -84,  Key::Num3},
	{"먹기",   36, -434, -150, Key::Num2},
	{"바꾸기", 36, -96,  -366, Key::Tab},
	{"줍기",   40, -336, -366, Key::None, Action::Use},
	{"막기",   40, -220, -330, Key::None, Action::Guard},
	{"잠수",   40, -108, -186},
	{"달리기", 36, -336, -186},
	{"농사",   36, -446, -236},  // shown on the player's own land; while it is held, it works on one cell after the other
};

// From the lower right corner, while building.
inline constexpr Disc BUILD_DISCS[] = {
	{"부수기",     34, -80,  -470},
	{"돌리기",     34, -196, -470, Key::R},
	{"종류",       34, -312, -470, Key::Z},
	{"다른물건",   34, -428, -470, Key::Tab},
	{"집짓기끄기", 34, -544, -470, Key::B},
};

// From the upper right corner.
inline constexpr Disc TOP_DISCS[] = {
	{"집짓기",   30, -70,  274, Key::B},
	{"편의",     30, -146, 274, Key::U},
	{"가방",     30, -222, 274, Key::I},
	{"지도",     30, -298, 274, Key::M},
	{"순간이동", 30, -374, 274, Key::H},
	{"도감",     30, -450, 274, Key::X},
	{"스킬창",   30, -526, 274, Key::K},
	{"채팅",     30, -602, 274, Key::T},
	{"더보기",   30, -678, 274},
};

struct Entry {
	const char* label;
	Key         key;
	bool        ctrl = false;
	bool (*useful)(const Controls&) = [](const Controls&) { return true; };  // an entry that would do nothing, or something else, isn't there
};
inline bool asked(const Controls& now) { return now.asked; }
inline constexpr Entry MORE[] = {  // three in a row
	{"룰렛", Key::F2},      {"펫", Key::F3},       {"강화", Key::F4},
	{"전직", Key::J},       {"농사", Key::G},      {"반경보기", Key::N, false, [](const Controls& now) { return !now.asked; }},
	{"결투", Key::P},       {"저장", Key::F5},     {"불러오기", Key::F9},
	{"시점바꾸기", Key::O}, {"음악", Key::F7},     {"길드", Key::L},
	{"자료편집창", Key::F1, true}, {"창닫기", Key::Escape, false, [](const Controls& now) { return now.notes; }},
	{"메뉴", Key::Escape, false, [](const Controls& now) { return !now.notes; }},  // nothing to close: then this key opens the menu
	{"예", Key::Y, false, asked},
	{"아니오", Key::N, false, asked}, {"날아다니기", Key::C}, {"무한상자", Key::V},
	{"찰칵", Key::F12},     {"몸짓", Key::Num4},   {"신호", Key::Num5},
};

}  // namespace TouchButtons
