// How the land lies on the map's sheet: which part it shows, where on it a place is, and which names find room. The
// world's x and z are x and y here, so north is up.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "core/rect.h"
#include "rules/travel/map_data.h"

struct MapSheet {
	static constexpr double ZOOM_MIN = 0.25, ZOOM_MAX = 4;

	Rect   area{-60, -60, 120, 120};  // m; at zoom 1 the sheet shows all of it
	Vec2   size{1, 1};                // px
	double zoom = 1;
	Vec2   middle = area.centre();    // m

	double scale() const;              // px a metre
	Vec2   to_screen(Vec2 at) const;
	Vec2   to_world(Vec2 at) const;
	Rect   seen() const;               // m
	void   zoom_at(double factor, Vec2 at);  // the place under this point of the sheet stays where it is

	// The area that the map shows at zoom 1: all places built by hand, or, for a player who is far from them, the land
	// round the player.
	static Rect area_for(std::span<const MapPlace> places, Vec2 me);
	static double pinch_factor(double before, double now);  // px between two fingers
};

namespace MapNames {

struct Wish {
	Vec2              at{0, 0};      // px, the middle of the mark
	double            r = 0;         // px, of the mark
	std::vector<Vec2> lines;         // px: the sizes of the name's versions, from the name alone to the one with all lines
	double            priority = 0;
	bool              keep     = false;  // show this name even where it covers another one
};
struct Spot {
	int  line = -1;            // which of the wished lines found room; -1 when none did, or when the mark is outside the sheet
	Rect rect;
	bool crowded_out = false;  // its mark can be seen, but its name found no room
};
// First each place gets its name; then further lines are added where there is room.
std::vector<Spot> place(std::span<const Wish> wishes, const Rect& sheet, const Rect& taken = {});  // taken: no name covers that

double      priority(const MapPlace& place);
std::string hidden_notice(int count);  // "" for none

}  // namespace MapNames

// Round maps with the player in the middle.
namespace RoundMap {

inline constexpr double RANGES[] = {60, 120, 240};  // m from the middle to the rim
double next_range(double now);
Vec2   edge_point(Vec2 way, double range, double radius);  // px from the middle; what lies too far stands at the rim

}  // namespace RoundMap
