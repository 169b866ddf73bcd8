// Who lives in the wild: hunting zones are filled when the player comes near and emptied when all are far away;
// high fields have their own folk for as long as they stand. Who stands where, and under which key, is the same everywhere:
// in a room nobody's graphics leave out any, and the host fills what is near any player.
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
	void tick();  // each frame: the fields near one of the other players

private:
	struct Folk {
		Handle<Node> holder;
		Vec3         centre;
		double       radius = 0;
		bool         whole  = true;  // nobody was left out for light graphics or the budget
		std::string  kinds  = "";
	};

	Stage&                      _stage;
	std::map<std::string, Folk> _folk;    // by site
	std::map<Chunk, MapSite>    _fields;  // high ones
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
