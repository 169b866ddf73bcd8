// What each day brings: the stamp for coming back, the wheel, three tasks and the week's box.
#pragma once
#include "core/handle.h"

struct Stage;

class DailyScene : public Tracked {
public:
	explicit DailyScene(Stage& stage);

	void offer_wheel();  // to who comes back from the title, as long as today's spin is free

private:
	Stage& _stage;

	void settle_tasks();
	void check_in();
	void spin();
};
