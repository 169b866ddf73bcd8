#include "screens/hud/toast_log.h"

#include <gtest/gtest.h>

static std::string texts(const ToastLog::Lines& lines) {
	std::string out;
	for (auto& line : lines) out += line.text;
	return out;
}

TEST(ToastLog, keeps_the_last_three_for_six_seconds) {
	ToastLog::Lines lines;
	for (const char* text : {"가", "나", "다", " 라 "}) lines = ToastLog::push_line(lines, text, 10);
	EXPECT_EQ(texts(lines), "나다라");
	lines = ToastLog::push_line(lines, "나", 12, "star");
	EXPECT_EQ(texts(lines), "다라나") << "what is said again moves down";
	EXPECT_EQ(texts(ToastLog::push_line(lines, "  ", 16)), "나");
	EXPECT_EQ(texts(ToastLog::trim(lines, 18)), "");
}

TEST(ToastLog, fades_with_its_newest_line) {
	ToastLog::Lines lines = ToastLog::push_line(ToastLog::push_line({}, "가", 0), "나", 3);
	struct { double now, alpha; } cases[] = {{3, 1}, {7.5, 1}, {8.25, 0.5}, {9, 0}, {99, 0}};
	for (auto [now, alpha] : cases) EXPECT_DOUBLE_EQ(ToastLog::alpha(lines, now), alpha) << now;
	EXPECT_EQ(ToastLog::alpha({}, 0), 0);
}

TEST(ToastLog, guesses_the_picture) {
	ToastLog::Names items;
	items["검"] = "sword", items["토끼"] = "rabbit", items["토끼 간"] = "liver";
	struct { const char* text; const char* icon; } cases[] = {
		{"토끼 간 하나", "liver"}, {"토끼다", "rabbit"}, {"검 하나", ""}, {"체력 회복", "potion"}, {"EXP 체력", "star"}, {"골드로 퀘스트 완료", "buff_gold"}, {"", ""}};
	for (auto [text, icon] : cases) EXPECT_EQ(ToastLog::guess_icon(text, items), icon) << text;
}
