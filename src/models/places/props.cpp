/*
 * Builds small scenery from boxes, tubes, balls and stones. Most builders create a node or a body,
 * let a Bricks helper hang parts with shared materials on it, and hand ownership to the caller.
 * Where something blocks the way, its colliders are simple boxes or a cylinder set apart from the
 * visible parts, so a change of shape needs a matching change there. Variation comes from the
 * caller's Random, and one more or one fewer draw shifts all that is drawn from it afterwards. The
 * muddy pool is the exception: it stacks flat meshes and borrows the plain pool's material.
 */
#include "models/places/props.h"

#include "core/random.h"
#include "models/bricks/natural_forms.h"
#include "models/bricks/pieces.h"

std::unique_ptr<Node> reeds(Models& models, Random& random, int count) {
	// Half of the tallest stalk, 2.2 / 2, so stalks of all lengths can share one material. Raise
	// the upper limit of h and this has to follow.
	constexpr double STRENGTH = 0.16, ROOT = -1.1;  // m below a stalk's middle
	auto   root   = std::make_unique<Node>("Reeds");
	auto   stalks = models.wind_mat({0.3, 0.34, 0.2}, STRENGTH, false, ROOT);
	Bricks on(models, *root);
	for (int i = 0; i < count; i++) {
		double h = random.real(1.2, 2.2);
		// One draw per statement keeps their order fixed. C++ leaves the order of a call's
		// arguments open, so draws made there could differ between compilers.
		Vec3   at, tilt{0};
		at.x   = random.real(-0.6, 0.6);
		at.y   = h / 2;
		at.z   = random.real(-0.6, 0.6);
		tilt.x = random.real(-9, 9);
		tilt.z = random.real(-9, 9);
		on.box({0.028, h, 0.028}, stalks, at, tilt);
		// The tip sits on the stalk and sways as far as its end does.
		double up  = h / 2 + 0.14;
		// The same root point, told from the tip's middle. With h = 2, up is 1.14 and the root
		// lies at -2.24. As up depends on h, stalks of different length can't share a tip
		// material.
		auto   tip = models.wind_mat({0.3, 0.2, 0.13}, STRENGTH, false, ROOT - up);
		root->make<MeshNode>("", Form::tube(0.042, 0.034, 0.26, 6), tip, at + turn_matrix(tilt * (PI / 180)) * Vec3{0, up, 0}, tilt);
	}
	return root;
}

std::unique_ptr<MeshNode> water_pool(Models& models, double radius, const Colour& tint) {
	auto water       = models.mat_glass(tint);
	water->roughness = 0.03;
	water->metallic  = 0;
	water->specular  = 0.85;
	water->rim       = 0.7;
	return std::make_unique<MeshNode>("Pool", Form::tube(0.94 * radius, radius, 0.12, 32), water);
}

namespace {

// The shore of a pool with a radius of 1 m. A round one would look like a coin, so it winds in and out. `out`: of the
// radius; `seen`: how visible the ring is there.
struct ShoreRing { double out; float seen; };
// Lays rings of 40 points flat on the ground and joins each to the one before it with two
// triangles per step. List them from the inside out. A first ring with `out` 0 shrinks to the
// middle and so gives a filled disc.
Form winding(std::initializer_list<ShoreRing> rings) {
	constexpr uint32_t AROUND = 40;
	auto     mesh  = std::make_shared<MeshData>();
	uint32_t first = 0;
	for (auto& ring : rings) {
		for (uint32_t i = 0; i < AROUND; i++) {
			// The waves go round 2, 3 and 7 whole times, so the outline closes. They depend on the
			// angle alone, so rings keep their proportions and never cross. At angle 0 the factor
			// is about 1.103, which puts a ring of 0.96 at 1.059.
			double round = TAU * i / AROUND, out = ring.out * (1 + 0.09 * std::sin(2 * round + 1) + 0.06 * std::sin(3 * round) + 0.03 * std::sin(7 * round + 2));
			mesh->points.emplace_back(std::cos(round) * out, 0, std::sin(round) * out);
			mesh->normals.emplace_back(0, 1, 0);
			mesh->colours.emplace_back(1, 1, 1, ring.seen);
			// The first ring has nothing inside to join to, and `first - AROUND` would wrap below
			// zero.
			if (&ring == rings.begin()) continue;
			// a and b lie on the ring before, c and d on this one. The remainder leads the last
			// step back to the start: in the second ring, i = 39 gives 39, 0, 79, 40.
			uint32_t a = first - AROUND + i, b = first - AROUND + (i + 1) % AROUND, c = a + AROUND, d = b + AROUND;
			mesh->indices.insert(mesh->indices.end(), {a, c, b, b, c, d});
		}
		first += AROUND;
	}
	return Form::made(mesh);
}

}  // namespace

