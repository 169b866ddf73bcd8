#include "screens/menu/item_text.h"

#include "core/text.h"
#include "rules/character/buffs.h"
#include "rules/combat/combat.h"
#include "rules/game.h"
#include "rules/gear/durability.h"
#include "rules/gear/gear_copies.h"
#include "rules/gear/held_items.h"
#include "rules/gear/weapons.h"
#include "rules/life/pet.h"
#include "rules/player/player.h"
#include "screens/menu/desk.h"
#include "screens/widgets/item_grid.h"

namespace ItemText {

namespace {

struct Type {
	std::string_view id, word;
	Colour           colour;
};
constexpr Type TYPES[] = {
	{"weapon",    "무기",     {0.24, 0.27, 0.36}},
	{"armor",     "갑옷",     {0.23, 0.3, 0.3}},
	{"shield",    "방패",     {0.22, 0.28, 0.34}},
	{"accessory", "장신구",   {0.31, 0.26, 0.34}},
	{"potion",    "물약",     {0.2, 0.32, 0.34}},
	{"food",      "먹을 것",  {0.33, 0.29, 0.23}},
	{"fish",      "물고기",   {0.21, 0.29, 0.38}},
	{"seed",      "씨앗",     {0.25, 0.33, 0.25}},
	{"tool",      "도구",     {0.3, 0.3, 0.26}},
	{"material",  "재료",     {0.25, 0.26, 0.29}},
	{"",          "잡동사니", {0.25, 0.26, 0.29}},  // any other
};

const Type& type_of(const Item& item) {
	for (auto& type : TYPES)
		if (type.id == item.type) return type;
	return *(std::end(TYPES) - 1);
}

constexpr struct {
	std::string_view begins, text, touch = text;  // `begins`: the id; the last row fits any other
} TOOLS[] = {
	{"fishing_rod", "낚시터 발판에서 F", "낚시터 발판에서 [말걸기]"}, {"hoe", "밭을 갈 때 쓴다"}, {"watering_can", "밭에 물을 줄 때 쓴다"},
	{"pickaxe", "광산에서 캘 때 쓴다"}, {"cooking_pot", "모닥불에서 요리할 때 쓴다"}, {"", "쓰는 곳이 따로 있다"},
};

std::string use_of_tool(const std::string& id, PlayedBy by) {
	for (auto& tool : TOOLS)
		if (id.starts_with(tool.begins)) return text_for(by, tool.text, tool.touch);
	return "";
}

std::string powers(const Item& item) {
	std::vector<std::string> parts;
	if (item.atk > 0) parts.push_back(fill("공격 +%d", item.atk));
	if (item.def > 0) parts.push_back(fill("방어 +%d", item.def));
	if (item.heal > 0) parts.push_back(fill("회복 +%d", item.heal));
	return join(parts, ", ");
}

std::string pet_info(const Game& game, const PetSpecies& pet) {
	const CharacterState& state = game.player.state;
	int level = Pet::level_of(state, pet.id);
	const PetRecord* record = state.pets.owned.find(pet.id);
	return fill("%s  Lv.%d\n%s +%.1f%%\n경험치 %d / %d\n%s\n(누르면 펫 창%s)", pet.name, level, Pet::bonus_label(pet.bonus),
	            Pet::bonus_of(pet.id, level) * 100, record ? record->exp : 0, Pet::exp_to_next(level), pet.desc, game.platform.hint(" · 오른쪽 단추 = 설명", "", " · Ⓨ = 설명"));
}

}  // namespace

Colour colour(const Item& item) { return type_of(item).colour; }

std::string short_name(std::string_view name) { return length(name) <= 6 ? std::string(name) : cut(name, 0, 5) + "…"; }

std::string extra(const Item& item, PlayedBy by) {
	if (item.atk > 0) return fill("공격 +%d", item.atk);
	if (item.def > 0) return fill("방어 +%d", item.def);
	return item.heal > 0 ? fill("회복 +%d", item.heal) : use(item, by);
}

std::string use(const Item& item, PlayedBy by) {
	if (item.effect == "return_town") return "마을로 돌아간다";
	if (!item.cure.empty()) return "배탈을 낫게 한다";
	if (item.mana > 0) return "스킬을 바로 쓸 수 있다";
	if (const Buff* buff = Buffs::info(Buffs::buff_for(item))) return buff->desc;
	if (!item.pet.empty()) return "가방에서 쓰면 펫이 태어난다";
	if (!item.mount.empty()) return "불면 말이 온다";
	if (item.type == "fish") return "날로 먹으면 배탈이 난다";
	if (item.type == "seed") return "밭에 심는다";
	if (item.type == "tool") return use_of_tool(item.id, by);
	return item.type == "material" ? "만들기 재료" : "";
}

std::string durability(const Game& game, const Item& item, bool fresh) {
	if (!Durability::wears(item)) return "";
	const Player& who  = game.player;
	int           most = Durability::max_of(item), now = most;
	if (fresh) return Durability::label(most, most) + "  (새것은 늘 꽉 차 있다)";
	if (GearSlot slot = GearCopies::slot_wearing(who.equipment, item.id); slot != GearSlot::None) {
		if (auto worn = who.dur_in_slot(slot)) now = worn->left, most = worn->max;
	} else if (!who.is_owner()) {
		auto copies = GearCopies::bag_entries(who.state, item.id);
		if (!copies.empty()) now = Durability::dur_of_entry(copies.front(), item);
	}
	return Durability::label(now, most);
}

std::string info(const Game& game, const Item& item, int64_t count, bool fresh) {
	if (item.empty()) return "빈 칸";
	int  plus  = fresh ? 0 : game.player.plus_of(item.id);
	bool gear  = item.atk > 0 || item.def > 0;
	std::vector<std::string> lines{fill("%s%s  x%d", item.name, gear ? Equipment::plus_label(plus) : "", count), fill("종류: %s", type_of(item).word)};
	auto tell = [&](std::string_view text, const std::string& what) {
		if (!what.empty()) lines.push_back(fill(text, what));
	};
	if (int grade = std::clamp(item.grade, 0, 10); grade > 0) {
		std::string stars;
		for (int i = 0; i < grade; i++) stars += "★";
		lines.push_back(fill("등급: %s (%d)", stars, grade));
	}
	if (item.req_level > 1) lines.push_back(fill("Lv.%d부터 쓸 수 있다", item.req_level));
	tell("힘: %s", powers(item));
	tell("%s", durability(game, item, fresh));
	tell("쓰면: %s", use(item, game.platform.played_by()));
	if (item.type == "weapon") {
		std::string shape = HeldItems::shape_of(item);
		tell("빠르기: %s", Combat::speed_label(shape, plus));
		tell("특기: %s", std::string(weapon(shape).role));
		lines.push_back(fill("닿는 거리: %.1fm%s", weapon(shape).range(), weapon(shape).shoots() ? "  (날아감)" : ""));
	}
	if (item.price > 0) lines.push_back(fill("값: %d골드", item.price));
	tell("%s", item.desc);
	return join(lines, "\n");
}

ItemCell cell(const HudLinks& links, const Item& item, int64_t count) {
	return {.name = short_name(item.name), .tip = info(links.game, item, count), .icon = links.icons.item_icon(item.id, item),
	        .count = count, .colour = colour(item), .grade = item.grade};
}

ItemCell pet_cell(const HudLinks& links) {
	const CharacterState& state = links.game.player.state;
	const PetSpecies*     pet   = Pet::species_of(Pet::active_id(state));
	ItemCell empty{.name = "펫", .tag = "펫", .tip = "[펫] 아직 없다. 몬스터를 잡다 보면 나오는 알을 가방에서 쓰면 태어난다.\n(누르면 펫 창)", .colour = {0.2, 0.16, 0.22}};
	if (!pet) return empty;
	const Item& egg = links.game.data.items[pet->egg];
	return {.name = short_name(pet->name), .tag = "펫", .tip = pet_info(links.game, *pet), .icon = links.icons.item_icon(pet->egg, egg),
	        .colour = pet->tint.darkened(0.55), .mark = true};
}

}  // namespace ItemText
