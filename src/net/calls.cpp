#include "net/calls.h"

#include "core/geometry.h"
#include "core/text.h"

bool fair_share(std::string&, double& mult, int64_t& sharers) {
	mult    = clamp(mult, 0, 10);
	sharers = std::clamp<int64_t>(sharers, 1, 64);
	return true;
}

bool known_emote(int& emote) {
	emote = std::clamp(emote, 0, 7);
	return true;
}

bool fair_gift(int64_t& gift, std::string& item, int64_t& count) {
	gift  = std::max<int64_t>(gift, 1);
	item  = short_text(item, 48);
	count = std::clamp<int64_t>(count, 1, 99);
	return true;
}

bool within_world(double& x, double& z, int& kind) {
	x    = clamp(x, -Snapshots::WORLD_LIMIT, Snapshots::WORLD_LIMIT);
	z    = clamp(z, -Snapshots::WORLD_LIMIT, Snapshots::WORLD_LIMIT);
	kind = std::clamp(kind, 0, 2);
	return true;
}
