#include "rules/quests/romance.h"

#include "rules/dungeon/run_tracker.h"

namespace {

constexpr const char* PICKS = "romance_picks";

constexpr Romance::Question QUESTIONS[] = {
	{"해가 지고 있소. 지금 뛰면 우두머리를 잡고, 앉아 있으면 노을을 보오. 어쩌겠소?", "노을을 본다", "우두머리를 잡는다",
		"…분홍색이었소. 우두머리는 내일도 있지만 저 구름은 오늘뿐이오."},
	{"아버지께 받은 검이 부러졌소. 그런데 대장간에서 더 센 검을 반값에 팔고 있소.", "부러진 검을 고친다", "더 센 검을 산다",
		"고친 자리가 삐뚤어졌소. 그래서 멀리서도 내 검인 줄 아오."},
	{"꽃길로 가면 세 시간, 지름길로 가면 십 분이오. 지름길에서는 발 냄새가 나오.", "꽃길로 세 시간", "지름길로 십 분",
		"지각은 했소. 투구에 꽃이 꽂혀 있어서 아무도 화를 못 냈소."},
	{"기술이 둘 있소. 하나는 나비 같은 불꽃이 날리는데 약하고, 하나는 방귀 소리가 나는데 세오.", "나비 같은 불꽃", "방귀 소리",
		"적이 박수를 쳤소. 그 틈에 도망쳤으니 이긴 셈이오."},
	{"한 마리만 더 잡으면 레벨이 오르오. 그런데 친구가 고양이를 지붕에서 내려 달라 하오.", "고양이를 구하러 간다", "한 마리만 더 잡는다",
		"고양이는 혼자 내려갔소. 지붕에는 친구와 나만 남았소. 좋은 밤이었소."},
};

constexpr std::string_view EFFICIENT[] = {
	"현명하오. 다만 마검사가 들으면 하품할 답이오.",
	"맞는 말이오. 너무 맞아서 노래로는 못 부르겠소.",
	"셈이 빠르시오. 마검사는 보통 셈을 틀리오.",
};

}  // namespace

int64_t Romance::picks(const CharacterState& state) { return std::max<int64_t>(0, state.stat(PICKS)); }

bool Romance::passed(const CharacterState& state) { return holds(state.trials, TRIAL_ID); }

const Romance::Question& Romance::question(const CharacterState& state) { return QUESTIONS[size_t(picks(state)) % std::size(QUESTIONS)]; }

Tried Romance::answer(Character& who, const std::string& knight, bool romantic) {
	const int64_t before = picks(who.state);
	if (!romantic) return {false, fill("%s: %s", knight, EFFICIENT[size_t(before) % std::size(EFFICIENT)])};

	const Question& asked = question(who.state);
	const int64_t   now   = who.state.stats[PICKS] = before + 1;
	if (now < NEED) return {true, fill("%s: %s\n(낭만 %d/%d)", knight, asked.after, now, NEED)};
	RunTracker::grant(who.state, TRIAL_ID);
	return {true, fill("%s: %s\n\n낭만 %d/%d — 합격! 이제 [마검사]가 될 수 있다.", knight, asked.after, now, NEED), true};
}
