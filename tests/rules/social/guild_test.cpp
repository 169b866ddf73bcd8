#include <gtest/gtest.h>
#include "../small_game.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/guild.h"

#include <map>
#include <set>

TEST(Guild, refuses_names) {
	Guild guild;
	guild.mask = [](const std::string& text) { return replace_all(text, "바보", "**"); };
	struct { const char* name; const char* reason; } cases[] = {
		{"  ", "길드 이름을 적어야지."}, {"가나다라마바사아자차카타파", "길드 이름은 12 글자까지야."}, {"바보단", "그런 말은 길드 이름으로 쓸 수 없어."}, {" 토끼단 ", ""}};
	for (const auto& c : cases) EXPECT_EQ(guild.create(c.name, "나").reason, c.reason);
	EXPECT_EQ(guild.record().name, "토끼단");
	EXPECT_EQ(guild.create("곰단", "나").reason, "이미 길드가 있어. 나가야 새로 만들 수 있어.");
}

TEST(Guild, suggests_a_name_that_it_takes) {
	struct { const char* leader; const char* name; } cases[] = {{"가람", "가람과 친구들"}, {"달리", "달리와 친구들"}, {"가나다라마바사", "가나다라마바사와 친구들"}, {"가나다라마바사아자차카타", "가나다라마바사아자차카단"}};
	for (auto [leader, name] : cases) {
		EXPECT_EQ(Guild::suggest(leader), name);
		EXPECT_TRUE(Guild().create(name, leader)) << name;
	}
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
	EXPECT_EQ(guild.leave("나", 1).news.leader, "장");
	EXPECT_FALSE(guild.has_guild());

	EXPECT_TRUE(guild.join({"허풍단", "장", {}, INT32_MAX, INT64_MAX}, "나"));
	EXPECT_EQ(guild.add_exp(INT64_MAX).level, 100);
	EXPECT_EQ(guild.bonus_atk(), 99);  // the bonus has a limit, whatever another player's game claims

	guild.mask = [](const std::string& text) { return replace_all(text, "바보", "**"); };
	guild.apply_sync({"허풍단", "장", {"장", "나"}, 1, 0, "바보들아 모여라"}, "장", "나", {"장"});
	EXPECT_EQ(guild.record().notice, "**들아 모여라");
}

// Each member keeps their own copy of the guild's record, and hears from others only while they are in the same room.
struct Club {
	std::map<std::string, Guild> members;
	std::set<std::string>        room;

	Texts here() const {
		Texts names;
		for (auto& who : room)
			if (members.at(who).has_guild()) names.push_back(who);
		return names;
	}
	void tell(const std::string& from, GuildRecord news) {
		for (auto& who : std::set(room)) {
			if (who == from) continue;
			news.seal = Guild::seal_for(who, news.name, seed(from));
			const Guild::Synced heard = members[who].apply_sync(news, from, who, here());
			if (heard.told_to_go) members[who].leave(who, seed(who));
			else if (heard.changed && members[who].is_leader(who)) tell(who, members[who].record());
		}
	}
	void come(const std::string& who) {
		room.insert(who);
		for (auto& one : here()) tell(one, members[one].record());
	}
	void go(const std::string& who) { room.erase(who); }
	void invite(const std::string& by, const std::string& whom) {
		GuildRecord card = members[by].record();
		card.seal = card.leader == by ? Guild::seal_for(whom, card.name, seed(by)) : "";
		if (!members[whom].join(card, whom) || !members[by].add_member(whom)) return;
		tell(by, members[by].record());
	}
	void leave(const std::string& who) { tell(who, members[who].leave(who, seed(who)).news); }
	static int64_t seed(const std::string& who) { return StableHash::fnv31(who); }
	std::set<std::string> list(const std::string& who) { return {members[who].record().members.begin(), members[who].record().members.end()}; }
};

