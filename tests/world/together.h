// A host and a guest, each with a world of its own, who hear each other's calls.
#pragma once
#include "../net/ether.h"
#include "whole_world.h"

#include "actors/monsters/monster_body.h"

struct Together {
	static constexpr PeerId GUEST = 2;

	Ether       ether;
	Ether::Door host_door{ether}, guest_door{ether};
	WholeWorld  host, guest;

	explicit Together(const std::string& level = "light", const Window::Options& screen = {.headless = true},  // of the host
	                  const std::string& guests_level = "light")
		: host(level, screen, &host_door), guest(guests_level, {.headless = true}, &guest_door) {
		host.game.player.state.name  = "철수";
		guest.game.player.state.name = "영희";
		meet();
	}
	void meet() {
		host.net.host_game();
		guest.net.join_game("127.0.0.1");
		pass(60);
	}
	void pass(int frames, double seconds = 1 / 60.0) {
		for (int i = 0; i < frames; i++) {
			ether.pass(seconds);
			host.run(1, seconds);
			guest.run(1, seconds);
		}
	}
	static MonsterBody& rabbit(WholeWorld& w, const std::string& key, const Vec3& beside = {0, 0, -3}) {
		Stage& stage = w.world->stage;
		return stage.monsters.make(w.game.data.monsters["grass_rabbit"], stage.body.world_at() + beside, {}, stage.root(), key);
	}
};
