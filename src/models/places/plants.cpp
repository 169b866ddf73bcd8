#include "models/places/plants.h"

#include "core/random.h"
#include "models/bricks/natural_forms.h"
#include "models/bricks/palette.h"
#include "models/bricks/pieces.h"
#include "rules/land/terrain_chunk.h"

#include <algorithm>
#include <map>
#include <span>

namespace {

constexpr Colour BARK_DARK{0.3, 0.22, 0.15}, BARK_LIGHT{0.42, 0.34, 0.26}, LEAF_SHADE{0.16, 0.3, 0.16};
constexpr Colour ROCK_GREY{0.45, 0.44, 0.42}, GRASS_TIP{0.66, 0.74, 0.4}, NEEDLES_SHADE{0.1, 0.2, 0.17}, STEM{0.32, 0.52, 0.24};

Vec3 on_ground(const Vec3& at, const HeightAt& height) { return height ? Vec3{at.x, height(at.x, at.z), at.z} : at; }

Vec3 around(double angle, double distance) { return {distance * std::cos(angle), 0, distance * std::sin(angle)}; }

// The material of a batch of trunks or rocks. Each instance brings its own colour.
MaterialRef batched(Models& models, double far_plane) {
	auto made           = models.mat_fresh({}, 1, 0, false);
	auto fade           = Scatter::fade_range(far_plane);
	made->vertex_colour = made->snowed_on = true;
	made->dither_begin  = fade.begin;
	made->dither_end    = fade.end;
	return made;
}

}  // namespace

std::unique_ptr<StaticBody> tree(Models& models, Random& random, const Colour& leaf, bool dead) {
	double h    = random.real(4, 8);
	double r    = random.real(0.22, 0.4);
	auto   bark = models.mat(BARK_DARK.mixed(BARK_LIGHT, random.real()), 1);

	auto   body = std::make_unique<StaticBody>("Tree", std::vector{Collider::cylinder(std::max(r, 0.34), h, {0, h / 2, 0})});
	Bricks on(models, *body);
	on.tube(r, (dead ? 0.2 : 0.62) * r, h, bark, {0, h / 2, 0});

	for (int64_t branch = random.whole(2, 4); branch > 0; branch--) {
		double angle  = TAU * random.real();
		double attach = h * random.real(0.55, 0.9);
		double length = random.real(0.9, 1.8);
		if (dead) length *= 1.9;
		// Leans outward along its own bearing.
		auto& grown = on.tube((dead ? 0.5 : 0.35) * r, 0.12 * r, length, bark, around(angle, 0.3 * length) + Vec3{0, attach, 0}, {45 + 15 * std::sin(angle), 90 - degrees(angle), 0});
		if (!dead) continue;
		Bricks twigs(models, grown);
		for (int side : {-1, 1}) twigs.tube(0.2 * r, 0.04 * r, 0.5 * length, bark, {-0.16 * length * side, (0.1 + 0.1 * side) * length + 0.16 * length, 0}, {0, 0, 42.0 * side});
	}
	if (dead) return body;

	auto leaves = models.wind_mat(leaf.mixed(LEAF_SHADE, 0.4 * random.real()), 0.04, true, -2.2, 0);
	on.leaves({3.6, 3.0, 3.6}, leaves, {0, h - 0.1, 0}, {0, 40 * h, 0});  // the crown is large enough to hide the trunk's end, whatever the dice say
	for (int64_t clump = random.whole(3, 5); clump > 0; clump--) {
		double radius = random.real(1, 1.9);
		double angle  = TAU * random.real();
		double offset = random.real();
		double up     = h * random.real(0.82, 1.02) - 0.5;
		double squash = random.real(0.72, 0.95);
		on.leaves(Vec3{1, squash, 1} * (2.35 * radius), leaves, around(angle, 0.4 + 1.3 * offset) + Vec3{0, up, 0}, {0, degrees(angle), 0});
	}
	return body;
}

