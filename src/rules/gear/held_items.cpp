#include "rules/gear/held_items.h"

#include "core/text.h"
#include "rules/gear/weapons.h"

#include <algorithm>

namespace {

constexpr WordRule TONE_RULES[] = {
	{"fire", "fire flame ember magma lava burn 화염 불꽃 용암 작열"},
	{"ice", "ice frost glacier snow 얼음 서리 빙 눈꽃"},
	{"poison", "poison venom toxic swamp 독 맹독 늪"},
	{"blood", "blood gore crimson 피 혈 붉은"},
	{"dark", "dark shadow void cursed demon abyss night 어둠 그림자 저주 마왕 심연 암흑"},
	{"crystal", "crystal mana arcane star holy light spirit 수정 마나 성 별 빛 정령"},
	{"gold", "gold royal king queen legend 금 황금 왕 전설"},
	{"silver", "silver mithril moon 은 미스릴 달"},
	{"bronze", "bronze copper brass 청동 구리 놋"},
	{"bone", "bone skull fang tooth 뼈 해골 이빨 송곳니"},
	{"wood", "wood oak branch stick training 나무 목검 몽둥이 연습"},
	{"iron", "rust rusty old iron 녹슨 낡은 허름 철"},
	{"steel", "steel knight 강철 기사"},
};
constexpr std::string_view TONES[] = {"iron", "steel", "silver", "gold", "bronze", "crystal", "dark",
                                      "bone", "wood", "fire", "ice", "poison", "blood"};

template <size_t N>
bool among(const std::string_view (&list)[N], std::string_view what) { return std::find(list, list + N, what) != list + N; }

}  // namespace

bool HeldItems::is_shape(std::string_view shape) { return !weapon(shape).shape.empty(); }
bool HeldItems::is_tone(std::string_view tone) { return among(TONES, tone); }

bool HeldItems::is_two_handed(std::string_view shape) { return weapon(shape).hands == Weapon::Two; }
bool HeldItems::can_offhand(std::string_view shape) { return weapon(shape).hands == Weapon::Either; }

std::string HeldItems::shape_of(const Item& item) {
	if (item.empty()) return "none";
	if (is_shape(item.shape)) return item.shape;
	const std::string names = names_of(item);
	for (const Weapon& weapon : weapons())
		if (names_one(names, weapon.words)) return std::string(weapon.shape);
	return item.type == "weapon" ? "sword" : item.type == "shield" ? "shield" : item.type == "tool" ? "pick" : "none";
}

std::string HeldItems::tone_of(const Item& item) {
	if (item.empty()) return std::string(DEFAULT_TONE);
	if (is_tone(item.held_tone)) return item.held_tone;
	if (const char* tone = guess(TONE_RULES, item)) return tone;
	const int64_t power = int64_t{item.atk} + item.def;
	return power >= 60 ? "crystal" : power >= 35 ? "gold" : power >= 18 ? "silver" : power >= 7 ? "steel" : "iron";
}

std::string HeldItems::key_of(const Item& item) { return GearKey{shape_of(item), tone_of(item), item.id}.text(); }

GearKey HeldItems::split_key(std::string_view key) {
	GearKey parts = GearKey::split(key);
	if (!is_tone(parts.tone)) parts.tone = DEFAULT_TONE;
	return parts;
}
