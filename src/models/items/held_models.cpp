/*
 * Builds what a figure holds from tables of simple pieces and hangs it in the hands. A key splits
 * into shape, id and tone: shape and id choose a row of THINGS, the tone chooses the look of the
 * three metal inks, and the id may add pieces from TRIMS. attach_held decides which keys each hand
 * accepts and passes them to put_into, which rebuilds the node called Held when its key has
 * changed. That node carries its key and length as metadata: the next call compares the key, and
 * held_length reads the length.
 */
#include "models/items/held_models.h"

#include "engine/scene/things.h"
#include "models/bricks/pieces.h"
#include "models/items/item_tint.h"
#include "rules/gear/held_items.h"

#include <algorithm>

namespace {

// Metal parts have the colour of the item's tone; all others have the same colour on every item.
constexpr Ink METAL = tinted(0, 0.4, 0.8), DEEP = tinted(-0.35, 0.4, 0.8), EDGE = tinted(0.3, 0.4, 0.8);
constexpr Ink WOOD = ink({0.44, 0.31, 0.18}, 0.85), PALE = ink({0.64, 0.5, 0.32}, 0.85), HIDE = ink({0.3, 0.2, 0.14}, 0.9);
constexpr Ink BRASS = ink({0.66, 0.5, 0.24}, 0.4, 0.7), THREAD = ink({0.86, 0.83, 0.74}, 0.9), LEAF = ink({0.36, 0.58, 0.26}, 0.7);
constexpr Ink STONE_GREY = ink({0.56, 0.56, 0.58}, 0.85), RED = ink({0.76, 0.16, 0.13}, 0.7), BRIGHT = ink({0.8, 0.83, 0.88}, 0.35, 0.7), PEARLY = ink({0.97, 0.94, 0.93}, 0.2);
constexpr Ink PINK = ink({0.93, 0.5, 0.56}, 0.6), RUSTED = ink({0.78, 0.38, 0.14}, 0.95), REED = ink({0.5, 0.3, 0.16}, 0.95), NIGHT = ink({0.05, 0.03, 0.08}, 0.9), JEWEL = ink({0.16, 0.4, 0.92}, 0.2);
constexpr Ink FLAME = glow({0.98, 0.56, 0.16}, 2), HEART = glow({1, 0.84, 0.42}, 2.4);

// Turns for a wedge whose edge must point forward or back instead of up.
constexpr Vec3 FORWARD{0, -90, 90}, BACK{0, 90, 90}, UP{0, 90, 0};

// Places are centres measured from the grip, with y running toward the tip. The blade, 0.72 long
// at 0.53, ends at 0.89; there the tip begins, 0.14 long at 0.96, and it ends at 1.03, the length
// in THINGS. Change one and the others must follow. The DEEP strip is 0.032 thick against the
// blade's 0.026, so it stands out 0.003 on either face; a thinner one would vanish inside.
constexpr Piece SWORD[] = {
	{Ball,  {0.08, 0.08, 0.08},    {0, -0.12, 0}, {}, BRASS},
	{Box,   {0.045, 0.22, 0.055},  {0, 0.02, 0},  {}, HIDE},
	{Box,   {0.06, 0.05, 0.3},     {0, 0.15, 0},  {}, BRASS},
	{Box,   {0.026, 0.72, 0.1},    {0, 0.53, 0},  {}, METAL},
	{Box,   {0.032, 0.6, 0.03},    {0, 0.49, 0},  {}, DEEP},
	{Wedge, {0.1, 0.14, 0.026},    {0, 0.96, 0},  UP, METAL},
};
// The curve is made of steps: the blade's parts are turned by 0, 7 and 15 degrees while their z
// goes from 0 to 0.016 and 0.075. The tip has its 15 in the third place, because the 90 about y
// has already swung its side toward z. Turn and place must change together, or the joints open.
constexpr Piece SABRE[] = {
	{Box,   {0.045, 0.22, 0.055},  {0, 0.02, 0},        {},          HIDE},
	{Box,   {0.05, 0.04, 0.2},     {0, 0.15, -0.02},    {},          BRASS},
	{Box,   {0.03, 0.24, 0.03},    {0, 0.03, -0.11},    {},          BRASS},  // before the knuckles
	{Box,   {0.026, 0.34, 0.09},   {0, 0.32, 0},        {},          METAL},
	{Box,   {0.026, 0.3, 0.1},     {0, 0.61, 0.016},    {7, 0, 0},   METAL},
	{Wedge, {0.1, 0.3, 0.026},     {0, 0.88, 0.075},    {0, 90, 15}, METAL},
	{Box,   {0.03, 0.5, 0.02},     {0, 0.46, -0.03},    {3, 0, 0},   DEEP},
};
// The blade runs from 0.18 to 1.22 and the tip from there to 1.42. PICK_HEAD, LOOT, SPINES and
// FROST are placed by these measures, so a new blade or guard means moving them too.
constexpr Piece GREATSWORD[] = {
	{Ball,  {0.1, 0.1, 0.1},       {0, -0.2, 0},  {}, BRASS},
	{Box,   {0.05, 0.32, 0.06},    {0, -0.02, 0}, {}, HIDE},
	{Box,   {0.07, 0.06, 0.42},    {0, 0.16, 0},  {}, BRASS},
	{Box,   {0.03, 1.04, 0.16},    {0, 0.7, 0},   {}, METAL},
	{Box,   {0.036, 0.86, 0.05},   {0, 0.63, 0},  {}, DEEP},
	{Wedge, {0.16, 0.2, 0.03},     {0, 1.32, 0},  UP, METAL},
};
// The two hoops at z 0.055 and -0.055 are the wings of the key. This is a table of its own, so the
// trims for SWORD don't reach it, even if the id has one of their words.
constexpr Piece WOUND_UP_SWORD[] = {  // by the key at its end
	{Hoop,  {0.12, 0.03, 0.12},    {0, -0.17, 0.055}, {0, 0, 90}, BRASS},
	{Hoop,  {0.12, 0.03, 0.12},    {0, -0.17, -0.055}, {0, 0, 90}, BRASS},
	{Box,   {0.045, 0.26, 0.055},  {0, 0, 0},     {}, HIDE},
	{Tube,  {0.09, 0.06, 0.09},    {0, 0.17, 0},  {0, 0, 90}, BRASS},
	{Box,   {0.05, 0.05, 0.24},    {0, 0.17, 0},  {45, 0, 0}, BRASS},
	{Box,   {0.05, 0.05, 0.24},    {0, 0.17, 0},  {-45, 0, 0}, BRASS},
	{Box,   {0.026, 0.7, 0.1},     {0, 0.54, 0},  {}, METAL},
	{Wedge, {0.1, 0.14, 0.026},    {0, 0.96, 0},  UP, METAL},
};
// The third angle of 90 stands the hoop on its edge, in the plane of the blade. It is 0.24 wide at
// 0.96, thus reaches 1.08, and the tip starts at 1.06: the small overlap hides the joint.
constexpr Piece CLOCK_HAND[] = {
	{Box,   {0.05, 0.3, 0.06},     {0, -0.02, 0}, {}, HIDE},
	{Tube,  {0.11, 0.05, 0.11},    {0, 0.2, 0},   {0, 0, 90}, METAL},
	{Tube,  {0.05, 0.07, 0.05},    {0, 0.2, 0},   {0, 0, 90}, DEEP},
	{Box,   {0.03, 0.66, 0.06},    {0, 0.6, 0},   {}, METAL},
	{Hoop,  {0.24, 0.03, 0.24},    {0, 0.96, 0},  {0, 0, 90}, METAL},
	{Wedge, {0.16, 0.34, 0.03},    {0, 1.23, 0},  UP, EDGE},
};
// The wedge below the grip is turned by 180 to point down and overlaps the handle, which ends at
// -0.17, by 0.04. Only the upper end counts for the length: 1.27 + 0.13 = 1.4.
constexpr Piece MINUTE_HAND[] = {  // longer and slimmer than the hour's
	{Box,   {0.05, 0.3, 0.06},     {0, -0.02, 0}, {}, HIDE},
	{Wedge, {0.14, 0.22, 0.03},    {0, -0.24, 0}, {0, 90, 180}, METAL},
	{Tube,  {0.08, 0.05, 0.08},    {0, 0.2, 0},   {0, 0, 90}, METAL},
	{Box,   {0.03, 1, 0.05},       {0, 0.7, 0},   {}, METAL},
	{Wedge, {0.13, 0.26, 0.03},    {0, 1.27, 0},  UP, EDGE},
};
// The glowing strip is 0.036 thick and the blade 0.03, so the glow shows on both faces. Its ink
// isn't one of the three that held_model dresses, so it stays red whatever the tone is.
constexpr Piece BLACK_BLADE[] = {  // with an ember of the deep in it
	{Ball,  {0.1, 0.1, 0.1},       {0, -0.2, 0},      {}, METAL},
	{Box,   {0.05, 0.32, 0.06},    {0, -0.02, 0},     {}, HIDE},
	{Wedge, {0.1, 0.24, 0.06},     {0, 0.17, -0.1},   FORWARD, METAL},
	{Wedge, {0.1, 0.24, 0.06},     {0, 0.17, 0.1},    BACK, METAL},
	{Box,   {0.03, 1.04, 0.19},    {0, 0.72, 0},      {}, METAL},
	{Wedge, {0.19, 0.3, 0.03},     {0, 1.39, 0},      UP, METAL},
	{Box,   {0.036, 0.9, 0.03},    {0, 0.7, 0},       {}, glow({0.9, 0.24, 0.3}, 1)},
	{Wedge, {0.12, 0.1, 0.03},     {0, 0.5, -0.13},   FORWARD, METAL},
	{Wedge, {0.12, 0.1, 0.03},     {0, 0.9, 0.13},    BACK, METAL},
};
constexpr Piece TOOTHED_BLADE[] = {
	{Box,   {0.05, 0.32, 0.06},    {0, -0.02, 0},    {}, HIDE},
	{Box,   {0.07, 0.06, 0.3},     {0, 0.16, 0},     {}, WOOD},
	{Box,   {0.05, 1.1, 0.1},      {0, 0.72, 0.02},  {}, WOOD},
	{Wedge, {0.16, 0.13, 0.03},    {0, 0.34, -0.08}, FORWARD, METAL},
	{Wedge, {0.16, 0.13, 0.03},    {0, 0.52, -0.08}, FORWARD, METAL},
	{Wedge, {0.16, 0.13, 0.03},    {0, 0.7, -0.08},  FORWARD, METAL},
	{Wedge, {0.16, 0.13, 0.03},    {0, 0.88, -0.08}, FORWARD, METAL},
	{Wedge, {0.16, 0.13, 0.03},    {0, 1.06, -0.08}, FORWARD, METAL},
	{Wedge, {0.14, 0.2, 0.04},     {0, 1.36, 0},     UP,      METAL},
};
// The upper half of the blade is turned by 4 degrees and set 0.02 back, which breaks the straight
// line. The halves overlap between 0.7 and 0.76, so the bend leaves no gap.
constexpr Piece LIVING_SWORD[] = {
	{Box,   {0.06, 0.32, 0.07},    {0, -0.02, 0},      {},          HIDE},
	{Tube,  {0.05, 0.36, 0.05},    {0, 0.17, 0},       {90, 0, 0},  METAL},
	{Box,   {0.05, 0.6, 0.17},     {0, 0.46, 0},       {},          METAL},
	{Box,   {0.05, 0.56, 0.14},    {0, 0.98, 0.02},    {4, 0, 0},   METAL},
	{Wedge, {0.14, 0.2, 0.05},     {0, 1.34, 0.045},   UP,          METAL},
	{Box,   {0.056, 0.5, 0.02},    {0, 0.5, -0.03},    {5, 0, 0},   DEEP},
	{Ball,  {0.03, 0.12, 0.09},    {0, 0.72, -0.13},   {40, 0, 0},  LEAF},
	{Ball,  {0.03, 0.12, 0.09},    {0, 0.98, 0.14},    {-40, 0, 0}, LEAF},
	{Ball,  {0.03, 0.1, 0.07},     {0, 0.2, -0.22},    {40, 0, 0},  LEAF},
};
// The bands are 0.006 larger than the board in thickness and width, so 0.003 of them shows all
// round. With equal sizes their faces would lie in the same plane and flicker.
constexpr Piece PLANK[] = {  // a piece of wood that serves as a sword
	{Box,   {0.055, 0.34, 0.065},  {0, 0, 0},      {}, HIDE},
	{Box,   {0.05, 1.05, 0.2},     {0, 0.7, 0},    {}, METAL},
	{Box,   {0.056, 0.06, 0.206},  {0, 0.4, 0},    {}, DEEP},
	{Box,   {0.056, 0.06, 0.206},  {0, 1.02, 0},   {}, DEEP},
};
// Once turned by BACK, the wedge's first size runs along y and its second along z: 0.34 is the
// height of the cutting edge, and the strip of EDGE before it has the same 0.34. Change them
// together. The edge's upper end, 0.66 + 0.17 = 0.83, is the length in THINGS.
constexpr Piece AXE[] = {
	{Tube,  {0.028, 0.92, 0.026},  {0, 0.3, 0},       {},      WOOD},
	{Box,   {0.06, 0.16, 0.06},    {0, -0.04, 0},     {},      HIDE},
	{Box,   {0.075, 0.15, 0.1},    {0, 0.66, 0},      {},      DEEP},
	{Wedge, {0.34, 0.24, 0.05},    {0, 0.66, -0.13},  BACK,    METAL},  // narrow at the shaft, wide at the edge
	{Box,   {0.03, 0.34, 0.03},    {0, 0.66, -0.255}, {},      EDGE},
	{Box,   {0.05, 0.09, 0.07},    {0, 0.66, 0.08},   {},      METAL},
};
// The tone shows on the branch here, not on the head: the stone has a fixed ink. The two bindings
// are turned 20 degrees in opposite directions, so that they cross.
constexpr Piece HATCHET[] = {  // a split stone on a branch
	{Tube,  {0.03, 0.8, 0.034},    {0, 0.24, 0},      {0, 0, 0}, METAL},
	{Box,   {0.06, 0.16, 0.06},    {0, -0.04, 0},     {},        HIDE},
	{Wedge, {0.24, 0.3, 0.08},     {0, 0.56, -0.1},   BACK,      STONE_GREY},
	{Box,   {0.085, 0.05, 0.09},   {0, 0.53, 0},      {20, 0, 0}, THREAD},
	{Box,   {0.085, 0.05, 0.09},   {0, 0.6, 0},       {-20, 0, 0}, THREAD},
};
// The two halves mirror each other in z and differ in their turn: the one in front uses BACK, the
// one behind FORWARD, so both are narrow at the shaft. The spike on top, not the blades, sets the
// length: 0.9 + 0.07 = 0.97.
constexpr Piece DOUBLE_AXE[] = {
	{Tube,  {0.03, 1, 0.028},      {0, 0.34, 0},      {},      WOOD},
	{Box,   {0.06, 0.2, 0.06},     {0, -0.04, 0},     {},      HIDE},
	{Box,   {0.075, 0.17, 0.1},    {0, 0.68, 0},      {},      DEEP},
	{Wedge, {0.34, 0.22, 0.05},    {0, 0.68, -0.12},  BACK,    METAL},
	{Wedge, {0.34, 0.22, 0.05},    {0, 0.68, 0.12},   FORWARD, METAL},
	{Box,   {0.03, 0.34, 0.03},    {0, 0.68, -0.235}, {},      EDGE},
	{Box,   {0.03, 0.34, 0.03},    {0, 0.68, 0.235},  {},      EDGE},
	{Wedge, {0.06, 0.14, 0.04},    {0, 0.9, 0},       UP,      METAL},
};
// None of these inks is METAL, DEEP or EDGE, so the tone of the item changes nothing on this axe.
constexpr Piece FELLING_AXE[] = {  // painted in a bright colour, so that it can be found in the grass
	{Tube,  {0.028, 0.94, 0.026},  {0, 0.3, 0},       {},      PALE},
	{Box,   {0.06, 0.16, 0.06},    {0, -0.04, 0},     {},      RED},
	{Box,   {0.08, 0.16, 0.14},    {0, 0.68, 0.02},   {},      RED},
	{Wedge, {0.26, 0.2, 0.06},     {0, 0.68, -0.12},  BACK,    RED},
	{Box,   {0.034, 0.27, 0.05},   {0, 0.68, -0.23},  {},      BRIGHT},
};
// The blade lies before the shaft, from z -0.23 to 0.03, and the strip of EDGE starts at -0.23,
// flush with it. The small DEEP box is thicker than the blade, 0.046 against 0.04, and so shows on
// both faces as a mark.
constexpr Piece CLEAVER[] = {
	{Tube,  {0.03, 0.6, 0.028},    {0, 0.14, 0},      {},      WOOD},
	{Box,   {0.06, 0.16, 0.06},    {0, -0.04, 0},     {},      HIDE},
	{Box,   {0.04, 0.44, 0.26},    {0, 0.58, -0.1},   {},      METAL},
	{Box,   {0.024, 0.44, 0.03},   {0, 0.58, -0.245}, {},      EDGE},
	{Box,   {0.046, 0.05, 0.05},   {0, 0.74, -0.02},  {},      DEEP},
};
// The two flat boxes cross in the middle of the ball and are 0.3 long against its 0.2, so 0.05 of
// each end sticks out: four flanges from two pieces.
constexpr Piece MACE[] = {
	{Tube,  {0.03, 0.66, 0.028},   {0, 0.2, 0},   {}, WOOD},
	{Box,   {0.06, 0.18, 0.06},    {0, -0.02, 0}, {}, HIDE},
	{Ball,  {0.2, 0.22, 0.2},      {0, 0.6, 0},   {}, METAL},
	{Box,   {0.3, 0.11, 0.05},     {0, 0.6, 0},   {}, DEEP},
	{Box,   {0.05, 0.11, 0.3},     {0, 0.6, 0},   {}, DEEP},
	{Box,   {0.06, 0.07, 0.06},    {0, 0.73, 0},  {}, EDGE},
};
constexpr Piece CLUB[] = {
	{Box,   {0.06, 0.16, 0.06},    {0, -0.04, 0},     {}, HIDE},
	{Tube,  {0.03, 0.72, 0.085},   {0, 0.3, 0},       {}, METAL},
	{Ball,  {0.17, 0.12, 0.17},    {0, 0.66, 0},      {}, METAL},
	{Ball,  {0.05, 0.06, 0.05},    {0.05, 0.5, -0.04}, {}, DEEP},  // knots
	{Ball,  {0.04, 0.05, 0.04},    {-0.04, 0.38, -0.04}, {}, DEEP},
};
// FOAM is placed by this table: the board ends at 0.4 + 0.28 = 0.68, just where its largest bubble
// has its centre.
constexpr Piece BAT[] = {  // for laundry
	{Box,   {0.05, 0.24, 0.05},    {0, 0, 0},      {}, METAL},
	{Box,   {0.055, 0.56, 0.15},   {0, 0.4, 0},    {}, METAL},
	{Box,   {0.06, 0.02, 0.155},   {0, 0.24, 0},   {}, DEEP},
	{Box,   {0.06, 0.02, 0.155},   {0, 0.56, 0},   {}, DEEP},
};
// The shaft is two tubes whose ends share the size 0.06 and which overlap between 0.34 and 0.37,
// so the club thickens without a step.
constexpr Piece KNOTTED_CLUB[] = {  // a troll's club: its thick end is most of it
	{Tube,  {0.035, 0.5, 0.06},    {0, 0.12, 0},   {}, METAL},
	{Tube,  {0.06, 0.44, 0.14},    {0, 0.56, 0},   {}, METAL},
	{Ball,  {0.28, 0.16, 0.28},    {0, 0.78, 0},   {}, METAL},
	{Tube,  {0.035, 0.1, 0},       {0.13, 0.66, 0},  {0, 0, -70}, THREAD, Pair},
	{Tube,  {0.035, 0.1, 0},       {0, 0.66, -0.14}, {-70, 0, 0}, THREAD},
	{Box,   {0.075, 0.16, 0.075},  {0, -0.02, 0},  {}, HIDE},
};
constexpr Piece BATON[] = {
	{Box,   {0.06, 0.2, 0.06},     {0, 0, 0},      {}, HIDE},
	{Tube,  {0.06, 0.03, 0.06},    {0, 0.12, 0},   {}, BRASS},
	{Tube,  {0.036, 0.56, 0.046},  {0, 0.4, 0},    {}, METAL},
	{Tube,  {0.05, 0.03, 0.05},    {0, 0.34, 0},   {}, BRASS},
	{Ball,  {0.1, 0.07, 0.1},      {0, 0.68, 0},   {}, EDGE},
};
// No piece here takes the tone. The small pearls sit at 0.5, the lower side of the big one, which
// reaches down to exactly that height.
constexpr Piece PEARL_MACE[] = {
	{Tube,  {0.03, 0.6, 0.028},    {0, 0.18, 0},   {}, WOOD},
	{Box,   {0.06, 0.18, 0.06},    {0, -0.02, 0},  {}, HIDE},
	{Tube,  {0.04, 0.07, 0.11},    {0, 0.48, 0},   {}, BRASS},
	{Ball,  {0.26, 0.26, 0.26},    {0, 0.63, 0},   {}, PEARLY},
	{Ball,  {0.07, 0.07, 0.07},    {0.11, 0.5, 0}, {}, PEARLY, Four},
};
// The DEEP bands lie at both ends of the head and are 0.03 larger than it in x and y. The upper
// one of their edges gives the length, 0.66 + 0.105, rounded down to 0.76.
constexpr Piece HAMMER[] = {
	{Tube,  {0.03, 0.76, 0.03},    {0, 0.24, 0},      {}, WOOD},
	{Box,   {0.06, 0.18, 0.06},    {0, -0.02, 0},     {}, HIDE},
	{Box,   {0.16, 0.18, 0.3},     {0, 0.66, 0},      {}, METAL},
	{Box,   {0.19, 0.21, 0.06},    {0, 0.66, -0.15},  {}, DEEP},
	{Box,   {0.19, 0.21, 0.06},    {0, 0.66, 0.15},   {}, DEEP},
};
// Turned by -90 about x, the pot lies on its side with the opening forward. The DEEP disc stands
// 0.006 before the rim and is smaller, so the rim stays visible round a dark mouth.
constexpr Piece POT[] = {
	{Box,   {0.04, 0.34, 0.05},    {0, 0.04, 0},      {}, HIDE},
	{Tube,  {0.15, 0.17, 0.17},    {0, 0.36, 0.02},   {-90, 0, 0}, METAL},
	{Tube,  {0.18, 0.025, 0.18},   {0, 0.36, -0.06},  {-90, 0, 0}, EDGE},
	{Tube,  {0.145, 0.02, 0.145},  {0, 0.36, -0.066}, {-90, 0, 0}, DEEP},
};
constexpr Piece SPEAR[] = {
	{Tube,  {0.025, 1.6, 0.025},   {0, 0.5, 0},   {}, WOOD},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},  {}, HIDE},
	{Tube,  {0.04, 0.09, 0.034},   {0, 1.27, 0},  {}, BRASS},
	{Wedge, {0.17, 0.36, 0.03},    {0, 1.48, 0},  UP, METAL},
	{Box,   {0.036, 0.2, 0.03},    {0, 1.4, 0},   {}, DEEP},
	{Box,   {0.06, 0.1, 0.06},     {0, 1.17, 0},  {}, METAL},
	{Box,   {0.05, 0.06, 0.05},    {0, -0.3, 0},  {}, METAL},
};
// The pole and its leaves have fixed inks, so beans look the same in every tone.
constexpr Piece BEAN_POLE[] = {
	{Tube,  {0.026, 1.7, 0.014},   {0, 0.56, 0},       {},          PALE},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Ball,  {0.05, 0.2, 0.05},     {0, 0.9, -0.07},    {-30, 0, 0}, LEAF},
	{Ball,  {0.05, 0.2, 0.05},     {0, 1.12, 0.07},    {30, 0, 0},  LEAF},
	{Ball,  {0.03, 0.12, 0.12},    {0, 1.32, -0.06},   {-40, 0, 0}, LEAF},
	{Ball,  {0.03, 0.12, 0.12},    {0, 0.7, 0.07},     {40, 0, 0},  LEAF},
};
// The small crystals turn away from the large one: the one at negative z by -24 and the one at
// positive z by 24. Swapped signs would tip them into it.
constexpr Piece ICICLE[] = {
	{Tube,    {0.025, 1.5, 0.025},   {0, 0.46, 0},       {},          WOOD},
	{Box,     {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Crystal, {0.12, 0.5, 0.12},     {0, 1.38, 0},       {},          METAL},
	{Crystal, {0.07, 0.24, 0.07},    {0, 1.22, -0.07},   {-24, 0, 0}, EDGE},
	{Crystal, {0.07, 0.24, 0.07},    {0, 1.22, 0.07},    {24, 0, 0},  EDGE},
};
constexpr Piece PENNON[] = {  // a scout's, with what one sees from afar
	{Tube,  {0.025, 1.6, 0.025},   {0, 0.5, 0},        {},          WOOD},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Wedge, {0.14, 0.3, 0.03},     {0, 1.45, 0},       UP,          METAL},
	{Wedge, {0.2, 0.3, 0.014},     {0, 1.14, 0.16},    BACK,        RED},
};
constexpr Piece WINGED_SPEAR[] = {
	{Tube,  {0.025, 1.6, 0.025},   {0, 0.5, 0},        {},          DEEP},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Wedge, {0.11, 0.34, 0.04},    {0, 1.47, 0},       UP,          EDGE},
	{Ball,  {0.024, 0.17, 0.3},    {0, 1.24, -0.15},   {24, 0, 0},  METAL},
	{Ball,  {0.024, 0.17, 0.3},    {0, 1.24, 0.15},    {-24, 0, 0}, METAL},
};
// The outer prongs end flush with the crossbar: 0.125 + 0.015 = 0.14, half of its 0.28. Their
// points start 0.01 below the end of the prongs and overlap them; the middle point starts at 1.5,
// right where its prong ends.
constexpr Piece TRIDENT[] = {
	{Tube,  {0.025, 1.5, 0.025},   {0, 0.46, 0},       {},  WOOD},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},  HIDE},
	{Box,   {0.04, 0.05, 0.28},    {0, 1.22, 0},       {},  METAL},
	{Box,   {0.03, 0.22, 0.03},    {0, 1.34, -0.125},  {},  METAL},
	{Box,   {0.03, 0.22, 0.03},    {0, 1.34, 0.125},   {},  METAL},
	{Box,   {0.03, 0.28, 0.03},    {0, 1.36, 0},       {},  METAL},
	{Wedge, {0.07, 0.12, 0.03},    {0, 1.5, -0.125},   UP,  EDGE},
	{Wedge, {0.07, 0.12, 0.03},    {0, 1.5, 0.125},    UP,  EDGE},
	{Wedge, {0.07, 0.14, 0.03},    {0, 1.57, 0},       UP,  EDGE},
};
// Each horn is two tubes with opposite turns, 24 out and then 12 back in, which makes the curve.
// The tubes meet with the same size, 0.028, so the joint doesn't show.
constexpr Piece HORN_SPEAR[] = {
	{Tube,  {0.025, 1.5, 0.025},   {0, 0.46, 0},       {},          WOOD},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Box,   {0.07, 0.1, 0.1},      {0, 1.2, 0},        {},          HIDE},
	{Tube,  {0.045, 0.22, 0.028},  {0, 1.32, -0.07},   {-24, 0, 0}, METAL},
	{Tube,  {0.028, 0.2, 0},       {0, 1.5, -0.09},    {12, 0, 0},  EDGE},
	{Tube,  {0.045, 0.22, 0.028},  {0, 1.32, 0.07},    {24, 0, 0},  METAL},
	{Tube,  {0.028, 0.2, 0},       {0, 1.5, 0.09},     {-12, 0, 0}, EDGE},
};
constexpr Piece SOUL_HOOK[] = {
	{Tube,  {0.025, 1.5, 0.025},   {0, 0.46, 0},       {},          DEEP},
	{Box,   {0.055, 0.22, 0.055},  {0, 0.02, 0},       {},          HIDE},
	{Ball,  {0.11, 0.13, 0.13},    {0, 1.2, 0},        {},          METAL},
	{Box,   {0.03, 0.3, 0.06},     {0, 1.36, 0},       {},          METAL},
	{Box,   {0.03, 0.22, 0.06},    {0, 1.52, -0.07},   {-62, 0, 0}, METAL},
	{Wedge, {0.07, 0.2, 0.03},     {0, 1.49, -0.2},    {0, 90, 160}, EDGE},
};
// The face looks along -x, sideways to the plane in which blades lie. The pupils sit 0.01 farther
// out than the eyes and have the same depth; at the same x they would be hidden inside them.
constexpr Piece OWL_STAFF[] = {
	{Tube,  {0.024, 1.36, 0.034},  {0, 0.44, 0},       {},           WOOD},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},           HIDE},
	{Ball,  {0.17, 0.22, 0.17},    {0, 1.2, 0},        {},           METAL},
	{Ball,  {0.02, 0.07, 0.07},    {-0.08, 1.24, 0.036}, {},         THREAD},
	{Ball,  {0.02, 0.07, 0.07},    {-0.08, 1.24, -0.036}, {},        THREAD},
	{Ball,  {0.02, 0.035, 0.035},  {-0.09, 1.24, 0.036}, {},         HIDE},
	{Ball,  {0.02, 0.035, 0.035},  {-0.09, 1.24, -0.036}, {},        HIDE},
	{Wedge, {0.05, 0.07, 0.04},    {0, 1.32, 0.055},   UP,           DEEP},
	{Wedge, {0.05, 0.07, 0.04},    {0, 1.32, -0.055},  UP,           DEEP},
};
// The jaw is moved to x -0.02 and the eyes to -0.078, so the skull faces -x as the owl does. HEART
// glows and isn't dressed, so the eyes look the same in every tone.
constexpr Piece SKULL_STAFF[] = {
	{Tube,  {0.024, 1.36, 0.034},  {0, 0.44, 0},       {},           HIDE},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},           DEEP},
	{Ball,  {0.17, 0.17, 0.17},    {0, 1.24, 0},       {},           METAL},
	{Box,   {0.1, 0.07, 0.1},      {-0.02, 1.14, 0},   {},           METAL},
	{Ball,  {0.03, 0.05, 0.05},    {-0.078, 1.24, 0.038}, {},        HEART},
	{Ball,  {0.03, 0.05, 0.05},    {-0.078, 1.24, -0.038}, {},       HEART},
	{Tube,  {0.022, 0.13, 0},      {0, 1.34, 0.07},    {24, 0, 0},   DEEP},
	{Tube,  {0.022, 0.13, 0},      {0, 1.34, -0.07},   {-24, 0, 0},  DEEP},
};
// The orb carries the tone. The brass prongs stand at its sides, 0.11 from the middle against a
// radius of 0.105, and lean 10 degrees inward over it. BURSTING_STAR shares the orb's centre at
// 1.29, so move both together.
constexpr Piece STAFF[] = {
	{Tube,  {0.024, 1.42, 0.034},  {0, 0.46, 0},      {},          WOOD},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},      {},          HIDE},
	{Tube,  {0.04, 0.06, 0.065},   {0, 1.16, 0},      {},          BRASS},
	{Box,   {0.02, 0.17, 0.03},    {0, 1.26, -0.11},  {10, 0, 0},  BRASS},
	{Box,   {0.02, 0.17, 0.03},    {0, 1.26, 0.11},   {-10, 0, 0}, BRASS},
	{Ball,  {0.21, 0.21, 0.21},    {0, 1.29, 0},      {},          METAL},
};
constexpr Piece CRYSTAL_STAFF[] = {
	{Tube,    {0.024, 1.42, 0.034},  {0, 0.46, 0},      {},          WOOD},
	{Box,     {0.055, 0.2, 0.055},   {0, 0.04, 0},      {},          HIDE},
	{Crystal, {0.13, 0.36, 0.13},    {0, 1.32, 0},      {},          METAL},
	{Crystal, {0.08, 0.22, 0.08},    {0, 1.24, -0.1},   {-30, 0, 0}, EDGE},
	{Crystal, {0.08, 0.22, 0.08},    {0, 1.24, 0.1},    {30, 0, 0},  EDGE},
};
// The length is that of the tallest flame, 1.34 + 0.15 = 1.49; the wood itself ends at 1.12.
constexpr Piece FIRE_STAFF[] = {
	{Tube,  {0.024, 1.36, 0.034},  {0, 0.44, 0},       {},          DEEP},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},          HIDE},
	{Tube,  {0.05, 0.1, 0.1},      {0, 1.15, 0},       {},          BRASS},
	{Tube,  {0.1, 0.3, 0},         {0, 1.34, 0},       {},          FLAME},
	{Tube,  {0.06, 0.2, 0},        {0, 1.28, -0.05},   {-14, 0, 0}, HEART},
	{Tube,  {0.06, 0.22, 0},       {0, 1.28, 0.05},    {14, 0, 0},  FLAME},
};
// The prongs of the fork lean 30 degrees outward and start near the end of the shaft at 1.05. The
// small flame sits at 1.06, below the dark ball, in the angle between them.
constexpr Piece CHARRED_STAFF[] = {  // forked, with something dark in the fork
	{Tube,  {0.028, 1.3, 0.036},   {0, 0.4, 0},        {},          DEEP},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},          HIDE},
	{Tube,  {0.03, 0.32, 0.012},   {0, 1.18, -0.1},    {-30, 0, 0}, DEEP},
	{Tube,  {0.03, 0.32, 0.012},   {0, 1.18, 0.1},     {30, 0, 0},  DEEP},
	{Ball,  {0.13, 0.16, 0.13},    {0, 1.24, 0},       {},          METAL},
	{Box,   {0.03, 0.06, 0.03},    {0, 1.06, -0.03},   {},          FLAME},
};
// The hoop stands on its edge, and the two threads of 0.24 cross inside its width of 0.26. The
// length is the hoop's top: 1.26 + 0.13 = 1.39.
constexpr Piece SHAMAN_STAFF[] = {
	{Tube,  {0.024, 1.4, 0.034},   {0, 0.46, 0},       {},          WOOD},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},          HIDE},
	{Hoop,  {0.26, 0.04, 0.26},    {0, 1.26, 0},       {0, 0, 90},  METAL},
	{Box,   {0.014, 0.24, 0.014},  {0, 1.26, 0},       {},          THREAD},
	{Box,   {0.014, 0.014, 0.24},  {0, 1.26, 0},       {},          THREAD},
	{Ball,  {0.02, 0.2, 0.06},     {0, 1.06, -0.1},    {},          RED},
	{Ball,  {0.02, 0.2, 0.06},     {0, 1.06, 0.1},     {},          LEAF},
};
constexpr Piece STICK[] = {
	{Tube,  {0.03, 1.3, 0.022},    {0, 0.42, 0},       {},          METAL},
	{Tube,  {0.016, 0.26, 0.01},   {0, 0.94, -0.08},   {-38, 0, 0}, METAL},
	{Ball,  {0.05, 0.1, 0.07},     {0, 1.05, -0.17},   {-38, 0, 0}, LEAF},
	{Ball,  {0.07, 0.07, 0.07},    {0, 0.62, 0.01},    {},          DEEP},
};
// The arm reaches forward to z -0.22, past the lantern's middle at -0.2. The glowing box runs from
// 1.01 to 1.17 and its ends are just covered by the plates above and below; a taller box would
// shine through them.
constexpr Piece LANTERN_STAFF[] = {
	{Tube,  {0.026, 1.5, 0.03},    {0, 0.5, 0},        {},          WOOD},
	{Box,   {0.055, 0.2, 0.055},   {0, 0.04, 0},       {},          HIDE},
	{Box,   {0.03, 0.03, 0.24},    {0, 1.24, -0.1},    {},          METAL},
	{Box,   {0.15, 0.025, 0.15},   {0, 1.18, -0.2},    {},          METAL},
	{Box,   {0.11, 0.16, 0.11},    {0, 1.09, -0.2},    {},          HEART},
	{Box,   {0.15, 0.025, 0.15},   {0, 1, -0.2},       {},          METAL},
};
// Laid out like SWORD: the blade ends at 0.39, the tip starts there and ends at 0.5. Trims made
// for SWORD wouldn't fit it and don't reach it.
constexpr Piece DAGGER[] = {
	{Ball,  {0.06, 0.06, 0.06},    {0, -0.09, 0},  {}, BRASS},
	{Box,   {0.045, 0.17, 0.05},   {0, 0.01, 0},   {}, HIDE},
	{Box,   {0.05, 0.04, 0.17},    {0, 0.11, 0},   {}, BRASS},
	{Box,   {0.024, 0.26, 0.07},   {0, 0.26, 0},   {}, METAL},
	{Box,   {0.03, 0.2, 0.02},     {0, 0.23, 0},   {}, DEEP},
	{Wedge, {0.07, 0.11, 0.024},   {0, 0.445, 0},  UP, METAL},
};
constexpr Piece KNIFE[] = {
	{Box,   {0.04, 0.2, 0.055},    {0, 0, 0},       {}, WOOD},
	{Box,   {0.044, 0.03, 0.06},   {0, 0.11, 0},    {}, BRASS},
	{Box,   {0.02, 0.22, 0.085},   {0, 0.23, -0.01}, {}, METAL},
	{Wedge, {0.085, 0.13, 0.02},   {0, 0.405, -0.01}, UP, METAL},
};
// The second tube is turned by -22 after the first one's -8, and begins 0.031 thick where the
// first ends with 0.03. It starts a little below that end, so the bend stays closed.
constexpr Piece CLAW[] = {  // fangs, stings, nails and needles: bent, and whole from hilt to tip
	{Box,   {0.05, 0.18, 0.055},   {0, 0, 0},        {},         HIDE},
	{Tube,  {0.05, 0.06, 0.045},   {0, 0.11, 0},     {},         BRASS},
	{Tube,  {0.042, 0.2, 0.03},    {0, 0.22, -0.01}, {-8, 0, 0}, METAL},
	{Tube,  {0.031, 0.2, 0},       {0, 0.4, -0.055}, {-22, 0, 0}, EDGE},
};
// The lower limb repeats the upper one with y and the turn negated, so a change needs both rows.
// The limbs bend toward positive z, the holder's side, to meet the string at 0.15. That string is
// 1.26 long and ends at 0.63 on either side, within the tips, which reach from about 0.595 to
// 0.715.
constexpr Piece BOW[] = {
	{Box,   {0.05, 0.2, 0.055},    {0, 0, 0},         {},          HIDE},
	{Box,   {0.036, 0.3, 0.046},   {0, 0.22, 0.012},  {7, 0, 0},   METAL},
	{Box,   {0.036, 0.3, 0.046},   {0, -0.22, 0.012}, {-7, 0, 0},  METAL},
	{Box,   {0.032, 0.3, 0.036},   {0, 0.48, 0.086},  {25, 0, 0},  METAL},
	{Box,   {0.032, 0.3, 0.036},   {0, -0.48, 0.086}, {-25, 0, 0}, METAL},
	{Box,   {0.036, 0.12, 0.036},  {0, 0.655, 0.14},  {-6, 0, 0},  DEEP},
	{Box,   {0.036, 0.12, 0.036},  {0, -0.655, 0.14}, {6, 0, 0},   DEEP},
	{Box,   {0.01, 1.26, 0.01},    {0, 0, 0.15},      {},          THREAD},
};
// The tubes of the lower limb aren't turned round. Their first and third sizes are swapped
// instead, 0.022 and 0.026 against 0.026 and 0.022, so that both limbs are thickest at the grip.
constexpr Piece TWIG_BOW[] = {  // still in leaf
	{Box,   {0.05, 0.2, 0.055},    {0, 0, 0},         {},          HIDE},
	{Tube,  {0.026, 0.36, 0.022},  {0, 0.22, 0.02},   {10, 0, 0},  METAL},
	{Tube,  {0.022, 0.36, 0.026},  {0, -0.22, 0.02},  {-10, 0, 0}, METAL},
	{Tube,  {0.022, 0.32, 0.01},   {0, 0.5, 0.09},    {17, 0, 0},  METAL},
	{Tube,  {0.01, 0.32, 0.022},   {0, -0.5, 0.09},   {-17, 0, 0}, METAL},
	{Box,   {0.01, 1.24, 0.01},    {0, 0, 0.13},      {},          THREAD},
	{Ball,  {0.03, 0.13, 0.08},    {0, 0.4, -0.02},   {-40, 0, 0}, LEAF},
	{Ball,  {0.03, 0.13, 0.08},    {0, -0.34, -0.04}, {40, 0, 0},  LEAF},
	{Ball,  {0.03, 0.11, 0.07},    {0, 0.64, 0.07},   {-30, 0, 0}, LEAF},
};
// The turns change sign along a limb: -6, then 34, then -24. That gives the double curve, and the
// lower limb has the same numbers with the opposite sign.
constexpr Piece HUNTING_BOW[] = {  // short and strong, with fur at the grip
	{Box,   {0.07, 0.24, 0.08},    {0, 0, 0},         {},          THREAD},
	{Box,   {0.044, 0.28, 0.06},   {0, 0.22, 0.0},    {-6, 0, 0},  METAL},
	{Box,   {0.044, 0.28, 0.06},   {0, -0.22, 0.0},   {6, 0, 0},   METAL},
	{Box,   {0.04, 0.26, 0.05},    {0, 0.42, 0.06},   {34, 0, 0},  METAL},
	{Box,   {0.04, 0.26, 0.05},    {0, -0.42, 0.06},  {-34, 0, 0}, METAL},
	{Box,   {0.04, 0.12, 0.04},    {0, 0.55, 0.1},    {-24, 0, 0}, RED},
	{Box,   {0.04, 0.12, 0.04},    {0, -0.55, 0.1},   {24, 0, 0},  RED},
	{Box,   {0.01, 1.04, 0.01},    {0, 0, 0.11},      {},          THREAD},
};
// The line is 1.42 long and centred at 0.91, so it starts at 0.2, the height of the reel, and ends
// at 1.62, just below the tip at 1.63. The turn of 1.6 degrees brings it from z -0.056 at the reel
// to -0.016 at the tip.
constexpr Piece ROD[] = {
	{Box,   {0.05, 0.24, 0.05},    {0, 0.02, 0},       {},         HIDE},
	{Tube,  {0.02, 1.5, 0.007},    {0, 0.88, 0},       {},         PALE},
	{Tube,  {0.04, 0.05, 0.04},    {0, 0.2, -0.04},    {0, 0, 90}, BRASS},
	{Box,   {0.008, 1.42, 0.008},  {0, 0.91, -0.036},  {1.6, 0, 0}, THREAD},  // from the reel to the tip
};
// A turn of 99 instead of 90 tips both points a little downward, and their centres are 0.015 lower
// than the head to match. The length is the end of the shaft: 0.34 + 0.5 = 0.84.
constexpr Piece PICK[] = {
	{Tube,  {0.026, 1, 0.026},     {0, 0.34, 0},      {},             WOOD},
	{Box,   {0.055, 0.2, 0.055},   {0, 0, 0},         {},             HIDE},
	{Box,   {0.075, 0.1, 0.09},    {0, 0.8, 0},       {},             DEEP},
	{Box,   {0.05, 0.06, 0.36},    {0, 0.8, 0},       {},             METAL},
	{Wedge, {0.06, 0.2, 0.05},     {0, 0.785, -0.275}, {0, -90, 99},  METAL},
	{Wedge, {0.06, 0.2, 0.05},     {0, 0.785, 0.275}, {0, 90, 99},    METAL},
};
constexpr Piece HOE[] = {
	{Tube,  {0.026, 0.62, 0.026},  {0, 0.2, 0},       {},          WOOD},
	{Box,   {0.055, 0.18, 0.055},  {0, 0, 0},         {},          HIDE},
	{Box,   {0.04, 0.04, 0.16},    {0, 0.5, -0.06},   {},          DEEP},
	{Wedge, {0.2, 0.26, 0.03},     {0, 0.4, -0.15},   {168, 0, 0}, METAL},  // draws the soil toward its master
};
// The largest flame has its centre at 0.55. put_into sets the light at the same height, so a
// taller or shorter torch needs a change there as well.
constexpr Piece TORCH[] = {
	{Tube,  {0.026, 0.56, 0.03},   {0, 0.14, 0},         {},           WOOD},
	{Box,   {0.055, 0.14, 0.055},  {0, 0, 0},            {},           HIDE},
	{Tube,  {0.04, 0.1, 0.058},    {0, 0.4, 0},          {},           DEEP},
	{Tube,  {0.062, 0.2, 0},       {0, 0.55, 0},         {},           FLAME},
	{Tube,  {0.04, 0.13, 0},       {0.03, 0.5, 0.012},   {5, 0, -12},  FLAME},
	{Tube,  {0.04, 0.14, 0},       {-0.03, 0.51, -0.01}, {-5, 0, 11},  FLAME},
	{Tube,  {0.042, 0.1, 0},       {0, 0.5, -0.03},      {-9, 0, 0},   HEART},
};