void mark_for_felling(Models& models, StaticBody& tree) {
	constexpr double RIBBON = 1.45, CUT = 0.75;  // m up
	auto&  trunk = *tree.children().front()->as<MeshNode>();
	auto   thick = [&](double up) { return blend(trunk.form.size.x, trunk.form.size.z, up / trunk.form.size.y); };
	Bricks on(models, tree);
	on.tube(thick(RIBBON) + 0.025, thick(RIBBON + 0.2) + 0.025, 0.2, models.mat({0.8, 0.2, 0.16}, 0.9), {0, RIBBON, 0});
	for (double side : {-1.0, 1.0}) on.box({0.07, 0.42, 0.04}, models.mat({0.8, 0.2, 0.16}, 0.9), {0.06 * side, RIBBON - 0.25, -thick(RIBBON) - 0.03}, {8, 0, 12 * side});
	on.wedge({0.2, 0.3, thick(CUT) * 1.3}, models.mat({0.86, 0.72, 0.5}, 0.95), {0, CUT, -thick(CUT) * 0.72}, {0, 0, 90});
}

std::unique_ptr<StaticBody> rock(Models& models, Random& random, const Colour& tint) {
	auto   stone = models.mat(tint.mixed(ROCK_GREY, 0.6), 1);
	double s     = random.real(0.5, 1.8);
	auto   body  = std::make_unique<StaticBody>("Rock", std::vector{Collider::box({1.2 * s, 0.9 * s, 1.2 * s}, {0, 0.35 * s, 0})});
	Bricks on(models, *body);
	for (int64_t lump = random.whole(2, 4); lump > 0; lump--) {
		double radius = s * random.real(0.45, 0.9);
		Vec3   at, stretch, turn;
		at.x      = random.real(-0.4, 0.4) * s;
		at.y      = random.real(-0.1, 0.35) * s;
		at.z      = random.real(-0.4, 0.4) * s;
		stretch.x = random.real(0.7, 1.3);
		stretch.y = random.real(0.5, 0.9);
		stretch.z = random.real(0.7, 1.3);
		turn.x    = 60 * random.real();
		turn.y    = 360 * random.real();
		turn.z    = 60 * random.real();
		on.stone(stretch * (2.15 * radius), stone, at, turn);
	}
	return body;
}

std::unique_ptr<Node> bush(Models& models, Random& random, const Colour& leaf) {
	auto   root   = std::make_unique<Node>("Bush");
	auto   leaves = models.wind_mat(leaf.darkened(0.25 * random.real()), 0.05, true, -0.2);
	Bricks on(models, *root);
	for (int64_t ball = random.whole(3, 5); ball > 0; ball--) {
		double radius = random.real(0.45, 0.85);
		Vec3   at;
		at.x          = random.real(-0.5, 0.5);
		at.y          = random.real(0.25, 0.6);
		at.z          = random.real(-0.5, 0.5);
		double squash = random.real(0.6, 0.9);
		on.leaves(Vec3{1, squash, 1} * (2 * radius), leaves, at, {0, 500 * radius, 0});
	}
	return root;
}

