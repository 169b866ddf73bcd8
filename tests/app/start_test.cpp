// From the first start to "continue", through the real window when there is a display.
#include "hands.h"

#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "rules/social/chat.h"
#include "rules/social/name_registry.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

namespace {

// A small window and the lightest graphics, because many machines that run tests have no graphics card.
std::unique_ptr<Program> started(const TempFolder& folder, bool headless = false) {
	std::ofstream(folder.path + "/settings.json", std::ios::app);
	if (std::filesystem::file_size(folder.path + "/settings.json") == 0) SafeFile::store(folder.path + "/settings.json", R"({"light_gfx": true})");
	auto program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, folder.path}, .headless = headless, .size = {480, 270}});
	program->game.clock.stop();
	return program;
}

}  // namespace

TEST(Start, leads_a_stranger_into_the_village_and_back_to_it) {
	TempFolder folder;
	Vec3   place;
	double clock = 0;
	{
		auto  program = started(folder);
		Hands hands(*program);
		auto& window = program->window;
		auto& game   = program->game;
		auto  caught = [&] { return window.captured() || !std::getenv("DISPLAY"); };

		ASSERT_TRUE(hands.wait_for("무엇으로 할 거예요?"));
		hands.click("컴퓨터 —");
		ASSERT_TRUE(hands.wait_for("+ 새 캐릭터 만들기"));
		while (!game.platform.light_gfx) hands.click("그래픽:");
		hands.click("+ 새 캐릭터");

		ASSERT_TRUE(hands.see("환영합니다"));
		EXPECT_FALSE(window.captured()) << "the name page needs the mouse";
		hands.type("이장");
		hands.tap(Key::Enter, SDLK_RETURN);
		ASSERT_TRUE(hands.see("그건 이미 쓰는 사람이 있네"));
		hands.type("가나다라 마바사아 자차카타파");
		hands.tap(Key::Enter, SDLK_RETURN);
		ASSERT_TRUE(hands.see("그건 이름이 아니라 문단이야"));
		hands.wait(30, 0.1);  // the player takes a while to think of a name
		hands.type("가람");
		hands.compose("별");  // the last syllable isn't finished with Enter: it must count all the same
		hands.click("이 이름으로");

		ASSERT_TRUE(hands.see("조작법"));
		EXPECT_FALSE(program->world.session.save(CharacterSession::Quiet)) << "one would come back without the club";
		hands.tap(Key::Enter, SDLK_RETURN);
		hands.wait(10);
		EXPECT_FALSE(hands.see("조작법"));
		EXPECT_TRUE(hands.see("가람별"));
		EXPECT_TRUE(hands.see("체력"));
		ASSERT_TRUE(hands.wait_for("이장:", 60 * 2)) << "the chief has come while one wrote";
		for (int line = 0; line < 4; line++) hands.tap(Key::Enter, SDLK_RETURN);
		hands.wait(10);
		EXPECT_FALSE(hands.see("이장:"));
		EXPECT_TRUE(hands.see("토끼 간 스무 개"));
		EXPECT_EQ(game.player.count_of("wooden_club"), 1);
		EXPECT_TRUE(caught());

		hands.tap(Key::T, SDLK_t, "t");
		hands.type("안녕");
		EXPECT_FALSE(window.captured());
		hands.tap(Key::Enter, SDLK_RETURN);
		ASSERT_EQ(game.chat.history.size(), 1u);
		EXPECT_EQ(game.chat.history[0].text, "안녕");
		EXPECT_TRUE(caught());

		Vec3 before = program->world.stage.body.world_at();
		hands.press(Key::W, SDLK_w);
		hands.wait(20, 0.05);
		hands.release(Key::W, SDLK_w);
		hands.wait(10, 0.05);
		place = program->world.stage.body.world_at();
		EXPECT_GT(glm::distance(place, before), 2);

		clock = game.player.state.clock;
		hands.close_window();
		EXPECT_FALSE(hands.running);
	}

	auto  program = started(folder);
	Hands hands(*program);
	ASSERT_TRUE(hands.wait_for("▶ 가람별  Lv.1"));
	EXPECT_FALSE(program->game.names.check("가람별")) << "the name is taken now";

	// When the save was damaged while the game ran, loading it leads back to the title, with the mouse free.
	std::string path = program->game.saves.slot_path("1"), kept = *SafeFile::load(path);
	SafeFile::store(path, "{");
	hands.click("가람별");
	hands.wait(2);
	ASSERT_TRUE(hands.see("⚠ 읽을 수 없는 저장 (1번 칸)"));
	EXPECT_FALSE(program->window.captured());
	SafeFile::store(path, kept);
	hands.click(hands.see("⚠")->parent()->find("Delete")->on_screen().centre());
	ASSERT_TRUE(hands.see("정말 지울까?"));
	hands.tap(Key::Escape, SDLK_ESCAPE);
	EXPECT_FALSE(hands.see("정말 지울까?"));

	hands.click("가람별");
	hands.wait(5);
	EXPECT_TRUE(hands.see("체력"));
	EXPECT_LT(glm::distance(program->world.stage.body.world_at(), place), 0.5);
	EXPECT_NEAR(program->game.player.state.clock, clock, 1);
	EXPECT_TRUE(hands.wait_for("공짜로 돌리기!", 120)) << "today's free spin offers itself";
}

