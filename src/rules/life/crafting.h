// Making things from materials, or having them made for gold alone; also the list from which the player chooses.
#pragma once
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/content/game_data.h"

namespace Crafting {

Counts lacking(const Recipe& recipe, const Inventory& bag);  // how many of which materials

struct Check : Result {  // its reason lists everything that is missing, joined by ", "
	Counts missing;        // materials
};
Check check(const Character& who, const Recipe& recipe, std::string_view station = "");  // "" = anywhere
Check craft(Character& who, const Recipe& recipe, std::string_view station = "");

// The price without own materials. It is higher than their worth, so that nobody can earn by buying a thing here and
// selling it.
int64_t buy_price(const Recipe& recipe, const Table<Item>& items);
Result  buy_check(const Character& who, const Recipe& recipe, const Table<Item>& items);
Result  buy_with_gold(Character& who, const Recipe& recipe, const Table<Item>& items);

std::string station_name(std::string_view station);  // the workshop

struct Tab { std::string_view key, label; };
inline constexpr Tab TABS[] = {{"all", "전체"}, {"weapon", "무기"}, {"armor", "방어구"}, {"potion", "물약"}, {"food", "음식"}, {"etc", "그 밖에"}};
std::string_view category(const Item& result);  // a tab's key

struct Row : Check {
	struct Material {
		std::string name;
		int64_t     need = 0, have = 0;
	};
	const Recipe* recipe = nullptr;
	std::string   name;  // the name of what it makes
	std::vector<Material> materials;

	std::string material_text() const;
};
// What can be made now comes first. `query` is looked for in the names of results and materials.
std::vector<Row> list(const Character& who, const GameData& data, std::string_view tab = "all", std::string_view query = "");

std::string spec_text(const Item& item);                            // "공격 +5", "회복 +10, 걷는 속도 +25%"
std::string spec_compare(const Item& item, const Item& worn);       // "▲3"

}  // namespace Crafting
