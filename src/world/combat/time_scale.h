// How a strong blow is felt in the whole world: time stops for a moment (hitstop), runs slowly, and the screen flashes.
// The kinds are those of Juice. The player can make all of it weaker or switch it off.
#pragma once
#include "engine/frame/frame.h"
#include "engine/scene/environment.h"
#include "rules/settings/platform.h"

#include <string>

class TimeScale {
public:
	TimeScale(Frame& frame, Environment& air, const Platform& platform) : _frame(frame), _air(air), _platform(platform) {}
	~TimeScale();  // sets time and brightness back to normal

	bool online = false;  // other players are in the room and don't slow down with us, so everything here is shorter

	void hitstop(std::string_view kind);
	void slowmo(std::string_view kind);  // when a hitstop is running, it begins after that
	void flash(std::string_view kind);
	void tick();                         // call it before everything else in a frame

private:
	Frame&          _frame;
	Environment&    _air;
	const Platform& _platform;

	// Real seconds at which each effect ends: so a freeze ends on time, even when a frame comes late.
	double _stop_until = 0, _stop_ended = -999, _slow_until = 0, _slow = 1;
	std::string _flash;
	double      _flash_at = 0;

	double now() const { return _frame.clock.seconds(); }
	void   apply();
	void   tick_flash();
};
