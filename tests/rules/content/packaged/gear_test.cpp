#include <gtest/gtest.h>
#include "packaged.h"

namespace {

const std::map<std::string, Names> WORN = {
	{"body", {"plate", "chain", "leather", "robe", "coat"}}, {"head", {"helm", "cap", "hood", "crown"}},
	{"hands", {"gauntlet", "glove"}}, {"feet", {"boots", "shoes"}}};

}  // namespace

TEST(Packaged, gear_says_how_it_looks) {
	for (const Item& item : packaged().items) {
		if (item.type == "weapon" || item.type == "shield" || item.type == "tool") {
			EXPECT_TRUE(!item.shape.empty() && !item.held_tone.empty()) << item.id << ": write shape and held_tone, the guess goes by letters in the name";
		}
		if (item.type == "shield") {
			EXPECT_EQ(item.shape, "shield") << item.id;
		}
		if (item.type == "tool") {
			EXPECT_FALSE(item.slot.empty()) << item.id << ": a tool without a slot can't be held";
		}
		if (item.type != "armor") continue;
		auto part = WORN.find(item.slot);
		EXPECT_TRUE(part != WORN.end() && part->second.count(item.gear_shape)) << item.id << ": \"" << item.gear_shape << "\" can't be worn on \"" << item.slot << "\"";
		EXPECT_FALSE(item.gear_tone.empty()) << item.id << ": write gear_tone";
	}
}

TEST(Packaged, names_can_be_told_apart) {
	const GameData& data = packaged();
	EXPECT_LE(data.items.size(), 600u) << "more pictures of items don't fit into memory";
	std::map<std::string, std::string> named;
	for (const Item& item : data.items) {
		EXPECT_GE(item.name.size(), 6u) << item.id << ": a name of one letter is found in every toast";
		auto [first, fresh] = named.insert({item.name, item.id});
		EXPECT_TRUE(fresh) << item.id << " and " << first->second << " are both called " << item.name;
		if (item.type == "food") {
			EXPECT_GT(item.heal, 0) << item.id << ": food without heal";
		}
	}
}

TEST(Packaged, weapons_of_one_level_are_a_match) {
	std::map<int, std::pair<int, int>> range;
	for (const Item& item : packaged().items) {
		if (item.type != "weapon") continue;
		auto [at, fresh] = range.insert({item.req_level, {item.atk, item.atk}});
		at->second = {std::min(at->second.first, item.atk), std::max(at->second.second, item.atk)};
	}
	for (auto [level, atk] : range)
		EXPECT_LE(atk.second, atk.first * 1.15 + 1) << "weapons of level " << level << " have " << atk.first << " to " << atk.second << " attack; heavy ones hit harder anyway";
}

TEST(Packaged, every_element_has_a_skill_of_every_strength) {
	constexpr const char* ELEMENTS[] = {"fire", "ice", "lightning", "holy", "dark", "poison", "wind", "slash",
		"pierce", "shoot", "blunt", "heal", "buff", "defensive", "shout", "emotion"};
	const Names acts = {"slash", "pierce", "blunt", "shoot", "heal", "buff", "move", "shout"};
	const Names moods = {"cheap", "repeat", "heavy", "emotion", "defensive", "flashy", "fire", "ice", "lightning"};
	std::set<std::pair<std::string, int>> have;
	int first = 0;
	for (const Skill& skill : packaged().skills) {
		for (const char* element : ELEMENTS)
			if (skill.tagged(element)) {
				have.insert({element, skill.power < 100 ? 0 : skill.power < 200 ? 1 : skill.power < 350 ? 2 : 3});
				break;
			}
		auto any = [&](const Names& names) { return std::any_of(names.begin(), names.end(), [&](auto& tag) { return skill.tagged(tag); }); };
		EXPECT_TRUE(any(acts) && any(moods)) << skill.id << " can't be fused well: give it one tag for what it does and one for how";
		EXPECT_NE(skill.id.substr(0, 6), "fused_") << "fused skills are named by the game";
		EXPECT_TRUE(skill.job == "none" || packaged().jobs.has(skill.job)) << skill.id << ": there is no job " << skill.job;
		first += skill.req_level == 1 && (skill.job == "none" || skill.job == "novice");
	}
	for (const char* element : ELEMENTS)
		for (int strength = 0; strength < 4; strength++)
			EXPECT_TRUE(have.count({element, strength})) << "no skill has " << element << " as its first element with a power "
				<< (strength == 0 ? "below 100" : strength == 1 ? "of 100 to 199" : strength == 2 ? "of 200 to 349" : "of 350 and more");
	EXPECT_GE(first, 2) << "fusion needs two skills at level 1";
}
