// A whole life without a window: 10,000 steps of killing, trading, making and learning with the real content, the same
// ones every time. After each the character must make sense, and now and then it is saved and read again.
#include <gtest/gtest.h>
#include "../../temp_folder.h"
#include "core/random.h"
#include "rules/content/balance.h"
#include "rules/game.h"
#include "rules/gear/upgrade.h"
#include "rules/life/crafting.h"
#include "rules/life/shop.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"

namespace {

struct Life : TempFolder {
	Hardware machine;
	Game     game{{PACKAGE_DIR, path}, machine};
	Player&  player = game.player;
	Random   random{20261018};
	Counts   done;

	Life() {
		player.reset_all();
		player.state.save_seed = 12345;
		player.state.name = "토끼";
		player.add_item("wooden_club");
		player.equip_item("wooden_club");
	}

	template <class T>
	const T* any(const std::vector<const T*>& all) {
		return all.empty() ? nullptr : all[static_cast<size_t>(random.whole(0, static_cast<int64_t>(all.size()) - 1))];
	}
	std::vector<const Item*> carried() {
		std::vector<const Item*> all;
		for (const auto& [id, count] : player.inventory)
			if (const Item* item = game.data.items.find(id)) all.push_back(item);
		return all;
	}
	bool better(const Item& item) {
		const GearSlot slot = Equipment::slot_of(item);
		if (slot == GearSlot::None) return false;
		const Item& worn = game.data.items[player.equipment[slot]];
		return item.req_level <= player.level() && item.atk + item.def > worn.atk + worn.def;
	}

	bool wanted(const Monster& monster) {
		const std::string& target = player.active_quest.target;
		return monster.id == target || std::any_of(monster.drops.begin(), monster.drops.end(), [&](const Drop& drop) { return drop.item == target; });
	}

	void hunt() {
		std::vector<const Monster*> near, for_quest;
		for (const Monster& monster : game.data.monsters) {
			if (monster.level <= player.level() + 3 && monster.level >= player.level() - 8) near.push_back(&monster);
			if (wanted(monster)) for_quest.push_back(&monster);
		}
		// When no monster drops what a quest wants, it counts as gathered, fished or grown on the way.
		if (for_quest.empty() && player.active_quest.type == "collect") player.add_item(player.active_quest.target);
		const Monster* monster = any(for_quest.empty() || random.real() < 0.3 ? near : for_quest);
		if (!monster) return;
		player.wear_weapon();
		player.take_damage(random.whole(0, player.hp_max / 4));
		if (player.hp == 0) {
			player.revive();
			++done["deaths"];
		}
		const bool rare = random.real() < 0.02;
		done["kills"] += player.kill_monster(monster->id, 1.2, rare).ok;
	}
	void dress() {
		for (const Item* item : carried())
			if (better(*item)) done["dressed"] += player.equip_item(item->id).ok;
	}
	void use() {
		if (const Item* item = any(carried()); item && Equipment::slot_of(*item) == GearSlot::None) done["used"] += player.use_item(item->id).ok;
		done["eaten"] += player.eat_food().ok;
	}
	void trade() {
		if (const Item* item = any(carried()); item && !better(*item) && item->id != player.active_quest.target) {
			const int64_t before = player.wallet.gold;
			done["sold"] += Shop::sell(player, *item).ok;
			EXPECT_GE(player.wallet.gold, before);
		}
		const Item* item = any(Shop::stock(game.data.items));
		if (item && item->price * 3 <= player.wallet.gold) done["bought"] += Shop::buy(player, *item).ok;
	}
	void make() {
		for (const Recipe& recipe : game.data.recipes)
			if (Crafting::craft(player, recipe).ok) {
				++done["made"];
				break;
			}
	}
	void smith() {
		const double roll = random.real(), break_roll = random.real();
		const Item& weapon = game.data.items[player.equipment[GearSlot::Hand]];
		done["upgraded"] += Upgrade::attempt(player, weapon, roll, break_roll).to > 0;
		done["repaired"] += Upgrade::repair_all(player, game.data.items).ok;
	}
	void learn() {
		player.cycle_skill();
		done["skills"] += player.use_skill().ok;
		game.tick(random.real(0, 20));
		if (random.real() < 0.05) {
			const int first = static_cast<int>(random.whole(0, 30)), second = static_cast<int>(random.whole(0, 30));
			done["fused"] += player.fuse_skills({first, second}).ok;
		}
		for (const JobOption& job : player.job_options())
			if (job.available) {
				done["jobs"] += player.advance_job(job.id).ok;
				break;
			}
	}
	void quest() {
		constexpr const char* GIVERS[] = {"village_chief", "blacksmith", "alchemist", "potion_seller", "tanner", "realtor"};
		if (player.active_quest.empty()) player.take_quest(GIVERS[random.whole(0, 5)]);
		else done["quests"] += player.turn_in_quest().ok;
	}

