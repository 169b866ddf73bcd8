#include "rules/quests/quiz_maker.h"

#include <algorithm>

#include "rules/player/player.h"

namespace {

constexpr int MAX_DIFFICULTY = 5;
constexpr int64_t SPANS[MAX_DIFFICULTY] = {9, 15, 30, 60, 120};  // how far the numbers go

struct Template {
	std::string_view text;
	bool             divides;  // the question gives the product and asks for one of the factors
	std::string_view unit;
};
constexpr Template TEMPLATES[] = {
	{"1초에 %d m씩, %d초 동안 도망쳤다. 모두 몇 m를 도망쳤을까?", false, "m"},
	{"하나에 %d kg인 돌 %d개를 한꺼번에 들었다. 모두 몇 kg일까?", false, "kg"},
	{"수레를 %d N의 힘으로 %d m 밀었다. 한 일은 몇 J일까?", false, "J"},
	{"토끼가 %d m를 %d초 만에 뛰었다. 1초에 몇 m씩 뛰었을까?", true, "m/s"},
	{"%d J의 일을 하는 데 %d초 걸렸다. 일률은 몇 W일까?", true, "W"},
	{"%d A의 전류가 %d Ω짜리 저항을 지난다. 전압은 몇 V일까?", false, "V"},
};
constexpr int64_t OFFSETS[] = {1, -1, 2, -2, 3, -3, 5, -5, 10, -10};

// Uses unsigned numbers, which overflow in the same way on every machine.
int64_t mixed(int64_t seed, uint64_t salt) {
	constexpr uint64_t LOW = 0x7FFFFFFF;
	uint64_t h = (static_cast<uint64_t>(seed) * 1103515245 + salt * 12345 + 7919) & LOW;
	return static_cast<int64_t>(((h ^ (h >> 13)) * 1274126177) & LOW);
}

}  // namespace

QuizMaker::Question QuizMaker::make(int64_t number, int asked_difficulty) {
	const int       difficulty = std::clamp(asked_difficulty, 1, MAX_DIFFICULTY);
	const int64_t   span       = SPANS[difficulty - 1];
	const Template& form       = TEMPLATES[mixed(number, 1) % int64_t(std::size(TEMPLATES))];
	const int64_t   a          = 2 + mixed(number, 2) % span;
	const int64_t   b          = 2 + mixed(number, 3) % std::max<int64_t>(2, span / 2);
	const int64_t   right      = form.divides ? a : a * b;

	std::vector<int64_t> pool = {right};
	const auto add = [&](int64_t value) {
		if (value > 0 && std::find(pool.begin(), pool.end(), value) == pool.end()) pool.push_back(value);
	};
	for (int k = 0; k < 10 && pool.size() < 4; k++) add(right + OFFSETS[(mixed(number, uint64_t(10 + k)) + k) % 10] * difficulty);
	for (int64_t filler = right + 2; pool.size() < 4; filler++) add(filler);
	for (int at = 3; at > 0; at--) std::swap(pool[size_t(at)], pool[size_t(mixed(number, uint64_t(100 + at)) % (at + 1))]);

	Question question;
	question.question = form.divides ? fill(form.text, a * b, b) : fill(form.text, a, b);
	std::copy(pool.begin(), pool.end(), question.choices.begin());
	question.answer     = int(std::find(pool.begin(), pool.end(), right) - pool.begin());
	question.unit       = form.unit;
	question.difficulty = difficulty;
	return question;
}

int64_t QuizMaker::correct(const CharacterState& state, int difficulty) {
	return state.stat(difficulty > 0 ? fill("quiz_correct_d%d", difficulty) : "quiz_correct");
}

QuizMaker::Question QuizMaker::ask(Character& who, int difficulty) {
	int64_t&      tries = who.state.stats["quiz_tries"];
	const int64_t seed  = who.state.save_seed + 31 * positive_mod(tries, int64_t(1) << 40) + 7 * difficulty;
	tries = saturated_sum(tries, 1);
	return make(seed, difficulty);
}

Tried QuizMaker::answer(Player& who, const Question& question, int choice) {
	if (choice != question.answer) {
		const bool closed = question.unit == "kg" || question.unit == "J";  // as one says them: 킬로그램, 줄
		return {false, fill("땡! 답은 %d %s%s.\n교관: 마법은 못 외워도 되는데 이건 외워야 해.", question.choices[size_t(question.answer)], question.unit, closed ? "이었다" : "였다")};
	}

	who.bump("quiz_correct");
	for (int easier = 1; easier <= question.difficulty; easier++) who.bump(fill("quiz_correct_d%d", easier));
	int64_t exp = LEVELS[0].exp;
	for (const Level& level : LEVELS)
		if (level.difficulty == question.difficulty) exp = level.exp;
	who.gain_exp(exp);
	return {true, fill("정답! +%d EXP\n교관: 그래, 그게 물리다.", exp)};
}
