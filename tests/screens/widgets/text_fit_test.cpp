#include "screens/widgets/text_fit.h"
#include "screens/widgets/words.h"

#include <gtest/gtest.h>

TEST(TextFit, guesses_widths_from_characters) {
	EXPECT_NEAR(TextFit::text_width("가나다", 14), 42, 1e-9);
	EXPECT_NEAR(TextFit::text_width("ab c", 10), 20.2, 1e-9);
	EXPECT_TRUE(TextFit::fits("가나다", 42, 14));
	EXPECT_FALSE(TextFit::fits("가나다", 41.98, 14));
}

TEST(TextFit, wraps_at_blanks_and_cuts_only_what_is_too_long_by_itself) {
	struct { std::string text; double width; std::string wrapped; } cases[] = {
		{"가나다 라마바 사아자", 50, "가나다\n라마바\n사아자"},
		{"가나다라마바사", 46, "가나다라\n마바사"},
		{"가  나", 100, "가  나"},
		{"가나다라", 1, "가나\n다라"},
		{"가\n\n나", 100, "가\n\n나"},
		{"가 나다라마바사 아", 46, "가\n나다라마\n바사 아"},
	};
	for (auto& c : cases) EXPECT_EQ(TextFit::wrap_text(c.text, c.width, 10), c.wrapped);
	auto small = TextFit::wrap_within("가나다 라마바 사아자", 80, 14, 2);
	EXPECT_EQ(small.size, 11);
	EXPECT_EQ(small.lines, 2);
	EXPECT_EQ(TextFit::wrap_within("가나다 라마바 사아자", 50, 14, 2).lines, 3);
}

TEST(Words, speaks_of_ways_and_progress) {
	EXPECT_EQ(Words::guide_text("늪", "북쪽", "120m"), "늪까지\n북쪽으로 120m");
	EXPECT_EQ(Words::exp_text(130, false), "다음 레벨까지 100%");
	EXPECT_EQ(Words::count_unit("talk"), "번");
}
