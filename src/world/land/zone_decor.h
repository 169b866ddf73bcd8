// What stands in each hunting zone: rows that tell which thing, how many of it, and where.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string_view>

#include "core/colour.h"
#include "core/geometry.h"

class Models;
class Node;
class Random;

inline constexpr const char* NIGHT_LIGHT = "NightLight";  // pieces of this name are there by night only

struct DecorRow {
	std::unique_ptr<Node> (*make)(Models&, Random&, int i);  // i counts within the row
	int         count;
	double      spread = 1;       // where they lie: within this share of the zone's radius
	double      lift   = 0.04;    // m above the zone's origin
	bool        turned = false;   // each thing is turned in another direction
	const char* yields = "";      // "ore": can be gathered
	Vec3 (*at)(int i, double radius) = nullptr;  // a place of its own instead, from the zone's origin
	bool        floats = false;   // floats on a pond, where the water is deep enough
};

// Places the row's things round `origin`. `takes` is asked about each one; if it returns false, that thing is left out.
void put_decor(Models& models, Node& holder, const DecorRow& row, const Vec3& origin, double radius, Random& random,
               const std::function<bool(Node&)>& takes = nullptr);
void show_near(Node& holder, double reach);  // m; small things are soon too small to see, and cast no shadow

void lay_in_snow(Node& outdoors);  // in winter

struct ZoneDecor {
	std::string_view          zone;
	std::span<const DecorRow> rows;
	int                       flowers = 0;  // all over the zone
	std::span<const Colour>   petals  = {};
	int                       pines   = 0;  // every n-th tree is a pine; 0: none
	bool                      snow    = false;  // all year round
	bool                      warm    = false;  // none ever
	std::span<const DecorRow> more    = {};     // rows that were added later: they have random numbers of their own, so that the older things stay where they were
};

const ZoneDecor* decor_of(std::string_view zone);  // null when the zone has no things of its own
DecorRow         ore_veins(std::string_view zone); // count 0 in poor zones
