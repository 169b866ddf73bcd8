// All monsters are made here and found here.
#pragma once
#include "actors/monsters/monster_body.h"

#include <map>

struct Stage;

class Monsters : public Tracked {
public:
	explicit Monsters(Stage& stage);

	// `ground`: where its soles go. It belongs to `holder` and goes with it. `key` names it for other players, "" for none.
	MonsterBody& make(const Monster& record, const Vec3& ground, const Leash& leash, Node& holder, const std::string& key = "");

	MonsterBody* find(const std::string& key) const;  // null: not here
	std::vector<Handle<MonsterBody>> all() const;     // a copy: whoever is struck may vanish meanwhile
	std::vector<Handle<Node>> targets;                // whom they may chase: you; friends join later
	int    room() const;                              // how many more the budget allows
	double away(const Vec3& at) const;                // m to the player; loading and waking go by this alone

	void fill_meadow();  // the first hunting ground, for good; the others have nobody yet
	void tick(int most_awake);  // each frame: what they all go by, and every half second who is awake

private:
	Stage&       _stage;
	MonsterLinks _links;
	mutable std::vector<Handle<MonsterBody>>   _all;
	std::map<std::string, Handle<MonsterBody>> _by_key;
	int    _slot = 0;
	double _wait = 0;  // s until the next look at who is awake

	void wake_the_near(int most);
};
