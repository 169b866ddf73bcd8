#include "rules/home/realty.h"

#include <algorithm>
#include <tuple>

#include "rules/land/terrain.h"

static constexpr double SEEN_FROM = 12;  // m before the edge of a wild plot
static constexpr double EDGE      = 4;   // m: a player so near to a plot can still work on it

std::string Realty::land_id(Chunk chunk) { return fill("%d:%d", chunk.x, chunk.z); }

std::optional<Chunk> Realty::chunk_of(const std::string& land) {
	constexpr int64_t FARTHEST = 10'000;  // squares farther out are refused: nobody gets there, and finding a name for one takes longer the farther away it is
	auto    parts = split(land, ":");
	int64_t x = 0, z = 0;
	if (parts.size() != 2 || !read_whole(parts[0], x) || !read_whole(parts[1], z)) return {};
	if (std::abs(x) > FARTHEST || std::abs(z) > FARTHEST) return {};
	return Chunk{int(x), int(z)};
}

// Beside a lake the plot lies to the east; on a wild field it is in the middle.
Vec3 Realty::plot_center(const MapSite& site) { return site.center + Vec3{site.radius * 0.58, 0, 0}; }

Vec3 Realty::plot_origin(const MapSite& site, const Terrain& terrain) {
	Vec3 at = plot_center(site);
	at.y = terrain.site_height(site.center) + PLOT_LIFT;
	return at;
}

bool Realty::near_plot(const MapSite& site, const Vec3& player) {
	double away = flat_distance(player, site.center);
	return (site.kind == "healing" && away < site.radius) || (site.kind == "wild" && away <= PLOT_HALF + SEEN_FROM);
}

bool Realty::at_plot(const MapSite& site, const Vec3& player) {
	const Vec3 away = glm::abs(player - plot_center(site));
	return has_plot(site) && away.x <= PLOT_HALF + EDGE && away.z <= PLOT_HALF + EDGE;
}

bool Realty::discover(CharacterState& state, const MapSite& site) {
	std::string id = land_id(site.chunk);
	if (state.seen_lands.has(id)) return false;
	state.seen_lands[id] = {.name = site.name, .kind = site.kind};
	return true;
}

int64_t Realty::price_for(Chunk chunk, std::string_view kind) {
	constexpr int     HOME_RINGS = 2;
	constexpr int64_t RING_STEP  = 500, WILD_PERCENT = 60;
	int64_t price = BASE_PRICE + RING_STEP * std::max(0, WorldMap::ring(chunk) - HOME_RINGS);
	return kind == "wild" ? price * WILD_PERCENT / 100 : price;
}

std::vector<Realty::Plot> Realty::catalog(const CharacterState& state) {
	std::vector<Plot> plots;
	for (auto& [id, seen] : state.seen_lands)
		if (std::optional<Chunk> chunk = chunk_of(id))
			plots.push_back({id, WorldMap::place_name(*chunk, seen.kind), seen.kind, *chunk, price_for(*chunk, seen.kind), owns(state, id)});
	std::sort(plots.begin(), plots.end(), [](const Plot& a, const Plot& b) {
		int near = WorldMap::ring(a.chunk), far = WorldMap::ring(b.chunk);
		return std::tie(near, a.chunk) < std::tie(far, b.chunk);
	});
	return plots;
}

Realty::Deal Realty::buy(Character& who, const std::string& land) {
	const SeenLand* seen = who.state.seen_lands.find(land);
	const std::optional<Chunk> chunk = chunk_of(land);
	if (!seen || !chunk) return {refuse("그런 땅은 안 팔아요. 직접 가 보고 오세요.")};
	if (owns(who.state, land)) return {refuse("이미 손님 땅인데요?")};
	const int64_t price = price_for(*chunk, seen->kind);
	if (who.wallet.gold < price) return {refuse("%d골드가 있어야 해요. 지금 %d골드.", price, who.wallet.gold)};

	who.wallet.add(-price);
	who.state.lands[land] = {.name = seen->name, .kind = seen->kind, .price = price};
	return {ok(), price};
}

Realty::Deal Realty::sell(Character& who, const std::string& land) {
	const Land* mine = who.state.lands.find(land);
	if (!mine) return {refuse("손님 땅이 아닌데요.")};
	// Never more than such a land costs: a save may claim any price.
	const int64_t back = std::clamp<int64_t>(mine->price, 0, price_for(chunk_of(land).value_or(Chunk{}), mine->kind)) / 2;
	who.state.lands.erase(std::string(land));  // erased last, through a copy: `land` may refer to the very key that is erased
	who.wallet.add(back);
	return {ok(), back};
}
