// Wisps, ghosts, treants, scarecrows, golems, machines and the thing with six arms.
#include "models/beings/species.h"

namespace {

namespace wisp {
constexpr Ink CORE = tinted_glow(0.45, 2.6), HALO = tinted_glass(0, 0.26), FAINT = tinted_glass(0, 0.14);
constexpr Piece BODY[] = {
	{Ball, {0.4, 0.4, 0.4},       {0, 0.34, 0},             {}, CORE},
	{Ball, {0.68, 0.68, 0.68},    {0, 0.34, 0},             {}, HALO},
	{Ball, {0.88, 1.012, 0.88},   {0, 0.3, 0},              {}, FAINT},
	{Ball, {0.26, 0.26, 0.26},    {0, 0.04, 0.06},          {}, HALO},   // drops trailing behind
	{Ball, {0.204, 0.204, 0.204}, {0.0595, -0.09, -0.0077}, {}, HALO},
	{Ball, {0.148, 0.148, 0.148}, {-0.0153, -0.22, -0.058}, {}, HALO},
	{Ball, {0.092, 0.092, 0.092}, {-0.0555, -0.35, 0.0227}, {}, HALO},
	{Ball, {0.09, 0.09, 0.09},    {0.34, 0.42, 0},          {}, CORE},   // sparks
	{Ball, {0.09, 0.09, 0.09},    {-0.17, 0.52, 0.2944},    {}, CORE},
	{Ball, {0.09, 0.09, 0.09},    {-0.17, 0.42, -0.2944},   {}, CORE},
};
}  // namespace wisp

namespace ghost {
constexpr Ink MIST = tinted_glass(0.3, 0.55), THIN = tinted_glass(0.2, 0.26), HOLLOW = ink({0.1, 0.13, 0.2});
constexpr Ink IRON = ink({0.42, 0.42, 0.46}, 0.6, 0.8);
constexpr Piece BODY[] = {
	{Ball,  {0.52, 0.572, 0.52},   {0, 0.46, 0},         {},          MIST},
	{Tube,  {0.3, 0.6, 0.22},      {0, 0.02, 0},         {},          MIST},
	{Tube,  {0.36, 0.42, 0.3},     {0, -0.48, 0},        {},          THIN},
	{Wedge, {0.22, 0.3, 0.22},     {-0.16, -0.8, 0},     {180, 0, 0}, THIN},                     // tatters
	{Wedge, {0.22, 0.3, 0.22},     {0, -0.8, 0},         {180, 0, 0}, THIN},
	{Wedge, {0.22, 0.3, 0.22},     {0.16, -0.8, 0},      {180, 0, 0}, THIN},
	{Ball,  {0.11, 0.16, 0.06},    {0.1, 0.51, -0.235},  {},          HOLLOW, Pair},             // eyes
	{Ball,  {0.1, 0.13, 0.06},     {0, 0.33, -0.225},    {},          HOLLOW},                   // mouth
	{Limb,  {0.052, 0.42, 0},      {0.3, 0.16, -0.1},    {24, 0, 22}, MIST, Pair},
	{Limb,  {0.034, 0.26, 0},      {-0.2, 0.22, -0.3},   {0, 0, 45},  IRON, Once, "", Chained},  // chain
	{Limb,  {0.046, 0.26, 0},      {-0.04, 0.06, -0.33}, {0, 0, 45},  IRON, Once, "", Chained},
	{Limb,  {0.034, 0.26, 0},      {0.12, -0.1, -0.36},  {0, 0, 45},  IRON, Once, "", Chained},
	{Limb,  {0.046, 0.26, 0},      {0.28, -0.26, -0.39}, {0, 0, 45},  IRON, Once, "", Chained},
	{Box,   {0.16, 0.16, 0.16},    {0.41, -0.43, -0.41}, {},          IRON, Once, "", Chained},  // weight
};
}  // namespace ghost

namespace treant {
constexpr Ink BARK = ink({0.34, 0.25, 0.17}, 1), LEAF = tinted(-0.1, 0.95), MOUTH = ink({0.14, 0.1, 0.07}), EYE = ink({0.95, 0.85, 0.35}, 0.2);
constexpr Piece BODY[] = {
	{Tube, {0.42, 1.6, 0.3},      {0, 0.1, 0},          {},          BARK},
	{Tube, {0.1, 0.9, 0.1},       {0.42, 0.42, 0},      {0, 0, 46},  BARK, Pair},  // arm
	{Tube, {0.08, 0.55, 0.08},    {0.78, -0.05, -0.08}, {20, 0, 20}, BARK, Pair},
	{Tube, {0.16, 0.6, 0.16},     {0.2, -0.9, 0},       {0, 0, 6},   BARK, Pair},  // root
	{Leaves, {1.6, 1.1, 1.6},     {0, 1.15, 0},         {},          LEAF},
	{Leaves, {0.9, 0.84, 0.9},    {0.45, 0.92, -0.25},  {0, 70, 0},  LEAF},
	{Leaves, {0.82, 0.8, 0.82},   {-0.42, 1, 0.28},     {0, 150, 0}, LEAF},
	{Ball, {0.15, 0.15, 0.15},    {0.16, 0.42, -0.34},  {},          EYE, Pair},
	{Box,  {0.26, 0.05, 0.04},    {0, 0.22, -0.36},     {},          MOUTH},
};
}  // namespace treant

namespace scarecrow {
constexpr Ink POLE = ink({0.44, 0.32, 0.2}, 1), SACK = ink({0.82, 0.74, 0.5}, 1), CLOTH = tinted(-0.15, 1);
constexpr Ink STRAW = ink({0.88, 0.76, 0.36}, 1), STITCH = ink({0.1, 0.08, 0.06});
constexpr Piece BODY[] = {
	{Tube, {0.055, 1.7, 0.055},   {0, -0.1, 0},         {},         POLE},
	{Box,  {1.25, 0.09, 0.09},    {0, 0.44, 0},         {},         POLE},
	{Box,  {0.44, 0.62, 0.26},    {0, 0.2, 0},          {},         CLOTH},
	{Ball, {0.38, 0.44, 0.38},    {0, 0.82, 0},         {},         SACK},          // head
	{Tube, {0.05, 0.1, 0.05},     {0, 0.57, 0},         {},         CLOTH},         // neck
	{Tube, {0.36, 0.2, 0.05},     {0, 1.02, 0},         {},         STRAW},         // hat
	{Ball, {0.072, 0.072, 0.072}, {0.075, 0.86, -0.17}, {},         STITCH, Pair},
	{Box,  {0.16, 0.04, 0.02},    {0, 0.74, -0.18},     {},         STITCH},        // mouth
	{Box,  {0.42, 0.14, 0.14},    {0.38, 0.44, 0},      {0, 0, -6}, CLOTH, Pair},   // sleeve
	{Limb, {0.045, 0.22, 0},      {0.64, 0.4, 0},       {0, 0, 90}, STRAW, Pair},   // hand
	{Limb, {0.045, 0.24, 0},      {0.1, -0.18, 0},      {0, 0, 20}, STRAW, Pair},   // leg
};
}  // namespace scarecrow

namespace golem {
constexpr Ink ROCK = tinted(-0.45, 1), CORE = glow({1, 0.45, 0.1}, 2.2), EYE = ink({1, 0.6, 0.15}, 0.2);
constexpr Piece BODY[] = {
	{Stone, {1.15, 1.05, 0.84},  {0, 0.36, 0},        {0, 20, 8},   ROCK},               // chest
	{Stone, {0.8, 0.5, 0.64},    {0, -0.15, 0},       {0, 70, 0},   ROCK},
	{Stone, {0.56, 0.5, 0.54},   {0, 0.93, -0.04},    {0, 130, 0},  ROCK},               // head
	{Box,   {0.44, 0.1, 0.2},    {0, 1.02, -0.2},     {10, 0, 0},   ROCK},               // brow
	{Ball,  {0.4, 0.4, 0.2},     {0, 0.36, -0.36},    {},           CORE},
	{Ball,  {0.1, 0.08, 0.08},   {0.1, 0.94, -0.27},  {},           EYE, Pair},
	{Stone, {0.5, 0.42, 0.5},    {0.56, 0.74, 0},     {0, 40, 0},   ROCK, Pair},         // shoulder
	{Joint, {},                  {0.62, 0.72, 0},     {},           {}, Pair, "Arm"},
	{Stone, {0.38, 0.66, 0.42},  {0.64, 0.38, 0},     {0, 0, 6},    ROCK, Pair, "Arm"},
	{Stone, {0.46, 0.52, 0.5},   {0.68, -0.12, -0.03}, {0, 100, 0}, ROCK, Pair, "Arm"},  // fist
	{Joint, {},                  {0.24, -0.3, 0},     {},           {}, Pair, "Leg"},
	{Stone, {0.4, 0.6, 0.46},    {0.24, -0.52, 0},    {0, 30, 0},   ROCK, Pair, "Leg"},
	{Stone, {0.46, 0.36, 0.58},  {0.25, -0.88, -0.05}, {},          ROCK, Pair, "Leg"},  // foot
	{Box,   {0.1, 0.3, 0.1},     {0.2, 0.5, 0.36},    {},           CORE, Pair},         // vent on the back
};
}  // namespace golem

namespace machine {
constexpr Ink FRAME = tinted(-0.25, 0.35, 0.85), PANEL = tinted(0.15, 0.45, 0.6), RUBBER = ink({0.14, 0.13, 0.14}, 0.95), LAMP = glow({0.95, 0.3, 0.2}, 2.4);
constexpr Piece BODY[] = {
	{Box,  {0.7, 0.6, 0.52},   {0, 0.2, 0},         {},          FRAME},
	{Box,  {0.48, 0.14, 0.34}, {0, 0.26, -0.24},    {},          PANEL},
	{Box,  {0.36, 0.26, 0.3},  {0, 0.64, -0.04},    {},          FRAME},         // cab
	{Box,  {0.3, 0.08, 0.02},  {0, 0.66, -0.2},     {},          LAMP},          // instead of eyes
	{Tube, {0.02, 0.3, 0.02},  {0.1, 0.9, 0.02},    {},          FRAME},         // antenna
	{Ball, {0.09, 0.09, 0.09}, {0.1, 1.06, 0.02},   {},          LAMP},
	{Box,  {0.24, 0.1, 0.1},   {0, 0.52, 0.28},     {},          PANEL},
	{Tube, {0.24, 0.16, 0.24}, {0.34, -0.15, -0.2}, {0, 0, 90},  RUBBER, Pair},  // wheels
	{Tube, {0.24, 0.16, 0.24}, {0.34, -0.15, 0.22}, {0, 0, 90},  RUBBER, Pair},
	{Tube, {0.1, 0.06, 0.1},   {0.42, -0.15, -0.2}, {0, 0, 90},  PANEL, Pair},   // hub
	{Box,  {0.34, 0.11, 0.11}, {0.48, 0.34, -0.1},  {},          FRAME, Pair},   // arm
	{Box,  {0.09, 0.16, 0.09}, {0.68, 0.4, -0.18},  {0, 0, 20},  PANEL, Pair},   // claw
	{Box,  {0.09, 0.16, 0.09}, {0.68, 0.26, -0.18}, {0, 0, -20}, PANEL, Pair},
	{Tube, {0.12, 0.85, 0.09}, {0, 0.4, -0.66},     {-90, 0, 0}, FRAME, Once, "", Gun},
	{Tube, {0.13, 0.1, 0.13},  {0, 0.4, -1.08},     {-90, 0, 0}, LAMP, Once, "", Gun},
};
}  // namespace machine

namespace tentacle {
constexpr Ink FLESH = tinted(-0.2, 0.55), DARK = tinted(-0.5, 0.55), EYE = glow({0.95, 0.85, 0.3}, 1.6), PUPIL = ink({0.06, 0.04, 0.06}, 0.2);
constexpr Piece BODY[] = {
	{Ball, {0.8, 0.76, 0.8},      {0, 0.26, 0},            {},            FLESH},
	{Ball, {0.598, 0.364, 0.598}, {0, 0.02, 0},            {},            DARK},
	{Ball, {0.3, 0.3, 0.165},     {0, 0.34, -0.34},        {},            EYE},
	{Ball, {0.14, 0.196, 0.07},   {0, 0.34, -0.41},        {},            PUPIL},
	{Limb, {0.07, 0.44, 0},       {0.3, 0.1, 0},           {0, 0, 58},    FLESH},  // six arms, from the body outward
	{Limb, {0.048, 0.4, 0},       {0.62, -0.14, 0},        {0, 0, 70},    DARK},
	{Ball, {0.09, 0.09, 0.09},    {0.84, -0.24, 0},        {},            DARK},
	{Limb, {0.07, 0.44, 0},       {0.15, 0.1, 0.2598},     {0, -60, 58},  FLESH},
	{Limb, {0.048, 0.4, 0},       {0.31, -0.14, 0.5369},   {0, -60, 70},  DARK},
	{Ball, {0.09, 0.09, 0.09},    {0.42, -0.24, 0.7275},   {},            DARK},
	{Limb, {0.07, 0.44, 0},       {-0.15, 0.1, 0.2598},    {0, -120, 58}, FLESH},
	{Limb, {0.048, 0.4, 0},       {-0.31, -0.14, 0.5369},  {0, -120, 70}, DARK},
	{Ball, {0.09, 0.09, 0.09},    {-0.42, -0.24, 0.7275},  {},            DARK},
	{Limb, {0.07, 0.44, 0},       {-0.3, 0.1, 0},          {0, -180, 58}, FLESH},
	{Limb, {0.048, 0.4, 0},       {-0.62, -0.14, 0},       {0, -180, 70}, DARK},
	{Ball, {0.09, 0.09, 0.09},    {-0.84, -0.24, 0},       {},            DARK},
	{Limb, {0.07, 0.44, 0},       {-0.15, 0.1, -0.2598},   {0, -240, 58}, FLESH},
	{Limb, {0.048, 0.4, 0},       {-0.31, -0.14, -0.5369}, {0, -240, 70}, DARK},
	{Ball, {0.09, 0.09, 0.09},    {-0.42, -0.24, -0.7275}, {},            DARK},
	{Limb, {0.07, 0.44, 0},       {0.15, 0.1, -0.2598},    {0, -300, 58}, FLESH},
	{Limb, {0.048, 0.4, 0},       {0.31, -0.14, -0.5369},  {0, -300, 70}, DARK},
	{Ball, {0.09, 0.09, 0.09},    {0.42, -0.24, -0.7275},  {},            DARK},
};
}  // namespace tentacle

}  // namespace

std::span<const Species> species::spirits() {
	static constexpr Species ALL[] = {
		{"wisp", wisp::BODY, {.hovers = 0.75}},
		{"ghost", ghost::BODY, {.hovers = 1.05}},
		{"treant", treant::BODY},
		{"scarecrow", scarecrow::BODY},
		{"golem", golem::BODY},
		{"machine", machine::BODY},
		{"tentacle", tentacle::BODY},
	};
	return ALL;
}
