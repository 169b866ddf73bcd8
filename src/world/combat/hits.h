// What the player's blows do to monsters, and how they look, sound and feel.
#pragma once
#include "core/handle.h"

#include <cstdint>
#include <vector>

class HitSigns;
class Kills;
class MonsterBody;
class Node;
struct Stage;

class Hits : public Tracked {
public:
	Hits(Stage& stage, Kills& kills, HitSigns& signs);

	enum Kind : uint8_t { Swing, Cleave, Dive, Skill, Ultimate };  // the table in hits.cpp tells what each kind adds
	struct Blow {
		int64_t damage = 0;
		bool    lucky = false, from_behind = false;
	};
	Blow weigh(Kind kind, const MonsterBody& monster, int64_t damage);
	Handle<MonsterBody> struck;  // last, by any blow
	bool land(Kind kind, MonsterBody& monster, int64_t damage, double lift = 0);  // pushes and wounds the monster; true when it died

	double landed_at = -1e9;  // s of the frame's clock, of the last blow

	// The monsters within `radius` of the player, without those behind something solid.
	std::vector<Handle<MonsterBody>> around(double radius) const;

private:
	Stage& _stage;
	Kills& _kills;
	HitSigns& _signs;

	void swing(Node* at);
	void cleave(Node* at, double share);
	void dive(double fallen);
	void fell_boss(MonsterBody& boss);
	bool wound(MonsterBody& monster, int64_t damage, double poise);
};
