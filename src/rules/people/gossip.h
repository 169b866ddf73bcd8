// What the village says about the player. Each villager has heard a rumour from somebody else, and each time it was told
// it grew grander. After three game days it is forgotten.
#pragma once
#include "core/signal.h"
#include "rules/character/character_state.h"

class Gossip : public Tracked {
public:
	static constexpr int MAX_RUMORS = 6, KEEP_DAYS = 3, MAX_HOPS = 3;
	static constexpr int LINE_LIMIT = 46;  // characters in a bubble

	explicit Gossip(CharacterState& state) : _state(state) {}

	Signal<std::string> title_earned;  // by being talked about, the player has earned a title

	// record("big_fish", {"", "잉어"}). The kinds, and what the facts mean for each, are in rumour_words.cpp. An unknown
	// kind is ignored.
	void record(std::string_view kind, const Rumour::Facts& facts = {});
	void prune();  // forgets what is old

	const Rumour* pick(std::string_view npc) const;  // the rumour that this villager tells; null: none. Don't keep the pointer
	std::string   line(const Rumour& rumour, std::string_view npc) const;  // in their version, with their wrong name
	static std::string reply(const Rumour& rumour, std::string_view npc);  // what the listening villager answers

	static int         hops(const Rumour& rumour, std::string_view npc);  // how many people it has passed through, 0..3
	static int64_t     blown_up(int64_t number, int hops);
	static std::string retell(const Rumour& rumour, std::string_view npc, std::string_view who, std::string_view target = "");

private:
	CharacterState& _state;
};
