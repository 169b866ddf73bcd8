// The dungeons in the world: which of them stand, who may pass their doors, who waits inside, and what the chest contains.
// The progress is part of the character (rules/dungeon), so another character finds other doors open.
#pragma once
#include "net/lines/line.h"
#include "screens/menu/window_memory.h"
#include "world/dungeon/dungeon_building.h"
#include "world/dungeon/dungeon_visit.h"

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class LabelNode;
class MonsterBody;
struct UseOffer;

class DungeonScene : public Tracked {
public:
	explicit DungeonScene(Stage& stage);

	void build_revealed();  // at once, behind a loading screen
	void look();            // every 0.8 s, and after a warp: what is revealed, what has opened
	void tick(double dt);   // call it each frame: it builds what is revealed since, and it gets dark inside

	std::optional<UseOffer> offer() const;  // the chest in front
	void                    open_chest();

	std::vector<std::string> standing() const;  // ids, also of those that are being built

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

	// A dungeon that is being built. It is put into the world when all of it is finished.
	struct Rising {
		std::unique_ptr<Node>             root;
		Standing                          made;
		std::deque<std::function<void()>> steps;  // that are left
	};

	struct Visit {
		PeerId who;
		double said = 0;  // s on the frame's clock; they say it again and again
	};

	Stage&                          _stage;
	DungeonVisit                    _run{_stage};
	std::map<std::string, Standing> _standing;
	std::map<std::string, Rising>   _rising;
	std::map<std::string, Visit>    _visits;    // the last one of a guest in each dungeon, as the host
	double                          _dark = 0;  // 0 under the sky .. 1 inside
	Destination                     _before;    // where the arrow led before it led to a boss's room

	void      leave();
	bool      stands(const DungeonDef& def) const;  // for me, or for a friend
	void      note_visit(PeerId who, const std::string& id);
	Rising&   begin(const DungeonDef& def);
	void      go_on();
	Standing& open(const std::string& id);
	void      build(const DungeonDef& def);  // at once
	void step_out_of(const Standing& dungeon);
	void remove(std::string id);  // `id` is a copy, because removing the dungeon also destroys the text in the map
	void refresh(Standing& dungeon);
	void show_rooms(Standing& dungeon, const Vec3& player);
	void clear_view(Standing& dungeon, const Vec3& eye, const Vec3& player, double dt);
	void populate(Standing& dungeon);
	void open_reward(Standing& dungeon);
	void count(MonsterBody& slain);
	bool took_part(const Standing& dungeon, const MonsterBody& slain) const;
	const Standing* chest_near() const;
};
