// Which place holds a point, and how direction and distance are said. Each display words the place in its own way.
#pragma once
#include <string>

#include "core/colour.h"
#include "core/geometry.h"
#include "rules/land/world_map.h"

class DungeonLayouts;
class GameData;
struct CharacterState;
struct DungeonDef;
struct Zone;

// A place to go to, as the maps show it.
struct MapPlace {
	enum class Kind { Empty, Village, Zone, Dungeon, Death, Land, WildField, WildWater };

	std::string id, name;  // id: the one under which the player can jump there, if there is one
	Vec2        at{0, 0};  // x and z, m
	double      radius = 0;
	Colour      colour;
	Kind        kind = Kind::Empty;
	int         low = 0, high = 0;  // levels of its monsters
	bool        found = false;
};

namespace MapData {

// All places on the map: the village, what lies round it from near to far, where the player last died, their own land, and
// the wild sites near them, the nearest first.
std::vector<MapPlace> places(const GameData& data, const WorldMap& map, const CharacterState& state, const Vec3& player);


struct Standing {
	const DungeonDef* dungeon = nullptr;  // within its circle
	const Zone*       zone    = nullptr;  // the first that holds the point
	MapSite           site;               // the site on this square of the map, even when the point is in a dungeon or a zone
	bool              on_site = false;    // within its radius
};
Standing standing(const GameData& data, const WorldMap& map, DungeonLayouts& dungeons, const Vec3& at);

std::string compass(Vec2 way);             // of x and z: "북동쪽"; "여기" below a metre
std::string distance_text(double metres);  // "여기", "13m", "1.2km"
std::string coord_text(double x, double z);
std::string level_text(int low, int high);  // of monsters: "Lv.3~7", "" when there are none

}  // namespace MapData
