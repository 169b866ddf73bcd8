// What happens once a day: tasks, stamps and the wheel.
#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/life/attendance.h"
#include "rules/life/daily_tasks.h"
#include "rules/life/roulette.h"

TEST(DailyTasks, pay_once_and_fill_the_card) {
	Character who;
	who.state.name = "나그네";
	who.state.stats["kills"] = 1000;
	int paid = 0, boxes = 0;
	for (int64_t day = 4; day < 11; ++day) {  // one week
		EXPECT_TRUE(DailyTasks::settle(who, day).empty()) << "what was done before counts for nothing";
		for (const DailyTasks::Task& task : DailyTasks::today_tasks(day, who.state)) {
			EXPECT_EQ(DailyTasks::progress_of(task, who.state), 0);
			who.state.stats[task.stat] += task.goal;
		}
		const int64_t gold = who.wallet.gold;
		paid += static_cast<int>(DailyTasks::settle(who, day).size());
		EXPECT_GT(who.wallet.gold, gold);
		EXPECT_TRUE(DailyTasks::settle(who, day).empty());
		boxes += DailyTasks::open_box(who).stones > 0;
	}
	EXPECT_EQ(paid, 21);
	EXPECT_EQ(boxes, 1);
	EXPECT_EQ(who.inventory.count("upgrade_stone"), 3);
	DailyTasks::settle(who, 11);
	EXPECT_EQ(who.state.tasks.stamps, 0);
	EXPECT_FALSE(who.state.tasks.box);
}

TEST(DailyTasks, ask_for_more_at_higher_levels) {
	struct { int level; int64_t more, exp; } cases[] = {{1, 0, 70}, {5, 0, 404}, {19, 0, 0}, {20, 5, 3157}, {100, 25, 0}, {5000, 25, 0}};
	CharacterState state;
	for (const auto& c : cases) {
		state.level = 1;
		const int64_t base = DailyTasks::today_tasks(3, state)[0].goal;
		state.level = c.level;
		const DailyTasks::Task task = DailyTasks::today_tasks(3, state)[0];
		EXPECT_EQ(task.goal, base + c.more) << c.level;
		EXPECT_TRUE(c.exp == 0 || c.exp == task.reward_exp) << task.reward_exp;
		EXPECT_EQ(task.text, fill(task.id == "hunt_rare" ? "반짝 몬스터 %d마리 잡기" : "몬스터 %d마리 잡기", task.goal));
	}
}

TEST(DailyTasks, make_each_zone_hot_in_turn) {
	std::vector<Zone> zones(6);
	for (int i = 0; i < 6; ++i) zones[static_cast<size_t>(i)].id = std::string(1, static_cast<char>('f' - i));
	zones[5].dungeon = "cellar";
	Table<Zone> table;
	EXPECT_EQ(DailyTasks::hot_zone(7, table), "");
	table.replace(zones);
	for (int64_t first : {0, 5, 20000, -5}) {
		std::set<std::string> seen;
		for (int64_t day = first; day < first + 5; ++day) seen.insert(DailyTasks::hot_zone(day, table));
		EXPECT_EQ(seen.size(), 5u) << first;
		EXPECT_FALSE(seen.count("a"));
	}
	for (int64_t day = 0; day < 99; ++day) {
		const DailyTasks::Band band = DailyTasks::tower_band(day);
		EXPECT_TRUE(band.from % 10 == 1 && band.to == band.from + 9 && band.to <= 100);
		EXPECT_EQ(band.bonus(band.to) + band.bonus(band.to + 1), 3);
	}
}

TEST(Attendance, pays_for_days_in_a_row) {
	Character who;
	int64_t gold = 0;
	for (int64_t day = 1; day <= 400; ++day) {
		const int64_t before = who.wallet.gold;
		const Attendance::CheckIn done = Attendance::check_in(who, day);
		EXPECT_TRUE(done.ok);
		EXPECT_FALSE(Attendance::check_in(who, day).ok);
		EXPECT_EQ(done.full, day % 30 == 0) << day;
		const int64_t expected = (day % 30 == 0 ? 30000 : 0) + (day == 30 || day == 50 || day == 100 ? 10000 : 0)
			+ (day < 200 ? 0 : std::min<int64_t>(9000, 1000 + (day - 200) / 10 * 500));
		EXPECT_EQ(who.wallet.gold - before, expected) << day;
		gold += expected;
	}
	EXPECT_EQ(who.inventory.count("egg_dragonet"), 13);
	EXPECT_EQ(who.inventory.count("potion_small"), 400);

	EXPECT_EQ(Attendance::check_in(who, 402).lines, Texts{"도장 쾅! 11 / 30 칸   (연속 1일째)"});  // the stamps stay
	EXPECT_TRUE(who.state.attend.marks.empty());
	EXPECT_TRUE(contains(Attendance::status_text(who.state, 403), "연속 30일이면 10000골드! (29일 남음)"));
}

