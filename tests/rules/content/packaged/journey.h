// Somebody plays the packaged content from level 1 to 100 by the game's own rules: fights, eats, shops, has things made,
// mines, fishes, does what the villagers ask, changes jobs; and keeps a diary.
#pragma once
#include <algorithm>
#include <cmath>
#include "core/random.h"
#include "packaged.h"
#include "rules/combat/combat.h"
#include "rules/combat/crit.h"
#include "rules/game.h"
#include "rules/gear/upgrade.h"
#include "rules/home/farming.h"
#include "rules/life/crafting.h"
#include "rules/life/fishing.h"
#include "rules/life/gathering.h"
#include "rules/life/shop.h"
#include "rules/monsters/mob_ai.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

struct Day {  // one level
	int         level = 1, kills = 0, falls = 0;
	double      minutes = 0;
	int64_t     gold = 0;   // in hand at its end
	int         weapon = 1; // the level of what is in the hand
	std::string zone;
	std::vector<std::string> news;  // what the level brought
};

class Journey {
public:
	std::vector<Day> travel() {
		me.reset_all();
		me.state.name = "나그네";
		me.state.save_seed = 1;
		me.add_item("wooden_club");
		me.equip_item("wooden_club");
		diary.push_back({1});
		while (me.level() < Leveling::MAX_LEVEL) {
			visit_the_village();
			fulfil(me.active_quest);
			if (!me.active_quest.empty() && !me.turn_in_quest()) break;  // a quest that can't be done ends the diary early, and the test notices that
		}
		return std::move(diary);
	}

private:
	static constexpr double WALK  = 2;    // s from one monster, vein or tree to the next, looking around included: they stand in groups
	static constexpr double VISIT = 90;   // s for a walk to the village and back
	static constexpr double FAR   = 120;  // s more to the lakes and dungeons beyond the zones
	static constexpr int    PACK  = 8;    // so many potions are carried; a small purse can pay for them

	Hardware         machine;
	Game             game{Folders{SOURCE_DIR, "no overlay"}, machine};
	Player&          me = game.player;
	const GameData&  data = game.data;
	Random           dice{1};
	std::vector<Day> diary;
	Names            seen;  // zones
	double           clock = 0;  // s played

	Day& today() {
		if (diary.back().level < me.level()) {
			diary.push_back({me.level()});
			diary.back().zone = diary[diary.size() - 2].zone;
		}
		diary.back().gold = me.wallet.gold;
		diary.back().weapon = data.items[me.equipment[GearSlot::Hand]].req_level;
		return diary.back();
	}
	void spend(double seconds) {
		clock += seconds;
		today().minutes += seconds / 60;
	}

	// ---- in the village ----

	void visit_the_village() {
		spend(VISIT);
		sell_what_is_left();
		dress();
		visit_the_smith();
		buy_potions();
		change_job();
		if (!me.active_quest.empty()) return;
		me.take_quest(busiest_giver());
		if (!me.active_quest.repeatable) today().news.push_back(me.active_quest.title);
	}

	// The villager whose next quest asks for the lowest level. The village chief always has something.
	std::string busiest_giver() {
		std::string giver = "village_chief";
		int lowest = 999;
		for (const Npc& npc : data.npcs) {
			const ActiveQuest offer = QuestLog::offer(me.state, data, npc.id);
			if (offer.empty() || offer.repeatable || offer.req_level >= lowest) continue;
			if (offer.tier > 1 && me.job_tier() < offer.tier) continue;  // this quest leads to a new job for which the level is still too low
			lowest = offer.req_level;
			giver = npc.id;
		}
		return giver;
	}

	// Takes the jobs of the shield bearer. Their conditions are being hit, killing bosses and a recommendation, and all
	// of that comes with hunting.
	void change_job() {
		for (const char* job : {"guardian", "paladin", "rampart"})
			if (me.advance_job(job).ok) today().news.push_back(data.jobs[job].name);
	}

	void buy_potions() {
		const Item& potion = data.items[me.level() < 20 ? "potion_small" : me.level() < 50 ? "potion_mid" : "potion_large"];
		while (me.count_of(potion.id) < PACK && me.wallet.gold > potion.price * 3)
			if (!Shop::buy(me, potion)) break;
	}