// Shields stand a hand's breadth before the grip. Their boards lean a little away from the legs.
constexpr Piece ROUND[] = {
	{Tube,  {0.28, 0.045, 0.28},   {0, 0.06, -0.135},  {-90, 0, 0}, METAL},  // the rim is what shows of it
	{Tube,  {0.24, 0.06, 0.24},    {0, 0.06, -0.14},   {-90, 0, 0}, WOOD},
	{Ball,  {0.19, 0.19, 0.12},    {0, 0.06, -0.17},   {},          METAL},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},   {},          HIDE},
};
// Four discs are stacked forward along -z, each starting inside the one before it: the plate ends
// at -0.16 and the dome starts at -0.155. The HIDE box fills the space between hand and board, and
// every shield here has one.
constexpr Piece LID[] = {
	{Tube,  {0.27, 0.04, 0.25},    {0, 0.06, -0.14},   {-90, 0, 0}, METAL},
	{Tube,  {0.25, 0.04, 0.12},    {0, 0.06, -0.175},  {-90, 0, 0}, METAL},
	{Tube,  {0.035, 0.05, 0.035},  {0, 0.06, -0.21},   {-90, 0, 0}, DEEP},
	{Tube,  {0.06, 0.03, 0.06},    {0, 0.06, -0.24},   {-90, 0, 0}, WOOD},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},   {},          HIDE},
};
// The veins lie at z -0.15, right on the front of the leaf, so half of their thickness shows.
// There is no tone on this shield.
constexpr Piece LILY[] = {
	{Tube,  {0.29, 0.03, 0.27},    {0, 0.06, -0.135},  {-90, 0, 0}, LEAF},
	{Box,   {0.02, 0.5, 0.02},     {0, 0.06, -0.15},   {0, 0, 36},  THREAD},
	{Box,   {0.02, 0.5, 0.02},     {0, 0.06, -0.15},   {0, 0, -36}, THREAD},
	{Box,   {0.02, 0.5, 0.02},     {0, 0.06, -0.15},   {0, 0, 90},  THREAD},
	{Ball,  {0.09, 0.09, 0.05},    {0, 0.06, -0.155},  {},          THREAD},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},   {},          HIDE},
};
// The slanting rim follows from the lower half: that wedge narrows from 0.2 to 0 over a height of
// 0.42, so its side is slanted by atan(0.2 / 0.42), about 25.5 degrees, and is about 0.47 long.
// Its middle is near x 0.1, y -0.21. Another width or height needs all these numbers again.
constexpr Piece KITE[] = {
	{Box,   {0.4, 0.4, 0.05},      {0, 0.2, -0.135},   {},            WOOD},
	{Wedge, {0.4, 0.42, 0.05},     {0, -0.21, -0.135}, {0, 0, 180},   WOOD},
	{Box,   {0.44, 0.05, 0.07},    {0, 0.41, -0.135},  {},            METAL},
	{Box,   {0.05, 0.4, 0.07},     {0.2, 0.2, -0.135}, {},            METAL, Pair},
	{Box,   {0.05, 0.47, 0.07},    {0.1, -0.205, -0.135}, {0, 0, -25.5}, METAL, Pair},
	{Ball,  {0.13, 0.13, 0.1},     {0, 0.18, -0.165},  {},            METAL},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},   {},            HIDE},
};
// The feathers fan out as they go down: the turn grows from -34 to -62 and -94 while y falls from
// 0.26 to -0.06. The slit of the eye reaches z -0.21 and the glowing ball -0.2, so it stays in
// front.
constexpr Piece WINGED_SHIELD[] = {
	{Ball,  {0.36, 0.56, 0.08},    {0, 0.14, -0.13},      {},          METAL},
	{Wedge, {0.13, 0.34, 0.05},    {0.2, 0.26, -0.13},    {0, 0, -34}, DEEP, Pair},
	{Wedge, {0.13, 0.34, 0.05},    {0.21, 0.1, -0.13},    {0, 0, -62}, METAL, Pair},
	{Wedge, {0.12, 0.28, 0.05},    {0.18, -0.06, -0.13},  {0, 0, -94}, DEEP, Pair},
	{Ball,  {0.13, 0.17, 0.06},    {0, 0.16, -0.17},      {},          HEART},
	{Ball,  {0.035, 0.15, 0.03},   {0, 0.16, -0.195},     {},          HIDE},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},      {},          HIDE},
};
// The scales are tilted by 10 degrees and overlap their neighbours, over a DEEP ground that shows
// between them. The length is the ground's upper end, 0.12 + 0.3 = 0.42; the horn above it isn't
// counted.
constexpr Piece SCALE_SHIELD[] = {
	{Ball,  {0.44, 0.6, 0.07},     {0, 0.12, -0.13},     {},          DEEP},
	{Ball,  {0.17, 0.2, 0.05},     {0.1, 0.27, -0.16},   {-10, 0, -8}, METAL, Pair},
	{Ball,  {0.19, 0.22, 0.05},    {0, 0.15, -0.175},    {-10, 0, 0}, EDGE},
	{Ball,  {0.15, 0.2, 0.05},     {0.13, 0.09, -0.165}, {-10, 0, -8}, METAL, Pair},
	{Ball,  {0.17, 0.2, 0.05},     {0, -0.03, -0.17},    {-10, 0, 0}, METAL},
	{Tube,  {0.03, 0.12, 0},       {0, 0.42, -0.16},     {-20, 0, 0}, THREAD},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},     {},          HIDE},
};
// The bands are 0.07 thick and the board 0.05, both centred at z -0.135, so the metal stands out
// 0.01 in front and behind.
constexpr Piece TOWER[] = {
	{Box,   {0.42, 0.86, 0.05},    {0, 0.12, -0.135},  {}, DEEP},
	{Box,   {0.46, 0.07, 0.07},    {0, 0.53, -0.135},  {}, METAL},
	{Box,   {0.46, 0.07, 0.07},    {0, 0.12, -0.135},  {}, METAL},
	{Box,   {0.46, 0.07, 0.07},    {0, -0.29, -0.135}, {}, METAL},
	{Box,   {0.06, 0.89, 0.07},    {0.2, 0.12, -0.135}, {}, METAL, Pair},
	{Box,   {0.06, 0.16, 0.12},    {0, 0.04, -0.06},   {}, HIDE},
};
// No board lies behind the frame: between the rails, from 0.16 to 0.485 and from -0.245 to -0.08,
// there are openings crossed by the DEEP bars alone. The lock sits at z -0.18, since the middle
// rail's front is at -0.17.
constexpr Piece DOOR[] = {
	{Box,   {0.46, 0.09, 0.07},    {0, 0.53, -0.135},  {}, METAL},
	{Box,   {0.46, 0.24, 0.07},    {0, 0.04, -0.135},  {}, METAL},
	{Box,   {0.46, 0.09, 0.07},    {0, -0.29, -0.135}, {}, METAL},
	{Box,   {0.05, 0.9, 0.07},     {0.205, 0.12, -0.135}, {}, METAL, Pair},
	{Box,   {0.03, 0.8, 0.03},     {0.07, 0.12, -0.135}, {}, DEEP, Pair},
	{Box,   {0.07, 0.09, 0.03},    {0.1, 0.04, -0.18}, {}, BRASS},  // the lock
	{Box,   {0.06, 0.16, 0.12},    {0, 0.04, -0.06},   {}, HIDE},
};
// The square part ends at -0.06, where the wedge, turned by 180 to point down, begins. Both are
// 0.42 wide, so the sides run on without a step.
constexpr Piece HEATER[] = {
	{Box,   {0.42, 0.42, 0.05},    {0, 0.15, -0.135},  {},          WOOD},
	{Wedge, {0.42, 0.2, 0.05},     {0, -0.16, -0.135}, {0, 0, 180}, WOOD},
	{Box,   {0.46, 0.06, 0.07},    {0, 0.37, -0.135},  {},          METAL},
	{Box,   {0.05, 0.44, 0.07},    {0.21, 0.16, -0.135}, {},        METAL, Pair},
	{Box,   {0.07, 0.44, 0.07},    {0, 0.15, -0.135},  {},          METAL},
	{Ball,  {0.15, 0.15, 0.11},    {0, 0.14, -0.17},   {},          METAL},
	{Box,   {0.06, 0.15, 0.12},    {0, 0.04, -0.06},   {},          HIDE},
};

