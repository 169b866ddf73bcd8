// What the village tells about the player. Every villager has heard each rumour from a different mouth, and every mouth
// has made it grander. After three game days nobody remembers.
#pragma once
#include "core/signal.h"
#include "rules/character/character_state.h"

class Gossip : public Tracked {
public:
	static constexpr int MAX_RUMORS = 6, KEEP_DAYS = 3, MAX_HOPS = 3;
	static constexpr int LINE_LIMIT = 46;  // characters in a bubble

	explicit Gossip(CharacterState& state) : _state(state) {}

	Signal<std::string> title_earned;  // people who are talked about get titles

	// record("big_fish", {"", "잉어"}); the kinds and what each is about stand in rumour_words.cpp. One nobody knows is ignored.
	void record(std::string_view kind, const Rumour::Facts& facts = {});
	void prune();  // forgets what is old

	const Rumour* pick(std::string_view npc) const;  // what this villager tells; null: nothing. Don't keep it
	std::string   line(const Rumour& rumour, std::string_view npc) const;  // in their version, with their wrong name
	static std::string reply(const Rumour& rumour, std::string_view npc);  // of who hears it

	static int         hops(const Rumour& rumour, std::string_view npc);  // mouths before this one, 0..3
	static int64_t     blown_up(int64_t number, int hops);
	static std::string retell(const Rumour& rumour, std::string_view npc, std::string_view who, std::string_view target = "");

private:
	CharacterState& _state;
};