std::unique_ptr<Node> tree_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& leaf, bool dead, double far_plane,
                                 const HeightAt& height) {
	auto root = std::make_unique<Node>("tree_batch");
	if (spots.empty()) return root;

	std::vector<BatchNode::Instance> trunks, leaves;
	const int                        clumps = dead ? 0 : Scatter::clumps_per_tree(models.light);
	for (int i = 0; i < static_cast<int>(spots.size()); i++) {
		auto&  spot = spots[i];
		Vec3   base = on_ground(spot.pos, height);
		double s = spot.scale, h = 6 * s, r = 0.38 * s;
		trunks.emplace_back(placement(base + Vec3{0, h / 2, 0}, {0, spot.yaw, 0}, {r, h, r}), BARK_DARK.mixed(BARK_LIGHT, spot.mix));
		for (int k = 0; k < clumps; k++) {
			double angle    = spot.yaw + k * TAU / clumps;
			double distance = 0.72 * s * (0.45 + 0.55 * ((k + i) % 3) / 2.0);
			double radius   = (1.6 + 0.45 * ((k + i) % 2)) * s;
			Vec3   at       = base + around(angle, distance) + Vec3{0, h * (0.8 + 0.07 * (k % 2)), 0};
			leaves.emplace_back(placement(at, {0, angle, 0}, {radius, 0.78 * radius, radius}), leaf.mixed(LEAF_SHADE, 0.4 * spot.mix));
		}
	}
	root->make<BatchNode>("trunks", Form::tube(1, 0.62, 1, 8), batched(models, far_plane)).set(std::move(trunks));
	if (dead) {
		std::vector<BatchNode::Instance> branches;
		for (auto& spot : spots)
			for (int k = 0; k < 4; k++) {
				double angle = spot.yaw + 2.4 * k, s = spot.scale, length = (2.4 - 0.3 * k) * s;
				Vec3   out = around(angle, 0.32 * length) + Vec3{0, (2.6 + 0.8 * k) * s + 0.36 * length, 0};
				branches.emplace_back(placement(on_ground(spot.pos, height) + out, {radians(42), PI / 2 - angle, 0}, {0.13 * s, length, 0.13 * s}),
				                      BARK_DARK.mixed(BARK_LIGHT, spot.mix));
			}
		root->make<BatchNode>("branches", Form::tube(1, 0.2, 1, 6), batched(models, far_plane)).set(std::move(branches));
	} else {
		auto& crown = root->make<BatchNode>("leaves", leaf_clump(), models.wind_mat({}, 0.05, true, -2.2, 0));
		crown.showing.casts_shadow = !models.light;
		crown.set(std::move(leaves));
	}
	return root;
}

std::unique_ptr<Node> pine_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& needles, double far_plane, const HeightAt& height) {
	auto root = std::make_unique<Node>("pine_batch");
	if (spots.empty()) return root;

	constexpr struct { double up, radius, height; } TIERS[] = {{2.6, 2.0, 3.0}, {4.5, 1.55, 2.7}, {6.2, 1.05, 2.5}};  // m, of a pine of scale 1
	std::vector<BatchNode::Instance> trunks, tiers;
	for (auto& spot : spots) {
		Vec3   base = on_ground(spot.pos, height);
		double s = spot.scale, r = 0.26 * s, h = 3 * s;
		Colour own = needles.mixed(NEEDLES_SHADE, 0.5 * spot.mix);
		trunks.emplace_back(placement(base + Vec3{0, h / 2, 0}, {0, spot.yaw, 0}, {r, h, r}), BARK_DARK.mixed(BARK_LIGHT, spot.mix));
		for (auto& tier : TIERS)
			tiers.emplace_back(placement(base + Vec3{0, tier.up * s, 0}, {0, spot.yaw + tier.up, 0}, Vec3{tier.radius, tier.height, tier.radius} * s),
			                   own.lightened(0.04 * (tier.up - 2.6)));
	}
	root->make<BatchNode>("trunks", Form::tube(1, 0.62, 1, 8), batched(models, far_plane)).set(std::move(trunks));
	auto green = models.wind_mat({}, 0.05, true, -0.5, 0);
	green->set("evergreen", 1.0);
	auto& crown = root->make<BatchNode>("needles", fir_tier(), green);
	crown.showing.casts_shadow = !models.light;
	crown.set(std::move(tiers));
	return root;
}

std::unique_ptr<StaticBody> trunk_colliders(const std::vector<Scatter::Spot>& spots, const HeightAt& height) {
	std::vector<Collider> trunks;
	for (auto& spot : spots)
		trunks.push_back(Collider::cylinder(std::max(0.34, 0.3 * spot.scale), 6 * spot.scale, on_ground(spot.pos, height) + Vec3{0, 3 * spot.scale, 0}));
	return std::make_unique<StaticBody>("trunks", std::move(trunks));
}

