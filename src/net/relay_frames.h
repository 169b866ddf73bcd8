// What travels between a player and the relay: binary frames, whose content the relay doesn't read, and short control
// texts. Games and relays of different versions talk to each other, so the format must stay the same to the byte.
#pragma once
#include "net/lines/line.h"

#include <cstdint>

namespace RelayFrames {

inline constexpr size_t HEAD        = 9;      // bytes: target, source, flags; little-endian
inline constexpr size_t LONGEST     = 65536;  // bytes, head included
inline constexpr size_t MAX_CONTROL = 512;    // characters

// A game looks for these words in the relay's answers to know what to do next. CODE_TAKEN is only a part of its sentence,
// because older relays word the rest differently.
inline constexpr const char* CODE_TAKEN = "초대 코드";  // a host whose code is taken tries another one
inline constexpr const char* UNREACHED  = "중계 서버에 못 붙었어. 인터넷을 확인해 봐.";

// A web socket that ends without a goodbye means a broken line: the relay keeps the host's code then. But a browser always says
// goodbye, so there a game that gives up a line does it with this code.
inline constexpr int LINE_BROKE = 4000;

enum Mode { Unreliable, Ordered, Reliable };

struct Frame {
	PeerId           to = HOST, from = 0;  // a host also writes 0 for everybody, and -n for everybody but n
	Mode             mode = Reliable;
	int              channel = 0;  // 0 to 63
	std::string_view payload;      // points into the bytes that were unpacked, and is valid as long as they are
};

uint8_t              make_flags(int mode, int channel);
std::string          pack(PeerId to, PeerId from, uint8_t flags, std::string_view payload);
std::optional<Frame> unpack(std::string_view bytes);  // nothing when the bytes are no frame, or too many
void                 stamp(char* frame, PeerId from);  // writes the source anew

struct Control {
	enum Kind { You, Joined, Left, Kicked, Refused } kind;
	PeerId      id = 0;
	std::string reason;  // why the relay refused, as the player reads it
};
std::string            text(const Control& control);
std::optional<Control> parse_control(std::string_view text);  // nothing when this game doesn't know its kind: ignore it then

}  // namespace RelayFrames
