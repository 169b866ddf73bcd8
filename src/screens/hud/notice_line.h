// One line at the top that tells what matters most right now. Each feature fills in its own field here; the first row that
// applies is shown.
#pragma once
#include "rules/life/fishing.h"
#include "rules/settings/platform.h"

struct NoticeFacts {
	std::string   jail;      // time left, "" when free
	std::string   question;  // waits for Y or N, ready to show
	std::string   duel;      // whom the player is fighting in a duel, or whose answer they are waiting for
	std::string   danger;    // a warning about the zone that the player is entering
	Fishing::Line fishing = Fishing::Line::Idle;
	std::string   block;     // the block that the player is about to place, "" while they aren't building
	PlayedBy      by = PlayedBy::Keys;
};
std::string notice_line(const NoticeFacts& facts);
