// The notes on the board in the hall.
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/social/board.h"
#include "screens/menu/rows.h"
#include "screens/menu/villager_windows.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"

Page board_window(const Desk& desk) {
	return {
		.title   = "게시판",
		.field   = fill("여기에 하고 싶은 말을 쓰고 [붙이기]를 눌러 (%d글자까지)", Board::MAX_LEN),
		.longest = Board::MAX_LEN,
		.lines   = 2,
		.rows    = [&desk](const Page::Asked& asked) {
			Board&            board = desk.game.board;
			const std::string me    = Board::signature(desk.game.player.state.name);
			Rows::List rows{
				{.text = "[붙이기]", .press = [&desk, text = asked.text] { desk.wishes.note_written(text); }},
				Rows::to(desk, "[파티 모집 글 보기] — 지원하면 거절당한다 (마검성 조건)", party_window),
			};
			if (board.posts().empty()) rows.push_back(Rows::note("아직 아무도 안 붙였네. 첫 글을 써 볼까?", Tok::INK_SUB));
			for (auto& post : board.posts()) {
				rows.push_back(Rows::note(fill("%s  (%s)\n%s", post.author, post.when, post.text)));
				if (post.author == me) rows.push_back({.text = "   [내 글 떼기]", .press = [&board, id = post.id, me] { board.remove_post(id, me); }});
			}
			return rows;
		},
	};
}
