#include "rules/social/party.h"

#include "core/geometry.h"
#include "core/text.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr double SIZE_BONUS[Party::MAX_SIZE] = {1.0, 1.25, 1.45, 1.6, 1.7, 1.75};
constexpr double LEVEL_SHARE = 0.8, DAMAGE_SHARE = 0.2;  // how much the level and the damage count for a player's share

// When a monster is so many levels above a player, others are fighting for them, and their share shrinks between these two
// gaps.
constexpr int    CARRY_FREE_GAP = 5, CARRY_FULL_GAP = 15;  // levels
constexpr double CARRY_STEP = 0.07, CARRY_FLOOR = 0.15;

int clamped(int sharers) { return std::clamp(sharers, 1, Party::MAX_SIZE); }

template <class T>
double sum(const std::vector<T>& values) { return std::accumulate(values.begin(), values.end(), 0.0); }

}  // namespace

bool Party::add_member(int peer) {
	_invited.erase(peer);
	return peer != 0 && has_room() && _members.insert(peer).second;
}

void Party::remove_member(int peer) {
	_members.erase(peer);
	_invited.erase(peer);
}

void Party::disband() {
	_members.clear();
	_invited.clear();
}

double Party::size_bonus(int sharers) { return SIZE_BONUS[clamped(sharers) - 1]; }
double Party::per_head(int sharers) { return size_bonus(sharers) / clamped(sharers); }

std::vector<double> Party::share_weights(const std::vector<int>& levels, const std::vector<double>& damages) {
	std::vector<double> level, damage;
	for (size_t i = 0; i < levels.size(); i++) {
		level.push_back(std::max(1, levels[i]));
		damage.push_back(i < damages.size() ? std::max(0.0, damages[i]) : 0);
	}
	const double levels_sum = sum(level), damages_sum = sum(damage);
	std::vector<double> weights;
	for (size_t i = 0; i < level.size(); i++) {
		const double by_level = level[i] / levels_sum;
		weights.push_back(LEVEL_SHARE * by_level + DAMAGE_SHARE * (damages_sum > 0 ? damage[i] / damages_sum : by_level));
	}
	return weights;
}

double Party::carry_cap(int my_level, int mob_level) {
	const int gap = mob_level - my_level;
	if (gap > CARRY_FULL_GAP) return CARRY_FLOOR;
	return std::clamp(1 - CARRY_STEP * (gap - CARRY_FREE_GAP), CARRY_FLOOR, 1.0);
}

bool Party::eligible(double last_hit_ago, double distance) {
	return last_hit_ago >= 0 && last_hit_ago <= TAG_WINDOW && distance >= 0 && distance <= SHARE_RANGE;
}

double Party::award_mult(double my_weight, int sharers, int my_level, int mob_level) {
	return size_bonus(sharers) * clamp(my_weight, 0, 1) * carry_cap(my_level, mob_level);
}

int64_t Party::exp_award(int64_t base, double my_weight, int sharers, int my_level, int mob_level) {
	return base <= 0 ? 0 : std::max<int64_t>(1, rounded(double(base) * award_mult(my_weight, sharers, my_level, mob_level)));
}

std::string Party::gap_warning(const std::vector<int>& levels) {
	if (levels.empty()) return "";
	const auto [low, high] = std::minmax_element(levels.begin(), levels.end());
	return *high - *low > HARD_GAP ? "레벨 차이가 커서 경험치가 조금만 들어와!" : "";
}

std::string Party::bonus_label(int sharers) { return sharers > 1 ? fill("같이 사냥 x%.2f", size_bonus(sharers)) : ""; }
