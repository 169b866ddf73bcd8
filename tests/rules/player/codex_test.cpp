#include <gtest/gtest.h>
#include "../small_game.h"
#include "rules/player/codex.h"
#include "rules/player/titles.h"
#include "rules/social/guild.h"

namespace {

struct Goals : SmallContent {
	Goals() {
		put("packaged/data/achievements.json", R"([
			{"id": "rich", "name": "부자", "kind": "gold", "count": 10, "title": "부자"},
			{"id": "first", "name": "첫", "kind": "kill", "target": "grass_rabbit", "count": 0, "title": "토끼의 친구라고 불리는 사람이다"},
			{"id": "typo", "kind": "kil"}, {"id": "club", "kind": "guild", "title": "부자"}])");
	}
};

}  // namespace

TEST(Codex, marks_goals_once_and_for_good) {
	Goals files;
	Hardware machine;
	Game game(files.folders(), machine);
	std::string heard;
	game.codex.unlocked.connect([&](const Achievement* done) { heard += done->id + " "; });
	EXPECT_TRUE(game.codex.check(game.player).empty());
	game.player.wallet.gold = 10;
	game.player.kill_monster("grass_rabbit");
	EXPECT_EQ(game.codex.check(game.player).size(), 2u);
	game.player.wallet.gold = 0;
	EXPECT_TRUE(game.codex.check(game.player).empty());
	EXPECT_EQ(heard, "rich first ");
	game.guild.create("토끼단", "나");
	EXPECT_EQ(game.codex.check(game.player).size(), 1u);

	EXPECT_TRUE(game.codex.see_item("old_boot"));
	EXPECT_FALSE(game.codex.see_item("old_boot"));
	EXPECT_EQ(game.codex.fish_seen(), 1);
	EXPECT_EQ(game.codex.fish_total(), 18);
	EXPECT_EQ(game.codex.item_seen(), 0);  // ids that no item of the content has don't count

	const CodexRecord saved = game.codex.to_save();
	game.codex.reset();
	EXPECT_EQ(game.codex.done_count(), 0);
	game.codex.from_save(saved);
	EXPECT_EQ(game.codex.done_count(), 3);
	EXPECT_EQ(Titles::available(game.player.state, game.codex, game.data.achievements), (Texts{"부자", "토끼의 친구라고 불리는 사"}));
}

TEST(Titles, come_from_rumours) {
	struct { const char* kind; Rumour::Facts facts; const char* title; } cases[] = {
		{"died_to", {"토끼"}, "토끼에게 사흘 운 자"}, {"died_to", {}, "그거에게 사흘 운 자"}, {"level_up", {"", "", 10}, "하루 만에 10레벨"}, {"sneezed", {}, ""},
		{"boss_kill", {"대왕"}, "대왕을 눈빛으로 잡은 자"}, {"boss_kill", {"여우"}, "여우를 눈빛으로 잡은 자"},
		{"boss_kill", {"토끼 공주"}, "공주를 눈빛으로 잡은 자"}};
	CharacterState state;
	for (const auto& c : cases) {
		const Rumour rumour{"", c.kind, 0, c.facts};
		EXPECT_EQ(Titles::from_rumor(rumour), c.title);
		EXPECT_EQ(Titles::harvest(state, {rumour, rumour}).size(), *c.title ? 1u : 0u);
	}
	EXPECT_EQ(state.titles_earned.size(), 6u);
}

TEST(Titles, are_cut_and_worn) {
	Goals files;
	Hardware machine;
	Game game(files.folders(), machine);
	CharacterState& state = game.player.state;
	EXPECT_EQ(Titles::sanitize(" 가\n나 "), "가 나");
	EXPECT_EQ(Titles::sanitize("열세 글자로 된 칭호라서 끝이 빈다"), "열세 글자로 된 칭호라서");
	state.titles_earned = {"작명가"};
	EXPECT_EQ(Titles::set_title(state, "왕", game.codex, game.data.achievements).reason, "아직 못 받은 칭호야.");
	EXPECT_TRUE(Titles::set_title(state, "작명가 ", game.codex, game.data.achievements));
	EXPECT_EQ(Titles::decorate("나", Titles::current(state)), "《작명가》 나");
	EXPECT_TRUE(Titles::set_title(state, " ", game.codex, game.data.achievements));
	EXPECT_EQ(Titles::decorate("나", Titles::current(state)), "나");
}
