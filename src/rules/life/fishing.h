// The fishing line: cast it, wait for a bite, pull in time. What bites depends on how far out the water is. `now`: seconds
// of any clock that never goes back.
#pragma once
#include "core/random.h"
#include "core/result.h"
#include "rules/character/character.h"
#include "rules/land/world_map.h"

class Fishing {
public:
	static constexpr const char* ROD = "fishing_rod";
	static constexpr double NEAR = 4.5;                    // m around the foot of the dock
	static constexpr double LAKE = 0.33;                   // of the site's radius
	static constexpr Vec3   DOCK{2.2, 0.25, 6};            // m; a third of its length is over the water
	static constexpr double WAIT_MIN = 2, WAIT_MAX = 7;    // s before the bite
	static constexpr double BITE_WINDOW = 1.5;             // s to pull

	enum class Line { Idle, Wait, Bite };
	enum class Event { None, Bite, Miss };
	struct Pull : Result {
		std::string item;
	};

	struct Catch {
		const char* item;
		int         weight;
	};
	struct Water {
		const char*        name;
		std::vector<Catch> fish;
	};
	static const std::vector<Water>& waters();  // the nearest first

	Line  line() const { return _line; }
	void  begin(double now, Random& dice);
	Event tick(double now);
	Pull  pull(double now, Random& dice, int tier = 1);  // whatever the outcome, the line is out of the water afterwards
	void  stop() { _line = Line::Idle; }

	static bool has_rod(const Character& who) { return who.inventory.count(ROD) > 0 || who.equipment[GearSlot::Hand] == ROD; }
	static Vec3 dock_center(const MapSite& site);          // where one steps onto the dock
	static Vec3 dock_middle(const MapSite& site) { return site.center + Vec3{0, 0, site.radius * LAKE + 1}; }
	static bool can_fish_here(const Vec3& at, const MapSite& site);
	static int  tier_of(const MapSite& site);  // 1..3
	static std::string roll(Random& dice, int tier = 1);

private:
	Line   _line = Line::Idle;
	double _bite_at = 0;
};
