/*
 * Builds the village plaza round Paving::PLAZA, from the paving up to the titles over the
 * fountain. build_plaza() makes the stone, wood and iron materials once and lends them to the
 * helpers, which copy one where they need another texture scale. What is drawn and what one stands
 * on are separate: meshes give the look, simple colliders the footing, and their heights are fixed
 * numbers that must be changed together. The caller gets the glowing ball on top of the fountain.
 */
#include "world/village/plaza.h"

#include "core/text.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "models/bricks/pieces.h"
#include "models/models.h"
#include "models/places/cloth.h"
#include "world/stage.h"
#include "world/village/lamps.h"
#include "world/village/paving.h"
#include "world/village/signs.h"

namespace {

constexpr Vec3 C = Paving::PLAZA;

Vec3 on_ring(double angle, double radius) { return C + Vec3{std::cos(angle) * radius, 0, std::sin(angle) * radius}; }

struct Stones {
	MaterialRef light, dark, wood, iron;
};

// The whole paving is one surface, so that no stone is drawn over another. It has rings in different colours, one of them
// a mosaic whose light and dark rays point to the market places.
Form paving_pattern() {
	constexpr uint32_t STEPS = 96;
	constexpr double   TILE  = 3.4;  // m of one repeat of the texture
	constexpr Colour   LIGHT{0.76, 0.73, 0.68}, PALE{0.84, 0.8, 0.73}, DARK{0.52, 0.5, 0.49}, BRICK{0.74, 0.47, 0.36}, OCHRE{0.8, 0.66, 0.42}, SLATE{0.42, 0.5, 0.56};
	// Each ring begins at the height where the one before it ends, so that no gap opens. The ring
	// from 15 to 15 has no width: it is the upright face of a 5 cm step, and the last ring slopes
	// down to the ground.
	const struct { double from, to, inner_y, outer_y; Colour even, odd; } RINGS[] = {
		{5.9, 6.6, 0.29, 0.29, DARK, DARK},       {6.6, 7.3, 0.29, 0.28, BRICK, OCHRE},     {7.3, 7.6, 0.28, 0.28, DARK, DARK},
		{7.6, 12.4, 0.28, 0.275, LIGHT, PALE},    {12.4, 12.7, 0.275, 0.275, DARK, DARK},   {12.7, 13.7, 0.275, 0.272, BRICK, SLATE},
		{13.7, 14, 0.272, 0.272, DARK, DARK},     {14, 15, 0.272, 0.27, LIGHT, LIGHT},      {15, 15, 0.27, 0.22, LIGHT, LIGHT},
		{15, 16, 0.22, 0.22, DARK, DARK},         {16, 16.1, 0.22, 0, DARK, DARK},
	};
	auto mesh = std::make_shared<MeshData>();
	for (auto& ring : RINGS)
		for (uint32_t i = 0; i < STEPS; i++) {
			// Only the ring that is 4.8 m wide gets tiles of six steps, which makes 16 rays.
			// Adding 3 centres the first ray on angle 0: steps 93 to 95 give tile 16 and steps 0
			// to 2 tile 0, both even and so of one colour.
			const uint32_t tile = ring.to - ring.from > 2 ? (i + 3) / 6 : i / (ring.from > 10 ? 1 : 2);
			const Colour&  c    = tile % 2 ? ring.odd : ring.even;
			const auto     first = uint32_t(mesh->points.size());
			// Each piece has four points of its own, since points shared with a neighbour would
			// blend the two colours at the edge.
			for (auto [away, y, step] : {std::tuple{ring.from, ring.inner_y, i}, {ring.from, ring.inner_y, i + 1}, {ring.to, ring.outer_y, i}, {ring.to, ring.outer_y, i + 1}}) {
				const double round = TAU * step / STEPS, x = std::cos(round) * away, z = std::sin(round) * away;
				mesh->points.emplace_back(x, y, z);
				mesh->normals.emplace_back(0, 1, 0);
				// Taken from the position and not from the ring, so that the texture runs on
				// across all rings.
				mesh->uvs.emplace_back(x / TILE, z / TILE);
				mesh->colours.emplace_back(c.r, c.g, c.b, 1);
			}
			for (uint32_t corner : {0u, 2u, 1u, 1u, 2u, 3u}) mesh->indices.push_back(first + corner);
		}
	return Form::made(mesh);
}

// A slab with trodden edges, as light as its top: no black line runs through the snow. `top`: of the slab, m.
MeshNode& lay_slab(Node& on, double wide, double deep, double top, const MaterialRef& stone) {
	constexpr double OUT = 1.04, SUNK = 0.11;  // share of its sides; m
	// One square of 1 m serves all slabs; the scale below gives each its size.
	static const Form form = [] {
		auto mesh = std::make_shared<MeshData>();
		for (double low : {0.0, 1.0})
			for (const Vec2& corner : {Vec2{-0.5, -0.5}, Vec2{0.5, -0.5}, Vec2{0.5, 0.5}, Vec2{-0.5, 0.5}}) {
				// The first four points are the top, the other four the lower edge, 4% further
				// out: 7 cm on each side of a 3.6 m slab.
				mesh->points.emplace_back(corner.x * blend(1, OUT, low), -SUNK * low, corner.y * blend(1, OUT, low));
				mesh->normals.emplace_back(0, 1, 0);
				mesh->uvs.emplace_back(corner.x + 0.5, corner.y + 0.5);
			}
		mesh->indices = {0, 1, 2, 0, 2, 3};
		for (uint32_t i = 0; i < 4; i++) {
			const uint32_t next = (i + 1) % 4;
			mesh->indices.insert(mesh->indices.end(), {i + 4, next + 4, next, i + 4, next, i});
		}
		return Form::made(mesh);
	}();
	auto& slab = on.make<MeshNode>("", form, stone, Vec3{0, top, 0});
	// The height keeps a scale of 1, so the edge sinks by 0.11 m whatever the size of the slab.
	slab.scale({wide, 1, deep});
	slab.showing.casts_shadow = false;
	return slab;
}

// Thin slabs on which one really stands; no step is higher than a hand.
void pave(Models& models, Node& root, const Stones& stones) {
	auto&  body = root.make<StaticBody>("Plaza", std::vector<Collider>{}, C);
	// White, because the colours come from the points of the pattern.
	auto   stone = models.tex_mat("stonewall", 1, {1, 1, 1});
	stone->snowed_on = stone->vertex_colour = true;
	body.make<MeshNode>("Paving", paving_pattern(), stone).showing.casts_shadow = false;
	// Middle plus half the height gives tops of 0.22, 0.27 and 0.29 m, the heights of the pattern
	// at these radii.
	struct { double radius, height, middle; } discs[] = {{16, 0.22, 0.11}, {15, 0.26, 0.14}, {6.5, 0.28, 0.15}};
	for (auto& disc : discs) body.add_collider(Collider::cylinder(disc.radius, disc.height, {0, disc.middle, 0}));
	auto stripe      = std::make_shared<Material>(*stones.dark);
	stripe->uv_scale = {0.6, 7.5, 1};  // so that the stones on these long slabs aren't stretched
	// Both strips lie at the same height, but they cross only in the middle, where the fountain
	// hides them.
	for (double turn : {0.0, 90.0}) lay_slab(body, 2.4, 30, 0.305, stripe).turn_y(radians(turn));
}

// Transparent streaks that run down, faster near the basin.
MaterialRef falling_water() {
	// Subtracting the time moves the pattern down the tube. The angle is multiplied by whole
	// numbers, so that no seam shows where atan jumps from pi to -pi. White streaks are also the
	// more opaque ones: 0.5 gives an alpha of 0.55.
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{"falling_water", "", R"(
void surface(inout Surface s) {
	float down   = 0.72 - mesh_point.y;
	float along  = down * down * 1.6 + down - time * 2.4;
	float round  = atan(mesh_point.z, mesh_point.x);
	float thread = sin(round * 5.0 + 0.7 * sin(along * 2.0)), drops = sin(along * 6.0 + 1.5 * sin(round * 3.0 + along));
	float streak = 0.5 + 0.32 * thread + 0.18 * drops * (0.6 - 0.4 * thread);
	s.albedo     = mix(vec3(0.55, 0.78, 0.88), vec3(0.97), streak);
	s.alpha      = 0.25 + 0.6 * streak;
	s.roughness  = 0.3;
}
)"});
	auto made    = std::make_shared<Material>();
	made->shader = code;
	made->blend  = Material::Blend::Alpha;
	return made;
}

MeshNode& build_fountain(Models& models, Node& root, const Stones& stones) {
	auto&  body = root.make<StaticBody>("Fountain", std::vector{Collider::cylinder(4.4, 1.2, {0, 0.6, 0})}, C);
	Bricks bricks(models, body);
	// The basin isn't hollow: each narrower disc ends a little above the wider one, at 1.0, 1.085
	// and 1.12 m, and so covers its middle.
	bricks.tube(4.4, 4.4, 1.0, stones.light, {0, 0.5, 0});
	bricks.tube(3.9, 3.9, 1.05, stones.dark, {0, 0.56, 0});
	bricks.tube(3.85, 3.85, 0.06, models.water_mat({0.2, 0.5, 0.62}, {0.62, 0.8, 0.88}, 0.82, true), {0, 1.09, 0});
	bricks.tube(1.0, 0.5, 2.4, stones.light, {0, 1.9, 0});
	bricks.tube(2.2, 2.2, 0.24, stones.light, {0, 2.5, 0});
	MaterialRef water = falling_water();
	for (int i = 0; i < 6; i++) {
		double a = TAU * i / 6;
		// Reaches from the upper bowl at about 2.5 m to the water at 1.1 m. The two angles lean
		// each stream by 7 degrees along its own direction: a = 0 gives {0, 0, 7}.
		bricks.tube(0.13, 0.07, 1.45, water, {std::cos(a) * 2.28, 1.83, std::sin(a) * 2.28}, {-7 * std::sin(a), 0, 7 * std::cos(a)});
	}
	return bricks.ball(0.38, models.emissive({0.42, 0.7, 0.86}, 0.45), {0, 3.3, 0});
}

void build_benches(Models& models, Node& root, const Stones& stones) {
	for (int i = 0; i < 4; i++) {
		// The eighth of a turn puts the benches on the diagonals, clear of the two strips that
		// cross the plaza.
		double angle = TAU * i / 4 + PI / 4;
		Vec3   at    = on_ring(angle, 8.2) + Vec3{0, 0.28, 0};
		auto&  bench = root.make<StaticBody>("Bench", std::vector{Collider::box({3.2, 1.2, 0.9}, {0, 0.6, 0})}, at);
		// Turns the bench's z axis outward, so that the back, at z = 0.36, is on the far side and
		// one sits facing the fountain.
		bench.turn_y(std::atan2(at.x - C.x, at.z - C.z));
		Bricks bricks(models, bench);
		bricks.box({3.2, 0.16, 0.8}, stones.wood, {0, 0.62, 0});
		bricks.box({3.2, 0.7, 0.14}, stones.wood, {0, 1.05, 0.36});
		for (double x : {-1.4, 1.4}) bricks.box({0.18, 0.62, 0.7}, stones.iron, {x, 0.31, 0});
	}
}

void build_banners(Models& models, Node& root) {
	constexpr Colour CLOTHS[] = {{0.82, 0.28, 0.26}, {0.26, 0.44, 0.78}, {0.9, 0.74, 0.28}, {0.3, 0.62, 0.4}};
	MaterialRef      gold     = models.mat({0.9, 0.78, 0.36}, 0.4, 0.8);
	for (int i = 0; i < 4; i++) {
		// A sixteenth of a turn is 22.5 degrees, halfway between a strip at 0 and a bench at 45.
		double angle = TAU * (i / 4.0 + 1 / 16.0);  // between two market places
		auto&  pole  = root.make<StaticBody>("Banner", std::vector{Collider::cylinder(0.18, 6.4, {0, 3.2, 0})}, on_ring(angle, 10.5));
		pole.turn_y(angle);
		Bricks bricks(models, pole);
		MaterialRef wood = models.mat({0.44, 0.33, 0.22});
		bricks.tube(0.09, 0.06, 6.4, wood, {0, 3.2, 0});
		bricks.box({0.05, 0.05, 1.7}, wood, {0, 5.82, 0.8});
		hang_cloth(models, pole, Cloth::Banner, CLOTHS[i], 1.6, 2.2, {0, 4.68, 0.05}, -90);
		bricks.ball(0.13, gold, {0, 6.45, 0});
	}
}

void build_market_slots(Node& root, const Stones& stones) {
	// Copies, because changing the scale on the shared materials would change the fountain and the
	// other stones too.
	auto tile = std::make_shared<Material>(*stones.light), rim = std::make_shared<Material>(*stones.dark);
	tile->uv_scale = Vec3{1.6};  // stones as large as those round them
	rim->uv_scale  = Vec3{1.8};
	for (int i = 0; i < Paving::MARKET_SLOTS; i++) {
		Vec3 at = Paving::market_slot(i);
		// The colliders end at 0.33 and 0.36 m, level with the two slabs drawn below; the upper
		// height is also Paving::SLOT_TOP, which places the sellers.
		auto& slot = root.make<StaticBody>("MarketSlot", std::vector{Collider::box({3.6, 0.06, 3.6}, {0, 0.3, 0}), Collider::box({3.0, 0.08, 3.0}, {0, 0.32, 0})}, at);
		lay_slab(slot, 3.6, 3.6, 0.33, rim);
		lay_slab(slot, 3.0, 3.0, 0.36, tile);
		auto& number     = add_sign(slot, fill("%d번 자리", i + 1), {0, 0.7, 0});
		number.font_size = 28;
		number.colour    = {1, 1, 1, 0.55};
		number.showing.visibility_end = 9;
	}
}

}  // namespace

MeshNode& build_plaza(Stage& stage) {
	Models& models = stage.models;
	Node&   root   = stage.root();
	Stones  stones{models.tex_mat("stonewall", 9, {0.76, 0.73, 0.68}), models.tex_mat("stonewall", 5, {0.6, 0.58, 0.56}),
	               models.tex_mat("plank", 1.4, {0.66, 0.5, 0.34}), models.mat({0.36, 0.36, 0.38}, 0.7, 0.2)};
	// Must come before the helpers run, since their copies of the light and dark stone take the
	// snow setting along.
	for (auto& stone : {stones.light, stones.dark, stones.wood}) stone->snowed_on = true;

	pave(models, root, stones);
	MeshNode& top = build_fountain(models, root, stones);
	for (int i = 0; i < 8; i++) raise_lantern(stage, on_ring(TAU * i / 8, 13.4), STREET_LAMP);
	build_benches(models, root, stones);
	build_banners(models, root);
	build_market_slots(root, stones);
	add_title(root, "두룽 광장", C + Vec3{0, 6.2, 0});
	add_title(root, "(매월 7일 장터 열림)", C + Vec3{0, 5.2, 0}, 36);
	return top;
}
