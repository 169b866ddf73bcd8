#include "world/land/dungeon_mouths.h"

#include <algorithm>

#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "models/models.h"
#include "models/places/dungeon_kit.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "world/land/decor_pieces.h"
#include "world/land/terrain_stream.h"
#include "world/land/zone_decor.h"
#include "world/stage.h"
#include "world/village/signs.h"

using namespace Decor;

namespace {

constexpr Piece MOUND[] = {  // behind the door, which looks toward +z
	{Ball,  {11, 11, 9},          {0, 0, -5.0},       {},           tinted(0.06)},
	{Ball,  {8, 8, 7},            {5.2, 0, -3.8},     {0, 15, 0},   tinted(0.14)},
	{Ball,  {8, 7.4, 7},          {-5.3, 0, -3.9},    {0, -20, 0},  tinted(0)},
	{Ball,  {13, 5, 9},           {0.3, 4.0, -6.0},   {},           ink({0.4, 0.54, 0.3}, 0.95)},
	{Ball,  {2.4, 1.8, 2.0},      {4.4, 0.3, 0.2},    {},           tinted(0.1), Pair},
};

Made ruin_bush(Models& models, Random& random, int) { return bush(models, random, {0.3, 0.4, 0.24}); }

constexpr DecorRow RUINS[] = {
	{solid<BROKEN_PILLAR>, 11, 1, 0.04, true},
	{solid<CAIRN>, 4, 1, 0.04},
	{ruin_bush, 20, 1, 0.04},
};

bool is_free(const DungeonLayout& dungeon, const Vec3& at) {
	if (!dungeon.rooms_near(at.x, at.z, 3).empty() || glm::distance(dungeon.entrance, Vec2{at.x, at.z}) < 9) return false;
	return std::none_of(dungeon.corridors.begin(), dungeon.corridors.end(),
	                    [&](auto& way) { return std::abs(at.x - way.x) < way.w / 2 + 3 && std::abs(at.z - way.z) < way.d / 2 + 3; });
}

}  // namespace

void build_dungeon_mouths(Stage& stage) {
	Models& models = stage.models;
	for (auto& dungeon : stage.game.data.dungeons) {
		if (dungeon.hidden) continue;
		const DungeonLayout& layout = stage.dungeons.of(dungeon);
		Vec3                 middle = Dungeon::origin(stage.game.data, dungeon);
		Vec2                 out    = step_of(layout.entrance_side);

		auto& mouth = stage.root().make<Node>("DungeonMouth", middle + Vec3{layout.entrance.x, 0, layout.entrance.y});
		mouth.turn_y(std::atan2(out.x, out.y));
		Bricks(models, mouth).add(MOUND, dungeon.wall_color.lightened(0.2));
		mouth.make<StaticBody>("Mound", std::vector{Collider::box({16, 7, 8}, {0, 3.5, -4.6})});
		mouth.add(door_frame(models, DungeonLayout::DOOR_W, 4.4, dungeon.wall_color, dungeon.accent_color));
		mouth.add(door_slab(models, DungeonLayout::DOOR_W, 4.2, dungeon.accent_color));
		for (double side : {-1.0, 1.0}) {
			auto fire = brazier(models, dungeon.accent_color);
			fire->at({3.3 * side, 0, 2.4});
			mouth.add(std::move(fire));
		}
		add_title(mouth, fill("%s  (레벨 %d부터)", dungeon.name, dungeon.level_min), {0, 6.4, 1});

		Random random(StableHash::fnv31(dungeon.id + ":ruins"));
		Node&  ruins = stage.root().make<Node>("Ruins");
		for (auto& row : RUINS)
			put_decor(models, ruins, row, middle, layout.radius, random, [&](Node& piece) { return is_free(layout, piece.at() - middle); });
		lay_in_snow(ruins);
		lay_in_snow(mouth);
		show_near(ruins, 160);
	}
}
