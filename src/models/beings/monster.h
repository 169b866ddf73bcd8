// Every monster of the game, by its id: which of the 36 kinds it is, and its body.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>
#include <string_view>

std::string_view monster_kind(std::string_view id);  // by words in the id; "beast" when none fits

// The body is inside an empty node, which the caller may move, turn and scale; a boss's body is larger and glows. The meta
// "foot_offset" tells how many metres above the ground the node must be, × its scale.
std::unique_ptr<Node> monster(Models& models, std::string_view id, const Colour& tint, double scale = 1);

// Only the body of a kind, in the given colour. A fish in the bag looks like this, too.
std::unique_ptr<Node> monster_body(Models& models, std::string_view kind, const Colour& tint, unsigned looks = 0);

struct Toughness {
	std::string id;
	int64_t     level = 1;
	double      hp    = 1;
};
// Finds monsters that have at least five times as many hit points as is usual within ten levels of their own. To find out
// what is usual, bosses are left out.
std::set<std::string> find_bosses(const std::vector<Toughness>& monsters);
