#include "rules/social/duel.h"

#include "core/geometry.h"

namespace {

constexpr int    MIN_HIT = 3, MAX_HIT = 25;  // before levels count
constexpr double LEVEL_STEP = 0.03, LEVEL_MIN = 0.7, LEVEL_MAX = 1.5;

constexpr int64_t MAX_SERIAL = int64_t{1} << 53;  // 100 × this still fits into a whole number: see round_tag

}  // namespace

Result Duel::request(std::string_view with, bool mine) {
	if (state != None) return refuse("이미 결투 중이야.");
	if (with.empty()) return refuse("결투할 상대가 없네.");
	foe_name  = with;
	i_asked   = mine;
	wait_left = WAIT_LIMIT;
	state     = Waiting;
	return ok();
}

bool Duel::accept(int my_level, int foe_level) {
	if (state != Waiting) return false;
	my_level  = std::max(1, my_level);
	foe_level = std::max(1, foe_level);
	me        = {my_level, 0, pvp_hp(my_level)};
	foe       = {foe_level, 0, pvp_hp(foe_level)};
	round     = 1;
	state     = Active;
	fresh_round();
	return true;
}

void Duel::end() {
	const int64_t last = serial;
	*this  = {};
	serial = last;
}

bool Duel::tick(double dt) {
	if (state != Waiting) return false;
	wait_left -= dt;
	if (wait_left > 0) return false;
	end();
	return true;
}

bool Duel::tick_round(double dt) {
	if (!active()) return false;
	round_left = std::max(0.0, round_left - dt);
	return round_left <= 0;
}

bool Duel::hit(Fighter& whom, int damage) { return take(whom, sane_hit(damage)); }

bool Duel::take(Fighter& whom, int damage) {
	if (!active()) return false;
	whom.hp    = std::max(0, whom.hp - damage);
	whom.combo = 0;
	other(whom).combo++;
	return whom.hp == 0;
}

bool Duel::win_round(bool i_won) {
	if (!active()) return false;
	Fighter& winner = i_won ? me : foe;
	if (++winner.rounds >= ROUNDS_TO_WIN) return true;
	round++;
	fresh_round();
	return false;
}

// When the time is up and both are equal, the player who was asked wins.
bool Duel::wins_on_time() const {
	const double ahead = me.share() - foe.share();
	return std::abs(ahead) < 0.0001 ? !i_asked : ahead > 0;
}

void Duel::fresh_round() {
	for (Fighter* one : {&me, &foe}) {
		one->hp    = one->hp_max;
		one->combo = 0;
	}
	round_left = ROUND_SEC;
}

int64_t Duel::round_tag(int64_t serial, int round) {
	return (serial < 0 || serial > MAX_SERIAL ? 0 : serial) * 100 + std::clamp(round, 1, 99);
}

int Duel::pvp_damage(int64_t attack, int my_level, int foe_level) {
	const double plain = double(std::clamp<int64_t>(MIN_HIT + attack / 6, MIN_HIT, MAX_HIT));
	return sane_hit(rounded(plain * clamp(1 + LEVEL_STEP * (my_level - foe_level), LEVEL_MIN, LEVEL_MAX)));
}