std::unique_ptr<Node> rock_batch(Models& models, const std::vector<Scatter::Spot>& spots, const Colour& tint, double far_plane, const HeightAt& height) {
	auto root = std::make_unique<Node>("rock_batch");
	if (spots.empty()) return root;

	std::vector<BatchNode::Instance> rocks;
	std::vector<Collider>            solid;
	for (auto& spot : spots) {
		Vec3   base = on_ground(spot.pos, height);
		double s    = 0.9 * spot.scale;
		// Turned first, then stretched: so turning only changes which facets one sees, and the same collider fits every
		// rock.
		Mat4 place = placement(base + Vec3{0, 0.42 * s, 0}, Vec3{0}, {1.1 * s, 0.68 * s, 0.95 * s}) * placement(Vec3{0}, {0, spot.yaw, 0}, Vec3{1});
		rocks.emplace_back(place, tint.mixed(ROCK_GREY, 0.6).lightened(0.18 * spot.mix - 0.09));
		solid.push_back(Collider::box({1.5 * s, s, 1.4 * s}, base + Vec3{0, 0.4 * s, 0}));
	}
	root->make<BatchNode>("rocks", boulder(), batched(models, far_plane)).set(std::move(rocks));
	root->make<StaticBody>("rocks_solid", std::move(solid));
	return root;
}

