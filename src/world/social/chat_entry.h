// What the player says: a bubble over the head, a line in the log, and an eye on bad words.
#pragma once
#include "engine/scene/things.h"
#include "world/stage.h"

class ChatEntry {
public:
	explicit ChatEntry(Stage& stage) : _stage(stage) {}

	void submit(const std::string& text);
	void say_bubble(const std::string& text);
	void tick(double dt);

private:
	Stage&            _stage;
	Handle<LabelNode> _bubble;
	double            _bubble_left = 0;  // s
};
