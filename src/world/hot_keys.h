// Keys that work everywhere in the world, as long as no window and no text field has the keyboard.
#pragma once
#include "core/handle.h"

struct Event;
struct Stage;

class HotKeys : public Tracked {
public:
	explicit HotKeys(Stage& stage);

private:
	Stage& _stage;

	bool hear(const Event& event);
};
