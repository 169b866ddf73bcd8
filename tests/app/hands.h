// Somebody who plays: looks for words on the screen, clicks, types, and takes pictures. Their events come from the
// window system's own queue, like anybody's.
#pragma once
#include "app/program.h"

#include <SDL.h>

#include <filesystem>
#include <fstream>

struct Hands {
	explicit Hands(Program& program) : program(program) {}
	Program& program;

	void wait(int frames = 1, double seconds = 1 / 60.0) {
		for (int i = 0; i < frames && running; i++) running = program.frame(seconds);
	}
	bool running = true;

	// The topmost button, label or field whose text holds these words; null when there is none.
	Element* see(std::string_view words) const {
		auto& layers = program.ui.layers();
		for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer)
			if (Element* found = see(**layer, words)) return found;
		return nullptr;
	}
	bool wait_for(std::string_view words, int frames = 3000) {
		for (int i = 0; i < frames && running && !see(words); i++) wait();
		wait(2);
		return see(words);
	}

	void click(std::string_view words) {
		Element* target = see(words);
		if (!target) return;
		click(target->on_screen().centre());
	}
	void click(Vec2 at) {
		at *= program.window.pixel_scale();
		SDL_Event event{};
		event.type     = SDL_MOUSEMOTION;
		event.motion.x = int(at.x), event.motion.y = int(at.y);
		SDL_PushEvent(&event);
		for (auto type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
			event               = {};
			event.type          = type;
			event.button.button = SDL_BUTTON_LEFT;
			event.button.x = int(at.x), event.button.y = int(at.y);
			SDL_PushEvent(&event);
			wait();
		}
	}
	void key(SDL_Keycode code, bool down = true, bool up = true) {
		SDL_Event event{};
		event.key.keysym = {SDL_GetScancodeFromKey(code), code, 0, 0};
		for (auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
			if (type == SDL_KEYDOWN ? !down : !up) continue;
			event.type = type;
			SDL_PushEvent(&event);
			wait();
		}
	}
	void type(const std::string& text) {
		SDL_Event event{};
		event.type = SDL_TEXTINPUT;
		SDL_strlcpy(event.text.text, text.c_str(), sizeof event.text.text);
		SDL_PushEvent(&event);
		wait();
	}

	void photograph(const std::string& path) const {
		if (auto picture = program.photograph()) std::ofstream(path, std::ios::binary) << png_bytes(*picture);
	}

private:
	static Element* see(const Element& root, std::string_view words) {
		if (!root.visible) return nullptr;
		for (auto& child : root.children()) {
			if (!child->visible) continue;
			std::string text;
			if (auto* button = dynamic_cast<Button*>(child.get())) text = button->text;
			if (auto* label = dynamic_cast<Label*>(child.get())) text = label->text;
			if (auto* field = dynamic_cast<Field*>(child.get())) text = field->typed() + field->placeholder;
			if (!text.empty() && text.find(words) != text.npos) return child.get();
			if (Element* found = see(*child, words)) return found;
		}
		return nullptr;
	}
};
