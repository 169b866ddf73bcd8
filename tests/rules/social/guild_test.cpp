#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/guild.h"

TEST(Guild, refuses_names) {
	Guild guild;
	guild.mask = [](const std::string& text) { return replace_all(text, "바보", "**"); };
	struct { const char* name; const char* reason; } cases[] = {
		{"  ", "길드 이름을 적어야지."}, {"가나다라마바사아자차카타파", "길드 이름은 12 글자까지야."}, {"바보단", "그런 말은 길드 이름으로 쓸 수 없어."}, {" 토끼단 ", ""}};
	for (const auto& c : cases) EXPECT_EQ(guild.create(c.name, "나").reason, c.reason);
	EXPECT_EQ(guild.record().name, "토끼단");
	EXPECT_EQ(guild.create("곰단", "나").reason, "이미 길드가 있어. 나가야 새로 만들 수 있어.");
}

TEST(Guild, grows_with_kills) {
	Guild guild;
	EXPECT_FALSE(guild.add_exp(5).ok);
	guild.create("토끼단", "나");
	EXPECT_EQ(guild.add_exp(200).level, 3);
	EXPECT_EQ(guild.record().exp, 50);
	struct { int level, atk, hp; double exp; } cases[] = {{1, 0, 0, 0}, {6, 5, 25, 0.1}, {20, 19, 95, 0.3}};
	for (const auto& c : cases) {
		guild.from_save({"토끼단", "나", {"나"}, c.level});
		EXPECT_EQ(guild.bonus_atk(), c.atk);
		EXPECT_EQ(guild.bonus_hp(), c.hp);
		EXPECT_DOUBLE_EQ(guild.bonus_exp(), c.exp);
	}
}

TEST(Guild, hears_who_belongs) {
	Guild guild;
	GuildRecord info{"토끼단", "장", {"장", " 장 ", "", std::string(25, 'a')}, 4};
	EXPECT_TRUE(guild.join(info, "나"));
	EXPECT_EQ(guild.record().members, (Texts{"장", "나"}));
	EXPECT_FALSE(guild.apply_sync({"곰단", Texts{"나"}}, "나"));
	EXPECT_FALSE(guild.apply_sync({"토끼단"}, "나"));  // a list that could not be read expels nobody
	EXPECT_FALSE(guild.apply_sync({"토끼단", Texts{"나", "새"}, "나"}, "나").kicked);
	EXPECT_TRUE(guild.is_leader("나"));
	const Guild::Left left = guild.leave("나");
	EXPECT_EQ(left.leader, "새");
	EXPECT_FALSE(guild.has_guild());

	EXPECT_TRUE(guild.join({"허풍단", "장", {}, INT32_MAX, INT64_MAX}, "나"));
	EXPECT_GT(guild.add_exp(1).level, 0);
	EXPECT_GT(guild.bonus_hp(), 0);
}

TEST(AntiCheat, needs_several_reports) {
	AntiCheat watch;
	struct { double distance; bool reported; } cases[] = {{3, false}, {4, true}, {10, true}};
	for (const auto& c : cases) EXPECT_EQ(watch.check_move(c.distance, 0.5, 5), c.reported);
	watch.reset();
	for (int second = 1; second <= 5; ++second) {
		watch.report("speed", 0, 0, second);
		watch.report("speed", 0, 0, second + 0.5);  // too soon after the last
	}
	EXPECT_FALSE(watch.is_cheating());
	watch.report("speed", 0, 0, 6);
	EXPECT_TRUE(watch.is_cheating());
	EXPECT_NEAR(watch.suspicion(), 5.725, 0.06);

	Character who;
	who.wallet.gold = 101;
	who.inventory = {{"a", 3}, {"b", 1}};
	watch.punish(who, 7);
	EXPECT_EQ(who.wallet.gold, 50);
	EXPECT_EQ(who.inventory.count("a") + who.inventory.count("b"), 2);
	EXPECT_FALSE(watch.is_cheating());
}

TEST(Guild, minds_its_language) {
	SmallGame game;
	EXPECT_EQ(game.guild.create("꺼져", "나").reason, "그런 말은 길드 이름으로 쓸 수 없어.");
	EXPECT_TRUE(game.guild.create("어서 와", "나").ok);
	EXPECT_EQ(game.guild.say("나", "꺼져 줄래").name, "** 줄래");
}
