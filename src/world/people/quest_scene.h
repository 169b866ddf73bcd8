// The quest in the world: what one hears of its progress, and the way back to who gave it.
#pragma once
#include "core/handle.h"

struct Stage;

class QuestScene : public Tracked {
public:
	explicit QuestScene(Stage& stage);
};
