// The horse: it comes when the player whistles, and goes away when they get off.
#pragma once
#include "core/handle.h"

#include <string>

class Node;
struct Stage;

class MountScene : public Tracked {
public:
	explicit MountScene(Stage& stage);

	void toggle();
	void dismount(const std::string& why = "");  // `why` is shown to the player; "" shows nothing

private:
	Stage&       _stage;
	Handle<Node> _horse;

	bool has_whistle() const;
	void mount();
	void go_on();  // a loaded character goes on riding if it was riding when saved
};