// Which model an item gets: that of the first row with the item's shape and one of its words in the item's id. Rows
// without words are for all other items of the shape.
struct HeldThing {
	std::string_view       shape;
	const char*            words;
	// 0 means that put_into leaves the thing unturned, as it does with all shields.
	double                 lean;    // ° forward from upright in a hanging hand; human_rig reckons with 38
	// Also decides in grip how far the thing leans out, with the border at 1.2. It is written by
	// hand, so it must be changed along with the pieces.
	double                 length;  // m from the grip to the tip
	// The address of this table also tells TRIMS which model was chosen.
	std::span<const Piece> pieces;
};
// The order counts among rows with words: a mace whose id has both "troll" and "club" becomes
// KNOTTED_CLUB, since that row stands before CLUB. The same word can mean different models by
// shape: "clock" gives WOUND_UP_SWORD, CLOCK_HAND or MINUTE_HAND for a sword, a greatsword or a
// spear.
constexpr HeldThing THINGS[] = {
	{"sword", "saber sabre", 38, 0.98, SABRE},
	{"sword", "spring clock", 38, 1.03, WOUND_UP_SWORD},
	{"sword", "", 38, 1.03, SWORD},
	{"greatsword", "plank", 38, 1.22, PLANK},
	{"greatsword", "treant", 38, 1.44, LIVING_SWORD},
	{"greatsword", "colossus clock", 38, 1.4, CLOCK_HAND},
	{"greatsword", "knight black", 38, 1.54, BLACK_BLADE},
	{"greatsword", "shark", 38, 1.46, TOOTHED_BLADE},
	{"greatsword", "", 38, 1.42, GREATSWORD},
	{"axe", "cleaver", 38, 0.8, CLEAVER},
	{"axe", "woodcutter", 38, 0.8, FELLING_AXE},
	{"axe", "wood", 38, 0.68, HATCHET},
	{"axe", "orc guardian abyss", 38, 0.97, DOUBLE_AXE},
	{"axe", "", 38, 0.83, AXE},
	{"mace", "pot pan", 38, 0.5, POT},
	{"mace", "laundry bat", 38, 0.68, BAT},
	{"mace", "troll", 38, 0.86, KNOTTED_CLUB},
	{"mace", "club", 38, 0.72, CLUB},
	{"mace", "warden", 38, 0.71, BATON},
	{"mace", "pearl", 38, 0.76, PEARL_MACE},
	{"mace", "hammer engine golem", 38, 0.76, HAMMER},
	{"mace", "", 38, 0.76, MACE},
	{"spear", "icicle frost", 38, 1.62, ICICLE},
	{"spear", "moth wing", 38, 1.64, WINGED_SPEAR},
	{"spear", "scout", 38, 1.6, PENNON},
	{"spear", "bean", 38, 1.4, BEAN_POLE},
	{"spear", "serpent trident", 38, 1.64, TRIDENT},
	{"spear", "goat horn", 38, 1.6, HORN_SPEAR},
	{"spear", "soul", 38, 1.58, SOUL_HOOK},
	{"spear", "clock", 38, 1.4, MINUTE_HAND},
	{"spear", "", 38, 1.64, SPEAR},
	{"bow", "twig", 20, 0.66, TWIG_BOW},
	{"bow", "hunter", 20, 0.6, HUNTING_BOW},
	{"bow", "", 20, 0.7, BOW},
	{"staff", "stick branch", 30, 1.08, STICK},
	{"staff", "frost ice crystal", 30, 1.5, CRYSTAL_STAFF},
	{"staff", "ember flame fire", 30, 1.49, FIRE_STAFF},
	{"staff", "black charred", 30, 1.34, CHARRED_STAFF},
	{"staff", "shaman", 30, 1.39, SHAMAN_STAFF},
	{"staff", "owl", 30, 1.36, OWL_STAFF},
	{"staff", "lich skull", 30, 1.4, SKULL_STAFF},
	{"staff", "lantern", 30, 1.26, LANTERN_STAFF},
	{"staff", "", 30, 1.4, STAFF},
	{"dagger", "knife letter", 38, 0.47, KNIFE},
	{"dagger", "fang tooth claw scorpion imp harpy pixie", 38, 0.5, CLAW},
	{"dagger", "", 38, 0.5, DAGGER},
	{"rod", "", 44, 1.63, ROD},
	{"pick", "hoe", 38, 0.55, HOE},
	{"pick", "", 38, 0.84, PICK},
	{"torch", "", 30, 0.65, TORCH},
	{"shield", "lid pan", 0, 0.34, LID},
	{"shield", "lily leaf", 0, 0.34, LILY},
	{"shield", "buckler round", 0, 0.34, ROUND},
	{"shield", "wing", 0, 0.4, WINGED_SHIELD},
	{"shield", "scale dragon", 0, 0.42, SCALE_SHIELD},
	{"shield", "kite aegis", 0, 0.43, KITE},
	{"shield", "door", 0, 0.57, DOOR},
	{"shield", "tower bulwark wall gate", 0, 0.57, TOWER},
	{"shield", "guard heater", 0, 0.4, HEATER},
	{"shield", "", 0, 0.4, HEATER},
	{"shield", "", 0, 0.43, KITE},
	{"shield", "", 0, 0.57, TOWER},
	{"shield", "", 0, 0.34, ROUND},
};