TEST(Guild, outlives_its_evenings) {
	using Names = std::set<std::string>;
	Club club;
	for (const char* who : {"장", "나", "달", "별", "해"}) club.members[who];
	club.members["장"].create("토끼단", "장");
	club.come("장"), club.come("나"), club.come("달");
	club.invite("장", "나"), club.invite("장", "달");
	EXPECT_EQ(club.list("나"), (Names{"장", "나", "달"}));

	// The leader is away. Members invite others, and leave. When two members with different lists meet, nobody is taken
	// out of the newer list just because the older one lacks them.
	club.go("장");
	club.come("별"), club.invite("나", "별");
	club.go("나"), club.go("달");
	club.come("해"), club.invite("별", "해");
	club.go("해"), club.go("별");
	club.come("장"), club.come("달"), club.leave("달"), club.go("달");
	for (const char* who : {"나", "별", "해"}) club.come(who);
	for (const char* who : {"장", "나", "별", "해"}) EXPECT_EQ(club.list(who), (Names{"장", "나", "별", "해"})) << who;

	// Somebody whom the leader has removed is told when they come back. No other member can remove anybody, or make themselves
	// the leader.
	club.go("해");
	club.members["장"].remove_member("해");
	club.tell("장", club.members["장"].record());
	GuildRecord coup = club.members["나"].record();
	coup.leader = "나", coup.notice = "내 거", coup.members = {"나"}, coup.removed = {"장", "별"};
	coup.gone = {"장"}, coup.farewells = {Guild::seal_for("별", "토끼단", Club::seed("나"))};
	club.tell("나", coup);
	club.come("해");
	EXPECT_FALSE(club.members["해"].has_guild());
	for (const char* who : {"장", "나", "별"}) EXPECT_EQ(club.list(who), (Names{"장", "나", "별"})) << who;
	EXPECT_TRUE(club.members["별"].is_leader("장"));

	// Any member may invite somebody who has left. When the leader leaves, another member becomes the leader, also for those who
	// were away.
	club.come("달"), club.invite("별", "달");
	EXPECT_TRUE(club.members["장"].is_member("달"));
	club.go("달"), club.go("나");
	club.leave("장");
	EXPECT_TRUE(club.members["별"].is_leader("나"));
	club.come("나");
	club.members["나"].set_notice("이제 내가 길드장");
	club.come("달");
	EXPECT_EQ(club.members["달"].record().notice, "이제 내가 길드장");
	EXPECT_EQ(club.list("달"), (Names{"나", "달", "별"}));
	club.go("달");
	club.members["나"].remove_member("달");
	club.come("달");
	EXPECT_FALSE(club.members["달"].has_guild());

	// Somebody else's guild of the same name is another guild.
	club.members["남"].create("토끼단", "남");
	club.come("남");
	EXPECT_FALSE(club.members["별"].is_member("남"));
	EXPECT_EQ(club.list("남"), (Names{"남"}));
}

TEST(Guild, is_lost_to_no_stranger_who_bears_the_leaders_name) {
	for (const char* me : {"장", "나"}) {
		Guild guild;
		guild.from_save({"토끼단", "장", {"장", "나"}, 40, 0, "", {}, {}, "the leader's"});
		GuildRecord theft{"토끼단", "도둑", {"장", "도둑"}, 1, 0, "내 거", {}, {"장", "나"}, "a thief's"};
		EXPECT_FALSE(guild.apply_sync(theft, "장", me, {"장"}));
		EXPECT_EQ(guild.record().members, (Texts{"장", "나"}));
		EXPECT_EQ(guild.record().notice, "");
		EXPECT_EQ(guild.level(), 40);
		EXPECT_TRUE(guild.is_leader("장"));
		theft.leader = "장", theft.seal = "the leader's";
		EXPECT_EQ(guild.apply_sync(theft, "장", me, {"장"}).told_to_go, me == std::string("나"));
		guild.from_save({"토끼단", "장", {"장", "나"}, 40});  // has never met the leader
		EXPECT_FALSE(guild.apply_sync(theft, "장", me, {"장"}).told_to_go);
	}
}

// Whatever the members do: once all have met the leader, every list has everybody who belongs to the guild, and nobody whom the
// leader has removed.
TEST(Guild, agrees_after_evenings_in_any_order) {
	const std::vector<std::string> ALL{"장", "나", "달", "별", "해"};
	for (int64_t seed = 1; seed <= 300; seed++) {
		Random dice(seed);
		Club   club;
		std::set<std::string> belong{"장"}, put_out;
		for (auto& who : ALL) club.members[who];
		Guild& leader = club.members["장"];
		leader.create("토끼단", "장");
		for (int step = 0; step < 60; step++) {
			const std::string who = ALL[size_t(dice.whole(0, 4))], other = ALL[size_t(dice.whole(0, 4))];
			const bool        leads = who == "장", ours = club.members[who].has_guild();
			const int64_t     what  = dice.whole(0, 9);
			if (!club.room.count(who)) {
				club.come(who);
			} else if (what < 3) {
				club.go(who);
			} else if (what == 8 && ours && !leads) {
				club.leave(who);
				belong.erase(who);
			} else if (what == 9 && leads && other != who && leader.remove_member(other)) {
				club.tell("장", leader.record());
				belong.erase(other), put_out.insert(other);
			} else if (ours && club.room.count(other) && !club.members[other].has_guild() && (leads || !put_out.count(other))) {
				club.invite(who, other);
				belong.insert(other), put_out.erase(other);
			}
		}
		club.room.clear();
		for (int evening = 0; evening < 2; evening++)
			for (auto& who : ALL) club.come(who);
		for (auto& who : belong)
			for (auto& one : ALL) {
				if (!belong.count(one) && !put_out.count(one)) continue;  // players who have left by themselves may still be listed by members who weren't there
				EXPECT_EQ(club.members[who].is_member(one), belong.count(one) > 0) << who << " about " << one << ", seed " << seed;
			}
	}
}

TEST(AntiCheat, needs_several_reports) {
	AntiCheat watch;
	struct { double distance; bool reported; } cases[] = {{3, false}, {4, true}, {10, true}};
	for (const auto& c : cases) EXPECT_EQ(watch.check_move(c.distance, 0.5, 5), c.reported);
	watch.reset();
	for (int second = 1; second <= 5; ++second) {
		watch.report("speed", 0, 0, second);
		watch.report("speed", 0, 0, second + 0.5);  // ignored, because it comes too soon after the last report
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
