#include "rules/monsters/spawn_plan.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace SpawnPlan {
namespace {

constexpr double AREA_EACH = 95, AREA_EACH_LIGHT = 130;  // m² of a zone
constexpr int    ZONE_MOST = 32, ZONE_MOST_LIGHT = 22;
constexpr int    PACK_MOST = 4, TRIES = 8;
constexpr double PACK_SPREAD = 2.6, PACK_GAP = 9;        // m
constexpr double RESPAWN_NEAR = 12, RESPAWN_FAR = 35;    // m from the player

// A number from 0 to 1 (both included) for a text. Similar texts give similar numbers, so glittering monsters come several
// in a row.
double share(const std::string& text) { return double(StableHash::fnv(text)) / 4294967295.0; }

Vec2 around(double angle, double distance) { return Vec2{std::cos(angle), std::sin(angle)} * distance; }

// Moves a place out of the area round the entrance that must stay free, but keeps it inside the zone.
Vec2 kept_clear(Vec2 spot, const Vec2& gate, double safe, double span) {
	double far = glm::distance(spot, gate);
	if (far >= safe) return spot;
	Vec2 away = far > 0.001 ? (spot - gate) / far : glm::length(gate) > 0.001 ? -glm::normalize(gate) : Vec2{0, 1};
	spot      = gate + away * safe;
	return glm::length(spot) > span ? glm::normalize(spot) * span : spot;
}

}  // namespace

int target_count(double radius, int species, bool light, int want) {
	species  = std::max(species, 0);
	int most = std::max(light ? ZONE_MOST_LIGHT : ZONE_MOST, species);
	if (want > 0) return std::min(want, most);
	double by_area = std::floor(PI * radius * radius / (light ? AREA_EACH_LIGHT : AREA_EACH));
	return int(clamp(by_area, species, most));
}

std::vector<int> pack_sizes(const std::string& zone, int count, int species) {
	count       = std::max(count, 1);
	int packs   = std::min(std::max(std::max(species, 1), (count + PACK_MOST - 1) / PACK_MOST), count);
	int turn    = int(StableHash::fnv(zone + "|packs") % packs);
	std::vector<int> sizes(size_t(packs), count / packs);
	for (int i = 0; i < packs; i++)
		if ((i + turn) % packs < count % packs) sizes[size_t(i)]++;
	return sizes;
}

Vec2 entrance(const Vec3& origin, double radius, double pad) {
	Vec2   middle{origin.x, origin.z};
	double far = glm::length(middle);
	return far < 0.001 ? Vec2{0, radius + pad} : -middle / far * (radius + pad);  // on the side of the village
}

std::vector<Vec2> pack_spots(const std::string& zone, double radius, int packs, std::optional<Vec2> gate, double safe) {
	if (gate && !(std::isfinite(gate->x) && std::isfinite(gate->y) && safe > 0)) gate.reset();
	double span = std::max(radius - 7, 3.0);
	double gap  = std::min(PACK_GAP, std::max(3.0, span / std::sqrt(std::max(packs, 1))));

	std::vector<Vec2> spots;
	for (int pack = 0; pack < packs; pack++) {
		Vec2   best{0};
		double best_gap = -1;
		for (int i = 0; i < TRIES; i++) {
			double angle    = share(fill("%s|pa|%d|%d", zone, pack, i)) * TAU;
			double distance = 4 + std::sqrt(share(fill("%s|pd|%d|%d", zone, pack, i))) * span;
			Vec2   spot     = around(angle, distance);
			if (gate) spot = kept_clear(spot, *gate, safe, span);
			double nearest = 1e300;
			for (auto& other : spots) nearest = std::min(nearest, glm::distance(spot, other));
			if (nearest > best_gap) best = spot, best_gap = nearest;
			if (nearest >= gap) break;  // farther from the others than every place tried before
		}
		spots.push_back(best);
	}
	if (gate) std::stable_sort(spots.begin(), spots.end(), [&](Vec2 a, Vec2 b) { return glm::distance(a, *gate) < glm::distance(b, *gate); });
	return spots;
}

Vec2 member_offset(const std::string& zone, int pack, int member, int size) {
	if (member == 0) return Vec2{0};
	double angle = member * TAU / std::max(size, 1) + share(fill("%s|mo|%d", zone, pack)) * TAU;
	return around(angle, PACK_SPREAD * (0.55 + 0.45 * share(fill("%s|mr|%d|%d", zone, pack, member))));
}

Vec3 respawn_spot(const std::string& zone, int slot, int life, const Vec3& player, const Vec3& origin, double radius) {
	Vec2   middle{origin.x, origin.z}, from{player.x, player.z};
	double limit = std::max(radius - 2, 2.0);
	double near  = std::min(RESPAWN_NEAR, 0.55 * limit);
	for (int i = 0; i < TRIES; i++) {
		std::string text = fill("%s|rs|%d|%d|%d", zone, slot, life, i);
		Vec2        spot = from + around(share(text) * TAU, blend(near, RESPAWN_FAR, share(text + "|d")));
		if (glm::distance(spot, middle) <= limit) return {spot.x, origin.y, spot.y};
	}
	Vec2 away = middle - from;
	away      = glm::length(away) > 0.001 ? glm::normalize(away) : around(share(fill("%s|rf|%d", zone, slot)) * TAU, 1);
	Vec2 spot = middle + away * std::min(limit, std::max(near, 0.6 * limit));
	return {spot.x, origin.y, spot.y};
}

bool is_rare(const std::string& zone, int64_t day, int slot) { return share(fill("%s|rare|%d|%d", zone, day, slot)) < RARE_CHANCE; }

bool should_wake(double distance, int awake, int most) { return distance <= AWAKE_RANGE && awake < std::max(1, most); }

}  // namespace SpawnPlan
