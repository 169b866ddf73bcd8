#include "rules/land/village_plan.h"

#include "core/random.h"

namespace {

using VillagePlan::Circle;
using VillagePlan::Circles;

struct Ring {
	double radius;
	int    spots;
	double offset;  // of the first spot, in radians
};
constexpr Ring HOUSE_RINGS[] = {{24.5, 16, 0.0}, {38.0, 16, 0.196}};
constexpr Ring STALL_RINGS[] = {{13.4, 24, 0.19}, {16.2, 24, 0.19}};

constexpr size_t MOST_STALLS = 6;
constexpr size_t MOST_CRATES = 12;

Circle on_ring(const Ring& ring, int i, double r) {
	double angle = ring.offset + TAU * i / ring.spots;
	return {std::cos(angle) * ring.radius, VillagePlan::PLAZA.y + std::sin(angle) * ring.radius, r};
}

bool touches(const Circle& a, const Circle& b) {
	double reach = a.r + b.r;
	return (a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z) < reach * reach;
}

}  // namespace

const Circles& VillagePlan::fixed_places() {
	static const Circles PLACES = {
		{0, 6, 16.5},     // plaza
		{0, -30, 13.5},   // hall
		{-26, -14, 10},   // shop
		{26, -14, 10},    // smithy
		{-22, 6, 2.6},    // well
		{-21, 15, 7},     // estate agency
		{0, -3, 2.6},     // notice board
	};
	return PLACES;
}

const Circles& VillagePlan::stall_blocks() {
	static const Circles BLOCKS = [] {
		Circles blocks = fixed_places();
		blocks[0].r    = 5.6;  // only the fountain in the plaza's middle
		for (int i = 0; i < 8; i++) blocks.push_back(on_ring({11.0, 8, 0}, i, STALL_R));  // kept for market day
		return blocks;
	}();
	return BLOCKS;
}

bool VillagePlan::fits(Circle spot, const Circles& placed, const Circles& blocks) {
	for (auto* others : {&blocks, &placed})
		for (auto& other : *others)
			if (touches(spot, other)) return false;
	return true;
}

bool VillagePlan::on_road(Circle spot, const std::vector<Vec2>& roads) {
	for (Vec2 road : roads) {
		bool ahead = spot.x * road.x + spot.z * road.y >= 0;
		if (ahead && std::abs(spot.x * road.y - spot.z * road.x) < ROAD_HALF + spot.r * 0.72) return true;
	}
	return false;
}

VillagePlan::Plan VillagePlan::plan(const std::vector<Vec2>& roads, Random* dice) {
	Plan plan;
	auto place = [&](Circles& kind, Circle spot, const Circles& blocks) {
		if (on_road(spot, roads) || !fits(spot, plan.placed, blocks)) return;
		kind.push_back(spot);
		plan.placed.push_back(spot);
	};

	for (auto& ring : HOUSE_RINGS)
		for (int i = 0; i < ring.spots; i++) {
			Circle spot = on_ring(ring, i, HOUSE_R);
			if (std::hypot(spot.x, spot.z) + HOUSE_R <= FENCE_R) place(plan.houses, spot, fixed_places());
		}

	for (auto& ring : STALL_RINGS)
		for (int i = 0; i < ring.spots && plan.stalls.size() < MOST_STALLS; i++)
			place(plan.stalls, on_ring(ring, i, STALL_R), stall_blocks());

	for (int tries = 0; dice && tries < 200 && plan.crates.size() < MOST_CRATES; tries++) {
		double angle = dice->real() * TAU;
		double away  = dice->real(20, 46);
		place(plan.crates, {std::cos(angle) * away, std::sin(angle) * away, CRATE_R}, fixed_places());
	}
	return plan;
}
