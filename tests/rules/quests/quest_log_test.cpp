#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/quests/quest_log.h"

TEST(QuestLog, errands_go_on_for_ever) {
	SmallGame game;
	CharacterState state;
	state.completed_quests = {"tails", "first_job"};
	struct { int64_t done; const char* id; const char* type; const char* target; int64_t count; } cases[] = {
		{0, "chief_daily_collect_1", "collect", "tail", 9}, {1, "chief_daily_hunt_2", "hunt", "grass_rabbit", 10}, {4, "chief_daily_collect_5", "collect", "tail", 8}};
	for (const auto& c : cases) {
		state.repeat_count = c.done;
		const ActiveQuest quest = QuestLog::offer(state, game.data, "alchemist");
		EXPECT_EQ(quest.id, c.id);
		EXPECT_EQ(quest.type, c.type);
		EXPECT_EQ(quest.target, c.target);
		EXPECT_EQ(quest.count, c.count);
		EXPECT_EQ(quest.reward.exp, 80);
		EXPECT_EQ(quest.reward.gold, 68);
		EXPECT_EQ(quest.giver, "alchemist");
	}
}

TEST(QuestLog, errands_ask_only_for_what_can_be_found) {
	SmallGame game;
	game.data.set_entry(Kind::Monsters, "a_homeless_one", *Json::parse(R"({"level": 1})"));
	game.data.delete_entry(Kind::Items, "tail");
	CharacterState state;
	state.completed_quests = {"tails", "first_job"};
	for (state.repeat_count = 0; state.repeat_count < 3; ++state.repeat_count) {
		const ActiveQuest errand = QuestLog::offer(state, game.data);
		EXPECT_EQ(errand.type + " " + errand.target, "hunt grass_rabbit");
	}
}

TEST(QuestLog, tells_how_to_do_it) {
	SmallGame game;
	game.data.set_entry(Kind::Dungeons, "cellar", *Json::parse(R"({"name": "지하실", "mobs": [{"monster": "king"}]})"));
	ActiveQuest quest;
	struct { const char* type; const char* target; const char* how; } cases[] = {
		{"hunt", "grass_rabbit", "들판에서 토끼 잡기"}, {"hunt", "king", "지하실에서 왕 잡기"}, {"hunt", "ghost", ""}, {"collect", "tail", "들판에서 토끼 잡기"}, {"collect", "carp", "물가에서 낚시로 붕어 낚기"},
		{"collect", "sword", "검 구하기"}, {"job_advance", "", "도둑 되기 — 사냥터에서 몬스터를 잡으면 1씩 올라요."}, {"dance", "", ""}};
	for (const auto& c : cases) {
		quest.id = "x";
		quest.type = c.type;
		quest.target = c.target;
		EXPECT_EQ(QuestLog::how_to(quest, game.data, game.player, PlayedBy::Keys), c.how) << c.target;
	}
}

TEST(QuestLog, counts_what_is_in_the_bag) {
	ActiveQuest quest;
	quest.id = "x";
	quest.type = "collect";
	quest.target = "tail";
	quest.count = 5;
	Character who;
	who.inventory.add("tail", 7);
	EXPECT_TRUE(QuestLog::sync_collect(quest, who.inventory));
	EXPECT_TRUE(QuestLog::is_complete(quest));
	who.take("tail", 4);
	EXPECT_EQ(QuestLog::complete(who, quest).reason, "가방에 그게 5개 있어야 주지.");
	EXPECT_EQ(who.inventory.count("tail"), 3);
	EXPECT_TRUE(QuestLog::sync_collect(quest, who.inventory));
	EXPECT_FALSE(QuestLog::is_complete(quest));

	quest.count = 0;  // of edited content: one will do
	QuestLog::sync_collect(quest, who.inventory);
	EXPECT_TRUE(QuestLog::complete(who, quest));
	EXPECT_EQ(who.inventory.count("tail"), 2);
}

// This content has no cook, so no job follows from that one. A quest can't be given back, so a character who can't finish
// it must not get it.
TEST(QuestLog, offers_only_what_can_be_done) {
	SmallGame game;
	CharacterState state;
	state.level = 40;
	state.completed_quests = {"tails"};
	struct { const char* job; const char* quest; } cases[] = {{"novice", "first_job"}, {"thief", "first_job"}, {"cook", "chief_daily_collect_1"}};
	for (const auto& c : cases) {
		state.job = c.job;
		EXPECT_EQ(QuestLog::offer(state, game.data).id, c.quest) << c.job;
	}
	Quest quest;
	struct { const char* type; const char* target; bool possible; } edited[] = {{"hunt", "grass_rabbit", true}, {"hunt", "ghost", false}, {"collect", "tail", true}, {"collect", "", false}, {"dance", "tail", false}};
	for (const auto& c : edited) {
		quest.type = c.type;
		quest.target = c.target;
		EXPECT_EQ(QuestLog::is_possible(quest, state, game.data), c.possible) << c.type << c.target;
	}
}
