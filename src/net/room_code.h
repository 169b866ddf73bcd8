// The six letters by which friends find a room of the relay. I, O, 0 and 1 never occur: they are easily mixed up.
#pragma once
#include <string>
#include <string_view>

namespace RoomCode {

inline constexpr std::string_view CHARS  = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
inline constexpr size_t           LENGTH = 6;

std::string make(std::string_view bytes);           // makes a code out of six random bytes
std::string fresh();                                // a new code that nobody can guess
std::string normalize(std::string_view text);       // "" when the text contains no code
std::string url(std::string_view relay, std::string_view code, bool host, std::string_view key = "");  // of the room; with the same key its host gets back in

// A link that brings a friend's browser straight into the room: the page's address with the code. Only the code when there
// is no page, or when only this machine can open it.
std::string invitation(std::string_view page, std::string_view code);
std::string in_page(std::string_view page);  // the code in the page's address, "" when there is none

}  // namespace RoomCode
