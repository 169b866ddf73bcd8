#include "world/village/village.h"

#include <algorithm>

#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "models/bricks/pieces.h"
#include "models/models.h"
#include "models/places/cloth.h"
#include "models/places/house.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/vegetation.h"
#include "rules/land/village_buildings.h"
#include "rules/settings/graphics_presets.h"
#include "world/land/ground_patch.h"
#include "world/land/terrain_stream.h"
#include "world/stage.h"
#include "world/village/greenery.h"
#include "world/village/paving.h"
#include "world/village/plaza.h"
#include "world/village/roads.h"
#include "world/village/signs.h"
#include "world/village/town_buildings.h"

namespace {

constexpr int FENCE_POSTS = 46;

// The turn with which somebody faces the middle of the village.
double inward(double x, double z) { return std::atan2(x, z); }

Vec3 on_circle(double angle, double radius) { return {std::cos(angle) * radius, 0, std::sin(angle) * radius}; }

template <class Body>
Body& place(Node& on, std::unique_ptr<Body> body, const Vec3& at, double yaw = 0) {
	Body& placed = *body;
	placed.at(at);
	placed.turn_y(yaw);
	on.add(std::move(body));
	return placed;
}

}  // namespace

void Village::build() {
	Random random(StableHash::fnv31("village"));
	build_ground(random);
	_plan = VillagePlan::plan(road_directions(_stage.game.data), &random);
	build_houses(random);
	build_town(_stage);
	_fountain_top = &build_plaza(_stage);
	build_market(random);
	build_well();
	build_hall_of_fame();
	plant_trees(random);
	build_fence();
	plant_greenery(_stage, _plan);
}

void Village::build_ground(Random& random) {
	constexpr double THICK = 0.12;
	auto& ground = _stage.root().make<StaticBody>("VillageGround", std::vector{Collider::cylinder(Paving::DIRT_RADIUS * 0.85, THICK, {0, Paving::DIRT_TOP - THICK / 2, 0})});
	auto  made   = ground_patch("Dirt", Paving::DIRT_RADIUS, Paving::DIRT_TOP, _stage.models.tex_mat("dirt", 16, {0.84, 0.74, 0.6}));
	_stage.sky.tint_with_season(*made, 0.35);
	ground.add(std::move(made));

	std::vector<Road> roads = plan_roads(_stage.game.data);
	build_roads(_stage, roads);

	// No grass grows through stones, floors and roads.
	auto bare = [&](double x, double z) {
		if (std::hypot(x - Paving::PLAZA.x, z - Paving::PLAZA.z) < 16.3) return true;
		for (auto& house : VillageBuildings::all())
			if (std::hypot(x - house.center.x, z - house.center.z) < std::max(house.w, house.d) / 2 + 2) return true;
		return on_road(roads, x, z);
	};
	auto height = [&](double x, double z) {
		return std::hypot(x, z) < Paving::DIRT_RADIUS ? Paving::DIRT_TOP : _stage.terrain.height(x, z);
	};
	int blades = Vegetation::grass_count(3400, _stage.gfx.grass);
	_stage.root().add(grass_field(_stage.models, {0, 0.1, 0}, 110, blades, random, {0.4, 0.6, 0.3}, height, bare));
	_stage.root().add(flower_field(_stage.models, {0, 0.1, 0}, 92, 420, random, {{0.95, 0.9, 0.4}, {0.96, 0.96, 0.92}, {0.9, 0.55, 0.62}}, bare));
}

void Village::build_houses(Random& random) {
	for (auto& spot : _plan.houses)
		_stage.sky.glow_at_night(place(_stage.root(), house(_stage.models, random, fill("town:%d:%d", int(spot.x), int(spot.z))), {spot.x, 0, spot.z}, inward(spot.x, spot.z)), StableHash::fnv31(fill("lit:%d", int(spot.x))) % 100 / 100.0);
}

