// The use key with nobody to talk to: what lies here that can be worked, opened or read. A sign over it tells what the
// key does, as a villager's name does.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"
#include "engine/scene/things.h"

#include <optional>
#include <span>
#include <string>

class LabelNode;
class World;
struct Stage;

struct UseOffer {
	std::string text;  // what the key would do: "나무 베기"
	Vec3        at;    // where its sign hangs
};

// The first that offers something is the one that acts.
struct UseRow {
	std::optional<UseOffer> (*offer)(World&);
	void (*act)(World&);
};
std::span<const UseRow> use_rows();  // in running_order.cpp

std::string use_key_name(const Stage& stage);  // " [Enter]", as signs end with it

class UseKey : public Tracked {
public:
	explicit UseKey(World& world);

	void press();
	void look();  // five times a second: the sign

private:
	World&            _world;
	Handle<LabelNode> _sign;
	int               _busy = 0;  // looks until it shows again: nothing hangs over a fight
};
