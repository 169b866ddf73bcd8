#include "world/village/greenery.h"

#include "core/random.h"
#include "core/stable_hash.h"
#include "engine/scene/scene.h"
#include "models/bricks/pieces.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/village_buildings.h"
#include "world/stage.h"
#include "world/village/lamps.h"
#include "world/village/paving.h"
#include "world/village/roads.h"

#include <algorithm>

namespace {

constexpr int    TREES  = 11;
constexpr double SHADOW = 2.6;  // m round a trunk that stay free
constexpr Colour LINDEN{0.36, 0.52, 0.24}, BOX{0.24, 0.42, 0.22};

struct Yard {
	Stage&            stage;
	std::vector<Road> roads;
	// Random numbers of its own, so that the rest of the world stays as it is when something changes here.
	Random            dice{StableHash::fnv31("village:greenery")};

	void trees(VillagePlan::Circles placed) {
		for (auto& house : VillageBuildings::all()) {  // keeps doors free, and the ways between them
			Vec3 door = house.to_world({0, 0, -house.d / 2 - 5});
			placed.push_back({door.x, door.z, 6});
		}
		int planted = 0;
		for (int tries = 0; tries < 400 && planted < TREES; tries++) {
			double angle = dice.real() * TAU, away = dice.real(27, 47);
			VillagePlan::Circle spot{std::cos(angle) * away, std::sin(angle) * away, SHADOW};
			if (!VillagePlan::fits(spot, placed) || on_road(roads, spot.x, spot.z, SHADOW)) continue;
			placed.push_back({spot.x, spot.z, 5});  // no two side by side
			auto& grown = stage.root().add(tree(stage.models, dice, LINDEN));
			grown.at({spot.x, 0, spot.z});
			if (planted++ % 3 == 0) stage.sky.bloom_in_spring(grown);
		}
	}

	bool somebody_lives_at(const Vec3& at) const {
		constexpr double TALKING = 4;  // m: room for two people who talk, and for the camera behind them
		for (auto& npc : stage.game.data.npcs)
			if (npc.building.empty() && flat_distance(npc.pos, at) < TALKING) return true;
		return false;
	}

	// Hedges are low and close to the walls, so that they are in nobody's way.
	void hedges() {
		auto   leaf = stage.models.wind_mat(BOX, 0.012, true, -0.5, 0);
		Bricks on(stage.models, stage.root().make<Node>("Hedges"));
		for (auto& house : VillageBuildings::all())
			for (double side : {-1.0, 1.0})
				for (double z = -house.d / 2 + 0.6; z < house.d / 2 + 0.6; z += 0.95) {
					double tall = dice.real(0.95, 1.2), yaw = dice.real(0, 360);
					Vec3   at   = house.to_world({side * (house.w / 2 + 1.5), 0.4, z});
					if (!somebody_lives_at(at)) on.leaves({1.25, tall, 1.15}, leaf, at, {0, yaw, 0});
				}
	}

	// From each door toward the plaza.
	void stepping_stones(const VillagePlan::Circles& houses) {
		auto   stone = stage.models.tex_mat("stonewall", 0.5, {0.7, 0.68, 0.64});
		Bricks on(stage.models, stage.root().make<Node>("SteppingStones"));
		for (auto& house : houses) {
			Vec2   plaza{Paving::PLAZA.x, Paving::PLAZA.z}, from{house.x, house.z}, way = glm::normalize(plaza - from);
			double last = glm::length(plaza - from) - Paving::PLAZA_RADIUS - 1.4;
			for (double along = 5.9; along < std::min(last, 13.0); along += 0.95) {
				double aside = 0.22 * std::sin(2.4 * along) + dice.real(-0.1, 0.1), wide = dice.real(0.3, 0.42);
				Vec2   at    = from + way * along + Vec2{-way.y, way.x} * aside;
				double top   = glm::length(at) < Paving::DIRT_RADIUS ? Paving::DIRT_TOP : 0;
				on.tube(wide, wide * 0.94, 0.08, stone, {at.x, top, at.y}, {0, dice.real(0, 360), 0}).showing.casts_shadow = false;
			}
		}
	}

