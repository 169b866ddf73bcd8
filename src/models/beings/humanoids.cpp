// Goblins, bandits, skeletons, zombies, knights, casters, orcs and trolls. Weapons hang on the body; only goblins hold theirs in a hand.
#include "models/beings/human.h"
#include "models/beings/species.h"

namespace {

// Goblins and bandits are people with something more.
std::unique_ptr<Node> dressed(Models& models, const Colour& skin, const Colour& cloth, double height, const Colour& hair = {0.1, 0.09, 0.08}) {
	HumanLook look;
	look.height = height;
	look.skin   = skin;
	look.hair   = hair;
	look.shirt  = cloth;
	look.pants  = cloth.darkened(0.25);
	look.shoe   = {0.12, 0.1, 0.09};
	return human(models, look);
}

namespace goblin {
// SKIN is the plain tint, and person() gives the same tint to the body as its skin colour, so ears
// and nose match the face.
constexpr Ink SKIN = tinted(0, 0.8), KNIFE = ink({0.55, 0.56, 0.58}, 0.35, 0.9), STAFF = ink({0.38, 0.27, 0.18}), ORB = glow({0.45, 0.95, 0.55}, 1.8);
// The last field ties a piece to a look: Shaman pieces appear when that bit is set, -Shaman pieces
// when it is not, so the hand holds either the staff or the knife. Places count from the fist. The
// staff's lower end is at 0.12 - 0.525 = -0.405, and the fist of a goblin 1.35 m tall hangs about
// 0.58 m above the soles, which keeps the staff off the ground.
constexpr Piece HELD[] = {  // from the fist that holds it; upright
	{Tube,  {0.028, 1.05, 0.028}, {0, 0.12, -0.05},    {},          STAFF, Once, "", Shaman},
	{Ball,  {0.17, 0.17, 0.17},   {0, 0.68, -0.05},    {},          ORB, Once, "", Shaman},
	{Hoop,  {0.2, 0.04, 0.2},     {0, 0.6, -0.05},     {},          STAFF, Once, "", Shaman},
	{Box,   {0.05, 0.2, 0.06},    {0, 0.02, -0.02},    {},          STAFF, Once, "", -Shaman},
	{Box,   {0.02, 0.36, 0.07},   {0, 0.27, -0.02},    {},          KNIFE, Once, "", -Shaman},
};
// The two spikes are cones laid almost flat, one to the front and one to the back. Their centres
// are 0.17 from the haft at z = -0.02, half of their length of 0.34, so the thick ends meet at the
// haft; the 10° beyond a right angle bend the points down.
constexpr Piece PICKAXE[] = {
	{Tube,  {0.028, 0.8, 0.028},  {0, 0.24, -0.02},    {},           STAFF},
	{Tube,  {0.045, 0.34, 0.005}, {0, 0.58, -0.19},    {-100, 0, 0}, KNIFE},
	{Tube,  {0.045, 0.34, 0.005}, {0, 0.58, 0.15},     {100, 0, 0},  KNIFE},
};
// The tint becomes the skin, while cloth and tools depend on looks. Shaman and Miner are tested
// separately, so a goblin with both bits has the staff in the right hand and the pickaxe in the
// left.
std::unique_ptr<Node> person(Models& models, const Colour& tint, unsigned looks) {
	bool   shaman = looks & bit(Shaman);
	Colour cloth  = shaman ? Colour{0.34, 0.26, 0.42} : Colour{0.42, 0.32, 0.2};
	auto   body   = dressed(models, tint, cloth, 1.35, cloth.darkened(0.35));  // a cap, for goblins have no hair
	// The hands are found by the names that human() gives them, and the result is used without a
	// test, so a hand renamed there breaks this line. A node of its own lets the tool be tilted
	// without turning the hand.
	Node&  held   = body->find("HandR")->make<Node>("Held");
	// A negative turn about x tips the upright tool towards -z, where the face looks: a staff by
	// 12°, a knife by 50°.
	held.turn_x(-radians(shaman ? 12 : 50));
	Bricks(models, held).add(HELD, tint, looks);
	if (looks & bit(Miner)) {
		Node& tool = body->find("HandL")->make<Node>("Tool");
		tool.turn_x(-radians(50));
		Bricks(models, tool).add(PICKAXE, tint);
	}
	return body;
}
constexpr Piece BODY[] = {
	{Wedge, {0.15, 0.34, 0.04},   {0.32, 0.58, 0},     {0, 0, -70}, SKIN, Pair},                // ear
	{Ball,  {0.075, 0.09, 0.17},  {0, 0.51, -0.2},     {-16, 0, 0}, SKIN},                      // nose
};
}  // namespace goblin

namespace bandit {
constexpr Ink HOOD = tinted(-0.5, 0.95), STEEL = ink({0.62, 0.64, 0.68}, 0.3, 0.95), BELT = ink({0.28, 0.22, 0.16}, 0.95);
constexpr Ink HILT = ink({0.3, 0.22, 0.15}), EYE = ink({0.95, 0.85, 0.35}, 0.2);
// The tint colours the clothes here and not the skin, which is fixed. The looks are ignored.
std::unique_ptr<Node> person(Models& models, const Colour& tint, unsigned) { return dressed(models, {0.8, 0.64, 0.5}, tint.darkened(0.35), 1.72); }
// Fitted to the body of 1.72 m that person() makes, where u = 0.331. The face's own eyes are at x
// = 0.26 * 0.331 = 0.086 and y = 0.685, so the yellow balls land right on them. The belt lies over
// the one from human() at y = -0.145 and is a little wider and deeper, so that it hides it. A new
// height in person() would part them.
constexpr Piece BODY[] = {
	{Tube, {0.24, 0.18, 0.05},    {0, 0.99, 0},           {},         HOOD},       // point of the hood
	{Box,  {0.47, 0.16, 0.49},    {0, 0.83, 0},           {},         HOOD},
	{Box,  {0.43, 0.14, 0.04},    {0, 0.59, -0.205},      {},         HOOD},       // mask
	{Ball, {0.052, 0.052, 0.052}, {0.086, 0.685, -0.215}, {},         EYE, Pair},
	{Box,  {0.63, 0.1, 0.34},     {0, -0.145, 0},         {},         BELT},
	{Box,  {0.05, 0.34, 0.02},    {0.2, -0.06, -0.185},   {0, 0, 16}, STEEL},      // dagger
	{Box,  {0.09, 0.04, 0.05},    {0.147, 0.125, -0.185}, {0, 0, 16}, HILT},
	{Box,  {0.34, 0.44, 0.03},    {0, 0.16, 0.175},       {},         HOOD},       // cape
};
}  // namespace bandit

namespace skeleton {
constexpr Ink BONE = ink({0.86, 0.84, 0.74}, 0.7), BLADE = ink({0.48, 0.49, 0.52}, 0.3, 0.95), EYE = ink({0.95, 0.25, 0.15}, 0.2);
constexpr Ink YEW = ink({0.5, 0.3, 0.16}, 0.6), STRING = ink({0.9, 0.88, 0.8});
// A whole body, for its species has no base. Arms and legs name a joint and turn with it; the
// joint is at the upper end of its bones, as the leg's tube ends at -0.42 + 0.36 = -0.06. The
// blade names no joint and has no look, so it stays still when the arm swings, and an archer has
// it too. The bow's halves lean back by 24° so that their tips meet the string: the upper one ends
// near y = 0.48, z = -0.07, the string at y = 0.48, z = -0.08.
constexpr Piece BODY[] = {
	{Ball,  {0.2116, 0.253, 0.23}, {0, 0.72, 0},           {},         BONE},               // skull
	{Box,   {0.1, 0.07, 0.06},     {0, 0.645, -0.075},     {},         BONE},               // jaw
	{Ball,  {0.06, 0.06, 0.06},    {0.042, 0.745, -0.095}, {},         EYE, Pair},
	{Tube,  {0.035, 0.09, 0.035},  {0, 0.55, 0},           {},         BONE},               // neck
	{Box,   {0.28, 0.035, 0.16},   {0, 0.44, 0},           {},         BONE},               // ribs
	{Box,   {0.28, 0.035, 0.16},   {0, 0.355, 0},          {},         BONE},
	{Box,   {0.28, 0.035, 0.16},   {0, 0.27, 0},           {},         BONE},
	{Box,   {0.28, 0.035, 0.16},   {0, 0.185, 0},          {},         BONE},
	{Box,   {0.34, 0.05, 0.18},    {0, 0.48, 0},           {},         BONE},               // collar
	{Box,   {0.26, 0.13, 0.16},    {0, 0, 0},              {},         BONE},               // pelvis
	{Tube,  {0.032, 0.44, 0.032},  {0, 0.26, 0.05},        {},         BONE},               // spine
	{Joint, {},                    {0.21, 0.5, 0},         {},         {}, Pair, "Arm"},
	{Tube,  {0.03, 0.56, 0.03},    {0.21, 0.24, 0},        {0, 0, 5},  BONE, Pair, "Arm"},
	{Ball,  {0.1, 0.1, 0.1},       {0.24, -0.08, 0},       {},         BONE, Pair, "Arm"},  // hand
	{Joint, {},                    {0.09, -0.06, 0},       {},         {}, Pair, "Leg"},
	{Tube,  {0.038, 0.72, 0.038},  {0.09, -0.42, 0},       {},         BONE, Pair, "Leg"},
	{Box,   {0.12, 0.05, 0.24},    {0.09, -0.8, -0.05},    {},         BONE, Pair, "Leg"},  // foot
	{Box,   {0.05, 0.6, 0.015},    {0.265, 0.2, -0.03},    {0, 0, -8}, BLADE},
	{Tube,  {0.032, 0.62, 0.016},  {-0.27, 0.2, -0.2},     {24, 0, 0}, YEW, Once, "", Archer},   // a bow
	{Tube,  {0.016, 0.62, 0.032},  {-0.27, -0.36, -0.2},   {-24, 0, 0}, YEW, Once, "", Archer},
	{Box,   {0.012, 1.12, 0.012},  {-0.27, -0.08, -0.08},  {},         STRING, Once, "", Archer},
};
}  // namespace skeleton

namespace zombie {
constexpr Ink FLESH = tinted(-0.1, 0.95), RAG = ink({0.32, 0.3, 0.24}, 1), BONE = ink({0.84, 0.82, 0.72}, 0.7), EYE = ink({0.85, 0.95, 0.55}, 0.2);
// There are no joints here, so the pose is built into the numbers. The arm's turn of 74° lays it
// almost level: its rear end is near z = -0.1 at the shoulder, its front end near z = -0.7 and
// some 0.17 lower.
constexpr Piece BODY[] = {
	{Box,  {0.42, 0.6, 0.26},      {0, 0, -0.06},        {-20, 0, 0}, RAG},
	{Box,  {0.48, 0.1, 0.24},      {0, 0.3, -0.14},      {},          FLESH},
	{Ball, {0.2945, 0.3255, 0.31}, {0, 0.46, -0.22},     {22, 0, 12}, FLESH},        // head, tilted
	{Box,  {0.13, 0.05, 0.1},      {0, 0.37, -0.32},     {},          FLESH},        // jaw
	{Ball, {0.06, 0.06, 0.06},     {0.06, 0.49, -0.34},  {},          EYE, Pair},
	{Box,  {0.24, 0.03, 0.12},     {0, 0.12, -0.22},     {},          BONE},         // ribs
	{Box,  {0.24, 0.03, 0.12},     {0, 0.02, -0.2},      {},          BONE},
	{Limb, {0.062, 0.62, 0},       {0.27, 0.18, -0.4},   {74, 0, 6},  FLESH, Pair},  // arm, reaching out
	{Limb, {0.078, 0.58, 0},       {0.13, -0.56, 0.02},  {-6, 0, 5},  RAG, Pair},
	{Box,  {0.15, 0.08, 0.24},     {0.13, -0.86, -0.04}, {},          RAG, Pair},    // foot
};
}  // namespace zombie

namespace knight {
constexpr Ink PLATE = tinted(-0.35, 0.35, 0.85), CLOTH = ink({0.35, 0.1, 0.16}, 0.95), GLOW = glow({0.55, 0.25, 0.95}, 1.5);
constexpr Ink VISOR = ink({0.02, 0.02, 0.03}), EYE = ink({0.65, 0.3, 0.98}, 0.2);
// Arms and legs hang on joints, but shoulders, blade and guard do not and keep their place when a
// limb turns. Blade and guard share the angle of -10°. The guard sits about 0.45 down the blade
// from its centre, so the last 0.08 of the blade's 1.05 sticks out below it as a grip.
constexpr Piece BODY[] = {
	{Box,   {0.46, 0.55, 0.3},     {0, 0.28, 0},          {},          PLATE},               // chest
	{Box,   {0.36, 0.2, 0.26},     {0, -0.05, 0},         {},          PLATE},
	{Box,   {0.34, 0.6, 0.04},     {0, -0.3, 0.16},       {},          CLOTH},
	{Box,   {0.26, 0.3, 0.28},     {0, 0.72, 0},          {},          PLATE},               // helm
	{Box,   {0.2, 0.05, 0.04},     {0, 0.72, -0.145},     {},          VISOR},
	{Ball,  {0.048, 0.048, 0.048}, {0.055, 0.72, -0.15},  {},          EYE, Pair},
	{Wedge, {0.1, 0.22, 0.06},     {0.11, 0.94, 0.02},    {0, 0, -18}, PLATE, Pair},         // horn
	{Ball,  {0.26, 0.208, 0.26},   {0.28, 0.5, 0},        {},          PLATE, Pair},         // shoulder
	{Joint, {},                    {0.3, 0.37, 0},        {},          {}, Pair, "Arm"},
	{Limb,  {0.075, 0.44, 0},      {0.3, 0.2, 0},         {0, 0, 8},   PLATE, Pair, "Arm"},
	{Joint, {},                    {0.14, -0.16, 0},      {},          {}, Pair, "Leg"},
	{Limb,  {0.095, 0.68, 0},      {0.14, -0.46, 0},      {},          PLATE, Pair, "Leg"},
	{Box,   {0.16, 0.1, 0.3},      {0.14, -0.82, -0.04},  {},          PLATE, Pair, "Leg"},  // boot
	{Box,   {0.1, 1.05, 0.03},     {0.42, 0.36, -0.06},   {0, 0, -10}, GLOW},                // blade
	{Box,   {0.26, 0.06, 0.05},    {0.345, -0.08, -0.06}, {0, 0, -10}, PLATE},               // guard
};
}  // namespace knight

namespace caster {
constexpr Ink ROBE = tinted(-0.25, 0.95), TRIM = glow({0.55, 0.3, 0.95}, 1.6), EYE = ink({0.95, 0.2, 0.35}, 0.2);
constexpr Ink SHADOW = ink({0.03, 0.03, 0.04}, 1), STAFF = ink({0.24, 0.2, 0.26}), PANEL = glass({0.2, 0.85, 0.95, 0.35});
// Each row names an ink used in BODY and the one that replaces it for an Admin. A piece has to use
// ROBE, TRIM or EYE itself to change along: stripe and orb both follow TRIM. ROBE is the only
// tinted ink of the caster and its substitute is fixed, so the tint does not show on an Admin.
constexpr Recolour ADMIN[] = {
	{Admin, ROBE, ink({0.09, 0.09, 0.12}, 0.95)},
	{Admin, TRIM, glow({0.2, 0.85, 0.95}, 1.6)},
	{Admin, EYE,  ink({0.25, 0.95, 0.85}, 0.2)},
};
// The stripe's angle comes from the robe, which narrows from 0.46 to 0.16 over a height of 1.25:
// the slope is 0.3 / 1.25 = 0.24, or 13.5°. At the stripe's centre, y = 0.1, the robe's radius is
// 0.24, and z = -0.25 puts the stripe just outside it. Reshape the robe and both numbers need
// working out again.
constexpr Piece BODY[] = {
	{Tube, {0.46, 1.25, 0.16},    {0, -0.2, 0},         {},           ROBE},
	{Box,  {0.44, 0.1, 0.26},     {0, 0.44, 0},         {},           ROBE},                    // shoulders
	{Box,  {0.07, 0.62, 0.02},    {0, 0.1, -0.25},      {13.5, 0, 0}, TRIM},                    // stripe down the front
	{Tube, {0.2, 0.3, 0.02},      {0, 0.64, 0},         {},           ROBE},                    // hood
	{Ball, {0.2, 0.2, 0.2},       {0, 0.6, -0.05},      {},           SHADOW},                  // face
	{Ball, {0.052, 0.052, 0.052}, {0.045, 0.62, -0.13}, {},           EYE, Pair},
	{Limb, {0.058, 0.44, 0},      {0.27, 0.22, -0.1},   {24, 0, 14},  ROBE, Pair},              // sleeve
	{Tube, {0.03, 1.4, 0.03},     {0.34, 0.02, -0.2},   {},           STAFF},
	{Ball, {0.22, 0.22, 0.22},    {0.34, 0.76, -0.2},   {},           TRIM},
	{Box,  {0.5, 0.3, 0.02},      {0, 0.3, -0.42},      {},           PANEL, Once, "", Admin},  // floating
};
}  // namespace caster

namespace brute {
constexpr Ink HIDE = tinted(-0.1, 0.9), BELLY = tinted(0.14, 0.9), BROW = tinted(-0.34, 0.9), CLOTH = ink({0.4, 0.3, 0.2}, 1);
constexpr Ink TUSK = ink({0.92, 0.9, 0.78}, 0.4), EYE = ink({0.95, 0.8, 0.25}, 0.2), PUPIL = ink({0.08, 0.06, 0.05}, 0.2), HAIR = ink({0.14, 0.11, 0.1});
// Orc and troll share this table, so a change shows on both. Pupils are centred on the front of
// the eyeballs, at -0.34 - 0.03 = -0.37, so that half of each shows. The club widens upwards from
// 0.05 to 0.12 and passes through the fist about 0.31 below its centre. Its band sits 0.3 above
// the centre, where the club's radius is about 0.11, and with 0.14 stands clear of it.
constexpr Piece BODY[] = {
	{Ball,  {0.76, 0.8, 0.54},     {0, 0.26, 0},          {},           HIDE},          // chest
	{Ball,  {0.6, 0.56, 0.4},      {0, 0.13, -0.12},      {},           BELLY},
	{Box,   {0.52, 0.24, 0.36},    {0, -0.14, 0},         {},           CLOTH},
	{Tube,  {0.36, 0.08, 0.36},    {0, -0.04, 0},         {},           HAIR},          // belt
	{Limb,  {0.155, 1.0, 0},       {0, 0.52, 0.02},       {0, 0, 90},   HIDE},          // shoulders
	{Ball,  {0.44, 0.4, 0.42},     {0, 0.76, -0.16},      {},           HIDE},          // head
	{Ball,  {0.38, 0.2, 0.32},     {0, 0.63, -0.22},      {},           HIDE},          // jaw
	{Ball,  {0.36, 0.1, 0.24},     {0, 0.85, -0.26},      {-14, 0, 0},  BROW},
	{Ball,  {0.095, 0.08, 0.06},   {0.085, 0.795, -0.34}, {},           EYE, Pair},
	{Ball,  {0.04, 0.05, 0.03},    {0.08, 0.79, -0.37},   {},           PUPIL, Pair},
	{Ball,  {0.13, 0.09, 0.1},     {0, 0.72, -0.37},      {},           BROW},          // nose
	{Box,   {0.2, 0.025, 0.04},    {0, 0.645, -0.37},     {},           PUPIL},         // mouth
	{Tube,  {0.028, 0.14, 0.004},  {0.095, 0.69, -0.365}, {-6, 0, -8},  TUSK, Pair},
	{Wedge, {0.11, 0.22, 0.04},    {0.28, 0.79, -0.13},   {0, 0, -66},  HIDE, Pair},    // ear
	{Ball,  {0.12, 0.2, 0.12},     {0, 1.0, -0.1},        {-24, 0, 0},  HAIR},          // topknot
	{Ball,  {0.32, 0.272, 0.32},   {0.44, 0.52, 0},       {},           HIDE, Pair},
	{Limb,  {0.095, 0.62, 0},      {0.46, 0.12, -0.06},   {16, 0, 10},  HIDE, Pair},
	{Box,   {0.2, 0.18, 0.2},      {0.5, -0.24, -0.16},   {},           HIDE, Pair},    // fist
	{Limb,  {0.105, 0.56, 0},      {0.18, -0.48, 0},      {},           HIDE, Pair},
	{Box,   {0.2, 0.09, 0.28},     {0.18, -0.78, -0.05},  {},           HIDE, Pair},    // foot
	{Tube,  {0.05, 0.95, 0.12},    {0.58, 0.07, -0.12},   {10, 0, -14}, CLOTH},         // club, held by its thin end
	{Tube,  {0.14, 0.06, 0.14},    {0.66, 0.36, -0.07},   {10, 0, -14}, HAIR},          // its iron band
};
}  // namespace brute

}  // namespace

std::span<const Species> species::humanoids() {
	// Static, because the returned span only points at the rows and they have to outlive the call.
	// A row with a base gets its body from that function, and its table holds only extras: without
	// goblin::person a goblin would be two ears and a nose. The other rows rely on their table for
	// the whole figure.
	static constexpr Species ALL[] = {
		{"goblin", goblin::BODY, {.base = goblin::person}},
		{"bandit", bandit::BODY, {.base = bandit::person}},
		{"skeleton", skeleton::BODY},
		{"zombie", zombie::BODY},
		{"knight", knight::BODY},
		{"caster", caster::BODY, {.recolours = caster::ADMIN}},
		{"orc", brute::BODY},
		{"troll", brute::BODY, {.size = 1.45}},
	};
	return ALL;
}
