#include "world/land/site_decor.h"

#include "core/text.h"
#include "engine/scene/bodies.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "world/land/decor_pieces.h"

using namespace Decor;

namespace {

constexpr Ink RED_STONE = ink({0.62, 0.42, 0.31}), PALE_STONE = ink({0.72, 0.53, 0.4}), GREY_WALL = ink({0.5, 0.49, 0.46}), DARK_WALL = ink({0.4, 0.39, 0.38});
constexpr Piece SPIRE[] = {  // worn by the wind, layer by layer
	{Tube,  {2.5, 2.0, 1.9},      {0, 0.9, 0},        {0, 0, 2},    RED_STONE},
	{Tube,  {1.95, 0.7, 1.85},    {0.05, 2.2, 0},     {0, 20, 0},   PALE_STONE},
	{Tube,  {1.8, 1.7, 1.5},      {0.1, 3.4, 0.05},   {2, 40, -2},  RED_STONE},
	{Tube,  {1.6, 0.5, 1.5},      {0.15, 4.4, 0.05},  {0, 70, 0},   PALE_STONE},
	{Tube,  {1.45, 1.6, 1.0},     {0.15, 5.4, 0.1},   {0, 15, 4},   RED_STONE},
	{Ball,  {2.1, 0.9, 2.0},      {0.2, 6.2, 0.1},    {0, 15, 4},   PALE_STONE},
	{Ball,  {1.5, 1.0, 1.3},      {2.2, 0.3, 0.7},    {},           PALE_STONE},
};
constexpr Piece ARCH[] = {
	{Tube,  {1.6, 4.6, 1.1},      {3.1, 2.2, 0},      {0, 0, 9},    RED_STONE, Pair},
	{Tube,  {1.25, 0.7, 1.25},    {2.9, 3.4, 0},      {0, 0, 9},    PALE_STONE, Pair},
	{Limb,  {1.05, 7.4, 0},       {0, 5.0, 0},        {0, 0, 90},   RED_STONE},
	{Ball,  {4.4, 1.4, 2.0},      {0.4, 5.9, 0},      {0, 0, -3},   PALE_STONE},
};

constexpr Piece PEBBLES[] = {
	{Ball,  {1.3, 0.8, 1.0},      {0, 0.2, 0},        {0, 10, 0},   BASALT},
	{Ball,  {0.7, 0.5, 0.8},      {1.0, 0.12, 0.3},   {},           DARK_WALL},
	{Ball,  {0.6, 0.42, 0.5},     {-0.8, 0.1, 0.6},   {},           BASALT},
	{Ball,  {0.4, 0.3, 0.4},      {0.4, 0.08, -0.9},  {},           BASALT},
	{Ball,  {0.5, 0.34, 0.42},    {-0.5, 0.08, -0.8}, {},           DARK_WALL},
};

constexpr Piece CASTLE_WALL[] = {
	{Box,   {6.0, 2.2, 1.0},      {0, 1.05, 0},       {},           GREY_WALL},
	{Box,   {3.2, 1.2, 0.96},     {-1.4, 2.7, 0},     {},           DARK_WALL},
	{Box,   {1.3, 0.9, 0.94},     {-2.3, 3.7, 0},     {0, 0, 2},    GREY_WALL},
	{Box,   {1.1, 0.7, 0.9},      {2.2, 0.3, 1.3},    {8, 30, 12},  GREY_WALL},
	{Box,   {0.9, 0.6, 0.8},      {0.7, 0.25, 1.6},   {0, -20, 6},  DARK_WALL},
};
constexpr Piece TOWER[] = {  // what is left of a tower
	{Tube,  {2.6, 3.6, 2.4},      {0, 1.7, 0},        {},           GREY_WALL},
	{Tube,  {2.7, 0.4, 2.7},      {0, 3.6, 0},        {},           DARK_WALL},
	{Box,   {0.9, 1.2, 0.7},      {1.9, 4.3, 0},      {},           GREY_WALL, Pair},
	{Box,   {0.9, 0.8, 0.7},      {0, 4.1, 2.0},      {},           GREY_WALL},
	{Box,   {1.0, 1.7, 0.3},      {0, 0.9, -2.45},    {},           BASALT},  // its door
	{Box,   {1.2, 0.9, 1.0},      {2.9, 0.35, -1.4},  {10, 25, 8},  DARK_WALL},
};

constexpr Ink MOSS = ink({0.38, 0.46, 0.32});
constexpr Piece STANDING_STONE[] = {
	{Box,   {1.2, 3.4, 0.8},      {0, 1.6, 0},        {5, 0, 4},    GREY_WALL},
	{Box,   {1.24, 0.5, 0.84},    {0.02, 0.25, 0},    {5, 0, 4},    MOSS},
	{Ball,  {1.1, 0.3, 0.75},     {-0.12, 3.3, 0.14}, {5, 0, 4},    MOSS},
};

constexpr Ink SALT = ink({0.93, 0.92, 0.89}, 0.6), ROSE_SALT = ink({0.9, 0.8, 0.78}, 0.6);
constexpr Piece SALT_HEAP[] = {
	{Tube,  {1.7, 1.5, 0.1},      {0, 0.7, 0},        {},           SALT},
	{Tube,  {1.1, 0.9, 0.08},     {1.6, 0.4, 0.4},    {},           ROSE_SALT},
};
constexpr Piece SALT_CRYSTAL[] = {
	{Box,   {0.9, 1.5, 0.9},      {0, 0.55, 0},       {14, 20, 10}, SALT},
	{Box,   {0.6, 0.9, 0.6},      {0.7, 0.3, 0.3},    {-12, 50, 24},ROSE_SALT},
	{Box,   {0.5, 0.6, 0.5},      {-0.6, 0.2, 0.4},   {30, 10, 0},  SALT},
};

constexpr Ink BRIAR = ink({0.3, 0.24, 0.17}), THORN = ink({0.55, 0.44, 0.3}), BERRY = ink({0.66, 0.14, 0.16}, 0.5);
constexpr Piece BRIARS[] = {
	{Limb,  {0.1, 2.6, 0},        {0.75, 0.85, 0},    {0, 0, -48},  BRIAR},
	{Limb,  {0.09, 2.3, 0},       {-0.6, 0.8, 0.2},   {14, 0, 42},  BRIAR},
	{Limb,  {0.1, 2.4, 0},        {0, 0.8, 0.8},      {50, 0, 8},   BRIAR},
	{Limb,  {0.08, 2.1, 0},       {0.1, 0.8, -0.7},   {-46, 0, -6}, BRIAR},
	{Limb,  {0.07, 2.0, 0},       {0.4, 1.5, 0.3},    {30, 0, -78}, BRIAR},
	{Tube,  {0.06, 0.5, 0},       {1.1, 1.4, 0},      {0, 0, 20},   THORN, Pair},
	{Tube,  {0.06, 0.45, 0},      {0.5, 1.1, 0.2},    {30, 0, -10}, THORN, Pair},
	{Tube,  {0.06, 0.45, 0},      {0.1, 1.3, 1.2},    {-20, 0, 0},  THORN, Pair},
	{Ball,  {0.16, 0.16, 0.16},   {0.9, 0.95, 0.15},  {},           BERRY, Pair},
	{Ball,  {0.16, 0.16, 0.16},   {0.3, 1.55, 0.3},   {},           BERRY},
};

constexpr Ink SPARK = glow({0.5, 0.78, 1.0}, 1.3), SOOT = ink({0.2, 0.18, 0.16}, 1);
constexpr Piece STRUCK_TREE[] = {  // split down the middle
	{Tube,  {0.42, 1.2, 0.36},    {0, 0.55, 0},       {},           CHARCOAL},
	{Tube,  {0.26, 3.0, 0.05},    {0.62, 2.2, 0},     {0, 0, -22},  TIMBER},
	{Tube,  {0.24, 2.4, 0.04},    {-0.6, 1.9, 0},     {0, 0, 26},   TIMBER},
	{Tube,  {0.1, 1.3, 0.02},     {1.2, 2.9, 0.2},    {20, 0, -60}, CHARCOAL},
	{Box,   {0.1, 0.9, 0.14},     {0, 1.25, 0},       {},           SPARK},
};
constexpr Piece BURNT_SPOT[] = {  // where lightning melted the sand to glass
	{Tube,  {2.1, 0.05, 2.0},     {0, 0.02, 0},       {},           SOOT},
	{Tube,  {0.16, 1.3, 0},       {0, 0.6, 0},        {6, 0, 8},    SPARK},
	{Tube,  {0.1, 0.8, 0},        {0.3, 0.35, 0.1},   {10, 0, -28}, SPARK},
	{Tube,  {0.1, 0.7, 0},        {-0.2, 0.3, -0.2},  {-24, 0, 16}, SPARK},
};

constexpr Ink MOUND = ink({0.42, 0.5, 0.3}), GRANITE = ink({0.62, 0.61, 0.58});
constexpr Piece GRAVE[] = {  // a grassy mound with an offering table and a gravestone before it
	{Ball,  {4.0, 3.0, 4.0},      {0, 0, 0},          {},           MOUND},
	{Tube,  {2.1, 0.3, 2.1},      {0, 0.12, 0},       {},           GRANITE},
	{Box,   {1.5, 0.32, 0.8},     {0, 0.22, -2.7},    {},           GRANITE},
	{Box,   {0.7, 1.3, 0.24},     {1.5, 0.9, -2.6},   {0, 0, 3},    GRANITE},
	{Box,   {1.0, 0.3, 0.5},      {1.5, 0.14, -2.6},  {},           DARK_WALL},
};
constexpr Piece STONE_LANTERN[] = {
	{Box,   {0.9, 0.25, 0.9},     {0, 0.12, 0},       {},           GRANITE},
	{Tube,  {0.2, 1.2, 0.17},     {0, 0.8, 0},        {},           GRANITE},
	{Box,   {0.66, 0.14, 0.66},   {0, 1.45, 0},       {},           GRANITE},
	{Box,   {0.34, 0.4, 0.34},    {0, 1.72, 0},       {},           glow({1, 0.72, 0.36}, 1.5)},
	{Box,   {0.12, 0.42, 0.12},   {0.22, 1.72, 0.22}, {},           GRANITE, Pair},
	{Box,   {0.12, 0.42, 0.12},   {0.22, 1.72, -0.22},{},           GRANITE, Pair},
	{Tube,  {0.68, 0.42, 0.1},    {0, 2.13, 0},       {0, 45, 0},   GRANITE},
};

constexpr Ink LEAF = ink({0.28, 0.5, 0.26}), PETAL = ink({0.95, 0.66, 0.76}, 0.7);
constexpr Piece WATER_LILIES[] = {
	{Tube,  {0.5, 0.03, 0.5},     {0, 0, 0},          {},           LEAF},
	{Tube,  {0.38, 0.03, 0.38},   {0.8, 0, 0.3},      {},           LEAF},
	{Tube,  {0.32, 0.03, 0.32},   {0.1, 0, -0.75},    {},           LEAF},
	{Tube,  {0.06, 0.16, 0.2},    {0.1, 0.09, 0},     {},           PETAL},
	{Ball,  {0.14, 0.16, 0.14},   {0.1, 0.17, 0},     {},           ink({0.96, 0.84, 0.4})},
};
constexpr Piece BENCH[] = {  // looks at the water
	{Box,   {2.4, 0.1, 0.55},     {0, 0.5, 0},        {},           TIMBER},
	{Box,   {2.4, 0.5, 0.08},     {0, 0.85, 0.28},    {10, 0, 0},   TIMBER},
	{Box,   {0.16, 0.5, 0.5},     {0.95, 0.25, 0},    {},           GRANITE, Pair},
};
constexpr Piece SHORE_STONES[] = {
	{Ball,  {1.5, 0.7, 1.1},      {0, 0.1, 0},        {0, 20, 0},   GRANITE},
	{Ball,  {0.8, 0.5, 0.9},      {1.0, 0.06, 0.3},   {},           GREY_WALL},
	{Ball,  {0.6, 0.36, 0.5},     {-0.9, 0.05, 0.1},  {},           GRANITE},
};

template <const auto& PIECES>
Made huge(Models& models, Random& random, int) { return plain<PIECES>(models, random, 2.0, 4); }
Made grave(Models& models, Random& random, int) { return plain<GRAVE>(models, random, 1.7, 1.3); }
Made arch(Models& models, Random& random, int) {
	Made made = plain<ARCH>(models, random);
	for (double side : {-1.0, 1.0}) made->as<StaticBody>()->add_collider(Collider::cylinder(1.6, 5, {3.1 * side, 2.5, 0}));
	return made;
}
Made castle_wall(Models& models, Random& random, int) {
	Made made = plain<CASTLE_WALL>(models, random);
	made->as<StaticBody>()->add_collider(Collider::box({6, 2.6, 1.1}, {0, 1.3, 0}));
	return made;
}
Made reed_clump(Models& models, Random& random, int) {
	int stalks = int(random.whole(5, 9));
	return reeds(models, random, stalks);
}
Made bench(Models& models, Random& random, int i) {
	Made made = plain<BENCH>(models, random, 1.0, 0.9);
	made->turn_y(i == 0 ? -0.75 : 0.75);
	return made;
}
Made salt_pan(Models& models, Random& random, int) { return water_pool(models, random.real(2.4, 5.0), {0.7, 0.86, 0.86, 0.85}); }
Made dry_bush(Models& models, Random& random, int) { return bush(models, random, {0.5, 0.41, 0.36}); }
Made dark_bush(Models& models, Random& random, int) { return bush(models, random, {0.27, 0.34, 0.2}); }

// All round the lake but where the dock is, to the south.
Vec3 shore(double share, double out, double lift) {
	double angle = PI / 2 + 0.4 + (TAU - 0.8) * share;
	return {std::cos(angle) * out, lift, std::sin(angle) * out};
}
Vec3 reed_spot(int i, double lake) { return shore((i + 0.3 * (i % 3)) / 15, lake - 0.3, -0.05); }
Vec3 stone_spot(int i, double lake) { return shore((i + 0.5 + 0.2 * (i % 2)) / 11, lake + 0.4, -0.05); }
Vec3 lantern_spot(int i, double lake) { return {i == 0 ? -2.2 : 2.2, 0, lake + 3.4}; }
Vec3 bench_spot(int i, double lake) { return {i == 0 ? -6.5 : 6.5, 0, lake + 1.2}; }

constexpr bool TURNED = true;
constexpr double FLOOR = 0.04, POOL = 0.05, ROOTED = -0.16;

constexpr DecorRow BURNING[] = {
	{soft<LAVA_POOL>, 12, 0.95, FLOOR, TURNED},
	{solid<CHARRED_TREE>, 22, 1, FLOOR, TURNED},
	{solid<BASALT_COLUMNS>, 10, 1, FLOOR, TURNED},
	{big<VENT>, 5, 0.9, FLOOR},
};
constexpr DecorRow CANYON[] = {
	{huge<SPIRE>, 12, 1, FLOOR, TURNED},
	{arch, 2, 0.7, FLOOR, TURNED},
	{soft<PEBBLES>, 10, 1, FLOOR, TURNED},
	{dry_bush, 14, 1, ROOTED},
};
constexpr DecorRow GRAVEL[] = {
	{soft<PEBBLES>, 30, 1, FLOOR, TURNED},
	{solid<BASALT_COLUMNS>, 16, 1, FLOOR, TURNED},
	{dry_bush, 10, 1, ROOTED},
	{solid<CAIRN>, 4, 0.9, FLOOR},
};
constexpr DecorRow CASTLE[] = {
	{castle_wall, 9, 0.95, FLOOR, TURNED},
	{huge<TOWER>, 2, 0.8, FLOOR, TURNED},
	{solid<BROKEN_PILLAR>, 10, 0.9, FLOOR, TURNED},
	{soft<FLAG>, 4, 0.8, FLOOR, TURNED},
	{dark_bush, 18, 1, ROOTED},
};
constexpr DecorRow MISTY[] = {
	{solid<STANDING_STONE>, 16, 0.95, FLOOR, TURNED},
	{solid<CAIRN>, 5, 1, FLOOR},
	{dark_bush, 24, 1, ROOTED},
	{salt_pan, 3, 0.8, POOL},
};
constexpr DecorRow SALT_DESERT[] = {
	{salt_pan, 9, 0.9, POOL},
	{solid<SALT_HEAP>, 12, 1, FLOOR, TURNED},
	{solid<SALT_CRYSTAL>, 16, 1, FLOOR, TURNED},
	{dry_bush, 8, 1, ROOTED},
};
constexpr DecorRow ICE_PLATEAU[] = {
	{frozen_pool, 8, 0.9, POOL},
	{solid<ICE_SPIKES>, 18, 1, FLOOR, TURNED},
	{soft<SNOW_DRIFT>, 22, 1, FLOOR, TURNED},
	{solid<SNOWY_ROCK>, 12, 1, FLOOR, TURNED},
};
constexpr DecorRow BRAMBLES[] = {
	{solid<BRIARS>, 34, 1, FLOOR, TURNED},
	{dark_bush, 30, 1, ROOTED},
	{soft<PEBBLES>, 6, 1, FLOOR, TURNED},
};
constexpr DecorRow STRUCK[] = {
	{solid<STRUCK_TREE>, 16, 1, FLOOR, TURNED},
	{soft<BURNT_SPOT>, 12, 0.95, FLOOR, TURNED},
	{solid<STANDING_STONE>, 5, 0.9, FLOOR, TURNED},
	{dry_bush, 16, 1, ROOTED},
};
constexpr DecorRow GRAVES[] = {
	{grave, 13, 0.95, FLOOR, TURNED},
	{solid<STONE_LANTERN>, 8, 0.9, FLOOR},
	{solid<STANDING_STONE>, 5, 1, FLOOR, TURNED},
	{dark_bush, 14, 1, ROOTED},
};

constexpr DecorRow LAKE[] = {
	{reed_clump, 14, 0, 0, false, "", reed_spot},
	{soft<SHORE_STONES>, 10, 0, 0, TURNED, "", stone_spot},
	{soft<WATER_LILIES>, 9, 0.9, 0.02, TURNED, "", nullptr, true},
	{solid<STONE_LANTERN>, 2, 0, 0, false, "", lantern_spot},
	{bench, 2, 0, 0, false, "", bench_spot},
};

constexpr FieldDecor FIELDS[] = {
	{"불타는 벌판",   "minerock", {0.42, 0.32, 0.27}, BURNING, 300},
	{"메아리 협곡",   "dirt",     {0.72, 0.5, 0.38},  CANYON, 500},
	{"검은 자갈밭",   "minerock", {0.36, 0.35, 0.36}, GRAVEL, 400},
	{"무너진 성터",   "dirt",     {0.6, 0.58, 0.5},   CASTLE, 1500},
	{"안개 언덕",     "grass",    {0.5, 0.6, 0.48},   MISTY, 2400, false},
	{"소금 사막",     "dirt",     {0.93, 0.9, 0.84},  SALT_DESERT, 0},
	{"얼음 고원",     "minerock", {0.86, 0.92, 0.97}, ICE_PLATEAU, 0},
	{"가시덤불 지대", "dirt",     {0.5, 0.46, 0.34},  BRAMBLES, 1500},
	{"번개 맞은 들",  "grass",    {0.58, 0.58, 0.4},  STRUCK, 1800},
	{"잊힌 무덤가",   "grass",    {0.48, 0.54, 0.38}, GRAVES, 2000},
};

}  // namespace

const FieldDecor& field_decor(std::string_view site_name) {
	for (auto& field : FIELDS)
		if (contains(site_name, field.name)) return field;
	return FIELDS[0];
}

std::span<const DecorRow> lake_decor() { return LAKE; }
