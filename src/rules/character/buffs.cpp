#include "rules/character/buffs.h"
#include <algorithm>
#include "core/text.h"

namespace {

constexpr Buff TABLE[] = {
	// id        name         tag         kind      amount seconds good
	{"strength", "힘",        "[힘]",     "atk",    0.3,   120, true,  "공격력 +30%"},
	{"iron",     "무쇠 피부", "[무쇠]",   "def",    0.4,   120, true,  "방어력 +40%"},
	{"speed",    "발 빠름",   "[빠름]",   "speed",  0.25,  90,  true,  "걷는 속도 +25%"},
	{"luck",     "행운",      "[행운]",   "gold",   0.3,   180, true,  "떨어지는 돈 +30%"},
	{"full",     "배부름",    "[배부름]", "regen",  0.03,  60,  true,  "3초마다 체력이 조금씩 찬다"},
	{"battle",   "기합",      "[기합]",   "atk",    0.15,  8,   true,  "공격력 +15%"},
	{"stone",    "단단함",    "[단단]",   "def",    0.35,  10,  true,  "방어력 +35%"},
	{"upset",    "배탈",      "[배탈]",   "poison", 0.02,  30,  false, "3초마다 체력이 조금씩 준다. 해독제로 낫는다"},
};

struct ItemBuff { std::string_view item, buff; };
constexpr ItemBuff ITEM_BUFF[] = {
	{"potion_speed", "speed"}, {"potion_strength", "strength"}, {"potion_iron_skin", "iron"}, {"potion_luck", "luck"}};

bool bad(std::string_view id) {
	const Buff* buff = Buffs::info(id);
	return buff && !buff->good;
}

}  // namespace

const Buff* Buffs::info(std::string_view id) {
	const auto found = std::find_if(std::begin(TABLE), std::end(TABLE), [&](const Buff& buff) { return buff.id == id; });
	return found == std::end(TABLE) ? nullptr : found;
}

std::string Buffs::buff_for(const Item& item) {
	if (info(item.buff)) return item.buff;
	for (const ItemBuff& row : ITEM_BUFF)
		if (row.item == item.id) return std::string(row.buff);
	return item.type == "food" ? "full" : "";
}

double Buffs::food_seconds(int64_t heal) { return std::clamp(20 + static_cast<double>(std::max<int64_t>(0, heal)) * 0.2, 20.0, 180.0); }

double Buffs::bonus_of(const Active& buffs, std::string_view kind) {
	double sum = 0;
	for (const auto& [id, left] : buffs) {
		const Buff* buff = info(id);
		if (buff && left > 0 && buff->kind == kind) sum += buff->amount;
	}
	return sum;
}

std::string Buffs::line_of(const Active& buffs) {
	std::vector<std::string> parts;
	for (const auto& [id, left] : buffs) {
		const Buff* buff = info(id);
		if (left > 0) parts.push_back(fill("%s %d초", buff ? buff->tag : "[?]", std::ceil(left)));
	}
	return join(parts, "  ");
}

bool Buffs::add(std::string_view id, double seconds) {
	const Buff* buff = info(id);
	if (!buff) return false;
	double& left = _active[id];
	left = std::max(left, seconds > 0 ? seconds : buff->seconds);
	changed();
	return true;
}

bool Buffs::has_bad() const {
	return std::any_of(_active.begin(), _active.end(), [](const auto& row) { return bad(row.first); });
}

int Buffs::cure_bad() {
	Active good;
	for (const auto& [id, left] : _active)
		if (!bad(id)) good[id] = left;
	const int cured = static_cast<int>(_active.size() - good.size());
	if (cured == 0) return 0;
	_active = std::move(good);
	changed();
	return cured;
}

void Buffs::clear_all() {
	if (_active.empty()) return;
	_active.clear();
	changed();
}

Buffs::Due Buffs::tick(double seconds) {
	if (_active.empty()) return {};
	Active left;
	for (const auto& [id, time] : _active)
		if (time - seconds > 0) left[id] = time - seconds;
	const bool ended = left.size() != _active.size();
	_active = std::move(left);
	if (ended) changed();

	_since_tick += seconds;
	if (_since_tick < TICK) return {};
	_since_tick = 0;  // time beyond the three seconds is dropped, and not carried on
	return {bonus("regen"), bonus("poison")};
}
