/*
 * Builds a person out of boxes, balls and tubes in a tree of named nodes, with sizes that follow
 * from the height. human() creates a Figure, which works out units and shared materials once, then
 * calls its methods from the legs up. Each method hangs its parts under the node it is given, so
 * the spine must exist before trunk and arms, and the neck before the head. The head hands its
 * measures to the free functions for face and hair. Stoop is turned in last, and the main measures
 * stay on the root as meta values.
 */
#include "models/beings/human.h"

#include "models/bricks/pieces.h"

namespace {

// Heights are counted from the neck: the chin is at 0, the middle of the face at hh / 2, the crown
// at hh. The box is as deep as it is wide, so hw / 2 is also the z of its back. A body of 1.8 m
// with head_scale 1 has v = 0.346, hw = 0.433, hh = 0.415 and front = -0.220.
struct Head {  // m
	double v;        // the unit of the face's parts: it is larger for a child, who has large eyes
	double hw, hh;   // the box
	double front;    // z just before the face
};

// The margins are small: with hh = 1.2v an eye ends at 0.8v, lashes run from 0.8025v to 0.8475v,
// and the hair over the forehead begins at 0.85v. Shift one of them and the others have to follow.
void add_face(Bricks& on, Models& models, const HumanLook& look, const Head& size) {
	const auto [v, hw, hh, front] = size;
	auto dark = models.mat({0.06, 0.05, 0.06}, 0.3), white = models.mat({0.95, 0.95, 0.95}, 0.6), blush = models.mat(look.skin.mixed({0.9, 0.4, 0.36}, 0.3), 0.55);
	auto lips = models.mat(look.skin.mixed({0.34, 0.1, 0.1}, 0.72), 0.5);
	for (int side : {-1, 1}) {
		on.box({0.16 * v, 0.26 * v, 0.02 * v}, dark, {side * 0.26 * v, hh / 2 + 0.07 * v, front});  // eyes, clear of the hair, and a gleam in them
		// The 0.04 is not multiplied by side, so both gleams sit towards +x, as if from one light:
		// at -0.22v and 0.3v, in eyes at -0.26v and 0.26v.
		on.box({0.06 * v, 0.08 * v, 0.01 * v}, white, {(side * 0.26 + 0.04) * v, hh / 2 + 0.13 * v, front - 0.012 * v});
		on.box({0.17 * v, 0.09 * v, 0.01 * v}, blush, {side * 0.43 * v, hh / 2 - 0.1 * v, front});
		on.box({0.11 * v, 0.05 * v, 0.02 * v}, lips, {side * 0.17 * v, hh / 2 - 0.25 * v, front}, {0, 0, 32.0 * side});  // a smile, no wider than from eye to eye
		if (look.female) on.box({0.2 * v, 0.045 * v, 0.02 * v}, dark, {side * 0.26 * v, hh / 2 + 0.225 * v, front});     // lashes
	}
	on.box({0.26 * v, 0.05 * v, 0.02 * v}, lips, {0, hh / 2 - 0.28 * v, front});
	// The beard's front comes out at front - 0.01v - 0.005, which is 5 mm ahead of the lips, so it
	// covers the lower part of the mouth instead of sharing a plane with it.
	if (look.beard && !look.female) on.box({0.7 * v, 0.5 * v, 0.2 * v}, models.mat({0.88, 0.87, 0.84}, 0.35), {0, hh / 2 - 0.52 * v, front + 0.09 * v - 0.005});
}

// Strands of hair, each with its own length and angle: from behind, the head would look like a brick without them.
void add_locks(Bricks& on, const MaterialRef& hair, const MaterialRef& bright, const Head& size) {
	const auto [v, hw, hh, front] = size;
	constexpr struct { double x, y, wide, tall, lean; bool bright; } BACK[] = {
		{-0.46, -0.02, 0.3, 0.62, 5, false}, {-0.18, -0.1, 0.32, 0.7, -4, true}, {0.14, -0.04, 0.34, 0.6, 6, false}, {0.45, -0.12, 0.3, 0.72, -6, true}};
	// A lock reaches from hw / 2 + 0.02v to hw / 2 + 0.14v, and the hair behind the head ends at
	// hw / 2 + 0.07v: the lock is rooted in that hair and stands out by 0.07v.
	for (auto& lock : BACK) on.box({lock.wide * v, lock.tall * v, 0.12 * v}, lock.bright ? bright : hair, {lock.x * v, hh / 2 + lock.y * v, hw / 2 + 0.08 * v}, {-4, 0, lock.lean});
	constexpr struct { double x, z, wide, turn, lean; bool bright; } TOP[] = {{-0.3, 0.16, 0.5, 16, 5, true}, {0.26, -0.1, 0.56, -20, -4, true}, {0.04, -0.42, 0.44, 8, 7, false}};
	// Lying flat, a tuft would end at hh + 0.07v, level with the hair below it. The lean lifts one
	// edge out of that plane.
	for (auto& tuft : TOP) on.box({tuft.wide * v, 0.09 * v, 0.44 * v}, tuft.bright ? bright : hair, {tuft.x * v, hh + 0.025 * v, tuft.z * v}, {0, tuft.turn, tuft.lean});
}

// The strips at the sides go on the neck itself and stay when HairTop is hidden; what the cut adds
// goes into top and vanishes with it. A cut other than 1 or 2 adds nothing.
void add_short_hair(Bricks& on, Bricks& top, const MaterialRef& hair, int cut, const Head& size) {
	const auto [v, hw, hh, front] = size;
	for (int side : {-1, 1}) on.box({0.16 * v, 0.3 * v, 0.34 * v}, hair, {side * (hw / 2 - 0.03 * v), hh - 0.44 * v, -hw / 2 + 0.12 * v});
	// Five tufts from x = -0.5v to 0.5v, by turns nearer the face and the back. They fan outwards:
	// i = 0 rolls by 18°, i = 2 by 0°, i = 4 by -18°.
	if (cut == 1)  // tousled
		for (int i = 0; i < 5; i++) top.box({0.34 * v, 0.2 * v, 0.4 * v}, hair, {(i - 2) * 0.25 * v, hh + 0.08 * v, (i % 2 ? 0.24 : -0.2) * v}, {i % 2 ? 14.0 : -16.0, 0, (2 - i) * 9.0});
	if (cut == 2) {  // combed to one side
		top.box({0.8 * v, 0.16 * v, hw + 0.12 * v}, hair, {-0.2 * v, hh + 0.12 * v, -0.02 * v}, {0, 0, -5});
		top.box({0.5 * v, 0.22 * v, 0.1 * v}, hair, {-0.34 * v, hh - 0.06 * v, front - 0.05 * v});
	}
}

void add_long_hair(Bricks& on, Bricks& top, const MaterialRef& hair, int cut, const Head& size) {
	const auto [v, hw, hh, front] = size;
	const double length = cut == 1 ? 0.7 : 1;  // shorter under a bun
	// Half the height is taken off the centre, so the top stays at hh / 2 + 0.2v whatever the
	// length, and only the lower end moves: to -0.3v at length 1, to 0.03v at 0.7. The sides below
	// work the same way.
	on.box({hw + 0.1 * v, 1.1 * length * v, 0.3 * v}, hair, {0, hh / 2 + (0.2 - 0.55 * length) * v, hw / 2 + 0.03 * v});
	for (int side : {-1, 1}) on.box({0.22 * v, length * v, 0.86 * hw}, hair, {side * (hw / 2 + 0.08 * v), hh / 2 + (0.24 - 0.5 * length) * v, 0.02 * v});
	on.box({hw + 0.06 * v, 0.26 * v, 0.1 * v}, hair, {0, hh - 0.22 * v, front - 0.02 * v});  // fringe
	if (cut == 1) top.ball(0.32 * v, hair, {0, hh + 0.16 * v, 0.28 * v});
	if (cut == 2)  // braids over the shoulders
		for (int side : {-1, 1})
			for (int i = 0; i < 3; i++) on.ball((0.15 - 0.02 * i) * v, hair, {side * 0.6 * v, (-0.08 - 0.24 * i) * v, front - 0.02 * v});
}

// A body while it is being put together.
struct Figure {
	// Members are initialised in the order they stand in, and later ones use earlier ones: u feeds
	// v, v feeds size, and models and look feed the materials. Keep that order. The two references
	// also mean that a Figure must not outlive the arguments of human().
	Models&           models;
	const HumanLook&  look;
	const double      u    = look.height / 5.2;            // m, its unit: legs are 2 tall, the trunk 2, the head 1.2
	const double      slim = look.female ? 0.88 : 1;
	const double      gap  = 0.012 * look.height / 1.8;    // m: a hairline seam between boxes that touch
	const double      v    = u * look.head_scale;
	const Head        size{v, 1.25 * v, 1.2 * v, -1.25 * v / 2 - 0.004 * look.height / 1.8};
	const MaterialRef skin = models.mat(look.skin, 0.55), hair = models.mat(look.hair, 0.45), pants = models.mat(look.pants, 0.6), shoe = models.mat(look.shoe, 0.5);
	const MaterialRef shirt = models.mat(look.shirt, 0.6), hem = models.mat(look.shirt.darkened(0.34), 0.5);

