// What the use key does when nobody is there to talk to: things that can be worked, opened or read. A sign over such a
// thing tells what the key will do.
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
	Vec3        at;    // the place for its sign
};

// Rows are asked in their order; the first one that offers something acts.
struct UseRow {
	std::optional<UseOffer> (*offer)(World&);
	void (*act)(World&);
};
std::span<const UseRow> use_rows();  // in running_order.cpp

std::string use_key_name(const Stage& stage);  // " [Enter]" or " [Ⓑ]", which is put at the end of signs

class UseKey : public Tracked {
public:
	explicit UseKey(World& world);

	void press();
	void look();  // five times a second: the sign

private:
	World&            _world;
	Handle<LabelNode> _sign;
	const UseRow*     _named = nullptr;  // the row whose offer the sign names; null while it is hidden
	int               _busy = 0;  // looks that pass until the sign is shown again: it is hidden for a while after each blow at a monster
};