std::unique_ptr<Node> muddy_pool(Models& models, double radius, const Colour& tint, const Colour& mud) {
	// Built once at a radius of 1 m and shared by all pools. The shore starts at 0.9, inside the
	// bed's edge at 0.96, so no gap shows before it fades out at 1.32.
	static const Form WHOLE = winding({{0, 1}, {0.96, 1}}), SHORE = winding({{0.9, 1}, {1.03, 0.9f}, {1.14, 0.45f}, {1.32, 0}});
	auto pool  = std::make_unique<Node>("Pool");
	// The shore gets a copy, so that its blending doesn't change the bed. Of the plain pool only
	// the material is kept; its node goes at the end of this statement.
	auto bed   = models.mat(mud, 1), shore = std::make_shared<Material>(*bed), water = water_pool(models, radius, tint)->material;
	shore->blend         = Material::Blend::Alpha;
	shore->vertex_colour = true;
	shore->priority      = -1;  // under the water
	struct { const Form& form; MaterialRef material; double y; } layers[] = {{WHOLE, bed, 0.012}, {SHORE, shore, 0.02}, {WHOLE, water, 0.045}};
	for (auto& layer : layers) {
		auto& sheet = pool->make<MeshNode>(WET, layer.form, layer.material, Vec3{0, layer.y, 0});
		// Only x and z grow with the pool. The sheets are flat, and their few centimetres of
		// distance come from `layer.y`.
		sheet.scale({radius, 1, radius});
		sheet.showing.casts_shadow = false;
	}
	return pool;
}

std::unique_ptr<Node> mushroom(Models& models, Random& random, const Colour& cap) {
	double s    = random.real(0.5, 1.3);
	auto   root = std::make_unique<Node>("Mushroom");
	Bricks on(models, *root);
	on.tube(0.07 * s, 0.07 * s, 0.36 * s, models.mat({0.88, 0.85, 0.76}, 0.9), {0, 0.18 * s, 0});
	on.ball(0.24 * s, models.mat(cap, 0.8), {0, 0.38 * s, 0}, {1, 0.62, 1});
	for (int i = 0; i < 6; i++) {  // spots
		// Five spots go round the cap and the sixth sits almost on top. For out = 0.78, up is
		// 0.626. The 0.149 below is the cap's squashed half height, 0.24 * 0.62, so the spots stay
		// on its surface.
		double round = TAU * i / 5, out = i < 5 ? 0.78 : 0.08, up = std::sqrt(1 - out * out);
		on.ball(0.035 * s, models.mat({0.94, 0.92, 0.86}, 0.9), Vec3{out * std::cos(round) * 0.24, 0.38 + up * 0.149, out * std::sin(round) * 0.24} * s, {1, 0.6, 1});
	}
	return root;
}

std::unique_ptr<StaticBody> stump(Models& models, Random& random) {
	double r    = random.real(0.4, 0.7);
	double h    = random.real(0.4, 0.8);
	auto   body = std::make_unique<StaticBody>("Stump", std::vector{Collider::cylinder(r, h, {0, h / 2, 0})});
	Bricks on(models, *body);
	on.tube(r, r, h, models.tex_mat("bark", 2, {0.42, 0.32, 0.22}), {0, h / 2, 0});
	// Reaches from 1 cm below the top of the bark to 5 cm above it, so the two faces don't
	// coincide.
	on.tube(0.96 * r, 0.96 * r, 0.06, models.mat({0.72, 0.58, 0.4}, 0.9), {0, h + 0.02, 0});
	return body;
}

std::unique_ptr<StaticBody> signpost(Models& models) {
	auto   wood = models.tex_mat("plank", 1, {0.44, 0.33, 0.22});
	// Only round the post: the board's ends stick out of it and stop nobody.
	auto   body = std::make_unique<StaticBody>("Signpost", std::vector{Collider::box({0.4, 2.2, 0.4}, {0, 1.1, 0})});
	Bricks on(models, *body);
	on.box({0.16, 2.2, 0.16}, wood, {0, 1.1, 0});
	on.box({1.9, 0.7, 0.1}, wood, {0, 1.95, -0.12}, {0, 0, -4});
	return body;
}

