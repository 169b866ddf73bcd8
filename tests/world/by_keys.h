// Somebody who plays the whole world by keys alone.
#pragma once
#include "core/text.h"
#include "engine/ui/widgets.h"
#include "whole_world.h"

struct ByKeys : WholeWorld {
	Player& who = game.player;

	ByKeys() {
		world->session.start_new();
		who.state.name = "나그네";
		look();
	}

	void look(int frames = 2) {
		run(frames);
		ui.layout();
	}
	void tap(Key key, bool shift = false) {
		input.push(key_down(key, shift));
		look();
		input.push(key_up(key));
		look();
	}
	// Walks through the open window with the keys to the row that contains these words, and presses it.
	bool choose(std::string_view words, Key way = Key::Down) {
		for (int i = 0; i < 300; i++) {
			auto* button = dynamic_cast<Button*>(ui.focused());
			if (button && (contains(*button->text, words) || contains(button->tooltip, words))) return enter(), true;
			tap(way);
		}
		return false;
	}
	void enter() {
		run(25);  // reads first: a second Enter within 0.35 s wouldn't count
		tap(Key::Enter);
	}
	void agree() {  // a question begins at no, below yes
		tap(Key::Up);
		enter();
	}
	void go(const Vec3& to, double yaw = 0) {
		world->warps.go(to, yaw);
		look(90);
	}
	bool heard(std::string_view words) const {
		for (auto& text : toasts)
			if (contains(text, words)) return true;
		return false;
	}
	// The nearest site with a plot, of a kind.
	MapSite site(std::string_view kind) const {
		for (int ring = 2; ring < 9; ring++)
			for (Chunk chunk : WorldMap::chunks_around({}, ring))
				if (MapSite site = world->map.site_for(chunk); WorldMap::ring(chunk) == ring && site.kind == kind) return site;
		return {};
	}
};
