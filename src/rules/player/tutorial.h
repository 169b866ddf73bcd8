// How a new character begins: a name, the controls, then a club and the first errand.
// Nothing of it is saved but the name.
#pragma once
#include "rules/player/player.h"
#include "rules/social/name_registry.h"

class Tutorial {
public:
	enum Step { Name, Controls, Done };

	static constexpr const char* REWARD_ITEM = "wooden_club";
	static constexpr const char* FIRST_GIVER = "village_chief";

	void reset() { *this = {}; }
	Step step() const { return _step; }
	const std::string& name() const { return _name; }  // as accepted

	NameRegistry::Answer submit_name(std::string_view name, const NameRegistry& registry);  // only looks the name up
	void        ack_controls();
	ActiveQuest grant_rewards(Player& player) const;  // empty() when the giver has nothing to do

	static std::vector<std::string> controls_for(bool mobile);

private:
	Step        _step = Name;
	std::string _name;
};
