// While one writes, the Korean input method of most Linux desktops takes every key, and hands back those that it doesn't
// use: blanks, digits, Enter. SDL ignores keys that are handed back, so they would be lost. This class watches the
// keyboard itself and delivers them.
#pragma once
#include "engine/input/input.h"

#include <SDL_events.h>

#include <optional>
#include <utility>
#include <vector>

class ReturnedKeys {
public:
	static void watch(bool on);         // switch it on while a text field has the focus

	void hear(const SDL_Event& event);  // each event, in its order
	void deliver(Input& input);         // call it after all other events: a key that ended a syllable must come after that syllable, a frame later

	// Other input methods hand a key back before they send the syllable that it ends. Returns the text that can be written now.
	std::string in_order(const std::string& text);

private:
	struct Press {
		Event       key;
		std::string text;  // the text that the key writes
	};
	std::optional<Press> _last;          // the last key, for which SDL may still send an event
	std::vector<Press>   _taken, _late;  // keys that were taken in this frame, and in the one before
	std::string          _syllable;      // being put together
	std::string          _early;         // text that waits for this syllable
	[[maybe_unused]] bool _open = false; // perhaps a syllable is being put together
	[[maybe_unused]] bool _chooses = false;  // a Chinese character for it: until then the input method uses all keys itself

	void keep_last();
};
