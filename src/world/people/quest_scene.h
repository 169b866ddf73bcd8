// The quest in the world: the way to where it can be done, and back to who gave it.
#pragma once
#include "core/handle.h"

struct Stage;

class QuestScene : public Tracked {
public:
	explicit QuestScene(Stage& stage);

	void lead_there();    // a new quest
	void lead_nowhere();  // it is paid

private:
	Stage& _stage;
	bool   _fallen = false;  // and not yet awake in the village

	void done();
	void lead_back();  // to who gave it
};
