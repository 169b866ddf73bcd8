// Every jump of the player runs through here: there is ground where one arrives. Also finds places one may jump to.
#pragma once
#include "engine/scene/bodies.h"
#include "rules/travel/warp.h"
#include "world/avatar.h"
#include "world/land/terrain_stream.h"

class Layer;
struct Stage;

class WarpScene : public Tracked {
public:
	explicit WarpScene(Stage& stage);

	Signal<> moved;      // far away, perhaps: time to look what stands around
	Signal<> came_home;  // to one's own land

	void go(const Vec3& to, std::optional<double> yaw = {}, bool pad = true);
	void meet(const Vec3& to, std::optional<double> yaw = {});  // where friends arrive, too: beside them, not within them
	void request(const std::string& id);  // from the warp window, the map or a scroll
	void tick(double dt);

	const std::vector<MonsterSite>& sites();  // zones, then dungeons that stand alone
	const std::string& here() const { return _here; }        // warp id of where the player stands, or ""
	bool veiled() const;                                     // one has just arrived, and sees nothing until all stands
	std::string blocked() const;                             // why one can't jump now, or ""

	std::string held_back;  // whatever keeps the player where they are says why, for as long as it does

private:
	Stage&                   _stage;
	std::vector<MonsterSite> _sites;
	Handle<StaticBody>       _pad;  // solid until the player has landed
	double                   _pad_age = 0, _wait = 0;
	std::string              _here;
	bool                     _monster_near = false;
	Layer&                   _veil;           // before the world, until it stands
	double                   _veiled  = 0;    // s

	void        tick_pad(double dt);
	bool        all_stands() const;
	void        lift_veil();
	void        discover(const Vec3& player);
	void        go_to_land(const std::string& land);
	void        arrive(const std::string& text);
	std::string place_at(const Vec3& player) const;
};
