// Ore veins and trees of the hunting grounds: which tool, how many strokes, and what comes out.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "core/ordered_map.h"

namespace Gathering {

struct Find {
	const char* item;
	int         weight;
	int         low, high;  // pieces
	int         tier;       // the first zones in which it can be found
};
struct Source {
	const char* kind;       // ore, wood
	const char* name;
	const char* place;      // in the advice on where to find an item
	const char* tool;       // weapon shape
	const char* tool_name;
	int         hits, exp;  // on the mildest ground
	double      respawn;    // s
	const char* verb;
	const char* noise;
	std::vector<Find> finds;
};
const std::vector<Source>& sources();
const Source* source(std::string_view kind);  // null for an unknown kind

int tier_of(std::string_view zone);  // 1..3
int hits_needed(const Source& source, int tier);
int exp_of(const Source& source, int tier);
std::string blocked_reason(const Source* source, std::string_view hand_shape);  // "" when the tool is right

// The same seed text gives the same find on every device. Empty for a source without finds.
Counts roll(const Source& source, int tier, std::string_view seed);

std::string swing_text(const Source& source, int hit, int need);
std::string done_text(const Source& source, const Counts& got_by_name);

}  // namespace Gathering
