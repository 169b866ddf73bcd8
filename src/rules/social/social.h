// Simple ways to say something to others: gestures, and signs on the ground that everybody sees.
#pragma once
#include "core/colour.h"

#include <iterator>
#include <string_view>

namespace Social {

// Numbered like AnimPose::EMOTES; the number is what travels.
inline constexpr const char* EMOTES[] = {"인사", "춤", "앉기", "박수", "웃기", "절", "화남", "하트"};
inline constexpr int         EMOTE_COUNT = int(std::size(EMOTES));
inline constexpr double      EMOTE_COOL  = 0.5;  // s that must pass between two gestures of one player, or others ignore the second

int emote_from_text(std::string_view text);  // from "/춤", "고마워" or "wave"; -1 when the text is no gesture

struct Ping {
	Colour      colour;
	const char* label;
};
enum PingKind { Go, Danger, Loot };
inline constexpr Ping PINGS[] = {{{0.44, 0.88, 0.52}, "가자!"}, {{0.96, 0.38, 0.34}, "위험해!"}, {{0.98, 0.82, 0.32}, "보물이다!"}};
inline constexpr double PING_COOL = 1, PING_SEC = 4;  // s that must pass between two signs of one player; s that a sign stays

const Ping& ping(int kind);  // for a number that doesn't exist: the nearest one

}  // namespace Social