namespace {

// A plant of scale 1: wood from its middle, thick at the foot; leaves as lumpy balls.
struct Wood { Vec3 at; double radius, length; Vec3 turn; };  // m, °
struct Crown { Vec3 at; double wide, high; };                // m, both half
struct PlantShape {
	std::span<const Wood>  wood;
	std::span<const Crown> leaves;
	Colour                 bark;
	Collider (*solid)(double size) = nullptr;
	bool                   in_water = false;  // thin and low: seen only from near by
	std::span<const Wood>  petals   = {};
};

constexpr Wood  OAK_WOOD[] = {{{0, 1.5, 0}, 0.36, 3.2, {}}, {{0.6, 2.6, 0.1}, 0.16, 1.9, {0, 0, -42}}, {{-0.6, 2.7, 0.2}, 0.15, 1.8, {10, 0, 40}}};
constexpr Crown OAK_LEAVES[] = {{{0, 4.5, 0}, 1.9, 1.35}, {{1.5, 3.5, 0.4}, 1.5, 1.1}, {{-1.4, 3.6, 0.7}, 1.55, 1.15}, {{0.2, 3.4, -1.5}, 1.5, 1.1}, {{-0.3, 3.2, 1.6}, 1.3, 1.0}, {{0.5, 5.4, 0.2}, 1.2, 0.9}};
constexpr Wood  BIRCH_WOOD[] = {{{0, 3, 0}, 0.15, 6.1, {}}, {{0.3, 3.6, 0}, 0.05, 1.2, {0, 0, -38}}};
constexpr Crown BIRCH_LEAVES[] = {{{0.25, 3.7, 0.1}, 0.95, 1.0}, {{-0.3, 4.7, -0.2}, 1.0, 1.15}, {{0.15, 5.8, 0.15}, 0.8, 1.15}, {{0, 7.0, 0}, 0.5, 0.85}};
constexpr Crown BUSH_LEAVES[] = {{{0, 0.45, 0}, 0.95, 0.75}, {{0.75, 0.35, 0.3}, 0.7, 0.55}, {{-0.6, 0.3, -0.4}, 0.75, 0.5}};
constexpr Crown THORN_LEAVES[] = {{{0, 1.1, 0}, 1.2, 1.2}, {{0.9, 0.8, 0.5}, 0.9, 0.9}, {{-0.8, 0.7, 0.4}, 0.95, 0.85}, {{0.1, 1.9, -0.3}, 0.8, 0.7}};
constexpr Wood  LOG_WOOD[] = {{{0, 0.3, 0}, 0.36, 4.4, {90, 0, 0}}, {{0.3, 0.55, 0.5}, 0.1, 1.3, {20, 0, -55}}, {{0, 0.42, 2.2}, 0.7, 0.3, {84, 0, 0}}};
constexpr Crown LOG_LEAVES[] = {{{0, 0.55, 0.7}, 0.4, 0.16}, {{-0.1, 0.5, -0.9}, 0.34, 0.15}, {{0.6, 0.12, 1.2}, 0.5, 0.35}};
constexpr Wood  STUMP_WOOD[] = {{{0, 0.25, 0}, 0.42, 0.75, {}}, {{0.3, 0.1, 0.2}, 0.2, 0.7, {0, 30, 62}}, {{-0.3, 0.1, 0.1}, 0.18, 0.7, {0, 0, -64}}};
constexpr Wood  SNAG_WOOD[] = {{{0, 2.3, 0}, 0.3, 4.8, {0, 0, 3}}, {{0.6, 3.4, 0}, 0.12, 1.8, {0, 0, -48}}, {{-0.5, 2.8, 0.2}, 0.11, 1.6, {16, 0, 46}}, {{0, 3.9, -0.5}, 0.09, 1.4, {-44, 0, 0}}};

constexpr Wood  REED_WOOD[] = {
	{{0, 0.7, 0}, 0.035, 2.0, {}},            {{0.25, 0.6, 0.1}, 0.03, 1.8, {4, 0, -5}},  {{-0.2, 0.6, 0.2}, 0.03, 1.7, {5, 0, 6}},
	{{0.1, 0.5, -0.3}, 0.03, 1.5, {-6, 0, 0}},{{-0.35, 0.5, -0.1}, 0.03, 1.5, {0, 0, 9}}, {{0.4, 0.45, -0.2}, 0.03, 1.4, {-4, 0, -9}},
	{{0, 1.6, 0}, 0.08, 0.36, {}},            {{0.33, 1.42, 0.17}, 0.07, 0.32, {4, 0, -5}},
};
constexpr Wood  LILY_WOOD[] = {{{0, 0, 0}, 0.5, 0.04, {}}, {{0.85, 0, 0.3}, 0.4, 0.04, {}}, {{-0.4, 0, 0.8}, 0.34, 0.04, {}}};

constexpr Wood  LILY_PETALS[] = {
	{{0.2, 0.08, 0.1}, 0.08, 0.16, {0, 0, -50}},  {{0.1, 0.08, 0.2}, 0.08, 0.16, {50, 0, 0}},  {{0, 0.08, 0.1}, 0.08, 0.16, {0, 0, 50}},
	{{0.1, 0.08, 0}, 0.08, 0.16, {-50, 0, 0}},    {{0.1, 0.12, 0.1}, 0.1, 0.2, {}},
};

constexpr double BUSH_SEEN = 60, SHORE_SEEN = 100;  // m

Collider trunk(double size) { return Collider::cylinder(0.36 * size, 4 * size, {0, 2 * size, 0}); }
Collider lying(double size) { return Collider::box({0.7 * size, 0.65 * size, 4.6 * size}, {0, 0.3 * size, 0}); }
Collider low(double size) { return Collider::cylinder(0.42 * size, 0.62 * size, {0, 0.31 * size, 0}); }

const PlantShape& shape_of(Growth what) {
	constexpr Colour GREY_BARK{0.4, 0.35, 0.3}, WHITE_BARK{0.82, 0.8, 0.74}, DEAD_BARK{0.46, 0.41, 0.35};
	static const std::map<Growth, PlantShape> SHAPES = {
		{Growth::Oak,   {OAK_WOOD, OAK_LEAVES, BARK_DARK, trunk}},
		{Growth::Birch, {BIRCH_WOOD, BIRCH_LEAVES, WHITE_BARK, trunk}},
		{Growth::Bush,  {{}, BUSH_LEAVES, {}}},
		{Growth::Thorn, {{}, THORN_LEAVES, {}, low}},
		{Growth::Log,   {LOG_WOOD, LOG_LEAVES, GREY_BARK, lying}},
		{Growth::Stump, {STUMP_WOOD, {}, BARK_LIGHT, low}},
		{Growth::Snag,  {SNAG_WOOD, {}, DEAD_BARK, trunk}},
		{Growth::Reeds, {REED_WOOD, {}, {0.42, 0.5, 0.24}, nullptr, true}},
		{Growth::Lily,  {LILY_WOOD, {}, {0.3, 0.52, 0.26}, nullptr, true, LILY_PETALS}},
	};
	return SHAPES.at(what);
}

}  // namespace

