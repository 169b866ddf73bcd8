#include "world/village/roads.h"

#include <algorithm>

#include "core/random.h"
#include "core/stable_hash.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/bricks/natural_forms.h"
#include "models/models.h"
#include "rules/content/game_data.h"
#include "rules/land/terrain.h"
#include "world/stage.h"
#include "world/village/paving.h"

namespace {

constexpr double START = Paving::DIRT_RADIUS - 3;
constexpr double TILE  = 3.0;  // m of one repeat of the texture
constexpr double MELTS = 7.0;  // m before its end in which a road turns into the zone's own ground
constexpr double STEP  = 2.5;  // m between two rows of points: as the ground's own

// The road from one side to the other: two ruts, a strip of grass in the middle where no wheel runs, and edges that fade
// into the grass.
const Colour TRODDEN{1, 1, 1}, RUT{0.8, 0.76, 0.7}, SPARED{0.86, 0.95, 0.7}, SIDE{0.92, 0.95, 0.8};
const struct { double x, lift; Colour tint; double seen; } PROFILE[] = {
	{-4.4, 0.03, SIDE, 0},  {-3.5, 0.05, SIDE, 0.6},   {-2.7, 0.07, TRODDEN, 1}, {-1.7, 0.09, TRODDEN, 1}, {-1.2, 0.05, RUT, 1}, {-0.7, 0.08, TRODDEN, 1},
	{0, 0.1, SPARED, 1},
	{0.7, 0.08, TRODDEN, 1}, {1.2, 0.05, RUT, 1},      {1.7, 0.09, TRODDEN, 1},  {2.7, 0.07, TRODDEN, 1},  {3.5, 0.05, SIDE, 0.6}, {4.4, 0.03, SIDE, 0},
};
constexpr uint32_t ACROSS = std::size(PROFILE);

// How far a road's edge swings out at this place. Both sides do it differently.
double frayed(double along, double side) { return 1 + 0.1 * std::sin(0.31 * along + 2 * side) + 0.07 * std::sin(0.83 * along - side) + 0.05 * std::sin(2.1 * along + side); }

// What wheels threw aside: too small to stumble over.
void strew_stones(Stage& stage, const std::vector<Road>& roads) {
	Random                           dice(StableHash::fnv31("roadside"));
	std::vector<BatchNode::Instance> stones;
	for (auto& road : roads)
		for (double along = road.from + 6; along < road.to - 3; along += dice.real(0.6, 4.5)) {
			double aside = dice.real(2.5, 4.4) * (dice.real() < 0.5 ? -1 : 1), size = dice.real(0.06, 0.22), yaw = dice.real() * TAU, shade = dice.real(0.4, 0.6);
			Vec3   at{road.toward.x * along - road.toward.y * aside, 0, road.toward.y * along + road.toward.x * aside};
			stones.emplace_back(placement(stage.terrain.snap(at, 0.06), {0, yaw, 0}, Vec3{1.2, 0.7, 1} * size), Colour{shade, shade * 0.97, shade * 0.92});
		}
	auto grey           = stage.models.mat_fresh({}, 1, 0, false);
	grey->vertex_colour = grey->snowed_on = true;
	auto& strewn = stage.root().make<BatchNode>("Roadside", boulder(), grey);
	strewn.showing = {.casts_shadow = false, .visibility_end = 70};
	strewn.set(std::move(stones));
}

}  // namespace

bool Road::covers(double x, double z, double margin) const {
	double along = x * toward.x + z * toward.y;
	return along > from - margin && along < to + margin && std::abs(x * toward.y - z * toward.x) < HALF + margin;
}

std::vector<Road> plan_roads(const GameData& data) {
	std::vector<Road> roads;
	for (auto& zone : data.zones) {
		Vec2   at{zone.origin.x, zone.origin.z};
		double away = glm::length(at);
		if (away < 0.001) continue;

		Road road{at / away, START, std::max(away - zone.radius + 2, START + 4)};
		for (auto& other : data.zones) {
			Vec2   there{other.origin.x, other.origin.z};
			double along = glm::dot(there, road.toward), aside = std::abs(there.x * road.toward.y - there.y * road.toward.x);
			if (along > 0 && along < away - 1 && aside < other.radius / 2) road.from = std::max(road.from, along + other.radius - 2);
		}
		if (road.to > road.from) roads.push_back(road);
	}
	return roads;
}

bool on_road(const std::vector<Road>& roads, double x, double z, double margin) {
	return std::any_of(roads.begin(), roads.end(), [&](auto& road) { return road.covers(x, z, margin); });
}

void build_roads(Stage& stage, const std::vector<Road>& roads) {
	MaterialRef dirt    = stage.models.tex_mat("dirt", 1, {0.8, 0.74, 0.64});
	dirt->snowed_on     = dirt->vertex_colour = true;
	auto frays          = std::make_shared<Material>(*dirt);  // only the edges are transparent, because transparent surfaces cost more to draw
	frays->blend        = Material::Blend::Alpha;
	frays->priority     = -1;
	auto whole = std::make_shared<MeshData>(), edge = std::make_shared<MeshData>();
	for (auto& road : roads) {
		auto     first = uint32_t(whole->points.size());
		uint32_t rows  = 0;
		for (double along = road.from; along < road.to + STEP; along += STEP, rows++) {
			double left = clamp((road.to - along) / MELTS, 0, 1);
			for (auto& point : PROFILE) {
				double side = point.x < 0 ? -1 : 1, aside = std::abs(point.x) > 2 ? point.x * frayed(along, side) : point.x;
				double x = road.toward.x * along - road.toward.y * aside;
				double z = road.toward.y * along + road.toward.x * aside;
				whole->points.emplace_back(x, stage.terrain.height(x, z) + point.lift, z);
				whole->normals.emplace_back(0, 1, 0);
				whole->uvs.emplace_back(aside / TILE, along / TILE);
				whole->colours.emplace_back(point.tint.r, point.tint.g, point.tint.b, point.seen * left);
			}
		}
		for (uint32_t row = 0; row + 1 < rows; row++)
			for (uint32_t i = 0; i + 1 < ACROSS; i++) {
				uint32_t a = first + row * ACROSS + i, b = a + 1, c = a + ACROSS, d = c + 1;
				bool     solid = true;
				for (uint32_t corner : {a, b, c, d}) solid &= whole->colours[corner].a >= 1;
				auto& to = solid ? whole->indices : edge->indices;
				to.insert(to.end(), {a, c, b, b, c, d});
			}
	}
	edge->points  = whole->points;
	edge->normals = whole->normals;
	edge->uvs     = whole->uvs;
	edge->colours = whole->colours;
	stage.root().make<MeshNode>("Roads", Form::made(whole), dirt).showing.casts_shadow = false;
	stage.root().make<MeshNode>("RoadEdges", Form::made(edge), frays).showing.casts_shadow = false;
	strew_stones(stage, roads);
}
