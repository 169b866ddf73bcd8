// All monsters are made here, found here, and put to sleep while nobody is near. In a room those of the host are
// everybody's: it keeps them going round each player, and a guest's follow them (world/social/monster_sync).
#pragma once
#include "actors/monsters/monster_body.h"

#include <deque>
#include <map>

struct Stage;

class Monsters : public Tracked {
public:
	explicit Monsters(Stage& stage);

	// `ground`: where its soles go. It belongs to `holder` and goes with it. `key` names it for other players, "" for none.
	// It sleeps until the next look().
	MonsterBody& make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key = "");

	// Makes a few a frame, so that none is long because somebody travels.
	void bring(Node& holder, std::function<void(Node& holder)> make);
	bool coming() const { return !_coming.empty(); }

	MonsterBody* find(const std::string& key) const;  // null: not here
	std::vector<Handle<MonsterBody>> all() const;     // a copy: whoever is struck may vanish meanwhile
	std::vector<Handle<Node>> targets;                // whom they may chase: you first, then the other players
	int    room() const;                              // how many more the budget allows here; in a room no place is cut short
	double away(const Vec3& at) const;                // m to the nearest whose monsters live here; loading and waking go by this alone
	double from_me(const Vec3& at) const;             // m to the player
	bool   copied() const;                            // they are another player's

	void tick(double dt);
	void look();  // now: the nearest wake up, the others sleep

private:
	Stage&                           _stage;
	MonsterLinks                     _links;
	std::vector<Handle<MonsterBody>> _all;
	std::map<std::string, Handle<MonsterBody>, std::less<>> _by_key;
	std::deque<std::function<void()>> _coming;
	int                              _slot = 0;
	double                           _wait = 0;  // s

	void forget_gone();
	void rank_warnings();
	void see_friends();
	std::vector<Vec3> players() const;
};