std::unique_ptr<Node> growth_batch(Models& models, const std::vector<Grown>& plants, double far_plane) {
	auto root = std::make_unique<Node>("growth");
	std::vector<BatchNode::Instance> wood, shore, high, low;
	std::vector<Collider>            solid;
	for (auto& plant : plants) {
		const PlantShape& shape = shape_of(plant.what);
		auto&        spot  = plant.spot;
		Mat4         stand = placement(spot.pos, {0, spot.yaw, 0}, Vec3{spot.scale});
		for (auto& part : shape.wood)
			(shape.in_water ? shore : wood).emplace_back(stand * placement(part.at, part.turn * (PI / 180), {part.radius, part.length, part.radius}), shape.bark.lightened(0.12 * spot.mix));
		for (auto& petal : shape.petals)
			shore.emplace_back(stand * placement(petal.at, petal.turn * (PI / 180), {petal.radius, petal.length, petal.radius}), plant.leaf);
		for (auto& part : shape.leaves)
			(shape.wood.empty() ? low : high).emplace_back(stand * placement(part.at, {0, part.at.x * 3 + part.at.y, 0}, {part.wide, part.high, part.wide}), plant.leaf.mixed(LEAF_SHADE, 0.35 * spot.mix));
		if (!shape.solid) continue;
		Collider one = shape.solid(spot.scale);
		one.at += spot.pos;
		one.turn.y += spot.yaw;
		solid.push_back(one);
	}
	if (!wood.empty()) root->make<BatchNode>("wood", Form::tube(1, 0.62, 1, 8), batched(models, far_plane)).set(std::move(wood));
	if (!shore.empty()) {  // too thin to cast a shadow: on the lake's bed it would look like another leaf
		auto& stalks = root->make<BatchNode>("shore", Form::tube(1, 0.62, 1, 8), batched(models, far_plane));
		stalks.material->snowed_on = false;  // snow melts on wet stalks
		stalks.showing = {.casts_shadow = false, .visibility_end = SHORE_SEEN};
		stalks.set(std::move(shore));
	}
	for (auto* leaves : {&high, &low}) {  // two batches, because small bushes lose their single leaves nearer to the camera than large ones
		if (leaves->empty()) continue;
		auto& crowns = root->make<BatchNode>("leaves", leaf_clump(), models.wind_mat({}, 0.05, true, -1, 0));
		// The shadows of so many leaves would cost more than the bushes themselves.
		crowns.showing.casts_shadow = leaves == &high ? !models.light : models.tier >= 2;
		if (leaves == &low) crowns.showing.visibility_end = BUSH_SEEN;
		crowns.set(std::move(*leaves));
	}
	if (!solid.empty()) root->make<StaticBody>("growth_solid", std::move(solid));
	return root;
}

namespace {

// A tuft: leaves from one root, of which the outer ones bend away. Their normals point up, so that they get the same light
// as the ground.
std::shared_ptr<MeshData> tuft_of(int leaves, double half) {  // half: m, of a leaf's foot
	constexpr double ROOT = -0.21;  // m
	auto mesh = std::make_shared<MeshData>();
	for (int i = 0; i < leaves; i++) {
		double out = 0.36 * std::sqrt(i / double(leaves)), turn = 2.4 * i;
		Vec3   way{std::cos(turn), 0, std::sin(turn)}, side{-way.z * half, 0, way.x * half};
		Vec3   foot  = way * out + Vec3{0, ROOT, 0};
		auto   first = static_cast<uint32_t>(mesh->points.size());
		for (const Vec3& point : {foot - side, foot + side, foot + way * (0.06 + 0.3 * out) + Vec3{0, 0.44 - 0.5 * out + 0.07 * (i % 3), 0}}) mesh->points.emplace_back(point);
		mesh->normals.insert(mesh->normals.end(), 3, {0, 1, 0});
		mesh->colours.insert(mesh->colours.end(), {{0.66, 0.74, 0.66, 1}, {0.66, 0.74, 0.66, 1}, {1, 1, 1, 1}});
		for (uint32_t corner : {0u, 1u, 2u}) mesh->indices.push_back(first + corner);
	}
	return mesh;
}

Form tuft() {
	auto near = tuft_of(10, 0.035), far = tuft_of(5, 0.06);
	far->coarse      = tuft_of(2, 0.12);
	far->coarse_off  = 0.22;
	near->coarse     = far;
	near->coarse_off = 0.09;
	return Form::made(near);
}

// Grass stands together: halfway toward the middle of its patch, with open ground between the patches.
Vec3 gathered(const Vec3& at) {
	constexpr double PATCH = 2.6;  // m
	Vec3 cell{std::floor(at.x / PATCH), 0, std::floor(at.z / PATCH)};
	Vec3 middle = (cell + Vec3{0.5 + 0.3 * std::sin(cell.x * 12.9 + cell.z * 7.3), 0, 0.5 + 0.3 * std::sin(cell.x * 5.1 + cell.z * 17.7)}) * PATCH;
	return {blend(at.x, middle.x, 0.5), at.y, blend(at.z, middle.z, 0.5)};
}

// Grass and flowers reach to the knee at most.
constexpr double GRASS = 0.62, FLOWER = 0.6;

Colour of_its_ground(const Colour& leaf, const Vec3& at) {
	double dry = TerrainChunk::dryness(at.x, at.z);
	return dry > 0 ? leaf.mixed({0.72, 0.66, 0.34}, 0.6 * smoothstep(0.08, 0.6, dry)) : leaf.darkened(0.22 * smoothstep(0.05, 0.6, -dry));
}

}  // namespace

