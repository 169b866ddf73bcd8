// Slimes, snails, worms, snakes, insects, lizards and fish. They have no joints, so each moves as a whole.
#include "models/beings/species.h"

namespace {

namespace slime {
constexpr Ink GOO = tinted_glass(0.05, 0.86), CORE = tinted(-0.14, 0.5), EYE = ink({0.05, 0.05, 0.05}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {1.155, 0.792, 1.155}, {0, -0.12, 0},       {}, GOO},
	{Ball, {0.84, 0.72, 0.84},    {0, 0.1, 0},         {}, GOO},
	{Ball, {1.02, 0.7, 1.02},     {0, -0.13, 0},       {}, CORE},       // seen through the slime, which itself throws no shadow
	{Ball, {0.12, 0.17, 0.08},    {0.14, 0.17, -0.385}, {}, EYE, Pair},
	{Ball, {0.16, 0.05, 0.06},    {0, 0.02, -0.42},    {}, EYE},        // mouth
};
}  // namespace slime

namespace snail {
constexpr Ink FLESH = tinted(0.25, 0.6), SHELL = tinted(-0.3, 0.55), BAND = tinted(-0.55, 0.55), EYE = ink({0.08, 0.06, 0.06}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {0.39, 0.27, 0.93},    {0, -0.16, 0.02},     {},            FLESH},
	{Ball, {0.3, 0.34, 0.4},      {0, -0.02, -0.36},    {},            FLESH},        // head
	{Ball, {0.504, 0.72, 0.72},   {0, 0.16, 0.14},      {},            SHELL},
	{Tube, {0.368, 0.07, 0.368},  {0, 0.16, 0.14},      {0, 0, 90},    BAND},
	{Ball, {0.21, 0.28, 0.28},    {0.18, 0.18, 0.12},   {},            BAND, Pair},   // middle of the spiral
	{Tube, {0.016, 0.26, 0.016},  {0.08, 0.14, -0.38},  {-14, 0, -12}, FLESH, Pair},  // stalk
	{Ball, {0.072, 0.072, 0.072}, {0.11, 0.28, -0.41},  {},            EYE, Pair},
	{Tube, {0.012, 0.12, 0.012},  {0.06, -0.06, -0.57}, {-58, 0, -16}, FLESH, Pair},  // feeler
};
}  // namespace snail

namespace worm {
constexpr Ink SKIN = tinted(0, 0.75), RING = tinted(-0.3, 0.75), MOUTH = ink({0.42, 0.14, 0.2}, 0.6), EYE = ink({0.95, 0.85, 0.4}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {0.328, 0.2788, 0.3444}, {0, -0.24, -0.55},    {},         SKIN},
	{Ball, {0.364, 0.3094, 0.3822}, {0, -0.215, -0.36},   {},         RING},
	{Ball, {0.4, 0.34, 0.42},       {0, -0.16, -0.17},    {},         SKIN},
	{Ball, {0.364, 0.3094, 0.3822}, {0, -0.2, 0.02},      {},         RING},
	{Ball, {0.328, 0.2788, 0.3444}, {0, -0.282, 0.21},    {},         SKIN},
	{Ball, {0.292, 0.2482, 0.3066}, {0, -0.296, 0.4},     {},         RING},
	{Ball, {0.256, 0.2176, 0.2688}, {0, -0.311, 0.59},    {},         SKIN},
	{Ball, {0.399, 0.399, 0.42},    {0, -0.14, -0.7},     {},         SKIN},       // head
	{Ball, {0.2, 0.2, 0.1},         {0, -0.17, -0.88},    {},         MOUTH},
	{Ball, {0.08, 0.08, 0.08},      {0.11, -0.02, -0.81}, {},         EYE, Pair},
};
}  // namespace worm

