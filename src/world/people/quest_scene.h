// The quest in the world: the way to where it can be done, and back to who gave it.
#pragma once
#include "core/handle.h"

#include <string>
#include <vector>

struct Stage;

class QuestScene : public Tracked {
public:
	explicit QuestScene(Stage& stage);

	void lead_there();    // a new quest
	void lead_nowhere();  // it is paid

private:
	Stage&                   _stage;
	bool                     _fallen = false;  // and not yet awake in the village
	int64_t                  _told   = 0;      // the seed of the character who knows
	std::vector<std::string> _told_jobs;       // of these

	void tell_open_jobs();  // those that have come within reach since it last looked
	void done();
	void lead_back();  // to who gave it
};
