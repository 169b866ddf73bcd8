// All monsters are made and found here, and sleep while no player is near. In a room with friends, the host's game runs
// the monsters round every player, and guests' games show copies of them (world/social/monster_sync).
#pragma once
#include "actors/monsters/monster_body.h"

#include <deque>
#include <map>

struct Stage;

class Monsters : public Tracked {
public:
	explicit Monsters(Stage& stage);

	// `ground`: where its feet stand. The monster belongs to the node `holder` and is removed with it. `key`: its name for
	// other players' games, "" when they don't need to know it. It sleeps until the next look().
	MonsterBody& make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key = "");

	// Calls `make` later. Only a few monsters are made in each frame, so that travelling doesn't make a frame long.
	void bring(Node& holder, std::function<void(Node& holder)> make);
	bool coming() const { return !_coming.empty(); }

	MonsterBody* find(const std::string& key) const;  // null: not here
	std::vector<Handle<MonsterBody>> all() const;     // a copy of the list: a monster that is struck may disappear from the real one meanwhile
	Handle<MonsterBody> foe;                          // whom the player fights
	std::vector<Handle<Node>> targets;                // whom monsters may chase: the player at this machine first, then the others
	int    room() const;                              // how many more monsters may be made here. With other players there is no limit, because all must see the same ones
	// How many metres it is to the nearest player round whom this game runs the monsters. Use this to decide what is built and
	// who is awake.
	double away(const Vec3& at) const;
	double from_me(const Vec3& at) const;             // m to the player
	bool   walled_off(const MonsterBody& monster) const;  // true when it waits in a dungeon's room, and the player isn't at its doors
	bool   threaten(double range) const;              // true when a monster within so many metres could get at the player
	bool   hunt(double range) const;                  // true when a monster within so many metres hunts somebody
	bool   copied() const;                            // true for a guest: the monsters here are copies of the host's

	void tick(double dt);
	void look();  // wakes the nearest monsters and lets the others sleep, now

private:
	Stage&                           _stage;
	MonsterLinks                     _links;
	std::vector<Handle<MonsterBody>> _all;
	std::map<std::string, Handle<MonsterBody>, std::less<>> _by_key;
	struct Coming {
		Handle<Node>               holder;
		std::function<void(Node&)> make;
	};
	std::deque<Coming>               _coming;
	int                              _slot = 0;
	double                           _wait = 0;  // s

	void make_next();
	void forget_gone();
	void rank_warnings();
	void see_friends();
	std::vector<Vec3> players() const;
};
