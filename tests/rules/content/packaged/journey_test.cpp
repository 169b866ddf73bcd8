#include <gtest/gtest.h>
#include "journey.h"

TEST(Packaged, the_way_to_level_100_is_neither_empty_nor_a_grind) {
	const std::vector<Day> diary = Journey().travel();
	double since_news = 0, all = 0;
	for (const Day& day : diary) {
		all += day.kills;
		EXPECT_LE(day.kills, 60) << "level " << day.level << " in " << day.zone << " is a grind. Let its monsters be more difficult, or add a quest.";
		since_news = day.news.empty() ? since_news + day.minutes : 0;
		EXPECT_LE(since_news, 15) << "nothing new has come for " << since_news << " minutes at level " << day.level;
		EXPECT_GE(day.weapon, day.level - 15) << "at level " << day.level << " nobody can afford a better weapon than one of level " << day.weapon;
	}
	EXPECT_GE(all, 15 * 99) << "levels come too easily: quests pay too much experience";
	for (size_t i = 9; i < diary.size(); i++) {  // the first levels may go by faster
		int kills = 0;
		for (size_t k = i - 5; k < i; k++) kills += diary[k].kills;
		EXPECT_GE(kills, 45) << "five levels up to " << diary[i].level << " rush by: their quests pay too much experience";
	}
}
