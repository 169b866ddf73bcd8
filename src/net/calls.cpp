#include "net/calls.h"

#include "core/geometry.h"
#include "core/text.h"
#include "rules/social/chat.h"
#include "rules/social/social.h"

#include <algorithm>

bool fair_share(std::string&, double& mult, int64_t& sharers) {
	mult    = clamp(mult, 0, 10);
	sharers = std::clamp<int64_t>(sharers, 1, 64);
	return true;
}

bool fair_lands(PackedLands& lands) {
	if (lands.size() > MAX_PLOTS) lands.resize(MAX_PLOTS);
	for (size_t i = MAX_LANDS; i < lands.size(); i++) lands[i].blocks.clear();
	return true;
}

bool known_emote(int& emote) {
	emote = std::clamp(emote, 0, Social::EMOTE_COUNT - 1);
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
	kind = std::clamp(kind, 0, int(std::size(Social::PINGS)) - 1);
	return true;
}

bool guild_line(std::string& guild, std::string& text) { return cut_to<MAX_NAME>(guild) && cut_to<Chat::MAX_LENGTH>(text); }

bool guild_news(std::string& what, GuildCard& card) { return cut_to<16>(what) && tidied(card); }

bool fair_herd(int64_t&, Herd& herd) {
	if (herd.rows.size() > Herd::MOST) return false;
	for (HerdRow& row : herd.rows) {
		row.at     = Snapshots::within_world(row.at);
		row.yaw    = std::remainder(row.yaw, TAU);
		row.hp_max = std::max<int64_t>(row.hp_max, 1);
		row.hp     = std::clamp<int64_t>(row.hp, 0, row.hp_max);
		row.tell   = clamp(row.tell, 0, 5);
		row.kind   = std::clamp(row.kind, 0, HerdRow::KINDS - 1);
	}
	return true;
}
