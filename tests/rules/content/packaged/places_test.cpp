#include <gtest/gtest.h>
#include <cmath>
#include "packaged.h"
#include "rules/content/content_schema.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/land/village_plan.h"

namespace {

struct Place {
	std::string id;
	double      x, z, radius;

	double away() const { return std::hypot(x, z); }
	double bearing() const {  // degrees from east toward south
		double turn = std::atan2(z, x) * 180 / 3.14159265358979;
		return turn < 0 ? turn + 360 : turn;
	}
};

Place place_of(const Zone& zone) { return {zone.id, zone.origin.x, zone.origin.z, zone.radius}; }

// Between these bearings a road from the village would run through a house.
constexpr double BUILT_UP[][2] = {{129, 153}, {189, 228}, {245, 295}, {312, 351}};

}  // namespace

TEST(Packaged, zones_lie_where_a_road_can_reach_them) {
	const GameData& data = packaged();
	for (const Zone& zone : data.zones) {
		Place  here = place_of(zone);
		double rim = here.away() - here.radius;
		bool   reached = rim >= 80 && rim <= 103;
		for (const Zone& other : data.zones) {
			Place  before = place_of(other);
			double gap = rim - (before.away() + before.radius);
			reached = reached || (std::fabs(before.bearing() - here.bearing()) < 2 && gap >= 0 && gap <= 16);
		}
		EXPECT_TRUE(reached) << zone.id << ": its rim is " << rim << " m from the village. 80 to 103 m is right, or up to 16 m behind a zone in the same direction.";
		for (auto [from, to] : BUILT_UP)
			EXPECT_FALSE(here.bearing() > from && here.bearing() < to) << zone.id << ": its road would run through a house; turn it out of " << from << " to " << to << "°";
		EXPECT_EQ(zone.origin.y, 0) << zone.id;
		EXPECT_NE(zone.id.substr(0, 8), "dungeon_") << zone.id;
		if (zone.dungeon.empty()) continue;
		EXPECT_EQ(data.dungeons[zone.dungeon].zone, zone.id) << zone.id << " and its dungeon must name each other";
		EXPECT_EQ(zone.grass + zone.tree + zone.rock, 0) << zone.id << ": plants would grow through the dungeon's floor";
	}
	EXPECT_TRUE(data.zones["ashen_volcano"].dungeon.empty() && !data.zones["ashen_volcano"].dead) << "gold and heartwood are found nowhere else";
}

TEST(Packaged, roads_leave_room_for_the_village) {
	std::vector<Vec2> roads;
	for (const Zone& zone : packaged().zones) {
		Place to = place_of(zone);
		roads.push_back({to.x / to.away(), to.z / to.away()});
	}
	VillagePlan::Plan plan = VillagePlan::plan(roads);
	EXPECT_GE(plan.houses.size(), 9u) << "too many roads in different directions: let zones share one";
	EXPECT_GE(plan.stalls.size(), 5u) << "the market has no room beside the roads";
}

TEST(Packaged, dungeons_can_be_entered_and_keep_apart) {
	const GameData& data = packaged();
	std::vector<Place> places;
	for (const Zone& zone : data.zones) places.push_back(place_of(zone));
	for (const DungeonDef& dungeon : data.dungeons) {
		DungeonLayout walls = lay_out_dungeon(dungeon.id, dungeon.rooms, side_of(dungeon.entrance_side));
		EXPECT_EQ(walls.entrance_side, side_of(dungeon.entrance_side))
			<< dungeon.id << ": another room stands on side \"" << dungeon.entrance_side << "\" of the first one, so the door opens elsewhere. Choose another entrance_side.";
		EXPECT_FALSE(dungeon.mobs.empty()) << dungeon.id << " has no monsters, so its boss stays away too";
		if (!dungeon.zone.empty()) {
			EXPECT_EQ(data.zones[dungeon.zone].dungeon, dungeon.id) << dungeon.id << " and its zone must name each other";
			EXPECT_GE(data.zones[dungeon.zone].radius + 0.5, walls.radius) << dungeon.zone << " is smaller than its dungeon";
			continue;
		}
		Place here{dungeon.id, dungeon.x, dungeon.z, walls.radius};
		EXPECT_GE(here.away() - here.radius, 110) << dungeon.id << " stands in the village's grass";
		places.push_back(here);
	}
	for (const Place& one : places) EXPECT_LE(one.away() + one.radius, 420) << one.id << " reaches into the wild hills";

	const auto dungeon = read_record<DungeonDef>("new", ContentSchema::blank_entry(data, Kind::Dungeons));  // what the workshop proposes
	places.push_back({"a new dungeon", dungeon.x, dungeon.z, lay_out_dungeon(dungeon.id, dungeon.rooms, side_of(dungeon.entrance_side)).radius});
	places.push_back(place_of(read_record<Zone>("a new zone", ContentSchema::blank_entry(data, Kind::Zones))));
	for (const Place& one : places)
		for (const Place& other : places)
			if (one.id < other.id) {
				EXPECT_GE(std::hypot(one.x - other.x, one.z - other.z), one.radius + other.radius) << one.id << " and " << other.id << " overlap";
			}
}
