// Hitstop, slow motion and the flash of the screen: how a blow is felt by the whole world.
// The kinds are those of Juice; the player's effect strength scales them, 0 switches them off.
#pragma once
#include "engine/frame/frame.h"
#include "engine/scene/environment.h"
#include "rules/settings/platform.h"

#include <string>

class TimeScale {
public:
	TimeScale(Frame& frame, Environment& air, const Platform& platform) : _frame(frame), _air(air), _platform(platform) {}
	~TimeScale();  // leaves time and brightness as they were

	bool online = false;  // others don't wait for us: everything is shorter then

	void hitstop(std::string_view kind);
	void slowmo(std::string_view kind);  // begins when a running hitstop ends
	void flash(std::string_view kind);
	void tick();                         // first of all in each frame

private:
	Frame&          _frame;
	Environment&    _air;
	const Platform& _platform;

	// Real seconds. Only deadlines are kept: a freeze ends on time even if a frame comes late.
	double _stop_until = 0, _stop_ended = -999, _slow_until = 0, _slow = 1;
	std::string _flash;
	double      _flash_at = 0;

	double now() const { return _frame.clock.seconds(); }
	void   apply();
	void   tick_flash();
};