// Extra pieces that make two items with the same model look different: an item gets them when its id has one of the words.
constexpr Piece RUST[] = {
	{Ball, {0.036, 0.12, 0.07},  {0, 0.36, 0.04},   {},          RUSTED},
	{Ball, {0.036, 0.1, 0.06},   {0, 0.6, -0.045},  {},          RUSTED},
	{Ball, {0.036, 0.14, 0.07},  {0, 0.82, 0.04},   {},          RUSTED},
	{Box,  {0.056, 0.06, 0.06},  {0, 0.06, 0},      {20, 0, 0},  THREAD},
};
constexpr Piece FROG_TONGUE[] = {  // round the hilt, its end hanging
	{Box,  {0.054, 0.05, 0.066}, {0, 0.08, 0},      {16, 0, 0},  PINK},
	{Box,  {0.054, 0.05, 0.066}, {0, -0.01, 0},     {16, 0, 0},  PINK},
	{Box,  {0.02, 0.2, 0.05},    {0, -0.16, 0.07},  {-24, 0, 0}, PINK},
	{Ball, {0.05, 0.09, 0.09},   {0, -0.26, 0.11},  {},          PINK},
};
constexpr Piece MIRROR_GUARD[] = {
	{Ball,  {0.09, 0.12, 0.12},  {0, 0.17, 0},      {},          JEWEL},
	{Wedge, {0.12, 0.16, 0.04},  {0, 0.2, -0.2},    FORWARD,     BRIGHT},
	{Wedge, {0.12, 0.16, 0.04},  {0, 0.2, 0.2},     BACK,        BRIGHT},
};
// Serves both SWORD and GREATSWORD. It fits because its crystals lie between 0.36 and 0.72, where
// either model has its blade.
constexpr Piece FROST[] = {
	{Crystal, {0.06, 0.24, 0.07}, {0, 0.36, -0.08}, {-40, 0, 0}, EDGE},
	{Crystal, {0.06, 0.24, 0.07}, {0, 0.54, 0.08},  {40, 0, 0},  EDGE},
	{Crystal, {0.06, 0.2, 0.07},  {0, 0.72, -0.07}, {-40, 0, 0}, EDGE},
};
// The core is 0.036 thick, more than the sword's DEEP strip of 0.032, so the glow lies over that
// strip on both faces.
constexpr Piece EMBERS[] = {
	{Tube, {0.04, 0.2, 0},       {0, 0.4, -0.08},   {-34, 0, 0}, FLAME},
	{Tube, {0.04, 0.2, 0},       {0, 0.58, 0.08},   {34, 0, 0},  FLAME},
	{Tube, {0.04, 0.2, 0},       {0, 0.76, -0.07},  {-30, 0, 0}, FLAME},
	{Box,  {0.036, 0.6, 0.026},  {0, 0.5, 0},       {},          HEART},
};
// Nothing is cut out of the blade. The dark box is larger than it, 0.036 by 0.11 against 0.026 by
// 0.1, and covers it from 0.44 to 0.68; the glowing lines close that stretch at both ends.
constexpr Piece BLANK[] = {  // where a blade should be
	{Box,  {0.036, 0.24, 0.11},  {0, 0.56, 0},      {},          NIGHT},
	{Box,  {0.04, 0.022, 0.13},  {0, 0.69, 0},      {},          glow({0.72, 0.4, 1}, 1.6)},
	{Box,  {0.04, 0.022, 0.13},  {0, 0.43, 0},      {},          glow({0.72, 0.4, 1}, 1.6)},
};
// The points start 0.07 from the middle, while half of the blade is 0.08 wide, so they are rooted
// 0.01 deep in it.
constexpr Piece PICK_HEAD[] = {
	{Wedge, {0.12, 0.26, 0.05},  {0, 1.08, -0.2},   FORWARD,     DEEP},
	{Wedge, {0.12, 0.26, 0.05},  {0, 1.08, 0.2},    BACK,        DEEP},
};
constexpr Piece LOOT[] = {
	{Wedge, {0.22, 0.36, 0.016}, {0, 0.04, 0.24},   BACK,        RED},
	{Tube,  {0.05, 0.05, 0.05},  {0, 0.17, 0.2},    {0, 0, 90},  BRASS},
};
// The spines start at z 0.07, just inside the back of the blade at 0.08, and follow each other at
// steps of 0.28.
constexpr Piece SPINES[] = {
	{Wedge, {0.16, 0.14, 0.03},  {0, 0.46, 0.14},   BACK,        EDGE},
	{Wedge, {0.16, 0.14, 0.03},  {0, 0.74, 0.14},   BACK,        EDGE},
	{Wedge, {0.16, 0.14, 0.03},  {0, 1.02, 0.14},   BACK,        EDGE},
	{Ball,  {0.09, 0.1, 0.16},   {0, 0.17, 0},      {},          HEART},
};
// One tooth stands above the axe blade, which ends at 0.83, and one hangs below it: its turn of
// 200 degrees points it down. The third sticks out behind the head.
constexpr Piece TEETH[] = {  // of whoever it was
	{Tube, {0.03, 0.16, 0},      {0, 0.84, -0.12},  {-20, 0, 0}, THREAD},
	{Tube, {0.03, 0.16, 0},      {0, 0.47, -0.12},  {200, 0, 0}, THREAD},
	{Tube, {0.03, 0.16, 0},      {0, 0.68, 0.16},   {70, 0, 0},  THREAD},
	{Box,  {0.07, 0.05, 0.07},   {0, 0.44, 0},      {},          RED},
};
constexpr Piece ICE_BACK[] = {
	{Crystal, {0.08, 0.3, 0.08}, {0, 0.74, 0.12},   {50, 0, 0},  EDGE},
	{Crystal, {0.06, 0.2, 0.06}, {0, 0.62, 0.12},   {80, 0, 0},  EDGE},
};
// Both cracks are 0.056 thick and the axe blade is 0.05, so they show on either face.
constexpr Piece CRACKS[] = {
	{Box,  {0.056, 0.03, 0.2},   {0, 0.7, -0.14},   {14, 0, 0},  HEART},
	{Box,  {0.056, 0.03, 0.18},  {0, 0.61, -0.15},  {-18, 0, 0}, HEART},
	{Ball, {0.05, 0.12, 0.06},   {0, 0.44, -0.24},  {},          FLAME},
};
// The reeds begin at about 0.68, within the tips of the bow, and go on to 0.88. The length of the
// item stays 0.7, because trims don't count toward it.
constexpr Piece CATTAILS[] = {
	{Tube, {0.035, 0.2, 0.035},  {0, 0.78, 0.14},   {-6, 0, 0},  REED},
	{Tube, {0.035, 0.2, 0.035},  {0, -0.78, 0.14},  {6, 0, 0},   REED},
	{Box,  {0.05, 0.04, 0.06},   {0, 0.33, 0.03},   {7, 0, 0},   THREAD},
	{Box,  {0.05, 0.04, 0.06},   {0, -0.33, 0.03},  {-7, 0, 0},  THREAD},
};
// The threads run from z 0.02 to 0.16 and so reach from the limb past the string at 0.15. The
// spider sits on that string.
constexpr Piece COBWEB[] = {
	{Box,  {0.01, 0.012, 0.14},  {0, 0.3, 0.09},    {},          THREAD},
	{Box,  {0.01, 0.012, 0.14},  {0, 0.12, 0.08},   {},          THREAD},
	{Box,  {0.01, 0.012, 0.14},  {0, -0.3, 0.09},   {},          THREAD},
	{Box,  {0.01, 0.4, 0.012},   {0, 0.2, 0.09},    {14, 0, 0},  THREAD},
	{Ball, {0.08, 0.13, 0.13},   {0, -0.14, 0.13},  {},          RED},
	{Ball, {0.07, 0.07, 0.07},   {0, -0.05, 0.13},  {},          NIGHT},
};
// Seven links hang on the string at z 0.15, with steps of 0.16 and a width of 0.1. The thread of
// BOW stays and runs through them, so the gaps of 0.06 aren't empty.
constexpr Piece CHAIN[] = {
	{Hoop, {0.1, 0.03, 0.1}, {0, 0.48, 0.15},  {0, 0, 90}, BRIGHT}, {Hoop, {0.1, 0.03, 0.1}, {0, 0.32, 0.15},  {0, 0, 90}, BRIGHT},
	{Hoop, {0.1, 0.03, 0.1}, {0, 0.16, 0.15},  {0, 0, 90}, BRIGHT}, {Hoop, {0.1, 0.03, 0.1}, {0, 0, 0.15},     {0, 0, 90}, BRIGHT},
	{Hoop, {0.1, 0.03, 0.1}, {0, -0.16, 0.15}, {0, 0, 90}, BRIGHT}, {Hoop, {0.1, 0.03, 0.1}, {0, -0.32, 0.15}, {0, 0, 90}, BRIGHT},
	{Hoop, {0.1, 0.03, 0.1}, {0, -0.48, 0.15}, {0, 0, 90}, BRIGHT},
};
constexpr Piece PIXIE_WINGS[] = {
	{Ball,    {0.02, 0.3, 0.14}, {0, 0.12, -0.14},  {-46, 0, 0}, PEARLY},
	{Ball,    {0.02, 0.24, 0.12}, {0, -0.1, -0.12}, {46, 0, 0},  PEARLY},
};
constexpr Piece FINS[] = {
	{Wedge, {0.26, 0.14, 0.02},  {0, 0.34, -0.05},  FORWARD,     EDGE},
	{Wedge, {0.26, 0.14, 0.02},  {0, -0.34, -0.05}, FORWARD,     EDGE},
	{Ball,  {0.11, 0.11, 0.11},  {0, 0, -0.05},     {},          PEARLY},
};
constexpr Piece FIRE_FEATHERS[] = {
	{Ball, {0.03, 0.3, 0.1},     {0, 0.72, 0.06},   {-34, 0, 0}, FLAME},
	{Ball, {0.03, 0.22, 0.08},   {0, 0.56, 0.02},   {-50, 0, 0}, HEART},
	{Ball, {0.03, 0.3, 0.1},     {0, -0.72, 0.06},  {34, 0, 0},  FLAME},
	{Ball, {0.03, 0.22, 0.08},   {0, -0.56, 0.02},  {50, 0, 0},  HEART},
};
// Three crystals through one point, turned by 0, 60 and 120 degrees, make six rays, because each
// sticks out on both sides.
constexpr Piece STARS[] = {
	{Crystal, {0.07, 0.3, 0.08}, {0, 0, -0.06},     {},          HEART}, {Crystal, {0.07, 0.3, 0.08}, {0, 0, -0.06},     {60, 0, 0}, HEART}, {Crystal, {0.07, 0.3, 0.08}, {0, 0, -0.06},     {120, 0, 0}, HEART},
	{Ball,    {0.06, 0.08, 0.08}, {0, 0.72, 0.14},  {},          HEART}, {Ball,    {0.06, 0.08, 0.08}, {0, -0.72, 0.14}, {},         HEART},
};
// The rays are 0.25 long from the middle of the staff's orb, whose radius is 0.105, so more than
// half of each shows outside it.
constexpr Piece BURSTING_STAR[] = {
	{Crystal, {0.08, 0.5, 0.09}, {0, 1.29, 0},      {},          HEART}, {Crystal, {0.08, 0.5, 0.09}, {0, 1.29, 0},      {60, 0, 0}, HEART}, {Crystal, {0.08, 0.5, 0.09}, {0, 1.29, 0},      {120, 0, 0}, HEART},
};
constexpr Piece FOAM[] = {
	{Ball, {0.14, 0.14, 0.14},   {0, 0.68, 0.05},   {},          PEARLY},
	{Ball, {0.11, 0.11, 0.11},   {0.02, 0.64, -0.07}, {},        PEARLY},
	{Ball, {0.09, 0.09, 0.09},   {0.02, 0.55, 0.08}, {},         PEARLY},
};