namespace snake {
constexpr Ink SCALES = tinted(0, 0.55), BELLY = tinted(0.35, 0.55), TONGUE = ink({0.85, 0.25, 0.3}, 0.4), EYE = ink({0.95, 0.8, 0.2}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {0.34, 0.255, 0.5206},  {0, -0.24, -0.3},       {0, 44, 0},  SCALES},
	{Ball, {0.312, 0.234, 0.4355}, {0.235, -0.24, -0.06},  {0, 31, 0},  BELLY},
	{Ball, {0.284, 0.213, 0.3811}, {0.2922, -0.24, 0.18},  {0, -13, 0}, SCALES},
	{Ball, {0.256, 0.192, 0.4968}, {0.1282, -0.24, 0.42},  {0, -42, 0}, BELLY},
	{Ball, {0.228, 0.171, 0.4951}, {-0.1328, -0.24, 0.66}, {0, -41, 0}, SCALES},
	{Ball, {0.2, 0.15, 0.3798},    {-0.2933, -0.24, 0.9},  {0, -12, 0}, BELLY},
	{Ball, {0.172, 0.129, 0.438},  {-0.2318, -0.24, 1.14}, {0, 32, 0},  SCALES},
	{Ball, {0.144, 0.108, 0.5227}, {0.005, -0.24, 1.38},   {0, 45, 0},  BELLY},
	{Tube, {0.055, 0.42, 0.055},   {0, -0.06, -0.44},      {-28, 0, 0}, SCALES},     // neck
	{Ball, {0.3, 0.225, 0.405},    {0, 0.16, -0.58},       {},          SCALES},     // head
	{Ball, {0.064, 0.064, 0.064},  {0.075, 0.22, -0.7},    {},          EYE, Pair},
	{Box,  {0.02, 0.01, 0.16},     {0, 0.1, -0.84},        {},          TONGUE},
};
}  // namespace snake

namespace bug {
constexpr Ink CHITIN = tinted(-0.05, 0.35), DARK = tinted(-0.5, 0.35), EYE = ink({0.95, 0.6, 0.15}, 0.2), PUPIL = ink({0.08, 0.06, 0.06}, 0.2);
constexpr Ink WING = tinted(0.4, 0.9);
constexpr Piece BODY[] = {
	{Ball, {0.54, 0.24, 0.8},    {0, -0.05, 0.18},      {},             DARK},
	{Ball, {0.4, 0.38, 0.82},    {0.115, 0.02, 0.2},    {0, 5, -14},    CHITIN, Pair},  // wing cases, a groove between them
	{Ball, {0.44, 0.28, 0.34},   {0, 0.03, -0.19},      {},             DARK},
	{Ball, {0.34, 0.27, 0.3},    {0, 0.01, -0.42},      {},             CHITIN},        // head
	{Ball, {0.13, 0.14, 0.1},    {0.115, 0.06, -0.515}, {0, -30, 0},    EYE, Pair},
	{Ball, {0.06, 0.08, 0.04},   {0.125, 0.06, -0.565}, {0, -30, 0},    PUPIL, Pair},
	{Tube, {0.055, 0.24, 0.012}, {0, 0.17, -0.56},      {-44, 0, 0},    DARK},          // horn
	{Tube, {0.028, 0.17, 0.004}, {0.07, -0.07, -0.61},  {-96, 24, 0},   DARK, Pair},    // pincers
	{Limb, {0.026, 0.24, 0},     {0.32, -0.07, -0.24},  {0, 22, -104},  DARK, Pair},    // legs, thigh and shin
	{Limb, {0.02, 0.2, 0},       {0.44, -0.17, -0.29},  {0, 22, -164},  DARK, Pair},
	{Limb, {0.026, 0.24, 0},     {0.36, -0.07, 0.08},   {0, 0, -104},   DARK, Pair},
	{Limb, {0.02, 0.2, 0},       {0.49, -0.17, 0.08},   {0, 0, -164},   DARK, Pair},
	{Limb, {0.026, 0.24, 0},     {0.33, -0.07, 0.4},    {0, -24, -104}, DARK, Pair},
	{Limb, {0.02, 0.2, 0},       {0.45, -0.17, 0.45},   {0, -24, -164}, DARK, Pair},
	{Ball, {1.15, 0.03, 0.7},    {0.62, 0.32, 0.02},    {0, 14, 20},    WING, Pair, "", Moth},
	{Ball, {0.8, 0.03, 0.56},    {0.5, 0.24, 0.5},      {0, -24, 14},   WING, Pair, "", Moth},
	{Ball, {0.26, 0.04, 0.26},   {0.78, 0.385, 0.02},   {0, 14, 20},    EYE, Pair, "", Moth},  // a mark that stares
};
}  // namespace bug

