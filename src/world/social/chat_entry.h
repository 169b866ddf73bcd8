// What the player says: a bubble over the head, a line in the log, and an eye on bad words.
#pragma once
#include "actors/people/speech_bubble.h"

struct Stage;

class ChatEntry : public Tracked {
public:
	explicit ChatEntry(Stage& stage);

	void submit(const std::string& text);
	void tick(double dt) { _bubble.tick(dt); }

private:
	Stage&       _stage;
	SpeechBubble _bubble;
};