	// The pivot is the hip, 2u above the soles; the shoe ends at -2u, which is -height / 2 from
	// the root. At slim = 1 the legs are 0.12u apart, at 0.88 they meet at x = 0.
	void leg(Node& root, int side) {
		Bricks on(models, root.make<Node>(side < 0 ? "LegL" : "LegR", Vec3{side * 0.5 * u * slim, -look.height / 2 + 2 * u, 0}));
		on.box({0.88 * u, 2 * u - gap, 0.86 * u}, pants, {0, -u, 0});
		on.box({0.94 * u, 0.3 * u, 1.12 * u}, shoe, {0, -1.85 * u, -0.09 * u});
		on.box({0.98 * u, 0.14 * u, 0.96 * u}, shoe, {0, -1.62 * u, 0});  // turned-down top
	}

	void trunk(Node& spine) {
		Bricks on(models, spine);
		on.box({2 * u * slim - gap, 1.15 * u, u - gap}, shirt, {0, 1.42 * u, 0});
		on.box({1.8 * u * slim, 0.9 * u, 0.88 * u}, models.mat(look.shirt.darkened(0.16), 0.6), {0, 0.45 * u, 0});  // waist
		on.box({1.86 * u * slim, 0.16 * u, 0.94 * u}, shoe, {0, 0.16 * u, 0});                                      // belt
		on.box({0.26 * u, 0.2 * u, 0.04 * u}, models.mat({0.78, 0.64, 0.34}, 0.4, 0.8), {0, 0.16 * u, -0.48 * u});
		spine.make<Node>("Torso", Vec3{0, u, 0});

		Bricks collar(models, spine.make<Node>("Collar"));
		collar.box({1.5 * u * slim, 0.16 * u, 1.08 * u}, models.mat(look.shirt.mixed({0.93, 0.9, 0.82}, 0.78), 0.7), {0, 1.94 * u, 0});
		collar.box({2.03 * u * slim, 0.3 * u, 1.03 * u}, hem, {0, 1.73 * u, 0});  // over the shoulders
		collar.box({0.1 * u, 1.3 * u, 0.04 * u}, hem, {0, 0.95 * u, -0.5 * u});   // where it buttons
	}

