#include "world/land/landmarks.h"

#include <algorithm>

#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/land/terrain.h"
#include "rules/settings/graphics_presets.h"
#include "world/land/decor_pieces.h"
#include "world/land/zone_decor.h"
#include "world/stage.h"
#include "world/village/roads.h"

using namespace Decor;

namespace {

// What stands in the way is as wide as the pieces look from the ground: at the height of a knee, or where one would hit
// one's head. Overlapping parts leave no gap in which somebody could get caught.
Collider pillar(double x, double z, double radius, double high) { return Collider::cylinder(radius, high, {x, high / 2, z}); }
Collider block(double x, double z, double wide, double deep, double high) { return Collider::box({wide, high, deep}, {x, high / 2, z}); }

constexpr Ink TURF = ink({0.4, 0.58, 0.3}, 0.95), ROCK = ink({0.5, 0.48, 0.45}), DARK_ROCK = ink({0.42, 0.4, 0.38}), HOLE = ink({0.1, 0.08, 0.07}, 1);

constexpr Piece WARREN[] = {  // a burrow under two ears of stone
	{Ball,  {18, 9, 15},          {0, 0, 0},          {},           TURF},
	{Ball,  {9, 5, 8},            {7.5, 0, 2.5},      {},           TURF},
	{Ball,  {8, 4, 8},            {-8, 0, 1},         {},           TURF},
	{Ball,  {3.4, 4.0, 2.6},      {0, 0.9, 6.4},      {},           HOLE},
	{Ball,  {1.8, 1.2, 1.4},      {2.4, 0.4, 7.0},    {},           ROCK, Pair},
	{Limb,  {1.15, 9.0, 0},       {1.9, 7.6, 0},      {-6, 0, -11}, ink({0.86, 0.83, 0.78})},
	{Limb,  {1.1, 8.0, 0},        {-2.0, 7.2, 0.2},   {4, 0, 16},   ink({0.86, 0.83, 0.78})},
	{Limb,  {0.62, 6.6, 0},       {2.0, 8.0, 0.66},   {-6, 0, -11}, ink({0.88, 0.66, 0.64})},
	{Limb,  {0.6, 5.8, 0},        {-2.1, 7.5, 0.8},   {4, 0, 16},   ink({0.88, 0.66, 0.64})},
};
const Collider WARREN_SOLID[] = {
	pillar(1.5, 0, 7.2, 4), pillar(-1.5, 0, 7.2, 4), pillar(7.6, 2.5, 4, 2.4), pillar(-8.1, 1, 3.8, 2),
	pillar(0, 6.4, 1.7, 2.9),  // the burrow
};

constexpr Piece MINE_HILL[] = {  // behind the cave's mouth
	{Ball,  {20, 17, 17},         {0, 0, -10.2},      {},           ROCK},
	{Stone, {17, 13.5, 14},       {10.5, 0, -5.6},    {0, 20, 0},   DARK_ROCK},
	{Stone, {18, 14.5, 14},       {-10.5, 0, -5.8},   {0, -15, 0},  ROCK},
	{Ball,  {22, 9, 16},          {1, 6.2, -10},      {},           TURF},
	{Ball,  {11, 6, 9},           {10.5, 3.9, -6.5},  {},           TURF},
	{Ball,  {11, 6, 9},           {-11, 4.4, -6.8},   {},           TURF},
	{Stone, {5.0, 3.8, 4.2},      {8.6, 0.8, 0.3},    {0, 30, 0},   ROCK},
	{Stone, {4.2, 3.2, 3.8},      {-8.9, 0.6, 0.4},   {},           DARK_ROCK},
};
const Collider MINE_SOLID[] = {
	block(0, -4, 22, 12, 8),  // its front is that of the cave's mouth and of the boulders
	pillar(1.8, -10.4, 8.3, 8), pillar(-1.8, -10.4, 8.3, 8), pillar(12.3, -5.6, 6.7, 8), pillar(-12.5, -5.7, 6.7, 8),
};

constexpr Ink ASH = ink({0.3, 0.25, 0.24}, 1), SMOKE = glass({0.42, 0.39, 0.4, 0.4});
constexpr Piece VOLCANO[] = {
	{Tube,  {16, 9.4, 9.6},       {0, 4.4, 0},        {},           ASH},
	{Tube,  {9.7, 7.2, 4.6},      {0, 12.6, 0},       {},           BASALT},
	{Tube,  {4.1, 0.5, 4.1},      {0, 16.1, 0},       {},           LAVA},
	{Limb,  {0.8, 18.6, 0},       {0, 8.4, 9.75},     {-34, 0, 0},  LAVA},
	{Limb,  {0.6, 12.0, 0},       {6.7, 10.9, 4.7},   {-34, 55, 0}, LAVA},
	{Limb,  {0.6, 14.0, 0},       {-8.2, 9.8, 2.5},   {-34, -73, 0},LAVA},
	{Ball,  {6, 5, 6},            {0.5, 19, 0},       {},           SMOKE},
	{Ball,  {8, 6, 8},            {2.5, 23, 0.5},     {},           SMOKE},
	{Ball,  {11, 7, 10},          {6, 28, 1},         {},           glass({0.5, 0.48, 0.5, 0.26})},
	{Ball,  {6, 4, 6},            {15, 0.4, 4},       {},           BASALT, Pair},
};
const Collider VOLCANO_SOLID[] = {
	pillar(0, 0, 15.4, 2), pillar(0, 0, 14, 4), pillar(0, 0, 12, 9),
	pillar(15, 4, 2.7, 2.2), pillar(-15, 4, 2.7, 2.2),  // the boulders
};

constexpr Piece ICE_CROWN[] = {
	{Tube,  {2.6, 16, 0},         {0, 7.4, 0},        {2, 0, -3},   ICE},
	{Tube,  {1.9, 12, 0},         {3.2, 5.4, 0.8},    {5, 0, -15},  ICE},
	{Tube,  {1.7, 10, 0},         {-3.2, 4.5, 0.5},   {4, 0, 17},   ICE},
	{Tube,  {1.4, 8, 0},          {0.6, 3.4, 3.4},    {23, 0, -4},  ICE},
	{Tube,  {1.5, 9, 0},          {1.0, 3.9, -3.2},   {-19, 0, -6}, ICE},
	{Ball,  {15, 3.4, 13},        {0, 0, 0},          {},           SNOW},
	{Ball,  {5, 2.4, 4},          {6.5, 0.2, 2.5},    {},           GREY_ROCK, Pair},
};
const Collider CROWN_SOLID[] = {
	pillar(0, 0, 4.5, 9),
	pillar(0.9, 0, 6.1, 1.2), pillar(-0.9, 0, 6.1, 1.2),  // the snow, onto which one can jump
	pillar(6.5, 2.5, 2.1, 1.2), pillar(-6.5, 2.5, 2.1, 1.2),
};

constexpr Piece WATCHTOWER[] = {
	{Tube,  {0.24, 9.6, 0.2},     {1.9, 4.6, 1.9},    {-3, 0, 3},   TIMBER, Pair},
	{Tube,  {0.24, 9.6, 0.2},     {1.9, 4.6, -1.9},   {3, 0, 3},    TIMBER, Pair},
	{Tube,  {0.12, 5.6, 0.12},    {0, 3.4, 2.1},      {0, 0, 46},   TIMBER},
	{Tube,  {0.12, 5.6, 0.12},    {0, 3.4, -2.1},     {0, 0, -46},  TIMBER},
	{Box,   {4.8, 0.26, 4.8},     {0, 9.1, 0},        {},           ink({0.5, 0.38, 0.26})},
	{Box,   {4.8, 0.9, 0.12},     {0, 9.7, 2.34},     {},           TIMBER},
	{Box,   {4.8, 0.9, 0.12},     {0, 9.7, -2.34},    {},           TIMBER},
	{Box,   {0.12, 0.9, 4.8},     {2.34, 9.7, 0},     {},           TIMBER, Pair},
	{Tube,  {0.12, 2.6, 0.12},    {2.1, 10.5, 2.1},   {},           TIMBER, Pair},
	{Tube,  {0.12, 2.6, 0.12},    {2.1, 10.5, -2.1},  {},           TIMBER, Pair},
	{Wedge, {5.8, 1.9, 5.8},      {0, 12.7, 0},       {},           ink({0.56, 0.46, 0.3}, 1)},
	{Tube,  {0.07, 4.0, 0.05},    {0, 15.4, 0},       {},           TIMBER},
	{Box,   {0.05, 1.3, 2.2},     {0, 16.6, 1.1},     {},           RED_CLOTH},
	{Box,   {0.1, 9.4, 0.1},      {0.4, 4.6, 2.9},    {-5, 0, 0},   TIMBER, Pair},  // ladder
	{Box,   {0.8, 0.1, 0.1},      {0, 1.5, 3.15},     {},           TIMBER},
	{Box,   {0.8, 0.1, 0.1},      {0, 3.0, 3.03},     {},           TIMBER},
	{Box,   {0.8, 0.1, 0.1},      {0, 4.5, 2.9},      {},           TIMBER},
	{Box,   {0.8, 0.1, 0.1},      {0, 6.0, 2.78},     {},           TIMBER},
	{Box,   {0.8, 0.1, 0.1},      {0, 7.5, 2.65},     {},           TIMBER},
};
const Collider TOWER_SOLID[] = {  // one can walk through below
	pillar(2.15, 2.15, 0.3, 9), pillar(-2.15, 2.15, 0.3, 9), pillar(2.15, -2.15, 0.3, 9), pillar(-2.15, -2.15, 0.3, 9),
	block(0, 3.1, 0.9, 0.3, 9),  // the ladder
};

constexpr Ink HULL = ink({0.44, 0.34, 0.26}), OLD_HULL = ink({0.36, 0.3, 0.25}), SAIL = ink({0.82, 0.78, 0.68}, 1);
constexpr Piece WRECK[] = {  // a ship that lies on its side, along x
	{Box,   {18, 1.0, 1.0},       {0, 0.3, 0},        {0, 0, 3},    OLD_HULL},
	{Box,   {15, 1.5, 0.3},       {-0.5, 1.5, 2.3},   {-32, 0, 2},  HULL},
	{Box,   {13, 1.4, 0.3},       {-1.0, 2.9, 3.0},   {-14, 0, 2},  OLD_HULL},
	{Box,   {16, 1.5, 0.3},       {0, 1.5, -2.3},     {32, 0, 2},   HULL},
	{Box,   {14, 1.4, 0.3},       {0.5, 2.9, -3.0},   {14, 0, 2},   HULL},
	{Box,   {9, 1.3, 0.3},        {3.5, 4.3, -3.2},   {3, 0, 4},    OLD_HULL},
	{Limb,  {0.26, 6.6, 0},       {5.5, 2.9, 2.9},    {24, 0, 0},   OLD_HULL},
	{Limb,  {0.26, 6.2, 0},       {2.5, 2.8, 2.9},    {24, 0, 0},   OLD_HULL},
	{Limb,  {0.26, 6.4, 0},       {-0.5, 2.8, 2.9},   {24, 0, 0},   OLD_HULL},
	{Limb,  {0.26, 6.0, 0},       {-3.5, 2.7, 2.8},   {24, 0, 0},   OLD_HULL},
	{Limb,  {0.26, 5.6, 0},       {-6.2, 2.5, 2.4},   {20, 0, 0},   OLD_HULL},
	{Limb,  {0.5, 7.0, 0},        {8.8, 2.8, 0},      {0, 0, -34},  OLD_HULL},  // the stem
	{Tube,  {0.42, 15, 0.22},     {-1, 6.8, 0},       {7, 0, 9},    HULL},
	{Limb,  {0.16, 8.6, 0},       {-2.0, 10.6, 1.0},  {0, 20, 98},  HULL},
	{Box,   {5.6, 3.8, 0.08},     {-1.7, 8.6, 1.1},   {4, 20, 9},   SAIL},
};
const Collider WRECK_SOLID[] = {block(-0.3, 0, 16, 6, 5), block(8.4, 0, 2, 1, 5)};

constexpr Ink BRONZE = ink({0.64, 0.48, 0.26}, 0.45, 0.7), RUSTY = ink({0.46, 0.31, 0.21}, 0.8, 0.3);
constexpr Piece GREAT_WHEEL[] = {
	{Tube,  {6.4, 1.3, 6.4},      {0, 4.0, 0},        {90, 0, 0},   BRONZE},
	{Tube,  {2.0, 2.2, 2.0},      {0, 4.0, 0},        {90, 0, 0},   RUSTY},
	{Tube,  {4.9, 1.5, 4.9},      {0, 4.0, 0},        {90, 0, 0},   RUSTY},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 0},    BRONZE},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 30},   BRONZE},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 60},   BRONZE},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 90},   BRONZE},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 120},  BRONZE},
	{Box,   {15.6, 2.0, 1.2},     {0, 4.0, 0},        {0, 0, 150},  BRONZE},
	{Tube,  {3.4, 1.0, 3.4},      {8.6, 1.6, 1.8},    {74, 0, 8},   RUSTY},
	{Tube,  {1.1, 1.5, 1.1},      {8.6, 1.6, 1.8},    {74, 0, 8},   BRONZE},
	{Box,   {2.2, 9.0, 2.2},      {-8.8, 4.2, -1.5},  {0, 12, 4},   MARBLE},
};
const Collider WHEEL_SOLID[] = {block(0, 0, 13, 2, 8), block(8.6, 1.8, 6.4, 2, 3.4), block(-8.8, -1.5, 2.2, 2.2, 8)};