TEST(Start, needs_no_more_than_one_button_of_a_gamepad) {
	for (const char* device : {"컴퓨터 —", "폰 · 태블릿"}) {
		TempFolder folder;
		auto   program = started(folder, true);
		Hands  hands(*program);
		program->input.pads.push_back({});
		ASSERT_TRUE(hands.wait_for("무엇으로 할 거예요?"));
		while (!hands.see(device)->has_focus()) hands.press_pad(PadButton::Up);
		hands.press_pad(PadButton::A);
		ASSERT_TRUE(hands.see("+ 새 캐릭터 만들기"));
		hands.press_pad(PadButton::A);
		ASSERT_TRUE(hands.see("환영합니다")) << device;
		hands.press_pad(PadButton::A);
		ASSERT_TRUE(hands.see("조작법"));
		hands.press_pad(PadButton::A);
		hands.wait(10);
		EXPECT_TRUE(hands.see("모험가"));
		EXPECT_TRUE(hands.see("체력"));
	}
}

TEST(Start, two_games_in_one_program_share_nothing) {
	TempFolder folders[2];
	auto enter = [](Hands& hands) {
		hands.program.input.pads.push_back({});
		ASSERT_TRUE(hands.wait_for("무엇으로 할 거예요?"));
		for (int i = 0; i < 4; i++) hands.press_pad(PadButton::A);
		ASSERT_TRUE(hands.wait_for("이장:"));
		for (int line = 0; line < 5; line++) hands.press_pad(PadButton::A);
		hands.wait(30);
	};
	auto  left = started(folders[0], true), right = started(folders[1], true);
	Hands one(*left), other(*right);
	enter(one);
	enter(other);
	Vec3 stands = right->world.stage.body.world_at(), went = left->world.stage.body.world_at();
	left->heartbeat.time_scale(0.5);
	one.press(Key::W, SDLK_w);
	for (int i = 0; i < 60; i++) one.wait(), other.wait();
	EXPECT_GT(glm::distance(left->world.stage.body.world_at(), went), 1);
	EXPECT_LT(glm::distance(right->world.stage.body.world_at(), stands), 0.05);
	EXPECT_EQ(right->heartbeat.time_scale(), 1);

	one.close_window();
	left.reset();
	other.press(Key::W, SDLK_w);
	other.wait(60);
	EXPECT_GT(glm::distance(right->world.stage.body.world_at(), stands), 2);
}