	void satchel(Node& spine) {
		auto   leather = models.mat({0.5, 0.32, 0.18}, 0.8), flap = models.mat({0.62, 0.42, 0.24}, 0.75), brass = models.mat({0.84, 0.68, 0.34}, 0.4, 0.8);
		Bricks on(models, spine.make<Node>("Satchel"));
		// The strap is 1.1u deep and the chest just under u, so this one box shows both in front
		// and behind.
		on.box({0.2 * u, 2.3 * u, 1.1 * u}, leather, {0.04 * u, 1.1 * u, 0}, {0, 0, 40});  // strap
		on.box({1.0 * u, 0.74 * u, 0.36 * u}, leather, {-0.5 * u, 0.36 * u, 0.64 * u}, {0, 0, 6});
		on.box({1.06 * u, 0.42 * u, 0.42 * u}, flap, {-0.52 * u, 0.56 * u, 0.64 * u}, {0, 0, 6});
		on.box({0.14 * u, 0.2 * u, 0.06 * u}, brass, {-0.5 * u, 0.36 * u, 0.86 * u}, {0, 0, 6});
		on.tube(0.17 * u, 0.17 * u, 1.16 * u, models.mat({0.84, 0.76, 0.58}, 0.95), {-0.48 * u, 0.94 * u, 0.66 * u}, {0, 0, 96});  // a rolled blanket
	}

