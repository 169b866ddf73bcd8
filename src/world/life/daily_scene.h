// What each day brings: the stamp for coming back, the wheel, three tasks and the week's box.
#pragma once
#include "core/handle.h"

struct Stage;

class DailyScene : public Tracked {
public:
	explicit DailyScene(Stage& stage);

	void offer_wheel();  // shows the wheel to a player who comes from the title screen, if today's free spin is left

private:
	Stage& _stage;

	void settle_tasks();
	void check_in();
	void spin();
};
