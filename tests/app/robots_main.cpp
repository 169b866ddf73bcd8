// Fills a room with people to look at: `robots N CODE|ADDRESS [x z]`. They walk about at the plaza or round that place,
// strike, talk and change clothes, until Ctrl+C.
#include "../net/robot.h"

#include "net/lines/machine_doors.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

int main(int count, char** words) {
	if (count < 3) return std::fprintf(stderr, "usage: robots N CODE|ADDRESS [x z]\n"), 2;
	const Vec3        home{count > 4 ? std::atof(words[3]) : 0, 0, count > 4 ? std::atof(words[4]) : 14};
	const std::string room = words[2];
	auto              doors = machine_doors();

	std::vector<std::unique_ptr<Robot>> all;
	for (int i = 0; i < std::clamp(std::atoi(words[1]), 1, 29); i++) {
		Robot& robot = *all.emplace_back(std::make_unique<Robot>(*doors, i + 1, home));
		robot.net.join_failed.connect([i](std::string why) { std::printf("%d: %s\n", i + 1, why.c_str()); });
		Net::Room entered = contains(room, ".") ? robot.net.join_game(room) : robot.net.join_online(room);
		if (!entered) return std::fprintf(stderr, "%s\n", entered.reason.c_str()), 1;
	}
	constexpr double FRAME = 1 / 30.0;  // s
	for (auto next = std::chrono::steady_clock::now();;) {
		size_t here = 0;
		for (auto& robot : all) robot->live(FRAME), here += !robot->net.alone();
		if (!here) return std::puts("Nobody is left in the room."), 0;
		std::this_thread::sleep_until(next += std::chrono::microseconds(int64_t(FRAME * 1e6)));
	}
}
