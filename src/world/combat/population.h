// Who lives in the wild: hunting zones are filled when the player comes near and emptied when all are far away;
// high fields have their own folk for as long as they stand. Who stands where, and under which key, is the same everywhere.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <map>
#include <string>
#include <vector>

class Node;
struct MapSite;
struct Monster;
struct MonsterSite;
struct Stage;

class Population : public Tracked {
public:
	static constexpr double LOAD_PAD = 80, UNLOAD_PAD = 130;  // m beyond a zone's rim

	explicit Population(Stage& stage);

	void look();  // every 0.8 s, and after a warp

private:
	Stage&                              _stage;
	std::map<std::string, Handle<Node>> _holders;  // by site
	std::map<std::string, std::string>  _folk;     // who lives there, by site

	void fill_zone(const MonsterSite& site);
	void fill_field(Node& holder, const MapSite& site);
	void welcome_newcomers();
	std::vector<const Monster*> folk_of(const MonsterSite& site) const;
};
