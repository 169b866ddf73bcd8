// A newcomer's first hour: from the name page to the first job, by keys and talk alone.
#include "adventurer.h"

#include <gtest/gtest.h>

#include "rules/player/tutorial.h"
#include "rules/quests/quest_log.h"

TEST(FirstHour, leads_from_the_name_to_the_first_job) {
	Adventurer f;
	ASSERT_TRUE(f.w.session.start_new());
	f.w.tutorial.start();
	f.run(2);
	f.input.push(typed("가람별"));
	f.run(2);
	f.press(Key::Enter);
	f.press(Key::Enter);
	for (int i = 0; i < 120 && !f.ui.any_visible("blocking_ui"); i++) f.run(6);
	for (int i = 0; i < 5; i++) f.press(Key::Enter, 12);
	ASSERT_EQ(f.who.active_quest.id, "chief_liver");
	ASSERT_TRUE(f.who.equip_item("wooden_club"));

	auto ready = [&] { return f.who.state.level >= 5 && f.who.state.stat("kills") >= 30; };
	while (!ready() && f.played() < 3600) {
		for (int i = 0; i < 300 && !ready(); i++) {
			f.hunt();
			if (!f.who.active_quest.empty() && QuestLog::is_complete(f.who.active_quest)) break;
		}
		if (!f.who.active_quest.empty() && QuestLog::is_complete(f.who.active_quest)) {
			f.talk_to("village_chief");
			f.press(Key::Enter);
		}
	}
	EXPECT_LT(f.played(), 3600) << "an hour";
	ASSERT_TRUE(f.walk_to({15, 0, -14}, 2)) << "round the hall, not into it";
	ASSERT_TRUE(f.talk_to("job_master"));
	ASSERT_TRUE(f.w.hud.windows.is_open()) << join(f.toasts, "\n");
	EXPECT_TRUE(f.heard("직업을 고를 수 있다")) << join(f.toasts, "\n");
	ASSERT_TRUE(f.choose("○ 전사")) << join(f.toasts, "\n");
	f.run(25), f.press(Key::Enter);
	EXPECT_EQ(f.who.state.job, "novice") << "who goes on pressing hasn't read what it brings";
	ASSERT_TRUE(f.choose("○ 전사"));
	f.press(Key::Up);
	ASSERT_TRUE(f.choose("전직하기!"));
	EXPECT_EQ(f.who.state.job, "warrior") << join(f.toasts, "\n");
}
