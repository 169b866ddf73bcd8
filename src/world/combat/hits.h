// What the player's blows do to monsters, and how they are felt.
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

	enum Kind : uint8_t { Swing, Cleave, Dive, Skill, Ultimate };  // what each gets on top: see the table in hits.cpp
	struct Blow {
		int64_t damage = 0;
		bool    lucky = false, from_behind = false;
	};
	Blow weigh(Kind kind, const MonsterBody& monster, int64_t damage);
	Handle<MonsterBody> struck;  // last, by any blow
	bool land(Kind kind, MonsterBody& monster, int64_t damage, double lift = 0);  // push and wound; true when it died of it

	double landed_at = -1e9;  // s of the frame's clock, of the last blow

	// Of those who stand within `radius` of the player with nothing solid in between.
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
