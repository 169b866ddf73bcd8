#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/character/buffs.h"
#include "rules/life/pet.h"
#include "rules/social/guild.h"

TEST(Player, starts_whole_and_unnamed) {
	SmallGame game;
	const Player& player = game.player;
	EXPECT_EQ(player.hp, 60);
	EXPECT_EQ(player.hp_max, 60);
	EXPECT_GE(player.state.save_seed, 1);
	EXPECT_EQ(player.skills.size(), 2u);
	EXPECT_EQ(player.state.stat("skills_owned"), 2);
}

TEST(Player, starts_anew_without_the_old_guild) {
	SmallGame game;
	game.guild.create("토끼단", "철수");
	game.guild.add_exp(Guild::EXP_PER_LEVEL);
	game.player.reset_all();
	EXPECT_FALSE(game.guild.has_guild());
	EXPECT_EQ(game.player.hp_max, 60);
}

TEST(Player, dies_once) {
	SmallGame game;
	std::string heard;
	game.player.hp_changed.connect([&](int64_t hp, int64_t) { heard += std::to_string(hp) + " "; });
	game.player.died.connect([&] { heard += "died "; });
	EXPECT_EQ(game.player.take_damage(-5), 0);
	EXPECT_EQ(game.player.take_damage(50), 50);
	EXPECT_EQ(game.player.take_damage(INT64_MAX), 10);
	EXPECT_EQ(game.player.take_damage(5), 0);
	EXPECT_EQ(heard, "60 10 0 died ");
	EXPECT_EQ(game.player.state.stat("damage_taken"), 60);

	game.player.state.exp = 3;
	EXPECT_EQ(game.player.revive(), 3);  // a tenth of 47 would be 4
	EXPECT_EQ(game.player.hp, 60);
}

TEST(Player, levels_heal_before_others_hear_of_them) {
	SmallGame game;
	std::string heard;
	game.player.leveled_up.connect([&](int from, int to) { heard += std::to_string(from) + "-" + std::to_string(to) + " hp " + std::to_string(game.player.hp) + " "; });
	game.player.skills_learned.connect([&](const std::vector<LearnedSkill>& skills) { heard += skills[0].id; });
	game.player.take_damage(50);
	EXPECT_EQ(game.player.gain_exp(0).levels, 0);
	EXPECT_EQ(game.player.gain_exp(1000).levels, 4);
	EXPECT_EQ(heard, "1-5 hp 116 spin");
	EXPECT_EQ(game.player.state.exp, 107);
}

TEST(Player, each_copy_keeps_its_enhancement) {
	SmallGame game;
	Player& player = game.player;
	player.add_item("sword", 3);
	player.state.plus_bag = {{"sword", 2}, {"sword", 5}};
	EXPECT_TRUE(player.equip_item("sword"));
	EXPECT_EQ(player.plus_in_slot(GearSlot::Hand), 5);
	EXPECT_EQ(player.gear_atk(), 13);
	player.equip_item("sword");  // puts on the best sword from the bag, which has +2; the one with +5 goes back into the bag
	EXPECT_EQ(player.plus_in_slot(GearSlot::Hand), 2);
	EXPECT_EQ(player.count_of("sword"), 2);
	EXPECT_TRUE(player.unequip_slot(GearSlot::Hand));
	EXPECT_EQ(player.state.plus_bag.size(), 2u);
	EXPECT_EQ(player.plus_of("sword"), 5);
}

TEST(Player, takes_ids_straight_from_the_bag) {
	SmallGame game;
	Player& player = game.player;
	for (const char* item : {"potion_a", "sword", "tail"}) player.add_item(item);
	player.state.plus_bag = {{"sword", 3}};
	player.take_damage(20);
	EXPECT_EQ(player.use_item(player.inventory.begin()->first).item, "potion_a");
	EXPECT_TRUE(player.equip_item(player.inventory.begin()->first));
	EXPECT_EQ(player.plus_in_slot(GearSlot::Hand), 3);
}

