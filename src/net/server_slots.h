// The ten servers of a local network. Each has a name, a port to play on, and a port that answers games which look for
// servers.
#pragma once
#include "core/colour.h"

#include <string>
#include <string_view>

namespace ServerSlots {

inline constexpr int    COUNT = 10, BASE_PORT = 27015, QUERY_OFFSET = 100, MAX_PLAYERS = 30;
inline constexpr size_t NAME_MAX_LETTERS = 12;

int         port_of(int slot);        // for a number outside the list: the port of the first or last server
int         query_port_of(int slot);
std::string ports_text();             // all ports, for people who set up a firewall
std::string clean_name(std::string_view text);
std::string default_name_of(int slot);
std::string slot_label(int slot);                                      // "3번 서버"
std::string short_name_of(int slot, std::string_view custom = "");
std::string name_of(int slot, std::string_view custom = "");          // "3. 융합 서버"
std::string crowd_word(int players);
Colour      crowd_color(int players);
inline bool is_full(int players) { return players >= MAX_PLAYERS; }
std::string line_of(int slot, int players, bool open, std::string_view custom = "");

}  // namespace ServerSlots