struct Trim {
	// Compared by address with the chosen table, not by its contents. It must therefore name the
	// very array that THINGS uses.
	std::span<const Piece> of;
	const char*            words;
	std::span<const Piece> pieces;
};
// held_model goes through all rows and doesn't stop at the first hit: a sword with both "rusty"
// and "frost" in its id gets both sets. Words here work only for the named model; "frost" on a
// staff leads to CRYSTAL_STAFF through THINGS instead.
constexpr Trim TRIMS[] = {
	{SWORD, "rusty", RUST}, {SWORD, "copper", FROG_TONGUE}, {SWORD, "silver", MIRROR_GUARD}, {SWORD, "frost ice", FROST}, {SWORD, "flame ember", EMBERS}, {SWORD, "void", BLANK},
	{GREATSWORD, "miner", PICK_HEAD}, {GREATSWORD, "raider", LOOT}, {GREATSWORD, "wyrm dragon", SPINES}, {GREATSWORD, "glacier ice frost", FROST},
	{AXE, "goblin", TEETH}, {AXE, "glacier ice frost", ICE_BACK}, {AXE, "magma lava flame", CRACKS},
	{BOW, "reed", CATTAILS}, {BOW, "spider", COBWEB}, {BOW, "chain", CHAIN}, {BOW, "pixie fairy", PIXIE_WINGS}, {BOW, "siren", FINS}, {BOW, "phoenix", FIRE_FEATHERS}, {BOW, "star", STARS},
	{STAFF, "star", BURSTING_STAR}, {BAT, "laundry", FOAM},
};

