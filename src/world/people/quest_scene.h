// The player's quest in the world: the way to the place where it can be done, and back to the one who gave it.
#pragma once
#include "core/handle.h"

#include <string>
#include <vector>

struct Stage;

class QuestScene : public Tracked {
public:
	explicit QuestScene(Stage& stage);

	void lead_there();    // to the quest's goal, or to who gave it when the goal is reached
	void lead_nowhere();  // the quest is paid: the arrow disappears

private:
	Stage&                   _stage;
	bool                     _fallen = false;  // true from the player's death until they wake up in the village
	int64_t                  _told   = 0;      // the seed of the character who has been told
	std::vector<std::string> _told_jobs;       // of these

	void tell_open_jobs();  // tells of jobs that the character can take since the last call
	void done();
	void lead_back();  // leads to the villager who gave the quest
};
