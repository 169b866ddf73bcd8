#include "rules/quests/trial_gauge.h"

#include "core/geometry.h"
#include "rules/dungeon/run_tracker.h"

namespace {

constexpr TrialGauge::Kind GAUGES[] = {{"steal", 0.85, 0.17, "소매치기"}, {"apple", 1.35, 0.075, "사과 쏘기"}};
constexpr TrialGauge::Kind OTHER   = {"", 1.0, 0.15, "시험"};

double off_center(double pos) { return std::abs(clamp(pos, 0, 1) - 0.5); }

}  // namespace

const TrialGauge::Kind& TrialGauge::info(std::string_view id) {
	for (const Kind& kind : GAUGES)
		if (kind.id == id) return kind;
	return OTHER;
}

double TrialGauge::pos(const Kind& kind, double elapsed) {
	const double run = positive_mod(std::max(elapsed, 0.0) * kind.speed, 2.0);
	return run <= 1 ? run : 2 - run;
}

bool TrialGauge::is_hit(const Kind& kind, double pos) { return off_center(pos) <= kind.half; }

std::string_view TrialGauge::verdict_text(const Kind& kind, double pos) {
	if (!is_hit(kind, pos)) return "빗나갔다!";
	return off_center(pos) <= kind.half / 4 ? "딱 한가운데! 완벽!" : "성공!";
}

Tried TrialGauge::shoot_apple(Character& who, int& streak, bool hit) {
	if (!hit) {
		streak = 0;
		return {false, "빗맞혔다!\n교관: 내 머리는 소중하다네. 처음부터 다시."};
	}
	if (++streak < APPLE_NEED) return {true, fill("사과 명중! %d/%d", streak, APPLE_NEED)};
	RunTracker::grant(who.state, APPLE_TRIAL);
	return {true, "합격!\n교관: 사과는 세 번 다 쪼개졌고 내 머리는 멀쩡하군.\n이제 [궁수]로 전직할 수 있다!", true};
}
