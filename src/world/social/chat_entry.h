// What the player says: a bubble over the head, a line in the log, and an eye on bad words.
#pragma once
#include "actors/people/speech_bubble.h"

class GuildScene;
class SocialScene;
struct Stage;

class ChatEntry : public Tracked {
public:
	ChatEntry(Stage& stage, GuildScene& guild, SocialScene& social);

	void submit(const std::string& text);
	void tick(double dt) { _bubble.tick(dt); }

private:
	Stage&       _stage;
	GuildScene&  _guild;
	SocialScene& _social;
	SpeechBubble _bubble;
};
