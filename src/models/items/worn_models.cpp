/*
 * Dresses a human model in its armour. For each gear slot the wanted key is compared with the one
 * noted on the human, and only a changed slot is taken off and built anew. Tables of pieces,
 * written in units of the body or head, are hung on the pivots of trunk, head, arms and legs, so
 * they move with them. The inks in the tables are placeholders, which get real surfaces and
 * colours from the gear's tone and id when a table is hung. Finally, hair and skirt are hidden or
 * shown to suit the garment.
 */
#include "models/items/worn_models.h"

#include "core/text.h"
#include "models/bricks/pieces.h"
#include "models/items/item_tint.h"
#include "rules/gear/worn_gear.h"

#include <algorithm>

namespace {

// The colours of armour: its cloth or metal, the parts that stand out from it, and the glowing parts of the best pieces.
constexpr Ink TONE = tinted(0), DEEP = tinted(-0.3), EDGE = tinted(0.25);
// The small second numbers are all that tells these three from each other and from TONE, so that
// each can be given a surface of its own. They don't reach the final material, whose roughness and
// metallic are set anew.
constexpr Ink TRIM = tinted(0, 0.01), PLUME = tinted(0, 0.02), STRAP = tinted(0, 0.03), SPARK = tinted_glow(0.15, 1.6);

// A piece may ask for one of these.
enum Look : int { Layered = 1, Caped, Spiked };  // from tier 1 (not in light graphics), 2 and 3 on

// All in units of the body, which is 5.2 of them tall: the trunk is 2 wide and 1 deep, its pivot in the middle; arms and
// legs hang 2 down from theirs. Of arms and legs the right ones are written; +x is outward. Trunks of women are narrower,
// and so is what they wear there.
constexpr Piece PLATE[] = {
	{Box, {2.18, 1.12, 1.2},  {0, 0.43, 0},      {},          TONE},
	{Box, {1.5, 0.6, 0.1},    {0, 0.52, -0.63},  {},          EDGE},   // breast
	{Box, {1.98, 0.66, 1.04}, {0, -0.38, 0},     {},          DEEP},
	{Box, {2.06, 0.2, 1.14},  {0, -0.8, 0},      {},          STRAP},
	{Box, {0.34, 0.26, 0.1},  {0, -0.8, -0.59},  {},          TRIM},
	{Box, {1.6, 0.16, 1.3},   {0, 0.96, 0},      {},          TRIM},
	{Box, {0.16, 0.9, 0.08},  {0, 0.42, -0.68},  {},          TRIM,  Once, "", -Spiked},
	{Box, {1.9, 1.5, 0.07},   {0, 0.16, 0.66},   {-4, 0, 0},  PLUME, Once, "", Caped},
	{Box, {2, 0.85, 0.07},    {0, -0.96, 0.82},  {-13, 0, 0}, PLUME, Once, "", Caped},
	{Box, {0.3, 0.3, 0.1},    {0, 0.52, -0.7},   {0, 0, 45},  SPARK, Once, "", Spiked},
	{Box, {0.1, 0.5, 0.06},   {0.5, 0.4, -0.68}, {0, 0, 24},  SPARK, Pair, "", Spiked},
};
// The pieces slope down toward +x, the outer side. For the left arm, hang() mirrors places and
// turns.
constexpr Piece PLATE_ARM[] = {
	{Box,  {0.94, 0.94, 0.9},  {-0.02, -0.45, 0}, {},          DEEP},
	{Box,  {1.1, 0.36, 1.08},  {0.04, -0.06, 0},  {0, 0, -8},  TONE},
	{Box,  {1.14, 0.07, 1.12}, {0.05, -0.24, 0},  {0, 0, -8},  TRIM},
	{Box,  {1.02, 0.24, 1},    {0.04, -0.42, 0},  {0, 0, -6},  TONE, Once, "", Layered},
	{Tube, {0.12, 0.5, 0},     {0.3, 0.32, 0},    {0, 0, -28}, TRIM, Once, "", Spiked},
	{Tube, {0.1, 0.36, 0},     {0.52, 0.16, 0},   {0, 0, -58}, TRIM, Once, "", Spiked},
	{Box,  {0.5, 0.07, 1.13},  {0.12, 0.02, 0},   {0, 0, -8},  SPARK, Once, "", Spiked},
};
// Reaches from 0.03 above the pivot to about 0.4 below it, a fifth of the leg, so boots have room
// below.
constexpr Piece PLATE_LEG[] = {
	{Box, {0.98, 0.42, 0.98}, {0.02, -0.18, 0},     {},         TONE},
	{Box, {1, 0.06, 1},       {0.02, -0.4, 0},      {},         TRIM},
	{Box, {0.7, 0.34, 0.08},  {0.03, -0.5, -0.48},  {},         DEEP, Once, "", Layered},
};

// The rows of links are 0.02 wider and deeper than the shirt, so they stand out by 0.01 on each
// side. At equal size both faces would lie in one plane and flicker.
constexpr Piece MAIL[] = {
	{Box, {2.12, 1.14, 1.12}, {0, 0.42, 0},      {}, TONE},
	{Box, {1.94, 0.68, 1.02}, {0, -0.4, 0},      {}, TONE},
	{Box, {2.02, 0.2, 1.1},   {0, -0.78, 0},     {}, STRAP},
	{Box, {0.32, 0.24, 0.08}, {0, -0.78, -0.57}, {}, TRIM},
	{Box, {1.4, 0.12, 1.18},  {0, 0.96, 0},      {}, DEEP},
	{Box, {2.14, 0.05, 1.14}, {0, 0.6, 0},       {}, DEEP},  // rows of links
	{Box, {2.14, 0.05, 1.14}, {0, 0.3, 0},       {}, DEEP},
	{Box, {2.14, 0.05, 1.14}, {0, 0, 0},         {}, DEEP},
};
// Half a sleeve: 1 high with its middle at -0.46, it ends at -0.96 of the arm's 2.
constexpr Piece MAIL_ARM[] = {
	{Box, {0.92, 1, 0.9},     {-0.04, -0.46, 0}, {}, TONE},
	{Box, {0.94, 0.05, 0.92}, {-0.04, -0.3, 0},  {}, DEEP},
	{Box, {0.94, 0.05, 0.92}, {-0.04, -0.6, 0},  {}, DEEP},
};
// The band stands out by 0.01 here, too.
constexpr Piece MAIL_LEG[] = {
	{Box, {0.96, 0.5, 0.96},  {0.01, -0.22, 0}, {}, TONE},
	{Box, {0.98, 0.05, 0.98}, {0.01, -0.2, 0},  {}, DEEP},
};

// Things in front are stacked by their z: the leather ends at -0.56, the laced strip at -0.6, the
// laces at -0.63. The laces lean by turns 12° to either side, which makes a zigzag.
constexpr Piece JERKIN[] = {
	{Box, {2.12, 1.14, 1.12}, {0, 0.42, 0},         {},          TONE},
	{Box, {1.94, 0.62, 1.02}, {0, -0.4, 0},         {},          TONE},
	{Box, {0.3, 1.1, 0.06},   {0, 0.42, -0.57},     {},          DEEP},    // laced in front
	{Box, {0.36, 0.05, 0.04}, {0, 0.7, -0.61},      {0, 0, 12},  TRIM},
	{Box, {0.36, 0.05, 0.04}, {0, 0.42, -0.61},     {0, 0, -12}, TRIM},
	{Box, {0.36, 0.05, 0.04}, {0, 0.14, -0.61},     {0, 0, 12},  TRIM},
	{Box, {2.02, 0.2, 1.1},   {0, -0.76, 0},        {},          STRAP},
	{Box, {0.3, 0.24, 0.08},  {0, -0.76, -0.57},    {},          TRIM},
	{Box, {1.5, 0.2, 1.24},   {0, 0.93, 0.02},      {},          EDGE},    // collar
	{Box, {0.6, 0.34, 0.06},  {0.66, 0.5, -0.57},   {},          EDGE, Pair, "", Layered},  // scales on the breast
};
// A short sleeve that ends at -0.42, just where the band sits and covers the edge.
constexpr Piece JERKIN_ARM[] = {
	{Box, {0.92, 0.46, 0.9}, {-0.04, -0.19, 0}, {}, TONE},
	{Box, {0.96, 0.1, 0.94}, {-0.04, -0.42, 0}, {}, EDGE},
	{Box, {1.02, 0.2, 1},    {0.02, -0.04, 0},  {0, 0, -10}, DEEP, Once, "", Layered},
};

// The upper box reaches down to -0.15 and the lower one up to -0.1, so no gap shows between them.
// The buttons are 0.34 apart.
constexpr Piece COAT[] = {
	{Box, {2.14, 1.14, 1.14}, {0, 0.42, 0},         {},         TONE},
	{Box, {2.02, 0.92, 1.08}, {0, -0.56, 0},        {},         TONE},
	{Box, {0.34, 1.9, 0.06},  {0, 0.02, -0.57},     {},         DEEP},
	{Box, {0.2, 0.8, 0.07},   {0.26, 0.56, -0.58},  {0, 0, 14}, EDGE, Pair},  // lapels
	{Box, {0.1, 0.1, 0.05},   {0, 0.1, -0.62},      {},         TRIM},
	{Box, {0.1, 0.1, 0.05},   {0, -0.24, -0.62},    {},         TRIM},
	{Box, {0.1, 0.1, 0.05},   {0, -0.58, -0.62},    {},         TRIM},
	{Box, {1.66, 0.3, 1.36},  {0, 0.94, 0.05},      {},         EDGE},        // collar
};
// The cuff ends at -1.41 and a glove begins at -1.42, so the two don't run into each other.
constexpr Piece COAT_ARM[] = {
	{Box, {0.92, 1.4, 0.9},   {-0.04, -0.66, 0}, {}, TONE},
	{Box, {0.98, 0.22, 0.96}, {-0.04, -1.3, 0},  {}, EDGE},
};
// The hem ends at -1.18, while boots reach up to -0.95: worn together, they overlap and leave no
// bare leg.
constexpr Piece COAT_LEG[] = {
	{Box, {1, 1.2, 1},      {0.01, -0.56, 0}, {}, TONE},
	{Box, {1.02, 0.16, 1.04}, {0.01, -1.1, 0},  {}, EDGE},
};

constexpr Piece ROBE[] = {
	{Box, {2.12, 1.14, 1.12}, {0, 0.42, 0},         {},          TONE},
	{Box, {2, 0.92, 1.06},    {0, -0.56, 0},        {},          TONE},
	{Box, {0.18, 1.25, 0.05}, {0.24, 0.4, -0.57},   {0, 0, 22},  TRIM, Pair},  // crossed over the breast
	{Box, {2.08, 0.26, 1.14}, {0, -0.34, 0},        {},          STRAP},
	{Box, {0.3, 0.5, 0.06},   {0.2, -0.6, -0.58},   {0, 0, 6},   STRAP},       // the sash's ends
	{Box, {0.46, 0.4, 0.05},  {-0.6, 0.12, -0.57},  {0, 0, 8},   EDGE, Once, "", -Layered},  // a patch
	{Box, {1.9, 0.16, 1.28},  {0, 0.92, 0},         {},          TRIM, Once, "", Layered},
	{Box, {0.26, 0.26, 0.1},  {0, 0.76, -0.6},      {0, 0, 45},  SPARK, Once, "", Spiked},
};
// The lower box is deeper than the upper, 0.98 against 0.9, and overlaps it from -0.75 to -0.84.
constexpr Piece ROBE_ARM[] = {
	{Box, {0.92, 0.88, 0.9},  {-0.05, -0.4, 0},   {}, TONE},
	{Box, {0.96, 0.66, 0.98}, {-0.02, -1.08, 0},  {}, TONE},  // wide toward the hand
	{Box, {1, 0.12, 1.02},    {-0.02, -1.38, 0},  {}, TRIM},
};
// The cloth's front is at -0.5. The patch, 0.04 thick around -0.505, stands out by 0.025.
constexpr Piece ROBE_LEG[] = {
	{Box, {1, 1.56, 1},       {0.01, -0.74, 0},       {}, TONE},
	{Box, {1.02, 0.12, 1.03}, {0.01, -1.46, 0},       {}, TRIM},
	{Box, {0.4, 0.36, 0.04},  {0.18, -0.9, -0.505},   {0, 0, -10}, EDGE, Once, "", -Layered},
};

// Hangs on the arm's pivot like a sleeve, so the hand is found near the end of the arm's 2. The
// lowest box ends at -2.01 and just covers it.
constexpr Piece GAUNTLET[] = {
	{Box,  {0.76, 0.46, 0.74},  {0, -1.78, 0},         {}, TONE},
	{Box,  {0.84, 0.34, 0.84},  {0, -1.4, 0},          {}, DEEP},
	{Box,  {0.9, 0.09, 0.9},    {0, -1.24, 0},         {}, TRIM},
	{Box,  {0.08, 0.3, 0.5},    {0.4, -1.76, 0},       {}, EDGE},   // knuckles
	{Box,  {0.24, 0.28, 0.18},  {-0.2, -1.7, -0.42},   {0, 0, 24}, EDGE},   // thumb
	{Tube, {0.08, 0.3, 0},      {0.52, -1.34, 0},      {0, 0, -70}, TRIM, Once, "", Spiked},
};
// The lines between the fingers lie around -0.352 on a hand whose front is at -0.35, so they stand
// out by 0.012.
constexpr Piece GLOVE[] = {
	{Box, {0.72, 0.44, 0.7},  {0, -1.78, 0}, {}, TONE},
	{Box, {0.78, 0.16, 0.76}, {0, -1.5, 0},  {}, EDGE},
	{Box, {0.74, 0.06, 0.72}, {0, -1.62, 0}, {}, STRAP},
	{Box, {0.26, 0.3, 0.2},   {-0.26, -1.7, -0.4}, {0, 0, 28}, EDGE},   // thumb
	{Box, {0.035, 0.24, 0.02}, {0.1, -1.9, -0.352}, {}, DEEP},          // between the fingers
	{Box, {0.035, 0.24, 0.02}, {-0.08, -1.9, -0.352}, {}, DEEP},
};
// The foot reaches from 0.51 behind to 0.69 in front, since people look to -z. The sole ends at
// -2, where the leg does, so a thicker one would sink into the ground.
constexpr Piece BOOTS[] = {
	{Box,  {1, 0.3, 1.2},       {0.01, -1.81, -0.09},  {}, TONE},
	{Box,  {1.02, 0.08, 1.24},  {0.01, -1.96, -0.09},  {}, STRAP},
	{Box,  {0.98, 0.72, 0.96},  {0.01, -1.34, 0},      {}, TONE},
	{Box,  {1.02, 0.14, 1},     {0.01, -1.02, 0},      {}, TRIM},
	{Box,  {1, 0.08, 0.98},     {0.01, -1.58, 0},      {}, STRAP},
	{Box,  {0.6, 0.46, 0.1},    {0.01, -1, -0.5},      {}, EDGE, Once, "", Layered},
	{Tube, {0.1, 0.3, 0},       {0.01, -0.92, -0.62},  {-80, 0, 0}, TRIM, Once, "", Spiked},
};
// The same foot as that of the boots, but it ends at -1.52, below the hems of coat and robe or
// just at them.
constexpr Piece SHOES[] = {
	{Box, {1, 0.3, 1.2},       {0.01, -1.81, -0.09}, {}, TONE},
	{Box, {1.02, 0.07, 1.22},  {0.01, -1.96, -0.09}, {}, STRAP},
	{Box, {1.02, 0.18, 1},     {0.01, -1.61, 0},     {}, EDGE},
	{Box, {0.6, 0.06, 0.4},    {0.01, -1.65, -0.46}, {}, STRAP},
};

// In units of the head: 1.25 wide and deep, 1.2 high, its pivot in the middle. Hair is 1.35 wide and 0.07 higher.
constexpr Piece HELM[] = {
	{Box,  {1.44, 0.5, 1.44},  {0, 0.53, 0},          {},           TONE},
	{Box,  {0.1, 1, 0.86},     {0.69, -0.1, 0.26},    {},           DEEP, Pair},
	{Box,  {1.44, 1, 0.12},    {0, -0.1, 0.7},        {},           TONE},
	{Box,  {1.48, 0.12, 1.48}, {0, 0.34, 0},          {},           TRIM},
	{Box,  {0.12, 0.42, 0.08}, {0, 0.14, -0.73},      {},           DEEP},   // before the nose
	{Box,  {0.16, 0.2, 1.3},   {0, 0.84, 0},          {},           EDGE},
	{Box,  {0.2, 0.44, 1.1},   {0, 1.02, 0.1},        {},           PLUME, Once, "", Caped},
	{Box,  {0.18, 0.9, 0.22},  {0, 0.7, 0.84},        {-10, 0, 0},  PLUME, Once, "", Caped},
	{Tube, {0.13, 0.34, 0.1},  {0.84, 0.5, 0},        {0, 0, -76},  TRIM, Pair, "", Spiked},
	{Tube, {0.1, 0.5, 0},      {1.04, 0.72, 0},       {0, 0, -8},   TRIM, Pair, "", Spiked},
	{Box,  {0.16, 0.16, 0.06}, {0, 0.5, -0.74},       {0, 0, 45},   SPARK, Once, "", Spiked},
};
// At 1.44 it is wider than the hair's 1.35, which matters here: a cap hides only the hair on top,
// and the long hair stays visible under it.
constexpr Piece CAP[] = {
	{Box, {1.44, 0.42, 1.44}, {0, 0.6, 0},       {},          TONE},
	{Box, {1.1, 0.14, 1.1},   {0, 0.85, 0},      {},          TONE},
	{Box, {1.5, 0.16, 1.5},   {0, 0.44, 0},      {},          EDGE},  // turned-up brim
	{Box, {0.14, 0.5, 0.6},   {0.72, 0.2, 0.1},  {0, 0, 4},   DEEP, Pair},  // over the ears
	{Box, {0.2, 0.2, 0.08},   {0.3, 0.5, -0.76}, {0, 0, 45},  TRIM},
};
// There are boxes for the top, the sides and the back, but none in front, at -z, where the face
// looks out.
constexpr Piece HOOD[] = {
	{Box,   {1.46, 0.36, 1.46}, {0, 0.6, 0.02},      {},          TONE},
	{Box,   {0.14, 1.16, 1.2},  {0.68, -0.08, 0.16}, {},          TONE, Pair},
	{Box,   {1.46, 1.2, 0.16},  {0, -0.08, 0.7},     {},          TONE},
	{Box,   {1.5, 0.1, 0.1},    {0, 0.46, -0.72},    {},          TRIM},
	{Box,   {0.1, 1.04, 0.1},   {0.7, -0.08, -0.44}, {},          TRIM, Pair},
	{Wedge, {0.8, 0.3, 0.8},    {0, 0.86, 0.24},     {},          DEEP},
	{Box,   {2, 0.2, 1.4},      {0, -0.66, 0.04},    {},          DEEP},  // on the shoulders
};
// The stones use PLUME without asking for the look Caped, so they are there even when the tone has
// no plume. They then get the grey of PLAIN. The point in front is the tallest, 0.44 against 0.34.
constexpr Piece CROWN[] = {
	{Box,  {1.5, 0.22, 0.08},  {0, 0.54, -0.71},     {}, TONE},
	{Box,  {1.5, 0.22, 0.08},  {0, 0.54, 0.71},      {}, TONE},
	{Box,  {0.08, 0.22, 1.5},  {0.71, 0.54, 0},      {}, TONE, Pair},
	{Box,  {1.54, 0.06, 0.09}, {0, 0.44, -0.73},     {}, EDGE},
	{Tube, {0.12, 0.34, 0},    {0.69, 0.8, -0.69},  {}, TONE, Pair},
	{Tube, {0.12, 0.34, 0},    {0.69, 0.8, 0.69},   {}, TONE, Pair},
	{Tube, {0.12, 0.34, 0},    {0.71, 0.8, 0},      {}, TONE, Pair},
	{Tube, {0.14, 0.44, 0},    {0, 0.86, -0.71},     {}, TONE},
	{Tube, {0.12, 0.34, 0},    {0, 0.8, 0.71},      {}, TONE},
	{Box,  {0.18, 0.18, 0.08}, {0, 0.55, -0.77},     {0, 0, 45}, PLUME},
	{Box,  {0.12, 0.12, 0.08}, {0.42, 0.55, -0.77},  {0, 0, 45}, PLUME, Pair},
};

// Cog wheels on a clockwork armour.
constexpr Piece COG[] = {
	{Tube, {0.3, 0.08, 0.3},   {0, 0.5, -0.74},  {90, 0, 0},  TRIM},
	{Box,  {0.8, 0.17, 0.08},  {0, 0.5, -0.74},  {},          TRIM},
	{Box,  {0.8, 0.17, 0.08},  {0, 0.5, -0.74},  {0, 0, 60},  TRIM},
	{Box,  {0.8, 0.17, 0.08},  {0, 0.5, -0.74},  {0, 0, 120}, TRIM},
	{Tube, {0.13, 0.1, 0.13},  {0, 0.5, -0.76},  {90, 0, 0},  STRAP},
	{Box,  {0.12, 0.12, 0.5},  {0, 0.3, 0.84},   {},          TRIM},  // and the key to it
	{Hoop, {0.46, 0.1, 0.46},  {0.22, 0.3, 1.1}, {90, 0, 0},  TRIM, Pair},
};
// Three bars at 0°, 60° and 120° make six teeth, as each has two ends. This wheel sits on the side
// of the helm, so its bars turn about x, not z.
constexpr Piece HELM_COG[] = {
	{Tube, {0.26, 0.08, 0.26}, {0.76, 0.42, 0.1}, {0, 0, 90},  TRIM, Pair},
	{Box,  {0.08, 0.7, 0.15},  {0.76, 0.42, 0.1}, {},          TRIM, Pair},
	{Box,  {0.08, 0.7, 0.15},  {0.76, 0.42, 0.1}, {60, 0, 0},  TRIM, Pair},
	{Box,  {0.08, 0.7, 0.15},  {0.76, 0.42, 0.1}, {120, 0, 0}, TRIM, Pair},
	{Box,  {0.1, 0.4, 0.1},    {0, 1.06, 0},      {},          TRIM},
	{Hoop, {0.44, 0.1, 0.44},  {0, 1.4, 0},       {90, 0, 0},  TRIM},
};
// The wheel's back, at -0.41, lies just inside the gauntlet's cuff, whose front is at -0.42, so no
// gap shows.
constexpr Piece CUFF_COG[] = {
	{Tube, {0.2, 0.08, 0.2},   {0, -1.52, -0.45}, {90, 0, 0},  TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.52, -0.45}, {},          TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.52, -0.45}, {0, 0, 60},  TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.52, -0.45}, {0, 0, 120}, TRIM},
};
// The boot's shaft ends at -0.48 in front, exactly where the back of the wheel begins.
constexpr Piece BOOT_COG[] = {
	{Tube, {0.2, 0.08, 0.2},   {0, -1.32, -0.52}, {90, 0, 0},  TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.32, -0.52}, {},          TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.32, -0.52}, {0, 0, 60},  TRIM},
	{Box,  {0.54, 0.13, 0.08}, {0, -1.32, -0.52}, {0, 0, 120}, TRIM},
};