constexpr Ink NIGHT_STONE = ink({0.24, 0.2, 0.31}), TEAR = glow({0.6, 0.26, 1.0}, 1.1);
constexpr Piece MONOLITH[] = {  // a stone that hangs in the air, with broken pieces round it
	{Box,   {3.4, 13, 2.6},       {0, 10.5, 0},       {3, 14, 5},   NIGHT_STONE},
	{Box,   {0.5, 9, 2.7},        {0, 10.8, 0},       {3, 14, 5},   TEAR},
	{Tube,  {0.2, 3.4, 2.0},      {0.6, 2.6, 0},      {3, 14, 5},   NIGHT_STONE},
	{Ball,  {3.4, 2.2, 2.8},      {5.6, 7.0, 1.2},    {10, 0, 14},  NIGHT_STONE},
	{Ball,  {2.4, 1.8, 2.2},      {-5.2, 11, -0.8},   {0, 20, -10}, NIGHT_STONE},
	{Ball,  {1.8, 1.2, 1.5},      {4.4, 14.5, -1.6},  {},           NIGHT_STONE},
	{Ball,  {2.0, 1.4, 1.6},      {-4.0, 4.6, 2.0},   {},           NIGHT_STONE},
	{Tube,  {3.6, 0.12, 3.4},     {0, 0.1, 0},        {},           TEAR},
};
const Collider MONOLITH_SOLID[] = {pillar(0, 0, 1, 4)};

