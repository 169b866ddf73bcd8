#include "models/places/house.h"

#include "core/random.h"
#include "core/stable_hash.h"
#include "models/bricks/pieces.h"

#include <algorithm>

namespace {

constexpr double PLINTH = 0.42, BAND = 0.2, WINDOW = 1.1, OVERHANG = 0.18, EAVES = 1.3;  // m

constexpr Colour BEAM{0.32, 0.22, 0.15}, STONE{0.52, 0.5, 0.47};
constexpr Colour LIME{0.86, 0.82, 0.72}, LOAM{0.72, 0.6, 0.44};
constexpr Colour ROOFS[]   = {{0.48, 0.24, 0.2}, {0.36, 0.3, 0.28}, {0.3, 0.36, 0.34}};
constexpr Colour PAINTS[]  = {{0.3, 0.48, 0.46}, {0.34, 0.45, 0.6}, {0.62, 0.34, 0.27}};  // of the shutters, one for each roof
constexpr Colour FLOWERS[] = {{0.92, 0.36, 0.4}, {0.95, 0.8, 0.36}, {0.95, 0.92, 0.88}, {0.72, 0.5, 0.86}};

enum Side { Front = 0, Left = 90, Back = 180, Right = -90 };  // of the house, in ° about y

// For pieces that are too small to be seen from afar: they also throw no shadow.
void only_near(MeshNode& piece) { piece.showing = {.casts_shadow = false, .visibility_end = 34}; }

// A house while it is being built.
struct Site {
	double      w, d, ground, upper, ridge;  // m; the last over the eaves
	bool        light;                       // graphics: leaves out the small things
	Models&     models;
	Bricks      on;
	MaterialRef beam{}, walls{}, roof{}, stone{}, paint{}, glass{}, lit{};

	double eaves() const { return PLINTH + (ground + upper); }
	double front_of(double away) const { return -d / 2 - away; }
	double half(Side side, double wider) const { return ((side == Front || side == Back ? d : w) + wider) / 2; }

	void choose_materials(const std::string& key, const Colour& plaster, uint32_t style) {
		const bool plain = key.empty();
		beam  = models.mat(BEAM, 0.9);
		walls = plain ? models.mat(plaster, 0.95) : models.tex_mat_varied("limewash", key + ":w", std::max(w, d) * 0.26, plaster, 0.95);
		roof  = plain ? models.mat(ROOFS[style], 0.9) : models.tex_mat_varied("roof", key + ":r", 5, ROOFS[style], 0.9);
		stone = plain ? models.mat(STONE, 1) : models.tex_mat_varied("stonewall", key + ":s", 2.4, STONE, 1);
		paint = models.mat(PAINTS[style], 0.85);
		glass = window_pane(models);
		lit   = lit_pane(models);
	}

	void raise_walls() {
		const double high = ground + upper;
		on.box({w + 0.45, PLINTH, d + 0.45}, stone, {0, PLINTH / 2, 0});
		on.bevel_box({w, ground, d}, walls, {0, PLINTH + ground / 2, 0}, {}, 0.1);
		on.bevel_box({w + OVERHANG, upper, d + OVERHANG}, walls, {0, PLINTH + ground + upper / 2, 0}, {}, 0.1);
		for (int x : {-1, 1})
			for (int z : {-1, 1}) on.box({0.26, high, 0.26}, beam, {x * w / 2, PLINTH + high / 2, z * d / 2});
		on.box({w + 0.26, BAND, d + 0.26}, beam, {0, PLINTH + ground, 0});
		if (light) return;
		for (int x : {-1, 1})
			for (int z : {-1, 1}) on.box({0.12, 1.12 * ground, 0.14}, beam, {x * (w / 2 + 0.04), PLINTH + ground / 2, z * 0.24 * d}, {22.0 * z, 0, 0});
		for (Side side : {Front, Left, Back, Right}) frame(side);
	}

	void raise_roof() {
		const Vec3 size{w + EAVES, ridge, d + EAVES};
		on.box({size.x, 0.22, size.z}, beam, {0, eaves() + 0.08, 0});
		on.wedge(size, roof, {0, eaves() + ridge / 2 + 0.14, 0});
		if (light) return;
		on.box({0.26, 0.2, d + 1.4}, beam, {0, eaves() + ridge + 0.16, 0});
		add_gables(on, size, {0, eaves() + 0.14, 0}, walls, beam);
	}

	// Puts a box on an outer wall. `at`: x to the right as seen from inside, y up, and z < 0 outward. `lean`: ° in the
	// plane of the wall.
	void put(Side side, double wider, const Vec3& size, const MaterialRef& material, const Vec3& at, double lean = 0) {
		on.box(size, material, turn_matrix({0, radians(side), 0}) * (at - Vec3{0, 0, half(side, wider)}), {0, double(side), lean});
	}

