// The horse: it comes when one whistles, and goes when one gets off.
#pragma once
#include "core/handle.h"

#include <string>

class Node;
struct Stage;

class MountScene : public Tracked {
public:
	explicit MountScene(Stage& stage);

	void toggle();
	void dismount(const std::string& why = "");  // told to the player, if there is anything to tell

private:
	Stage&       _stage;
	Handle<Node> _horse;

	bool has_whistle() const;
	void mount();
	void go_on();  // a loaded character rides if it did
};
