#include "models/places/furniture.h"

#include "models/bricks/pieces.h"

namespace {

constexpr Ink WOOD = tinted(0, 0.9), DARK = tinted(-0.35, 0.9), BRASS = ink({0.85, 0.72, 0.3}, 0.4, 0.8);

constexpr Ink   SHEET = tinted(0.15, 0.95), PILLOW = ink({0.95, 0.94, 0.9}, 0.95);
constexpr Piece BED[] = {
	{Box, {0.86, 0.16, 0.94}, {0, -0.34, 0},      {}, WOOD},
	{Box, {0.82, 0.14, 0.66}, {0, -0.19, 0.1},    {}, SHEET},
	{Box, {0.62, 0.14, 0.22}, {0, -0.18, -0.32},  {}, PILLOW},
	{Box, {0.86, 0.34, 0.08}, {0, -0.15, -0.45},  {}, DARK},
};
constexpr Piece TABLE[] = {
	{Box, {0.94, 0.1, 0.94},  {0, 0.05, 0},         {}, WOOD},
	{Box, {0.1, 0.5, 0.1},    {0.36, -0.25, -0.36}, {}, DARK, Pair},
	{Box, {0.1, 0.5, 0.1},    {0.36, -0.25, 0.36},  {}, DARK, Pair},
};
constexpr Piece CHAIR[] = {
	{Box, {0.52, 0.08, 0.52}, {0, -0.16, 0},       {}, WOOD},
	{Box, {0.52, 0.56, 0.08}, {0, 0.1, -0.22},     {}, WOOD},
	{Box, {0.07, 0.3, 0.07},  {0.2, -0.35, -0.2},  {}, DARK, Pair},
	{Box, {0.07, 0.3, 0.07},  {0.2, -0.35, 0.2},   {}, DARK, Pair},
};
constexpr Ink   BOOKS[] = {ink({0.5, 0.28, 0.32}), ink({0.62, 0.28, 0.32}), ink({0.74, 0.28, 0.32}), ink({0.86, 0.28, 0.32})};
constexpr Piece SHELF[] = {
	{Box, {0.9, 0.98, 0.12},  {0, 0, -0.4},         {}, WOOD},
	{Box, {0.9, 0.06, 0.36},  {0, -0.36, -0.22},    {}, WOOD},
	{Box, {0.9, 0.06, 0.36},  {0, -0.02, -0.22},    {}, WOOD},
	{Box, {0.9, 0.06, 0.36},  {0, 0.32, -0.22},     {}, WOOD},
	{Box, {0.08, 0.24, 0.2},  {-0.28, -0.21, -0.22}, {}, BOOKS[0]},
	{Box, {0.08, 0.24, 0.2},  {-0.11, -0.21, -0.22}, {}, BOOKS[1]},
	{Box, {0.08, 0.24, 0.2},  {0.06, -0.21, -0.22},  {}, BOOKS[2]},
	{Box, {0.08, 0.24, 0.2},  {0.23, -0.21, -0.22},  {}, BOOKS[3]},
	{Box, {0.08, 0.24, 0.2},  {-0.28, 0.13, -0.22},  {}, BOOKS[0]},
	{Box, {0.08, 0.24, 0.2},  {-0.11, 0.13, -0.22},  {}, BOOKS[1]},
	{Box, {0.08, 0.24, 0.2},  {0.06, 0.13, -0.22},   {}, BOOKS[2]},
	{Box, {0.08, 0.24, 0.2},  {0.23, 0.13, -0.22},   {}, BOOKS[3]},
	{Box, {0.08, 0.24, 0.2},  {-0.28, 0.47, -0.22},  {}, BOOKS[0]},
	{Box, {0.08, 0.24, 0.2},  {-0.11, 0.47, -0.22},  {}, BOOKS[1]},
	{Box, {0.08, 0.24, 0.2},  {0.06, 0.47, -0.22},   {}, BOOKS[2]},
	{Box, {0.08, 0.24, 0.2},  {0.23, 0.47, -0.22},   {}, BOOKS[3]},
	{Box, {0.08, 0.98, 0.42}, {0.415, 0, -0.22},      {}, DARK, Pair},
};
constexpr Piece CHEST[] = {
	{Box,  {0.8, 0.44, 0.56},  {0, -0.28, 0},    {},          WOOD},
	{Tube, {0.28, 0.8, 0.28},  {0, -0.06, 0},    {0, 0, 90},  WOOD},  // the round lid
	{Box,  {0.12, 0.16, 0.06}, {0, -0.14, 0.29}, {},          BRASS},
};
constexpr Ink   SOOT = ink({0.1, 0.08, 0.07}, 1), FLUE = ink({0.28, 0.26, 0.25}, 1);
constexpr Piece STOVE[] = {
	{Box,  {0.9, 0.7, 0.9},      {0, -0.15, 0},      {}, WOOD},
	{Box,  {0.44, 0.34, 0.1},    {0, -0.26, 0.44},   {}, SOOT},
	{Ball, {0.32, 0.224, 0.224}, {0, -0.28, 0.4},    {}, glow({1, 0.55, 0.2}, 2.4)},
	{Tube, {0.13, 0.42, 0.13},   {0.28, 0.4, -0.24}, {}, FLUE},
};
constexpr Piece RUG[] = {
	{Box, {0.96, 0.03, 0.96}, {0, -0.485, 0}, {}, tinted(0, 0.98)},
	{Box, {0.7, 0.035, 0.7},  {0, -0.478, 0}, {}, tinted(0.3, 0.98)},
};
constexpr Piece LAMP[] = {
	{Tube, {0.05, 0.62, 0.05}, {0, -0.19, 0}, {}, ink({0.24, 0.22, 0.2}, 0.6, 0.4)},
	{Box,  {0.3, 0.3, 0.3},    {0, 0.24, 0},  {}, glass({1, 0.9, 0.62, 0.55})},
	{Ball, {0.18, 0.18, 0.18}, {0, 0.24, 0},  {}, glow({1, 0.86, 0.5}, 3)},
};
constexpr Ink   LEAF  = ink({0.34, 0.6, 0.32}), CLAY = tinted(0, 0.95);
constexpr Piece POT[] = {
	{Tube, {0.18, 0.34, 0.24}, {0, -0.33, 0},     {}, CLAY},
	{Ball, {0.4, 0.3, 0.4},    {0.11, -0.02, 0},  {}, LEAF},
	{Ball, {0.4, 0.3, 0.4},    {0, -0.02, 0.11},  {}, LEAF},
	{Ball, {0.4, 0.3, 0.4},    {-0.11, -0.02, 0}, {}, LEAF},
	{Ball, {0.4, 0.3, 0.4},    {0, -0.02, -0.11}, {}, LEAF},
};
constexpr Piece PAINTING[] = {
	{Box, {0.66, 0.5, 0.06},  {0, 0.06, -0.45},  {}, tinted(0, 0.7)},
	{Box, {0.54, 0.38, 0.08}, {0, 0.06, -0.43},  {}, ink({0.42, 0.54, 0.62}, 0.9)},
	{Box, {0.3, 0.16, 0.09},  {-0.08, 0, -0.42}, {}, ink({0.72, 0.62, 0.4}, 0.9)},
};
constexpr Piece FENCE[] = {
	{Box, {0.12, 0.9, 0.12}, {0.42, -0.05, 0}, {}, WOOD, Pair},
	{Box, {0.96, 0.1, 0.08}, {0, -0.28, 0},    {}, WOOD},
	{Box, {0.96, 0.1, 0.08}, {0, 0.08, 0},     {}, WOOD},
};
constexpr Piece STAIRS[] = {  // each step stands on the floor
	{Box, {0.98, 0.3333, 0.3267}, {0, -0.3333, 0.3267},  {}, WOOD},
	{Box, {0.98, 0.6667, 0.3267}, {0, -0.1667, 0},       {}, WOOD},
	{Box, {0.98, 1, 0.3267},      {0, 0, -0.3267},       {}, WOOD},
};
constexpr Piece DOOR[] = {
	{Box,  {0.84, 1.92, 0.08}, {0, 0.46, -0.42},    {}, WOOD},  // the same from both sides
	{Box,  {0.56, 0.66, 0.12}, {0, 0.98, -0.42},    {}, tinted(-0.3, 0.9)},
	{Box,  {0.56, 0.74, 0.12}, {0, 0.08, -0.42},    {}, tinted(-0.3, 0.9)},
	{Box,  {0.1, 2, 0.16},     {0.45, 0.5, -0.42},  {}, DARK, Pair},
	{Box,  {0.8, 0.1, 0.16},   {0, 1.45, -0.42},    {}, DARK},
	{Ball, {0.1, 0.1, 0.28},   {0.34, 0.52, -0.42}, {}, BRASS},
};
constexpr Ink   CLOTH = tinted(0, 0.95);
constexpr Piece BANNER[] = {
	{Box, {0.06, 0.98, 0.06}, {0, 0, -0.44},        {}, ink({0.34, 0.28, 0.22}, 0.9)},
	{Box, {0.54, 0.72, 0.03}, {0.02, -0.06, -0.4},  {}, CLOTH},
};
constexpr Piece TORCH[] = {
	{Box,  {0.07, 0.46, 0.07},   {0, -0.1, -0.34}, {18, 0, 0}, ink({0.32, 0.24, 0.18}, 1)},
	{Tube, {0.1, 0.36, 0},        {0, 0.17, -0.26}, {},        glow({1, 0.6, 0.22}, 2.4)},
};
constexpr Piece CUBE[] = {
	{Box, {0.9, 0.9, 0.9}, {0, 0, 0}, {}, WOOD},
};

struct Furnishing {
	std::string_view       name;
	std::span<const Piece> pieces;
	Vec3                   solid{1}, at{0};  // the box that blocks the way
};

constexpr Furnishing SHAPES[] = {
	{"bed", BED, {0.9, 0.45, 0.98}, {0, -0.27, 0}},
	{"table", TABLE, {0.96, 0.62, 0.96}, {0, -0.19, 0}},
	{"chair", CHAIR, {0.56, 0.5, 0.56}, {0, -0.25, 0}},
	{"shelf", SHELF, {0.92, 1, 0.46}, {0, 0, -0.24}},
	{"chest", CHEST, {0.82, 0.62, 0.58}, {0, -0.19, 0}},
	{"stove", STOVE, {0.92, 0.72, 0.92}, {0, -0.14, 0}},
	{"rug", RUG},
	{"lamp", LAMP},
	{"pot", POT},
	{"painting", PAINTING},
	{"fence", FENCE, {0.98, 0.95, 0.16}, {0, -0.02, 0}},
	{"stairs", STAIRS, {0.98, 0.68, 0.98}, {0, -0.16, 0}},
	{"door", DOOR},
	{"banner", BANNER},
	{"torch", TORCH},
};
constexpr Furnishing OTHER{"", CUBE};

const Furnishing& shape_of(std::string_view name) {
	for (auto& shape : SHAPES)
		if (shape.name == name) return shape;
	return OTHER;
}

}  // namespace

std::unique_ptr<Node> furniture(Models& models, std::string_view shape, const Colour& tint, const std::string& texture) {
	auto   root = std::make_unique<Node>("Furniture");
	Bricks on(models, *root);
	if (!texture.empty()) on.dress(WOOD, models.tex_mat(texture, 1, tint));
	if (shape == "shelf")
		for (auto& book : BOOKS) on.dress(book, models.mat(book.colour.mixed(tint, 0.2), 0.9));
	if (shape == "pot") on.dress(LEAF, models.wind_mat(LEAF.colour, 0.05, false, -0.16));
	if (shape == "banner") on.dress(CLOTH, models.wind_mat(tint, 0.06, false, -0.86));
	on.add(shape_of(shape).pieces, tint);
	return root;
}

Collider furniture_collision(std::string_view shape) {
	// Bodies can't climb steps of a third of a metre. So the stairs are really a sloping board, on which one walks up.
	constexpr double BOARD = 0.2, EDGE = BOARD / 2 * 0.7071;
	if (shape == "stairs") return Collider::box({0.98, BOARD, 1.414}, {0, -EDGE, -EDGE}, {radians(45), 0, 0});
	auto& found = shape_of(shape);
	return Collider::box(found.solid, found.at);
}