TEST(Player, refuses_gear_with_a_sentence) {
	SmallGame game;
	Player& player = game.player;
	player.add_item("greatsword");
	struct { const char* item; const char* reason; } cases[] = {
		{"nothing", "그런 물건이 없네."}, {"tail", "이건 입는 물건이 아니야."}, {"greatsword", "레벨 30부터 쓸 수 있어."}, {"sword", "가방에 없네."}};
	for (const auto& c : cases) EXPECT_EQ(player.equip_item(c.item).reason, c.reason);
	EXPECT_EQ(player.unequip_slot(GearSlot::Head).reason, "그 칸은 비어 있어.");
	EXPECT_EQ(player.unequip_slot(slot_of_key("wing")).reason, "그런 칸은 없어.");
	game.creative.set_enabled(true);
	EXPECT_TRUE(player.equip_item("greatsword"));
}

TEST(Player, gear_wears_and_breaks) {
	SmallGame game;
	Player& player = game.player;
	std::string heard;
	player.gear_broke.connect([&](GearSlot slot, const std::string& item) { heard += std::string(slot_key(slot)) + " " + item + " "; });
	player.equipment_changed.connect([&] { heard += "changed "; });
	for (const char* item : {"sword", "lid", "ring"}) {
		player.add_item(item);
		player.equip_item(item);
	}
	heard.clear();
	for (int swing = 0; swing < 8 * 3 + 16; ++swing) player.wear_weapon();  // after three points of wear the sword breaks
	EXPECT_EQ(heard, "changed changed hand sword changed ");
	EXPECT_EQ(player.gear_atk(), 0);
	EXPECT_EQ(player.dur_in_slot(GearSlot::Hand)->left, 0);

	for (int hit = 0; hit < 6; ++hit) player.take_damage(1);
	EXPECT_EQ(player.dur_in_slot(GearSlot::Offhand)->left, player.dur_in_slot(GearSlot::Offhand)->max - 1);
	EXPECT_FALSE(player.dur_in_slot(GearSlot::Accessory));
	player.state.name = "Q4";  // now the owner plays, whose gear counts even when it is broken
	EXPECT_EQ(player.gear_atk(), 69);
	EXPECT_EQ(player.attack_interval(), 0.05);
}

TEST(Player, owner_name_is_compared_in_three_ways) {
	SmallGame game;
	struct { const char* name; bool unlimited, plus, swing; } cases[] = {{"Q4", true, true, true}, {" Q4 ", true, true, false}, {"q4", true, false, false}, {"", false, false, false}};
	for (const auto& c : cases) {
		game.player.state.name = c.name;
		EXPECT_EQ(game.player.level_cap() > 100, c.unlimited) << c.name;
		EXPECT_EQ(game.player.gear_plus() == 99, c.plus) << c.name;
		EXPECT_EQ(game.player.attack_interval() == 0.05, c.swing) << c.name;
	}
	EXPECT_FALSE(Creative(Config{}).is_owner(""));
	EXPECT_FALSE(Leveling::is_unlimited("", ""));
}