namespace spider {
constexpr Ink CHITIN = tinted(-0.35, 0.6), MARK = tinted(0.25, 0.6), EYE = ink({0.95, 0.25, 0.2}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {0.68, 0.578, 0.782},  {0, 0.1, 0.26},          {},             CHITIN},
	{Ball, {0.462, 0.352, 0.44},  {0, 0.08, -0.16},        {},             CHITIN},        // head and chest
	{Ball, {0.28, 0.098, 0.308},  {0, 0.375, 0.24},        {},             MARK},
	{Ball, {0.076, 0.076, 0.076}, {0.075, 0.14, -0.36},    {},             EYE, Pair},
	{Ball, {0.048, 0.048, 0.048}, {0.13, 0.22, -0.28},     {},             EYE, Pair},
	{Limb, {0.028, 0.2, 0},       {0.14, 0.02, -0.34},     {0, 30, 50},    CHITIN, Pair},  // palp
	{Limb, {0.03, 0.58, 0},       {0.316, 0.182, -0.348},  {0, 40, -62},   CHITIN, Pair},  // legs, thigh and shin
	{Limb, {0.026, 0.733, 0},     {0.576, -0.018, -0.566}, {0, 40, -161},  CHITIN, Pair},
	{Limb, {0.03, 0.58, 0},       {0.365, 0.182, -0.118},  {0, 12, -62},   CHITIN, Pair},
	{Limb, {0.026, 0.733, 0},     {0.697, -0.018, -0.188}, {0, 12, -161},  CHITIN, Pair},
	{Limb, {0.03, 0.58, 0},       {0.361, 0.182, 0.123},   {0, -16, -62},  CHITIN, Pair},
	{Limb, {0.026, 0.733, 0},     {0.687, -0.018, 0.217},  {0, -16, -161}, CHITIN, Pair},
	{Limb, {0.03, 0.58, 0},       {0.305, 0.182, 0.349},   {0, -44, -62},  CHITIN, Pair},
	{Limb, {0.026, 0.733, 0},     {0.549, -0.018, 0.585},  {0, -44, -161}, CHITIN, Pair},
};
}  // namespace spider

