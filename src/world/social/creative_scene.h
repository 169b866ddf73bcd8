// What the owner of this installation gets: special gifts for their characters, and the creative mode on key C with all
// things, no damage, and flying.
#pragma once
#include "core/signal.h"

#include <optional>
#include <string>

struct Event;
struct Stage;

class CreativeScene : public Tracked {
public:
	explicit CreativeScene(Stage& stage);

	void        welcome();     // a named character is played: the owner gets their gifts
	std::string mode() const;  // for the corner of the screen; "" outside creative mode

private:
	struct Keys : Tracked {};

	Stage&              _stage;
	std::optional<Keys> _keys;  // exists while the owner plays: as long as it does, the touch screen has buttons for the owner's keys

	bool hear(const Event& event);
	void toggle();
	void switched(bool on);
	void show_everything();
};
