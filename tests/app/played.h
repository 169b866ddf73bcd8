// A new character past the chief's welcome, in a game with files of its own.
#pragma once
#include "hands.h"

#include "../temp_folder.h"

#include <optional>

struct Played : TempFolder {
	std::unique_ptr<Program> program;
	std::optional<Hands>     hands;
	std::string              heard;  // all toasts

	explicit Played(const std::string& name, const std::string& config = "{}", bool headless = true) {
		put("settings.json", R"({"light_gfx": true, "asked": true, "auto_gfx": false})");
		put("config.json", config);
		put("device", "my-machine");
		start(headless);
		hands->click("+ 새 캐릭터");
		hands->type(name);
		tap(Key::Enter, SDLK_RETURN);
		tap(Key::Enter, SDLK_RETURN);
		hands->wait_for("이장:");
		for (int line = 0; line < 4; line++) tap(Key::Enter, SDLK_RETURN);
		hands->wait(10);
	}

	void start(bool headless = true) {
		hands.reset();
		program.reset();
		Vec2 size = headless ? Vec2{1280, 720} : Vec2{480, 270};  // a small window, because many machines that run tests have no graphics card
		program   = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, path}, .headless = headless, .size = size});
		program->game.clock.stop();
		program->world.stage.toast.connect([this](std::string text) { heard += text + "\n"; });
		hands.emplace(*program);
		hands->wait_for("+ 새 캐릭터 만들기");
	}
	void tap(Key key, SDL_Keycode code = SDLK_UNKNOWN) {
		hands->tap(key, code);
		hands->wait(2);
	}
	void open_workshop() {
		program->input.push(key_down(Key::F1, false, true));
		hands->wait(2);
	}
};
