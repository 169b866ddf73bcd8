// Where a player stands, where they look and what they do, told many times a second; and how often that is worth telling.
#pragma once
#include "core/geometry.h"
#include "rules/character/surroundings.h"

struct Snapshot {
	Vec3    at{0, 1, 0};
	double  yaw    = 0;
	bool    moving = false;
	int64_t hp = 100, hp_max = 100;
	Act     act = Act::None;
	double  act_share = 0;  // 0..1 of it done
	int     moment    = 0;  // ms on the sender's clock; starts again from 0 at MOMENTS

	void pack(auto& p) {
		float x = float(at.x), y = float(at.y), z = float(at.z), turn = float(yaw), share = float(act_share);
		int   what = int(act);
		p(x, y, z, turn, moving, hp, hp_max, what, share, moment);
		at = {x, y, z}, yaw = turn, act_share = share, act = Act(what);
	}
	void tidy();
};

namespace Snapshots {

inline constexpr double WORLD_LIMIT = 100'000;  // m
inline constexpr int    MOMENTS     = 60'000;   // ms
// Times a second: over the local network, through the relay, and while the player does nothing.
inline constexpr double SEND_HZ = 20, SEND_HZ_RELAY = 5, SEND_HZ_IDLE = 1;

Vec3   within_world(const Vec3& at);  // moves a place that another player's game has sent into the world, if it lies outside
bool   changed_enough(const Vec3& at, const Vec3& last, double yaw, double last_yaw);
double send_interval(bool relay, bool moving, bool busy);  // s

}  // namespace Snapshots
