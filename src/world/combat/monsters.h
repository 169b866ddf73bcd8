// All monsters are made here and found here.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <string>
#include <vector>

class MonsterBody;
class Node;
struct Leash;
struct Monster;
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

private:
	Stage& _stage;
};