TEST(Roulette, costs_more_each_time) {
	Character who;
	who.wallet.gold = 1'000'000;
	for (const int64_t cost : {0, 500, 1000, 2000, 4000, 8000, 16000, 16000}) {
		EXPECT_EQ(Roulette::spin_cost(who.state, 9), cost);
		EXPECT_EQ(Roulette::spin(who, 9, 0.5).cost, cost);
	}
	who.wallet.gold = 15999;
	EXPECT_EQ(Roulette::spin(who, 9, 0).reason, "골드가 모자라 (16000골드 필요)");
	EXPECT_EQ(Roulette::spin(who, 10, 0).cost, 0);
	EXPECT_EQ(who.state.daily.streak, 2);
	EXPECT_EQ(Roulette::status_text(who.state, 11), "오늘 공짜 한 판이 남아 있어! (연속 3일째 · 상 20% 더)");
}

TEST(Roulette, lands_by_the_roll) {
	struct { double roll; int index; int streak; const char* prize; } cases[] = {
		{0, 0, 0, "300골드"}, {0, 0, 1, "330골드"}, {0.22, 1, 9, "potion_mid x3"}, {0.38, 2, 0, "경험치 120"}, {0.55, 3, 6, "꽝! 내일 또 오자"},
		{0.999, 7, 6, "12800골드"}, {7, 7, 99, "12800골드"}, {-1, 0, 0, "300골드"}};
	int weight = 0;
	for (const Roulette::Slot& slot : Roulette::slots()) weight += slot.weight;
	EXPECT_EQ(weight, 100);
	for (const auto& c : cases) {
		Character who;
		who.state.daily = {.day = 4, .streak = c.streak};
		const Roulette::Spin spin = Roulette::spin(who, c.streak ? 5 : 9, c.roll);
		EXPECT_EQ(spin.index, c.index) << c.roll;
		EXPECT_EQ(Roulette::prize_text(spin.prize, {}), c.prize) << c.roll;
		EXPECT_EQ(who.wallet.gold, 0) << "the prize waits for the wheel";
	}
}

TEST(DayNumber, never_frees_a_used_day_but_one_years_ahead) {
	WallClock clock;
	clock.stop_at(1'800'000'000);
	Character who;
	const int64_t day = Roulette::today(clock, who.state);
	Roulette::spin(who, day, 0);
	clock.stop_at(1'800'000'000 - 86400 * 3);
	EXPECT_EQ(Roulette::today(clock, who.state), day);
	clock.stop_at(946'684'800);  // the year 2000
	EXPECT_EQ(Roulette::today(clock, who.state), day);
	clock.stop_at(1'800'000'000);
	struct { int64_t ahead, is; } clocks[] = {{-1, 0}, {365, 365}, {366, 0}, {3650, 0}};  // how many days the last used day lies ahead of today's, and how many of them the game believes
	for (auto& c : clocks) {
		who.state.daily.day = who.state.attend.day = int(day + c.ahead);
		EXPECT_EQ(Roulette::today(clock, who.state) - day, c.is) << c.ahead;
		EXPECT_EQ(Roulette::can_free(who.state, Roulette::today(clock, who.state)), c.is == 0) << c.ahead;
		EXPECT_EQ(Attendance::can_check_in(who.state, Attendance::today(clock, who.state)), c.is == 0) << c.ahead;
	}
	who.state.daily.day = who.state.attend.day = INT32_MAX;  // a save from the year 5 million
	who.state.tasks = {.week = INT32_MAX, .stamps = INT32_MAX, .day = INT32_MAX};
	EXPECT_GT(Roulette::spin(who, INT32_MAX, 0).reason.size(), 0u);
	EXPECT_FALSE(Attendance::check_in(who, INT32_MAX).ok);
	EXPECT_TRUE(DailyTasks::settle(who, INT32_MAX).empty());
}
