/*
 * Furnishes the hunting zones from tables. decor_of finds a zone's entry, whose rows each name a
 * builder, a count and a way of placing; put_decor runs a row, building piece after piece and
 * hanging those that are accepted on a node. The builders share one signature, so that a row can
 * hold any of them as a plain function pointer, and they draw their variety from the Random passed
 * in. show_near and lay_in_snow work on nodes that are already there, so they come after the
 * pieces have been added.
 */
#include "world/land/zone_decor.h"

#include <map>

#include "core/noise.h"
#include "core/stable_hash.h"
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/bricks/light_spots.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "models/places/props.h"
#include "rules/life/gathering.h"
#include "world/land/decor_pieces.h"

using namespace Decor;

namespace {

// ---- things that only these zones have. In metres; they stand on their origin

constexpr Ink CANVAS = ink({0.62, 0.52, 0.38}, 0.95), ROPE = ink({0.5, 0.42, 0.28}), ASHES = ink({0.16, 0.15, 0.15});
constexpr Ink FLAME = glow({1, 0.55, 0.2}, 2.4), STONE = ink({0.5, 0.49, 0.47});

// Sizes are full extents for the wedges. The dark one spans z -1.63 to -1.53 and so stands 3 cm
// out of the canvas, which ends at -1.6; if it were flush, the two faces would fight for the same
// depth.
constexpr Piece TENT[] = {
	{Wedge, {2.8, 2.0, 3.2},      {0, 1.0, 0},        {},           CANVAS},
	{Wedge, {1.3, 1.5, 0.1},      {0, 0.75, -1.58},   {},           ASHES},   // the tent's dark opening
	{Tube,  {0.05, 3.8, 0.05},    {0, 2.0, 0},        {90, 0, 0},   TIMBER},
	{Tube,  {0.05, 2.2, 0.05},    {0, 1.1, -1.7},     {},           TIMBER},
	{Tube,  {0.05, 2.2, 0.05},    {0, 1.1, 1.7},      {},           TIMBER},
	{Box,   {0.08, 0.5, 0.08},    {1.8, 0.2, 1.4},    {0, 0, -20},  ROPE, Pair},
};
// The three logs share one centre and one tilt and differ by 120 degrees of yaw, so they lean
// together as a cone round the flame.
constexpr Piece CAMPFIRE[] = {
	{Tube,  {0.8, 0.06, 0.8},     {0, 0.03, 0},       {},           ASHES},
	{Tube,  {0.09, 1.1, 0.09},    {0, 0.22, 0},       {70, 0, 0},   TIMBER},
	{Tube,  {0.09, 1.1, 0.09},    {0, 0.22, 0},       {70, 120, 0}, TIMBER},
	{Tube,  {0.09, 1.1, 0.09},    {0, 0.22, 0},       {70, 240, 0}, TIMBER},
	{Tube,  {0.24, 0.8, 0.0},     {0, 0.55, 0},       {},           FLAME},
	{Ball,  {0.34, 0.26, 0.34},   {0.8, 0.1, 0.1},    {},           STONE, Pair},
	{Ball,  {0.3, 0.24, 0.3},     {0.3, 0.1, 0.75},   {},           STONE, Pair},
	{Ball,  {0.32, 0.26, 0.32},   {0.35, 0.1, -0.72}, {},           STONE, Pair},
};
constexpr Piece STAKES[] = {  // a barrier of pointed poles
	{Tube,  {0.1, 2.3, 0.02},     {-0.9, 0.85, 0},    {38, 0, 4},   TIMBER},
	{Tube,  {0.1, 2.5, 0.02},     {-0.3, 0.9, 0},     {36, 0, -3},  TIMBER},
	{Tube,  {0.1, 2.2, 0.02},     {0.3, 0.85, 0},     {40, 0, 3},   TIMBER},
	{Tube,  {0.1, 2.4, 0.02},     {0.9, 0.9, 0},      {37, 0, -5},  TIMBER},
	{Tube,  {0.09, 2.6, 0.09},    {0, 0.6, -0.1},     {0, 0, 90},   TIMBER},
};
constexpr Piece LOOT[] = {
	{Box,   {0.9, 0.8, 0.8},      {0, 0.4, 0},        {0, 12, 0},   TIMBER},
	{Box,   {0.7, 0.6, 0.7},      {0.1, 1.1, 0},      {0, -20, 0},  ROPE},
	{Tube,  {0.34, 0.9, 0.34},    {0.95, 0.45, 0.2},  {},           TIMBER},
	{Ball,  {0.7, 0.55, 0.6},     {-0.8, 0.26, 0.3},  {},           CANVAS},
};

constexpr Ink LICHEN = ink({0.4, 0.5, 0.36});
// Each stone leans 5 degrees about its middle at 1.1 m, which moves its top 1.15 m higher by about
// 0.1 m toward the centre. That is why the lichen sits at 3.3 and not at 3.4; change the lean or
// the height and it must move too.
constexpr Piece STANDING_STONES[] = {  // a ring where nobody howls
	{Box,   {0.8, 2.3, 0.5},      {3.4, 1.1, 0},      {0, 0, 5},    STONE, Six},
	{Ball,  {0.9, 0.3, 0.6},      {3.3, 2.25, 0},     {},           LICHEN, Six},
	{Stone, {1.9, 0.8, 1.4},      {0, 0.25, 0},       {},           STONE},
	{Ball,  {0.5, 0.2, 0.5},      {0, 0.62, 0},       {},           glow({0.5, 0.95, 0.7}, 0.9)},
};
constexpr Piece SPOIL[] = {  // what the miners left behind
	{Stone, {1.5, 1.1, 1.3},      {0, 0.3, 0},        {10, 0, 0},   STONE},
	{Stone, {1.0, 0.8, 1.1},      {0.9, 0.2, 0.3},    {0, 60, 0},   ASHES},
	{Stone, {0.8, 0.6, 0.7},      {-0.7, 0.15, 0.5},  {20, 20, 0},  STONE},
	{Tube,  {0.03, 1.5, 0.03},    {0.25, 0.9, -0.6},  {28, 0, 12},  TIMBER},  // a pick, stuck
	{Box,   {0.7, 0.07, 0.07},    {0.1, 1.55, -0.25}, {0, 0, 12},   ASHES},
};

constexpr Ink SHELL = ink({0.93, 0.84, 0.74}, 0.55), DRIFTWOOD = ink({0.66, 0.6, 0.5}), STARFISH = ink({0.86, 0.45, 0.3});
// The tinted inks start from the colour that the builder passes in, so one table serves for corals
// of several hues; the number only shifts the shade from limb to limb.
constexpr Piece CORAL[] = {
	{Limb,  {0.13, 1.3, 0}, {0, 0.6, 0},        {},           tinted(0)},
	{Limb,  {0.1, 0.95, 0}, {0.3, 0.75, 0},     {0, 0, -38},  tinted(0.1)},
	{Limb,  {0.1, 0.9, 0}, {-0.28, 0.7, 0.05}, {8, 0, 36},   tinted(0.1)},
	{Limb,  {0.08, 0.6, 0}, {0.02, 1.1, 0.22},  {34, 0, 6},   tinted(0.2)},
	{Limb,  {0.08, 0.6, 0}, {0.05, 0.95, -0.22},{-36, 0, -8}, tinted(0.2)},
	{Limb,  {0.07, 0.5, 0}, {0.55, 1.15, 0},    {0, 0, 10},   tinted(0.3)},
	{Limb,  {0.07, 0.5, 0}, {-0.52, 1.1, 0.1},  {0, 0, -12},  tinted(0.3)},
};
constexpr Piece FAN_CORAL[] = {
	{Tube,  {0.14, 0.3, 0.08},    {0, 0.15, 0},       {},           tinted(-0.2)},
	{Ball,  {1.5, 1.3, 0.12},     {0, 0.9, 0},        {},           tinted(0)},
	{Ball,  {1.0, 0.9, 0.16},     {0, 0.8, 0},        {},           tinted(0.2)},
};
constexpr Piece SEASHELL[] = {
	{Tube,  {0.3, 0.5, 0.0},      {0, 0.16, 0},       {74, 0, 0},   SHELL},
	{Ball,  {0.56, 0.42, 0.4},    {0, 0.18, -0.22},   {},           SHELL},
};
constexpr Piece STAR[] = {
	{Limb,  {0.07, 0.7, 0}, {0, 0.05, 0},       {90, 0, 0},   STARFISH},
	{Limb,  {0.07, 0.7, 0}, {0, 0.05, 0},       {90, 72, 0},  STARFISH},
	{Limb,  {0.07, 0.7, 0}, {0, 0.05, 0},       {90, 144, 0}, STARFISH},
};
constexpr Piece WASHED_UP[] = {
	{Tube,  {0.2, 3.2, 0.12},     {0, 0.16, 0},       {90, 0, 3},   DRIFTWOOD},
	{Tube,  {0.09, 1.2, 0.04},    {0.35, 0.5, 0.4},   {40, 0, -40}, DRIFTWOOD},
	{Tube,  {0.07, 0.9, 0.03},    {-0.2, 0.45, -0.7}, {-30, 0, 30}, DRIFTWOOD},
};

constexpr Ink BRASS = ink({0.66, 0.5, 0.26}, 0.45, 0.8), RUST = ink({0.45, 0.3, 0.2}, 0.8, 0.4);
// Five bars cross at the hub, 36 degrees apart, and both ends of each show, which makes ten teeth.
// They reach 1.45 from the centre, past the disc's 1.2.
constexpr Piece GEAR[] = {
	{Tube,  {1.2, 0.3, 1.2},      {0, 0, 0},          {},           BRASS},
	{Tube,  {0.42, 0.4, 0.42},    {0, 0, 0},          {},           RUST},
	{Box,   {2.9, 0.3, 0.4},      {0, 0, 0},          {},           BRASS},
	{Box,   {2.9, 0.3, 0.4},      {0, 0, 0},          {0, 36, 0},   BRASS},
	{Box,   {2.9, 0.3, 0.4},      {0, 0, 0},          {0, 72, 0},   BRASS},
	{Box,   {2.9, 0.3, 0.4},      {0, 0, 0},          {0, 108, 0},  BRASS},
	{Box,   {2.9, 0.3, 0.4},      {0, 0, 0},          {0, 144, 0},  BRASS},
};
constexpr Piece SPRING[] = {
	{Tube,  {0.5, 0.1, 0.5},      {0, 0.1, 0},        {9, 0, 0},    BRASS},
	{Tube,  {0.5, 0.1, 0.5},      {0, 0.4, 0},        {-9, 0, 0},   BRASS},
	{Tube,  {0.5, 0.1, 0.5},      {0, 0.7, 0},        {9, 0, 0},    BRASS},
	{Tube,  {0.5, 0.1, 0.5},      {0, 1.0, 0},        {-9, 0, 0},   BRASS},
	{Tube,  {0.08, 1.3, 0.08},    {0, 0.6, 0},        {},           RUST},
};
constexpr Piece PIPES[] = {
	{Tube,  {0.2, 3.4, 0.2},      {0, 0.2, 0},        {90, 0, 0},   RUST},
	{Tube,  {0.28, 0.24, 0.28},   {0, 0.2, -0.9},     {90, 0, 0},   BRASS},
	{Tube,  {0.28, 0.24, 0.28},   {0, 0.2, 0.9},      {90, 0, 0},   BRASS},
	{Tube,  {0.2, 1.4, 0.2},      {0, 0.6, 1.6},      {},           RUST},
	{Ball,  {0.5, 0.5, 0.5},      {0, 1.4, 1.6},      {},           glow({0.5, 0.95, 0.85}, 1.6)},
};

constexpr Ink VOID_STONE = ink({0.25, 0.21, 0.32}), RIFT = glow({0.6, 0.26, 1.0}, 1.1), PALE = ink({0.78, 0.74, 0.86});
constexpr Piece CRACK[] = {  // light that leaks out of the ground
	{Box,   {0.24, 0.05, 2.2},    {0, 0.02, 0},       {0, 8, 0},    RIFT},
	{Box,   {0.16, 0.05, 1.7},    {0.35, 0.02, 1.6},  {0, 42, 0},   RIFT},
	{Box,   {0.14, 0.05, 1.5},    {-0.35, 0.02, -1.6},{0, 36, 0},   RIFT},
	{Box,   {0.1, 0.05, 1.1},     {0.6, 0.02, -0.5},  {0, -50, 0},  RIFT},
};
constexpr Piece FLOATING_STONE[] = {
	{Ball,  {1.5, 0.9, 1.3},      {0, 2.2, 0},        {8, 0, 12},   VOID_STONE},
	{Tube,  {0.04, 1.1, 0.5},     {0, 1.5, 0},        {8, 0, 12},   VOID_STONE},
	{Ball,  {0.4, 0.3, 0.4},      {0.9, 1.5, 0.4},    {},           VOID_STONE},
	{Ball,  {0.3, 0.25, 0.3},     {-0.8, 2.9, -0.2},  {},           VOID_STONE},
};
// The glowing strip has the same centre and turn as the shaft but is 0.94 deep instead of 0.9, so
// it stands 2 cm out of the front and the back. Tilt both together or the strip sinks into the
// stone.
constexpr Piece OBELISK[] = {
	{Box,   {1.5, 0.4, 1.5},      {0, 0.16, 0},       {},           VOID_STONE},
	{Box,   {0.9, 3.4, 0.9},      {0.1, 1.9, 0},      {0, 10, -7},  VOID_STONE},
	{Box,   {0.12, 2.4, 0.94},    {0.1, 1.9, 0},      {0, 10, -7},  RIFT},
};
constexpr Piece LOST_GATE[] = {  // an arch that leads nowhere
	{Box,   {0.7, 3.6, 0.7},      {1.5, 1.8, 0},      {0, 0, 0},    PALE, Pair},
	{Box,   {4.4, 0.6, 0.9},      {0, 3.85, 0},       {0, 0, 4},    PALE},
	{Ball,  {2.2, 3.0, 0.1},      {0, 1.7, 0},        {},           glass({0.6, 0.35, 0.95, 0.42})},
};

// ---- builders

constexpr Colour CORALS[] = {{0.9, 0.45, 0.5}, {0.95, 0.62, 0.35}, {0.72, 0.5, 0.8}};
// The table is a template argument, so every table yields a function of its own with the signature
// that DecorRow needs. Colours go round by index: pieces 0, 3 and 6 are alike.
template <const auto& PIECES>
Made coral(Models& models, Random& random, int i) { return plain<PIECES>(models, random, 0.35, 1.2, CORALS[i % 3]); }

// A cog wheel that got stuck in the ground when the clockwork fell apart.
Made sunken_gear(Models& models, Random& random, int) {
	// The gear is modelled lying flat, so 90 degrees would stand it upright. The hub is only 0.4 *
	// size above the ground while the teeth reach 1.45 * size from it, so the lower part is always
	// buried.
	double lean = random.real(50, 88);
	double size = random.real(0.8, 2.0);
	auto   made = std::make_unique<StaticBody>("Gear", std::vector{Collider::box({2.6 * size, 2.4 * size, 0.6}, {0, 0.4 * size, 0})});
	// The lean is given to a child node, because put_decor later turns and places the body itself;
	// the collider belongs to the body and stays upright.
	Node&  wheel = made->make<Node>("Wheel", Vec3{0, 0.4 * size, 0});
	wheel.turn_x(radians(lean));
	Bricks(models, wheel).add(GEAR, {}, 0, size);
	return made;
}

// Whole percents serve as template arguments, so <32, 54, 26> means 0.32, 0.54, 0.26. Dividing by
// 100.0 matters: a whole-number division would give 0 for each of them.
template <int R, int G, int B>  // the leaf's colour in percent
Made leafy(Models& models, Random& random, int) { return bush(models, random, {R / 100.0, G / 100.0, B / 100.0}); }

template <Growth WHAT, int R, int G, int B>
Made grown(Models& models, Random& random, int) {
	// A batch of a single plant. The spot sets only scale, yaw and mix; where the plant stands is
	// left to put_decor, which moves the whole node.
	Scatter::Spot spot;
	spot.scale = random.real(0.75, 1.3);
	spot.yaw   = random.real() * TAU;
	spot.mix   = random.real();
	return growth_batch(models, {{WHAT, spot, {R / 100.0, G / 100.0, B / 100.0}}});
}

// Only fits the signature: the index that put_decor passes is dropped, as in the other builders
// with an unnamed last parameter.
Made a_stump(Models& models, Random& random, int) { return stump(models, random); }
Made fallen_log(Models& models, Random& random, int) {
	constexpr double LONG = 3.4;  // m
	// Gives a radius of 0.28 to 0.49 m. All the other measures of the log are multiples of it, so
	// that bark, cut face, branch and collider keep fitting each other.
	double r    = random.real(0.4, 0.7) * 0.7;
	double bent = random.real(0.4, 0.8);
	auto   log  = std::make_unique<StaticBody>("Log", std::vector{Collider::box({2 * r, 1.7 * r, LONG}, {0, 0.8 * r, 0})});
	Bricks on(models, *log);
	auto bark = models.tex_mat("bark", 2, {0.42, 0.32, 0.22}), moss = models.mat({0.3, 0.42, 0.22}, 1);
	// The axis lies at 0.8 r, so the trunk is sunk 0.2 r into the ground and doesn't seem to
	// balance on a line.
	on.tube(r, 0.86 * r, LONG, bark, {0, 0.8 * r, 0}, {90, 0, 0});
	// The pale cut face is centred on the trunk's end, so half of its 4 cm stands out; at 0.93 r
	// it leaves a rim of bark.
	on.tube(0.93 * r, 0.93 * r, 0.04, models.mat({0.72, 0.58, 0.4}, 0.9), {0, 0.8 * r, -LONG / 2}, {90, 0, 0});
	on.tube(0.2 * r, 0.1 * r, 0.9, bark, {0.8 * r, 1.2 * r, bent}, {20, 0, -50});
	on.ball(r, moss, {-0.1, 1.25 * r, 0.8}, {0.8, 0.5, 1.1});
	on.ball(r, moss, {0.05, 1.3 * r, -0.5}, {0.7, 0.45, 1.4});
	return log;
}
Made puddle(Models& models, Random& random, int i) {
	double radius = random.real(2.5, 6.0);
	Made   pool   = muddy_pool(models, radius, {0.24, 0.36, 0.27, 0.78}, {0.39, 0.38, 0.24});
	Bricks on(models, *pool);
	for (int pad = 0; pad < 5; pad++) {  // water lilies, two of them in bloom
		// Spreads the pads without drawing from random: 2.4 radians from one to the next, and
		// outward from 0.3 to 0.78 of the radius, so that even the last one floats well inside the
		// pool. Adding the index turns the pattern from puddle to puddle.
		double round = 2.4 * pad + i, out = radius * (0.3 + 0.12 * pad), size = 0.24 + 0.07 * ((pad + i) % 3);
		Vec3   at{std::cos(round) * out, 0.07, std::sin(round) * out};
		// The name WET is what makes lay_in_snow pass over a mesh; a new part that floats on water
		// needs it too.
		on.tube(size, size, 0.02, models.mat({0.3, 0.46, 0.2}, 0.7), at).name = WET;
		// For i = 0 pads 0 and 3 bloom, for i = 1 pads 1 and 4, for i = 2 pad 2 alone.
		if (pad % 3 == i % 3) on.tube(0.05, 0.14, 0.12, models.mat({0.94, 0.82, 0.86}, 0.8), at + Vec3{0, 0.07, 0}).name = WET;
	}
	return pool;
}
Made tide_pool(Models& models, Random& random, int) { return muddy_pool(models, random.real(1.6, 3.6), {0.3, 0.56, 0.62, 0.72}, {0.62, 0.54, 0.38}); }
Made reed_clump(Models& models, Random& random, int) {
	int stalks = int(random.whole(6, 12));
	return reeds(models, random, stalks);
}

Made cave(Models& models, Random&, int) {
	Made mouth = cave_mouth(models, 11, 6);
	auto& glow = mouth->make<LightNode>("CaveLight", LightNode::Point, Colour{1.0, 0.72, 0.42}, 3, 14);
	glow.at({0, 2.2, 2.6});
	return mouth;
}
Made track(Models& models, Random&, int) { return rail(models, 8); }
Made cart(Models& models, Random& random, int) {
	Made made = minecart(models, random);
	// This holds only while the cart's row leaves turned at false; otherwise put_decor would add a
	// random yaw on top and set the cart across the rails.
	made->turn_y(PI / 2);  // along the track
	return made;
}
Made props(Models& models, Random& random, int) { return mine_support(models, random); }
Made ore(Models& models, Random& random, int i) {
	// Every third crystal is amber, the others are blue: of the mine's 14, numbers 0, 3, 6, 9 and
	// 12, so five.
	return crystal(models, random, i % 3 == 0 ? Colour{0.95, 0.66, 0.35} : Colour{0.45, 0.82, 0.95});
}
Made vein(Models& models, Random& random, int i) {
	return crystal(models, random, i % 3 == 0 ? Colour{0.9, 0.78, 0.4} : Colour{0.62, 0.68, 0.78});
}
Made rift_crystal(Models& models, Random& random, int) { return crystal(models, random, {0.7, 0.42, 0.95}); }
Made cave_mushroom(Models& models, Random& random, int) { return mushroom(models, random, {0.55, 0.42, 0.62}); }
Made forest_mushroom(Models& models, Random& random, int i) {
	return mushroom(models, random, i % 2 ? Colour{0.78, 0.28, 0.24} : Colour{0.86, 0.8, 0.66});
}

// What shines by night only, with its light on the ground.
void add_night_light(Models& models, Node& on, const Colour& colour, const Vec3& at, double size, double pool) {
	// Ball and ground light hang under one node with this name, so they can be reached together;
	// glow_worms fetches it again by the name to add more to it.
	auto&  light = on.make<Node>(NIGHT_LIGHT);
	Bricks bricks(models, light);
	bricks.ball(size, models.emissive(colour, 2.4), at).showing.casts_shadow = false;
	auto lit = light_pool(models, pool, colour, 0.28);
	// The patch of light takes x and z from the lamp but its own height, 2 cm over the piece's
	// origin, so it lies on the ground however high the lamp hangs.
	lit->at({at.x, 0.02, at.z});
	light.add(std::move(lit));
}
Made wisp(Models& models, Random& random, int i) {  // a light that leads travellers into the bog
	auto made = std::make_unique<Node>("Wisp");
	add_night_light(models, *made, i % 3 ? Colour{0.62, 1.0, 0.5} : Colour{0.5, 0.95, 0.9}, {0, random.real(0.7, 1.6), 0}, 0.13, 4.5);
	return made;
}
Made sea_light(Models& models, Random&, int) {  // whatever lives in the pools
	auto made = std::make_unique<Node>("SeaLight");
	add_night_light(models, *made, {0.35, 0.85, 1.0}, {0, 0.1, 0}, 0.12, 3.6);
	return made;
}
Made glow_worms(Models& models, Random& random, int) {
	auto   made = std::make_unique<Node>("GlowWorms");
	add_night_light(models, *made, {0.85, 1.0, 0.5}, {0, 0.9, 0}, 0.06, 3.2);
	// The child exists only once add_night_light has run, so that call must stay first. The worms
	// go under it and not under the root, or they would not belong to what shines by night.
	Bricks bricks(models, *made->child(NIGHT_LIGHT));
	auto   worm = models.emissive({0.85, 1.0, 0.5}, 2.4);
	for (int i = 0; i < 6; i++) {
		// Three separate draws in a fixed order. As arguments of one call they could be evaluated
		// in any order, and the same seed could then place the worms differently.
		double x = random.real(-1.6, 1.6), y = random.real(0.4, 2.2), z = random.real(-1.6, 1.6);
		bricks.ball(0.05, worm, {x, y, z}).showing.casts_shadow = false;
	}
	return made;
}
constexpr Piece OLD_LAMP[] = {  // some of the clockwork still runs
	{Tube,  {0.3, 0.24, 0.24},    {0, 0.1, 0},        {},           RUST},
	{Tube,  {0.09, 2.9, 0.07},    {0, 1.5, 0},        {0, 0, 4},    BRASS},
	{Hoop,  {0.7, 0.1, 0.7},      {-0.1, 2.9, 0},     {0, 0, 4},    BRASS},
};
Made old_lamp(Models& models, Random& random, int) {
	Made made = plain<OLD_LAMP>(models, random, 0.2, 3);
	// The pole is 2.9 m long and leans 4 degrees about its middle at 1.5 m, so its top lies 1.45 *
	// sin 4°, about 0.1 m, to the side and 2.95 m up. The light sits exactly there; it must follow
	// if the pole changes.
	add_night_light(models, *made, {1, 0.72, 0.3}, {-0.1, 2.95, 0}, 0.2, 5.5);
	return made;
}

// The wood's floor where little light falls: blossoms and high grass in drifts, a draw for each.
Made undergrowth(Models& models, Random& random, int) {
	constexpr double REACH = 46;  // m
	// Built once, from a fixed seed, so the drifts keep their pattern however often this is
	// called. Being static, it can be used in the lambdas without a capture.
	static const Noise DRIFTS(StableHash::fnv31("forest:drifts"), 1 / 11.0, 1);
	auto bare = [](double x, double z) { return DRIFTS.at(x, z) < 0.12; };
	auto made = flower_field(models, {}, REACH, 1500, random, {{0.44, 0.46, 0.9}, {0.62, 0.52, 0.92}, {0.92, 0.92, 0.86}}, bare);
	// Grass is left out below -0.05 and flowers below 0.12. Both read the same noise, so the
	// blossoms stand inside the grass, with a belt of grass alone around them.
	auto grass = grass_field(models, {}, REACH, 2600, random, {0.26, 0.46, 0.28}, nullptr, [](double x, double z) { return DRIFTS.at(x, z) < -0.05; });
	grass->showing.visibility_end = 60;
	made->add(std::move(grass));
	return made;
}

constexpr double FLOOR = 0.04;  // the top of the zone's floor
constexpr double ROOTED = -0.16;  // m that a bush is set into the ground, so that its roots are hidden
constexpr double POOL  = 0.05;  // m of a sheet of ice that is below the ground

Vec3 cave_spot(int, double radius) { return {0, FLOOR, -0.78 * radius}; }
// The step equals the 8 m given to rail() in track, so the pieces join into one line that starts
// at the cave. Change both together.
Vec3 track_spot(int i, double radius) { return {0, FLOOR, -0.78 * radius + 4 + 8 * i}; }
// The carts stand 9, 21.5 and 34 m from the cave, all within the five track pieces. A fourth would
// come to 46.5 m, beyond the last rail.
Vec3 cart_spot(int i, double radius) { return {0, FLOOR + 0.2, -0.78 * radius + 9 + 12.5 * i}; }  // the cart stands on its rails
Vec3 props_spot(int i, double radius) {  // three stand before tunnels into the mountain; the others where somebody dug in vain
	if (i < 3) return {0, FLOOR, -0.78 * radius + 5 + 3.4 * i};
	// The whole-number division is wanted: 4 and 5 both give 2 and stand at the same z on opposite
	// sides, 6 and 7 give 3 and come 3.2 m further on.
	return {(i % 2 ? 0.52 : -0.6) * radius, FLOOR, -0.3 * radius + 3.2 * (i / 2)};
}
Vec3 camp_spot(int i, double) {  // the tents stand round the fire and open toward it
	// The 4 is the number of tents in the BANDITS table. With five in that row, the last would
	// land on the first.
	double angle = TAU * i / 4 + 0.5;
	return {std::sin(angle) * 5.5, FLOOR, std::cos(angle) * 5.5};
}
Vec3 clearing(int, double radius) { return {0.2 * radius, FLOOR, 0.25 * radius}; }
Vec3 middle(int, double) { return {0, FLOOR, 0}; }

// ---- the zones

constexpr bool TURNED = true;

constexpr Colour MEADOW_PETALS[] = {{0.95, 0.88, 0.35}, {0.92, 0.45, 0.55}, {0.98, 0.96, 0.92}, {0.62, 0.5, 0.88}, {0.95, 0.62, 0.3}};

// Columns: builder, count, spread as a part of the zone's radius, lift in metres, random yaw or
// not, then a tag and a function for fixed places. Where that function is given, put_decor ignores
// spread and lift.
constexpr DecorRow MEADOW[] = {
	{leafy<32, 54, 26>, 16, 1, ROOTED},
	{a_stump, 5, 1, FLOOR},
};
constexpr DecorRow MARSH[] = {
	{puddle, 9, 0.9, FLOOR},
	{reed_clump, 34, 1, FLOOR},
	{leafy<30, 30, 20>, 10, 1, ROOTED},
};
// The first four rows belong together: their places all count from the cave's z of -0.78 radius,
// so moving one of them means moving the others.
constexpr DecorRow MINE[] = {
	{cave, 1, 0, 0, false, "", cave_spot},
	{track, 5, 0, 0, false, "", track_spot},
	{cart, 3, 0, 0, false, "", cart_spot},
	{props, 8, 0, 0, false, "", props_spot},
	{ore, 14, 1, FLOOR, false, "ore"},
	{cave_mushroom, 12, 1, FLOOR},
};
constexpr DecorRow FOREST[] = {
	{leafy<20, 38, 22>, 26, 1, ROOTED},
	{forest_mushroom, 30, 1, FLOOR},
	{fallen_log, 7, 1, FLOOR, TURNED},
};
constexpr DecorRow BANDITS[] = {
	{soft<CAMPFIRE>, 1, 0, 0, false, "", middle},
	{big<TENT>, 4, 0, 0, false, "", camp_spot},
	{solid<STAKES>, 9, 1, FLOOR, TURNED},
	{solid<LOOT>, 6, 0.7, FLOOR, TURNED},
	{soft<FLAG>, 4, 0.9, FLOOR, TURNED},
	{leafy<44, 46, 26>, 12, 1, ROOTED},
};
constexpr DecorRow FROST[] = {
	{frozen_pool, 4, 0.8, POOL},
	{solid<ICE_SPIKES>, 13, 1, FLOOR, TURNED},
	{soft<SNOW_DRIFT>, 18, 1, FLOOR, TURNED},
	{solid<SNOWY_ROCK>, 10, 1, FLOOR, TURNED},
	{solid<CAIRN>, 4, 0.8, FLOOR},
	{leafy<72, 80, 82>, 10, 1, ROOTED},
};
constexpr DecorRow CORAL_SHORE[] = {
	{tide_pool, 9, 0.9, FLOOR},
	{coral<CORAL>, 20, 1, FLOOR, TURNED},
	{coral<FAN_CORAL>, 12, 1, FLOOR, TURNED},
	{soft<SEASHELL>, 16, 1, FLOOR, TURNED},
	{soft<STAR>, 12, 1, FLOOR, TURNED},
	{soft<WASHED_UP>, 6, 1, FLOOR, TURNED},
};
constexpr DecorRow CLOCKWORK[] = {
	{sunken_gear, 10, 1, FLOOR, TURNED},
	{solid<BROKEN_PILLAR>, 9, 1, FLOOR, TURNED},
	{solid<SPRING>, 8, 1, FLOOR},
	{solid<PIPES>, 7, 1, FLOOR, TURNED},
	{leafy<46, 48, 32>, 8, 1, ROOTED},
};
constexpr DecorRow VOLCANO[] = {
	{soft<LAVA_POOL>, 8, 0.9, FLOOR, TURNED},
	{solid<BASALT_COLUMNS>, 12, 1, FLOOR, TURNED},
	{solid<CHARRED_TREE>, 9, 1, FLOOR, TURNED},
	{big<VENT>, 4, 0.8, FLOOR},
};
constexpr DecorRow VOID_RIFT[] = {
	{soft<CRACK>, 16, 0.95, FLOOR, TURNED},
	{soft<FLOATING_STONE>, 10, 1, FLOOR, TURNED},
	{solid<OBELISK>, 6, 1, FLOOR, TURNED},
	{soft<LOST_GATE>, 2, 0.6, FLOOR, TURNED},
	{rift_crystal, 10, 1, FLOOR},
};

// A spread above 1 is allowed. put_decor takes 0.92 of it, so 1.1 reaches 1.01 of the radius, and
// the 1.3 of the forest's bushes about 1.2, outside the zone.
constexpr DecorRow MORE_MEADOW[] = {
	{grown<Growth::Thorn, 92, 89, 82>, 7, 1.1, FLOOR},
	{grown<Growth::Log, 30, 50, 24>, 2, 1, FLOOR},
};
constexpr DecorRow MORE_MARSH[] = {
	{grown<Growth::Snag, 30, 30, 20>, 7, 1.1, FLOOR},
	{grown<Growth::Log, 34, 40, 20>, 4, 1.1, FLOOR},
	{wisp, 14, 1, FLOOR},
};
constexpr DecorRow MORE_FOREST[] = {
	{grown<Growth::Oak, 18, 36, 20>, 16, 1.15, FLOOR},
	{grown<Growth::Snag, 20, 38, 22>, 3, 1, FLOOR},
	{soft<STANDING_STONES>, 1, 0, 0, false, "", clearing},
	{glow_worms, 12, 1, FLOOR},
	{undergrowth, 1, 0, FLOOR, false, "", middle},
	{grown<Growth::Bush, 20, 38, 22>, 16, 1.3, FLOOR},
};
constexpr DecorRow MORE_RIDGE[] = {
	{grown<Growth::Snag, 44, 46, 26>, 4, 1.15, FLOOR},
	{grown<Growth::Thorn, 50, 48, 26>, 6, 1.15, FLOOR},
};
constexpr DecorRow MORE_MINE[] = {
	{soft<SPOIL>, 7, 1.05, FLOOR, TURNED},
	{solid<LOOT>, 3, 0.7, FLOOR, TURNED},
};

constexpr DecorRow MORE_SHORE[] = {{sea_light, 12, 1, FLOOR}};
constexpr DecorRow MORE_CLOCKWORK[] = {{old_lamp, 9, 1, FLOOR, TURNED}};

// The ids must match the zone names of the game data letter for letter, since decor_of compares
// the strings. Zones without a second list of rows leave that last field at its default.
constexpr ZoneDecor ZONES[] = {
	{"rabbit_meadow", MEADOW, 900, MEADOW_PETALS, 0, false, false, MORE_MEADOW},
	{"sludge_marsh", MARSH, 0, {}, 0, false, false, MORE_MARSH},
	{"ruined_mine", MINE, 0, {}, 0, false, false, MORE_MINE},
	{"howling_forest", FOREST, 0, {}, 2, false, false, MORE_FOREST},
	{"bandit_ridge", BANDITS, 0, {}, 0, false, false, MORE_RIDGE},
	{"frost_highland", FROST, 0, {}, 1, true},
	{"coral_shore", CORAL_SHORE, 0, {}, 0, false, false, MORE_SHORE},
	{"clockwork_ruins", CLOCKWORK, 0, {}, 0, false, false, MORE_CLOCKWORK},
	{"ashen_volcano", VOLCANO, 0, {}, 0, false, true},
	{"void_rift", VOID_RIFT, 0, {}, 0, false, true},
};

}  // namespace

