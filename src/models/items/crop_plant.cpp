/*
 * Builds a plant for a field from small tables of pieces. The crop's habit picks a row of GROWTHS,
 * the stage sets how large its pieces are drawn, and a ripe plant also gets the harvested item as
 * a child node. Upright plants grow in height, while creeping ones keep a height of 1 and change
 * little in size.
 */
#include "models/items/crop_plant.h"

#include "models/bricks/pieces.h"
#include "models/items/item_prop.h"
#include "models/items/prop_kinds.h"

using PropKinds::Habit;

namespace {

constexpr Ink LEAF = ink({0.3, 0.6, 0.24}, 0.7), LITE = ink({0.44, 0.72, 0.32}, 0.7), STEM = ink({0.36, 0.54, 0.24}, 0.7), BLOOM = ink({0.98, 0.86, 0.4}, 0.7);

// All plants here are one metre high and get scaled to their height. Creeping ones have their full width from the first
// day.
constexpr Piece ROOT[] = {
	{Ball, {0.16, 1, 0.06},    {0.16, 0.48, 0},  {0, 0, -24},  LEAF, Six},
	{Ball, {0.12, 0.8, 0.05},  {0.06, 0.5, 0},   {0, 30, -10}, LITE, Five},
};
constexpr Piece STALK[] = {
	{Tube, {0.026, 1, 0.014},  {0, 0.5, 0},      {},           STEM},
	{Ball, {0.4, 0.03, 0.08},  {0.17, 0.42, 0},  {0, 0, 36},   LEAF, Three},
	{Ball, {0.36, 0.03, 0.07}, {0.15, 0.64, 0},  {0, 60, 42},  LITE, Three},
	{Ball, {0.24, 0.03, 0.06}, {0.09, 0.86, 0},  {0, 20, 54},  LITE, Three},
};
constexpr Piece BUSH[] = {
	{Tube,   {0.04, 1, 0.02},    {0, 0.5, 0},      {}, STEM},
	{Leaves, {0.62, 0.42, 0.62}, {0, 0.76, 0},     {}, LEAF},
	{Leaves, {0.4, 0.3, 0.4},    {0.22, 0.46, 0},  {}, LITE, Three},
	{Ball,   {0.06, 0.06, 0.06}, {0.28, 0.84, 0},  {}, BLOOM, Three},
};
constexpr Piece HEAD[] = {
	{Ball, {0.24, 0.03, 0.18}, {0.11, 0.045, 0}, {0, 0, 20},  LEAF, Five},
	{Ball, {0.16, 0.03, 0.13}, {0.06, 0.08, 0},  {0, 36, 42}, LITE, Five},
};
constexpr Piece VINE[] = {
	{Tube, {0.012, 0.28, 0.008}, {0.13, 0.02, 0},     {0, 0, 90},  STEM, Three},
	{Ball, {0.15, 0.025, 0.13},  {0.13, 0.055, 0.05}, {8, 0, 12},  LEAF, Three},
	{Ball, {0.14, 0.025, 0.12},  {0.25, 0.05, -0.03}, {-8, 0, -6}, LITE, Three},
	{Ball, {0.12, 0.025, 0.1},   {0.03, 0.075, 0.02}, {0, 0, 16},  LITE, Three},
	{Ball, {0.04, 0.03, 0.04},   {0.19, 0.08, 0.01},  {},          BLOOM, Three},
};

struct Growth {
	Habit                  habit;
	std::span<const Piece> pieces;
	bool                   creeps;
	double                 fruit;  // its scale
	Vec3                   at;     // where the fruit is; y counts in heights of the plant, except for creeping plants
};
// crop_plant walks down these rows until the habit fits and doesn't look for an end, so a new
// Habit needs its row here before habit_of may return it.
constexpr Growth GROWTHS[] = {
	{Habit::Root,  ROOT,  false, 1.15, {0, -0.55, 0}},  // half in the soil
	{Habit::Head,  HEAD,  true,  1.2,  {0, 0.01, 0}},
	{Habit::Vine,  VINE,  true,  1,    {0.14, 0, 0.1}},
	{Habit::Stalk, STALK, false, 0.8,  {0.07, 0.45, 0}},
	{Habit::Bush,  BUSH,  false, 0.7,  {0.12, 0.4, 0.12}},
};

}  // namespace

std::unique_ptr<Node> crop_plant(Models& models, const std::string& crop, const Item& item, int stage, bool ripe) {
	auto          plant = std::make_unique<Node>("Plant");
	const Habit   habit = PropKinds::habit_of(crop);
	const Growth* grows = GROWTHS;
	while (grows->habit != habit) grows++;

	// Stages 0, 1 and 2 give 1/3, 2/3 and 1. A stage of 7 counts as 2 and a negative one as 0, so
	// a plant never shrinks to nothing.
	const double grown  = (clamp(stage, 0, 2) + 1) / 3.0;
	const double height = grows->creeps ? 1 : PropKinds::height_of(habit) * grown;
	// A creeping plant starts at 0.7 + 0.3 / 3 = 0.8 of its size, then has 0.9 and 1.
	Bricks(models, *plant).add(grows->pieces, {}, 0, grows->creeps ? 0.7 + 0.3 * grown : height);
	if (!ripe || crop.empty()) return plant;

	auto fruit = item_prop(models, crop, item, grows->fruit);
	// Only y is multiplied: at a height of 0.6 a root crop sits at -0.55 * 0.6 = -0.33. Creeping
	// plants have height 1 here, so their y stays in metres.
	fruit->at(grows->at * Vec3{1, height, 1});
	plant->add(std::move(fruit));
	return plant;
}
