// Hunting together with others, and the list of players who are there for it.
#pragma once
#include "world/use_key.h"

struct Stage;

class PartyScene : public Tracked {
public:
	explicit PartyScene(Stage& stage);

	void tick(double dt);  // each frame: who stands how far away

	std::optional<UseOffer> offer();  // with the use key, before a friend
	void                    greet();

private:
	Stage& _stage;
	double _look_wait = 0;  // s

	void look();
	void invite(int peer);
	void leave(int peer);
	void hear(int from, const std::string& what);
	void warn();
};
