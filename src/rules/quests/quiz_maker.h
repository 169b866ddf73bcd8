// Magicians in this game fight with physics questions. A number and a difficulty make one question, the same on every
// machine.
#pragma once
#include <array>

#include "rules/quests/trial_gauge.h"

class Player;

namespace QuizMaker {

struct Level {
	int              difficulty;  // 1..5
	std::string_view name;
	int64_t          exp;  // for a right answer
};
inline constexpr Level LEVELS[] = {{1, "쉬움", 10}, {3, "보통", 60}, {5, "어려움", 300}};

struct Question {
	std::string            question;
	std::array<int64_t, 4> choices{};
	int                    answer = 0;  // the index of the right answer
	std::string            unit;
	int                    difficulty = 1;
};
Question make(int64_t number, int difficulty = 1);

int64_t  correct(const CharacterState& state, int difficulty = 0);  // right answers at least that hard; 0: all
Question ask(Character& who, int difficulty);  // a new question each time, whether or not the last one was answered
Tried    answer(Player& who, const Question& question, int choice);  // also pays the experience

}  // namespace QuizMaker