// The last suits of all, seen from across a plaza.
constexpr Piece RADIANCE[] = {
	{Tube, {0.15, 1.5, 0},    {1.12, 1.7, 0.74},  {8, 0, -30},  SPARK, Pair},
	{Tube, {0.12, 1.1, 0},    {1.6, 1.35, 0.74},  {8, 0, -58},  SPARK, Pair},
	{Box,  {2.02, 0.12, 0.1}, {0, -1.36, 0.92},   {-13, 0, 0},  SPARK},
};
// The rays begin at 0.74, a little below the top of the helm's dome at 0.78, and so seem to grow
// out of it.
constexpr Piece HALO[] = {
	{Tube, {0.1, 0.6, 0},     {0.36, 1.04, -0.56}, {0, 0, -12}, SPARK, Pair},
};

// Extra pieces for items whose id has one of the words.
struct Extra {
	// Compared by address, not by content, so it must be one of the tables that GARMENTS uses, not
	// a copy.
	std::span<const Piece> to;
	// Looked for anywhere in the id, even inside a word: "starfall" counts as "star".
	const char*            words;
	std::span<const Piece> pieces;
};
// Every row that fits is added, so a helm with "clock" and "void" in its id gets both sets.
constexpr Extra EXTRAS[] = {{PLATE, "brass clock spring", COG}, {HELM, "brass clock spring", HELM_COG}, {GAUNTLET, "brass clock spring", CUFF_COG}, {BOOTS, "brass clock spring", BOOT_COG},
	{PLATE, "void star", RADIANCE}, {HELM, "void star", HALO}};

