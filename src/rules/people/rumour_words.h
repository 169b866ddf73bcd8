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
	std::string_view text;  // with {who}, {target}, {item}, {num} and {verb} to be filled in; {who:이/가} also writes the particle that fits
	Four             verbs;
	bool             names_pet = false;  // the pet's name is told wrongly, too
};
const Kind* kind(std::string_view id);  // null for a kind that nobody tells

extern const Four PREFIX, BIGGER, PRICEY;  // before the whole, before {target}, before {item}
extern const Four TAIL[2], REPLY[2];       // [1] for `proud` rumours, [0] for others; any of the four fits

struct Slots {
	std::string who, target, item, num, verb;
};
std::string fill_slots(std::string_view text, const Slots& slots);

}  // namespace RumourWords
