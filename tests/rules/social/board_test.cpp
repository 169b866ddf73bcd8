#include <gtest/gtest.h>
#include "rules/social/board.h"

#include "core/wall_clock.h"
#include "../../temp_folder.h"

#include <algorithm>

struct Hall : TempFolder {
	WallClock clock;
	Board     board{folders(), clock};
	Hall() { clock.stop_at(0, 0); }

	std::string pin(const char* author, const std::string& text) { return board.add_post(author, text).reason; }
};

TEST(Board, takes_one_note_at_a_time) {
	Hall hall;
	struct { const char *author, *text, *reason; double wait; } cases[] = {
		{"나", " \n ", "빈 종이는 못 붙인다.", 0}, {"나", "  하나 ", "", 0}, {"나", "둘", "방금 붙였잖아. 조금 있다 다시 오게.", 19.9}, {" ", "셋", "", 0}, {"나", "넷", "", 0.2}};
	for (auto& c : cases) {
		hall.clock.advance(c.wait);
		EXPECT_EQ(hall.pin(c.author, c.text), c.reason) << c.text;
	}
	ASSERT_EQ(hall.board.posts().size(), 3u);
	EXPECT_EQ(hall.board.posts()[1].author, "이름 없는 사람");
	EXPECT_EQ(hall.board.posts()[2].text, "하나");
	EXPECT_EQ(hall.board.posts()[0].id, 3);
	EXPECT_FALSE(hall.board.remove_post(3, "남"));
	EXPECT_TRUE(hall.board.remove_post(3, "나"));

	for (int i = 0; i < 60; i++) hall.pin(("손님" + std::to_string(i)).c_str(), std::string(250, 'a'));
	EXPECT_EQ(hall.board.posts().size(), Board::MAX_POSTS);
	EXPECT_EQ(hall.board.posts()[0].text.size(), Board::MAX_LEN);
}

TEST(Board, loses_ten_notes_at_most_to_guests_who_write_and_write) {
	Hall hall;
	for (int i = 0; i < 50; i++) hall.pin(fill("이웃%d", i).c_str(), "우리 글");
	auto ours = [&] { return std::count_if(hall.board.posts().begin(), hall.board.posts().end(), [](auto& post) { return post.text == "우리 글"; }); };
	for (int i = 1; i <= 60; i++) {
		hall.board.add_post(fill("손님%d", i), fill("광고 %d", i), Board::Guest);
		hall.board.add_post(fill("손님%d", i), "또 광고", Board::Guest);  // refused, so no note is taken down for it
		EXPECT_EQ(ours(), 50 - std::min(i, 10)) << i;
	}
	EXPECT_EQ(hall.board.posts()[0].text, "광고 60");
	EXPECT_EQ(hall.board.posts()[9].text, "광고 51");
	hall.pin("나", "우리 글");  // for the player's own note the oldest of all is taken down, as usual
	EXPECT_EQ(ours(), 40);
	EXPECT_EQ(hall.board.posts()[10].text, "광고 51");
}

TEST(Board, is_ones_own_again_after_a_visit) {
	Hall hall;
	hall.pin("나", "내 글");
	for (const char* bad : {"", "[]", R"({"posts": "x"})"}) EXPECT_FALSE(hall.board.visit(bad)) << bad;
	ASSERT_TRUE(hall.board.visit(R"({"posts": [{"id": 7, "author": "나", "text": "방장네"}, 3, {}]})"));
	EXPECT_EQ(hall.board.posts().size(), 2u);
	EXPECT_TRUE(hall.board.remove_post(7, "나"));
	EXPECT_EQ(Board(hall.folders(), hall.clock).posts()[0].text, "내 글");
	ASSERT_TRUE(hall.board.visit(R"({"posts": [{"author": ")" + std::string(60'000, 'a') + R"("}]})"));
	EXPECT_EQ(hall.board.posts()[0].author.size(), Board::MAX_LEN);
	hall.board.come_home();
	EXPECT_EQ(hall.board.posts()[0].text, "내 글");
}

TEST(Board, has_room_for_two_windows) {
	Hall  hall;
	Board other(hall.folders(), hall.clock);
	hall.pin("나", "하나");
	other.add_post("너", "둘");
	hall.pin("그", "셋");
	EXPECT_EQ(hall.board.posts().size(), 3u);
	hall.put("board.json", "깨짐");
	EXPECT_TRUE(Board(hall.folders(), hall.clock).posts().empty());
}
