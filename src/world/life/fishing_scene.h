// Fishing at a lake: throwing the line, the float that dips, and pulling in time.
#pragma once
#include "core/random.h"
#include "engine/scene/things.h"
#include "rules/land/world_map.h"
#include "world/use_key.h"

class Avatar;
struct Stage;

class FishingScene : public Tracked {
public:
	FishingScene(Stage& stage, Avatar& avatar);

	// Two rows of the use key. A line that is out comes before everything else that the key could do; a lake comes after
	// everything else.
	std::optional<UseOffer> line() const;
	std::optional<UseOffer> lake() const;
	void                    pull();
	void                    cast();

	bool line_out() const;
	void tick(double dt);

private:
	Stage&           _stage;
	Avatar&          _avatar;
	Random           _dice;
	double           _clock = 0, _wobble = 0;  // s
	Vec3             _float_at{0};             // at the height of the site
	Handle<MeshNode> _float;

	std::optional<MapSite> dock_here() const;
	void put_away();
	void stop(const std::string& why);
	void land(const std::string& item);
};