struct Great {
	std::string_view          zone;
	std::span<const Piece>    pieces;
	double                    reach;     // m
	std::span<const Collider> solid;
	double                    tree = 0;  // instead of a list of pieces: one tree, so many times as large as usual
	bool                      dead = false, warm = false;  // dead: a dead tree; warm: no snow lies on it
};
constexpr Great GREATS[] = {
	{"rabbit_meadow", WARREN, 11, WARREN_SOLID},
	{"sludge_marsh", {}, 6, {}, 3.4, true},
	{"ruined_mine", MINE_HILL, 17, MINE_SOLID},
	{"howling_forest", {}, 9, {}, 4.2},
	{"bandit_ridge", WATCHTOWER, 5, TOWER_SOLID},
	{"frost_highland", ICE_CROWN, 9, CROWN_SOLID},
	{"coral_shore", WRECK, 11, WRECK_SOLID},
	{"clockwork_ruins", GREAT_WHEEL, 12, WHEEL_SOLID},
	{"ashen_volcano", VOLCANO, 19, VOLCANO_SOLID, 0, false, true},
	{"void_rift", MONOLITH, 8, MONOLITH_SOLID, 0, false, true},
};

const Great* kind_of(std::string_view zone) {
	for (auto& kind : GREATS)
		if (kind.zone == zone) return &kind;
	return nullptr;
}

