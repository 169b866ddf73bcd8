#include "rules/social/anti_cheat.h"
#include <algorithm>
#include "core/geometry.h"
#include "core/random.h"

namespace {

struct Weight { std::string_view kind; double weight; };
constexpr Weight WEIGHTS[] = {{"speed", 1.0}, {"attack_rate", 1.5}, {"damage", 2.0}, {"teleport", 1.5},
                              {"gold", 3.0}, {"item", 3.0}, {"invincible", 2.5}, {"exp", 2.5}};

constexpr size_t MOST_EVIDENCE = 200;

}  // namespace

void AntiCheat::report(const std::string& kind, double value, double limit, double given) {
	const double now = std::max(given, _clock);
	if (now > _last_decay) {
		_score = std::max(0.0, _score - DECAY_PER_SEC * (now - _last_decay));
		_last_decay = now;
	}
	const auto row = std::find_if(std::begin(WEIGHTS), std::end(WEIGHTS), [&](const Weight& w) { return w.kind == kind; });
	if (row == std::end(WEIGHTS)) return;
	const double* last = _last_report.find(kind);
	if (now > 0 && last && now - *last < REPORT_COOLDOWN) return;
	_last_report[kind] = now;
	_score += row->weight;
	if (_evidence.size() == MOST_EVIDENCE) _evidence.erase(_evidence.begin());
	_evidence.push_back({kind, now, value, limit});
}

bool AntiCheat::check_move(double distance, double seconds, double max_speed, double now, bool grace) {
	if (grace || seconds <= 0) return false;
	const double speed = distance / seconds;
	if (speed <= max_speed * 1.35) return false;
	report(speed > max_speed * 3 ? "teleport" : "speed", speed, max_speed, now);
	return true;
}

bool AntiCheat::check_damage(int64_t dealt, int64_t theoretical_max, double now) {
	if (static_cast<double>(dealt) <= round_half_away(static_cast<double>(theoretical_max) * 1.2)) return false;
	report("damage", static_cast<double>(dealt), static_cast<double>(theoretical_max), now);
	return true;
}

bool AntiCheat::check_currency(int64_t actual, int64_t expected, double now) {
	if (actual <= expected) return false;
	report("gold", static_cast<double>(actual), static_cast<double>(expected), now);
	return true;
}

bool AntiCheat::check_invincible(bool is_invincible, bool allowed, double now) {
	if (!is_invincible || allowed) return false;
	report("invincible", 0, 0, now);
	return true;
}

CheatPunishment AntiCheat::punish(Character& who, int64_t incident) {
	CheatPunishment result;
	result.suspicion = _score;
	result.evidence = _evidence;
	result.message = "비정상 플레이가 감지되었습니다. 코인 절반과 아이템 절반이 회수되었습니다.";
	result.gold_removed = who.wallet.gold - who.wallet.gold / 2;
	who.wallet.gold /= 2;

	// Makes a shuffled list with one entry for each single thing in the bag. Absurdly large counts are cut, so that the
	// list fits into memory.
	std::vector<std::string> ids, pool;
	for (const auto& [id, count] : who.inventory) ids.push_back(id);
	std::sort(ids.begin(), ids.end());
	for (const std::string& id : ids) pool.insert(pool.end(), static_cast<size_t>(std::clamp<int64_t>(who.inventory.count(id), 0, 9999)), id);
	Random random(incident);
	for (size_t i = pool.size(); i > 1; --i) {
		const int64_t j = random.whole(0, static_cast<int64_t>(i) - 1);
		std::swap(pool[i - 1], pool[static_cast<size_t>(j)]);
	}
	pool.resize(pool.size() / 2);
	for (const std::string& id : pool) ++result.items_removed[id];
	for (const auto& [id, count] : result.items_removed) who.take(id, count);
	reset();
	return result;
}

void AntiCheat::reset() {
	_score = 0;
	_evidence.clear();
	_last_report.clear();
}
