/*
 * Builds a horse from a constant table of pieces, handed in one call to Bricks, which puts them
 * under a fresh root node together with the caller's tint. The inks of coat, mane and tail follow
 * that tint, while hooves, leather and eyes have fixed colours. The caller owns the returned root.
 */
#include "models/beings/horse.h"

#include "models/bricks/pieces.h"

namespace {

constexpr Ink COAT = tinted(0, 0.8), DARK = tinted(-0.45, 0.75), HOOF = ink({0.12, 0.11, 0.1}, 0.6);
constexpr Ink LEATHER = ink({0.34, 0.2, 0.11}, 0.65), EYE = ink({0.06, 0.05, 0.06}, 0.3);

// Places are measured from the root, also for pieces that name a joint: a foreleg has its centre
// at 0.465 and is 0.93 tall, so it runs from the ground up to its joint at 0.93. Move a joint
// without its leg and hoof, and they turn about the wrong point. The saddle's top is 1.53 + 0.07 =
// 1.6, the height the header promises.
constexpr Piece BODY[] = {
	{Box,   {0.62, 0.66, 1.56},  {0, 1.15, 0},          {},          COAT},           // barrel
	{Box,   {0.58, 0.2, 0.62},   {0, 1.45, 0.42},       {},          DARK},           // shade over the rump
	{Box,   {0.34, 0.8, 0.36},   {0, 1.63, -0.66},      {-26, 0, 0}, COAT},           // neck
	{Box,   {0.3, 0.34, 0.62},   {0, 2.05, -1.02},      {-16, 0, 0}, COAT},           // head
	{Box,   {0.26, 0.2, 0.18},   {0, 1.93, -1.3},       {-16, 0, 0}, DARK},           // muzzle
	{Box,   {0.09, 0.18, 0.09},  {0.11, 2.27, -0.88},   {},          COAT, Pair},     // ears
	{Box,   {0.03, 0.08, 0.1},   {0.16, 2.09, -1.12},   {},          EYE, Pair},
	{Box,   {0.1, 0.22, 0.16},   {0, 1.67, -0.4},       {},          DARK},           // mane
	{Box,   {0.1, 0.22, 0.16},   {0, 1.78, -0.54},      {},          DARK},
	{Box,   {0.1, 0.22, 0.16},   {0, 1.89, -0.68},      {},          DARK},
	{Box,   {0.1, 0.22, 0.16},   {0, 2, -0.82},         {},          DARK},
	{Box,   {0.1, 0.22, 0.16},   {0, 2.11, -0.96},      {},          DARK},
	{Box,   {0.16, 0.56, 0.16},  {0, 1.25, 0.84},       {-22, 0, 0}, DARK},           // tail
	{Box,   {0.68, 0.14, 0.6},   {0, 1.53, 0.02},       {},          LEATHER},        // saddle
	{Box,   {0.7, 0.1, 0.12},    {0, 1.49, -0.3},       {},          LEATHER},
	{Joint, {},                  {0.24, 0.93, -0.52},   {},          {}, Pair, "LegF"},
	{Box,   {0.19, 0.93, 0.19},  {0.24, 0.465, -0.52},  {},          COAT, Pair, "LegF"},
	{Box,   {0.22, 0.12, 0.24},  {0.24, 0.06, -0.52},   {},          HOOF, Pair, "LegF"},
	{Joint, {},                  {0.24, 0.93, 0.52},    {},          {}, Pair, "LegB"},
	{Box,   {0.19, 0.93, 0.19},  {0.24, 0.465, 0.52},   {},          COAT, Pair, "LegB"},
	{Box,   {0.22, 0.12, 0.24},  {0.24, 0.06, 0.52},    {},          HOOF, Pair, "LegB"},
};

}  // namespace

std::unique_ptr<Node> horse(Models& models, const Colour& tint) {
	auto root = std::make_unique<Node>("Horse");
	Bricks(models, *root).add(BODY, tint);
	return root;
}