	void arm(Node& spine, int side) {
		Node&  arm = spine.make<Node>(side < 0 ? "ArmL" : "ArmR", Vec3{side * (u * slim + 0.5 * u), 2 * u, 0});
		Bricks on(models, arm);
		on.box({0.56 * u, 1.5 * u, 0.56 * u}, skin, {0, -1.1 * u, 0});
		on.box({0.64 * u, 0.36 * u, 0.62 * u}, skin, {0, -1.78 * u, 0});                // hand
		// Shifted towards the body, yet clear of it: at slim = 1 the inner side is at 1.5u - 0.08u
		// - 0.4u = 1.02u, and the widest part of the collar ends at 1.015u.
		on.box({0.8 * u, 0.86 * u, 0.8 * u}, shirt, {-0.08 * u * side, -0.45 * u, 0});  // sleeve
		on.box({0.84 * u, 0.12 * u, 0.84 * u}, hem, {-0.08 * u * side, -0.84 * u, 0});
		arm.make<Node>(side < 0 ? "HandL" : "HandR", Vec3{0, -1.78 * u, -0.1 * u});
	}

	void head(Node& neck) {
		const auto [v, hw, hh, front] = size;
		Bricks on(models, neck);
		on.box({hw, hh, hw}, skin, {0, hh / 2, 0});
		on.box({hw + 0.1 * v, 0.42 * v, hw + 0.1 * v}, hair, {0, hh - 0.14 * v, 0});
		on.box({hw + 0.1 * v, 0.54 * v, 0.34 * v}, hair, {0, hh / 2 + 0.04 * v, hw / 2 - 0.1 * v});
		add_face(on, models, look, size);
		Bricks top(models, neck.make<Node>("HairTop"));
		if (look.female) {
			Bricks mane(models, neck.make<Node>("HairLong"));
			add_long_hair(mane, top, hair, look.cut, size);
			if (look.ribbon) mane.box({0.34 * v, 0.22 * v, 0.16 * v}, models.mat({0.94, 0.42, 0.56}, 0.4), {hw / 2 + 0.06 * v, hh / 2 + 0.32 * v, -0.1 * v});
		} else {
			add_locks(top, hair, models.mat(look.hair.lightened(0.12), 0.5), size);
			add_short_hair(on, top, hair, look.cut, size);
		}
		neck.make<Node>("Head", Vec3{0, hh / 2, 0});
	}

	void skirt(Node& spine) {
		Node& skirt = spine.make<Node>("Skirt", Vec3{0, -0.6 * u, 0});
		// The tubes are round, so the node is squashed instead; this also covers the band at the
		// top, which would otherwise stand off the skirt.
		skirt.scale({1, 1, 0.7});  // an oval, wide enough for the square hips and legs
		Bricks on(models, skirt);
		on.tube(1.46 * u * slim, 1.2 * u * slim, 1.52 * u, models.mat(look.shirt.lightened(0.1), 0.55));
		on.tube(1.24 * u * slim, 1.24 * u * slim, 0.18 * u, hem, {0, 0.74 * u, 0});
	}
};

}  // namespace

std::unique_ptr<Node> human(Models& models, const HumanLook& look) {
	Figure figure{models, look};
	auto   root = std::make_unique<Node>();
	for (int side : {-1, 1}) figure.leg(*root, side);
	Node& spine = root->make<Node>("Spine", Vec3{0, -look.height / 2 + 2 * figure.u, 0});
	figure.trunk(spine);
	if (look.satchel) figure.satchel(spine);
	for (int side : {-1, 1}) figure.arm(spine, side);
	Node& neck = spine.make<Node>("Neck", Vec3{0, 2 * figure.u, 0});
	figure.head(neck);
	if (look.female) figure.skirt(spine);
	// The spine turns at the hips, so the legs stay put while the arms lean along. The neck turns
	// back by the same angle: with a stoop of 20 the spine gets -20° and the neck 20°, which
	// leaves the head level.
	if (std::abs(look.stoop) > 0.01) {
		spine.turn_x(radians(-look.stoop));
		neck.turn_x(radians(look.stoop));
	}
	root->meta("unit")   = figure.u;
	root->meta("body_w") = figure.slim;
	root->meta("head_w") = figure.size.hw;
	root->meta("head_h") = figure.size.hh;
	return root;
}