// The pieces for one shape in one slot. Empty spans are allowed, as hang() skips them.
struct Garment {
	GearSlot               part;
	std::string_view       shape;
	std::span<const Piece> middle, arm, leg;  // middle: on the trunk, or on the head
	// Names separated by blanks. Only nodes that attach_gear lists for the slot can be hidden this
	// way.
	std::string_view       covers = "";       // nodes of the body that give way to it
};
// A shape that is not here counts as nothing worn: the old gear comes off and what it hid comes
// back. The jerkin covers nothing, so a skirt stays visible with it.
constexpr Garment GARMENTS[] = {
	{GearSlot::Body,  "plate",    PLATE,  PLATE_ARM,  PLATE_LEG, "Skirt"},
	{GearSlot::Body,  "chain",    MAIL,   MAIL_ARM,   MAIL_LEG,  "Skirt"},
	{GearSlot::Body,  "leather",  JERKIN, JERKIN_ARM, {}},
	{GearSlot::Body,  "coat",     COAT,   COAT_ARM,   COAT_LEG,  "Skirt"},
	{GearSlot::Body,  "robe",     ROBE,   ROBE_ARM,   ROBE_LEG,  "Skirt"},
	{GearSlot::Head,  "helm",     HELM,   {}, {}, "HairTop HairLong"},
	{GearSlot::Head,  "cap",      CAP,    {}, {}, "HairTop"},
	{GearSlot::Head,  "hood",     HOOD,   {}, {}, "HairTop HairLong"},
	{GearSlot::Head,  "crown",    CROWN,  {}, {}, "HairTop"},
	{GearSlot::Hands, "gauntlet", {}, GAUNTLET, {}},
	{GearSlot::Hands, "glove",    {}, GLOVE,    {}},
	{GearSlot::Feet,  "boots",    {}, {}, BOOTS},
	{GearSlot::Feet,  "shoes",    {}, {}, SHOES},
};

