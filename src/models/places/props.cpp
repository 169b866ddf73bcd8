#include "models/places/props.h"

#include "core/random.h"
#include "models/bricks/pieces.h"

std::unique_ptr<Node> reeds(Models& models, Random& random, int count) {
	constexpr double STRENGTH = 0.16, ROOT = -1.1;  // m below a stalk's middle
	auto   root   = std::make_unique<Node>("Reeds");
	auto   stalks = models.wind_mat({0.3, 0.34, 0.2}, STRENGTH, false, ROOT);
	Bricks on(models, *root);
	for (int i = 0; i < count; i++) {
		double h = random.real(1.2, 2.2);
		Vec3   at, tilt{0};
		at.x   = random.real(-0.6, 0.6);
		at.y   = h / 2;
		at.z   = random.real(-0.6, 0.6);
		tilt.x = random.real(-9, 9);
		tilt.z = random.real(-9, 9);
		on.box({0.045, h, 0.045}, stalks, at, tilt);
		// The tip sits on the stalk and sways as far as its end does.
		double up  = h / 2 + 0.14;
		auto   tip = models.wind_mat({0.3, 0.2, 0.13}, STRENGTH, false, ROOT - up);
		on.box({0.1, 0.3, 0.1}, tip, at + turn_matrix(tilt * (PI / 180)) * Vec3{0, up, 0}, tilt);
	}
	return root;
}

std::unique_ptr<MeshNode> water_pool(Models& models, double radius, const Colour& tint) {
	auto water       = models.mat_glass(tint);
	water->roughness = 0.03;
	water->metallic  = 0;
	water->specular  = 0.85;
	water->rim       = 0.7;
	water->rim_tint  = 0.1;
	return std::make_unique<MeshNode>("Pool", Form::tube(0.94 * radius, radius, 0.12, 32), water);
}

std::unique_ptr<Node> mushroom(Models& models, Random& random, const Colour& cap) {
	double s    = random.real(0.5, 1.3);
	auto   root = std::make_unique<Node>("Mushroom");
	Bricks on(models, *root);
	on.tube(0.07 * s, 0.07 * s, 0.36 * s, models.mat({0.88, 0.85, 0.76}, 0.9), {0, 0.18 * s, 0});
	on.ball(0.24 * s, models.mat(cap, 0.8), {0, 0.38 * s, 0}, {1, 0.62, 1});
	return root;
}

std::unique_ptr<StaticBody> stump(Models& models, Random& random) {
	double r    = random.real(0.4, 0.7);
	double h    = random.real(0.4, 0.8);
	auto   body = std::make_unique<StaticBody>("Stump", std::vector{Collider::cylinder(r, h, {0, h / 2, 0})});
	Bricks on(models, *body);
	on.tube(r, r, h, models.tex_mat("bark", 2, {0.42, 0.32, 0.22}), {0, h / 2, 0});
	on.tube(0.96 * r, 0.96 * r, 0.06, models.mat({0.72, 0.58, 0.4}, 0.9), {0, h + 0.02, 0});
	return body;
}

std::unique_ptr<StaticBody> signpost(Models& models) {
	auto   wood = models.tex_mat("plank", 1, {0.44, 0.33, 0.22});
	auto   body = std::make_unique<StaticBody>("Signpost", std::vector{Collider::box({0.4, 2.2, 0.4}, {0, 1.1, 0})});
	Bricks on(models, *body);
	on.box({0.16, 2.2, 0.16}, wood, {0, 1.1, 0});
	on.box({1.9, 0.7, 0.1}, wood, {0, 1.95, -0.12}, {0, 0, -4});
	return body;
}

std::unique_ptr<StaticBody> cave_mouth(Models& models, double w, double h) {
	auto   stone = models.tex_mat("minerock", 3, {0.52, 0.5, 0.48}), timber = models.tex_mat("plank", 1.5, {0.4, 0.3, 0.2});
	auto   body  = std::make_unique<StaticBody>("CaveMouth", std::vector{Collider::box({1.25 * w, h, 3.2}, {0, h / 2, 0})});
	Bricks on(models, *body);
	for (int x : {-1, 1}) on.box({0.36 * w, h, 3}, stone, {0.42 * w * x, h / 2, 0});
	on.box({1.25 * w, 0.42 * h, 3.2}, stone, {0, 0.86 * h, 0});

	Random boulders(7717);  // its own: every cave mouth of one size looks the same
	for (int i = 0; i < 9; i++) {
		double radius = boulders.real(0.9, 2.1);
		Vec3   at;
		at.x          = boulders.real(-1, 1) * 0.55 * w;
		at.y          = 0.8 * h * boulders.real(0.9, 1.25);  // half buried in the lintel
		at.z          = boulders.real(-1.2, 1.2);
		double squash = boulders.real(0.6, 1);
		on.ball(radius, stone, at, {1, squash, 1});
	}
	on.box({0.56 * w, 0.78 * h, 0.4}, models.mat_fresh({0.02, 0.02, 0.03}, 1, 0, false, true), {0, 0.39 * h, 1.41});
	for (int x : {-1, 1}) on.box({0.34, 0.8 * h, 0.34}, timber, {0.27 * w * x, 0.4 * h, 1.7});
	on.box({0.66 * w, 0.36, 0.36}, timber, {0, 0.8 * h, 1.7});
	return body;
}

