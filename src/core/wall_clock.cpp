#include "core/wall_clock.h"

#include "core/text.h"

#include <chrono>
#include <ctime>

int64_t WallClock::ticks_usec() const {
	if (_stopped) return _usec;
	using namespace std::chrono;
	return duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
}

int64_t WallClock::unix_time() const { return _stopped ? _unix_usec / 1000000 : static_cast<int64_t>(std::time(nullptr)); }

WallClock::Date WallClock::date() const {
	std::time_t now = static_cast<std::time_t>(unix_time());
	std::tm     local{};
	localtime_r(&now, &local);
	return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min, local.tm_sec};
}

int64_t WallClock::day_number() const {
	Date today = date();
	return days_since_1970(today.year, today.month, today.day);
}

std::string WallClock::stamp() const {
	Date now = date();
	return fill("%04d-%02d-%02d %02d:%02d", now.year, now.month, now.day, now.hour, now.minute);
}

void WallClock::stop_at(int64_t unix_seconds, int64_t usec) {
	_stopped   = true;
	_unix_usec = unix_seconds * 1000000;
	_usec      = usec;
}

void WallClock::advance(double seconds) {
	auto usec = static_cast<int64_t>(seconds * 1e6 + 0.5);
	_unix_usec += usec;
	_usec += usec;
}

int64_t days_since_1970(int year, int month, int day) {
	// The year is counted from March here: so the leap day is its last day, and all months before it have fixed lengths.
	int64_t y     = month <= 2 ? year - 1 : year;
	int64_t era   = (y >= 0 ? y : y - 399) / 400;
	int64_t in    = y - era * 400;
	int64_t march = (153 * (month + (month > 2 ? -3 : 9)) + 2) / 5 + day - 1;
	return era * 146097 + in * 365 + in / 4 - in / 100 + march - 719468;
}
