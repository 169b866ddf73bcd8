// What somebody says, shown on a plate over their head for a while.
#pragma once
#include "engine/scene/things.h"

class SpeechBubble {
public:
	void say(Node& speaker, const std::string& text, double seconds);  // takes the place of what was said before
	void tick(double seconds);
	bool shown() const { return _left > 0; }
	std::string_view text() const { return shown() && _label ? std::string_view(_label->text) : ""; }

private:
	Handle<LabelNode> _label;
	double            _left = 0;  // s
};
