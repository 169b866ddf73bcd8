// The dungeons in the world: which of them stand, who may pass their doors, who waits inside, and what the chest contains.
// The progress is part of the character (rules/dungeon), so another character finds other doors open.
#pragma once
#include "net/lines/line.h"
#include "world/dungeon/dungeon_building.h"
#include "world/dungeon/dungeon_visit.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class LabelNode;
class MonsterBody;
struct UseOffer;

class DungeonScene : public Tracked {
public:
	explicit DungeonScene(Stage& stage);

	void look();           // every 0.8 s, and after a warp: what is revealed, what has opened
	void tick(double dt);  // call it each frame: it gets dark inside

	std::optional<UseOffer> offer() const;  // the chest in front
	void                    open_chest();

	std::vector<std::string> standing() const;  // ids

private:
	struct Standing {
		DungeonBuilding           building;
		DungeonDef                def;  // the record with which it was built; the content may have been edited since
		const DungeonLayout       layout;
		Vec3                      origin;
		Handle<Node>              gate, chest, exit_slab, exit_gate, folk;
		Handle<LabelNode>         reason;  // why the gate is shut
		std::vector<Handle<Node>> boss_doors;
		bool                      thinned = false;  // some monsters were left out, because there were too many

		bool within(const Vec3& at, double margin = 0) const { return flat_distance(at, origin) <= layout.radius + margin; }
		bool under_roof(const Vec3& at, double margin = 0) const;
		std::vector<bool> rooms_seen_from(const Vec3& at) const;
	};

	struct Visit {
		std::string dungeon;
		double      until = 0;  // s on the frame's clock: until then it counts. Their game says it again and again
	};

	Stage&                          _stage;
	DungeonVisit                    _run{_stage};
	std::map<std::string, Standing> _standing;
	std::map<PeerId, Visit>         _visits;    // of guests, as the host
	double                          _dark = 0;  // 0 under the sky .. 1 inside

	Standing&              build(const DungeonDef& def);
	bool                   stands(const DungeonDef& def) const;  // for me, or for a friend
	std::vector<Standing*> build_revealed();  // builds those that have been found, and returns the new ones
	void step_out_of(const Standing& dungeon);
	void remove(std::string id);  // `id` is a copy, because removing the dungeon also destroys the text in the map
	void refresh(Standing& dungeon);
	void show_rooms(Standing& dungeon, const Vec3& player);
	void populate(Standing& dungeon);
	void open_reward(Standing& dungeon);
	void count(MonsterBody& slain);
	bool took_part(const Standing& dungeon, const MonsterBody& slain) const;
	const Standing* chest_near() const;
};