	void step() {
		struct Habit { int64_t share; void (Life::*act)(); };
		constexpr Habit HABITS[] = {{60, &Life::hunt}, {5, &Life::dress}, {8, &Life::use}, {6, &Life::trade}, {5, &Life::make}, {3, &Life::smith}, {6, &Life::learn}, {7, &Life::quest}};
		int64_t pick = random.whole(0, 99);
		for (const Habit& habit : HABITS)
			if ((pick -= habit.share) < 0) return (this->*habit.act)();
	}

	void expect_sense(int at) {
		ASSERT_GE(player.wallet.gold, 0) << at;
		ASSERT_TRUE(player.hp >= 0 && player.hp <= player.hp_max) << at;
		for (const auto& [id, count] : player.inventory) ASSERT_TRUE(count >= 1 && game.data.items.has(id)) << at << " " << id;
		for (const GearSlot slot : ALL_SLOTS) ASSERT_TRUE(player.equipment[slot].empty() || game.data.items.has(player.equipment[slot])) << at;
		Counts entries;
		for (const GearCopy& copy : player.state.plus_bag) ASSERT_LE(++entries[copy.id], player.count_of(copy.id)) << at << " " << copy.id;
	}

	// The character without what loading changes on purpose: it teaches skills again that were used up by fusing.
	Json record() {
		Json all = player.to_save();
		all.erase("skills");
		all.erase("selected_skill");
		all.at("state").at("stats").erase("skills_owned");
		return all;
	}
	void save_and_load() {
		game.saves.save(player.to_save());
		ASSERT_EQ(game.saves.settle(), SaveGame::Saved);
		const Json before = record();
		ASSERT_TRUE(game.saves.load(player, "1"));
		ASSERT_EQ(record().tabbed(), before.tabbed());
		++done["reloads"];
	}
};

}  // namespace

TEST(Player, lives_a_long_life) {
	Life life;
	for (int at = 0; at < 10000 && !testing::Test::HasFatalFailure(); ++at) {
		life.step();
		life.expect_sense(at);
		if (life.random.real() < 0.005) life.save_and_load();
	}
	// Each of these deeds must have happened, or this test would test less than it says.
	for (const char* deed : {"kills", "deaths", "dressed", "used", "eaten", "sold", "bought", "made", "upgraded", "repaired", "skills", "fused", "jobs", "quests", "reloads"})
		EXPECT_GT(life.done.get(deed), 0) << deed;
	EXPECT_GT(life.player.level(), 20);
	if (HasFailure() || std::getenv("TELL")) {
		for (const auto& [deed, times] : life.done) std::printf("%s %d  ", deed.c_str(), static_cast<int>(times));
		std::printf("\nlevel %d, %s, %ld gold, at %s\n", life.player.level(), life.player.state.job.c_str(), static_cast<long>(life.player.wallet.gold), life.player.active_quest.id.c_str());
	}
}
