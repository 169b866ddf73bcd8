// The Korean input method of most Linux desktops takes every key while one writes, and hands back those that it has no
// use for: blanks, digits, Enter. SDL doesn't listen for that, and they would be lost. So we watch the keyboard itself.
#pragma once
#include "engine/input/input.h"

#include <SDL_events.h>

#include <optional>
#include <utility>
#include <vector>

class ReturnedKeys {
public:
	static void watch(bool on);         // while one writes

	void hear(const SDL_Event& event);  // each event, in its order
	void deliver(Input& input);         // after them: a key that ended a syllable comes behind it, a frame later

private:
	struct Press {
		Event       key;
		std::string text;  // that it writes
	};
	std::optional<Press> _last;          // SDL may still tell of it
	std::vector<Press>   _taken, _late;  // of this round and the one before
	std::string          _syllable;      // being put together
	[[maybe_unused]] bool _open = false; // or perhaps one is

	void keep_last();
};