void Village::build_market(Random& random) {
	Models&     models = _stage.models;
	MaterialRef wood   = models.tex_mat("plank", 1.2, {0.46, 0.34, 0.22});
	MaterialRef wicker = models.mat({0.66, 0.5, 0.3}, 0.95);

	constexpr Colour CLOTHS[] = {{0.82, 0.32, 0.28}, {0.3, 0.48, 0.72}, {0.86, 0.72, 0.3}, {0.36, 0.62, 0.4}};
	for (size_t i = 0; i < _plan.stalls.size(); i++) {
		auto&  spot  = _plan.stalls[i];
		auto&  stall = _stage.root().make<StaticBody>("Stall", std::vector{Collider::box({3.4, 1.2, 1.8}, {0, 0.6, 0})}, Vec3{spot.x, 0, spot.z});
		Bricks bricks(models, stall);
		stall.turn_y(inward(spot.x, spot.z));
		bricks.box({3.4, 0.2, 1.8}, wood, {0, 1.0, 0});
		auto cloth       = models.mat_fresh(CLOTHS[i % 4], 0.95);
		cloth->snowed_on = true;
		auto& awning     = bricks.wedge({4.0, 0.7, 2.4}, cloth, {0, 2.9, 0});
		awning.join(AWNINGS);
		for (double z : {-1.2, 1.2}) hang_cloth(models, awning, Cloth::Hem, CLOTHS[i % 4], 0.3, 4.0, {0, -0.34, z});
		for (double x : {-2.0, 2.0}) hang_cloth(models, awning, Cloth::Hem, CLOTHS[i % 4], 0.3, 2.4, {x, -0.34, 0}, 90);
		for (double x : {-1.6, 1.6})
			for (double z : {-0.8, 0.8}) {
				bricks.box({0.14, 2.6, 0.14}, wood, {x, 1.3, z});
				stall.add_collider(Collider::box({0.24, 2.6, 0.24}, {x, 1.3, z}));
			}
		// Four baskets, each full of one thing.
		for (int basket = 0; basket < 4; basket++) {
			double radius = random.real(0.14, 0.24) * 0.42;
			double r      = random.real(0.4, 0.9);
			double g      = random.real(0.3, 0.8);
			double b      = random.real(0.2, 0.6);
			double aside  = random.real(-1.3, 1.3);
			double back   = random.real(-0.5, 0.5);
			Vec3   at{-1.17 + 0.78 * basket + 0.06 * aside, 1.1, 0.3 * back};
			bricks.tube(0.24, 0.32, 0.2, wicker, at + Vec3{0, 0.1, 0});
			auto fruit = models.mat({r, g, b}, 0.6);
			for (int k = 0; k < 7; k++) {
				Vec3 out = on_circle(TAU * k / 6 + basket, k < 6 ? 0.17 : 0);
				bricks.ball(radius, fruit, at + out + Vec3{0, (k < 6 ? 0.2 : 0.27) + 0.3 * radius, 0}, {1, 0.9, 1});
			}
		}
	}
	for (auto& spot : _plan.crates) {
		auto& crate = _stage.root().make<StaticBody>("Crate", std::vector{Collider::box(Vec3{1})}, Vec3{spot.x, 0.6, spot.z});
		crate.turn_y(random.real() * TAU);
		Bricks(models, crate).box(Vec3{1}, wood);
	}
}

void Village::build_well() {
	Models& models = _stage.models;
	Node&   well   = _stage.root().make<Node>("Well", Vec3{-22, 0, 6});
	add_solid_block(models, well, {0, 0.5, 0}, {2.6, 1.0, 2.6}, {0.48, 0.46, 0.44});
	add_block(models, well, {0, 1.0, 0}, {2.0, 0.2, 2.0}, {0.2, 0.24, 0.3});
	for (double x : {-1.1, 1.1}) add_block(models, well, {x, 1.9, 0}, {0.18, 1.8, 0.18}, {0.36, 0.26, 0.18});
	add_block(models, well, {0, 2.9, 0}, {2.8, 0.25, 2.2}, {0.46, 0.26, 0.22});
}

