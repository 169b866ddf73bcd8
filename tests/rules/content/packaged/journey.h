// Somebody plays the packaged content from level 1 to 100 with the game's own rules, and keeps a diary.
#pragma once
#include <cmath>
#include "core/random.h"
#include "packaged.h"
#include "rules/character/leveling.h"
#include "rules/character/vitals.h"
#include "rules/combat/combat.h"
#include "rules/gear/equipment.h"
#include "rules/gear/upgrade.h"
#include "rules/monsters/loot.h"

struct Day {  // one level
	int         level = 1, kills = 0;
	double      minutes = 0;
	int64_t     gold = 0;   // in hand at its end
	int         weapon = 1; // the level of what is in the hand
	std::string zone;
	std::vector<std::string> news;  // what the level brought
};

class Journey {
public:
	std::vector<Day> travel() {
		worn[GearSlot::Hand] = "wooden_club";
		while (state.level < Leveling::MAX_LEVEL) live_through_a_level();
		return std::move(diary);
	}

private:
	static constexpr double WALK = 6;       // s from one monster to the next, looking around included
	static constexpr double VISIT = 90;     // s for a walk to the village and back
	static constexpr double FIND = 15;      // s for one fish, ore or crop that a quest asks for

	const GameData& data = packaged();
	CharacterState  state;
	Inventory       bag;
	Wallet          wallet;
	WornItems       worn;
	std::map<std::string, int> killed;
	Names           done;
	std::vector<Day> diary;
	Random           dice{1};

	double growth() const { return state.level < 5 ? 1 : state.level < 40 ? 1.1 : state.level < 80 ? 1.2 : 1.3; }
	int64_t gear(int Item::*value) const { return Equipment::total(worn, data.items, value, GearCopies::slot_plus(state, worn), 0, {}); }

	void live_through_a_level() {
		Day today{state.level};
		for (const Skill& skill : data.skills)
			if (skill.req_level == today.level && skill.job == "none") today.news.push_back(skill.name);
		dress(today);
		visit_the_smith();

		std::vector<const Monster*> ground = hunting_ground(today);
		size_t turn = 0;
		while (state.level == today.level) {
			const Quest* quest = next_quest();
			if (!quest) {
				kill(*ground[turn++ % ground.size()], today);
				continue;
			}
			today.news.push_back(quest->title);
			fulfil(*quest, today);
		}
		today.minutes += VISIT / 60;
		sell_what_is_left();
		today.gold = wallet.gold;
		today.weapon = data.items[worn[GearSlot::Hand]].req_level;
		diary.push_back(today);
	}

	// The place with most monsters of a fitting level.
	std::vector<const Monster*> hunting_ground(Day& today) {
		std::vector<const Monster*> best;
		for (const Zone& zone : data.zones) {
			std::vector<const Monster*> here;
			for (const Monster& monster : data.monsters)
				if (monster.zone == zone.id && !monster.boss && monster.level >= today.level - 3 && monster.level <= today.level + 2) here.push_back(&monster);
			if (here.size() <= best.size()) continue;
			best = here;
			today.zone = zone.name;
		}
		if (diary.empty() || diary.back().zone != today.zone) today.news.push_back(today.zone);
		return best;
	}

	const Quest* next_quest() {
		for (const Quest& quest : data.quests)
			if (!quest.repeatable && quest.req_level <= state.level && !done.count(quest.id)) return &quest;
		return nullptr;
	}

	void fulfil(const Quest& quest, Day& today) {
		const Monster* target = data.monsters.find(quest.target);
		for (const Monster& monster : data.monsters)
			if (quest.type == "collect" && !target && !monster.boss && !monster.drops.empty() && monster.drops[0].item == quest.target) target = &monster;
		if (quest.type == "hunt") {
			for (int i = 0; i < quest.count; i++) kill(*target, today);
		} else if (quest.type == "collect" && target) {
			while (bag.count(quest.target) < quest.count) kill(*target, today);
			bag.take(quest.target, quest.count);
		} else {
			today.minutes += quest.count * FIND / 60;
		}
		done.insert(quest.id);
		wallet.add(quest.reward.gold);
		for (const auto& [id, count] : quest.reward.items) bag.add(id, count);
		Leveling::gain_exp(state, quest.reward.exp);
	}

