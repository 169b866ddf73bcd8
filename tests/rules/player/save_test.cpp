#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/player/save_game.h"
#include "rules/social/guild.h"

namespace {

const char* LEAST = R"({"version": 2, "state": {"name": "나", "level": 3}})";

Json saved(SmallGame& game) { return game.player.to_save(); }

}  // namespace

TEST(Save, comes_back_without_a_difference) {
	SmallGame game;
	Player& player = game.player;
	player.state.name = "토끼";
	for (int i = 0; i < 40; ++i) player.kill_monster("grass_rabbit", 3, i % 9 == 0);
	player.add_item("sword", 2);
	player.state.plus_bag.push_back({"sword", 3, 1});
	player.equip_item("sword");
	player.take_quest();
	player.state.lands["1:2"].blocks["0,0,0"] = "plank";
	player.state.lands["1:2"].crops["3,4"] = {"seed", 1700000000, 1.5};
	player.state.death_pos = {1.5, -2};
	player.state.flags.set("tower_floor", 3);
	player.cycle_skill();
	player.take_damage(7);
	const Json before = saved(game);
	ASSERT_TRUE(player.from_save(*Json::parse(before.tabbed())));
	EXPECT_EQ(saved(game).tabbed(), before.tabbed());
}

TEST(Save, the_guild_lends_its_hit_points_at_once) {
	SmallGame game;
	game.player.state.guild = {"토끼단", "나", {"나"}, 6};
	game.guild.from_save(game.player.state.guild);
	game.player.refresh_hp(true);
	const Json record = saved(game);
	game.guild.reset();
	ASSERT_TRUE(game.player.from_save(record));
	EXPECT_EQ(game.player.hp, 85);
}

TEST(Save, keeps_what_it_does_not_know) {
	SmallGame game;
	const Json record = *Json::parse(R"({"version": 2, "later": [1], "state": {"name": "나", "level": 1, "moon": {"a": 2}, "run": {"dungeon": "x"},
		"pets": {"owned": {"bunny": {"level": 2, "exp": 0, "hat": "red"}}, "active": "bunny"}}, "wallet": {"gold": 5, "gems": 3}})");
	ASSERT_TRUE(game.player.from_save(record));
	const Json again = saved(game);
	EXPECT_EQ(again["later"].text(), "[1]");
	EXPECT_EQ(again["state"]["moon"].text(), "{\"a\":2}");
	EXPECT_EQ(again["state"]["pets"]["owned"]["bunny"]["hat"].str(), "red");
	EXPECT_EQ(again["wallet"]["gems"].whole(), 3);
	EXPECT_FALSE(again["state"].has("run"));
}

TEST(Save, mends_what_is_out_of_range) {
	struct { const char* change; std::function<bool(const Player&)> expect; } cases[] = {
		{R"("hp": 0)", [](const Player& p) { return p.hp == 1; }},
		{R"("wallet": {"gold": -50})", [](const Player& p) { return p.wallet.gold == 0; }},
		{R"("wallet": 5)", [](const Player& p) { return p.wallet.gold == 0; }},
		{R"("equipment": {"hand": "club", "wing": "x"})", [](const Player& p) { return p.equipment[GearSlot::Hand] == "club" && p.equipment[GearSlot::Head].empty(); }},
		{R"("selected_skill": 9)", [](const Player& p) { return p.selected_skill == static_cast<int>(p.skills.size()) - 1; }},
		{R"("inventory": ["club"])", [](const Player& p) { return p.inventory.empty(); }},
		{R"("inventory": {"club": "2", "bread": -1, "stew": 1e300, "ring": null})", [](const Player& p) { return p.count_of("club") == 2 && p.inventory.size() == 2; }},
		{R"("skills": [{"id": "poke", "power": 7}, {"id": "fused_1", "power": 7, "fused": true}, 5])", [](const Player& p) { return p.skills[0].power == 100 && p.skills[1].power == 7; }},
		{R"("state": {"name": "나", "level": -2e9})", [](const Player& p) { return p.level() == 1 && p.hp == 60; }},
		{R"("state": {"name": "나", "level": 1e300, "growth": 1e300})", [](const Player& p) { return p.level() == 999999 && p.hp_max > 0; }},
		{R"("state": {"name": "나", "level": 1, "stats": null, "plus_bag": 3, "save_seed": -5})", [](const Player& p) { return p.state.save_seed >= 1 && p.state.stats.size() == 1; }},
		{R"("state": {"name": "나", "level": 1, "plus": {"club": 5}}, "inventory": {"club": 1})", [](const Player& p) { return p.plus_of("club") == 5 && p.state.plus.empty(); }},
	};
	SmallGame game;
	for (const auto& c : cases) {
		const std::string text = R"({"version": 2, "state": {"name": "나", "level": 3}, )" + std::string(c.change) + "}";
		ASSERT_TRUE(game.player.from_save(*Json::parse(text))) << text;
		EXPECT_TRUE(c.expect(game.player)) << text;
		game.player.kill_monster("grass_rabbit");
	}
}

TEST(Save, nonsense_changes_nothing) {
	SmallGame game;
	const std::string before = saved(game).text();
	for (const char* text : {"{}", "[]", R"({"version": 3, "state": {"name": "", "level": 1}})", R"({"version": 2, "state": {"name": ""}})", R"({"version": 2, "state": 5})"})
		EXPECT_FALSE(game.player.from_save(*Json::parse(text))) << text;
	EXPECT_EQ(saved(game).text(), before);
}

