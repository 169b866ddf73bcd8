// Somebody with a wooden club who fights by mouse and keys.
#pragma once
#include "../whole_world.h"

#include "actors/monsters/monster_body.h"
#include "core/text.h"

struct Fight : WholeWorld {
	Player& who  = game.player;
	World&  w    = *world;
	Vec3    spot = w.stage.terrain.snap({-30, 0, 150});  // beside the meadow

	explicit Fight(const Window::Options& screen = {.headless = true}) : WholeWorld("light", screen) {
		game.platform.juice_level = 0;  // no hitstops: they last real time, and the test runs faster than that
		who.reset_all();
		who.state.save_seed = 7;
		who.add_item("wooden_club");
		who.equip_item("wooden_club");
		w.warps.go(spot, 0);
		run(30);
	}

	MonsterBody& monster(const char* id, const Vec3& from_player, int64_t hp = 0) {
		Monster record = game.data.monsters[id];
		if (hp > 0) record.hp = hp, record.boss = true;
		auto& made = w.monsters.make(record, w.stage.terrain.snap(w.stage.body.world_at() + from_player), {}, w.stage.root());
		made.sleep(false);
		return made;
	}
	void click() {
		input.push(mouse_down({0, 0}));
		input.push(mouse_up({0, 0}));
	}
	// Turns to it, walks up to it and strikes for a tenth of a second; steps aside when it is about to strike.
	void fight(const MonsterBody& monster) {
		PlayerBody& body = w.stage.body;
		Vec3        way  = monster.world_at() - body.world_at();
		double      far  = std::hypot(way.x, way.z);
		body.camera.yaw(std::atan2(-way.x, -way.z));
		input.push(far > 2.2 ? key_down(Key::W) : key_up(Key::W));
		if (far < 2.6) click();
		if (far < 3.2 && monster.winding_up() && ++_warned == 4) input.tap(Key::E);
		if (!monster.winding_up()) _warned = 0;
		run(6);
	}
	bool heard(std::string_view words) const {
		return std::any_of(toasts.begin(), toasts.end(), [&](auto& toast) { return contains(toast, words); });
	}

private:
	int _warned = 0;
};