// How a material looks, for the main parts as well as for trim, plume and straps.
struct Surface {
	std::string_view name;
	Colour           colour;
	double           roughness, metallic;
	Colour           spark{1, 1, 1};  // what glows on it
};
constexpr Surface TONES[] = {
	{"steel",   {0.68, 0.71, 0.76}, 0.35, 0.75},
	{"iron",    {0.42, 0.43, 0.47}, 0.5,  0.7},
	{"gold",    {0.9, 0.7, 0.26},   0.32, 0.8},
	{"bronze",  {0.66, 0.46, 0.25}, 0.42, 0.7},
	{"leather", {0.46, 0.31, 0.19}, 0.9,  0},
	{"fur",     {0.6, 0.49, 0.37},  0.95, 0},
	{"cloth",   {0.62, 0.58, 0.5},  0.95, 0},
	{"bone",    {0.84, 0.8, 0.68},  0.8,  0},
	{"scale",   {0.26, 0.46, 0.4},  0.42, 0.35},
	{"dark",    {0.2, 0.18, 0.24},  0.4,  0.6,  {1, 0.24, 0.2}},
	{"straw",   {0.8, 0.68, 0.36},  0.95, 0},
	{"crystal", {0.44, 0.6, 0.76},  0.3,  0.5,  {0.45, 0.85, 1}},
};
// Stands in for names without a row, also for the empty name of an accent that a tone doesn't
// have.
constexpr Surface PLAIN{"", {0.5, 0.5, 0.52}, 0.8, 0};
constexpr Surface ACCENTS[] = {
	{"gold",       {0.95, 0.75, 0.26}, 0.35, 0.6},
	{"silver",     {0.88, 0.9, 0.94},  0.35, 0.6},
	{"bronzetrim", {0.72, 0.52, 0.26}, 0.42, 0.6},
	{"darktrim",   {0.2, 0.18, 0.22},  0.42, 0.6},
	{"ironbuckle", {0.68, 0.69, 0.72}, 0.42, 0.6},
	{"crimson",    {0.74, 0.13, 0.16}, 0.85, 0},
	{"dullred",    {0.5, 0.12, 0.14},  0.85, 0},
	{"strap",      {0.3, 0.2, 0.13},   0.95, 0},
};

