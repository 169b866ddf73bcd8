#include <gtest/gtest.h>
#include "core/hangul.h"
#include "core/stable_hash.h"

TEST(StableHash, is_the_same_everywhere) {
	EXPECT_EQ(StableHash::fnv(""), 2166136261);
	EXPECT_EQ(StableHash::fnv31(""), 18652613);
	EXPECT_EQ(StableHash::fnv("a"), 0xE40C292C);
	EXPECT_EQ(StableHash::fnv("foobar"), 0xBF9CF968);
}

TEST(Hangul, picks_the_particle) {
	struct { const char* word; const char* particle; } cases[] = {
		{"사과", "를"}, {"책", "을"}, {"방3", "을"}, {"방2", "를"}, {"item", "을"}, {"web", "를"}, {"", "를"}, {"책!", "를"}};
	for (const auto& c : cases) EXPECT_EQ(Hangul::josa(c.word, "을", "를"), c.particle) << c.word;
}

TEST(Hangul, settles_particles_left_open) {
	EXPECT_EQ(Hangul::settle_particles("들쥐 이(가) 양 을(를) 봤다. 양 은(는) 3 이(가) 좋다."), "들쥐가 양을 봤다. 양은 3이 좋다.");
	EXPECT_EQ(Hangul::settle_particles("그대로 (가)"), "그대로 (가)");
}

TEST(Hangul, knows_syllables) {
	struct { const char* text; int cho; } cases[] = {{"가", 0}, {"하", 18}, {"힣", 18}, {"ㄱ", -1}, {"a", -1}, {"가가", -1}, {"", -1}, {"\xEA\x30\x40", -1}};
	for (const auto& c : cases) EXPECT_EQ(Hangul::cho_index(c.text), c.cho) << c.text;
	EXPECT_EQ(Hangul::first_cho("a가나"), "ㄱ");
	EXPECT_EQ(Hangul::first_cho("abc"), "");
}
