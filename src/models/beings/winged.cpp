// Bats, birds, dragons, wyverns and fairies. They hover.
#include "models/beings/species.h"

namespace {

namespace bat {
constexpr Ink FUR = tinted(0, 0.9), WING = tinted(-0.35), EYE = ink({0.95, 0.3, 0.25}, 0.2);
constexpr Piece BODY[] = {
	{Ball,  {0.34, 0.4, 0.36},     {0, 0, 0},            {},          FUR},
	{Ball,  {0.28, 0.28, 0.28},    {0, 0.13, -0.12},     {},          FUR},         // head
	{Wedge, {0.1, 0.22, 0.02},     {0.07, 0.28, -0.1},   {0, 0, -14}, FUR, Pair},   // ear
	{Wedge, {0.42, 0.86, 0.02},    {0.5, 0.2, 0.02},     {70, 84, 0}, WING, Pair},  // wings: triangles that lie on their side,
	{Wedge, {0.34, 0.5, 0.02},     {0.3, 0.1, 0.18},     {72, 52, 0}, WING, Pair},  // the hind ones swept back
	{Limb,  {0.022, 0.14, 0},      {0.07, -0.22, 0.02},  {},          FUR, Pair},   // foot
	{Ball,  {0.07, 0.07, 0.07},    {0.06, 0.16, -0.225}, {},          EYE, Pair},
};
}  // namespace bat

namespace bird {
constexpr Ink FEATHER = tinted(0, 0.9), WING = tinted(-0.3, 0.9), BEAK = ink({0.95, 0.74, 0.24}, 0.5), BLAZE = glow({1, 0.55, 0.15}, 1.6);
constexpr Ink EYE = ink({0.08, 0.06, 0.06}, 0.2), YELLOW = ink({0.95, 0.85, 0.3}, 0.2);
constexpr Recolour PHOENIX[] = {{Phoenix, WING, glow({1, 0.45, 0.1}, 1.8)}};
constexpr Piece BODY[] = {
	{Ball,  {0.476, 0.532, 0.7},   {0, 0.02, 0.02},      {},           FEATHER, Once, "", -Owl},
	{Ball,  {0.644, 0.56, 0.56},   {0, 0.02, 0.02},      {},           FEATHER, Once, "", Owl},    // squat
	{Ball,  {0.3, 0.3, 0.3},       {0, 0.3, -0.16},      {},           FEATHER, Once, "", -Owl},   // head
	{Ball,  {0.38, 0.38, 0.38},    {0, 0.3, -0.16},      {},           FEATHER, Once, "", Owl},
	{Tube,  {0.05, 0.17, 0.005},   {0, 0.27, -0.36},     {-96, 0, 0},  BEAK},
	{Ball,  {0.064, 0.064, 0.064}, {0.085, 0.33, -0.26}, {},           EYE, Pair, "", -Owl},
	{Ball,  {0.11, 0.11, 0.11},    {0.085, 0.33, -0.31}, {},           YELLOW, Pair, "", Owl},
	{Joint, {},                    {0.09, 0.08, 0.02},   {},           {}, Pair, "Wing"},
	{Ball,  {0.58, 0.07, 0.36},    {0.34, 0.14, 0.03},   {0, -6, 20},  WING, Pair, "Wing"},
	{Ball,  {0.52, 0.05, 0.2},     {0.64, 0.25, 0.08},   {0, -22, 18}, WING, Pair, "Wing"},        // flight feathers
	{Ball,  {0.46, 0.05, 0.17},    {0.53, 0.19, 0.18},   {0, -42, 16}, WING, Pair, "Wing"},
	{Ball,  {0.38, 0.05, 0.15},    {0.38, 0.13, 0.24},   {0, -62, 14}, WING, Pair, "Wing"},
	{Joint, {},                    {0.09, -0.25, 0.02},  {},           {}, Pair, "LegF"},
	{Tube,  {0.022, 0.26, 0.022},  {0.09, -0.38, 0.02},  {},           BEAK, Pair, "LegF"},
	{Box,   {0.1, 0.03, 0.14},     {0.09, -0.5, -0.04},  {},           BEAK, Pair, "LegF"},
	{Wedge, {0.08, 0.12, 0.04},    {0.11, 0.47, -0.14},  {0, 0, -16},  FEATHER, Pair, "", Owl},    // tuft
	{Joint, {},                    {0, 0.02, 0.18},      {},           {}, Once, "Tail"},
	{Wedge, {0.22, 0.34, 0.05},    {0, 0.04, 0.42},      {-100, 0, 0}, WING, Once, "Tail"},        // fanned out
	{Tube,  {0.09, 0.36, 0},       {0, 0.52, -0.06},     {38, 0, 0},   BLAZE, Once, "", Phoenix},  // a crest of fire
};
}  // namespace bird

namespace dragon {
constexpr Ink BONE = ink({0.82, 0.8, 0.7}, 0.75), MEMBRANE = ink({0.42, 0.38, 0.46}, 0.9), EYE = ink({0.35, 0.85, 0.95}, 0.2);
constexpr Piece BODY[] = {
	{Ball,  {0.935, 0.825, 1.87}, {0, 0.1, 0.25},       {},           BONE},
	{Box,   {0.62, 0.05, 0.1},    {0, 0.47, -0.15},     {},           BONE},                    // back plates
	{Box,   {0.59, 0.05, 0.1},    {0, 0.47, 0.05},      {},           BONE},
	{Box,   {0.56, 0.05, 0.1},    {0, 0.47, 0.25},      {},           BONE},
	{Box,   {0.53, 0.05, 0.1},    {0, 0.47, 0.45},      {},           BONE},
	{Box,   {0.5, 0.05, 0.1},     {0, 0.47, 0.65},      {},           BONE},
	{Ball,  {0.38, 0.38, 0.38},   {0, 0.35, -0.55},     {},           BONE},                    // neck
	{Ball,  {0.34, 0.34, 0.34},   {0, 0.51, -0.77},     {},           BONE},
	{Ball,  {0.3, 0.3, 0.3},      {0, 0.67, -0.99},     {},           BONE},
	{Ball,  {0.26, 0.26, 0.26},   {0, 0.83, -1.21},     {},           BONE},
	{Ball,  {0.36, 0.336, 0.648}, {0, 0.95, -1.35},     {},           BONE},                    // head
	{Box,   {0.2, 0.08, 0.42},    {0, 0.86, -1.55},     {},           BONE},                    // jaw
	{Ball,  {0.09, 0.09, 0.09},   {0.1, 1.04, -1.42},   {},           EYE, Pair},
	{Wedge, {0.08, 0.34, 0.05},   {0.12, 1.2, -1.2},    {24, 0, -14}, BONE, Pair},              // horn
	{Joint, {},                   {0.22, 0.6, 0.2},     {},           {}, Pair, "Wing"},
	{Wedge, {1.5, 2.2, 0.03},     {1.06, 1.31, 0.3},    {50, 90, 0},  MEMBRANE, Pair, "Wing"},
	{Wedge, {1.3, 1.6, 0.03},     {0.76, 1.02, 0.85},   {56, 58, 0},  MEMBRANE, Pair, "Wing"},
	{Tube,  {0.06, 2.3, 0.02},    {1.06, 1.34, 0.02},   {50, 99, 0},  BONE, Pair, "Wing"},
	{Joint, {},                   {0.34, -0.155, 0.55}, {},           {}, Pair, "LegB"},
	{Limb,  {0.085, 0.45, 0},     {0.34, -0.38, 0.55},  {},           BONE, Pair, "LegB"},
	{Joint, {},                   {0.3, -0.1, -0.3},    {},           {}, Pair, "LegF"},
	{Limb,  {0.07, 0.53, 0},      {0.3, -0.33, -0.3},   {},           BONE, Pair, "LegF"},
	{Ball,  {0.3, 0.3, 0.4},      {0, 0.1, 1.12},       {8, 0, 0},    BONE},                    // tail
	{Ball,  {0.252, 0.252, 0.4},  {0, 0.07, 1.4},       {8, 0, 0},    BONE},
	{Ball,  {0.204, 0.204, 0.4},  {0, 0.04, 1.68},      {8, 0, 0},    BONE},
	{Ball,  {0.156, 0.156, 0.4},  {0, 0.01, 1.96},      {8, 0, 0},    BONE},
	{Ball,  {0.108, 0.108, 0.4},  {0, -0.02, 2.24},     {8, 0, 0},    BONE},
};
}  // namespace dragon

namespace wyvern {
constexpr Ink HIDE = tinted(-0.15, 0.7), MEMBRANE = tinted(-0.35, 0.9), HOT = glow({1, 0.45, 0.12}, 2), EYE = ink({0.95, 0.85, 0.25}, 0.2);
constexpr Recolour FIERY[] = {{Fire, EYE, ink({1, 0.6, 0.15}, 0.2)}};
constexpr Piece BODY[] = {
	{Ball,  {0.56, 0.66, 1.06},    {0, 0.18, 0.08},      {},           HIDE},
	{Tube,  {0.13, 0.44, 0.1},     {0, 0.62, -0.24},     {-34, 0, 0},  HIDE},                 // neck
	{Ball,  {0.29, 0.28, 0.6},     {0, 0.84, -0.48},     {},           HIDE},                 // head
	{Box,   {0.16, 0.07, 0.32},    {0, 0.76, -0.56},     {},           HIDE},                 // jaw
	{Ball,  {0.076, 0.076, 0.076}, {0.085, 0.92, -0.5},  {},           EYE, Pair},
	{Wedge, {0.06, 0.22, 0.05},    {0.1, 1.02, -0.32},   {26, 0, -14}, HIDE, Pair},           // horn
	{Wedge, {1.0, 1.5, 0.03},      {0.73, 0.88, 0.2},    {50, 90, 0},  MEMBRANE, Pair},
	{Wedge, {0.9, 1.1, 0.03},      {0.54, 0.7, 0.56},    {56, 58, 0},  MEMBRANE, Pair},
	{Tube,  {0.045, 1.55, 0.015},  {0.73, 0.9, 0.02},    {50, 99, 0},  HIDE, Pair},
	{Limb,  {0.07, 0.42, 0},       {0.19, -0.26, 0},     {0, 0, 6},    HIDE, Pair},
	{Box,   {0.16, 0.06, 0.26},    {0.19, -0.52, -0.08}, {},           HIDE, Pair},           // foot
	{Ball,  {0.26, 0.26, 0.38},    {0, 0.1, 0.45},       {13, 0, 0},   HIDE},                 // tail
	{Ball,  {0.212, 0.212, 0.38},  {0, 0.04, 0.71},      {13, 0, 0},   HIDE},
	{Ball,  {0.164, 0.164, 0.38},  {0, -0.02, 0.97},     {13, 0, 0},   HIDE},
	{Ball,  {0.116, 0.116, 0.38},  {0, -0.08, 1.23},     {13, 0, 0},   HIDE},
	{Ball,  {0.14, 0.07, 0.24},    {0, 0.79, -0.68},      {},           HOT, Once, "", Fire},  // burning maw
};
}  // namespace wyvern

namespace fairy {
constexpr Ink SKIN = ink({0.95, 0.8, 0.7}, 0.6), DRESS = tinted_glow(0, 0.5), HAIR = tinted(-0.45, 0.8), EYE = ink({0.08, 0.06, 0.08}, 0.2);
constexpr Ink WING = tinted_glass(0.5, 0.38), HALO = tinted_glass(0.4, 0.07);
constexpr Piece BODY[] = {
	{Ball, {0.17, 0.23, 0.17},  {0, 0.1, 0},         {},            DRESS},
	{Tube, {0.14, 0.18, 0.06},  {0, -0.06, 0},       {},            DRESS},
	{Ball, {0.19, 0.19, 0.19},  {0, 0.28, -0.01},    {},            SKIN},        // head
	{Ball, {0.215, 0.18, 0.21}, {0, 0.325, 0.02},     {},            HAIR},
	{Ball, {0.04, 0.055, 0.03}, {0.04, 0.275, -0.095}, {},            EYE, Pair},
	{Ball, {0.38, 0.015, 0.2},  {0.2, 0.24, 0.1},    {0, -24, 38},  WING, Pair},
	{Ball, {0.24, 0.015, 0.14}, {0.14, 0.04, 0.1},   {0, -24, -26}, WING, Pair},
	{Limb, {0.02, 0.14, 0},     {0.1, 0.1, -0.02},   {0, 0, 22},    SKIN, Pair},
	{Limb, {0.022, 0.16, 0},    {0.04, -0.24, 0},    {},            SKIN, Pair},
	{Ball, {0.48, 0.48, 0.48},  {0, 0.1, 0},         {},            HALO},
};
}  // namespace fairy

}  // namespace

std::span<const Species> species::winged() {
	static constexpr Species ALL[] = {
		{"bat", bat::BODY, {.hovers = 0.9}},
		{"bird", bird::BODY, {.hovers = 0.75, .recolours = bird::PHOENIX}},
		{"dragon", dragon::BODY, {.hovers = 1.65, .head = {0, 1.0, -1.3}}},
		{"wyvern", wyvern::BODY, {.hovers = 0.75, .recolours = wyvern::FIERY}},
		{"fairy", fairy::BODY, {.hovers = 0.75}},
	};
	return ALL;
}
