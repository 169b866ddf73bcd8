// While one writes, a Korean input method takes every key, and hands back those that it doesn't use: blanks, digits, Enter.
// Some do so before they send the syllable that this key ends; others do it in a way that SDL ignores, and the key would be
// lost. This class watches the keyboard itself, and lets such keys follow their syllable.
#pragma once
#include "engine/input/input.h"

#include <SDL_events.h>

#include <optional>
#include <utility>
#include <vector>

class ReturnedKeys {
public:
	void watch(bool on);                  // switch it on while a text field has the focus

	void hear(const SDL_Event& event);    // each event, in its order
	bool holds(const std::string& text);  // it ends a syllable that is still to come, so deliver() will write it
	void deliver(Input& input);           // call it after a frame's events: the syllable is among them

private:
	std::optional<Event> _last;      // what the last key does, unless SDL still sends an event for it
	std::vector<Event>   _returned;  // in this frame
	std::string          _syllable;  // being put together
	[[maybe_unused]] bool _open    = false;  // a syllable is being put together, perhaps unseen until the end of this frame's events
	[[maybe_unused]] bool _chooses = false;  // a Chinese character for it: until then the input method uses all keys itself

	void keep_last();
};
