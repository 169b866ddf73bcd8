// What people say: the last lines, which words are replaced by stars, and how often the player has used such words.
#pragma once
#include "core/signal.h"
#include "core/result.h"

#include <deque>

class Chat {
public:
	static constexpr size_t MAX_LINES  = 40;
	static constexpr size_t MAX_LENGTH = 60;  // characters in one line
	static constexpr int    JAIL_AT    = 3;   // offences

	struct Line {
		std::string speaker, text;
	};
	struct Cleaned {
		std::string text;
		bool        blocked = false;
	};
	struct Said : Result {
		std::string text;
		bool        blocked = false, jail = false;
		int         offenses = 0;
	};

	static Cleaned clean(std::string_view text);  // for any text, own or received

	Said say(std::string_view speaker, std::string_view text);
	void hear(Line line);  // a line of another player or of a guild; it never counts as the player's offence
	std::vector<std::string> recent(size_t count = 8) const;  // "이름: 말", the oldest first
	void                     reset();

	std::deque<Line> history;
	int              offenses = 0;  // saved with the character

	Signal<std::string, std::string, bool> said;  // speaker, text, something was starred out
};
