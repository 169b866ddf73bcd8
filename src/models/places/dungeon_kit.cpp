/*
 * Builds the pieces of a dungeon, each call returning one new node that the caller owns, with its
 * visible parts below it. Floors, ramps, walls, door slabs, braziers and chests are bodies with
 * one simple collider, often plainer than what one sees; door frames, hanging fires and exit gates
 * have none. Most pieces stand on y = 0, but a floor slab is centred on its origin and a hanging
 * fire starts there and goes down.
 */
#include "models/places/dungeon_kit.h"

#include "models/bricks/pieces.h"

#include <algorithm>

std::unique_ptr<StaticBody> floor_slab(const Vec3& size, const MaterialRef& material, const Vec3& at) {
	auto body = std::make_unique<StaticBody>("Floor", std::vector{Collider::box(size)}, at);
	body->make<MeshNode>("", Form::box(size), material);
	return body;
}

// Climbs toward +x, with `at` midway along its length at the height of the lower end. For length 4
// and rise 3 the slab is 5 m long and its middle lies at (0.15, 1.3), which puts the top face from
// (-2, 0) to (2, 3).
std::unique_ptr<StaticBody> ramp(double length, double width, double rise, const MaterialRef& material, const Vec3& at) {
	constexpr double THICK = 0.5;
	double slope = std::atan2(rise, length);
	Vec3   size{std::hypot(length, rise), THICK, width};
	// The middle of the top face lies exactly between the two floors.
	Vec3 middle = Vec3{0, rise / 2, 0} - Vec3{-std::sin(slope), std::cos(slope), 0} * (THICK / 2);
	// The collider takes its turn in radians, the mesh node in degrees; both must describe the
	// same slab, or feet would sink in or float.
	auto body   = std::make_unique<StaticBody>("Ramp", std::vector{Collider::box(size, middle, {0, 0, slope})}, at);
	body->make<MeshNode>("", Form::box(size), material, middle, Vec3{0, 0, degrees(slope)});
	return body;
}

std::unique_ptr<StaticBody> dungeon_wall(Models& models, const Vec3& size, const Colour& tint, const std::string& texture) {
	auto   body = std::make_unique<StaticBody>("Wall", std::vector{Collider::box(size, {0, size.y / 2, 0})});
	Bricks on(models, *body);
	// The tiling follows the longer horizontal side, so that long walls don't stretch the picture:
	// 10 m give 3.5.
	on.box(size, models.tex_mat(texture, std::max(size.x, size.z) * 0.35, tint, 0.95), {0, size.y / 2, 0});
	// The coping juts out 0.09 m on each side and rests on top of the wall, outside the collider.
	on.box({size.x + 0.18, 0.26, size.z + 0.18}, models.mat(tint.darkened(0.25), 0.95), {0, size.y + 0.13, 0});
	return body;
}

std::unique_ptr<Node> door_frame(Models& models, double w, double h, const Colour& tint, const Colour& accent) {
	auto   root  = std::make_unique<Node>("DoorFrame");
	auto   stone = models.mat(tint.lightened(0.12), 0.92);
	Bricks on(models, *root);
	auto dark = models.mat(tint.darkened(0.2), 0.95);
	// `w` is the clear opening: with w = 3 a post reaches from 1.495 to 1.945. The parts differ in
	// depth (1.1, 1.14, 1.3), so that their front faces never coincide and flicker.
	for (int x : {-1, 1}) {
		on.box({0.45, h, 1.1}, stone, {x * (w / 2 + 0.22), h / 2, 0});
		on.box({0.6, 0.36, 1.3}, dark, {x * (w / 2 + 0.29), 0.18, 0});
		for (double up : {0.36, 0.68}) on.box({0.5, 0.06, 1.14}, dark, {x * (w / 2 + 0.22), up * h, 0});  // joints between its blocks
		on.box({0.6, 0.28, 1.3}, dark, {x * (w / 2 + 0.29), h - 0.14, 0});
	}
	on.box({w + 1.3, 0.6, 1.1}, stone, {0, h + 0.3, 0});
	on.box({w + 1.5, 0.14, 1.3}, dark, {0, h + 0.66, 0});
	on.box({0.56, 0.78, 1.24}, dark, {0, h + 0.34, 0});  // keystone
	// Sits on the front of the keystone, 1.24 / 2 = 0.62, and so only on the +z side.
	on.ball(0.17, models.emissive(accent, 2.2), {0, h + 0.34, 0.62});
	return root;
}

std::unique_ptr<StaticBody> door_slab(Models& models, double w, double h, const Colour& accent) {
	auto   body  = std::make_unique<StaticBody>("Door", std::vector{Collider::box({w, h, 0.5}, {0, h / 2, 0})});
	auto   bands = models.mat({0.16, 0.15, 0.17}, 0.6, 0.8);
	Bricks on(models, *body);
	on.box({w, h, 0.35}, models.mat({0.24, 0.23, 0.26}, 0.6, 0.7), {0, h / 2, 0});
	auto rivets = models.mat({0.5, 0.48, 0.46}, 0.6, 0.3);
	for (double up : {0.25, 0.5, 0.75}) {
		on.box({0.94 * w, 0.16, 0.45}, bands, {0, up * h, 0});
		// Six rivets from -0.425 w to 0.425 w, inside the band's half width of 0.47 w. Their
		// centres lie on its faces, 0.45 / 2 = 0.225, so half of each stands out.
		for (int i = 0; i < 6; i++)
			for (int face : {-1, 1}) on.ball(0.05, rivets, {(i - 2.5) * 0.17 * w, up * h, 0.225 * face});
	}
	for (double x : {-0.32, 0.0, 0.32}) on.box({0.05, 0.98 * h, 0.37}, bands, {x * w, h / 2, 0});  // seams between the plates
	on.ball(0.26, models.emissive(accent, 1.6), {0, h / 2, 0.28}, {1, 1, 0.5});
	return body;
}

