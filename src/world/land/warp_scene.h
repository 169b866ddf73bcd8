// Every jump of the player goes through this class: it sees to it that there is ground where they arrive. It also notes
// the places to which the player may jump later.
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

	Signal<> moved;      // the player is somewhere else now, perhaps far away: listeners should look what is around
	Signal<> came_home;  // the player has jumped to their own land

	void go(const Vec3& to, std::optional<double> yaw = {}, bool pad = true);
	void meet(const Vec3& to, std::optional<double> yaw = {});  // for places where friends arrive, too: one is put beside them, not into them
	void request(const std::string& id);  // from the warp window, the map or a scroll
	void tick(double dt);

	const std::vector<MonsterSite>& sites();  // zones, and dungeons outside of them
	const std::string& here() const { return _here; }        // the id of the place where the player is, or ""
	// After a jump the player sees a black veil, until everything near them is built. Meanwhile the world isn't drawn, and
	// building has nearly the whole frame (Stage::building_ms). Everything else goes on, but nothing can hurt the player.
	bool veiled() const;
	bool all_stands() const;  // everything near the player is built, and its monsters are there
	std::string blocked() const;                             // why the player can't jump now, or ""

	std::string held_back;  // while something forbids jumping (a climb up the tower), this is the sentence that tells why; else ""

private:
	Stage&                   _stage;
	std::vector<MonsterSite> _sites;
	Handle<StaticBody>       _pad;  // an invisible floor until the player has landed
	double                   _pad_age = 0, _wait = 0;
	std::string              _here;
	bool                     _monster_near = false;
	Layer&                   _veil;
	double                   _veiled = 0;  // s since the jump

	void        tick_pad(double dt);
	void        lift_veil();
	void        discover(const Vec3& player);
	void        go_to_land(const std::string& land);
	void        arrive(const std::string& text);
	std::string place_at(const Vec3& player) const;
};