struct ToneLook {
	std::string_view tone;
	Colour           colour;
	// These replace the values in the inks METAL, DEEP and EDGE, which therefore differ from one
	// another in colour alone.
	double           roughness, metallic;
	// An alpha of 0 means no shimmer; held_model tests just that, so a tone that leaves the colour
	// out stays dark.
	Colour           shimmer{0, 0, 0, 0};  // faint: one sees it by night
};
// The first row must stay first, since held_model takes TONES[0] for an unknown or empty tone. The
// others are found by name and may stand in any order.
constexpr ToneLook TONES[] = {
	{"steel",   {0.66, 0.69, 0.74}, 0.5,  0.7},  // also for items without a tone of their own
	{"iron",    {0.42, 0.43, 0.47}, 0.5,  0.7},
	{"silver",  {0.86, 0.89, 0.95}, 0.45, 0.7},
	{"gold",    {0.93, 0.72, 0.24}, 0.45, 0.7},
	{"bronze",  {0.7, 0.46, 0.24},  0.42, 0.7},
	{"crystal", {0.46, 0.78, 0.94}, 0.2,  0.35,  {0.4, 0.72, 0.86}},
	{"dark",    {0.25, 0.19, 0.33}, 0.4,  0.6,   {0.35, 0.1, 0.45}},
	{"bone",    {0.88, 0.84, 0.7},  0.8,  0},
	{"wood",    {0.56, 0.39, 0.22}, 0.85, 0},
	{"fire",    {0.9, 0.36, 0.14},  0.4,  0.4,   {0.95, 0.45, 0.15}},
	{"ice",     {0.66, 0.88, 0.98}, 0.2,  0.35,  {0.55, 0.8, 0.95}},
	{"poison",  {0.42, 0.7, 0.3},   0.4,  0.4,   {0.35, 0.75, 0.3}},
	{"blood",   {0.66, 0.12, 0.16}, 0.4,  0.5,   {0.7, 0.1, 0.12}},
};

