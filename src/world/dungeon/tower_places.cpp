#include "world/dungeon/tower_places.h"

#include "engine/scene/things.h"
#include "models/bricks/pieces.h"
#include "models/places/dungeon_kit.h"
#include "rules/dungeon/tower.h"
#include "world/dungeon/dungeon_looks.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double EDGE = Tower::ARENA_HALF, CEILING = Tower::WALL_H;
constexpr double WALL_DEPTH = 0.4;  // m by which the walls reach into the hall

struct Band {
	std::string_view like;   // the dungeon whose things are used here
	const char*      wall;   // textures
	const char*      floor;
	Colour           stone, ground;
	Colour           light;  // that of the things
	double           from;   // m above the floor
	double           power;
};

constexpr Band BANDS[TowerPlaces::COUNT] = {
	// like              wall         floor        stone               ground              light             from power
	{"rabbit_den",       "dirt",      "dirt",      {0.66, 0.52, 0.36}, {0.7, 0.55, 0.36},  {1, 0.7, 0.42},   1.8, 11},
	{"leaky_cistern",    "stonewall", "stonewall", {0.5, 0.6, 0.48},   {0.4, 0.52, 0.46},  {0.74, 0.95, 0.78}, 2.2, 11},
	{"goblin_den",       "plank",     "dirt",      {0.6, 0.42, 0.26},  {0.56, 0.42, 0.3},  {1, 0.62, 0.36},  1.8, 12},
	{"prison_depths",    "stonewall", "stonewall", {0.46, 0.5, 0.58},  {0.42, 0.46, 0.54}, {0.6, 0.8, 1},    4.6, 9},
	{"moonlit_tomb",     "stonewall", "minerock",  {0.66, 0.66, 0.76}, {0.7, 0.7, 0.8},    {0.8, 0.84, 1},   4.6, 12},
	{"sunken_palace",    "bark",      "dirt",      {0.4, 0.62, 0.66},  {0.8, 0.78, 0.62},  {0.6, 0.95, 0.95}, 1.2, 12},
	{"clock_vault",      "plank",     "plank",     {0.6, 0.46, 0.28},  {0.72, 0.54, 0.32}, {1, 0.84, 0.48},  3.4, 12},
	{"ember_nest",       "minerock",  "minerock",  {0.42, 0.3, 0.27},  {0.38, 0.28, 0.26}, {1, 0.56, 0.3},   0.8, 16},
	{"isolated_dungeon", "minerock",  "stonewall", {0.42, 0.38, 0.52}, {0.46, 0.42, 0.56}, {0.8, 0.68, 1},   3.0, 14},
	{"server_room",      "roof",      "plank",     {0.74, 0.76, 0.8},  {0.7, 0.68, 0.68},  {0.85, 1, 0.94},  5.0, 13},
};

void lay_floor(Stage& stage, Node& on, const Band& band) {
	Bricks bricks(stage.models, on);
	bricks.box({2 * EDGE, 0.8, 2 * EDGE}, stage.models.tex_mat(band.floor, 12, band.ground), {0, -0.4, 0});
	add_block(stage.models, on, {0, 0.08, 0}, {5, 0.2, 5}, band.light.darkened(0.35));
}

void lay_ceiling(Stage& stage, Node& on, const Band& band) {
	Bricks(stage.models, on).box({2 * EDGE, 0.8, 2 * EDGE}, stage.models.tex_mat(band.wall, 10, band.stone.darkened(0.4)), {0, CEILING + 0.4, 0});
}

void raise_walls(Stage& stage, Node& on, const Band& band) {
	Bricks      bricks(stage.models, on);
	MaterialRef wall = stage.models.tex_mat(band.wall, 12, band.stone), trim = stage.models.mat(band.stone.darkened(0.3), 0.9);
	for (double side : {-1, 1}) {
		bricks.box({2 * EDGE, CEILING, 2 * WALL_DEPTH}, wall, {0, CEILING / 2, side * EDGE});
		bricks.box({2 * WALL_DEPTH, CEILING, 2 * EDGE}, wall, {side * EDGE, CEILING / 2, 0});
		for (double along : {-EDGE / 2, EDGE / 2}) {
			bricks.box({1, CEILING, 0.8}, trim, {along, CEILING / 2, side * (EDGE - 0.7)});
			bricks.box({0.8, CEILING, 1}, trim, {side * (EDGE - 0.7), CEILING / 2, along});
		}
	}
}

