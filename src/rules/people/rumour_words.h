// The words of the village's gossip. Grander from left to right: each list of four goes by how many mouths a rumour has passed.
#pragma once
#include <array>
#include <string>
#include <string_view>

namespace RumourWords {

using Four = std::array<std::string_view, 4>;

struct Kind {
	std::string_view id;
	bool             proud;
	std::string_view text;  // {who}, {target}, {item}, {num}, {verb}; {who:이/가} writes the particle that fits, too
	Four             verbs;
	bool             names_pet = false;  // nobody gets that name right either
};
const Kind* kind(std::string_view id);  // null for one that nobody tells

extern const Four PREFIX, BIGGER, PRICEY;  // before the whole, before {target}, before {item}
extern const Four TAIL[2], REPLY[2];       // by proud: any of the four

struct Slots {
	std::string who, target, item, num, verb;
};
std::string fill_slots(std::string_view text, const Slots& slots);

}  // namespace RumourWords
