#include "screens/hud/notice_line.h"

#include <gtest/gtest.h>

TEST(NoticeLine, tells_the_most_pressing_thing) {
	using Line = Fishing::Line;
	struct { NoticeFacts facts; const char* begins; } cases[] = {
		{{}, ""},
		{{.jail = "59초", .question = "정말?", .fishing = Line::Bite}, "감옥 — 남은 시간 59초"},
		{{.question = "정말?", .fishing = Line::Bite}, "정말?"},
		{{.duel = "누구와 붙는 중", .danger = "위험!"}, "누구와"},
		{{.danger = "위험!", .fishing = Line::Wait}, "위험!"},
		{{.fishing = Line::Bite, .block = "벽"}, "‼ 지금이야! F"},
		{{.fishing = Line::Bite, .by = PlayedBy::Fingers}, "‼ 지금이야! [말걸기]"},
		{{.fishing = Line::Wait}, "찌를 보고 있다"},
		{{.block = "벽"}, "집짓기 — [벽]  좌클릭"},
		{{.block = "벽", .by = PlayedBy::Pad}, "집짓기 — [벽]  Ⓧ 놓기 · LT 부수기 · RB 물건"},
	};
	for (auto& c : cases) EXPECT_EQ(notice_line(c.facts).rfind(c.begins, 0), 0u) << notice_line(c.facts);
	EXPECT_EQ(notice_line({}), "");
}
