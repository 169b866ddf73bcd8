// The six letters by which friends find a room of the relay. No I, O, 0 and 1: nobody can read them out.
#pragma once
#include <string>
#include <string_view>

namespace RoomCode {

inline constexpr std::string_view CHARS  = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
inline constexpr size_t           LENGTH = 6;

std::string make(std::string_view bytes);           // random ones, six
std::string fresh();                                // one that nobody can guess
std::string normalize(std::string_view text);       // "" when it holds no code
std::string url(std::string_view relay, std::string_view code, bool host);  // of the room

// A link that leads a friend's browser into the room by itself: the page's address with the code.
// The code alone where there is no page, or one that only this machine can open.
std::string invitation(std::string_view page, std::string_view code);
std::string in_page(std::string_view page);  // the code in such a link, "" without one

}  // namespace RoomCode
