#include "rules/monsters/poise.h"

#include "core/stable_hash.h"
#include "rules/content/balance.h"
#include "rules/gear/weapons.h"

#include <algorithm>

namespace {

constexpr double SHARE_OF_HP = 0.35, LEAST = 6;
constexpr double QUIET = 2, REGAIN = 0.25;             // s without a blow until poise comes back; then so much of it each second
// After reeling a monster is steadier for RESIST seconds: for the first FIRM of them nothing shakes it, then blows count
// RESISTS as much.
constexpr double RESIST = 5, FIRM = 2.5, RESISTS = 0.5;
constexpr double PARRY = 3;

constexpr std::string_view FACES[] = {"@_@", ">_<", "O_O", "×_×"};

}  // namespace

Poise::Poise(const Monster& monster) {
	max  = monster.poise > 0 ? monster.poise : std::max(LEAST, round_half_away(double(Balance::mob_hp(monster)) * SHARE_OF_HP));
	left = max;
}

bool Poise::hit(double strength) {
	if (staggered() || !(strength > 0)) return false;
	left  = std::max(0.0, left - strength * resist_mult());
	quiet = 0;
	if (left > 0) return false;
	stagger = STAGGER;
	return true;
}

void Poise::pass(double seconds) {
	seconds = std::max(seconds, 0.0);
	if (staggered()) {
		stagger = std::max(0.0, stagger - seconds);
		if (!staggered()) left = max, resist = RESIST, quiet = 0;
		return;
	}
	resist = std::max(0.0, resist - seconds);
	quiet += seconds;
	if (quiet >= QUIET) left = std::min(max, left + max * REGAIN * seconds);
}

double Poise::resist_mult() const { return resist > RESIST - FIRM ? 0 : resist > 0 ? RESISTS : 1; }
double Poise::ratio() const { return max <= 0 ? 1 : clamp(left / max, 0, 1); }

double Poise::of_hit(std::string_view shape) { return weapon(shape).poise; }

double Poise::of_skill(std::string_view shape, int64_t power) { return of_hit(shape) * (1 + std::sqrt(double(std::max<int64_t>(power, 0))) * 0.35); }
double Poise::of_parry(std::string_view shape) { return of_hit(shape) * PARRY; }

std::string_view Poise::face(std::string_view seed) { return FACES[StableHash::fnv31(std::string(seed) + "#face") % 4]; }
