// Real time, which no slow motion touches, and the calendar.
#pragma once
#include <cstdint>
#include <string>

// The game has one, and hands it to all code that needs the time. A test can stop it and move it by hand.
class WallClock {
public:
	struct Date {
		int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;  // local time
	};

	int64_t ticks_usec() const;   // monotonic microseconds
	int64_t ticks_msec() const { return ticks_usec() / 1000; }
	double  seconds() const { return double(ticks_usec()) / 1e6; }  // monotonic
	int64_t unix_time() const;    // seconds
	Date    date() const;
	int64_t day_number() const;   // local calendar days since 1970-01-01
	std::string stamp() const;    // "2026-12-31 09:05"

	// For tests: time stands still at these values and moves only by `advance`. What is built for some milliseconds a frame
	// is then built in one frame, so that each frame of a test does the same on every machine.
	void stop_at(int64_t unix_seconds, int64_t usec = 0);
	void stop() { stop_at(unix_time(), ticks_usec()); }
	void advance(double seconds);

private:
	bool    _stopped = false;
	int64_t _unix_usec = 0, _usec = 0;
};

int64_t days_since_1970(int year, int month, int day);