void Village::build_hall_of_fame() {
	Models& models = _stage.models;
	Node&   board  = _stage.root().make<Node>("HallOfFame", HALL_OF_FAME);
	add_solid_block(models, board, {0, 1.5, 0}, {3, 1.8, 0.22}, {0.5, 0.38, 0.26});
	for (double x : {-1.3, 1.3}) add_block(models, board, {x, 0.6, 0}, {0.16, 1.2, 0.16}, {0.36, 0.26, 0.18});
	add_block(models, board, {0, 2.5, -0.15}, {3.4, 0.3, 0.5}, {0.5, 0.38, 0.26});
	for (int i = 0; i < 4; i++)
		for (double face : {-0.13, 0.13}) add_block(models, board, {-1 + 0.7 * i, 1.3 + 0.5 * (i % 2), face}, {0.5, 0.62, 0.02}, {0.92, 0.89, 0.78});
	add_sign(board, "명예의 전당", {0, 2.9, -0.15});
}

void Village::plant_trees(Random& random) {
	std::vector<Road> roads = plan_roads(_stage.game.data);
	for (int i = 0; i < 26; i++) {
		double angle = random.real() * TAU;
		double away  = random.real(54, 76);
		Vec3   at    = on_circle(angle, away);
		auto   grown = tree(_stage.models, random, {0.28, 0.48, 0.24});
		if (on_road(roads, at.x, at.z, 1.5)) continue;
		auto& placed = place(_stage.root(), std::move(grown), at);
		if (i % 2) _stage.sky.bloom_in_spring(placed);
	}
	for (int i = 0; i < 20; i++) {
		double angle = random.real() * TAU;
		double away  = random.real(32, 46);
		Vec3   at    = on_circle(angle, away);
		if (VillagePlan::fits({at.x, at.z, VillagePlan::BUSH_R}, _plan.placed)) place(_stage.root(), bush(_stage.models, random, {0.3, 0.5, 0.26}), at);
	}
}

// Posts on a circle, rails from post to post, a gap where a road leaves.
void Village::build_fence() {
	std::vector<Vec2> gates = road_directions(_stage.game.data);
	auto              open  = [&](double angle) {
        return std::any_of(gates.begin(), gates.end(), [&](Vec2 gate) { return std::abs(shorter_arc(angle, std::atan2(gate.y, gate.x))) < 0.12; });
	};

	auto&       fence = _stage.root().make<StaticBody>("Fence");
	Bricks      bricks(_stage.models, fence);
	MaterialRef wood = _stage.models.tex_mat("plank", 1, {0.44, 0.33, 0.22});
	wood->snowed_on  = true;
	double step = TAU / FENCE_POSTS, rail = 2 * RADIUS * std::sin(step / 2);
	for (int i = 0; i < FENCE_POSTS; i++) {
		double angle = step * i, next = angle + step;
		if (open(angle)) continue;
		bricks.box({0.2, 1.6, 0.2}, wood, on_circle(angle, RADIUS) + Vec3{0, 0.8, 0}, {0, degrees(PI / 2 - angle), 0});
		if (open(next)) continue;
		Vec3   middle = (on_circle(angle, RADIUS) + on_circle(next, RADIUS)) / 2.0;
		double yaw    = PI / 2 - (angle + next) / 2;
		for (double y : {0.65, 1.2}) bricks.box({rail, 0.14, 0.1}, wood, middle + Vec3{0, y, 0}, {0, degrees(yaw), 0});
		fence.add_collider(Collider::box({rail, 1.6, 0.4}, middle + Vec3{0, 0.8, 0}, {0, yaw, 0}));
	}
}

void Village::tick(double dt) {
	_fountain_t += dt;
	if (_fountain_top) _fountain_top->at({0, 3.4 + 0.28 * std::sin(1.8 * _fountain_t), 0});
}
