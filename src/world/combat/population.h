// The monsters outside of dungeons. A hunting zone is filled when a player comes near, and emptied when all are far away;
// a high field keeps its monsters as long as it stands. Which monster is where, and its key, is the same on every machine.
// In a room no monster is left out for weak graphics, and the host fills every place that any player is near.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"
#include "rules/land/world_map.h"

#include <map>
#include <string>
#include <vector>

class Node;
struct Monster;
struct MonsterSite;
struct Stage;

class Population : public Tracked {
public:
	static constexpr double LOAD_PAD = 80, UNLOAD_PAD = 130;  // m beyond a zone's rim

	explicit Population(Stage& stage);

	void look();  // every 0.8 s, and after a warp
	void tick();  // call it each frame: it fills fields that are near another player

private:
	struct Folk {
		Handle<Node> holder;
		Vec3         centre;
		double       radius = 0;
		bool         whole  = true;  // false when some monsters were left out, for light graphics or because there were too many
		std::string  kinds  = "";
	};

	Stage&                      _stage;
	std::map<std::string, Folk> _folk;    // by site
	std::map<Chunk, MapSite>    _fields;  // high fields
	size_t                      _turn = 0;

	void open_ground(const Vec3& at, Node& holder);
	void empty_if_left(const std::string& id, bool stands);
	void look_at_fields();
	void look_round(const Vec3& player);
	void fill_zone(const MonsterSite& site);
	void fill_field(const MapSite& site);
	void welcome_newcomers();
	std::vector<const Monster*> folk_of(const MonsterSite& site) const;
};