std::unique_ptr<StaticBody> brazier(Models& models, const Colour& accent) {
	auto   body  = std::make_unique<StaticBody>("Brazier", std::vector{Collider::cylinder(0.35, 1.4, {0, 0.7, 0})});
	auto   stone = models.mat({0.3, 0.29, 0.31}, 0.95);
	Bricks on(models, *body);
	on.tube(0.3, 0.2, 1.1, stone, {0, 0.55, 0});
	on.tube(0.3, 0.44, 0.34, stone, {0, 1.24, 0});
	// The flame starts just below the bowl's rim at 1.41 and rises above the collider, which ends
	// at 1.4.
	on.flame(0.26, models.emissive(accent, 2.2), {0, 1.38, 0});
	return body;
}

std::unique_ptr<Node> hanging_fire(Models& models, const Colour& accent, double chain) {
	auto root = std::make_unique<Node>("HangingFire");
	auto iron = models.mat({0.2, 0.19, 0.21}, 0.7);
	Bricks on(models, *root);
	on.tube(0.04, 0.04, chain, iron, {0, -chain / 2, 0});
	on.tube(0.5, 0.9, 0.3, iron, {0, -chain - 0.3, 0});
	// Five flames, 72 degrees apart, on a ring of 0.6 m. With a chain of 2 m they sit at -2.16, a
	// centimetre below the bowl's upper edge.
	for (int i = 0; i < 5; i++) on.flame(0.24, models.emissive(accent, 2.2), {0.6 * std::cos(TAU * i / 5), -chain - 0.16, 0.6 * std::sin(TAU * i / 5)});
	return root;
}

std::unique_ptr<StaticBody> treasure_chest(Models& models, const Colour& accent) {
	auto   body = std::make_unique<StaticBody>("TreasureChest", std::vector{Collider::box({1.6, 1.2, 1.1}, {0, 0.6, 0})});
	auto   wood = models.tex_mat("plank", 1.2, {0.42, 0.3, 0.18}), bands = models.mat({0.72, 0.6, 0.28}, 0.4, 0.8);
	Bricks on(models, *body);
	on.box({1.5, 0.85, 1}, wood, {0, 0.425, 0});
	for (int x : {-1, 1}) on.box({0.14, 0.87, 1.08}, bands, {0.6 * x, 0.435, 0});
	// A low round lid: barrels on their side, pressed flat.
	auto lid = [&](double radius, double width, const MaterialRef& material, double x) {
		// Turned by 90 degrees, the barrel lies along x and its own x axis points up, so the scale
		// presses its height. The wooden lid rises 0.525 * 0.66 = 0.35 above 0.85, to just under
		// the collider's 1.2; its lower half is hidden in the box.
		on.tube(radius, radius, width, material, {x, 0.85, 0}, {0, 0, 90}).scale({0.66, 1, 1});
	};
	lid(0.525, 1.55, wood, 0);
	for (int x : {-1, 1}) lid(0.555, 0.14, bands, 0.6 * x);
	on.ball(0.16, models.emissive(accent, 2.4), {0, 0.78, 0.52});
	return body;
}

std::unique_ptr<Node> exit_gate(Models& models, const Colour& accent, double w) {
	auto root  = std::make_unique<Node>("ExitGate");
	auto stone = models.mat({0.28, 0.27, 0.3}, 0.92), pane = models.mat_glass(accent.with_alpha(EXIT_GLOW));
	pane->emission        = accent;
	pane->emission_energy = 1.6;
	Bricks on(models, *root);
	auto dark = models.mat({0.2, 0.19, 0.22}, 0.92), gem = models.emissive(accent, 1.8);
	for (int x : {-1, 1}) {
		on.box({0.5, 3.4, 0.6}, stone, {x * (w / 2 + 0.25), 1.7, 0});
		for (double up : {0.15, 3.2}) on.box({0.66, 0.3, 0.8}, dark, {x * (w / 2 + 0.3), up, 0});
		// Each rune is sunk 1 cm into the post, whose face is at 0.3, and stands out 3 cm, on both
		// sides of the gate.
		for (int face : {-1, 1}) on.box({0.1, 1.8, 0.04}, gem, {x * (w / 2 + 0.25), 1.7, 0.31 * face});  // runes
	}
	on.box({w + 1, 0.5, 0.6}, stone, {0, 3.6, 0});
	on.wedge({w + 1.3, 0.5, 0.7}, dark, {0, 4.1, 0});
	// Fills the opening from 0.05 up to 3.35, where the lintel begins. Its name lets others find
	// it among the nameless parts.
	on.box({w, 3.3, 0.12}, pane, {0, 1.7, 0}).name = "Pane";
	return root;
}
