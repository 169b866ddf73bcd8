// Keys that work wherever one stands, as long as no window and no text field takes them.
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