namespace scorpion {
constexpr Ink CHITIN = tinted(-0.25, 0.5), DARK = tinted(-0.5, 0.5), STING = glow({0.85, 0.95, 0.35}, 1.3), EYE = ink({0.95, 0.35, 0.2}, 0.2);
constexpr Piece BODY[] = {
	{Ball,  {0.588, 0.336, 0.728},  {0, -0.06, 0.16},     {},           CHITIN},
	{Ball,  {0.378, 0.234, 0.324},  {0, -0.04, -0.26},    {},           CHITIN},        // head
	{Ball,  {0.056, 0.056, 0.056},  {0.06, 0.06, -0.38},  {},           EYE, Pair},
	{Ball,  {0.22, 0.322, 0.22},    {0, 0.09, 0.615},     {36, 0, 0},   DARK},          // tail, curling over the back
	{Ball,  {0.196, 0.3492, 0.196}, {0, 0.3, 0.67},       {-5, 0, 0},   DARK},
	{Ball,  {0.172, 0.3944, 0.172}, {0, 0.53, 0.58},      {-36, 0, 0},  DARK},
	{Ball,  {0.148, 0.3781, 0.148}, {0, 0.71, 0.39},      {-58, 0, 0},  DARK},
	{Tube,  {0.06, 0.28, 0},        {0, 0.73, 0.14},      {-112, 0, 0}, STING},
	{Limb,  {0.032, 0.34, 0},       {0.28, -0.06, -0.44}, {0, 34, 82},  DARK, Pair},    // arm
	{Ball,  {0.22, 0.14, 0.3},      {0.42, -0.08, -0.6},  {0, 12, 0},   CHITIN, Pair},  // claw and its two fingers
	{Wedge, {0.09, 0.26, 0.07},     {0.47, -0.07, -0.82}, {-90, 0, 10}, CHITIN, Pair},
	{Wedge, {0.07, 0.2, 0.06},      {0.34, -0.07, -0.78}, {-90, 0, -14}, DARK, Pair},
	{Limb,  {0.024, 0.3, 0},        {0.3, -0.14, -0.06},  {0, 20, 60},  DARK, Pair},
	{Limb,  {0.024, 0.3, 0},        {0.32, -0.14, 0.14},  {0, 0, 60},   DARK, Pair},
	{Limb,  {0.024, 0.3, 0},        {0.28, -0.14, 0.34},  {0, -30, 60}, DARK, Pair},
};
}  // namespace scorpion

namespace lizard {
constexpr Ink SKIN = tinted(0, 0.6), DARK = tinted(-0.35, 0.6), BELLY = tinted(0.3, 0.6), HOT = glow({1, 0.4, 0.1}, 2);
constexpr Ink EYE = ink({0.9, 0.85, 0.3}, 0.2), PUPIL = ink({0.06, 0.05, 0.05}, 0.2);
constexpr Recolour FIERY[] = {{Fire, EYE, ink({1, 0.7, 0.15}, 0.2)}};
constexpr Piece BODY[] = {
	{Ball,  {0.51, 0.42, 0.96},    {0, -0.02, 0.06},     {},           SKIN},
	{Ball,  {0.46, 0.3, 0.9},      {0, -0.1, 0.04},      {},           BELLY},
	{Ball,  {0.38, 0.28, 0.5},     {0, 0.03, -0.54},     {},           SKIN},                 // head
	{Ball,  {0.35, 0.14, 0.44},    {0, -0.06, -0.55},    {},           DARK},                 // jaw
	{Ball,  {0.1, 0.11, 0.1},      {0.13, 0.13, -0.6},   {},           EYE, Pair},
	{Ball,  {0.03, 0.08, 0.05},    {0.165, 0.135, -0.63}, {0, -40, 0}, PUPIL, Pair},
	{Wedge, {0.05, 0.11, 0.2},     {0, 0.2, -0.14},      {},           DARK},                 // comb
	{Wedge, {0.05, 0.12, 0.2},     {0, 0.21, 0.08},      {},           DARK},
	{Wedge, {0.05, 0.1, 0.2},      {0, 0.18, 0.3},       {},           DARK},
	{Ball,  {0.238, 0.21, 0.36},   {0, -0.06, 0.5},      {},           SKIN},                 // tail
	{Ball,  {0.2006, 0.177, 0.36}, {0, -0.07, 0.72},     {},           SKIN},
	{Ball,  {0.1632, 0.144, 0.36}, {0, -0.08, 0.94},     {},           SKIN},
	{Ball,  {0.1258, 0.111, 0.36}, {0, -0.09, 1.16},     {},           SKIN},
	{Ball,  {0.0884, 0.078, 0.36}, {0, -0.1, 1.38},      {},           SKIN},
	{Limb,  {0.05, 0.28, 0},       {0.28, -0.14, -0.26}, {0, 26, 62},  SKIN, Pair},
	{Ball,  {0.16, 0.06, 0.2},     {0.4, -0.22, -0.35},  {0, -16, 0},  DARK, Pair},           // foot
	{Limb,  {0.055, 0.28, 0},      {0.28, -0.14, 0.26},  {0, -26, 62}, SKIN, Pair},
	{Ball,  {0.16, 0.06, 0.2},     {0.4, -0.22, 0.3},    {0, -16, 0},  DARK, Pair},
	{Wedge, {0.05, 0.16, 0.06},    {0, 0.2, -0.4},        {},           HOT, Once, "", Fire},  // back spikes
	{Wedge, {0.05, 0.16, 0.06},    {0, 0.27, 0.06},       {},           HOT, Once, "", Fire},
	{Ball,  {0.13, 0.2, 0.78},     {0, 0.12, 0.06},      {},           HOT, Once, "", Fire},  // burning spine
};
}  // namespace lizard

