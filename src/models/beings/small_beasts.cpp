// Rabbits, moles, frogs, sheep, boars and the wolf family.
#include "models/beings/species.h"

namespace {

namespace rabbit {
constexpr Ink FUR = tinted(0, 0.95), BELLY = tinted(0.35, 0.95), PINK = ink({0.92, 0.62, 0.62}, 0.8), EYE = ink({0.1, 0.05, 0.06}, 0.2);
constexpr Ink WHITE = ink({0.97, 0.96, 0.93}, 0.4);
constexpr Piece BODY[] = {
	{Ball,  {0.578, 0.544, 0.782},  {0, 0, 0.06},         {},          FUR},
	{Ball,  {0.46, 0.42, 0.62},     {0, -0.09, 0},        {},          BELLY},
	{Ball,  {0.38, 0.38, 0.4},      {0, 0.16, -0.3},      {},          FUR},                       // head
	{Ball,  {0.155, 0.1225, 0.165}, {0, 0.095, -0.46},    {},          BELLY},                     // muzzle
	{Box,   {0.045, 0.06, 0.015},   {0, 0.04, -0.525},    {},          WHITE},                     // two long teeth
	{Ball,  {0.07, 0.05, 0.05},     {0.115, 0.11, -0.44}, {},          PINK, Pair},                // cheek
	{Ball,  {0.06, 0.06, 0.06},     {0, 0.11, -0.52},     {},          PINK},
	{Ball,  {0.098, 0.112, 0.09},   {0.092, 0.215, -0.43}, {},         EYE, Pair},
	{Ball,  {0.032, 0.032, 0.032},  {0.106, 0.245, -0.47}, {},         WHITE, Pair},               // a glint
	{Ball,  {0.17, 0.17, 0.0595},   {0.13, 0.31, -0.28},  {},          FUR, Pair, "", Rodent},     // ear
	{Tube,  {0.018, 0.55, 0.018},   {0, 0.02, 0.4},       {64, 0, 0},  PINK, Once, "", Rodent},    // tail
	{Limb,  {0.05, 0.3, 0},         {0.09, 0.42, -0.26},  {-12, 0, 9}, FUR, Pair, "", -Rodent},    // ear
	{Ball,  {0.2, 0.2, 0.2},        {0, -0.02, 0.47},     {},          BELLY, Once, "", -Rodent},  // tail
	{Joint, {},                     {0.15, -0.19, -0.16}, {},          {}, Pair, "LegF"},
	{Limb,  {0.055, 0.14, 0},       {0.15, -0.26, -0.16}, {},          FUR, Pair, "LegF"},
	{Joint, {},                     {0.16, -0.16, 0.16},  {},          {}, Pair, "LegB"},
	{Limb,  {0.07, 0.16, 0},        {0.16, -0.24, 0.16},  {},          FUR, Pair, "LegB"},
};
}  // namespace rabbit

namespace mole {
constexpr Ink FUR = tinted(-0.15, 0.95), PINK = ink({0.9, 0.6, 0.58}, 0.7), CLAW = ink({0.88, 0.86, 0.78}, 0.5), EYE = ink({0.08, 0.06, 0.06}, 0.2);
constexpr Piece BODY[] = {
	{Ball,  {0.612, 0.578, 0.884}, {0, -0.02, 0.08},     {},            FUR},
	{Ball,  {0.418, 0.396, 0.44},  {0, 0.02, -0.34},     {},            FUR},         // head
	{Ball,  {0.13, 0.11, 0.2},     {0, 0, -0.55},        {},            PINK},        // snout
	{Ball,  {0.07, 0.07, 0.06},    {0.075, 0.085, -0.525}, {},          EYE, Pair},
	{Ball,  {0.11, 0.11, 0.044},   {0.17, 0.16, -0.26},  {},            FUR, Pair},   // ear
	{Ball,  {0.2, 0.12, 0.22},     {0.19, -0.24, -0.24}, {0, -20, 0},   PINK, Pair},  // paws for digging
	{Wedge, {0.17, 0.14, 0.04},    {0.21, -0.26, -0.38}, {-90, -20, 0}, CLAW, Pair},
	{Limb,  {0.055, 0.14, 0},      {0.17, -0.26, 0.24},  {},            FUR, Pair},
	{Tube,  {0.02, 0.2, 0.02},     {0, 0.02, 0.56},      {-58, 0, 0},   PINK},        // tail
};
}  // namespace mole

namespace frog {
constexpr Ink SKIN = tinted(0, 0.5), BELLY = tinted(0.45, 0.5), IRIS = ink({0.95, 0.85, 0.25}, 0.2), PUPIL = ink({0.05, 0.05, 0.05}, 0.1);
constexpr Piece BODY[] = {
	{Ball, {0.966, 0.5704, 1.058}, {0, -0.05, 0},        {},         SKIN},
	{Ball, {0.74, 0.4, 0.84},      {0, -0.15, -0.08},    {},         BELLY},
	{Ball, {0.44, 0.3, 0.38},      {0, 0.06, -0.36},     {},         SKIN},         // head
	{Ball, {0.19, 0.19, 0.19},     {0.13, 0.2, -0.3},    {},         SKIN, Pair},   // bulge of the eye
	{Ball, {0.11, 0.11, 0.11},     {0.14, 0.23, -0.355}, {},         IRIS, Pair},
	{Ball, {0.056, 0.056, 0.056},  {0.15, 0.24, -0.395}, {},         PUPIL, Pair},
	{Ball, {0.42, 0.03, 0.37},     {0, 0.055, -0.375},   {},          PUPIL},        // a wide mouth
	{Ball, {0.24, 0.28, 0.44},     {0.42, -0.15, 0.2},   {0, 20, 0},  SKIN, Pair},   // hind leg, folded
	{Ball, {0.2, 0.1, 0.36},       {0.47, -0.28, 0.08},  {0, -20, 0}, SKIN, Pair},
	{Limb, {0.05, 0.24, 0},        {0.27, -0.21, -0.3},  {0, 0, 16},  SKIN, Pair},
	{Ball, {0.17, 0.05, 0.2},      {0.3, -0.315, -0.35}, {0, -20, 0}, SKIN, Pair},
};
}  // namespace frog

namespace sheep {
constexpr Ink WOOL = tinted(0.3, 1), FACE = tinted(-0.55), EYE = ink({0.06, 0.05, 0.05}, 0.2), HORN = ink({0.3, 0.25, 0.18}, 0.6);
constexpr Piece BODY[] = {
	{Ball, {0.722, 0.722, 0.95},  {0, 0.06, 0.04},     {}, WOOL},
	{Ball, {0.52, 0.52, 0.52},    {0, 0.24, -0.18},    {}, WOOL},
	{Ball, {0.48, 0.48, 0.48},    {0, 0.14, 0.34},     {}, WOOL},
	{Ball, {0.272, 0.304, 0.352}, {0, 0.18, -0.46},    {}, FACE},
	{Ball, {0.4, 0.3, 0.34},      {0, 0.34, -0.4},     {}, WOOL},        // cap
	{Ball, {0.08, 0.085, 0.07},   {0.072, 0.22, -0.6}, {}, EYE, Pair},
	{Ball, {0.14, 0.07, 0.126},   {0.16, 0.22, -0.42}, {}, FACE, Pair},  // ear
	{Limb, {0.048, 0.34, 0},      {0.16, -0.34, -0.2}, {}, FACE, Pair},
	{Limb, {0.048, 0.34, 0},      {0.17, -0.34, 0.24}, {}, FACE, Pair},
	{Tube, {0.065, 0.3, 0.045},   {0.13, 0.56, -0.4},  {18, 0, -16}, HORN, Pair, "", Horned},
	{Tube, {0.045, 0.34, 0.005},  {0.2, 0.72, -0.22},  {72, 0, -16}, HORN, Pair, "", Horned},
};
}  // namespace sheep

namespace boar {
constexpr Ink HIDE = tinted(-0.2, 0.95), DARK = tinted(-0.5, 0.95), TUSK = ink({0.92, 0.9, 0.8}, 0.4), EYE = ink({0.9, 0.35, 0.2}, 0.2);
constexpr Piece BODY[] = {
	{Ball,  {0.798, 0.756, 1.134}, {0, 0.02, 0.1},        {},            HIDE},
	{Ball,  {0.476, 0.504, 0.56},  {0, -0.02, -0.44},     {},            HIDE},                // head, hanging low
	{Ball,  {0.238, 0.21, 0.252},  {0, -0.08, -0.66},     {},            DARK},                // snout
	{Ball,  {0.08, 0.08, 0.07},    {0.11, 0.085, -0.65},  {},            EYE, Pair},
	{Tube,  {0.026, 0.17, 0},      {0.11, -0.05, -0.71},  {-18, 0, -24}, TUSK, Pair},
	{Wedge, {0.09, 0.13, 0.03},    {0.17, 0.2, -0.4},     {-12, 0, -18}, HIDE, Pair},          // ear
	{Joint, {},                    {0.19, -0.2, -0.28},   {},            {}, Pair, "LegF"},
	{Limb,  {0.065, 0.24, 0},      {0.19, -0.32, -0.28},  {},            DARK, Pair, "LegF"},
	{Joint, {},                    {0.2, -0.2, 0.3},      {},            {}, Pair, "LegB"},
	{Limb,  {0.07, 0.24, 0},       {0.2, -0.32, 0.3},     {},            DARK, Pair, "LegB"},
	{Wedge, {0.05, 0.16, 0.1},     {0, 0.36, -0.24},      {},            DARK},                // mane
	{Wedge, {0.05, 0.16, 0.1},     {0, 0.36, -0.02},      {},            DARK},
	{Wedge, {0.05, 0.16, 0.1},     {0, 0.36, 0.2},        {},            DARK},
	{Joint, {},                    {0, 0.099, 0.609},     {},            {}, Once, "Tail"},
	{Tube,  {0.02, 0.16, 0.02},    {0, 0.16, 0.66},       {40, 0, 0},    DARK, Once, "Tail"},
};
}  // namespace boar

namespace beast {
constexpr Ink FUR = tinted(0, 0.95), DARK = tinted(-0.35, 0.95), BELLY = tinted(0.35, 0.95), NOSE = ink({0.08, 0.07, 0.07}, 0.3), BLAZE = glow({1, 0.42, 0.12}, 2);
constexpr Ink EYE = ink({0.85, 0.75, 0.25}, 0.2);
constexpr Recolour MAGMA[] = {{Fire, EYE, ink({0.95, 0.55, 0.15}, 0.2)}};
constexpr Piece BODY[] = {
	{Ball,  {0.46, 0.46, 1.06},     {0, 0.06, 0.08},     {},            FUR},
	{Ball,  {0.56, 0.6, 0.6},       {0, 0.08, -0.24},    {},            FUR},                    // chest
	{Ball,  {0.5, 0.5, 0.52},       {0, 0.06, 0.36},     {},            FUR},                    // hips
	{Ball,  {0.46, 0.4, 0.92},      {0, -0.06, 0.04},    {},            BELLY},
	{Ball,  {0.46, 0.5, 0.42},      {0, 0.2, -0.42},     {-30, 0, 0},   DARK},                   // ruff
	{Ball,  {0.38, 0.36, 0.42},     {0, 0.31, -0.58},    {},            FUR},                    // head
	{Ball,  {0.19, 0.16, 0.38},     {0, 0.24, -0.78},    {},            DARK},                   // muzzle
	{Ball,  {0.064, 0.06, 0.064},   {0, 0.28, -0.95},    {},            NOSE},
	{Ball,  {0.086, 0.092, 0.06},   {0.094, 0.36, -0.75}, {0, -25, 0},  EYE, Pair},
	{Wedge, {0.13, 0.21, 0.05},     {0.12, 0.52, -0.52}, {-10, 0, -10}, FUR, Pair},              // ear
	{Joint, {},                     {0.2, -0.11, -0.34}, {},            {}, Pair, "LegF"},
	{Tube,  {0.05, 0.34, 0.085},    {0.2, -0.25, -0.32}, {},            FUR, Pair, "LegF"},
	{Ball,  {0.14, 0.09, 0.2},      {0.2, -0.41, -0.36}, {},            DARK, Pair, "LegF"},     // paw
	{Joint, {},                     {0.21, -0.11, 0.36}, {},            {}, Pair, "LegB"},
	{Ball,  {0.2, 0.36, 0.28},      {0.2, -0.08, 0.38},  {14, 0, 0},    FUR, Pair, "LegB"},      // thigh
	{Tube,  {0.045, 0.26, 0.07},    {0.21, -0.28, 0.42}, {-10, 0, 0},   FUR, Pair, "LegB"},
	{Ball,  {0.14, 0.09, 0.2},      {0.21, -0.41, 0.38}, {},            DARK, Pair, "LegB"},
	{Joint, {},                     {0, 0.079, 0.424},   {},            {}, Once, "Tail"},
	{Ball,  {0.16, 0.5, 0.16},      {0, 0.24, 0.66},     {52, 0, 0},    FUR, Once, "Tail"},
	{Ball,  {0.12, 0.22, 0.12},     {0, 0.36, 0.82},     {52, 0, 0},    DARK, Once, "Tail"},
	{Ball,  {0.13, 0.26, 0.96},     {0, 0.27, 0.1},      {},            BLAZE, Once, "", Fire},  // burning spine
};
}  // namespace beast

}  // namespace

std::span<const Species> species::small_beasts() {
	static constexpr Species ALL[] = {
		{"rabbit", rabbit::BODY},
		{"rodent", rabbit::BODY, {.looks = bit(Rodent)}},
		{"mole", mole::BODY},
		{"frog", frog::BODY},
		{"sheep", sheep::BODY},
		{"boar", boar::BODY},
		{"beast", beast::BODY, {.recolours = beast::MAGMA}},
	};
	return ALL;
}
