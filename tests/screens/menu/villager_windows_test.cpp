#include "../hud_alone.h"

#include <gtest/gtest.h>

#include "rules/dungeon/tower.h"
#include "rules/quests/quiz_maker.h"
#include "rules/quests/romance.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/windows.h"

TEST(VillagerWindows, ask_which_of_several_trades_is_wanted) {
	HudAlone h;
	std::string picked;
	h.hud->windows.open(services_window(h.hud->desk, "포션 상인", {"quest", "shop", "steal", "juggling"}, [&](const std::string& service) { picked = service; }));
	h.run();
	EXPECT_TRUE(h.see("juggling"));  // a service that only edited content has
	ASSERT_TRUE(h.click("소매치기"));
	EXPECT_EQ(picked, "steal");
	EXPECT_FALSE(h.hud->windows.is_open());
}

TEST(VillagerWindows, hold_the_trials) {
	HudAlone h;
	Player& who = h.game.player;
	h.game.clock.stop_at(0, h.game.clock.ticks_usec());
	h.hud->windows.open(romance_window(h.hud->desk, "기사"));
	h.run();
	ASSERT_TRUE(h.click("효율 —"));  // the wrong answer ends the questions for now, and isn't counted
	h.hud->windows.open(romance_window(h.hud->desk, "기사"));
	for (int pick = 0; pick < Romance::NEED; pick++) {
		h.game.clock.advance(1);  // no double click
		h.run();
		ASSERT_TRUE(h.click("낭만 —"));
	}
	EXPECT_TRUE(Romance::passed(who.state));
	EXPECT_FALSE(h.hud->windows.is_open());

	h.hud->windows.open(quiz_window(h.hud->desk));
	h.run();
	ASSERT_TRUE(h.click("[쉬움 문제 풀기]"));
	h.run();
	ASSERT_TRUE(h.click("2)  "));
	EXPECT_TRUE(contains(h.toasts.back(), "교관:"));
	EXPECT_EQ(who.state.stat("quiz_tries"), 1);
	EXPECT_TRUE(h.see("[보통 문제 풀기]"));  // the next question can be asked at once

	h.hud->windows.open(apple_window(h.hud->desk));
	h.run();
	ASSERT_TRUE(h.click("[멈춰!]"));  // nothing has been drawn yet, so the marker is still at the end of the bar
	EXPECT_TRUE(contains(h.toasts.back(), "빗맞혔다"));
	EXPECT_TRUE(h.hud->windows.is_open());

	h.hud->windows.open(party_window(h.hud->desk));
	h.run();
	ASSERT_TRUE(h.click("[지원]"));
	EXPECT_EQ(who.state.stat("party_rejections"), 1);
}

TEST(VillagerWindows, let_one_begin_anew_whose_job_was_deleted) {
	HudAlone h;
	Player&  who  = h.game.player;
	who.state.job = "deleted";
	h.game.clock.stop_at(0, h.game.clock.ticks_usec());
	h.hud->windows.open(job_window(h.hud->desk));
	for (const char* row : {"[초보자부터 다시 고르기]", "[다시 고르기]"}) {
		EXPECT_EQ(who.state.job, "deleted");
		h.game.clock.advance(1);  // no double click
		h.run();
		ASSERT_TRUE(h.click(row));
	}
	EXPECT_EQ(who.state.job, "novice");
	EXPECT_FALSE(who.job_options().empty());
}

TEST(VillagerWindows, tell_why_the_tower_or_a_rescue_must_wait) {
	HudAlone h;
	bool started = false, saved = false;
	h.wishes.tower_start_requested.connect([&] { started = true; });
	const auto gate = [&] { return Tower::can_enter(h.game.player, {}); };
	h.hud->windows.open(tower_window(h.hud->desk, gate()));
	h.run();
	EXPECT_TRUE(h.see("입장권이 있어야"));
	EXPECT_FALSE(h.see("[도전 시작!]"));
	h.game.player.add_item(Tower::TICKET);
	h.hud->windows.open(tower_window(h.hud->desk, gate()));
	h.run();
	ASSERT_TRUE(h.click("[도전 시작!]"));
	EXPECT_TRUE(started);

	const Rescue::Fallen who{"rabbit_meadow", 1};
	const auto open = [&] {
		h.hud->windows.open(rescue_window(h.hud->desk, who, [&] { saved = true; }));
		h.run();
	};
	open();
	EXPECT_FALSE(h.see("[물약을"));
	h.game.player.add_item("potion_small");
	open();
	ASSERT_TRUE(h.click("[물약을"));
	EXPECT_TRUE(saved);
}
