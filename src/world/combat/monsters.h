// All monsters are made here, found here, and put to sleep while nobody is near.
#pragma once
#include "actors/monsters/monster_body.h"

#include <map>

struct Stage;

class Monsters : public Tracked {
public:
	explicit Monsters(Stage& stage);

	// `ground`: where its soles go. It belongs to `holder` and goes with it. `key` names it for other players, "" for none.
	// It sleeps until the next look().
	MonsterBody& make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key = "");

	MonsterBody* find(const std::string& key) const;  // null: not here
	std::vector<Handle<MonsterBody>> all() const;     // a copy: whoever is struck may vanish meanwhile
	std::vector<Handle<Node>> targets;                // whom they may chase: you first, then the other players
	int    room();                                    // how many more the budget allows
	double away(const Vec3& at) const;                // m to the player; loading and waking go by this alone

	void tick(double dt);
	void look();  // now: the nearest wake up, the others sleep

private:
	Stage&                           _stage;
	MonsterLinks                     _links;
	std::vector<Handle<MonsterBody>> _all;
	std::map<std::string, Handle<MonsterBody>, std::less<>> _by_key;
	int                              _slot = 0;
	double                           _wait = 0;  // s

	void forget_gone();
};