	void window(Side side, double x, double storey, double high, double wider, const MaterialRef& pane) {
		const double wide = side == Front ? 1.2 : 1.1, y = PLINTH + storey + 0.52 * high;
		auto piece = [&](const Vec3& size, const MaterialRef& material, const Vec3& off) { put(side, wider, size, material, Vec3{x, y, 0} + off); };
		piece({wide, WINDOW, 0.1}, pane, {0, 0, -0.04});
		piece({wide + 0.15, 0.12, 0.14}, beam, {0, 0.61, -0.06});
		piece({wide + 0.15, 0.12, 0.22}, beam, {0, -0.61, -0.08});  // sill
		if (light) return;
		for (int edge : {-1, 1}) piece({0.1, 1.34, 0.14}, beam, {(wide / 2 + 0.05) * edge, 0, -0.06});
		piece({0.05, WINDOW, 0.05}, beam, {0, 0, -0.08});
		piece({wide, 0.05, 0.05}, beam, {0, 0.14, -0.08});
		if (side != Front) return;
		for (int edge : {-1, 1}) {
			piece({0.36, 1.2, 0.07}, paint, {0.86 * edge, 0, -0.05});
			for (int up : {-1, 1}) piece({0.37, 0.08, 0.04}, beam, {0.86 * edge, 0.38 * up, -0.085});
		}
	}

	// In each house one room is dark: number `dark`, 0..3.
	void windows(int dark) {
		auto room = [&](int which) { return which == dark ? glass : lit; };
		for (int x : {-1, 1}) {
			window(Front, 0.56 * w / 2 * x, 0, ground, 0, room(x > 0));
			window(Front, 0.56 * (w + OVERHANG) / 2 * x, ground, upper, OVERHANG, lit);
			window(x < 0 ? Left : Right, 0.1 * d * x, 0, ground, 0, room(x > 0));
			window(x < 0 ? Left : Right, 0.1 * d * x, ground, upper, OVERHANG, lit);
			if (!light) flower_box(0.56 * w / 2 * x);
		}
		for (int x : {-1, 1}) window(Back, 0.5 * w / 2 * x, ground, upper, OVERHANG, room(2 + (x > 0)));
	}

	void flower_box(double x) {
		double y = PLINTH + 0.52 * ground - 0.74;
		put(Front, 0, {1.2, 0.2, 0.24}, beam, {x, y, -0.18});
		Vec3 middle{x, y, -d / 2 - 0.2};
		on.ball(0.55, models.mat({0.36, 0.52, 0.28}, 0.9), middle + Vec3{0, 0.1, 0}, {1, 0.2, 0.26});
		for (int i = 0; i < 7; i++)
			only_near(on.ball(0.065, models.mat(FLOWERS[(i * 3 + (x > 0)) % 4], 0.8, 0, true, true), middle + Vec3{-0.45 + 0.15 * i, 0.17 + 0.05 * (i % 2), 0.08 * (i % 3 - 1)}));
	}

	// Timber between the corner posts of the upper storey, where no window is.
	void frame(Side side) {
		double foot = PLINTH + ground, reach = half(side == Front || side == Back ? Right : Front, 0), sill = 0.52 * upper - 0.67;
		auto   post = [&](double x) { put(side, OVERHANG, {0.16, upper, 0.08}, beam, {x, foot + upper / 2, -0.01}); };
		if (side == Front) {
			post(0);
			for (int x : {-1, 1})
				for (int lean : {-1, 1}) put(side, OVERHANG, {0.1, std::hypot(1.2, sill - 0.1), 0.06}, beam, {0.56 * reach * x, foot + (sill + 0.1) / 2, -0.01}, lean * degrees(std::atan2(1.2, sill - 0.1)));
			return;
		}
		for (int x : {-1, 1}) {
			post(0.46 * reach * x);
			put(side, OVERHANG, {0.12, 1.06 * upper, 0.06}, beam, {0.73 * reach * x, foot + upper / 2, -0.01}, -x * degrees(std::atan2(0.4 * reach, upper)));
		}
	}

	// Small things by which one can tell neighbouring houses apart: ivy, firewood, a barrel, a flower bed. They follow
	// from `own` alone, without any random numbers.
	void surroundings(unsigned own) {
		auto leaf = models.wind_mat({0.3, 0.44, 0.22}, 0.01, true, -0.5, 0);
		auto log  = models.mat({0.46, 0.34, 0.24}, 1);
		if (own % 5 != 4) ivy(own, leaf);
		if (own / 12 % 3 != 0) firewood(log);
		if (own / 36 % 2) barrel(log);
		for (int x : {-1, 1}) flower_bed(0.31 * w * x, own, leaf);
	}

