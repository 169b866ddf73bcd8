#include "rules/gear/worn_gear.h"
#include <algorithm>
#include "core/text.h"

namespace {

constexpr WordRule BODY[] = {
	{"robe", "robe garb vestment gown mantle cloak 예복 로브 망토 의복"},
	{"chain", "chainmail ringmail 사슬"},
	{"leather", "leather hide fur pelt 가죽 털"},
	{"plate", "plate armor armour cuirass brigandine knight 판금 갑옷 갑주 흉갑"},
	{"coat", "coat cape suit set costume 외투 세트 코스프레"},
	{"leather", "vest shirt jerkin 조끼 셔츠 옷"},
};
constexpr WordRule HEAD[] = {
	{"crown", "crown tiara circlet diadem 왕관"},
	{"hood", "hood veil mask 두건 복면 가면 탈"},
	{"helm", "helm helmet casque 투구 냄비"},
	{"cap", "cap hat band 모자 머리띠"},
};
constexpr WordRule HANDS[] = {
	{"gauntlet", "gauntlet vambrace bracer 건틀릿 손갑 완갑"},
	{"glove", "glove mitt wrap 장갑 손모아"},
};
constexpr WordRule FEET[] = {
	{"boots", "boot greave sabaton 장화 각반 부츠"},
	{"shoes", "shoe sandal slipper 샌들 신"},
};

struct Part {
	GearSlot    slot;
	const char* shapes;
	const char* fallback;
	std::span<const WordRule> rules;
};
constexpr Part PARTS_TABLE[] = {
	{GearSlot::Body,  "plate chain leather robe coat none", "leather", BODY},
	{GearSlot::Head,  "helm cap hood crown none",           "cap",     HEAD},
	{GearSlot::Hands, "gauntlet glove none",                "glove",   HANDS},
	{GearSlot::Feet,  "boots shoes none",                   "shoes",   FEET},
};

struct Tone {
	std::string_view tone;
	int tier;
	WornGear::Accents accents;
};
constexpr Tone WORN_TONES[] = {
	{"steel",   2, {"gold", "crimson", "strap"}},
	{"iron",    1, {"gold", "crimson", "strap"}},
	{"gold",    2, {"darktrim", "crimson", "strap"}},
	{"bronze",  1, {"darktrim", "crimson", "strap"}},
	{"leather", 0, {"ironbuckle", "", "ironbuckle"}},
	{"fur",     0, {"strap", "", "strap"}},
	{"cloth",   0, {"gold", "", "strap"}},
	{"bone",    1, {"strap", "dullred", "strap"}},
	{"scale",   1, {"bronzetrim", "crimson", "strap"}},
	{"dark",    3, {"silver", "dullred", "darktrim"}},
	{"straw",   0, {"dullred", "", "strap"}},
	{"crystal", 3, {"silver", "silver", "darktrim"}},
};

constexpr WordRule WORN_TONE_RULES[] = {
	{"crystal", "crystal rune spirit abyss mythic arcane storm 수정 룬 정령 심연 신화 폭풍"},
	{"gold", "gold dawnsteel gilded royal 황금 금빛 여명 용왕 왕관"},
	{"dark", "obsidian shadow dark void cursed 흑요석 그림자 어둠 저주"},
	{"scale", "scale dragon wyvern salamander serpent 비늘 용 와이번 도마뱀"},
	{"bone", "bone skull 뼈 해골"},
	{"straw", "straw reed 밀짚 짚 갈대"},
	{"steel", "steel mythril silver knight gatekeeper 강철 미스릴 은빛 기사 관문"},
	{"bronze", "bronze copper brass goblin 청동 놋쇠 고블린"},
	{"iron", "iron studded pot rust 철 징 냄비 녹"},
	{"fur", "fur pelt rabbit monkey kingkong 털 토끼 원숭이 킹콩"},
	{"leather", "leather hide hunter 가죽 사냥꾼"},
	{"cloth", "cloth linen silk robe mage 무명 비단 로브 마법사"},
};

struct ShapeTone { std::string_view shape; const char* tone; };
constexpr ShapeTone SHAPE_TONES[] = {
	{"plate", "steel"}, {"chain", "iron"}, {"leather", "leather"}, {"robe", "cloth"}, {"coat", "fur"}, {"helm", "steel"}, {"cap", "leather"},
	{"hood", "cloth"}, {"crown", "gold"}, {"gauntlet", "steel"}, {"glove", "leather"}, {"boots", "leather"}, {"shoes", "leather"}};

const Part* part_row(GearSlot slot) {
	const auto found = std::find_if(std::begin(PARTS_TABLE), std::end(PARTS_TABLE), [&](const Part& part) { return part.slot == slot; });
	return found == std::end(PARTS_TABLE) ? nullptr : found;
}

const Tone* tone_row(std::string_view tone) {
	const auto found = std::find_if(std::begin(WORN_TONES), std::end(WORN_TONES), [&](const Tone& row) { return row.tone == tone; });
	return found == std::end(WORN_TONES) ? nullptr : found;
}

}  // namespace

bool WornGear::is_tone(std::string_view tone) { return tone_row(tone); }

bool WornGear::is_shape(GearSlot part, std::string_view shape) {
	const Part* row = part_row(part);
	return row && holds(split(row->shapes, " "), shape);
}

std::string WornGear::shape_of(GearSlot part, const Item& item) {
	const Part* row = part_row(part);
	if (!row || item.empty()) return "none";
	if (is_shape(part, item.gear_shape)) return item.gear_shape;
	const char* shape = guess(row->rules, item);
	return shape ? shape : row->fallback;
}

std::string WornGear::tone_of(const Item& item, std::string_view shape) {
	if (item.empty()) return "leather";
	if (tone_row(item.gear_tone)) return item.gear_tone;
	if (const char* tone = guess(WORN_TONE_RULES, item)) return tone;
	for (const ShapeTone& row : SHAPE_TONES)
		if (row.shape == shape) return row.tone;
	return "leather";
}

std::string WornGear::key_of(GearSlot part, const Item& item) {
	const std::string shape = shape_of(part, item);
	return shape == "none" ? shape : GearKey{shape, tone_of(item, shape), item.id}.text();
}

GearKey WornGear::split_key(std::string_view key) {
	return contains(key, ":") ? GearKey::split(key) : GearKey{"none", "leather", ""};
}

PerSlot<std::string> WornGear::gear_from_equipment(const WornItems& worn, const Table<Item>& items) {
	PerSlot<std::string> keys;
	for (const GearSlot part : PARTS) keys[part] = key_of(part, items[worn[part]]);
	return keys;
}

int WornGear::tier_of(std::string_view tone) {
	const Tone* row = tone_row(tone);
	return row ? row->tier : 0;
}

WornGear::Accents WornGear::accents_of(std::string_view tone) {
	const Tone* row = tone_row(tone);
	return row ? row->accents : Accents{};
}
