// A fixed piece of arithmetic to measure machines by. An idle one of 2026 takes 0.17 ms for it.
#pragma once
#include <cmath>

inline double reference_work() {
	double sum = 0;
	for (int i = 1; i <= 20000; i++) sum += std::sqrt(i + sum * 0.5);
	return sum;
}
