// A host and a guest, each with a world of its own, who hear each other's calls.
#pragma once
#include "../net/ether.h"
#include "whole_world.h"

struct Together {
	static constexpr PeerId GUEST = 2;

	Ether       ether;
	Ether::Door host_door{ether}, guest_door{ether};
	WholeWorld  host, guest;

	explicit Together(const std::string& level = "light", const Window::Options& screen = {.headless = true})  // of the host
		: host(level, screen, &host_door), guest("light", {.headless = true}, &guest_door) {
		host.game.player.state.name  = "철수";
		guest.game.player.state.name = "영희";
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
};
