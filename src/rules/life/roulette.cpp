#include "rules/life/roulette.h"
#include <algorithm>
#include "core/geometry.h"

namespace {

constexpr int64_t EXTRA_BASE = 500, EXTRA_MAX = 16000;  // gold for the first paid spin of a day, and at most
constexpr int     STREAK_CAP = 7;                       // days in a row that make prizes better

constexpr Roulette::Slot SLOTS[] = {
	// id          name             on the wheel  gold  exp  item         count weight  colour
	{"gold_small", "300골드",       "300골드",    300,  0,   "",            0,  22,     {0.98, 0.8, 0.3}},
	{"potion",     "회복 포션 x3",  "포션 x3",    0,    0,   "potion_mid",  3,  16,     {0.92, 0.42, 0.44}},
	{"exp",        "경험치",        "경험치",     0,    120, "",            0,  17,     {0.45, 0.78, 0.98}},
	{"none",       "꽝",            "꽝",         0,    0,   "",            0,  14,     {0.45, 0.45, 0.5}},
	{"gold_mid",   "1200골드",      "1200골드",   1200, 0,   "",            0,  12,     {1.0, 0.68, 0.22}},
	{"luck",       "행운의 물약",   "행운물약",   0,    0,   "potion_luck", 1,  8,      {0.62, 0.85, 0.52}},
	{"exp_big",    "경험치 왕창",   "경험치+",    0,    600, "",            0,  6,      {0.35, 0.62, 0.95}},
	{"jackpot",    "대박! 8000골드", "대박8000",  8000, 0,   "",            0,  5,      {1.0, 0.36, 0.3}},
};

int streak_on(const CharacterState& state, int64_t day) {
	const int streak = std::clamp(state.daily.streak, 1, 1'000'000);
	return day == state.daily.day ? streak : day == int64_t{state.daily.day} + 1 ? streak + 1 : 1;
}

double streak_bonus(int streak) { return 1 + 0.1 * (std::clamp(streak, 1, STREAK_CAP) - 1); }

int pick_index(double roll) {
	double target = clamp(roll, 0, 0.999999) * 100;
	int index = 0;
	while (index + 1 < static_cast<int>(std::size(SLOTS)) && target >= SLOTS[index].weight) target -= SLOTS[index++].weight;
	return index;
}

}  // namespace

std::span<const Roulette::Slot> Roulette::slots() { return SLOTS; }
std::string Roulette::slot_line(const Slot& slot) { return fill("%s · %d%%", slot.name, slot.weight); }

bool Roulette::can_free(const CharacterState& state, int64_t day) { return state.daily.day != day; }

int64_t Roulette::spin_cost(const CharacterState& state, int64_t day) {
	if (can_free(state, day)) return 0;
	return std::min(EXTRA_BASE << std::clamp(state.daily.spins - 1, 0, 24), EXTRA_MAX);
}

Result Roulette::can_spin(const Character& who, int64_t day) {
	const int64_t cost = spin_cost(who.state, day);
	return who.wallet.gold < cost ? refuse("골드가 모자라 (%d골드 필요)", cost) : ok();
}

std::string Roulette::status_text(const CharacterState& state, int64_t day) {
	const int streak = streak_on(state, day);
	if (can_free(state, day)) return fill("오늘 공짜 한 판이 남아 있어! (연속 %d일째 · 상 %d%% 더)", streak, rounded((streak_bonus(streak) - 1) * 100));
	return fill("오늘 공짜는 다 썼어. 한 번 더는 %d골드 (연속 %d일째)", spin_cost(state, day), streak);
}

Roulette::Spin Roulette::spin(Character& who, int64_t day, double roll) {
	if (const Result may = can_spin(who, day); !may) return {may};
	const int streak = streak_on(who.state, day);
	Spin spin{ok(), pick_index(roll), spin_cost(who.state, day)};
	const Slot& slot = SLOTS[spin.index];
	const auto better = [&](int64_t amount) { return rounded(static_cast<double>(amount) * streak_bonus(streak)); };
	spin.prize.gold = better(slot.gold);
	spin.prize.exp = better(slot.exp);
	if (*slot.item) spin.prize.items[slot.item] = slot.count;  // days in a row bring more gold and experience, but not more items

	who.wallet.add(-spin.cost);
	RouletteRecord& record = who.state.daily;
	record.spins = can_free(who.state, day) ? 1 : std::clamp(record.spins, 0, 1'000'000) + 1;
	record.streak = streak;
	record.day = static_cast<int>(day);
	record.total = std::clamp(record.total, 0, 1'000'000) + 1;
	return spin;
}

std::string Roulette::prize_text(const Reward& prize, const Table<Item>& items) {
	Texts parts;
	if (prize.gold > 0) parts.push_back(fill("%d골드", prize.gold));
	if (prize.exp > 0) parts.push_back(fill("경험치 %d", prize.exp));
	for (const auto& [item, count] : prize.items) parts.push_back(fill("%s x%d", items.name_of(item), count));
	return parts.empty() ? "꽝! 내일 또 오자" : join(parts, " + ");
}