std::unique_ptr<StaticBody> cave_mouth(Models& models, double w, double h) {
	// Rocks that are heaped up round the opening. x is told in widths of it, y and size in heights, z in m.
	constexpr struct { double x, y, z, size; } ROCKS[] = {
		{-0.5, 0.12, 1.0, 0.62}, {-0.42, 0.5, 0.9, 0.5}, {-0.56, 0.5, -0.2, 0.8}, {-0.42, 0.86, 0.6, 0.56}, {-0.17, 1.02, 0.7, 0.46}, {0.08, 1.08, 0.5, 0.5},
		{0.3, 0.96, 0.8, 0.5},   {0.44, 0.74, 0.7, 0.52}, {0.42, 0.36, 1.0, 0.46}, {0.55, 0.1, 0.9, 0.66},   {0.56, 0.5, -0.3, 0.85}, {-0.2, 0.72, -2.7, 0.55},
		{0.04, 0.5, -2.8, 0.55}, {0.25, 0.74, -2.7, 0.55}, {-0.3, 0.3, -2.9, 0.6}, {0.3, 0.28, -2.9, 0.6}, {-0.38, 0.03, 2.2, 0.2}, {0.4, 0.02, 2.4, 0.16}, {0.68, 0.04, 2.0, 0.24},
	};
	auto   stone = models.tex_mat("minerock", 1.6, {0.6, 0.58, 0.55}), timber = models.tex_mat("plank", 1.5, {0.46, 0.34, 0.23});
	auto   wall = models.tex_mat("minerock", 2, {0.42, 0.4, 0.38});
	auto   dim = models.tex_mat("plank", 1.5, {0.2, 0.15, 0.11}), iron = models.mat({0.24, 0.23, 0.23}, 0.7);
	// One block that also fills the opening, so nobody can walk in. It ends at z = 1.6; the front
	// frame and the lanterns stand before it.
	auto   body = std::make_unique<StaticBody>("CaveMouth", std::vector{Collider::box({1.25 * w, h, 3.2}, {0, h / 2, 0})});
	Bricks on(models, *body);
	for (int x : {-1, 1}) on.box({0.26 * w, 0.8 * h, 2}, wall, {0.38 * w * x, 0.4 * h, 0.2});
	on.box({0.84 * w, 0.22 * h, 2.4}, wall, {0, 0.87 * h, 0.2});
	on.box({0.84 * w, 0.9 * h, 0.6}, wall, {0, 0.45 * h, -0.7});
	int i = 0;
	// Turning by index makes one kind of stone look different each time. A rock inserted in the
	// middle of the table therefore turns all that follow.
	for (auto& rock : ROCKS) on.stone(Vec3{1.2, 1, 1.05} * (rock.size * h), stone, {rock.x * w, rock.y * h, rock.z}, {13.0 * i, 70.0 * i, 9.0 * i}), i++;
	// The darkness inside. Its back touches the rear wall at z = -0.4, and its edges reach
	// slightly into the side walls and the lintel, so no light gap is left.
	on.box({0.52 * w, 0.78 * h, 0.2}, models.mat_fresh({0.02, 0.02, 0.03}, 1, 0, false, true), {0, 0.39 * h, -0.3});

	// Frames that lead into the dark.
	auto frame = [&](double z, double size, const MaterialRef& wood) {
		for (int x : {-1, 1}) on.box({0.34, 0.76 * h * size, 0.34}, wood, {0.235 * w * x * size, 0.38 * h * size, z}, {0, 0, 2.0 * x});
		on.box({0.58 * w * size, 0.36, 0.38}, wood, {0, 0.76 * h * size, z});
	};
	frame(1.95, 1, timber);
	// Smaller and darker than the front one, which makes the passage seem deeper.
	frame(0.9, 0.93, dim);
	for (int x : {-1, 1}) {  // lanterns on the front of both posts, each under an arm
		Vec3 at{0.235 * w * x, 0.5 * h, 2.36};
		// Runs from z = 2.02 to 2.58, so its rear end is sunk in the post, whose front is at 2.12.
		on.box({0.1, 0.1, 0.56}, timber, at + Vec3{0, 0.42, -0.06});
		on.tube(0.05, 0.19, 0.12, iron, at + Vec3{0, 0.28, 0}, {180, 0, 0});
		on.box({0.22, 0.34, 0.22}, models.emissive({1, 0.72, 0.34}, 1.6), at + Vec3{0, 0.06, 0});
		on.box({0.3, 0.06, 0.3}, iron, at + Vec3{0, -0.13, 0});
	}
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
	// Turned last and as a whole, so the parts above can be placed along plain axes. This angle is
	// in radians, those of the bricks are in degrees.
	body->turn_y(TAU * random.real());
	return body;
}

std::unique_ptr<Node> rail(Models& models, double length) {
	auto   root = std::make_unique<Node>("Rail");
	auto   tie = models.tex_mat("plank", 1, {0.3, 0.24, 0.18}), steel = models.mat({0.4, 0.38, 0.36}, 0.5, 0.8);
	Bricks on(models, *root);
	// Starts at one end and leaves the other free for the next segment's first tie: 8 m gives ten,
	// from -4 to 3.2. The tiny addend saves a tie when the division lands just under a whole
	// number. Lengths that aren't multiples of 0.8 space the ties unevenly at the joint.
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
		// One box per post instead of one for the whole, which leaves 2.6 m free between them. The
		// boxes stay upright though the posts lean, and the beam has none.
		body->add_collider(Collider::box({0.4, h, 0.4}, {1.5 * x, h / 2, 0}));
	}
	on.box({3.6, 0.34, 0.34}, timber, {0, h, 0});
	return body;
}

std::unique_ptr<StaticBody> crystal(Models& models, Random& random, const Colour& colour) {
	auto   shine = models.emissive(colour, 0.55);  // brighter, its facets couldn't be seen any more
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
		// The shard is stretched to its height and raised by half of it, so it stands on the
		// ground before its tilt. The body's box is the same for all sizes, and shards over 1.2 m
		// rise out of it.
		body->make<MeshNode>("", crystal_shard(), shine, Vec3{x, h / 2, z}, turn).scale({1.25 * radius, h, 1.25 * radius});
	}
	return body;
}