void light_fires(Stage& stage, Node& on, const Band& band) {
	for (double x : {-1, 1})
		for (double z : {-1, 1}) {
			auto fire = brazier(stage.models, band.light);
			fire->solid(false);
			on.add(std::move(fire)).at({x * (EDGE - 1.2), 0, z * (EDGE - 1.2)});
		}
	// Together with the lamp there are four lights. A spot of ground can only be lit by four: a fifth would leave hard
	// edges.
	for (Vec2 at : {Vec2{0, -1}, {-1, 0.3}, {1, 0.3}})
		on.make<LightNode>(TowerPlaces::LIGHT, LightNode::Point, band.light, band.power, 3 * EDGE).at({at.x * (EDGE - 4), band.from, at.y * (EDGE - 4)});
}

// As large as possible, so that it is recognised from afar, and close to the wall, so that nobody gets lost in it.
void lean(Stage& stage, Node& on, std::span<const Piece> thing, double side, double along) {
	constexpr double WIDE = 6, TALL = 5.2, DEEP = 0.8;  // m
	Node& made = on.make<Node>("Thing");
	Bricks(stage.models, made).add(thing);
	const Bounds whole = made.bounds();
	const Vec3   size  = whole.size();
	const double large = std::min(WIDE / size.x, TALL / size.y), deep = std::min(large, DEEP / size.z);
	made.scale({large, large, deep});
	made.turn_y(side + PI);
	const Vec3 out{std::sin(side), 0, std::cos(side)}, aside{out.z, 0, -out.x};
	made.at(out * (EDGE - WALL_DEPTH + whole.low.z * deep) + aside * along);
}

void hang(Stage& stage, Node& on, std::span<const Piece> thing, int number) {
	constexpr double WIDE = 3.6, TALL = 2.5;  // m: above everybody's heads and names
	Node& made = on.make<Node>("Thing");
	Bricks(stage.models, made).add(thing);
	const Vec3 size = made.bounds().size();
	made.scale(std::min(WIDE / std::max(size.x, size.z), TALL / size.y));
	made.turn_y(number);
	made.at({std::sin(number * 2.4) * (4 + number), CEILING, std::cos(number * 2.4) * (4 + number)});
}

}  // namespace

int    TowerPlaces::of_floor(int floor) { return std::clamp((floor - 1) / Tower::BOSS_EVERY, 0, COUNT - 1); }
Colour TowerPlaces::light_of(int place) { return BANDS[place].light; }

std::deque<std::function<void()>> TowerPlaces::steps(Stage& stage, Node& on, int place) {
	const Band&        band = BANDS[place];
	const DungeonLook& look = dungeon_look(band.like);
	std::deque<std::function<void()>> steps;
	for (auto* part : {lay_floor, lay_ceiling, raise_walls, light_fires}) steps.push_back([&stage, &on, &band, part] { part(stage, on, band); });
	for (int i = 0; i < 16; i++) {
		const int  wall = i / 4, spot = i % 4;
		const bool middle = spot == 1 || spot == 2;
		if (wall == 0 && middle) continue;  // the camera is there when the player arrives
		const auto thing = wall == 2 && middle ? look.crest : spot == 1 ? look.corner : look.wall;
		steps.push_back([&stage, &on, thing, wall, spot] { lean(stage, on, thing, wall * TAU / 4, (spot - 1.5) * 0.39 * EDGE); });  // none in the corners, into which players are pushed
	}
	for (int i = 0; i < 12; i++) steps.push_back([&stage, &on, &look, i] { hang(stage, on, look.ceiling, i); });
	return steps;
}