	// It climbs and thins out.
	void ivy(unsigned own, const MaterialRef& leaf) {
		Side wall = own % 2 ? Back : Left;
		double reach = half(wall == Back ? Right : Front, 0), high = ground + (own / 2 % 3) * 0.5 * upper, begin = own / 6 % 2 ? -0.72 : 0.3;
		for (int i = 0; i < 15; i++) {
			double up = i / 14.0, x = reach * (begin + 0.17 * std::sin(2.1 * i) * (1 - 0.3 * up)), wide = 2.1 - 1.1 * up;
			Vec3   at = turn_matrix({0, radians(wall), 0}) * Vec3{x, PLINTH + up * high, -half(wall, up * high > ground ? OVERHANG : 0) - 0.02};
			on.leaves({wide, 0.95 * wide, 0.34}, leaf, at, {0, double(wall), 40.0 * i}).showing.casts_shadow = false;
		}
	}

	// Behind the house.
	void firewood(const MaterialRef& log) {
		auto end = models.mat({0.76, 0.62, 0.42}, 0.95);
		for (int row = 0; row < 3; row++)
			for (int i = 0; i < 6 - row; i++) {
				Vec3 at{-0.3 * w + 0.27 * (i + 0.5 * row), 0.14 + 0.23 * row, d / 2 + 0.62};
				on.tube(0.13, 0.13, 0.6, log, at, {90, 0, 0});
				only_near(on.tube(0.11, 0.11, 0.615, end, at, {90, 0, 0}));
			}
	}

	void barrel(const MaterialRef& wood) {
		on.tube(0.3, 0.3, 0.85, wood, {0.46 * w, 0.42, front_of(0.75)});
		on.tube(0.315, 0.315, 0.07, beam, {0.46 * w, 0.62, front_of(0.75)});
	}

	// Under a front window, behind the fence.
	void flower_bed(double middle, unsigned own, const MaterialRef& leaf) {
		on.box({0.24 * w, 0.12, 0.5}, models.mat({0.32, 0.24, 0.17}, 1), {middle, 0.1, front_of(0.52)});
		for (int i = 0; i < 4; i++) {
			Vec3 at{middle + (i - 1.5) * 0.055 * w, 0.26, front_of(0.5 + 0.07 * (i % 2))};
			on.leaves({0.46, 0.4, 0.42}, leaf, at, {0, 70.0 * i, 0}).showing.casts_shadow = false;
			only_near(on.ball(0.06, models.mat(FLOWERS[(own + i) % 4], 0.8, 0, true, true), at + Vec3{0.05, 0.19, -0.08}));
		}
	}

	void door() {
		on.box({1.8, 0.2, 0.5}, stone, {0, 0.11, -d / 2 - 0.7});
		on.box({2.2, 0.2, 0.8}, stone, {0, 0.31, -d / 2 - 0.12});
		auto wood = models.mat({0.36, 0.24, 0.16}, 0.85);
		put(Front, 0, {1.1, 2, 0.14}, wood, {0, PLINTH + 1, -0.04});
		on.ball(0.07, models.mat({0.72, 0.6, 0.3}, 0.3, 0.9), {0.38, PLINTH + 1.05, -d / 2 - 0.14});
		if (light) return;
		for (int x : {-1, 1}) put(Front, 0, {0.16, 2.1, 0.22}, beam, {0.62 * x, PLINTH + 1.05, -0.04});
		put(Front, 0, {1.5, 0.16, 0.24}, beam, {0, PLINTH + 2.1, -0.04});
		for (double up : {0.5, 1.5}) put(Front, 0, {0.72, 0.72, 0.04}, paint, {0, PLINTH + up, -0.12});
		put(Front, 0, {0.06, 0.06, 0.3}, beam, {0.92, PLINTH + 1.95, -0.15});
		put(Front, 0, {0.18, 0.26, 0.18}, lit, {0.92, PLINTH + 1.76, -0.26});  // lantern
		put(Front, 0, {0.24, 0.05, 0.24}, beam, {0.92, PLINTH + 1.91, -0.26});
		porch();
	}

	void porch() {
		on.box({2.9, 0.18, 1.5}, roof, {0, PLINTH + 2.55, -d / 2 - 0.62});
		on.box({2.9, 0.14, 0.16}, beam, {0, PLINTH + 2.41, -d / 2 - 1.3});
		for (int x : {-1, 1}) on.box({0.16, PLINTH + 2.46, 0.16}, beam, {1.25 * x, (PLINTH + 2.46) / 2, -d / 2 - 1.25});
	}