// The rows are static, so the reference stays valid after the call. An unknown name gives PLAIN,
// never an error.
template <size_t N>
const Surface& surface(const Surface (&table)[N], std::string_view name) {
	auto found = std::find_if(std::begin(table), std::end(table), [&](const Surface& row) { return row.name == name; });
	return found == std::end(table) ? PLAIN : *found;
}

// What all pieces of one garment share: the key and the looks its tier allows. attach_gear makes
// one for each changed slot and calls hang() once for each pivot.
struct Wardrobe {
	Models&  models;
	GearKey  key;
	unsigned looks;

	Wardrobe(Models& models, const GearKey& key) : models(models), key(key) {
		const int  tier  = WornGear::tier_of(key.tone);
		const bool plume = *WornGear::accents_of(key.tone).plume != 0;
		// One bit for each look. With a plume and full graphics, tier 2 gives 2 + 4 = 6 and tier 3
		// gives 14; in light graphics they give 4 and 12.
		looks = (tier >= 1 && !models.light) << Layered | (tier >= 2 && plume) << Caped | (tier >= 3) << Spiked;
	}

	// `side`: for arms and legs; -1 is the left one.
	void hang(Node* pivot, const std::string& name, std::span<const Piece> pieces, double unit, const Vec3& scale, int side = 1) const {
		// Callers needn't check: a body without this pivot or a garment without pieces for it is
		// simply passed over.
		if (!pivot || pieces.empty()) return;
		// The name is how attach_gear finds the pieces again to take them off.
		Node& holder = pivot->make<Node>(name);
		holder.scale(scale);
		// A copy, because the tables are constant and the rows are extended and mirrored below.
		std::vector<Piece> rows(pieces.begin(), pieces.end());
		// Before the mirroring, so that what is added to an arm or leg is mirrored, too.
		for (const Extra& extra : EXTRAS)
			if (extra.to.data() == pieces.data() && id_names(key.id, extra.words)) rows.insert(rows.end(), extra.pieces.begin(), extra.pieces.end());
		// A mirror at x = 0 keeps turns about x and reverses those about y and z. A spike at x =
		// 0.3 with -28° goes to -0.3 with +28° and still leans outward.
		if (side < 0)
			for (Piece& row : rows) row.at.x = -row.at.x, row.turn *= Vec3{1, -1, -1};

		const Surface&          tone    = surface(TONES, key.tone);
		// At 0.88 a word in the id nearly replaces the tone's own colour. Without such a word the
		// tone's colour stays as it is.
		const Colour            colour  = ItemTint::blend(tone.colour, key.id, 0.88, true);
		const WornGear::Accents accents = WornGear::accents_of(key.tone);
		// Two sets of bricks: `on` builds the pieces and knows which material stands for which
		// placeholder, while `plain` makes those materials and is given no replacements.
		Bricks                  on(models, holder), plain(models, holder);
		on.small = plain.small = true;
		auto dress = [&](const Ink& ink, const Surface& with, const Colour& in) {
			// Starts from the placeholder, so TONE, DEEP and EDGE keep their different shades
			// although they share one surface and one colour.
			Ink worn       = ink;
			worn.roughness = with.roughness, worn.metallic = with.metallic;
			on.dress(ink, plain.material(worn, in));
		};
		for (const Ink& ink : {TONE, DEEP, EDGE}) dress(ink, tone, colour);
		dress(TRIM, surface(ACCENTS, accents.trim), surface(ACCENTS, accents.trim).colour);
		dress(PLUME, surface(ACCENTS, accents.plume), surface(ACCENTS, accents.plume).colour);
		dress(STRAP, surface(ACCENTS, accents.strap), surface(ACCENTS, accents.strap).colour);
		// The id's own tone comes before the glow of the surface. Only the hue is kept freely: the
		// saturation is at least 0.5 and the brightness full. "void", {0.4, 0.18, 0.5}, becomes
		// about {0.8, 0.36, 1}.
		Hsv spark = to_hsv(ItemTint::tone_of(key.id, tone.spark));
		on.dress(SPARK, plain.material(SPARK, from_hsv({spark.h, std::max(spark.s, 0.5), 1})));
		// Comes after all the dress() calls, since the rows still name the placeholder inks.
		on.add(rows, colour, looks, unit);
		// Thin bands throw no shadow: it would only be a flickering line on the armour below.
		for (const auto& child : holder.children())
			if (auto* piece = child->as<MeshNode>()) piece->showing.casts_shadow = piece->material != on.material(TRIM) && piece->material != on.material(STRAP);
	}
};

