// Things that are made in advance and take turns, so that nothing is made in the heat of a fight.
// Each has an `age` in seconds since it was shown, RESTING while it isn't.
#pragma once
#include <algorithm>
#include <vector>

inline constexpr double RESTING = 1e9;

// One that rests, else the one that has been shown longest. Null for an empty pool.
template <class Thing>
Thing* next_of(std::vector<Thing>& pool) {
	auto found = std::max_element(pool.begin(), pool.end(), [](auto& a, auto& b) { return a.age < b.age; });
	return found == pool.end() ? nullptr : &*found;
}