TEST(Player, uses_each_kind_of_item) {
	struct { const char* item; int64_t hp; const char* answer; ItemUse::Kind kind; int64_t left; } cases[] = {
		{"nothing", 60, "그런 물건이 없네.", ItemUse::None, 0},
		{"potion_a", 60, "이미 멀쩡한데?", ItemUse::None, 1},
		{"potion_a", 0, "쓰러진 채로는 아무것도 못 쓴다.", ItemUse::None, 1},
		{"potion_a", 50, "", ItemUse::Heal, 0},
		{"potion_speed", 60, "", ItemUse::Heal, 0},
		{"bread", 60, "", ItemUse::Heal, 0},
		{"carp", 20, "", ItemUse::Heal, 0},
		{"herb", 20, "아픈 데가 없는데? 아껴 두자.", ItemUse::None, 1},
		{"ink", 20, "스킬이 이미 다 준비됐어.", ItemUse::None, 1},
		{"scroll", 20, "", ItemUse::Effect, 0},
		{"egg_bunny", 20, "", ItemUse::Pet, 0},
		{"horse_whistle", 20, "", ItemUse::Mount, 1},
		{"sword", 0, "", ItemUse::Equip, 0},
		{"seed", 20, "씨앗은 먹는 게 아니야. 밭에 심자 — 내 땅의 빈 자리에 서서 심는다.", ItemUse::None, 1},
		{"hoe", 20, "괭이는 지금 쓸 수 없어.", ItemUse::None, 1},
		{"tail", 20, "꼬리는 만들기 재료야. 대장간·연금술사에서 쓴다.", ItemUse::None, 1},
	};
	for (const auto& c : cases) {
		SmallGame game;
		if (std::string_view(c.item) != "nothing") game.player.add_item(c.item);
		game.player.hp = c.hp;
		const ItemUse use = game.player.use_item(c.item);
		EXPECT_EQ(use.reason, c.answer) << c.item;
		EXPECT_EQ(use.kind, c.kind) << c.item;
		EXPECT_EQ(game.player.count_of(c.item), c.left) << c.item;
	}
}

TEST(Player, raw_fish_hurts_and_a_herb_cures) {
	SmallGame game;
	Player& player = game.player;
	player.add_item("carp");
	player.add_item("herb");
	player.hp = 10;
	const ItemUse use = player.use_item("carp");
	EXPECT_EQ(use.healed, 30);
	EXPECT_TRUE(use.raw_fish);
	player.hp = 3;
	for (int i = 0; i < 30; ++i) game.tick(0.1);
	EXPECT_EQ(player.hp, 2);  // 2 % of 60
	player.hp = 1;
	for (int i = 0; i < 31; ++i) game.tick(0.1);
	EXPECT_EQ(player.hp, 1);
	EXPECT_EQ(player.use_potion().healed, 30);
	EXPECT_FALSE(game.buffs.has_bad());
	player.add_item("dew", 2);
	player.hp = player.hp_max;
	EXPECT_EQ(player.use_potion().reason, "이미 멀쩡한데?");
	game.buffs.add("upset");
	EXPECT_EQ(player.use_potion().kind, ItemUse::Cure) << "who is ill needs it, whatever the hit points";
	player.hp = 1;
	EXPECT_EQ(player.drink_potion().healed, 50) << "a strong medicine also heals who isn't ill";
}

TEST(Player, picks_the_food_that_fits) {
	SmallGame game;
	for (const char* item : {"bread", "stew", "potion_b", "potion_a", "scroll"}) game.player.add_item(item);
	struct { int64_t missing; const char* food; } cases[] = {{10, "bread"}, {20, "bread"}, {21, "stew"}, {900, "stew"}};
	for (const auto& c : cases) EXPECT_EQ(game.player.best_food(c.missing), c.food) << c.missing;
	EXPECT_EQ(game.player.best_potion_id(), "potion_a");
	game.player.hp = 50;
	EXPECT_EQ(game.player.eat_food("potion_b").item, "potion_b");
	EXPECT_EQ(game.player.eat_food("tail").item, "bread");
	EXPECT_EQ(game.player.drink_potion("bread").reason, "이미 멀쩡한데?");
}