constexpr double SHIMMER = 0.32;
constexpr Colour TORCHLIGHT{1, 0.78, 0.48};

// Gives a pointer into THINGS, which lasts as long as the program, or null when no row has the
// shape; both callers check for that.
const HeldThing* thing_of(const GearKey& key) {
	return row_for(THINGS, key.id, [&](const HeldThing& thing) { return thing.shape == key.shape; });
}

// How a weapon lies in the hand: it leans forward with its tip outward, so that it doesn't hit the face when the arm goes
// up. Short ones lean out farther and turn half of their edge outward: else the shoulder would hide them from the player's
// camera behind it.
Vec3 grip(const HeldThing& thing, int side) {
	// A sword of 1.03 leans out by 16 degrees, a spear of 1.64 by 7.
	const double     out = thing.length < 1.2 ? 16 : 7;
	// The right matrix works first: the thing turns by 40 degrees about its own length and is then
	// leaned forward and outward. In the other order the 40 degrees would swing the lean itself
	// aside. `side` is 1 for the right hand and -1 for the left and mirrors everything but the
	// forward lean.
	const glm::dmat3 m   = turn_matrix({radians(-thing.lean), 0, radians(-out * side)}) * turn_matrix({0, radians(-40.0 * side), 0});
	// Reads the three angles back out of the matrix, for a turn about z, then x, then y. glm
	// counts columns first, so m[2][1] is the third column's y. With a lean of 38 alone it is sin
	// 38°, about 0.616, and the first angle comes out as -38°. The clamp keeps a rounding error
	// just past 1 from making asin return NaN.
	return {std::asin(clamp(-m[2][1], -1, 1)), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
}

void put_into(Models& models, Node* hand, bool right, std::string_view key) {
	if (!hand) return;
	Node* held = hand->child("Held");
	// The same key keeps the node that is there, so repeated calls cost little. An empty hand
	// counts as an empty key, and asking for nothing there ends here too.
	if ((held ? held->text("key") : "") == key) return;
	// The old node goes before the new one comes, so that child("Held") never has two to choose
	// from. With an empty key the hand simply stays empty.
	if (held) held->remove_now();
	if (key.empty()) return;

	std::unique_ptr<Node> made = held_model(models, key);
	const GearKey         parts = HeldItems::split_key(key);
	// The comparison above reads this on the next call; without it the thing would be rebuilt each
	// time. It is set even if no model was found, so an unknown key isn't tried again and again.
	made->meta("key")   = std::string(key);
	made->meta("shape") = parts.shape;
	const HeldThing* thing = thing_of(parts);
	// Turns the whole node, so that the pieces, the trims and the torch's light keep their places
	// relative to each other.
	if (thing && thing->lean > 0) made->turn(grip(*thing, right ? 1 : -1));
	if (parts.shape == "torch") {
		auto& light = made->make<LightNode>("Torchlight", LightNode::Point, TORCHLIGHT, 1.1, 7);
		// The light is a child of the torch and stands in the middle of its largest flame, so it
		// follows every movement of the hand and goes when the torch is removed.
		light.at({0, 0.55, 0});
		light.burns_alone = true;
	}
	hand->add(std::move(made));
}

// The hand is sought below its arm. A figure whose arm has no hand holds things at the arm itself,
// and one without that arm gives null, which put_into and held_node accept.
Node* hand_of(const Node& human, bool right) {
	Node* arm  = human.find(right ? "ArmR" : "ArmL");
	Node* hand = arm ? arm->find(right ? "HandR" : "HandL") : nullptr;
	return hand ? hand : arm;
}

}  // namespace

