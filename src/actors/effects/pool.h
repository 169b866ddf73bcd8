// A set of things that are made in advance and used in turn, so that nothing has to be made during a fight. Each has an
// `age`: seconds since it was shown, or RESTING while it isn't shown.
#pragma once
#include <algorithm>
#include <vector>

inline constexpr double RESTING = 1e9;

// A thing that rests; if there is none, the one that has been shown for longest. Null when the pool is empty.
template <class Thing>
Thing* next_of(std::vector<Thing>& pool) {
	auto found = std::max_element(pool.begin(), pool.end(), [](auto& a, auto& b) { return a.age < b.age; });
	return found == pool.end() ? nullptr : &*found;
}
