#include "rules/movement/mount.h"

#include "core/geometry.h"
#include "core/stable_hash.h"

#include <algorithm>

namespace Mount {

static const Coat COATS[] = {
	{{0.42, 0.27, 0.16}, "갈색 말"},
	{{0.13, 0.12, 0.13}, "검은 말"},
	{{0.86, 0.84, 0.8},  "흰 말"},
	{{0.62, 0.45, 0.24}, "밤색 말"},
};

static constexpr double SWING = 0.62;

Result can_mount(const Rider& who, PlayedBy by) {
	if (!who.whistle) return refuse("말 피리가 없다. 상점에서 살 수 있어.");
	if (who.dead) return refuse("쓰러진 채로는 못 탄다.");
	if (who.jailed) return refuse("감옥 안에서는 못 탄다.");
	if (who.swimming) return refuse("물속에서는 못 탄다. 뭍으로 나가자.");
	if (who.flying) return refuse("날면서는 못 탄다. 먼저 내려오자.");
	if (who.building) return refuse("집짓기 중에는 못 탄다. (%s로 끄기)", text_for(by, "B", "[집짓기끄기]"));
	return ok();
}

double ride_speed(double bonus) { return RIDE_SPEED * (1 + std::max(bonus, 0.0)); }

int coat_index(const std::string& character) { return static_cast<int>(StableHash::fnv31(character + "#horse") % 4); }

const Coat& coat(const std::string& character) { return COATS[coat_index(character)]; }

double leg_angle(double phase, int leg, double amount) {
	double side = leg == 0 || leg == 3 ? 1 : -1;  // crosswise pairs swing together
	return std::sin(phase) * side * SWING * clamp(amount, 0, 1);
}

}  // namespace Mount