std::unique_ptr<StaticBody> minecart(Models& models, Random& random) {
	auto   iron = models.mat({0.38, 0.24, 0.16}, 0.85, 0.4), wheel = models.mat({0.22, 0.2, 0.2}, 0.7, 0.6), ore = models.mat({0.28, 0.28, 0.32}, 0.7, 0.5);
	auto   body = std::make_unique<StaticBody>("Minecart", std::vector{Collider::box({1.7, 1.1, 1.1}, {0, 0.6, 0})});
	Bricks on(models, *body);
	on.box({1.5, 0.12, 0.95}, models.tex_mat("plank", 1, {0.34, 0.26, 0.18}), {0, 0.55, 0});
	for (int x : {-1, 1}) on.box({0.1, 0.62, 0.95}, iron, {0.75 * x, 0.86, 0});
	for (int z : {-1, 1}) on.box({1.5, 0.62, 0.1}, iron, {0, 0.86, 0.48 * z});
	for (int x : {-1, 1})
		for (int z : {-1, 1}) on.tube(0.26, 0.26, 0.1, wheel, {0.5 * x, 0.28, 0.5 * z}, {90, 0, 0});
	for (int i = 0; i < 4; i++) {
		double radius = random.real(0.16, 0.26);
		double x      = random.real(-0.5, 0.5);
		double z      = random.real(-0.3, 0.3);
		on.ball(radius, ore, {x, 0.72, z});
	}
	body->turn_y(TAU * random.real());
	return body;
}

std::unique_ptr<Node> rail(Models& models, double length) {
	auto   root = std::make_unique<Node>("Rail");
	auto   tie = models.tex_mat("plank", 1, {0.3, 0.24, 0.18}), steel = models.mat({0.4, 0.38, 0.36}, 0.5, 0.8);
	Bricks on(models, *root);
	for (int i = 0; i < static_cast<int>(length / 0.8 + 1e-9); i++) on.box({1.5, 0.1, 0.24}, tie, {0, 0.05, -length / 2 + 0.8 * i});
	for (int x : {-1, 1}) on.box({0.1, 0.12, length}, steel, {0.55 * x, 0.15, 0});
	return root;
}

std::unique_ptr<StaticBody> mine_support(Models& models, Random& random) {
	double h      = random.real(2.8, 3.6);
	auto   timber = models.tex_mat("plank", 1.2, {0.36, 0.27, 0.18});
	auto   body   = std::make_unique<StaticBody>("MineSupport");
	Bricks on(models, *body);
	for (int x : {-1, 1}) {
		on.box({0.32, h, 0.32}, timber, {1.5 * x, h / 2, 0}, {0, 0, -3.0 * x});
		body->add_collider(Collider::box({0.4, h, 0.4}, {1.5 * x, h / 2, 0}));
	}
	on.box({3.6, 0.34, 0.34}, timber, {0, h, 0});
	return body;
}

std::unique_ptr<StaticBody> crystal(Models& models, Random& random, const Colour& colour) {
	auto   shine = models.emissive(colour, 0.55);  // no more, or its facets drown
	auto   body  = std::make_unique<StaticBody>("Crystal", std::vector{Collider::box({0.9, 1.2, 0.9}, {0, 0.6, 0})});
	for (int64_t shard = random.whole(2, 4); shard > 0; shard--) {
		double h      = random.real(0.5, 1.4);
		double radius = random.real(0.1, 0.22);
		double x      = random.real(-0.35, 0.35);
		double z      = random.real(-0.35, 0.35);
		Vec3   turn;
		turn.x = random.real(-16, 16);
		turn.y = 360 * random.real();
		turn.z = random.real(-16, 16);
		auto& gem = body->make<MeshNode>("", Form::tube(radius, 1.25 * radius, 0.75 * h, 6), shine, Vec3{x, 0.37 * h, z}, turn);
		gem.make<MeshNode>("", Form::tube(1.25 * radius, 0, 0.4 * h, 6), shine, Vec3{0, 0.57 * h, 0});  // its point
	}
	return body;
}
