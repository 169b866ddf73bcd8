#include "world/dungeon/dungeon_looks.h"

#include <algorithm>

#include "models/models.h"
#include "world/dungeon/dungeon_building.h"
#include "world/stage.h"

namespace {

constexpr Ink WOOD = ink({0.42, 0.3, 0.19}, 0.9), DARK_WOOD = ink({0.26, 0.19, 0.13}, 0.9), IRON = ink({0.3, 0.31, 0.34}, 0.55), RUST = ink({0.45, 0.29, 0.2}, 0.85),
              BONE = ink({0.86, 0.82, 0.7}, 0.85), PALE = ink({0.62, 0.6, 0.58}, 0.95), BLACK = ink({0.1, 0.1, 0.12}, 0.7), BRASS = ink({0.72, 0.55, 0.26}, 0.45),
              ROOT = ink({0.45, 0.33, 0.22}, 0.95), CARROT = ink({0.92, 0.48, 0.16}, 0.8), LEAF = ink({0.34, 0.56, 0.26}, 0.9), WATER = glass({0.4, 0.7, 0.68, 0.55});

// 토끼 미로: carrots stored for the winter; roots grow through the ceiling
constexpr Piece CARROTS[] = {
	{Box,  {1.5, 0.5, 0.7},   {0, 0.25, 0.1},    {},           WOOD},
	{Tube, {0.1, 0.7, 0.02},  {0.45, 0.66, 0.1}, {100, 0, 24}, CARROT, Pair},
	{Tube, {0.1, 0.7, 0.02},  {0.1, 0.72, 0},    {80, 0, -10}, CARROT},
	{Tube, {0.11, 0.8, 0.02}, {-0.2, 0.62, 0.2}, {95, 40, 0},  CARROT},
	{Ball, {0.3, 0.2, 0.3},   {0.45, 0.7, -0.2}, {},           LEAF, Pair},
};
constexpr Piece NEST[] = {
	{Ball, {1.5, 0.4, 1.3},   {0, 0.12, 0},      {},           ink({0.74, 0.62, 0.36}, 0.95)},
	{Ball, {0.9, 0.3, 0.8},   {0, 0.24, 0},      {},           ink({0.5, 0.4, 0.24}, 0.95)},
	{Ball, {0.28, 0.34, 0.28},{0.16, 0.42, 0.1}, {},           ink({0.95, 0.9, 0.86}), Pair},
};
constexpr Piece EARS[] = {
	{Ball, {0.5, 1.9, 0.3},   {0.42, 0.9, 0},    {0, 0, -9},   ink({0.95, 0.92, 0.88}), Pair},
	{Ball, {0.28, 1.4, 0.1},  {0.42, 0.9, 0.13}, {0, 0, -9},   ink({0.94, 0.6, 0.66}), Pair},
};
constexpr Piece ROOTS[] = {
	{Tube, {0.04, 1.9, 0.14}, {0, -0.9, 0},      {8, 0, 6},    ROOT},
	{Tube, {0.02, 1.4, 0.1},  {0.35, -0.7, 0.2}, {-10, 0, 20}, ROOT},
	{Tube, {0.02, 1.1, 0.08}, {-0.3, -0.5, -0.1},{14, 0, -22}, ROOT},
};

// 물 새는 저수지: leaking pipes
constexpr Piece PIPE[] = {
	{Tube, {0.2, 3.6, 0.2},   {0, 1.8, -0.2},    {},           RUST},
	{Tube, {0.26, 0.2, 0.26}, {0, 1.1, -0.2},    {},           IRON},
	{Tube, {0.26, 0.2, 0.26}, {0, 2.6, -0.2},    {},           IRON},
	{Tube, {0.16, 0.6, 0.16}, {0, 1.1, 0.1},     {90, 0, 0},   RUST},
	{Tube, {0.06, 1.1, 0.09}, {0, 0.55, 0.4},    {},           WATER},
	{Tube, {0.9, 0.03, 0.9},  {0, 0.02, 0.5},    {},           WATER},
};
constexpr Piece BUCKETS[] = {
	{Tube, {0.3, 0.5, 0.38},  {0, 0.25, 0},      {},           WOOD},
	{Tube, {0.34, 0.02, 0.34},{0, 0.44, 0},      {},           WATER},
	{Tube, {0.26, 0.44, 0.32},{0.7, 0.22, 0.1},  {},           WOOD},
	{Tube, {1.3, 0.02, 1.3},  {0.2, 0.01, 0.2},  {},           WATER},
};
constexpr Piece MOSS[] = {
	{Ball, {0.9, 0.3, 0.9},   {0, -0.05, 0},     {},           LEAF},
	{Tube, {0.02, 1.2, 0.05}, {0.1, -0.6, 0},    {},           LEAF},
	{Tube, {0.02, 0.8, 0.05}, {-0.25, -0.4, 0.1},{},           LEAF},
};

// 고블린 아지트: a heap of stolen things
constexpr Piece LOOT[] = {
	{Box,  {0.9, 0.8, 0.8},   {-0.35, 0.4, 0},   {0, 8, 0},    WOOD},
	{Box,  {0.7, 0.6, 0.6},   {0.5, 0.3, 0.05},  {0, -14, 0},  DARK_WOOD},
	{Box,  {0.6, 0.5, 0.5},   {-0.3, 1.05, 0},   {0, 30, 0},   DARK_WOOD},
	{Tube, {0.05, 1.8, 0.03}, {1.0, 0.9, -0.1},  {-10, 0, 8},  WOOD},
	{Box,  {0.3, 0.4, 0.04},  {1.12, 1.7, -0.25},{-10, 0, 8},  IRON},
};
constexpr Piece COOKING_POT[] = {
	{Ball, {1.0, 0.8, 1.0},   {0, 0.6, 0},       {},           BLACK},
	{Tube, {0.42, 0.06, 0.42},{0, 0.92, 0},      {},           glow({0.5, 0.9, 0.3}, 0.9)},
	{Tube, {0.06, 0.8, 0.06}, {0.35, 0.2, 0},    {30, 0, 40},  DARK_WOOD, Four},
};
constexpr Piece RAGS[] = {
	{Box,  {1.2, 0.06, 0.06}, {0, -0.3, 0},      {},           WOOD},
	{Box,  {0.42, 1.0, 0.03}, {-0.3, -0.8, 0},   {0, 0, 3},    ink({0.62, 0.25, 0.16}, 0.95)},
	{Box,  {0.42, 0.8, 0.03}, {0.3, -0.7, 0},    {0, 0, -4},   ink({0.72, 0.55, 0.22}, 0.95)},
};

// 감옥 지하수로: cells
constexpr Piece BARS[] = {
	{Tube, {0.05, 3.2, 0.05}, {0.22, 1.6, 0.3},  {},           IRON, Pair},
	{Tube, {0.05, 3.2, 0.05}, {0.66, 1.6, 0.3},  {},           IRON, Pair},
	{Tube, {0.05, 3.2, 0.05}, {1.1, 1.6, 0.3},   {},           IRON, Pair},
	{Box,  {2.5, 0.14, 0.12}, {0, 0.5, 0.3},     {},           IRON},
	{Box,  {2.5, 0.14, 0.12}, {0, 2.9, 0.3},     {},           IRON},
	{Ball, {0.34, 0.34, 0.34},{0.3, 0.18, -0.1}, {},           BONE},
};
constexpr Piece CELL_WINDOW[] = {  // over the gate: a prisoner's window with candlelight
	{Box,  {2.7, 0.26, 1.0},  {0, 0.08, 0},      {},           PALE},
	{Box,  {0.55, 1.4, 0.8},  {0.96, 0.85, 0},   {},           PALE, Pair},
	{Wedge,{2.9, 0.75, 1.0},  {0, 1.9, 0},       {},           PALE},
	{Box,  {1.5, 1.4, 0.1},   {0, 0.85, -0.2},   {},           BLACK},
	{Box,  {0.12, 0.3, 0.1},  {0.3, 0.4, 0},     {},           glow({1, 0.68, 0.3}, 1.6)},
	{Tube, {0.05, 1.4, 0.05}, {0.17, 0.85, 0.26},{},           IRON, Pair},
	{Tube, {0.05, 1.4, 0.05}, {0.5, 0.85, 0.26}, {},           IRON, Pair},
	{Box,  {1.5, 0.09, 0.09}, {0, 1.0, 0.26},    {},           IRON},
};
constexpr Piece STRAW_BED[] = {
	{Box,  {1.9, 0.18, 0.9},  {0, 0.1, 0},       {0, 4, 0},    ink({0.62, 0.54, 0.32}, 0.95)},
	{Box,  {0.5, 0.14, 0.7},  {-0.6, 0.24, 0},   {},           PALE},
	{Tube, {0.1, 0.14, 0.12}, {1.2, 0.07, 0.3},  {},           IRON},
};
constexpr Piece CHAINS[] = {
	{Tube, {0.03, 1.9, 0.03}, {0, -0.95, 0},     {},           IRON},
	{Tube, {0.03, 1.4, 0.03}, {0.4, -0.7, 0.1},  {},           IRON},
	{Tube, {0.16, 0.08, 0.16},{0, -1.95, 0},     {},           IRON},
	{Tube, {0.16, 0.08, 0.16},{0.4, -1.45, 0.1}, {},           IRON},
};

// 달밤의 묘지: stone coffins, candles, and moonlight from nowhere
constexpr Piece COFFIN[] = {
	{Box,  {2.1, 0.7, 0.9},   {0, 0.35, 0.1},    {},           PALE},
	{Box,  {2.2, 0.16, 1.0},  {0.12, 0.78, 0.1}, {0, 6, 0},    ink({0.72, 0.7, 0.7}, 0.9)},
	{Box,  {0.1, 0.05, 0.6},  {0.3, 0.88, 0.1},  {0, 6, 0},    BLACK},
	{Box,  {0.4, 0.05, 0.1},  {0.4, 0.88, 0.1},  {0, 6, 0},    BLACK},
};
constexpr Piece CANDLES[] = {
	{Tube, {0.09, 0.5, 0.09}, {0, 0.25, 0},      {},           BONE},
	{Tube, {0.08, 0.32, 0.08},{0.24, 0.16, 0.1}, {},           BONE},
	{Tube, {0.08, 0.22, 0.08},{-0.2, 0.11, 0.16},{},           BONE},
	{Ball, {0.08, 0.16, 0.08},{0, 0.58, 0},      {},           glow({0.75, 0.8, 1}, 2.4)},
	{Ball, {0.07, 0.14, 0.07},{0.24, 0.4, 0.1},  {},           glow({0.75, 0.8, 1}, 2.4)},
};
constexpr Piece MOON[] = {
	{Box,  {1.6, 0.3, 0.5},   {0, 0.15, 0},      {},           PALE},
	{Tube, {0.07, 0.6, 0.07}, {0, 0.55, 0},      {},           IRON},
	{Ball, {1.3, 1.3, 0.4},   {0, 1.4, 0},       {},           glow({0.86, 0.88, 1}, 1.3)},
};
constexpr Piece WEBS[] = {
	{Box,  {1.6, 0.02, 0.02}, {0, -0.3, 0},      {0, 30, 20},  PALE},
	{Box,  {1.6, 0.02, 0.02}, {0, -0.3, 0},      {0, 90, 18},  PALE},
	{Box,  {1.6, 0.02, 0.02}, {0, -0.3, 0},      {0, 150, 22}, PALE},
	{Ball, {0.16, 0.12, 0.16},{0, -0.9, 0},      {},           BLACK},
	{Tube, {0.01, 0.9, 0.01}, {0, -0.45, 0},     {},           PALE},
};

// 가라앉은 도시: overgrown with coral
constexpr Piece CORAL[] = {
	{Tube, {0.12, 1.3, 0.05}, {0, 0.65, 0},      {0, 0, 6},    ink({0.9, 0.42, 0.42}, 0.8)},
	{Tube, {0.09, 0.9, 0.04}, {0.25, 0.75, 0},   {0, 0, -34},  ink({0.9, 0.42, 0.42}, 0.8)},
	{Tube, {0.09, 0.8, 0.04}, {-0.22, 0.6, 0.1}, {10, 0, 38},  ink({0.9, 0.42, 0.42}, 0.8)},
	{Ball, {0.9, 0.5, 0.7},   {0.9, 0.2, 0.1},   {},           ink({0.88, 0.7, 0.36}, 0.85)},
	{Ball, {0.3, 0.3, 0.3},   {0.9, 0.45, 0.2},  {},           glow({0.4, 0.95, 0.95}, 1.2)},
};
constexpr Piece STATUE[] = {
	{Box,  {0.9, 0.5, 0.9},   {0, 0.25, 0},      {},           PALE},
	{Tube, {0.34, 1.5, 0.2},  {0, 1.25, 0},      {},           PALE},
	{Ball, {0.4, 0.46, 0.4},  {0.05, 2.2, 0},    {0, 0, 12},   PALE},
	{Tube, {0.08, 0.8, 0.06}, {0.3, 1.7, 0.2},   {60, 0, -30}, PALE},
};
constexpr Piece KELP[] = {
	{Box,  {0.16, 2.0, 0.02}, {0, -1.0, 0},      {0, 20, 4},   LEAF},
	{Box,  {0.14, 1.5, 0.02}, {0.3, -0.75, 0.1}, {0, 70, -5},  LEAF},
	{Box,  {0.14, 1.2, 0.02}, {-0.25, -0.6, 0},  {0, -40, 6},  LEAF},
};

// 멈춘 시계 금고: clocks, each of which shows another time
constexpr Piece CLOCK[] = {
	{Box,  {0.9, 2.8, 0.5},   {0, 1.4, 0},       {},           DARK_WOOD},
	{Box,  {1.1, 0.2, 0.65},  {0, 2.85, 0.02},   {},           WOOD},
	{Tube, {0.36, 0.06, 0.36},{0, 2.3, 0.27},    {90, 0, 0},   BONE},
	{Box,  {0.04, 0.28, 0.03},{0.05, 2.4, 0.32}, {0, 0, -24},  BLACK},
	{Box,  {0.04, 0.2, 0.03}, {-0.07, 2.26, 0.32},{0, 0, 70},  BLACK},
	{Tube, {0.14, 0.05, 0.14},{0.1, 0.9, 0.28},  {90, 0, 0},   BRASS},
	{Box,  {0.03, 0.9, 0.03}, {0.05, 1.35, 0.27},{0, 0, 6},    BRASS},
};
constexpr Piece GEARS[] = {
	{Tube, {0.8, 0.14, 0.8},  {0, 0.75, 0},      {78, 0, 0},   BRASS},
	{Box,  {1.8, 0.12, 0.24}, {0, 0.75, 0},      {0, 0, 0},    BRASS},
	{Box,  {1.8, 0.12, 0.24}, {0, 0.75, 0},      {0, 0, 60},   BRASS},
	{Box,  {1.8, 0.12, 0.24}, {0, 0.75, 0},      {0, 0, 120},  BRASS},
	{Tube, {0.45, 0.12, 0.45},{0.9, 0.1, 0.5},   {},           IRON},
};
constexpr Piece PENDULUM[] = {
	{Tube, {0.03, 2.0, 0.03}, {0.17, -1.0, 0},   {0, 0, 10},   BRASS},
	{Ball, {0.5, 0.5, 0.14},  {0.36, -2.0, 0},   {},           BRASS},
};

// 불씨 둥지: glowing eggs
constexpr Piece EMBERS[] = {
	{Ball, {1.4, 0.7, 1.0},   {0, 0.2, 0},       {0, 20, 0},   BLACK},
	{Ball, {0.9, 0.5, 0.8},   {0.6, 0.15, 0.2},  {},           BLACK},
	{Box,  {1.0, 0.05, 0.06}, {0, 0.52, 0.25},   {8, 18, 0},   glow({1, 0.45, 0.12}, 2.2)},
	{Box,  {0.6, 0.05, 0.06}, {0.3, 0.48, 0.1},  {0, -40, 0},  glow({1, 0.45, 0.12}, 2.2)},
};
constexpr Piece EGGS[] = {
	{Ball, {1.7, 0.5, 1.5},   {0, 0.12, 0},      {},           DARK_WOOD},
	{Ball, {0.5, 0.7, 0.5},   {0.2, 0.5, 0},     {0, 0, 10},   ink({0.72, 0.3, 0.2}, 0.6)},
	{Ball, {0.46, 0.64, 0.46},{-0.3, 0.46, 0.1}, {0, 0, -14},  ink({0.78, 0.42, 0.2}, 0.6)},
	{Ball, {0.16, 0.1, 0.1},  {0.24, 0.62, 0.22},{},           glow({1, 0.6, 0.2}, 1.8)},
};
constexpr Piece LAVA_DRIP[] = {
	{Tube, {0.0, 1.1, 0.34},  {0, -0.5, 0},      {},           BLACK},
	{Ball, {0.12, 0.24, 0.12},{0, -1.1, 0},      {},           glow({1, 0.5, 0.15}, 2.4)},
};

// 외딴 던전: black stones with letters on them
constexpr Piece OBELISK[] = {
	{Box,  {1.0, 0.3, 0.7},   {0, 0.15, 0},      {},           PALE},
	{Tube, {0.42, 3.0, 0.22}, {0, 1.8, 0},       {},           BLACK},
	{Box,  {0.06, 1.6, 0.04}, {0, 1.7, 0.3},     {-4, 0, 0},   glow({0.66, 0.45, 1}, 1.8)},
	{Box,  {0.3, 0.06, 0.04}, {0, 2.1, 0.28},    {-4, 0, 0},   glow({0.66, 0.45, 1}, 1.8)},
	{Box,  {0.22, 0.06, 0.04},{0, 1.3, 0.33},    {-4, 0, 0},   glow({0.66, 0.45, 1}, 1.8)},
};
constexpr Piece SKULLS[] = {
	{Ball, {0.36, 0.36, 0.4}, {0, 0.17, 0},      {},           BONE},
	{Ball, {0.34, 0.34, 0.38},{0.36, 0.16, 0.05},{0, 30, 0},   BONE},
	{Ball, {0.34, 0.34, 0.38},{0.18, 0.44, 0},   {0, -20, 0},  BONE},
	{Ball, {0.08, 0.08, 0.04},{0.1, 0.46, 0.19}, {},           glow({0.66, 0.45, 1}, 1.8)},
	{Ball, {0.08, 0.08, 0.04},{0.26, 0.46, 0.19},{},           glow({0.66, 0.45, 1}, 1.8)},
};
constexpr Piece CAGE[] = {
	{Tube, {0.02, 0.8, 0.02}, {0, -0.4, 0},      {},           IRON},
	{Tube, {0.4, 0.06, 0.4},  {0, -0.8, 0},      {},           IRON},
	{Tube, {0.4, 0.06, 0.4},  {0, -1.8, 0},      {},           IRON},
	{Tube, {0.03, 1.0, 0.03}, {0.36, -1.3, 0},   {},           IRON, Six},
};

// 관리자 사무소: an office in which somebody still works
constexpr Piece RACK[] = {
	{Box,  {1.1, 2.7, 0.7},   {0, 1.35, 0},      {},           BLACK},
	{Box,  {0.9, 0.04, 0.03}, {0, 0.6, 0.36},    {},           glow({0.35, 1, 0.6}, 1.8)},
	{Box,  {0.9, 0.04, 0.03}, {0, 1.2, 0.36},    {},           glow({0.35, 1, 0.6}, 1.8)},
	{Box,  {0.5, 0.04, 0.03}, {-0.2, 1.8, 0.36}, {},           glow({1, 0.5, 0.3}, 1.8)},
	{Box,  {0.9, 0.04, 0.03}, {0, 2.3, 0.36},    {},           glow({0.35, 1, 0.6}, 1.8)},
};
constexpr Piece DESK[] = {
	{Box,  {1.7, 0.08, 0.8},  {0, 0.75, 0},      {},           WOOD},
	{Box,  {0.08, 0.75, 0.7}, {0.78, 0.37, 0},   {},           DARK_WOOD, Pair},
	{Box,  {0.7, 0.5, 0.06},  {0, 1.12, -0.1},   {},           BLACK},
	{Box,  {0.62, 0.42, 0.02},{0, 1.12, -0.06},  {},           glow({0.35, 0.9, 0.6}, 1.4)},
	{Box,  {0.3, 0.16, 0.4},  {-0.6, 0.87, 0.1}, {0, 12, 0},   BONE},
};
constexpr Piece TUBE_LIGHT[] = {
	{Box,  {1.8, 0.08, 0.2},  {0, -0.3, 0},      {},           PALE},
	{Tube, {0.05, 1.7, 0.05}, {0, -0.38, 0},     {0, 0, 90},   glow({0.8, 1, 0.9}, 1.6)},
};

const DungeonLook LOOKS[] = {
	{"rabbit_den", CARROTS, NEST, ROOTS, 6, 5, "dirt", EARS},
	{"leaky_cistern", PIPE, BUCKETS, MOSS, 6, 5},
	{"goblin_den", LOOT, COOKING_POT, RAGS, 7, 5, "plank"},
	{"prison_depths", BARS, STRAW_BED, CHAINS, 8, 4, "stonewall", CELL_WINDOW},
	{"moonlit_tomb", COFFIN, CANDLES, WEBS, 7, 4, "stonewall", MOON},
	{"sunken_palace", CORAL, STATUE, KELP, 7, 6},
	{"clock_vault", CLOCK, GEARS, PENDULUM, 8, 4, "plank"},
	{"ember_nest", EMBERS, EGGS, LAVA_DRIP, 7, 7, "minerock"},
	{"isolated_dungeon", OBELISK, SKULLS, CAGE, 7, 5, "minerock"},
	{"server_room", RACK, DESK, TUBE_LIGHT, 9, 4, "roof"},
	{"", LOOT, CANDLES, CHAINS},
};

constexpr double FROM_WALL = 0.95, FROM_DOOR = 3.4;  // m
constexpr double USUAL     = 13;                     // m: half the width and half the depth of a common room

}  // namespace