	// From the porch to both corners; the way to the door stays free.
	void fence() {
		double length = 0.42 * w - 1.25;
		for (int x : {-1, 1}) on.box({0.1, 0.75, 0.1}, beam, {0.42 * w * x, 0.375, front_of(1.1)});
		for (int x : {-1, 1}) on.box({length, 0.1, 0.1}, beam, {(1.25 + length / 2) * x, 0.72, front_of(1.1)});
	}

	void chimney() {
		double foot = eaves() + 0.25 * ridge, tip = eaves() + ridge + 0.75;
		on.box({0.72, tip - foot, 0.72}, stone, {0.28 * w, (tip + foot) / 2, 0.22 * d});
		on.box({0.92, 0.16, 0.92}, stone, {0.28 * w, tip, 0.22 * d});
	}

	// A shed beside the house; returns the box that bodies bump into.
	Collider shed(Random& random) {
		double a    = random.real(2.4, 3.2);
		double b    = random.real(2, 2.6);
		double c    = random.real(2.4, 3.2);
		double side = random.real() < 0.5 ? 1 : -1;
		Vec3   at{side * (w / 2 + a / 2 + 0.1), 0, 0.18 * d};
		on.box({a + 0.2, 0.3, c + 0.2}, stone, at + Vec3{0, 0.15, 0});
		on.bevel_box({a, b, c}, walls, at + Vec3{0, 0.3 + b / 2, 0}, {}, 0.08);
		on.wedge({a + 0.6, 0.55 * b, c + 0.6}, roof, at + Vec3{0, 0.3 + 1.275 * b, 0});
		on.wedge({0.86 * (a + 0.6), 0.473 * b, c + 0.64}, walls, at + Vec3{0, 0.3 + 1.2365 * b, 0});  // its gables
		return Collider::box({a, b + 0.3, c}, at + Vec3{0, (b + 0.3) / 2, 0});
	}
};

}  // namespace

MaterialRef window_pane(Models& models) { return models.mat({0.5, 0.6, 0.68}, 0.12, 0.6, false, true); }

MaterialRef lit_pane(Models& models) {
	MaterialRef lit = models.emissive({1, 0.8, 0.42}, 0.95), dark = window_pane(models);
	lit->albedo = dark->albedo, lit->roughness = dark->roughness, lit->metallic = dark->metallic;
	lit->normal_texture = nullptr;  // a wall's grain would look like peeling paint
	return lit;
}

void add_gables(Bricks& on, const Vec3& roof, const Vec3& foot, const MaterialRef& wall, const MaterialRef& beam) {
	const double half = roof.x / 2, high = roof.y, slope = degrees(std::atan2(high, half));
	for (int end : {-1, 1}) {
		Vec3 at = foot + Vec3{0, 0, end * roof.z / 2};
		on.wedge({0.96 * roof.x, 0.96 * high, 0.12}, wall, at + Vec3{0, 0.48 * high, 0});
		on.box({0.18, 0.9 * high, 0.18}, beam, at + Vec3{0, 0.45 * high, 0});
		on.box({1.05 * half, 0.16, 0.18}, beam, at + Vec3{0, 0.44 * high, 0});
		for (int side : {-1, 1}) {
			on.box({std::hypot(half, high) + 0.1, 0.26, 0.22}, beam, at + Vec3{side * half / 2, high / 2 - 0.06, 0}, {0, 0, -side * slope});
			on.box({0.12, 0.5 * high, 0.16}, beam, at + Vec3{side * 0.34 * half, 0.2 * high, 0}, {0, 0, side * 30.0});
		}
	}
}

std::unique_ptr<StaticBody> house(Models& models, Random& random, const std::string& key) {
	const bool light = models.light;

	double   w        = random.real(6, 8.5);
	double   d        = random.real(6, 8.5);
	double   ground   = random.real(3, 3.6);
	double   upper    = random.real(2.5, 3.1);
	Colour   plaster  = LIME.mixed(LOAM, random.real());
	uint32_t style    = random.bits() % std::size(ROOFS);
	double   ridge    = random.real(2.4, 3.2);
	bool     fence    = !light && random.real() < 0.65;
	bool     chimney  = random.real() < 0.7;
	bool     shed     = !light && random.real() < 0.55;

	auto body = std::make_unique<StaticBody>("House");
	Site site{w, d, ground, upper, ridge, light, models, Bricks(models, *body)};
	site.choose_materials(key, plaster, style);
	body->add_collider(Collider::box({w, site.eaves(), d}, {0, site.eaves() / 2, 0}));

	site.raise_walls();
	site.raise_roof();
	site.door();
	site.windows(int(StableHash::fnv31(key + "#dark") % 4));
	if (!light) site.surroundings(static_cast<unsigned>(StableHash::fnv31(key + "#yard")));
	if (fence) site.fence();
	if (chimney) site.chimney();
	if (shed) body->add_collider(site.shed(random));
	return body;
}