TEST(SaveGame, lists_slots_by_their_exact_names) {
	TempFolder user;
	user.put("saves/slot2.json", LEAST);
	user.put("saves/slot10.json", R"({"version": 3, "state": {"name": "미래", "level": 9}})");
	user.put("saves/slot1.json", R"({"version": 2, "state": {"name": "반)");
	for (const char* name : {"slot01.json", "slot+3.json", "slot.json", "slot4.json.tmp", "slot-5.json", "slot6.json.damaged"}) user.put(std::string("saves/") + name, LEAST);
	SaveGame saves(user.folders());
	std::string list;
	for (const SlotStatus& row : saves.list_slots()) list += row.id + ":" + row.name + ":" + std::to_string(row.status) + " ";
	EXPECT_EQ(list, "1:읽을 수 없는 저장:1 2:나:0 10:미래:2 ");
	EXPECT_EQ(saves.next_slot_id(), "3");
	EXPECT_EQ(saves.playable_slots().size(), 1u);
	saves.current_slot = "2";
	EXPECT_TRUE(saves.delete_slot("2"));
	EXPECT_FALSE(saves.delete_slot("2"));
	EXPECT_EQ(saves.current_slot, "");
}

TEST(SaveGame, moves_the_old_file_once) {
	TempFolder user;
	user.put("save.json", R"({"state": {"name": "옛날", "level": 4}})");
	{
		SaveGame saves(user.folders());
		EXPECT_EQ(saves.slot_status("1").name, "옛날");
		EXPECT_FALSE(SafeFile::exists(user.in("save.json")));
	}
	user.put("save.json", "broken");
	SaveGame saves(user.folders());
	EXPECT_EQ(saves.list_slots()[0].id, "old");
	EXPECT_EQ(saves.list_slots().size(), 2u);
}

TEST(SaveGame, never_stores_what_it_could_not_read) {
	TempFolder user;
	user.put("saves/slot1.json", LEAST);
	SaveGame saves(user.folders());
	EXPECT_FALSE(saves.save_to(saves.slot_path("1"), Json::map()));
	EXPECT_FALSE(saves.save_to("", *Json::parse(LEAST)));
	EXPECT_FALSE(saves.save_to(user.in("nowhere/slot1.json"), *Json::parse(LEAST)));
	EXPECT_EQ(*SafeFile::load(saves.slot_path("1")), LEAST);
	EXPECT_EQ(SafeFile::names_in(user.in("saves")).size(), 1u);
}

TEST(SaveGame, a_file_cut_anywhere_is_told_and_stays) {
	SmallGame game;
	const std::string whole = saved(game).tabbed();
	for (size_t end = 0; end < whole.size(); end += 7) {
		game.put("saves/slot1.json", whole.substr(0, end));
		ASSERT_EQ(game.saves.slot_status("1").status, SlotStatus::Broken) << end;
		ASSERT_FALSE(game.saves.load(game.player, "1")) << end;
		ASSERT_EQ(game.saves.next_slot_id(), "2") << end;  // the damaged save keeps its slot
	}
}

TEST(SaveGame, a_slot_is_taken_while_its_first_save_is_under_way) {
	SmallGame game;
	game.saves.save(game.player.to_save());
	EXPECT_EQ(game.saves.next_slot_id(), "2");
}

TEST(SaveGame, asks_only_when_another_window_did_more_than_wait) {
	SmallGame game;
	game.player.state.name = "나";
	game.saves.save(game.player.to_save());
	ASSERT_EQ(game.saves.settle(), SaveGame::Saved);
	Hardware machine;
	Game other(game.SmallContent::folders(), machine);
	ASSERT_TRUE(other.saves.load(other.player, "1"));

	other.player.state.clock += 500;
	other.saves.save(other.player.to_save());
	EXPECT_EQ(other.saves.settle(), SaveGame::Saved);
	game.player.wallet.gold = 7;
	game.saves.save(game.player.to_save());
	EXPECT_EQ(game.saves.settle(), SaveGame::Saved);

	other.player.state.clock += 500;
	other.saves.save(other.player.to_save());
	EXPECT_EQ(other.saves.settle(), SaveGame::Elsewhere);
	EXPECT_FALSE(other.saves.played_on());
	other.player.wallet.gold = 9;
	other.saves.save(other.player.to_save());
	EXPECT_EQ(other.saves.settle(), SaveGame::Elsewhere);
	EXPECT_TRUE(other.saves.played_on());
}

TEST(SaveGame, sets_a_damaged_file_aside_before_saving_over_it) {
	SmallGame game;
	const std::string damaged = R"({"version": 2, "state": {"name": "나", "level": 3}, "inventory": [["club", 2]]})";
	game.put("saves/slot3.json", damaged);
	ASSERT_TRUE(game.saves.load(game.player, "3"));
	game.saves.save(game.player.to_save());
	EXPECT_EQ(game.saves.settle(), SaveGame::Saved);
	EXPECT_TRUE(game.saves.load(game.player, "3"));
	EXPECT_EQ(*SafeFile::load(game.in("saves/slot3.json.damaged")), damaged);
	EXPECT_TRUE(game.saves.save_to(game.saves.slot_path("3"), game.player.to_save()));
	EXPECT_EQ(SafeFile::names_in(game.in("saves")).size(), 2u);

	game.put("saves/slot3.json", damaged);
	ASSERT_TRUE(game.saves.load(game.player, "3"));
	ASSERT_TRUE(SafeFile::remove(game.in("saves/slot3.json")));  // another window has deleted the file, so there is nothing to copy before writing
	EXPECT_TRUE(game.saves.save_to(game.saves.slot_path("3"), game.player.to_save()));
}
