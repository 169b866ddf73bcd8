#include "rules/combat/ultimate.h"

#include "core/geometry.h"
#include "rules/character/character_state.h"
#include "rules/gear/weapons.h"
#include "rules/settings/creative.h"

#include <algorithm>

bool Ultimate::endless() const { return _creative.is_owner(trim(_who.name)); }

std::string Ultimate::label() const {
	if (endless()) return "[R] 필살기 — 무한! (주인장)";
	return _charge >= MAX ? "[R] 필살기 준비 완료!" : fill("필살기 %d%%", _charge);
}

void Ultimate::add(double amount) {
	const double next = endless() ? MAX : clamp(_charge + std::max(amount, 0.0), 0, MAX);
	if (about_equal(next, _charge)) return;
	_charge = next;
	changed(_charge);
}

Ultimate::Blow Ultimate::use(int64_t attack, std::string_view shape) {
	if (!ready()) return {refuse("%s", label())};
	_charge = endless() ? MAX : 0;
	Blow blow{ok(), std::string(name_for(shape)), damage_of(attack)};
	fired(blow.name);
	changed(_charge);
	return blow;
}

void Ultimate::reset() {
	_charge = 0;
	changed(_charge);
}

std::string_view Ultimate::name_for(std::string_view shape) { return weapon(shape).ultimate; }

int64_t Ultimate::damage_of(int64_t attack) { return saturated(double(std::max<int64_t>(attack, 1)) * POWER / 100); }
