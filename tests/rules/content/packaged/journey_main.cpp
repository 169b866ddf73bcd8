// Prints the way from level 1 to 100. After ./test: build/journey
#include <cstdio>
#include "journey.h"

int main() {
	double hours = 0;
	std::printf("%5s %6s %5s %7s %6s %9s  %s\n", "level", "kills", "falls", "minutes", "hours", "gold", "where and what is new");
	for (const Day& day : Journey().travel()) {
		hours += day.minutes / 60;
		std::printf("%5d %6d %5d %7.1f %6.1f %9lld  %s:", day.level, day.kills, day.falls, day.minutes, hours, static_cast<long long>(day.gold), day.zone.c_str());
		for (const std::string& news : day.news) std::printf(" %s.", news.c_str());
		std::printf("\n");
	}
}