TEST(Player, skills_cool_down_and_ink_helps) {
	SmallGame game;
	Player& player = game.player;
	const SkillUse use = player.use_skill();
	EXPECT_TRUE(use.ok);
	EXPECT_EQ(use.damage, 22);  // attack 9 with bare fists, power 100
	EXPECT_EQ(use.cooldown, 2);
	EXPECT_EQ(player.use_skill().reason, "[찌르기] 아직 2.0초 쉬는 중");
	game.tick(0.5);
	EXPECT_DOUBLE_EQ(player.current_skill_ready(), 0.25);
	player.add_item("ink");
	EXPECT_TRUE(player.use_item("ink"));
	EXPECT_TRUE(player.use_skill());
	game.tick(2.5);
	player.cycle_skill();
	EXPECT_EQ(player.use_skill().cooldown, 10);  // 10 s: a shout needs a cooldown that is longer than its blessing, or the blessing would never end
	EXPECT_EQ(player.state.stat("buffs_cast"), 1);
	EXPECT_EQ(player.state.stat("debuffs_cast"), 0);
	EXPECT_EQ(player.cycle_skill()->id, "poke");
}

TEST(Player, fuses_skills) {
	SmallGame game;
	Player& player = game.player;
	player.gain_exp(100);
	ASSERT_EQ(player.skills.size(), 3u);
	EXPECT_EQ(player.fuse_skills({0, 0}).reason, "같은 스킬을 두 번 넣을 수 없습니다.");
	EXPECT_EQ(player.fuse_skills({0, 9}).reason, "융합에는 스킬이 최소 2개 필요합니다.");
	const SkillFused fused = player.fuse_skills({0, 2});
	EXPECT_EQ(fused.skill.name, "그냥 베기");
	EXPECT_EQ(fused.skill.power, 252);
	EXPECT_EQ(player.skills.size(), 2u);
	EXPECT_EQ(player.current_skill()->id, fused.skill.id);
	game.creative.set_enabled(true);
	for (int i = 0; i < 99; ++i) player.use_skill();
	const SkillUse last = player.use_skill();
	EXPECT_TRUE(last.evolved);
	EXPECT_EQ(last.skill.name, "진 베기");
	EXPECT_EQ(last.skill.power, 630);
}

TEST(Player, a_kill_pays_in_order) {
	SmallGame game;
	Player& player = game.player;
	EXPECT_FALSE(player.kill_monster("ghost").ok);
	std::string heard;
	player.loot_dropped.connect([&](const Counts& items, int64_t gold) { heard += std::to_string(items.get("upgrade_stone")) + ":" + std::to_string(gold) + " "; });
	EXPECT_EQ(player.kill_monster("grass_rabbit").exp, 18);
	EXPECT_EQ(player.kill_monster("grass_rabbit", 0.001, true).exp, 1);  // 18 × 0.05
	EXPECT_EQ(player.kill_monster("king", 20).drop.gold, 0);             // none was rolled
	EXPECT_EQ(heard, "0:14 1:1 0:0 ");                                   // 3 × 4.5; 14 × 0.05 is nothing, raised to 1
	EXPECT_EQ(player.state.kill_counts.get("grass_rabbit"), 2);
	EXPECT_EQ(player.state.stat("boss_kills"), 1);
	EXPECT_EQ(player.wallet.gold, 15);
}

TEST(Player, bonuses_round_after_each_factor) {
	SmallGame game;
	Player& player = game.player;
	player.state.growth = 1.2;
	game.guild.from_save({"토끼단", "나", {"나"}, 6});
	game.pets.hatch(player.state, "batty");
	const int64_t exp = player.kill_monster("grass_rabbit").exp;
	EXPECT_EQ(exp, 24);  // each factor is followed by rounding: 18 → 21.6 → 22 → 24.2 → 24 → 24.3 → 24
	player.refresh_hp();
	EXPECT_EQ(player.hp_max, 97);  // 60 × 1.2 + 25
}

