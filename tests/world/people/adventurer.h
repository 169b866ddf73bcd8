// Somebody who plays by mouse and keys alone: walks, talks, goes through windows, hunts.
#pragma once
#include "../combat/fighter.h"

#include "actors/people/npc_body.h"
#include "engine/ui/widgets.h"

struct Adventurer : Fight {
	PlayerBody& body = w.stage.body;
	double      pressed_at = 0;  // s, the last button

	explicit Adventurer(const Window::Options& screen = {.headless = true}) : Fight(screen) {
		_since = game.clock.seconds();
		ui.clicked.connect(w, [this] { pressed_at = game.clock.seconds(); });
	}
	double played() const { return game.clock.seconds() - _since; }  // s

	void press(Key key, int frames = 10) {
		input.push(key_down(key));
		run(2);
		ui.layout();
		input.push(key_up(key));
		run(frames);
		ui.layout();
	}
	bool choose(std::string_view words) {  // in the open window
		for (int i = 0; i < 100; i++) {
			auto* button = dynamic_cast<Button*>(ui.focused());
			if (button && contains(*button->text, words)) return run(25), press(Key::Enter), true;  // reads first: a second Enter within 0.35 s wouldn't count
			press(Key::Down, 2);
		}
		return false;
	}

	double far_from(const Vec3& place) const { return flat_distance(place, body.world_at()); }
	void   face(const Vec3& place) {
		const Vec3 way = place - body.world_at();
		body.camera.yaw(std::atan2(-way.x, -way.z));
	}
	// Walks straight on, and round everything that is in the way: each time past its other side and in a wider bow. A
	// player who dies gets up and goes on.
	bool walk_to(const Vec3& place, double near) {
		Vec3   before = body.world_at();
		double side = 1.4;
		int    bow = 0, aside = 0;  // half seconds
		for (int half_seconds = 0; half_seconds < 600; half_seconds++) {
			if (far_from(place) <= near) return input.push(key_up(Key::W)), run(2), true;
			face(place);
			if (aside > 0) body.camera.yaw(body.cam_yaw() + side);
			input.push(key_down(Key::W));
			run(30);
			const bool stuck = who.hp > 0 && glm::distance(before, body.world_at()) < 0.8;
			if (aside > 0) aside--;
			else if (stuck) side = -side, aside = bow += 2;
			before = body.world_at();
		}
		input.push(key_up(Key::W));
		return false;
	}
	bool talk_to(const char* npc) {
		NpcBody& somebody = *w.villagers.find(npc);
		if (!walk_to(somebody.world_at(), 1.8)) return false;
		face(somebody.world_at());
		run(20);
		press(Key::Enter);
		return true;
	}

	MonsterBody* prey() const {
		MonsterBody* nearest = nullptr;
		for (auto& monster : w.monsters.all())
			if (monster->hp > 0 && !monster->data.boss && monster->data.level <= who.state.level + 2 && far_from(monster->world_at()) < (nearest ? far_from(nearest->world_at()) : 40)) nearest = monster.get();
		return nearest;
	}
	void hunt() {  // on the meadow, for a moment
		const Vec3 meadow = game.data.zones["rabbit_meadow"].origin;
		if (who.hp <= 0) return run(60);
		if (far_from(meadow) > 30 && !prey()) return void(walk_to(meadow, 12));
		if (who.hp < who.hp_max / 3) input.tap(Key::C);  // drinks
		if (MonsterBody* monster = prey()) fight(*monster);
		else run(30);
	}

private:
	double _since;
};
