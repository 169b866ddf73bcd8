// The game's one random generator (PCG32): the same draws from the same seed on every machine.
// Each call is exactly one step, so that code may count its draws.
// Write one draw a statement: two among the arguments of one call run in an order of the compiler's choice.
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
