#include "models/places/house.h"

#include "core/random.h"
#include "models/bricks/pieces.h"

#include <algorithm>

namespace {

constexpr double PLINTH = 0.42, BAND = 0.2, WINDOW = 1.1, OVERHANG = 0.18, EAVES = 1.3;  // m

constexpr Colour BEAM{0.32, 0.22, 0.15}, STONE{0.52, 0.5, 0.47};
constexpr Colour LIME{0.86, 0.82, 0.72}, CLAY{0.72, 0.6, 0.44};
constexpr Colour ROOFS[] = {{0.48, 0.24, 0.2}, {0.36, 0.3, 0.28}, {0.3, 0.36, 0.34}};

struct Measures {  // m
	double w, d, ground, upper, roof;

	double eaves() const { return PLINTH + ground + upper; }
	double front() const { return -d / 2; }
};

void windows(Bricks& bricks, const Measures& m, double storey, double height, double wider, const MaterialRef& pane, const MaterialRef& beam, bool light) {
	double y = PLINTH + storey + 0.52 * height, hw = (m.w + wider) / 2, hd = (m.d + wider) / 2;
	for (int side : {-1, 1}) {
		double x = 0.56 * hw * side;
		bricks.box({1.2, WINDOW, 0.1}, pane, {x, y, -hd - 0.04});
		for (int up : {1, -1}) bricks.box({1.35, 0.12, 0.14}, beam, {x, y + 0.61 * up, -hd - 0.06});  // lintel and sill
		if (!light) {
			for (int edge : {-1, 1}) bricks.box({0.12, 1.34, 0.14}, beam, {x + 0.67 * edge, y, -hd - 0.06});
			for (int edge : {-1, 1}) bricks.box({0.34, 1.2, 0.07}, beam, {x + 0.83 * edge, y, -hd - 0.11});  // shutters
		}
		bricks.box({0.1, 1.2, 1.1}, pane, {side * (hw + 0.04), y, 0.1 * m.d});
	}
}

}  // namespace

