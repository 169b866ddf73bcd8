#include "net/snapshots.h"

#include <algorithm>

void Snapshot::tidy() {
	at        = Snapshots::within_world(at);
	yaw       = std::remainder(yaw, TAU);
	hp_max    = std::clamp<int64_t>(hp_max, 1, 1'000'000'000);
	hp        = std::clamp<int64_t>(hp, 0, 1'000'000'000);
	act       = Act(std::clamp(int(act), 0, int(Act::Roll)));
	act_share = clamp(act_share, 0, 1);
	moment    = int(positive_mod(int64_t(moment), int64_t(Snapshots::MOMENTS)));
}

Vec3 Snapshots::within_world(const Vec3& at) { return glm::clamp(at, -WORLD_LIMIT, WORLD_LIMIT); }

bool Snapshots::changed_enough(const Vec3& at, const Vec3& last, double yaw, double last_yaw) {
	return glm::distance(at, last) > 0.05 || std::abs(shorter_arc(last_yaw, yaw)) > 0.03;
}

double Snapshots::send_interval(bool relay, bool moving, bool busy) {
	return 1 / (!relay ? SEND_HZ : moving || busy ? SEND_HZ_RELAY : SEND_HZ_IDLE);
}