bool is_free(const GameData& data, const std::vector<Road>& roads, const Vec3& at, double reach) {
	for (auto& zone : data.zones)
		if (flat_distance(at, zone.origin) < zone.radius + reach) return false;
	for (auto& dungeon : data.dungeons)
		if (!data.zones.has(dungeon.zone) && flat_distance(at, {dungeon.x, 0, dungeon.z}) < 60 + reach) return false;
	return !on_road(roads, at.x, at.z, reach);
}

}  // namespace

// A landmark stands behind its zone, seen from the village. When something is in the way there, it stands farther round
// the zone.
std::vector<Landmark> plan_landmarks(const GameData& data) {
	std::vector<Landmark> all;
	std::vector<Road>     roads = plan_roads(data);
	for (auto& zone : data.zones) {
		const Great* kind = kind_of(zone.id);
		if (!kind) continue;
		if (zone.id == "ruined_mine") {  // the hill into which the cave leads
			all.push_back({kind->zone, zone.origin + Vec3{0, 0, -0.78 * zone.radius}, 0, kind->reach});
			continue;
		}
		double out = std::atan2(zone.origin.z, zone.origin.x);
		for (double turn : {0.0, 0.5, -0.5, 1.0, -1.0, 1.5, -1.5, 2.0, -2.0}) {
			Vec3 at = zone.origin + Vec3{std::cos(out + turn), 0, std::sin(out + turn)} * (zone.radius + kind->reach + 1);
			if (!is_free(data, roads, at, kind->reach)) continue;
			all.push_back({kind->zone, at, std::atan2(-at.x, -at.z), kind->reach});
			break;
		}
	}
	return all;
}

