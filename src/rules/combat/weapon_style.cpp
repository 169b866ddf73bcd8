#include "rules/combat/weapon_style.h"

#include <algorithm>

namespace WeaponStyle {
namespace {

struct Style {
	std::string_view shape;
	double           reach;
	int              cleave;
	double           arc, ratio;
	double           bolt, bolt_speed;  // 0: strikes by hand
	double           back, knock;
	std::string_view role;
};
constexpr Style STYLES[] = {
	// shape      reach cleave arc ratio bolt speed back knock
	{"none",       2.6, 1, 0.25, 0,     0,  0, 1,    1,   ""},
	{"dagger",     2.3, 1, 0.25, 0,     0,  0, 1.25, 0.8, "빠르게 연타! 뒤에서 때리면 더 아파요"},
	{"sword",      3.2, 2, 0.7,  0.75,  0,  0, 1,    1,   "두 마리까지 한 번에 베요"},
	{"spear",      4.8, 2, 0.9,  0.8,   0,  0, 1,    1.1, "제일 멀리서 콕콕 찔러요"},
	{"greatsword", 3.6, 4, 0,    0.5,   0,  0, 1,    1.2, "한 번에 네 마리를 쓸어요"},
	{"axe",        3.2, 3, 0.5,  0.7,   0,  0, 1,    1.1, "세 마리를 한 번에 찍어요"},
	{"mace",       3.0, 1, 0.25, 0,     0,  0, 1,    1.5, "한 방에 휘청! 멀리 날려요"},
	{"pick",       3.0, 2, 0.7,  0.7,   0,  0, 1.1,  1,   "땅도 파고 사람도 찍어요"},
	{"staff",      3.0, 1, 0.25, 0,     8, 14, 1,    0.9, "마법 구슬이 날아가요"},
	{"bow",        3.0, 1, 0.25, 0,    13, 20, 1.15, 0.7, "화살이 진짜로 날아가요 (제일 멀리)"},
	{"rod",        3.0, 1, 0.25, 0,     0,  0, 1,    0.9, ""},
	{"torch",      3.0, 1, 0.25, 0,     0,  0, 1,    1,   ""},
	{"shield",     2.8, 1, 0.25, 0,     0,  0, 1,    1.3, "때리는 힘은 약해도 잘 밀어내요"},
};

const Style& of(std::string_view shape) {
	auto row = std::find_if(std::begin(STYLES), std::end(STYLES), [&](const Style& style) { return style.shape == shape; });
	return row == std::end(STYLES) ? STYLES[0] : *row;
}

}  // namespace

double reach(std::string_view shape) { return of(shape).reach; }
int    cleave_count(std::string_view shape) { return of(shape).cleave; }
double cleave_arc(std::string_view shape) { return of(shape).arc; }
double cleave_ratio(std::string_view shape) { return of(shape).ratio; }
bool   is_cleaver(std::string_view shape) { return of(shape).cleave > 1 && of(shape).ratio > 0; }
double cleave_budget(std::string_view shape) { return 1 + (of(shape).cleave - 1) * of(shape).ratio; }
bool   is_ranged(std::string_view shape) { return of(shape).bolt > 0; }
double shot_range(std::string_view shape) { return is_ranged(shape) ? of(shape).bolt : of(shape).reach; }
double shot_speed(std::string_view shape) { return std::max(of(shape).bolt_speed, 1.0); }
Colour shot_color(std::string_view shape) { return shape == "staff" ? Colour{0.55, 0.8, 1} : Colour{0.95, 0.92, 0.7}; }
double backstab_mult(std::string_view shape) { return of(shape).back; }
double knock_mult(std::string_view shape) { return of(shape).knock; }
double thrown_back(std::string_view shape, double away) { return is_ranged(shape) && away > 5 ? 0.25 : 1; }
std::string_view role_line(std::string_view shape) { return of(shape).role; }

}  // namespace WeaponStyle
