// Plays the game for a test: looks for words on the screen, clicks, types, and takes pictures. When there is a window, the
// events go through its own queue, like those of a real player.
#pragma once
#include "app/program.h"
#include "core/text.h"

#include <SDL.h>

#include <filesystem>
#include <fstream>

// Drives a Program from outside: finds elements by the text they show, turns clicks, keys and text
// into events, and plays frames so that the program can answer. Input goes through send(), which
// picks the window's queue or the program's own; gamepad buttons go straight to the latter.
// Nothing happens between calls, since time passes only in wait(). The Program is borrowed and
// must outlive this.
struct Hands {
	explicit Hands(Program& program) : program(program) {}

	Program& program;
	bool     running = true;

	// Once a frame returns false, `running` stays false, and later waits return at once.
	void wait(int frames = 1, double seconds = 1 / 60.0) {
		for (int i = 0; i < frames && running; i++) {
			program.game.clock.advance(seconds);  // does nothing while the clock runs by itself
			running = program.frame(seconds);
		}
	}

	// The topmost button, label or field whose text holds these words; null when there is none.
	Element* see(std::string_view words) const {
		auto& layers = program.ui.layers();
		for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
			if (Element* found = see(**layer, words)) return found;
			// A visible layer that hides the world also ends the search, so words on layers
			// beneath it are not found.
			if ((*layer)->visible && (*layer)->hides_world) return nullptr;
		}
		return nullptr;
	}
	bool wait_for(std::string_view words, int frames = 3000) {
		for (int i = 0; i < frames && running && !see(words); i++) wait();
		// Looks again after two more frames, so words that only flashed up give false.
		wait(2);
		return see(words);
	}

	void click(std::string_view words) {
		Element* target = see(words);
		if (!target) return;
		// Scrolls every list around the target, then plays a frame before its place is read, as
		// the scrolling moves it.
		for (Element* around = target->parent(); around; around = around->parent())
			if (auto* list = dynamic_cast<Scroll*>(around)) list->show(*target);
		wait();
		click(target->on_screen().centre());
	}
	void click(Vec2 at) {
		// SDL gets device pixels, the headless event keeps the interface's own units: at a scale
		// of 2, {100, 50} is sent to SDL as 200, 100.
		Vec2 device = at * program.window.pixel_scale();
		SDL_Event event{};
		event.type     = SDL_MOUSEMOTION;
		event.motion.x = int(device.x), event.motion.y = int(device.y), event.motion.xrel = 1;
		send(event, mouse_move(at));
		event               = {};
		event.type          = SDL_MOUSEBUTTONDOWN;
		event.button.button = SDL_BUTTON_LEFT;
		event.button.x = int(device.x), event.button.y = int(device.y);
		send(event, mouse_down(at));
		wait();
		event.type = SDL_MOUSEBUTTONUP;
		send(event, mouse_up(at));
		wait();
	}
	void press(Key key, SDL_Keycode code) { turn_key(SDL_KEYDOWN, code, key_down(key)); }
	void release(Key key, SDL_Keycode code) { turn_key(SDL_KEYUP, code, key_up(key)); }
	// Without a letter, type() plays no frame, so press and release reach the same frame; with
	// one, a frame lies between them.
	void tap(Key key, SDL_Keycode code, const std::string& letter = "") {  // with the letter that the key writes
		press(key, code);
		type(letter);
		release(key, code);
		wait();
	}
	void type(const std::string& text) {
		// One event for each character, since the text field of an SDL event is a small fixed
		// buffer.
		for (char32_t letter : characters(text)) {
			SDL_Event event{};
			event.type = SDL_TEXTINPUT;
			SDL_strlcpy(event.text.text, from_character(letter).c_str(), sizeof event.text.text);
			send(event, typed(from_character(letter)));
		}
		if (!text.empty()) wait();
	}
	void compose(const std::string& syllable) {  // not settled yet
		SDL_Event event{};
		event.type = SDL_TEXTEDITING;
		SDL_strlcpy(event.edit.text, syllable.c_str(), sizeof event.edit.text);
		send(event, composing(syllable));
		wait();
	}
	void press_pad(PadButton button) {
		program.input.push(pad_down(button));
		program.input.push({.kind = Event::PadUp, .pad_button = button});
		wait(2);
	}
	void close_window() {
		SDL_Event event{};
		event.type = SDL_QUIT;
		send(event, {.kind = Event::CloseAsked});
		wait(2);
	}

	void photograph(const std::string& path) const {
		if (auto picture = program.photograph()) std::ofstream(path, std::ios::binary) << png_bytes(*picture);
	}

private:
	void send(SDL_Event& event, const Event& headless) {
		if (program.window.headless()) program.input.push(headless);
		else SDL_PushEvent(&event);
	}
	void turn_key(Uint32 type, SDL_Keycode code, const Event& headless) {
		SDL_Event event{};
		event.type       = type;
		event.key.keysym = {SDL_GetScancodeFromKey(code), code, 0, 0};
		send(event, headless);
	}

	// Depth first: a child is tested before what it holds, and the root's own text never is.
	static Element* see(const Element& root, std::string_view words) {
		if (!root.visible) return nullptr;
		for (auto& child : root.children()) {
			if (!child->visible) continue;
			std::string text;
			if (auto* button = dynamic_cast<Button*>(child.get())) text = button->text;
			if (auto* label = dynamic_cast<Label*>(child.get())) text = label->text;
			// A field is found by its placeholder even after something was typed.
			if (auto* field = dynamic_cast<Field*>(child.get())) text = field->typed() + field->placeholder;
			if (!text.empty() && contains(text, words)) return child.get();
			if (Element* found = see(*child, words)) return found;
		}
		return nullptr;
	}
};
