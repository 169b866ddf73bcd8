#include "rules/gear/durability.h"
#include <algorithm>
#include "core/text.h"

namespace {

struct Condition {
	const char* word;
	Colour      color;
};
const Condition BROKEN{"부서짐", {1.0, 0.42, 0.4}}, STRONG{"튼튼해요", {0.55, 0.95, 0.6}},
	USED{"조금 닳았어요", {1.0, 0.88, 0.55}}, WEAK{"곧 부서져요", {1.0, 0.55, 0.45}};

const Condition& condition(int dur, int dur_max) {
	const double share = Durability::ratio(dur, dur_max);
	return dur <= 0 ? BROKEN : share > 0.5 ? STRONG : share > 0.2 ? USED : WEAK;
}

}  // namespace

bool Durability::wears(const Item& item) {
	if (item.empty() || (item.atk <= 0 && item.def <= 0)) return false;
	if (!item.slot.empty()) return true;
	return item.type == "weapon" || item.type == "armor" || item.type == "shield" || item.type == "accessory";
}

int Durability::max_of(const Item& item) {
	return item.dur_max > 0 ? item.dur_max : DUR_BASE + std::clamp(item.grade, 0, 10) * DUR_PER_GRADE;
}

int Durability::dur_of_entry(const GearCopy& copy, const Item& item) {
	const int whole = max_of(item);
	return copy.dur ? std::clamp(*copy.dur, 0, whole) : whole;
}

double Durability::ratio(int dur, int dur_max) { return dur_max <= 0 ? 1 : clamp(static_cast<double>(dur) / dur_max, 0, 1); }
std::string Durability::word(int dur, int dur_max) { return condition(dur, dur_max).word; }
Colour Durability::color(int dur, int dur_max) { return condition(dur, dur_max).color; }

std::string Durability::label(int dur, int dur_max) {
	if (dur <= 0) return fill("튼튼함 0 / %d — 부서짐! 대장간에서 고치자", dur_max);
	return fill("튼튼함 %d / %d (%s)", dur, dur_max, word(dur, dur_max));
}

int64_t Durability::repair_cost(int64_t price, int dur, int dur_max) {
	if (dur_max <= 0 || dur >= dur_max) return 0;
	const double lost = static_cast<double>(dur_max - std::max(0, dur)) / dur_max;
	return std::max<int64_t>(1, saturated(std::ceil(static_cast<double>(std::max<int64_t>(1, price)) * REPAIR_RATE * lost)));
}