namespace fish {
constexpr Ink SCALES = tinted(0, 0.35), BELLY = tinted(0.4, 0.35), FIN = tinted(-0.2, 0.35), MOUTH = ink({0.1, 0.08, 0.08}), EYE = ink({0.06, 0.05, 0.07}, 0.2);
constexpr Ink HAIR = ink({0.72, 0.2, 0.3}, 0.6), SKIN = ink({0.86, 0.84, 0.74}, 0.6);
constexpr Piece BODY[] = {
	{Ball,  {0.46, 0.56, 1.36},    {0, 0.06, -0.06},     {},          SCALES},
	{Ball,  {0.4, 0.42, 1.14},     {0, -0.04, -0.1},     {},          BELLY},
	{Ball,  {0.3, 0.32, 0.5},      {0, 0.08, -0.56},     {},          SCALES},     // head
	{Box,   {0.2, 0.025, 0.12},    {0, -0.045, -0.7},    {},          MOUTH},
	{Ball,  {0.07, 0.08, 0.08},    {0.13, 0.13, -0.64},  {},          EYE, Pair},
	{Wedge, {0.42, 0.42, 0.04},    {0, 0.44, 0.04},      {0, 90, 22}, FIN},        // fins are triangles that stand along the body
	{Wedge, {0.24, 0.56, 0.03},    {0, 0.24, 0.76},      {0, 90, 40}, FIN},        // tail
	{Wedge, {0.2, 0.4, 0.03},      {0, -0.1, 0.73},      {0, 90, 140}, FIN},
	{Wedge, {0.24, 0.42, 0.03},    {0.36, -0.12, -0.12}, {110, 68, 0}, FIN, Pair},
	{Ball,  {0.36, 0.24, 0.42},    {0, 0.2, -0.54},      {},          HAIR, Once, "", Siren},
	{Limb,  {0.08, 0.95, 0},       {0.13, 0.26, -0.08},  {84, 10, 0}, HAIR, Pair, "", Siren},
	{Limb,  {0.07, 0.8, 0},        {0.25, 0.12, -0.16},  {98, 16, 0}, HAIR, Pair, "", Siren},
	{Limb,  {0.055, 0.5, 0},       {0.32, -0.04, -0.52}, {62, -24, 0}, SKIN, Pair, "", Siren},  // arms, stretched out
	{Ball,  {0.13, 0.1, 0.16},     {0.43, -0.17, -0.78}, {},          SKIN, Pair, "", Siren},
};
}  // namespace fish

}  // namespace

std::span<const Species> species::crawlers() {
	static constexpr Species ALL[] = {
		{"slime", slime::BODY},
		{"snail", snail::BODY},
		{"worm", worm::BODY},
		{"snake", snake::BODY},
		{"bug", bug::BODY},
		{"spider", spider::BODY},
		{"scorpion", scorpion::BODY},
		{"lizard", lizard::BODY, {.recolours = lizard::FIERY}},
		{"fish", fish::BODY, {.hovers = 0.75}},
	};
	return ALL;
}
