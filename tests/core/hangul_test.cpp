#include <gtest/gtest.h>
#include "core/hangul.h"
#include "core/stable_hash.h"
#include "core/text.h"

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
	struct { const char* word; const char* particle; } ways[] = {
		{"서울", "로"}, {"바다", "로"}, {"북쪽", "으로"}, {"3", "으로"}, {"2", "로"}, {"남서 2-1", "로"}, {"", "로"}};
	for (const auto& c : ways) EXPECT_EQ(Hangul::josa(c.word, "으로", "로"), c.particle) << c.word;
}

TEST(Hangul, gives_an_inserted_word_the_particle_that_fits) {
	struct { std::string filled; const char* reads; } cases[] = {
		{fill("%s가 %s를 봤다. %s는 %d가 좋다.", "들쥐", "양", "양", 3), "들쥐가 양을 봤다. 양은 3이 좋다."},
		{fill("%s와 %s로 가서 %s라고 불렀다", "달", "서울", "곰"), "달과 서울로 가서 곰이라고 불렀다"},
		{fill("[%s]를 골랐다. 이제 《%s》다!", "도적", "별"), "[도적]을 골랐다. 이제 《별》이다!"},
		{fill("%s (Lv.%d)를 잡으면", "들판 양", 2), "들판 양 (Lv.2)을 잡으면"},
		{fill("'%s'를, %s를", "언덕 (Lv.2)", ":)"), "'언덕 (Lv.2)'을, :)를"},
		{fill("%s 을(를) %s 를", "양", "곰"), "양을 곰을"},
		{fill("%s 은 검, %s 이 녀석, %d 이상, %d과목, %s 가게 (가)", "긴", "야", 3, 2, "약"), "긴 은 검, 야 이 녀석, 3 이상, 2과목, 약 가게 (가)"},  // other words that look alike
	};
	for (const auto& c : cases) EXPECT_EQ(c.filled, c.reads);
}

TEST(Hangul, knows_syllables) {
	struct { const char* text; int cho; } cases[] = {{"가", 0}, {"하", 18}, {"힣", 18}, {"ㄱ", -1}, {"a", -1}, {"가가", -1}, {"", -1}, {"\xEA\x30\x40", -1}};
	for (const auto& c : cases) EXPECT_EQ(Hangul::cho_index(c.text), c.cho) << c.text;
	EXPECT_EQ(Hangul::first_cho("a가나"), "ㄱ");
	EXPECT_EQ(Hangul::first_cho("abc"), "");
}