std::unique_ptr<BatchNode> grass_field(Models& models, const Vec3& center, double radius, int count, Random& random, const Colour& base,
                                       const HeightAt& height, const SkipAt& skip) {
	std::vector<BatchNode::Instance> blades;
	blades.reserve(std::max(count, 0));
	for (int i = 0; i < count; i++) {
		double angle    = TAU * random.real();
		double distance = std::sqrt(random.real()) * radius;
		double s        = random.real(0.7, 1.6);
		double heading  = TAU * random.real();
		double tilt     = random.real(-0.18, 0.18);
		double shift    = 0.55 * random.real();
		double dark     = 0.25 * random.real();

		Vec3 at = gathered(center + around(angle, distance));
		if (skip && skip(at.x, at.z)) continue;
		s *= GRASS;
		at.y = (height ? height(at.x, at.z) + 0.02 : center.y) + 0.21 * s;
		Colour own = base.mixed(GRASS_TIP, shift).darkened(dark);
		if (height) own = of_its_ground(own, at);  // open land
		blades.emplace_back(placement(at, {tilt, heading, 0}, {0.5 + 0.5 * GRASS, s, 0.5 + 0.5 * GRASS}), own);
	}
	static const Form TUFT = tuft();
	auto field = std::make_unique<BatchNode>("grass", TUFT, models.wind_mat({}, 0.16, true, -0.21));
	field->showing.casts_shadow = false;
	field->set(std::move(blades));
	return field;
}

std::unique_ptr<Node> flower_field(Models& models, const Vec3& center, double radius, int count, Random& random,
                                   const std::vector<Colour>& palette, const SkipAt& skip, const HeightAt& height) {
	auto root = std::make_unique<Node>("flowers");
	if (palette.empty()) return root;

	std::vector<BatchNode::Instance> heads, stems;
	for (int i = 0; i < count; i++) {
		double angle    = TAU * random.real();
		double distance = std::sqrt(random.real()) * radius;
		double s        = random.real(0.8, 1.5);
		auto&  colour   = palette[random.bits() % palette.size()];

		Vec3 at = center + around(angle, distance);
		if (skip && skip(at.x, at.z)) continue;
		at = on_ground(at, height);
		s *= FLOWER;
		heads.emplace_back(placement(at + Vec3{0, 0.34 * s, 0}, Vec3{0}, Vec3{s}), Palette::accent(colour));
		stems.emplace_back(placement(at + Vec3{0, 0.17 * s, 0}, Vec3{0}, {FLOWER, s, FLOWER}));
	}
	auto& blossoms = root->make<BatchNode>("heads", Form::ball(0.09, 0.14, 6, 3), models.wind_mat({}, 0.22, true, -0.4));
	auto& stalks   = root->make<BatchNode>("stems", Form::box({0.025, 0.34, 0.025}), models.wind_mat(STEM, 0.22, false, -0.17));
	for (auto* batch : {&blossoms, &stalks}) batch->showing.casts_shadow = false;
	blossoms.set(std::move(heads));
	stalks.set(std::move(stems));
	return root;
}