	void kill(const Monster& monster, Day& today) {
		const Item& weapon = data.items[worn[GearSlot::Hand]];
		double stroke  = double(Combat::player_attack(state.level, growth(), gear(&Item::atk))) * Combat::shape_power(weapon.shape);
		double seconds = std::ceil(Balance::mob_hp(monster) / stroke) * Combat::attack_interval(weapon.shape);
		today.minutes += (seconds + WALK) / 60;
		today.kills++;

		// A blow every two seconds, half of them dodged; half of the wounds heal by food from the field, half by bought potions.
		double wounds = seconds / 4 * double(Combat::monster_damage(monster, state.level, gear(&Item::def)));
		const Item& potion = data.items[state.level < 20 ? "potion_small" : state.level < 50 ? "potion_mid" : "potion_large"];
		wallet.add(-int64_t(wounds / 2 / potion.heal * potion.price));

		for (GearSlot slot : {GearSlot::Hand, GearSlot::Body}) GearCopies::wear(state, slot, worn, data.items);
		Loot::grant(bag, wallet, Loot::roll(monster, killed[monster.id]++, 1));
		Leveling::gain_exp(state, Leveling::monster_exp(monster, state.level));
	}

	// The best that can be made or bought today, slot by slot.
	void dress(Day& today) {
		for (GearSlot slot : ALL_SLOTS) {
			const Item*   best = nullptr;
			const Recipe* made = nullptr;
			auto power = [](const Item& item) { return item.atk + item.def; };
			auto consider = [&](const Item& item, const Recipe* recipe) {
				if (Equipment::slot_of(item) != slot || item.type == "tool" || item.req_level > state.level) return;
				if (power(item) <= power(data.items[worn[slot]]) || (best && power(item) <= power(*best))) return;
				best = &item;
				made = recipe;
			};
			for (const Item& item : data.items)
				if (bag.count(item.id) || (item.shop && !item.paid && item.price <= wallet.gold)) consider(item, nullptr);
			for (const Recipe& recipe : data.recipes)
				if (price(recipe) <= wallet.gold) consider(data.items[recipe.result], &recipe);
			if (!best) continue;
			if (made) wallet.add(-price(*made));
			else if (!bag.count(best->id)) wallet.add(-best->price);
			if (made)
				for (const auto& [id, count] : made->materials) bag.take(id, count);
			bag.take(best->id);
			worn[slot] = best->id;
			today.news.push_back(best->name);
		}
	}

	// Repairs everything, then upgrades what is worn while that costs a small part of the purse.
	void visit_the_smith() {
		constexpr int PROUD = 9;  // from +10 a failure may break the thing
		Upgrade::repair_all(state, wallet, data.items);
		Upgrade::Owner me{state, wallet, bag, worn, data.items};
		for (GearSlot slot : ALL_SLOTS) {
			const Item& item = data.items[worn[slot]];
			while (!item.empty() && Upgrade::level_of(me, item.id) < PROUD && wallet.gold > 6 * Upgrade::cost(item.price, Upgrade::level_of(me, item.id))) {
				double luck = dice.real();
				if (!Upgrade::attempt(me, item.id, luck, 1).ok) break;  // out of stones
			}
		}
	}

	// The fee, and the market's price for each material that is not in the bag.
	int64_t price(const Recipe& recipe) const {
		int64_t sum = recipe.gold;
		for (const auto& [id, count] : recipe.materials) sum += std::max<int64_t>(0, count - bag.count(id)) * data.items[id].price;
		return sum;
	}

	void sell_what_is_left() {
		constexpr int KEEP = 12;  // for recipes to come
		for (const auto& [id, count] : Inventory(bag)) {
			if (count <= KEEP) continue;
			bag.take(id, count - KEEP);
			wallet.add((count - KEEP) * std::max<int64_t>(1, data.items[id].price * 4 / 10));
		}
	}
};
