/*
 * Computes places and heights on the paving from fixed distances to the plaza's middle and the
 * origin.
 */
#include "world/village/paving.h"

#include <algorithm>

Vec3 Paving::market_slot(int index) {
	double angle = TAU * index / MARKET_SLOTS + PI / 4;
	return PLAZA + Vec3{std::cos(angle), 0, std::sin(angle)} * 11.0;
}

double Paving::seller_y(double foot_offset) { return SLOT_TOP + std::max(foot_offset, 0.0); }

double Paving::light_y(const Vec3& at, double radius) {
	// Measured from the spot's nearest edge: 19 m away with a radius of 6 counts as 13, which
	// gives SLOT_TOP.
	double to_plaza = std::hypot(at.x - PLAZA.x, at.z - PLAZA.z) - radius;
	double to_dirt  = std::hypot(at.x, at.z) - radius;
	double top      = to_plaza < 13.6 ? SLOT_TOP : to_plaza < 16 ? 0.31 : to_dirt < DIRT_RADIUS ? DIRT_TOP : 0;
	return top + 0.015;
}
