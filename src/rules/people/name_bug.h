// Nobody ever gets the player's name right. They take it for a dish that begins with the same consonant; which one
// depends on who speaks and on how often they have met.
#pragma once
#include <string>
#include <string_view>
#include <utility>

namespace NameBug {

// How the speaker addresses people: adds 군, 님, 씨 or nothing.
enum class Tone { Chief, Noble, Peer, Blunt };

std::string mispronounce(std::string_view name, std::string_view npc, int episode, Tone tone = Tone::Chief);
std::string greet(std::string_view name, std::string_view npc, int episode);  // the village chief's own
std::pair<std::string, std::string> rebuff(std::string_view name, std::string_view npc, int episode);  // the player pleads, the villager insists

}  // namespace NameBug