std::unique_ptr<StaticBody> house(Models& models, Random& random, const std::string& key) {
	const bool light = models.light;

	Measures m;
	m.w      = random.real(6, 8.5);
	m.d      = random.real(6, 8.5);
	m.ground = random.real(3, 3.6);
	m.upper  = random.real(2.5, 3.1);
	Colour plaster = LIME.mixed(CLAY, random.real());
	Colour tiles   = ROOFS[random.bits() % std::size(ROOFS)];
	m.roof         = random.real(2.4, 3.2);
	bool fence     = !light && random.real() < 0.65;
	bool chimney   = random.real() < 0.7;
	bool shed      = !light && random.real() < 0.55;

	auto beam  = models.mat(BEAM, 0.9);
	auto walls = key.empty() ? models.mat(plaster, 0.95) : models.tex_mat_varied("plank", key + ":w", std::max(m.w, m.d) * 0.26, plaster, 0.95);
	auto roof  = key.empty() ? models.mat(tiles, 0.9) : models.tex_mat_varied("roof", key + ":r", 5, tiles, 0.9);
	auto stone = key.empty() ? models.mat(STONE, 1) : models.tex_mat_varied("stonewall", key + ":s", 2.4, STONE, 1);
	// The wall right behind a pane is mixed in: see-through panes would have to be drawn one by one.
	auto glass = models.mat(plaster.mixed({0.55, 0.72, 0.82}, 0.6), 0.15, 0, false, true), lit = models.emissive({1, 0.86, 0.52}, 0.9);

	const double high = m.ground + m.upper, top = m.eaves(), front = m.front();
	auto   body = std::make_unique<StaticBody>("House", std::vector{Collider::box({m.w, top, m.d}, {0, top / 2, 0})});
	Bricks on(models, *body);

	// Walls and frame
	on.box({m.w + 0.45, PLINTH, m.d + 0.45}, stone, {0, PLINTH / 2, 0});
	on.bevel_box({m.w, m.ground, m.d}, walls, {0, PLINTH + m.ground / 2, 0}, {}, 0.1);
	on.bevel_box({m.w + OVERHANG, m.upper, m.d + OVERHANG}, walls, {0, PLINTH + m.ground + m.upper / 2, 0}, {}, 0.1);
	for (int x : {-1, 1})
		for (int z : {-1, 1}) on.box({0.26, high, 0.26}, beam, {x * m.w / 2, PLINTH + high / 2, z * m.d / 2});
	on.box({m.w + 0.26, BAND, m.d + 0.26}, beam, {0, PLINTH + m.ground, 0});
	if (!light)
		for (int x : {-1, 1})
			for (int z : {-1, 1}) on.box({0.12, 1.12 * m.ground, 0.14}, beam, {x * (m.w / 2 + 0.04), PLINTH + m.ground / 2, z * 0.24 * m.d}, {22.0 * z, 0, 0});

	// Roof
	on.box({m.w + EAVES, 0.22, m.d + EAVES}, beam, {0, top + 0.08, 0});
	on.wedge({m.w + EAVES, m.roof, m.d + EAVES}, roof, {0, top + m.roof / 2 + 0.14, 0});
	if (!light) on.box({0.26, 0.2, m.d + 1.4}, beam, {0, top + m.roof + 0.16, 0});

	// Steps, door, porch
	on.box({1.8, 0.2, 0.5}, stone, {0, 0.11, front - 0.7});
	on.box({2.2, 0.2, 0.8}, stone, {0, 0.31, front - 0.12});
	on.box({1.1, 2, 0.14}, models.mat({0.36, 0.24, 0.16}, 0.85), {0, PLINTH + 1, front - 0.04});
	on.ball(0.07, models.mat({0.72, 0.6, 0.3}, 0.3, 0.9), {0.38, PLINTH + 1.05, front - 0.12});
	if (!light) {
		on.box({2.9, 0.18, 1.5}, roof, {0, PLINTH + 2.55, front - 0.62});
		on.box({2.9, 0.14, 0.16}, beam, {0, PLINTH + 2.41, front - 1.3});
		for (int x : {-1, 1}) on.box({0.16, PLINTH + 2.46, 0.16}, beam, {1.25 * x, (PLINTH + 2.46) / 2, front - 1.25});
	}

	windows(on, m, 0, m.ground, 0, glass, beam, light);
	windows(on, m, m.ground, m.upper, OVERHANG, lit, beam, light);

	if (fence) {  // from the porch to both corners; the way to the door stays free
		double length = 0.42 * m.w - 1.25;
		for (int x : {-1, 1}) on.box({0.1, 0.75, 0.1}, beam, {0.42 * m.w * x, 0.375, front - 1.1});
		for (int x : {-1, 1}) on.box({length, 0.1, 0.1}, beam, {(1.25 + length / 2) * x, 0.72, front - 1.1});
	}
	if (chimney) {
		double foot = top + 0.25 * m.roof, tip = top + m.roof + 0.75;
		on.box({0.72, tip - foot, 0.72}, stone, {0.28 * m.w, (tip + foot) / 2, 0.22 * m.d});
		on.box({0.92, 0.16, 0.92}, stone, {0.28 * m.w, tip, 0.22 * m.d});
	}
	if (shed) {
		double a    = random.real(2.4, 3.2);
		double b    = random.real(2, 2.6);
		double c    = random.real(2.4, 3.2);
		double side = random.real() < 0.5 ? 1 : -1;
		Vec3   at{side * (m.w / 2 + a / 2 + 0.1), 0, 0.18 * m.d};
		on.box({a + 0.2, 0.3, c + 0.2}, stone, at + Vec3{0, 0.15, 0});
		on.bevel_box({a, b, c}, walls, at + Vec3{0, 0.3 + b / 2, 0}, {}, 0.08);
		on.wedge({a + 0.6, 0.55 * b, c + 0.6}, roof, at + Vec3{0, 0.3 + 1.275 * b, 0});
		body->add_collider(Collider::box({a, b + 0.3, c}, at + Vec3{0, (b + 0.3) / 2, 0}));
	}
	return body;
}
