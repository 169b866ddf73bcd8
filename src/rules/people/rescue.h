// Every hunting zone has one fallen adventurer on each game day, who gets up again for one potion.
#pragma once
#include "core/geometry.h"
#include "core/result.h"
#include "rules/character/character_state.h"

class Player;

namespace Rescue {

// Who lies there on a given day. The day is fixed when the talk begins, because a new one may begin while they talk.
struct Fallen {
	std::string zone;
	int         day = 0;

	Vec2             spot(double zone_radius) const;  // x, z from the middle of the zone
	std::string      name() const;
	std::string_view cry() const;
	std::string_view thanks() const;
};
Fallen today(const CharacterState& state, const std::string& zone);

bool available(const CharacterState& state, const Fallen& fallen);  // nobody has come yet

struct Saved : Result {
	std::string toast;
};
Saved save(Player& who, const Fallen& fallen);  // takes the best potion and pays experience

}  // namespace Rescue
