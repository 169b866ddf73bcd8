#include <gtest/gtest.h>
#include "rules/social/social.h"

TEST(Social, reads_gestures) {
	struct { const char* text; int emote; } cases[] = {{" / 춤 ", 1}, {"/Dance", 1}, {"/고마워", 5}, {"/", -1}, {"", -1}, {"/춤추자", -1}, {"/ㅋㅋ", 4}, {"heart", 7}};
	for (auto& c : cases) EXPECT_EQ(Social::emote_from_text(c.text), c.emote) << c.text;
	EXPECT_STREQ(Social::ping(-3).label, "가자!");
	EXPECT_STREQ(Social::ping(99).label, "보물이다!");
}
