// The game's one random generator (PCG32): the same seed gives the same numbers on every machine. Each call takes exactly
// one step, so that code may count its draws. Draw only once in a statement: the compiler chooses in which order the
// arguments of one call are worked out, and so which draw comes first.
#pragma once
#include <cstdint>

class Random {
public:
	explicit Random(int64_t seed = 0) { reseed(seed); }

	void     reseed(int64_t seed);
	uint32_t bits();                          // 0 .. 2³² - 1
	double   real();                          // [0, 1)
	double   real(double low, double high);   // [low, high)
	int64_t  whole(int64_t low, int64_t high); // low and high included

private:
	uint64_t _state = 0;
};

int64_t unpredictable_seed();  // 31 bits from the system, never 0
