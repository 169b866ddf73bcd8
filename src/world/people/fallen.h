// The fallen adventurer in each hunting zone. They lie somewhere else each game day, and leave when somebody has helped.
#pragma once
#include "core/handle.h"
#include "rules/people/rescue.h"

#include <map>

class NpcBody;
struct Stage;

class Fallen : public Tracked {
public:
	explicit Fallen(Stage& stage) : _stage(stage) {}

	void build();   // once, at boot
	void look();    // call it every 0.8 s: puts today's adventurers where they lie
	void talk_to(NpcBody& body);

private:
	Stage&                                 _stage;
	std::map<std::string, Handle<NpcBody>> _bodies;  // by zone

	Vec3 free_spot(const Rescue::Fallen& who, const Vec3& origin, double radius, const NpcBody& body) const;
	void rescue(NpcBody* body, const Rescue::Fallen& who);
};