// Used twice for each slot: as the name of the nodes under the pivots and as the human's note of
// the key worn. Names differ by slot, so gloves and sleeves can hang on the same arm.
std::string holder_of(GearSlot part) { return "Worn " + std::string(slot_key(part)); }

}  // namespace

// May be called again and again with the same keys, as unchanged slots cost only a comparison. A
// missing pivot, hair or skirt is passed over.
void attach_gear(Models& models, Node& human, const PerSlot<std::string>& keys) {
	for (GearSlot part : WornGear::PARTS) {
		const std::string name = holder_of(part);
		// A human without a note counts as "none", too, so an empty slot on a new body needs no
		// work.
		const std::string key  = keys[part].empty() ? "none" : keys[part];
		if (human.text(name, "none") == key) continue;
		human.meta(name) = key;

		// All six pivots are searched, whatever the slot: the old garment may have hung on the
		// trunk, arms and legs, and the new one may use fewer of them.
		for (const char* pivot : {"Torso", "Head", "ArmL", "ArmR", "LegL", "LegR"})
			if (Node* on = human.find(pivot))
				if (Node* old = on->child(name)) old->remove_now();

		const Wardrobe wears(models, WornGear::split_key(key));
		auto           garment = std::find_if(std::begin(GARMENTS), std::end(GARMENTS), [&](const Garment& row) { return row.part == part && row.shape == wears.key.shape; });
		const bool     worn    = garment != std::end(GARMENTS);
		// The body is 5.2 units tall, which at 0.3462 makes 1.8. Head tables are written for a
		// head 1.25 wide, so its real width is divided by that: 0.5 gives 0.4 for each unit.
		// Without "head_w" the head uses the body's unit.
		const double   unit = human.number("unit", 0.3462), head = human.number("head_w", 1.25 * unit) / 1.25;
		if (worn) {
			if (part == GearSlot::Head) wears.hang(human.find("Head"), name, garment->middle, head, Vec3{1});
			else wears.hang(human.find("Torso"), name, garment->middle, unit, {human.number("body_w", 1), 1, 1});
			// The tables show the right side, and -1 makes hang() mirror them for the left.
			for (int side : {-1, 1}) {
				wears.hang(human.find(side < 0 ? "ArmL" : "ArmR"), name, garment->arm, unit, Vec3{1}, side);
				wears.hang(human.find(side < 0 ? "LegL" : "LegR"), name, garment->leg, unit, Vec3{1}, side);
			}
		}
		const std::vector<std::string> covered = split(worn ? garment->covers : "", " ", false);
		// Goes through everything the slot can hide, not only what the new garment covers, so that
		// the rest comes back. When a helm gives way to a cap, the long hair shows again and the
		// top stays hidden. Hands and feet hide nothing.
		for (const std::string& what : split(part == GearSlot::Body ? "Skirt Collar Satchel" : part == GearSlot::Head ? "HairTop HairLong" : "", " ", false))
			if (Node* hair_or_skirt = human.find(what)) hair_or_skirt->visible = !holds(covered, what);
	}
}
