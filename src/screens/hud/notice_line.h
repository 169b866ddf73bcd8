// The one thing that matters most right now, in a line at the top. Each feature tells its fact; the first row that holds is shown.
#pragma once
#include "rules/life/fishing.h"

struct NoticeFacts {
	std::string   jail;      // time left, "" when free
	std::string   question;  // waits for Y or N, ready to show
	std::string   duel;      // whom one fights, or whose answer one waits for
	std::string   danger;    // of the ground that one comes to
	Fishing::Line fishing = Fishing::Line::Idle;
	std::string   block;     // that one builds with, "" when one doesn't
	bool          touch = false;
};
std::string notice_line(const NoticeFacts& facts);