TEST(Player, takes_and_hands_in_quests) {
	SmallGame game;
	Player& player = game.player;
	int told = 0;
	player.quest_progressed.connect([&](const ActiveQuest&) { ++told; });
	EXPECT_EQ(player.take_quest().id, "tails");
	EXPECT_EQ(player.turn_in_quest().reason, "아직 다 못했잖나.");
	while (player.count_of("tail") < 5) player.kill_monster("grass_rabbit");
	EXPECT_EQ(told, 1);
	const int64_t before = player.wallet.gold;
	EXPECT_TRUE(player.turn_in_quest());
	EXPECT_EQ(player.wallet.gold, before + 7);
	EXPECT_EQ(player.count_of("bread"), 2);
	EXPECT_TRUE(player.active_quest.empty());
	EXPECT_TRUE(player.state.flags.is("helped"));
	EXPECT_EQ(player.state.stat("quests_done"), 1);

	EXPECT_EQ(player.take_quest().id, "first_job");
	player.bump("kills", 3);
	EXPECT_EQ(player.advance_job("king").reason, "그런 직업은 없네.");
	const JobChange change = player.advance_job("thief");
	EXPECT_EQ(change.new_skills.size(), 1u);
	EXPECT_EQ(player.active_quest.progress, 1);
	EXPECT_TRUE(player.turn_in_quest());
	EXPECT_EQ(player.take_quest("tanner").id, "chief_daily_collect_1");
	EXPECT_EQ(player.active_quest.title, "부탁 #1");
	EXPECT_EQ(player.active_quest.count, 9);
}

TEST(Player, follows_the_workshop_with_a_quest_already_taken) {
	SmallGame game;
	Player& player = game.player;
	player.take_quest();
	player.add_item("tail", 2);
	Json easier = game.data.get_entry(Kind::Quests, "tails");
	easier.set("count", 2);
	game.data.set_entry(Kind::Quests, "tails", std::move(easier));
	player.renew_quest();
	EXPECT_TRUE(player.turn_in_quest());
}

TEST(Player, finds_hidden_jobs) {
	SmallGame game;
	Player& player = game.player;
	std::string found;
	player.job_unlocked.connect([&](const Job* job) { found += job->id; });
	EXPECT_EQ(player.job_options().size(), 1u);
	EXPECT_EQ(player.job_options(true)[0].name, "???");
	EXPECT_EQ(player.advance_job("monk").reason, "아직 이 길은 모른다. 달");
	player.state.flags.set("met_priest");
	EXPECT_EQ(player.job_options().size(), 2u);
	player.state.flags.erase("met_priest");
	EXPECT_TRUE(player.advance_job("monk"));
	EXPECT_EQ(found, "monk");
}

TEST(Player, tells_how_far_the_job_goal_is) {
	SmallGame game;
	Player& player = game.player;
	player.set_job_goal("thief");
	EXPECT_EQ(player.job_goal_line(PlayedBy::Keys), "[전직 목표] 도둑 — 아직 1레벨 더 (Lv.2부터)");
	player.state.level = 2;
	EXPECT_EQ(player.job_goal_line(PlayedBy::Keys), "[전직 목표] 도둑 0/3 — 사냥터에서 몬스터를 잡으면 1씩 올라요.");
	player.bump("kills", 3);
	EXPECT_EQ(player.job_goal_line(PlayedBy::Keys), "[전직 목표] 도둑 — 다 됐어요! 전직소로 가세요");
	player.clear_job_goal();
	EXPECT_EQ(player.job_goal_line(PlayedBy::Keys), "");
}

TEST(Player, reads_the_buttons_of_their_own_hand_but_names_as_they_are) {
	SmallGame game;
	Job       job       = game.data.jobs["thief"];
	job.name            = "JACK을 이긴 P를";
	job.condition->type = "duel_wins";
	game.data.jobs.replace({job});
	game.player.state.level = 2;
	game.player.set_job_goal("thief");
	struct { PlayedBy by; const char* key; } cases[] = {
		{PlayedBy::Keys, "P를"}, {PlayedBy::Fingers, "[더보기]▸[결투]를"}, {PlayedBy::Pad, "L3 + 십자키\u00a0←을"}};
	for (auto& c : cases) EXPECT_EQ(game.player.job_goal_line(c.by), fill("[전직 목표] JACK을 이긴 P를 0/3 — 마을 사람 곁에서 %s 눌러 결투를 걸고, 이기면 올라요.", c.key));
}
