#include "rules/people/name_bug.h"
#include "rules/people/persona.h"

#include <gtest/gtest.h>

#include "core/hangul.h"
#include "core/text.h"

TEST(Persona, is_told_from_the_name_unless_the_record_says_otherwise) {
	struct { const char *name, *look, *gender, *is, *voice; bool female; } cases[] = {
		{"떡꼬치 든 꼬마", "", "", "child", "child", false},  {"연금술사 할머니", "", "", "elder", "lady", true},
		{"탑지기 골렘", "", "", "golem", "robot", false},     {"포션 상인 아저씨", "", "", "adult", "merchant", false},
		{"시끄러운 소년", "elder", "f", "elder", "child", true}, {"겁쟁이 파수꾼", "giant", "m", "adult", "timid", false},
	};
	for (auto& c : cases) {
		Persona who = persona_of(c.name, c.look, "", c.gender);
		EXPECT_EQ(who.look, c.is) << c.name;
		EXPECT_EQ(who.voice, c.voice) << c.name;
		if (*c.gender || c.female) { EXPECT_EQ(who.female, c.female) << c.name; }
	}
	EXPECT_EQ(persona_of("", "", "robot").greet_line("냉면", "나나", 3), "인식 완료: 냉면. 삐빅. 오류 발견. 정정: 나나.");
}

TEST(Persona, says_hello_otherwise_the_next_time_and_always_the_wrong_name_first) {
	for (const char* voice : {"child", "adult", "elder", "lady", "knight", "robot", "merchant", "bard", "scholar", "timid"}) {
		const Persona who = persona_of("", "", voice);
		ASSERT_EQ(who.voice, voice);
		for (size_t time = 0; time < 6; time++) {
			const std::string hello = who.greet_line("냉면", "나나", time);
			EXPECT_LT(hello.find("냉면"), hello.find("나나")) << hello;
			EXPECT_TRUE(contains(hello, "나나") && !contains(hello, "%")) << hello;
			EXPECT_NE(hello, who.greet_line("냉면", "나나", time + 1));
			EXPECT_NE(who.thanks(time), who.thanks(time + 1)) << voice;
		}
	}
}

TEST(NameBug, takes_names_for_dishes_with_the_same_first_consonant) {
	for (const char* name : {"가람", "까치", "xX수호Xx", "하늘", "뽀삐", "철수"})
		for (int episode = 0; episode < 9; episode++) {
			std::string wrong = NameBug::mispronounce(name, "village_chief", episode);
			EXPECT_EQ(Hangul::first_cho(wrong), Hangul::first_cho(name)) << wrong;
			EXPECT_EQ(wrong, NameBug::mispronounce(name, "village_chief", episode));
		}
	EXPECT_NE(NameBug::mispronounce("Bob", "a", 1, NameBug::Tone::Blunt), "");
}