std::unique_ptr<Node> held_model(Models& models, std::string_view key) {
	auto             held  = std::make_unique<Node>("Held");
	const GearKey    parts = HeldItems::split_key(key);
	const HeldThing* thing = thing_of(parts);
	// An unknown shape gives an empty node instead of null, so callers can use the result without
	// a check. It has no length.
	if (!thing) return held;

	auto         look   = std::find_if(std::begin(TONES), std::end(TONES), [&](const ToneLook& row) { return row.tone == parts.tone; });
	const auto&  tone   = look == std::end(TONES) ? TONES[0] : *look;
	const Colour colour = ItemTint::blend(tone.colour, parts.id, 0.65, true);
	// `plain` only makes materials and is never dressed, so each of the three surfaces is made
	// without regard to those already set in `on`, which does the building.
	Bricks       on(models, *held), plain(models, *held);
	on.small = plain.small = true;
	for (const Ink& ink : {METAL, DEEP, EDGE}) {
		Ink worn = ink;
		// The change is made on a copy, because the ink from the tables is still needed as it was
		// for dress below.
		worn.roughness = tone.roughness, worn.metallic = tone.metallic;
		MaterialRef surface = plain.material(worn, colour);
		if (tone.shimmer.a > 0) {
			// Other things may hold the material that `plain` gave out. The copy keeps this item's
			// glow away from them.
			surface = std::make_shared<Material>(*surface);
			surface->emission        = ItemTint::blend(ink.colour_for(tone.shimmer), parts.id, 0.65, true);
			surface->emission_energy = SHIMMER;
		}
		// Filed under the unchanged ink, since that is what the pieces in the tables name; under
		// `worn` they would not find it. This has to happen before the first add.
		on.dress(ink, std::move(surface));
	}
	on.add(thing->pieces, colour);
	// Trims are added with the same `on`, so their METAL, DEEP and EDGE parts match the model's
	// own surfaces.
	for (const Trim& trim : TRIMS)
		if (trim.of.data() == thing->pieces.data() && id_names(parts.id, trim.words)) on.add(trim.pieces, colour);
	held->meta("length") = thing->length;
	return held;
}

// The right hand takes any known shape, the left only those that can_offhand allows. A key that is
// refused becomes an empty one and so clears the hand instead of leaving the old thing in it. Both
// hands are set on every call; to change one, pass the other's present key again.
void attach_held(Models& models, Node& human, std::string_view right, std::string_view left) {
	const std::string shape = HeldItems::split_key(right).shape, other = HeldItems::split_key(left).shape;
	put_into(models, hand_of(human, true), true, HeldItems::is_shape(shape) && shape != "none" ? right : "");
	put_into(models, hand_of(human, false), false, HeldItems::can_offhand(other) && other != "none" ? left : "");
}

// Null if the figure has no such arm or holds nothing there. Ask again after attach_held, which
// puts a new node in place of the old one when the key changes.
Node* held_node(const Node& human, bool right) {
	Node* hand = hand_of(human, right);
	return hand ? hand->child("Held") : nullptr;
}

// Meant for a node from held_model, which stores the number from THINGS when it finds a model.
double held_length(const Node& held) { return held.number("length"); }
