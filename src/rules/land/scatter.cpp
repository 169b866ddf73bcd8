#include "rules/land/scatter.h"

#include <algorithm>

#include "core/stable_hash.h"
#include "core/text.h"

namespace {

double unit(const std::string& seed, int index, int salt) {
	return double(StableHash::fnv(fill("%s#%d#%d", seed, index, salt)) % 100003) / 100002.0;
}

}  // namespace

std::vector<Scatter::Spot> Scatter::placements(const std::string& seed, int count, double radius) {
	std::vector<Spot> spots;
	for (int i = 0; i < count; i++) {
		double angle = unit(seed, i, 1) * TAU;
		double away  = std::sqrt(unit(seed, i, 2)) * std::max(radius, 0.0);  // the root spreads them evenly
		spots.push_back({
			.pos   = {std::cos(angle) * away, 0, std::sin(angle) * away},
			.yaw   = unit(seed, i, 3) * TAU,
			.scale = blend(0.72, 1.45, unit(seed, i, 4)),
			.mix   = unit(seed, i, 5),
		});
	}
	return spots;
}

std::vector<Scatter::Spot> Scatter::moved(std::vector<Spot> spots, Vec3 by) {
	for (Spot& spot : spots) spot.pos += by;
	return spots;
}

bool Scatter::inside_rect(double x, double z, Vec2 center, double half, double margin) {
	double edge = std::max(half, 0.0) + std::max(margin, 0.0);
	return std::abs(x - center.x) < edge && std::abs(z - center.y) < edge;
}

std::vector<Scatter::Spot> Scatter::outside_rect(std::vector<Spot> spots, Vec2 center, double half, double margin) {
	std::erase_if(spots, [&](const Spot& s) { return inside_rect(s.pos.x, s.pos.z, center, half, margin); });
	return spots;
}

Scatter::Split Scatter::split_individual(const std::vector<Spot>& spots, int every_n) {
	Split split;
	for (size_t i = 0; i < spots.size(); i++)
		(every_n > 0 && i % size_t(every_n) == 0 ? split.solo : split.batch).push_back(spots[i]);
	return split;
}

Scatter::Fade Scatter::fade_range(double far_plane) {
	double far = std::max(far_plane, 1.0);
	return {far * 0.7, far * 0.92};
}
