// Every monster of the game, by its id: which of the 36 kinds it is, and its body.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>
#include <string_view>

std::string_view monster_kind(std::string_view id);  // by words in the id; "beast" when none fits

// An empty node, the caller's to move, turn and scale, around the body; a boss's body is larger and glows.
// Its meta "foot_offset" is the height in m at which it has to stand over the ground, × its scale.
std::unique_ptr<Node> monster(Models& models, std::string_view id, const Colour& tint, double scale = 1);

// The bare body of a kind, in the tint; also the fish that lies in a bag.
std::unique_ptr<Node> monster_body(Models& models, std::string_view kind, const Colour& tint, unsigned looks = 0);

struct Toughness {
	std::string id;
	int64_t     level = 1;
	double      hp    = 1;
};
// Whose hit points stand at five times or more of what is usual within ten levels. Other bosses don't count as usual.
std::set<std::string> find_bosses(const std::vector<Toughness>& monsters);
