// Wanderers, fallen adventurers, and those whose pockets are picked.
#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/people/rescue.h"
#include "rules/people/steal.h"
#include "rules/people/wanderers.h"
#include "rules/sky/game_time.h"

namespace {

Wanderer cook() {
	Wanderer who;
	who.id = "cook";
	who.name = "요리사";
	who.quests = {{"tail", "꼬리!", 2}, {"gone", "없는 것!", 1}, {"bread", "빵!", 1}};
	who.hidden.emplace();
	who.hidden->item = "stew";
	who.hidden->flag = "met_priest";
	who.hidden->reward_line = "맛있다.";
	return who;
}

}  // namespace

TEST(Wanderers, ask_for_errands_and_then_for_a_secret) {
	SmallGame game;
	Player&   who = game.player;
	const Wanderer wanderer = cook();
	const auto talk = [&] { return Wanderers::talk(who, "3:4", wanderer, game.data.items); };
	EXPECT_FALSE(Wanderers::met(who.state, "3:4"));
	who.add_item("tail", 5);
	EXPECT_FALSE(talk().paid);  // the first talk only tells what is wanted, even when the player has it already
	EXPECT_TRUE(Wanderers::met(who.state, "3:4"));
	EXPECT_EQ(talk().toast, "심부름 완료! +60골드 / +40 EXP");
	EXPECT_EQ(who.count_of("tail"), 3);

	EXPECT_TRUE(contains(talk().toast, "빵 1개 (지금 0개)"));  // errands for things that the content doesn't have are skipped
	EXPECT_TRUE(contains(talk().toast, "[심부름]"));
	who.add_item("bread");
	EXPECT_TRUE(contains(talk().toast, "비밀을 말해 줄 것 같다"));
	who.add_item("stew");
	EXPECT_TRUE(contains(talk().toast, "[히든 퀘스트]"));
	std::string found;
	who.job_unlocked.connect([&](const Job* job) { found = job->id; });
	EXPECT_TRUE(talk().paid);
	EXPECT_EQ(found, "monk");
	EXPECT_FALSE(talk().paid);
	EXPECT_TRUE(contains(talk().toast, "편히 쉬다 가게"));
	EXPECT_FALSE(Wanderers::met(who.state, "0:9"));
}

TEST(Wanderers, survive_edited_content_and_spoiled_saves) {
	SmallGame game;
	Wanderer nothing;
	nothing.id = "runaway_knight";
	EXPECT_TRUE(Wanderers::talk(game.player, "1:1", nothing, game.data.items).romance);
	game.player.state.wanderers["1:1"].done = -7;
	EXPECT_EQ(Wanderers::offer(game.player.state, "1:1", cook(), game.data.items).item, "tail");
	game.player.state.wanderers["1:1"].done = 99999;
	EXPECT_TRUE(Wanderers::offer(game.player.state, "1:1", cook(), game.data.items).hidden);
	EXPECT_FALSE(Wanderers::who({1, 1}, Table<Wanderer>()));
	EXPECT_EQ(Wanderers::reward_gold(11, true), 900);
	EXPECT_EQ(Wanderers::reward_exp(11, false), 120);
}

TEST(Rescue, takes_a_potion_once_a_day) {
	SmallGame game;
	Player&   who = game.player;
	const Rescue::Fallen fallen = Rescue::today(who.state, "meadow");
	EXPECT_EQ(Rescue::save(who, fallen).reason, "물약이 하나도 없다! 상점에서 사 오자.");
	who.add_item("potion_a", 2);
	EXPECT_TRUE(Rescue::save(who, fallen));
	EXPECT_FALSE(Rescue::save(who, fallen));
	EXPECT_EQ(who.count_of("potion_a"), 1);
	EXPECT_EQ(who.state.stat("party_saves"), 1);
	EXPECT_TRUE(Rescue::available(who.state, Rescue::today(who.state, "marsh")));
	who.state.clock += GameTime::DAY_SECONDS;
	EXPECT_TRUE(Rescue::available(who.state, Rescue::today(who.state, "meadow")));
	for (int day = 0; day < 50; day++) {
		const double away = glm::length(Rescue::Fallen{"meadow", day}.spot(4));
		EXPECT_TRUE(away >= 2.1 - 1e-9 && away <= 4.773 + 1e-9) << away;
	}
}

TEST(Steal, tries_each_villager_once_a_day_and_ends_in_jail) {
	Character who;
	const auto rob = [&](const char* npc, bool hit) { return Steal::attempt(who, npc, "꼬마", hit); };
	EXPECT_TRUE(rob("a", true).well);
	EXPECT_GE(who.wallet.gold, 3);
	const int64_t gold = who.wallet.gold;
	EXPECT_EQ(rob("a", true).toast, "꼬마는 오늘 이미 주머니를 꽉 붙잡고 있다.\n(한 사람에게 하루 한 번만)");
	EXPECT_EQ(who.wallet.gold, gold);
	EXPECT_FALSE(rob("b", false).busted);
	EXPECT_FALSE(rob("c", false).busted);
	who.state.clock += GameTime::DAY_SECONDS;
	EXPECT_FALSE(rob("a", false).busted);
	EXPECT_FALSE(rob("b", false).busted);
	EXPECT_TRUE(rob("c", false).busted);
	EXPECT_EQ(Steal::successes(who.state), 1);
}
