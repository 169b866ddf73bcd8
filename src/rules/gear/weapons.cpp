#include "rules/gear/weapons.h"

#include <algorithm>

namespace {

// In the order in which a name is searched for their words.
constexpr Weapon ALL[] = {
	// shape, hands, interval, swing: style, time, moves, trail; sound
	// reach, cleave, arc, ratio, bolt, speed, back, knock, crit, mult, poise
	// ultimate, role, words
	{"torch", Weapon::Either, 0.42, {"slash", 0.32, 0.85, 0.45, 1.0, "swing"},
	 3.0, 1, 0.25, 0, 0, 0, 1, 1, 0.07, 1.6, 0.8,
	 "필살! 불꽃 회오리", "", "torch lantern candle 횃불 등불 촛불"},
	{"rod", Weapon::Two, 0.62, {"stab", 0.4, 0.8, 0.45, 1.3, "swing_st"},
	 3.0, 1, 0.25, 0, 0, 0, 1, 0.9, 0.06, 1.7, 1.55,
	 "필살! 유성 낙하", "", "fishing 낚싯대 낚시"},
	{"pick", Weapon::Two, 0.58, {"heavy", 0.46, 0.6, 0.52, 1.25, "swing_hv"},
	 3.0, 2, 0.7, 0.7, 0, 0, 1.1, 1, 0.07, 1.7, 1.4,
	 "필살! 곡괭이 폭풍", "땅도 파고 사람도 찍어요", "pickaxe pick_ hoe shovel sickle scythe_farm watering 곡괭이 호미 삽 물뿌리개 농기구"},
	{"shield", Weapon::Either, 0.55, {"heavy", 0.42, 0.65, 0.4, 0.85, "swing_hv"},
	 2.8, 1, 0.25, 0, 0, 0, 1, 1.3, 0.05, 1.7, 1.6,
	 "필살! 방패 돌진", "때리는 힘은 약해도 잘 밀어내요", "shield aegis buckler bulwark guard lid door 방패 이지스 뚜껑 문짝"},
	{"bow", Weapon::Two, 0.44, {"stab", 0.34, 0.85, 0.35, 0.8, "swing_st"},
	 3.0, 1, 0.25, 0, 13, 20, 1.15, 0.7, 0.12, 1.55, 0.55,
	 "필살! 화살비", "화살이 진짜로 날아가요 (제일 멀리)", "bow arbalest 활 궁"},
	{"staff", Weapon::Two, 0.5, {"stab", 0.38, 0.75, 0.5, 1.55, "swing"},
	 3.0, 1, 0.25, 0, 8, 14, 1, 0.9, 0.08, 1.6, 0.7,
	 "필살! 유성 낙하", "마법 구슬이 날아가요", "staff wand scepter rod_magic 지팡이 홀"},
	{"spear", Weapon::Two, 0.46, {"stab", 0.32, 0.7, 0.6, 2.0, "swing_st"},
	 4.8, 2, 0.9, 0.8, 0, 0, 1, 1.1, 0.09, 1.6, 0.85,
	 "필살! 백열 찌르기", "제일 멀리서 콕콕 찔러요", "spear lance trident halberd glaive pike scythe 창 삼지창 낫 미늘창"},
	{"dagger", Weapon::Either, 0.24, {"slash", 0.2, 0.92, 0.4, 0.95, "swing_st"},
	 2.3, 1, 0.25, 0, 0, 0, 1.25, 0.8, 0.18, 1.5, 0.45,
	 "필살! 그림자 연격", "빠르게 연타! 뒤에서 때리면 더 아파요", "dagger knife shiv stiletto 단검 부엌칼 비수"},
	{"axe", Weapon::One, 0.56, {"heavy", 0.44, 0.6, 0.55, 1.35, "swing_hv"},
	 3.2, 3, 0.5, 0.7, 0, 0, 1, 1.1, 0.07, 1.7, 1.45,
	 "필살! 땅울림", "세 마리를 한 번에 찍어요", "axe cleaver hatchet 도끼"},
	{"mace", Weapon::One, 0.62, {"heavy", 0.5, 0.55, 0.5, 1.2, "swing_hv"},
	 3.0, 1, 0.25, 0, 0, 0, 1, 1.5, 0.05, 1.8, 1.7,
	 "필살! 땅울림", "한 방에 휘청! 멀리 날려요", "mace hammer club maul crusher flail cudgel pot 철퇴 망치 몽둥이 방망이 냄비"},
	{"greatsword", Weapon::Two, 0.78, {"heavy", 0.6, 0.42, 0.7, 2.1, "swing_hv"},
	 3.6, 4, 0, 0.5, 0, 0, 1, 1.2, 0.06, 1.85, 1.9,
	 "필살! 대지쪼개기", "한 번에 네 마리를 쓸어요", "greatsword claymore zweihander slayer 대검"},
	{"sword", Weapon::One, 0.38, {"slash", 0.3, 0.82, 0.55, 1.45, "swing"},
	 3.2, 2, 0.7, 0.75, 0, 0, 1, 1, 0.1, 1.6, 1.0,
	 "필살! 하늘가르기", "두 마리까지 한 번에 베요", "sword blade saber sabre katana edge rapier 검 도신"},
	{"none", Weapon::Either, 0.45, {"punch", 0.26, 0.9, 0.3, 0.7, "swing"},
	 2.6, 1, 0.25, 0, 0, 0, 1, 1, 0.05, 1.5, 0.6,
	 "필살! 두룽 주먹", "", ""},
	{"", Weapon::One, 0.45, {},
	 2.6, 1, 0.25, 0, 0, 0, 1, 1, 0.07, 1.6, 0.8,
	 "필살! 두룽 주먹", "", ""},
};

}  // namespace

std::span<const Weapon> weapons() { return {ALL, std::size(ALL) - 1}; }

const Weapon& weapon(std::string_view shape) {
	const Weapon* last = std::end(ALL) - 1;
	return *std::find_if(std::begin(ALL), last, [&](const Weapon& row) { return row.shape == shape; });
}
