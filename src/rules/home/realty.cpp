#include "rules/home/realty.h"

#include "core/text.h"

static constexpr double SEEN_FROM = 12;  // m before the edge of a wild plot

std::string Realty::land_id(Chunk chunk) { return fill("%d:%d", chunk.x, chunk.z); }

std::optional<Chunk> Realty::chunk_of(const std::string& land) {
	constexpr int64_t FARTHEST = 1'000'000;
	auto    parts = split(land, ":");
	int64_t x = 0, z = 0;
	if (parts.size() != 2 || !read_whole(parts[0], x) || !read_whole(parts[1], z)) return {};
	if (std::abs(x) > FARTHEST || std::abs(z) > FARTHEST) return {};
	return Chunk{int(x), int(z)};
}

// East of a lake; a wild field has nothing but its plot.
Vec3 Realty::plot_center(const MapSite& site) { return site.center + Vec3{site.radius * 0.58, 0, 0}; }

bool Realty::near_plot(const MapSite& site, const Vec3& player) {
	double away = flat_distance(player, site.center);
	return (site.kind == "healing" && away < site.radius) || (site.kind == "wild" && away <= PLOT_HALF + SEEN_FROM);
}

bool Realty::discover(CharacterState& state, const MapSite& site) {
	std::string id = land_id(site.chunk);
	if (state.seen_lands.has(id)) return false;
	state.seen_lands[id] = {.name = site.name, .kind = site.kind};
	return true;
}
