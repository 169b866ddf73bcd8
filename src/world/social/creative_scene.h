// The owner of the installation: what their characters are given, and the sandbox that C opens: all things, no harm, flight.
#pragma once
#include "core/signal.h"

#include <optional>
#include <string>

struct Event;
struct Stage;

class CreativeScene : public Tracked {
public:
	explicit CreativeScene(Stage& stage);

	void        welcome();     // whoever plays has a name: the owner's gifts
	std::string mode() const;  // for the corner of the screen; "" outside creative mode

private:
	struct Keys : Tracked {};

	Stage&              _stage;
	std::optional<Keys> _keys;  // while the owner plays: then the touch screen has their buttons

	bool hear(const Event& event);
	void toggle();
	void switched(bool on);
	void show_everything();
};
