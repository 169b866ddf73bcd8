// Fills a room with people to look at: `robots N CODE|ADDRESS [x z]`. They walk about at the plaza or round that place,
// strike, talk and change clothes, until Ctrl+C. With "new" for the code the first one opens a room at the relay.
#include "../net/robot.h"

#include "net/lines/machine_doors.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

int main(int count, char** words) {
	if (count < 3) return std::fprintf(stderr, "usage: robots N CODE|ADDRESS [x z]\n"), 2;
	const Vec3        home{count > 4 ? std::atof(words[3]) : 0, 0, count > 4 ? std::atof(words[4]) : 14};
	std::string       room = words[2];
	auto              doors = machine_doors();
	constexpr double  FRAME = 1 / 30.0;  // s
	auto              pause = [] { std::this_thread::sleep_for(std::chrono::microseconds(int64_t(FRAME * 1e6))); };

	std::vector<std::unique_ptr<Robot>> all;
	for (int i = 1; i <= std::clamp(std::atoi(words[1]), 1, 29); i++) {
		Net& net = all.emplace_back(std::make_unique<Robot>(*doors, i, home))->net;
		net.join_failed.connect([i](std::string why) { std::printf("%d: %s\n", i, why.c_str()); });
	}
	for (auto& one : all) {  // only after all bodies were made: that takes so long that an open line would be given up
		Robot& robot = *one;
		if (room == "new") {
			room = robot.net.host_online().code;
			for (int frame = 0; frame < 300 && !robot.net.connected() && !robot.net.alone(); frame++) robot.live(FRAME), pause();
			std::printf("%s\n", room.c_str());
			std::fflush(stdout);
			continue;
		}
		Net::Room entered = contains(room, ".") ? robot.net.join_game(room) : robot.net.join_online(room);
		if (!entered) return std::fprintf(stderr, "%s\n", entered.reason.c_str()), 1;
	}
	while (true) {
		size_t here = 0;
		for (auto& robot : all) robot->live(FRAME), here += !robot->net.alone();
		if (!here) return std::puts("Nobody is left in the room."), 0;
		pause();
	}
}
