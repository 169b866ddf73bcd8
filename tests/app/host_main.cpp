// A game without a window whose player keeps a room: `host [CODE]`, or is a friend's guest: `host CODE guest`. It prints the
// room's code, then who comes and goes, and what they say. DURUNG_RELAY tells where the relay is.
#include "app/program.h"
#include "net/lines/machine_doors.h"
#include "rules/player/player.h"

#include "../temp_folder.h"

#include <chrono>
#include <cstdio>
#include <thread>
#include <utility>

int main(int count, char** words) {
	std::setvbuf(stdout, nullptr, _IOLBF, 0);
	TempFolder folder;
	Program    program({.folders = {PACKAGE_DIR, folder.path}, .headless = true, .doors = machine_doors(Reach::ThisMachine), .title = false});
	bool       ready = false;
	program.world.ready.connect([&] { ready = true; });
	while (!ready) program.frame(1 / 30.0);
	const bool guest = count > 2;
	program.game.player.state.name = guest ? "손님" : "방장";
	Net& net = program.net;
	net.joined.connect([&](PeerId who) { std::printf("+%s\n", net.name_of(who).c_str()); });
	net.left.connect([](PeerId, std::string name) { std::printf("-%s\n", name.c_str()); });
	net.said.connect([](PeerId, std::string name, std::string text) { std::printf("%s: %s\n", name.c_str(), text.c_str()); });
	net.join_failed.connect([](std::string why) { std::printf("!%s\n", why.c_str()); });
	bool told = false;
	guest ? net.join_online(words[1]) : net.host_online(count > 1 ? words[1] : "");
	constexpr double FRAME = 1 / 30.0, LONELY = 60;  // s; a player who is alone for so long won't get back into their room, and the program ends
	double           alone = 0;
	for (auto next = std::chrono::steady_clock::now(); program.frame(FRAME) && alone < LONELY;) {
		alone = net.alone() ? alone + FRAME : 0;
		if (net.connected() && !std::exchange(told, true)) std::puts(net.room_code().c_str());
		std::this_thread::sleep_until(next += std::chrono::microseconds(int64_t(FRAME * 1e6)));
	}
}