// Places are relative to origin, in the frame of holder. An empty takes accepts everything; a row
// with count 0 does nothing.
void put_decor(Models& models, Node& holder, const DecorRow& row, const Vec3& origin, double radius, Random& random, const std::function<bool(Node&)>& takes) {
	for (int i = 0; i < row.count; i++) {
		// A piece is built, placed and turned before anyone may refuse it, so a refusal uses up
		// the same random numbers and doesn't shift the pieces after it. Another draw in a
		// builder, or another order of rows, does change all that follows from the same Random.
		auto piece = row.make(models, random, i);
		Vec3 at    = row.at ? row.at(i, radius) : Vec3{0};
		if (!row.at) {
			double angle = random.real() * TAU;
			// The root spreads the pieces evenly over the area instead of crowding them at the
			// centre. A draw of 0.25 gives half the way out, and half the radius encloses a
			// quarter of the area: with radius 50 and spread 1 that is 23 m.
			double away  = std::sqrt(random.real()) * radius * row.spread * 0.92;
			at           = {std::cos(angle) * away, row.lift, std::sin(angle) * away};
		}
		if (row.turned) piece->turn_y(random.real() * TAU);
		piece->at(origin + at);
		// Asked last, so that takes sees the final place and yaw. A refused piece is destroyed at
		// the end of this round, so takes must not keep a pointer to it.
		if (!takes || takes(*piece)) holder.add(std::move(piece));
	}
}

