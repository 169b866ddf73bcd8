#include "../by_keys.h"

#include <gtest/gtest.h>

#include "rules/quests/quest_log.h"
#include "world/people/quest_goal.h"

TEST(QuestGoal, is_known_for_every_quest_and_errand) {
	ByKeys w;
	auto leads_somewhere = [&](const ActiveQuest& quest) {
		const Destination place = quest_goal(w.world->stage, quest);
		EXPECT_NE(place.name, "") << quest.id << " " << quest.target;
		const std::string how = QuestLog::how_to(quest, w.game.data, w.who, PlayedBy::Keys);
		EXPECT_FALSE(how.empty() || contains(how, " 구하기") || how.starts_with("사냥터에서")) << quest.id << ": " << how;
		if (std::getenv("SHOW")) std::printf("%-20s %-40s «%s» %.0f m\n", quest.id.c_str(), how.c_str(), place.name.c_str(), glm::length(place.at));
	};
	for (const Quest& quest : w.game.data.quests)
		if (!quest.repeatable) leads_somewhere(ActiveQuest(quest));
	for (const Quest& quest : w.game.data.quests) w.who.state.completed_quests.push_back(quest.id);
	for (w.who.state.level = 1; w.who.state.level <= 100; w.who.state.level += 9)
		for (w.who.state.repeat_count = 0; w.who.state.repeat_count < 12; w.who.state.repeat_count++) leads_somewhere(QuestLog::offer(w.who.state, w.game.data, "village_chief"));
}
