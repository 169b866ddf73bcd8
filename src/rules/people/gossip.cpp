#include "rules/people/gossip.h"

#include <algorithm>

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "rules/people/name_bug.h"
#include "rules/people/rumour_words.h"
#include "rules/player/titles.h"
#include "rules/sky/game_time.h"

namespace {

constexpr int64_t BLOWUP[] = {1, 2, 5, 10};

std::string id_of(std::string_view kind, const Rumour::Facts& facts) {
	char hex[9];
	std::snprintf(hex, sizeof hex, "%08x", unsigned(StableHash::fnv(fill("%s|%s|%s|%d", kind, facts.target, facts.item, facts.num))));
	return std::string("r_") + hex;
}

int episode_of(const Rumour& rumour, std::string_view npc) { return int(StableHash::fnv(fill("%s|%s|ep", rumour.id, npc)) % 9973); }

std::string_view any_of(const RumourWords::Four& four, const Rumour& rumour, std::string_view npc, std::string_view salt) {
	return four[size_t(StableHash::fnv(fill("%s%s%s", rumour.id, npc, salt))) % 4];
}

}  // namespace

void Gossip::record(std::string_view kind, const Rumour::Facts& facts) {
	if (!RumourWords::kind(kind)) return;
	const int         today = GameTime::total_days(_state.clock);
	const std::string id    = id_of(kind, facts);
	auto&             all   = _state.rumors;

	auto told = std::find_if(all.begin(), all.end(), [&](const Rumour& rumour) { return rumour.id == id; });
	if (told != all.end()) {
		told->day = today;
	} else {
		all.push_back({id, std::string(kind), today, facts, ""});
		while (all.size() > MAX_RUMORS) all.erase(all.begin());
		told = all.end() - 1;
	}
	for (const std::string& title : Titles::harvest(_state, {*told})) title_earned(title);
}

void Gossip::prune() {
	const int today = GameTime::total_days(_state.clock);
	std::erase_if(_state.rumors, [&](const Rumour& rumour) { return int64_t(today) - rumour.day >= KEEP_DAYS; });
}

const Rumour* Gossip::pick(std::string_view npc) const {
	const auto& all = _state.rumors;
	return all.empty() ? nullptr : &all[size_t(StableHash::fnv(fill("%s|pick", npc))) % all.size()];
}

std::string Gossip::line(const Rumour& rumour, std::string_view npc) const {
	const int         episode = episode_of(rumour, npc);
	const auto*       kind    = RumourWords::kind(rumour.kind);
	const std::string pet     = kind && kind->names_pet && !rumour.facts.target.empty() ? NameBug::mispronounce(rumour.facts.target, npc, episode, NameBug::Tone::Blunt) : "";
	return retell(rumour, npc, NameBug::mispronounce(_state.name.empty() ? "뉴비" : _state.name, npc, episode), pet);
}

std::string Gossip::reply(const Rumour& rumour, std::string_view npc) {
	const auto* kind = RumourWords::kind(rumour.kind);
	return std::string(any_of(RumourWords::REPLY[kind && kind->proud], rumour, npc, "r"));
}

int Gossip::hops(const Rumour& rumour, std::string_view npc) { return int(StableHash::fnv(fill("%s|%s", rumour.id, npc)) % (MAX_HOPS + 1)); }

// Numbers from 100 up are rounded to their first two digits, since nobody would remember more.
int64_t Gossip::blown_up(int64_t number, int hops) {
	if (number <= 0) return number;
	const int64_t big = std::min<int64_t>(number, INT64_MAX / 100) * BLOWUP[std::clamp(hops, 0, MAX_HOPS)];
	int64_t unit = 1;
	while (big / unit >= 100) unit *= 10;
	return (big + unit / 2) / unit * unit;
}

std::string Gossip::retell(const Rumour& rumour, std::string_view npc, std::string_view who, std::string_view target) {
	const auto* kind = RumourWords::kind(rumour.kind);
	if (!kind) return "";
	const size_t h    = size_t(hops(rumour, npc));
	const auto   grow = [&](const RumourWords::Four& words, const std::string& what) { return std::string(words[h]) + (what.empty() ? "그거" : what); };

	const std::string body = RumourWords::fill_slots(kind->text, {
		.who    = std::string(who),
		.target = target.empty() ? grow(RumourWords::BIGGER, rumour.facts.target) : std::string(target),
		.item   = grow(RumourWords::PRICEY, rumour.facts.item),
		.num    = std::to_string(blown_up(rumour.facts.num, int(h))),
		.verb   = std::string(kind->verbs[h]),
	});
	const auto&       tails = RumourWords::TAIL[kind->proud];
	const std::string line  = fill("%s%s %s", RumourWords::PREFIX[h], body, any_of(tails, rumour, npc, "t"));
	return length(line) <= LINE_LIMIT ? line : fill("%s %s", body, tails[0]);
}
