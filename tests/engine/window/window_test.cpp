// A panel with every widget, drawn in a real window. `UI_PICTURE=file.png` keeps the picture to look at.
#include "../../proving/panel.h"
#include "engine/window/returned_keys.h"

#include <gtest/gtest.h>

#include <GLES3/gl3.h>
#include <SDL.h>

#include <cstdlib>
#include <fstream>

TEST(Window, draws_a_panel_with_every_widget) {
	Input  input;
	Window window{input, {.title = "모라칸 RPG", .size = {1280, 720}, .vsync = false}};
	if (window.headless()) GTEST_SKIP() << "no display here";

	Font font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui   ui{window, input, font};
	Panel& left = Proving::boards(ui).left;

	std::shared_ptr<Texture> picture;
	for (int frame = 0; frame < 2; frame++) {
		window.poll();
		input.deliver();
		ui.layout();
		glBindFramebuffer(GL_FRAMEBUFFER, 0);
		glClearColor(0.35f, 0.5f, 0.42f, 1);
		glClear(GL_COLOR_BUFFER_BIT);
		ui.draw();
		picture = window.photograph();
		window.show();
	}
	EXPECT_EQ(glGetError(), 0u);
	if (const char* path = std::getenv("UI_PICTURE")) std::ofstream(path, std::ios::binary) << png_bytes(*picture);

	ASSERT_EQ(picture->width, int(window.size().x));
	auto near = [&](Vec2 at, Colour want) {
		Colour is = picture->get(int(at.x), int(at.y));
		return std::abs(is.r - want.r) + std::abs(is.g - want.g) + std::abs(is.b - want.b) < 0.05;
	};
	EXPECT_TRUE(near({5, 5}, {0.35, 0.5, 0.42})) << "nothing beside the panels";
	Rect frame = left.on_screen();
	EXPECT_TRUE(near(frame.at + Vec2{frame.size.x / 2, 0}, left.style->border)) << "a border on whole pixels";
	EXPECT_TRUE(near(frame.at + Vec2{frame.size.x / 2, 1}, left.style->border));
	int bright = 0;  // how many bright pixels the letters of the title have
	for (int y = 40; y < 90; y++)
		for (int x = int(frame.left()); x < int(frame.right()); x++) bright += near({x, y}, {1, 0.85, 0.45});
	EXPECT_GT(bright, 500);
}

TEST(Window, hands_on_what_the_system_reports) {
	Input  input;
	Window window{input, {.size = {640, 360}, .vsync = false}};
	if (window.headless()) GTEST_SKIP() << "no display here";
	struct Ear : Tracked {} ear;
	std::vector<Event> heard;
	input.listen(ear, [&](const Event& event) {
		if (event.by_finger() || event.about_key() || event.kind == Event::CloseAsked) heard.push_back(event);
		return false;
	});
	auto frame = [&] {
		heard.clear();
		window.poll();
		input.deliver();
	};
	frame();

	struct { SDL_Keycode code; SDL_Scancode place; Key key, physical; } keys[] = {
		{SDLK_q, SDL_SCANCODE_Q, Key::Q, Key::Q},
		{0x3142, SDL_SCANCODE_Q, Key::Q, Key::Q},        // ㅂ on a keyboard that writes Hangul
		{SDLK_a, SDL_SCANCODE_Q, Key::A, Key::Q},        // a French one
		{SDLK_F12, SDL_SCANCODE_F12, Key::F12, Key::F12},
		{SDLK_KP_ENTER, SDL_SCANCODE_KP_ENTER, Key::KeypadEnter, Key::KeypadEnter},
		{SDLK_SEMICOLON, SDL_SCANCODE_SEMICOLON, Key::Other, Key::Other},
	};
	for (auto& k : keys) {
		SDL_Event event{};
		event.type = SDL_KEYDOWN;
		event.key.keysym.sym = k.code;
		event.key.keysym.scancode = k.place;
		SDL_PushEvent(&event);
		frame();
		ASSERT_EQ(heard.size(), 1u);
		EXPECT_EQ(heard[0].key, k.key) << int(k.code);
		EXPECT_EQ(heard[0].physical, k.physical) << int(k.code);
	}

	auto finger = [&](uint32_t type, SDL_FingerID id) {
		SDL_Event event{};
		event.type = type;
		event.tfinger.fingerId = id;
		event.tfinger.x = 0.5f;
		SDL_PushEvent(&event);
		frame();
		return heard.at(0).pointer;
	};
	EXPECT_EQ(finger(SDL_FINGERDOWN, 9001), 0);
	EXPECT_EQ(finger(SDL_FINGERDOWN, 77), 1);
	EXPECT_EQ(finger(SDL_FINGERUP, 9001), 0);
	EXPECT_EQ(finger(SDL_FINGERMOTION, 77), 1) << "a finger keeps its number when another one leaves";
	EXPECT_EQ(finger(SDL_FINGERDOWN, 5), 0);
	EXPECT_EQ(heard[0].at.x, window.size().x / 2);

	SDL_Event quit{};
	quit.type = SDL_QUIT;
	SDL_PushEvent(&quit);
	frame();
	EXPECT_EQ(heard.at(0).kind, Event::CloseAsked);
}

// Otherwise the input method goes on with the syllable that the field has finished already: 가, a click and ㄴ became 가간.
TEST(Window, a_click_into_the_field_ends_the_input_methods_syllable) {
	Input  input;
	Window window{input, {.size = {640, 360}, .vsync = false}};
	if (window.headless()) GTEST_SKIP() << "no display here";
	Font font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui   ui{window, input, font};
	auto& field = ui.layer(Layers::HUD).add<Field>();
	ui.layout();
	field.take_focus();
	for (auto& event : {composing("가"), mouse_down(field.on_screen().centre())}) {
		EXPECT_TRUE(SDL_IsTextInputActive());
		input.push(event);
		input.deliver();
	}
	EXPECT_FALSE(SDL_IsTextInputActive());
	ui.layout();
	EXPECT_TRUE(SDL_IsTextInputActive());
	EXPECT_EQ(*field.text, "가");
}

TEST(ReturnedKeys, what_ends_a_syllable_comes_after_it) {
	struct { const char *composed, *text, *then, *written; } cases[] = {{"글", " ", "글", "글 "}, {"ㅋ", "!", "ㅋ", "ㅋ!"}, {"", "1", "2", "12"}};
	for (auto& c : cases) {
		Input        input;
		ReturnedKeys keys;
		std::string  written;
		struct Ear : Tracked {} ear;
		input.listen(ear, [&](const Event& event) { written += event.text; return true; });
		auto compose = [&](const char* syllable) {
			SDL_Event event{};
			event.type = SDL_TEXTEDITING;
			SDL_strlcpy(event.edit.text, syllable, sizeof event.edit.text);
			keys.hear(event);
		};
		compose(c.composed);
		for (const char* text : {c.text, c.then})
			if (!keys.holds(text)) input.push(typed(text));
		compose("");
		keys.deliver(input);
		input.deliver();
		EXPECT_EQ(written, c.written);
	}
}
