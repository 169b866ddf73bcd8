// The boards of the village. The one in the hall shows the player's notes or, in a friend's room, the host's. The one on
// the plaza is the hall of fame.
#pragma once
#include "world/use_key.h"

struct Stage;

class BoardScene : public Tracked {
public:
	explicit BoardScene(Stage& stage);

	std::optional<UseOffer> offer(const std::optional<UseOffer>& stall);  // with the use key; a stall that is nearer goes first
	void                    read();

private:
	Stage& _stage;

	bool at_notes() const;
	void write(const std::string& text);
	void tell_all();
};
