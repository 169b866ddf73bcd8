#include "world/village/roads.h"

#include <algorithm>

#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/content/game_data.h"
#include "rules/land/terrain.h"
#include "world/stage.h"
#include "world/village/paving.h"

namespace {

constexpr double START = Paving::DIRT_RADIUS - 3;
constexpr double TILE  = 3.0;  // m of one repeat of the texture
constexpr double ROUND = 4.0;  // m
constexpr double STEP  = 2.5;  // m between two rows of points: as the ground's own

// Across the road: shoulders in the ground, a low crown in the middle.
constexpr struct { double x, lift; } PROFILE[] = {{-4.1, -0.25}, {-3.5, 0.06}, {-1.6, 0.1}, {1.6, 0.1}, {3.5, 0.06}, {4.1, -0.25}};
constexpr uint32_t ACROSS = std::size(PROFILE);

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

void build_roads(Stage& stage, const std::vector<Road>& roads) {
	MaterialRef dirt = stage.models.tex_mat("dirt", 1, {0.8, 0.74, 0.64});
	dirt->snowed_on  = true;
	auto mesh = std::make_shared<MeshData>();
	for (auto& road : roads) {
		auto                first = uint32_t(mesh->points.size());
		std::vector<double> stops;  // m along the way
		for (double at = road.from; at < road.to - ROUND; at += STEP) stops.push_back(at);
		for (double left : {1.0, 0.7, 0.45, 0.25, 0.1, 0.02}) stops.push_back(road.to - ROUND * left);
		for (double along : stops) {
			double past = std::max(0.0, 1 - (road.to - along) / ROUND), wide = std::sqrt(1 - past * past);  // it ends in a half circle
			for (auto& point : PROFILE) {
				double aside = point.x * wide;
				double x = road.toward.x * along - road.toward.y * aside;
				double z = road.toward.y * along + road.toward.x * aside;
				mesh->points.emplace_back(x, stage.terrain.height(x, z) + point.lift, z);
				mesh->normals.emplace_back(0, 1, 0);
				mesh->uvs.emplace_back(aside / TILE, along / TILE);
			}
		}
		for (uint32_t row = 0; row + 1 < stops.size(); row++)
			for (uint32_t i = 0; i + 1 < ACROSS; i++) {
				uint32_t a = first + row * ACROSS + i, b = a + 1, c = a + ACROSS, d = c + 1;
				mesh->indices.insert(mesh->indices.end(), {a, c, b, b, c, d});
			}
	}
	stage.root().make<MeshNode>("Roads", Form::made(mesh), dirt).showing.casts_shadow = false;
}