	// Buys or has made the best gear of today, slot by slot.
	void dress() {
		for (GearSlot slot : ALL_SLOTS) {
			const auto power = [](const Item& item) { return item.atk + item.def; };
			const Item* best = &data.items[me.equipment[slot]];
			std::function<bool()> get;
			const auto consider = [&](const Item& item, std::function<bool()> way) {
				if (Equipment::slot_of(item) != slot || item.type == "tool" || item.req_level > me.level() || power(item) <= power(*best)) return;
				best = &item;
				get = std::move(way);
			};
			for (const Item& item : data.items) {
				if (me.count_of(item.id) > 0) consider(item, [] { return true; });
				else if (item.shop && !item.paid && item.price <= me.wallet.gold) consider(item, [&] { return Shop::buy(me, item).ok; });
			}
			for (const Recipe& recipe : data.recipes) {
				if (Crafting::check(me, recipe)) consider(data.items[recipe.result], [&] { return Crafting::craft(me, recipe).ok; });
				else if (Crafting::buy_check(me, recipe, data.items)) consider(data.items[recipe.result], [&] { return Crafting::buy_with_gold(me, recipe, data.items).ok; });
			}
			if (get && get() && me.equip_item(best->id)) today().news.push_back(best->name);
		}
	}

	// Repairs everything, then upgrades the worn gear as long as that costs only a small part of the gold.
	void visit_the_smith() {
		constexpr int PROUD = 9;  // from +10 a failure may break the thing
		Upgrade::repair_all(me, data.items);
		for (GearSlot slot : ALL_SLOTS) {
			const Item& item = data.items[me.equipment[slot]];
			while (!item.empty() && Upgrade::level_of(me, item) < PROUD && me.wallet.gold > 6 * Upgrade::cost(item.price, Upgrade::level_of(me, item))) {
				const double luck = dice.real();
				if (!Upgrade::attempt(me, item, luck, 1).ok) break;  // out of stones
			}
		}
	}

	void sell_what_is_left() {
		constexpr int KEEP = 12;  // so many pieces of each material are kept for recipes
		for (const auto& [id, count] : Inventory(me.inventory)) {
			const Item& item = data.items[id];
			const int64_t keep = Equipment::slot_of(item) != GearSlot::None && item.type != "tool" ? 0 : item.type == "potion" || item.type == "food" ? count : KEEP;
			if (count > keep && item.price > 0) Shop::sell(me, item, count - keep);
		}
	}

	// ---- outside ----

	void fulfil(const ActiveQuest& quest) {
		const auto done = [&] {
			if (quest.type == "collect") QuestLog::sync_collect(me.active_quest, me.inventory);
			return QuestLog::is_complete(quest);
		};
		if (quest.type == "collect") get(quest.target, quest.count);
		if (quest.type == "hunt" && data.monsters[quest.target].boss) spend(FAR);
		while (!done() && me.level() < Leveling::MAX_LEVEL) {
			if (quest.type == "hunt") {
				kill(data.monsters[quest.target]);
			} else if (quest.type == "job_advance") {  // hunting fulfils the conditions by itself; the second job asks for bosses
				kill(quest.tier == 2 ? data.monsters["prison_warden"] : prey());
				change_job();
			} else if (!get(quest.target, quest.count)) {
				return;
			}
		}
	}

	// Gets things in any way there is: by hunting, mining, felling, fishing, or having them made.
	bool get(const std::string& item, int64_t count) {
		const Monster* owner = nullptr;
		for (const Monster& monster : data.monsters)
			for (const Drop& drop : monster.drops)
				if (drop.item == item && !monster.boss && monster.level <= me.level() + 4 && (!owner || drop.chance > 0.1)) owner = &monster;
		const double begun = clock;
		while (me.count_of(item) < count && clock - begun < 3600) {
			if (mine(item) || fish(item)) continue;
			if (owner) kill(*owner);
			else if (!grow(item, count) && !have_made(item)) return false;
		}
		return me.count_of(item) >= count;
	}

	// Grows things on the player's own plot. They ripen while the player hunts.
	bool grow(const std::string& item, int64_t count) {
		constexpr int64_t PLOT = 720;  // gold, for the plot nearest to the village
		for (const Item& seed : data.items) {
			if (seed.type != "seed" || seed.crop != item) continue;
			while (me.state.lands.empty() && me.wallet.gold < PLOT) kill(prey());
			if (me.state.lands.empty()) {
				me.wallet.add(-PLOT);
				today().news.push_back("내 땅");
			}
			Land& land = me.state.lands["1:2"];
			const int cells = int((count - me.count_of(item) + seed.yield - 1) / seed.yield);
			while (!Shop::buy(me, seed, cells)) kill(prey());
			for (int x = 0; x < cells; x++) Farming::plant(me, land, {x, 0}, seed, int64_t(clock));
			spend(VISIT / 2);
			const double ripe = clock + double(Farming::grow_seconds(seed));
			while (clock < ripe) kill(prey());
			spend(VISIT / 2);
			for (int x = 0; x < cells; x++) Farming::harvest(me, land, {x, 0}, data.items, int64_t(clock));
			return true;
		}
		return false;
	}

