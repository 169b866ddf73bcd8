#include "rules/social/social.h"

#include "core/text.h"
#include "rules/movement/anim_pose.h"

#include <algorithm>

namespace {

constexpr struct {
	const char* word;
	int         emote;
} WORDS[] = {
	{"인사", 0}, {"손", 0},     {"안녕", 0},
	{"춤", 1},   {"댄스", 1},
	{"앉기", 2}, {"앉아", 2},   {"쉬기", 2},
	{"박수", 3}, {"짝짝", 3},
	{"웃기", 4}, {"ㅋㅋ", 4},   {"웃어", 4},
	{"절", 5},   {"인사절", 5}, {"고마워", 5},
	{"화남", 6}, {"화나", 6},   {"흥", 6},
	{"하트", 7}, {"사랑", 7},
};

}  // namespace

int Social::emote_from_text(std::string_view text) {
	std::string word = trim(text);
	if (!word.empty() && word[0] == '/') word = trim(word.substr(1));
	for (auto& known : WORDS)
		if (word == known.word) return known.emote;
	return word.empty() ? -1 : AnimPose::emote_id(lower(word));
}

const Social::Ping& Social::ping(int kind) { return PINGS[std::clamp(kind, 0, int(std::size(PINGS)) - 1)]; }