	// Hedges and flowers round the fountain, with gaps for the four ways that cross the plaza; flower tubs beside its
	// benches.
	void plaza() {
		constexpr double WALL = 4.4, EDGE = 6.0, OPEN = 0.28;  // m; rad on each side of a way
		Models& models = stage.models;
		Node&   garden = stage.root().make<Node>("PlazaGarden", Paving::PLAZA);
		Bricks  on(models, garden);
		auto    stone = models.tex_mat("stonewall", 0.5, {0.74, 0.7, 0.66}), leaf = models.wind_mat(BOX, 0.012, true, -0.5, 0);
		on.tube(EDGE, EDGE, 0.04, models.tex_mat("dirt", 4, {0.52, 0.42, 0.34}), {0, 0.282, 0}).showing.casts_shadow = false;  // the ways lie over it
		auto along = [&](double away, double step, const auto& put) {
			for (int way = 0; way < 4; way++)
				for (double round = OPEN; round <= PI / 2 - OPEN + 0.001; round += (PI / 2 - 2 * OPEN) / std::round((PI / 2 - 2 * OPEN) * away / step)) {
					double angle = way * PI / 2 + round;
					put(Vec3{std::cos(angle), 0, std::sin(angle)} * away, 90 - degrees(angle));
				}
		};
		along(EDGE, 0.62, [&](const Vec3& at, double turn) { on.box({0.58, 0.18, 0.2}, stone, at + Vec3{0, 0.36, 0}, {0, turn, 0}); });
		along(5.55, 0.6, [&](const Vec3& at, double) {
			double turn = dice.real(0, 360);
			double high = dice.real(0.62, 0.76);
			on.leaves({0.78, high, 0.7}, leaf, at + Vec3{0, 0.54, 0}, {0, turn, 0});
		});
		auto elsewhere = [](double x, double z) {
			double dx = x - Paving::PLAZA.x, dz = z - Paving::PLAZA.z, away = std::hypot(dx, dz);
			return away < WALL + 0.12 || away > 5.2 || std::min(std::abs(dx), std::abs(dz)) < 1.4;
		};
		auto soil = [](double, double) { return 0.3; };
		stage.root().add(flower_field(models, Paving::PLAZA, 5.3, 900, dice, {{0.96, 0.9, 0.86}, {0.92, 0.5, 0.56}, {0.96, 0.8, 0.36}}, elsewhere, soil));

		for (int bench = 0; bench < 4; bench++)
			for (double side : {-1.0, 1.0}) {
				double angle = PI / 4 + bench * PI / 2;
				Vec3   out{std::cos(angle), 0, std::sin(angle)}, at = out * 8.2 + Vec3{-out.z, 0, out.x} * (side * 2.35) + Vec3{0, 0.28, 0};
				on.tube(0.34, 0.46, 0.56, stone, at + Vec3{0, 0.28, 0});
				on.leaves({1.05, 1.0, 1.05}, leaf, at + Vec3{0, 0.95, 0}, {0, dice.real(0, 360), 0});
				garden.make<StaticBody>("Tub", std::vector{Collider::cylinder(0.46, 1.2, at + Vec3{0, 0.6, 0})});
			}
	}

	void lanterns() {
		for (auto& road : roads) {
			if (road.from > Paving::DIRT_RADIUS) continue;  // it begins at another zone
			Vec2 at = road.toward * (Paving::DIRT_RADIUS + 3) + Vec2{-road.toward.y, road.toward.x} * (Road::HALF + 1.1);
			raise_lantern(stage, {at.x, 0, at.y}, ROAD_LANTERN, 0.72);
		}
	}
};

}  // namespace

void plant_greenery(Stage& stage, const VillagePlan::Plan& plan) {
	Yard yard{stage, plan_roads(stage.game.data)};
	yard.trees(plan.placed);
	yard.stepping_stones(plan.houses);
	yard.lanterns();
	if (!stage.light()) yard.hedges();
	yard.plaza();
}
