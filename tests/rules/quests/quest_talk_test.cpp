#include <gtest/gtest.h>
#include "../content/packaged/packaged.h"
#include "../small_game.h"
#include "rules/quests/quest_talk.h"

TEST(QuestTalk, gives_reminds_and_pays) {
	SmallGame game;
	const auto talk = [&](const char* giver, bool quiet = false) { return QuestTalk::with(game.player, game.data, giver, "이장", quiet); };
	EXPECT_EQ(talk("village_chief").toasts, std::vector<std::string>{"[퀘스트] 꼬리 — 꼬리 5개"});
	EXPECT_EQ(talk("kid").toasts, std::vector<std::string>{"이장: 딴 일 하는 중이지? 그거부터 끝내고 오게."});
	EXPECT_TRUE(talk("kid", true).toasts.empty());
	game.player.add_item("tail", 5);
	game.player.remove_item("tail", 2);
	EXPECT_EQ(talk("village_chief", true).toasts, std::vector<std::string>{"이장: 아직 다 못했잖나. 3/5."});
	game.player.add_item("tail", 2);
	EXPECT_EQ(talk("job_master").what, QuestTalk::Paid);  // the job master gives the chief's quests, and pays for them, too
	EXPECT_EQ(game.player.count_of("tail"), 0);

	game.player.active_quest.id = "old";  // a quest that the content no longer has
	game.player.active_quest.type = "hunt";
	game.player.active_quest.target = "ghost";
	EXPECT_EQ(talk("village_chief").what, QuestTalk::Taken);
	EXPECT_EQ(talk("kid").what, QuestTalk::Busy);
	game.data.delete_entry(Kind::Npcs, "village_chief");
	for (bool errand : {false, true}) {
		game.player.active_quest.repeatable = errand;
		EXPECT_EQ(talk("kid").what, QuestTalk::NotYet);
	}
	game.player.active_quest.repeatable = false;
	game.data.delete_entry(Kind::Quests, game.player.active_quest.id);
	EXPECT_EQ(talk("kid").toasts.front(), "[전직] 부탁은 없던 일이 됐다.");
}

TEST(QuestTalk, lets_others_ask_while_one_works_toward_a_later_job) {
	SmallGame game;
	Player&   who  = game.player;
	const auto talk = [&](const char* giver) { return QuestTalk::with(who, game.data, giver, "이장").what; };
	Job thief = game.data.jobs["thief"], shade;
	shade.id = "shade", shade.base = "thief", shade.tier = 2;
	game.data.jobs.replace({thief, shade});
	Quest job, wool;
	job.id = "job", job.type = "job_advance", job.giver = "village_chief", job.tier = 2;
	wool.id = "wool", wool.type = "collect", wool.target = "tail", wool.count = 2, wool.giver = "kid";
	game.data.quests.replace({job, wool});
	who.state.job = "thief";
	EXPECT_EQ(talk("village_chief"), QuestTalk::Taken);
	EXPECT_EQ(talk("smith"), QuestTalk::Busy) << "who has only errands lets one go on";
	EXPECT_EQ(QuestTalk::with(who, game.data, "kid", "", true).what, QuestTalk::Busy) << "one came for something else";
	EXPECT_EQ(talk("kid"), QuestTalk::Taken);
	EXPECT_EQ(talk("village_chief"), QuestTalk::Busy);
	who.add_item("tail", 2);
	EXPECT_EQ(talk("kid"), QuestTalk::Paid);
	EXPECT_EQ(talk("village_chief"), QuestTalk::Taken);
	EXPECT_EQ(who.active_quest.id, "job");
}

// Plays through all quests of the tables by talking alone: asks whoever has the next one, and counts as done what it
// wants.
TEST(QuestTalk, leads_through_all_quests) {
	TempFolder empty;
	Hardware   machine;
	Game       game({SOURCE_DIR, empty.in("")}, machine);
	Player&    who = game.player;
	who.reset_all();
	who.state.level = 100;
	const char* road[] = {"guardian", "paladin", "rampart"};
	size_t jobs = 0, told = 0;
	for (const Npc& npc : game.data.npcs)
		for (int guard = 0; guard < 99; guard++) {
			const QuestTalk talk = QuestTalk::with(who, game.data, npc.id, npc.name);
			ASSERT_EQ(talk.what, QuestTalk::Taken) << npc.id;
			told += !talk.said.empty();
			const bool errand = who.active_quest.repeatable;
			if (who.active_quest.type == "job_advance") {
				who.state.job = road[jobs++];
				who.sync_job_quest();
			} else if (who.active_quest.type == "hunt") {
				QuestLog::track(who.active_quest, "hunt", who.active_quest.target, who.active_quest.count);
			} else {
				who.add_item(who.active_quest.target, who.active_quest.count);
			}
			ASSERT_EQ(QuestTalk::with(who, game.data, npc.id, npc.name).what, QuestTalk::Paid) << npc.id;
			if (errand) break;
		}
	for (const Quest& quest : game.data.quests) EXPECT_TRUE(quest.repeatable || holds(who.state.completed_quests, quest.id)) << quest.id;
	EXPECT_GE(told, who.state.completed_quests.size());
}
