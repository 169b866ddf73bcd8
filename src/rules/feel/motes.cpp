#include "rules/feel/motes.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace Motes {

static constexpr int    MOST = 8, MOST_LIGHT = 4;
static constexpr double REACH = 1.1, APEX_UP = 0.95, HOP = 0.3;  // m

int count(int64_t gold, int64_t exp, double juice, bool light_gfx) {
	gold = std::max<int64_t>(gold, 0), exp = std::max<int64_t>(exp, 0);
	if (juice <= 0 || (gold == 0 && exp == 0)) return 0;
	return static_cast<int>(std::clamp<int64_t>(gold / 100 + exp / 20, 2, light_gfx ? MOST_LIGHT : MOST));
}

std::vector<Mote> plan(std::string_view key, int n, double gold_share) {
	std::vector<Mote> motes;
	double            golds = round_half_away(n * clamp(gold_share, 0, 1));
	for (int i = 0; i < n; i++) {
		int64_t hash  = StableHash::fnv31(fill("%s#%d", key, i));
		double  gap   = TAU / n;  // evenly round the circle, each a little off its place
		double  angle = gap * i + (static_cast<double>(hash % 1000) / 1000 - 0.5) * gap * 0.7;
		motes.push_back({{std::cos(angle), 0, std::sin(angle)}, static_cast<double>(hash / 1000 % 60) / 1000, i < golds});
	}
	return motes;
}

Colour color_of(const Mote& mote) { return mote.gold ? Colour{1, 0.82, 0.25} : Colour{0.42, 0.92, 0.5}; }

Vec3 pos_at(const Vec3& start, const Vec3& target, const Mote& mote, double t) {
	double flown = clamp(t - mote.delay, 0, TOTAL_SEC);
	Vec3   apex  = start + mote.dir * REACH + Vec3{0, APEX_UP, 0};
	if (flown <= POP_SEC) {
		double popped = flown / POP_SEC;
		return blend(start, apex, popped) + Vec3{0, HOP * std::sin(PI * popped), 0};
	}
	double way = clamp((flown - POP_SEC) / FLY_SEC, 0, 1);
	return blend(apex, target, way * way);  // fastest on arrival
}

double scale_at(const Mote& mote, double t) {
	constexpr double GROWN = POP_SEC * 0.4;
	double           flown = t - mote.delay;
	if (flown < 0 || flown >= TOTAL_SEC) return 0;
	if (flown <= GROWN) return flown / GROWN;
	return 1 - 0.45 * clamp((flown - POP_SEC) / FLY_SEC, 0, 1);
}

bool done(const Mote& mote, double t) { return t - mote.delay >= TOTAL_SEC; }

}  // namespace Motes
