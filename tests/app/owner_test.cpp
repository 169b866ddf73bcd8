// The owner is the character whose name and device are in config.json.
#include "played.h"

#include "actors/player/player_body.h"
#include "rules/combat/ultimate.h"
#include "rules/player/owner_gifts.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/social/jail.h"

#include <gtest/gtest.h>

TEST(Owner, has_everything_flies_and_fears_no_jail) {
	Played w("가람별", R"({"owner": "가람별", "owner_devices": ["62A09D"]})");
	Game&       game = w.program->game;
	PlayerBody& body = w.program->world.stage.body;
	EXPECT_TRUE(contains(w.heard, "주인장 확인! Lv.100 + 모든 아이템을 받았다."));
	EXPECT_EQ(game.player.level(), 100);
	EXPECT_EQ(game.player.count_of("horse_whistle"), OwnerGifts::STACK);
	EXPECT_GE(game.player.wallet.gold, OwnerGifts::GOLD);
	game.jail.send("장난");
	EXPECT_FALSE(game.jail.locked());

	w.tap(Key::V);
	EXPECT_TRUE(contains(w.heard, "크리에이티브(C)를 켜야"));
	w.tap(Key::C);
	EXPECT_TRUE(w.hands->see("크리에이티브 켜짐"));
	w.tap(Key::V);
	ASSERT_TRUE(w.hands->see("여기 보이는 것"));
	w.tap(Key::V);
	EXPECT_FALSE(w.hands->see("여기 보이는 것"));

	// Nothing has to rest, but whoever holds both keys sees three flashes a second at most: an ultimate may be all of them.
	int ultimates = 0;
	game.ultimate.fired.connect([&](std::string) { ultimates++; });
	for (int frame = 0; frame < 170; frame++) {
		for (const Key key : {Key::R, Key::Q}) w.program->input.push(key_down(key));
		w.hands->wait();
	}
	EXPECT_EQ(ultimates, 3);
	EXPECT_EQ(game.player.state.skill_uses.size(), 0u);
	w.hands->wait(60);
	w.tap(Key::Q);
	EXPECT_EQ(game.player.state.skill_uses.size(), 1u);

	// With a touch screen the owner can fly, too: up with the jump button, and down with a button of its own.
	game.platform.mobile = true;
	for (int i = 0; i < 2; i++) w.tap(Key::Space);
	w.hands->wait(30);  // a third press soon after would end it
	ASSERT_TRUE(body.flying);
	EXPECT_TRUE(w.hands->see("크리에이티브 (날기)"));
	w.hands->press(Key::Space, SDLK_SPACE);
	w.hands->wait(60);
	w.hands->release(Key::Space, SDLK_SPACE);
	const double high = body.world_at().y;
	Button* down = nullptr;
	for (auto& child : w.program->touch.layer.children())
		if (auto* button = dynamic_cast<Button*>(child.get()); button && button->visible && *button->text == "아래") down = button;
	ASSERT_TRUE(down);
	w.program->input.push(finger_down(1, down->on_screen().centre()));
	w.hands->wait(30);
	EXPECT_LT(body.world_at().y, high - 3);
	w.program->input.push(finger_up(1, down->on_screen().centre()));
	w.tap(Key::C);
	EXPECT_FALSE(body.flying || game.creative.enabled());
	EXPECT_FALSE(w.hands->see("크리에이티브 ("));
}

TEST(Owner, is_told_the_code_of_a_strange_device) {
	Played w("가람별", R"({"owner": "가람별", "owner_devices": ["000000"]})");
	w.tap(Key::C);
	EXPECT_TRUE(contains(w.heard, "이 기기는 주인장 기기가 아니다.  기기번호: 62A09D"));
	EXPECT_FALSE(w.program->game.creative.enabled());
	EXPECT_EQ(w.program->game.player.level(), 1);
}