void build_landmark(Stage& stage, const Landmark& landmark) {
	const Great& kind = *kind_of(landmark.zone);
	Vec3        at   = stage.terrain.snap(landmark.at);
	for (int i = 0; i < 8; i++)  // on a slope it is set deeper, so that no side of it hangs in the air
		at.y = std::min(at.y, stage.terrain.height(at.x + std::cos(TAU * i / 8) * kind.reach * 0.7, at.z + std::sin(TAU * i / 8) * kind.reach * 0.7));

	if (kind.tree > 0) {
		std::vector<Scatter::Spot> alone = {{at, landmark.yaw, kind.tree, 0.3}};
		stage.root().add(tree_batch(stage.models, alone, {0.3, 0.5, 0.26}, kind.dead, stage.gfx.far_plane));
		stage.root().add(trunk_colliders(alone));
		return;
	}
	auto body = std::make_unique<StaticBody>("Landmark");
	for (const Collider& part : kind.solid) body->add_collider(part);
	Bricks on(stage.models, *body);
	on.dress(TURF, stage.models.wind_mat(TURF.colour.darkened(0.22), 0.01, false, 100, 0));  // it doesn't sway, but its colour changes with the leaves
	on.add(kind.pieces);
	body->at(at);
	body->turn_y(landmark.yaw);
	if (!kind.warm) lay_in_snow(*body);
	stage.root().add(std::move(body));
}