	bool have_made(const std::string& item) {
		for (const Recipe& recipe : data.recipes) {
			if (recipe.result != item) continue;
			if (Crafting::craft(me, recipe) || Crafting::buy_with_gold(me, recipe, data.items)) return true;
			kill(prey());  // for the gold
			return true;
		}
		return false;
	}

	bool mine(const std::string& item) {
		for (const Gathered& found : gathered()) {
			if (found.item != item) continue;
			const Gathering::Source& source = *Gathering::source(found.kind);
			const int tier = Gathering::tier_of(found.zone);
			spend(WALK + Gathering::hits_needed(source, tier) * Combat::attack_interval(source.tool));
			for (const auto& [id, count] : Gathering::roll(source, tier, fill("%s|%s|%d", found.kind, found.zone, me.state.stat("gathered")))) me.add_item(id, count);
			me.bump("gathered");
			me.gain_exp(Gathering::exp_of(source, tier));
			return true;
		}
		return false;
	}

	bool fish(const std::string& item) {
		int tier = 0, best = 0;
		for (size_t i = 0; i < Fishing::waters().size(); i++)
			for (const Fishing::Catch& fish : Fishing::waters()[i].fish)
				if (fish.item == item && fish.weight > best) {
					best = fish.weight;
					tier = int(i) + 1;
				}
		if (tier == 0) return false;
		Fishing line;
		const double cast = clock;
		line.begin(cast, dice);
		double now = cast;
		while (line.tick(now) != Fishing::Event::Bite) now += 0.25;
		me.add_item(line.pull(now + 0.4, dice, tier).item);
		me.gain_exp(6);
		spend(now - cast + 2);
		return true;
	}

	// Chooses what to hunt: a monster of the zone in which most monsters have a fitting level.
	const Monster& prey() {
		std::vector<const Monster*> best;
		std::string name;
		for (const Zone& zone : data.zones) {
			std::vector<const Monster*> here;
			for (const Monster& monster : data.monsters)
				if (monster.zone == zone.id && !monster.boss && monster.level >= me.level() - 3 && monster.level <= me.level() + 2) here.push_back(&monster);
			if (here.size() <= best.size()) continue;
			best = here;
			name = zone.name;
		}
		return *best[static_cast<size_t>(me.state.stat("kills")) % best.size()];
	}

	void kill(const Monster& monster) {
		if (!monster.zone.empty()) {
			today().zone = data.zones[monster.zone].name;
			if (seen.insert(monster.zone).second) today().news.push_back(today().zone);
		}
		int64_t left = Balance::mob_hp(monster);
		// How often the player is hit: about halfway between the two robots of build/arena, of which one stands still and
		// the other dodges. A monster that shoots lands one blow, any other one in every second fight, a boss one every
		// four seconds.
		const bool wounds = monster.boss || MobAi::min_range(monster) > 0 || me.state.stat("kills") % 2;
		double seconds = 0, next_wound = wounds ? 1.5 : 1e9;
		while (left > 0) {
			const int64_t stroke = me.attack_power();
			const bool crit = Crit::roll(int64_t(clock * 10) + left, me.state.save_seed, Crit::chance(me.weapon_shape()));
			left -= crit ? Crit::apply(stroke, me.weapon_shape()) : stroke;
			me.wear_weapon();
			seconds += me.attack_interval();
			while (seconds > next_wound) {
				next_wound += monster.boss ? 4 : 1e9;
				me.take_damage(Combat::monster_damage(monster, me.level(), 0, me.defense_power()));
				recover(today());
			}
		}
		spend(seconds + WALK);
		today().kills++;
		me.kill_monster(monster.id);
		today();
	}

	// Eats when half of the hit points are gone, and drinks a potion when three quarters are.
	void recover(Day& day) {
		if (me.hp <= 0) {
			day.falls++;
			me.revive();
			spend(VISIT);
			buy_potions();
		}
		if (me.hp * 2 < me.hp_max && !me.eat_food()) me.use_potion();
		if (me.hp * 4 < me.hp_max && !me.use_potion()) {  // no potions left: goes back to the village to buy some
			spend(VISIT);
			buy_potions();
			me.use_potion();
		}
	}
};
