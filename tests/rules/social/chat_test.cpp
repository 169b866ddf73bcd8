#include "rules/social/chat.h"

#include <gtest/gtest.h>

TEST(Chat, stars_out_bad_words_and_sends_the_third_offence_to_jail) {
	Chat chat;
	EXPECT_FALSE(chat.say("나", "  \t "));
	EXPECT_TRUE(chat.history.empty());
	EXPECT_EQ(chat.say("나", "씨발씨발 아").text, "**** 아");
	EXPECT_EQ(chat.offenses, 1);
	EXPECT_EQ(Chat::clean("병신새끼").text, "****");
	EXPECT_FALSE(chat.say("나", "꺼져").jail);
	EXPECT_TRUE(chat.say("나", "꺼져").jail);
	EXPECT_FALSE(chat.say("나", "미안").jail);
	EXPECT_EQ(chat.recent(1), std::vector<std::string>{"나: 미안"});
}

TEST(Chat, lets_one_speak_of_pets_whose_names_hold_a_bad_word) {
	struct { const char* said; const char* heard; } cases[] = {
		{"새끼 용이랑 늑대 새끼!", "새끼 용이랑 늑대 새끼!"}, {"내 펫은 늑대 새끼다", "내 펫은 늑대 새끼다"}, {"이 새끼 용서 못 해", "이 ** 용서 못 해"}, {"개새끼 용", "개** 용"}};
	for (const auto& c : cases) EXPECT_EQ(Chat::clean(c.said).text, c.heard);
}

TEST(Chat, cuts_lines_by_characters_and_keeps_the_last_forty) {
	Chat chat;
	std::string endless;
	for (int i = 0; i < 75; i++) endless += "말";
	EXPECT_EQ(length(chat.say("나", endless).text), 60u);
	for (int i = 0; i < 40; i++) chat.say("나", fill("%d", i));
	ASSERT_EQ(chat.history.size(), 40u);
	EXPECT_EQ(chat.history.front().text, "0");
}
