#include "core/random.h"

#include <random>

namespace {
constexpr uint64_t FACTOR = 6364136223846793005u;
constexpr uint64_t STEP   = 1442695040888963407u;
}  // namespace

void Random::reseed(int64_t seed) {
	_state = 0;
	bits();
	_state += static_cast<uint64_t>(seed);
	bits();
}

uint32_t Random::bits() {
	uint64_t old = _state;
	_state       = old * FACTOR + STEP;
	auto mixed   = static_cast<uint32_t>(((old >> 18) ^ old) >> 27);
	auto turn    = static_cast<uint32_t>(old >> 59);
	return (mixed >> turn) | (mixed << (-turn & 31));
}

double Random::real() { return bits() * (1.0 / 4294967296.0); }

double Random::real(double low, double high) { return low + real() * (high - low); }

int64_t Random::whole(int64_t low, int64_t high) {
	uint32_t drawn = bits();
	if (high <= low) return low;
	uint64_t count = static_cast<uint64_t>(high) - static_cast<uint64_t>(low) + 1;
	// A multiplication instead of a remainder: no rejected draws, and the error is below count / 2³².
	return low + static_cast<int64_t>(count > 0xFFFFFFFFu ? drawn : (drawn * count) >> 32);
}

int64_t unpredictable_seed() {
	std::random_device system;
	int64_t seed = system() & 0x7FFFFFFF;
	return seed ? seed : 1;
}
