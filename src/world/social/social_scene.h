// Gestures of the avatar, and pillars of light with which players tell each other where to go, what is dangerous, or where
// treasure is.
#pragma once
#include "engine/scene/things.h"

#include <vector>

struct Stage;

class SocialScene : public Tracked {
public:
	explicit SocialScene(Stage& stage);

	void emote(int number);  // as Social::EMOTES
	void tick(double dt);    // each frame

private:
	struct Pillar {
		Handle<MeshNode> body;
		double           left;  // s
	};

	Stage&              _stage;
	int                 _picked = -1, _emote = 0;
	double              _emote_left = 0, _since_ping = 99;  // s
	std::vector<Pillar> _pillars;

	void ping();
	void show(double x, double z, int kind, const std::string& who);
};