const DungeonLook& dungeon_look(std::string_view dungeon) {
	return *std::find_if(std::begin(LOOKS), std::end(LOOKS) - 1, [&](auto& look) { return look.dungeon == dungeon; });
}

void put_thing(Stage& stage, Node& on, std::span<const Piece> pieces, const Vec3& at, double yaw, double size) {
	auto& thing = on.make<Node>("Thing", at);
	thing.turn_y(yaw);
	Bricks(stage.models, thing).add(pieces, {}, 0, size);
}

void furnish(Stage& stage, Node& node, const DungeonLook& look, const DungeonLayout& layout, int number, Random random) {
	auto& room = layout.rooms[size_t(number)];
	auto free_of_doors = [&](double x, double z) {
		return std::none_of(layout.doors.begin(), layout.doors.end(), [&](auto& door) { return door.room == number && std::hypot(door.x - x, door.z - z) < FROM_DOOR; });
	};

	const double large = std::max(1.0, (room.hw + room.hd) / USUAL);
	for (int i = 0; i < int(look.walls * large); i++) {
		Side   side  = Side(random.whole(0, 3));
		Vec2   out   = step_of(side);
		double along = random.real(-0.75, 0.75);
		double x     = room.cx + (out.x != 0 ? out.x * (room.hw - FROM_WALL) : along * room.hw);
		double z     = room.cz + (out.y != 0 ? out.y * (room.hd - FROM_WALL) : along * room.hd);
		if (free_of_doors(x, z)) put_thing(stage, node, look.wall, {x, DungeonLayout::FLOOR_H, z}, std::atan2(-out.x, -out.y));
	}
	for (auto [x, z] : {std::pair{-1, 1}, {1, -1}})  // only in these two corners: fires burn in the other two
		put_thing(stage, node, look.corner, {room.cx + x * (room.hw - 1.3), DungeonLayout::FLOOR_H, room.cz + z * (room.hd - 1.3)}, std::atan2(-x, -z));
	double top = layout.is_boss(number) ? DungeonBuilding::HALL : DungeonBuilding::CEILING;
	for (int i = 0; i < int(look.hanging * large); i++) {
		double yaw = random.real(0, TAU);
		double x   = room.cx + random.real(-0.8, 0.8) * room.hw;
		double z   = room.cz + random.real(-0.8, 0.8) * room.hd;
		put_thing(stage, node, look.ceiling, {x, top, z}, yaw);
	}
}