// Sets the same reach on every mesh and batch below holder and overwrites one set earlier, such as
// the 60 m of the undergrowth's grass if that is among them.
void show_near(Node& holder, double reach) {
	holder.each([&](Node& node) {
		Showing* showing = nullptr;
		if (auto* mesh = node.as<MeshNode>()) showing = &mesh->showing;
		if (auto* batch = node.as<BatchNode>()) showing = &batch->showing;
		if (!showing) return;
		showing->casts_shadow   = false;
		showing->visibility_end = reach;
	});
}

// Common materials are shared with what stands indoors.
void lay_in_snow(Node& outdoors) {
	// From each original material to its snowy copy. Meshes that shared a material share the copy
	// as well, so ten trunks with one bark cost one new material, not ten. The map lasts for one
	// call only.
	std::map<const Material*, MaterialRef> copies;
	outdoors.each([&](Node& node) {
		auto* mesh = node.as<MeshNode>();
		// Water parts, see-through and glowing materials and those that aren't standard stay bare
		// of snow. The material is read without a test for null, so every mesh under outdoors
		// needs one.
		if (!mesh || mesh->name == WET || !mesh->material->standard() || mesh->material->blend != Material::Blend::Opaque || mesh->material->emission_energy > 0) return;
		MaterialRef& copy = copies[mesh->material.get()];
		// Snow is set on a copy because the original may also be in use under a roof, where it
		// would turn white too. The reference into the map stays good, so the next mesh finds the
		// copy here.
		if (!copy) copy = std::make_shared<Material>(*mesh->material);
		copy->snowed_on = true;
		mesh->material  = copy;
	});
}

// The pointer leads into the constant table, so it stays valid and the caller must not delete it;
// a zone without an entry gives null, which has to be tested for.
const ZoneDecor* decor_of(std::string_view zone) {
	for (auto& decor : ZONES)
		if (decor.zone == zone) return &decor;
	return nullptr;
}

DecorRow ore_veins(std::string_view zone) {
	int tier = Gathering::tier_of(zone);
	// Below tier 2 the count is 0, so put_decor builds nothing and callers need no special case.
	// Tier 2 gives 14 veins, tier 3 gives 16. The tag is the same as that of the mine's own ore.
	return {vein, tier >= 2 ? 10 + 2 * tier : 0, 1, FLOOR, false, "ore"};
}
