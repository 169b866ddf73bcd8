#include "rules/gear/weapons.h"

#include <algorithm>

namespace {

constexpr Colour SPELL{0.55, 0.8, 1};

// What a row leaves out is as in weapons.h.
constexpr Weapon ALL[] = {
	//                        style    time  move  trail: from, to  sound
	//                        cleave: count, arc, ratio              shot: range, speed
	{.shape = "torch", .hands = Weapon::Either, .interval = 0.42,
	 .swing = {"slash", 0.32, 0.85, 0.45, 1.0, "swing"}, .reach = 3,
	 .ultimate = "필살! 불꽃 회오리",
	 .words = "torch lantern candle 횃불 등불 촛불"},

	{.shape = "rod", .hands = Weapon::Two, .interval = 0.62,
	 .swing = {"stab", 0.4, 0.8, 0.45, 1.3, "swing_st"}, .reach = 3,
	 .knock = 0.9, .crit = 0.06, .crit_mult = 1.7, .poise = 1.55,
	 .ultimate = "필살! 유성 낙하",
	 .words = "fishing 낚싯대 낚시"},

	{.shape = "pick", .hands = Weapon::Two, .interval = 0.58,
	 .swing = {"heavy", 0.46, 0.6, 0.52, 1.25, "swing_hv"}, .reach = 3, .cleave = {2, 0.7, 0.7},
	 .backstab = 1.1, .crit_mult = 1.7, .poise = 1.4,
	 .ultimate = "필살! 곡괭이 폭풍", .role = "땅도 파고 사람도 찍어요",
	 .words = "pickaxe pick_ hoe shovel sickle scythe_farm watering 곡괭이 호미 삽 물뿌리개 농기구"},

	{.shape = "shield", .hands = Weapon::Either, .interval = 0.55,
	 .swing = {"heavy", 0.42, 0.65, 0.4, 0.85, "swing_hv"}, .reach = 2.8,
	 .knock = 1.3, .crit = 0.05, .crit_mult = 1.7, .poise = 1.6,
	 .ultimate = "필살! 방패 돌진", .role = "때리는 힘은 약해도 잘 밀어내요",
	 .words = "shield aegis buckler bulwark guard lid door 방패 이지스 뚜껑 문짝"},

	{.shape = "bow", .hands = Weapon::Two, .interval = 0.44,
	 .swing = {"stab", 0.34, 0.85, 0.35, 0.8, "swing_st"}, .reach = 3, .shot = {.range = 13, .speed = 20, .arrow = true},
	 .backstab = 1.15, .knock = 0.7, .crit = 0.12, .crit_mult = 1.55, .poise = 0.55,
	 .ultimate = "필살! 화살비", .role = "화살이 진짜로 날아가요 (제일 멀리)",
	 .words = "bow arbalest 활 궁"},

	{.shape = "staff", .hands = Weapon::Two, .interval = 0.5,
	 .swing = {"stab", 0.38, 0.75, 0.5, 1.55, "swing"}, .reach = 3, .shot = {.range = 8, .speed = 14, .colour = SPELL},
	 .knock = 0.9, .crit = 0.08, .poise = 0.7,
	 .ultimate = "필살! 유성 낙하", .role = "마법 구슬이 날아가요",
	 .words = "staff wand scepter rod_magic 지팡이 홀"},

	{.shape = "spear", .hands = Weapon::Two, .interval = 0.46,
	 .swing = {"stab", 0.32, 0.7, 0.6, 2.0, "swing_st"}, .reach = 4.8, .cleave = {2, 0.9, 0.8},
	 .knock = 1.1, .crit = 0.09, .poise = 0.85,
	 .ultimate = "필살! 백열 찌르기", .role = "제일 멀리서 콕콕 찔러요",
	 .words = "spear lance trident halberd glaive pike scythe 창 삼지창 낫 미늘창"},

	{.shape = "dagger", .hands = Weapon::Either, .interval = 0.24,
	 .swing = {"slash", 0.2, 0.92, 0.4, 0.95, "swing_st"}, .reach = 2.3,
	 .backstab = 1.25, .knock = 0.8, .crit = 0.18, .crit_mult = 1.5, .poise = 0.45,
	 .ultimate = "필살! 그림자 연격", .role = "빠르게 연타! 뒤에서 때리면 더 아파요",
	 .words = "dagger knife shiv stiletto 단검 부엌칼 비수"},

	{.shape = "axe", .interval = 0.56,
	 .swing = {"heavy", 0.44, 0.6, 0.55, 1.35, "swing_hv"}, .reach = 3.2, .cleave = {3, 0.5, 0.7},
	 .knock = 1.1, .crit_mult = 1.7, .poise = 1.45,
	 .ultimate = "필살! 땅울림", .role = "세 마리를 한 번에 찍어요",
	 .words = "axe cleaver hatchet 도끼"},

	{.shape = "mace", .interval = 0.62,
	 .swing = {"heavy", 0.5, 0.55, 0.5, 1.2, "swing_hv"}, .reach = 3,
	 .knock = 1.5, .crit = 0.05, .crit_mult = 1.8, .poise = 1.7,
	 .ultimate = "필살! 땅울림", .role = "한 방에 휘청! 멀리 날려요",
	 .words = "mace hammer club maul crusher flail cudgel pot 철퇴 망치 몽둥이 방망이 냄비"},

	{.shape = "greatsword", .hands = Weapon::Two, .interval = 0.78,
	 .swing = {"heavy", 0.6, 0.42, 0.7, 2.1, "swing_hv"}, .reach = 3.6, .cleave = {4, 0, 0.5},
	 .knock = 1.2, .crit = 0.06, .crit_mult = 1.85, .poise = 1.9,
	 .ultimate = "필살! 대지쪼개기", .role = "한 번에 네 마리를 쓸어요",
	 .words = "greatsword claymore zweihander slayer 대검"},

	{.shape = "sword", .interval = 0.38,
	 .swing = {"slash", 0.3, 0.82, 0.55, 1.45, "swing"}, .reach = 3.2, .cleave = {2, 0.7, 0.75},
	 .crit = 0.1, .poise = 1,
	 .ultimate = "필살! 하늘가르기", .role = "두 마리까지 한 번에 베요",
	 .words = "sword blade saber sabre katana edge rapier 검 도신"},

	{.shape = "none", .hands = Weapon::Either,  // an empty hand
	 .swing = {"punch", 0.26, 0.9, 0.3, 0.7, "swing"},
	 .crit = 0.05, .crit_mult = 1.5, .poise = 0.6},
};

constexpr Weapon UNKNOWN = {};

}  // namespace

std::span<const Weapon> weapons() { return ALL; }

const Weapon& weapon(std::string_view shape) {
	auto found = std::find_if(std::begin(ALL), std::end(ALL), [&](const Weapon& row) { return row.shape == shape; });
	return found == std::end(ALL) ? UNKNOWN : *found;
}
