// Where the player is, and to which place they are being led: for the HUD and for all windows that name a place.
#include "core/text.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/land/world_map.h"
#include "rules/travel/map_data.h"
#include "rules/travel/warp.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"

std::string place_name(const HudLinks& links, double x, double z) {
	if (links.surroundings.hall) return links.surroundings.hall->name;
	MapData::Standing here  = MapData::standing(links.game.data, links.map, links.dungeons, {x, 0, z});
	if (here.dungeon) return here.dungeon->name + " 안";
	if (here.zone) return here.zone->name + " 안";
	if (here.site.kind == "high_field" || here.site.kind == "healing") return here.site.name.empty() ? "들판" : here.site.name;
	return WorldMap::field_label(here.site.chunk);
}

// A dungeon is under a hill, so the way leads to its gate.
static Vec2 way_in(const Desk& desk, const Destination& place) {
	for (auto& site : Warp::sites(desk.game.data)) {
		const DungeonDef* dungeon = site.id == place.id ? desk.game.data.dungeons.find(site.dungeon) : nullptr;
		if (!dungeon) continue;
		const DungeonLayout& layout = desk.dungeons.of(*dungeon);
		const Vec3           origin = Dungeon::origin(desk.game.data, *dungeon);
		return Vec2{origin.x, origin.z} + layout.entrance + step_of(layout.entrance_side) * 4.0;
	}
	return place.at;
}

bool is_person(const HudLinks& links, const Destination& place) { return place.peer || links.game.data.npcs.has(place.id); }

void guide_to(const Desk& desk, const Destination& place) {
	desk.memory.destination    = place;
	desk.memory.destination.at = way_in(desk, place);
	if (place.name.empty()) return desk.toast("길 안내를 껐다.");
	desk.toast(fill(is_person(desk, place) ? "«%s»에게 안내!" : "«%s»로 안내!", place.name));
}
