// Nobody ever gets the player's name right. Villagers mistake it for a dish that begins with the same consonant; which
// dish depends on who speaks, and on how often they have met the player.
#pragma once
#include <string>
#include <string_view>
#include <utility>

namespace NameBug {

// How a villager addresses people: what they put behind the name (군, 님, 씨 or nothing).
enum class Tone { Chief, Noble, Peer, Blunt };

std::string mispronounce(std::string_view name, std::string_view npc, int episode, Tone tone = Tone::Chief);
std::string greet(std::string_view name, std::string_view npc, int episode);  // the village chief's own
std::pair<std::string, std::string> rebuff(std::string_view name, std::string_view npc, int episode);  // the player pleads, the villager insists

}  // namespace NameBug
