// What stands on the ground stands on it.
#include "../whole_world.h"

#include <gtest/gtest.h>

#include "rules/land/terrain.h"
#include "rules/life/fishing.h"
#include "world/land/site_stream.h"

namespace {

constexpr double GAP = 0.03, PATCH = 0.04;  // m; the first is what may lie between a thing and its ground, the second how high the floors of zones and sites are above the land
constexpr double RAILS = 0.2, LAKE = 0.06;  // m over that floor: what carts stand on and what lilies swim on
constexpr double MAGIC = 0.5;               // m: things that hang higher than this are meant to hang

// The lowest point that is drawn of a thing. Names and lights don't count, since they may hang in the air.
double foot_of(Node& thing) {
	double low = 1e9;
	thing.each([&](Node& part) {
		if (part.kind() != Node::Kind::Mesh && part.kind() != Node::Kind::Batch) return;
		auto* mesh = part.as<MeshNode>();
		Bounds its = mesh ? mesh->form.bounds().moved(mesh->world()) : part.seen_bounds();
		if (!its.empty()) low = std::min(low, its.low.y);
	});
	return low;
}

}  // namespace

TEST(Standing, nothing_floats_in_zones_and_sites) {
	WholeWorld w("1");
	World&     world = *w.world;
	int        seen  = 0;
	auto check = [&](Node& holder, const std::string& where, const MapSite* lake = nullptr) {
		for (auto& thing : holder.children()) {
			double foot = foot_of(*thing);
			Vec3   at   = thing->world_at();
			if (foot > 1e8) continue;
			seen++;
			double ground = world.stage.terrain.height(at.x, at.z) + PATCH;
			if (thing->name == "Minecart") ground += RAILS;
			if (lake && flat_distance(at, lake->center) < lake->radius * Fishing::LAKE) ground += LAKE;
			EXPECT_TRUE(foot < ground + GAP || foot > ground + MAGIC) << thing->name << " in " << where << " floats by " << foot - ground << " m";
		}
	};
	for (auto& zone : w.game.data.zones)
		for (const char* part : {"decor_", "tall_"})
			if (Node* holder = world.stage.scene.root().child(part + zone.id)) check(*holder, zone.id);
	EXPECT_GT(seen, 500);

	int sites = 0;
	for (Chunk chunk : WorldMap::chunks_around({}, 6)) {
		MapSite site = world.stage.map.site_for(chunk);
		if (site.kind != "healing" && site.kind != "high_field") continue;
		if (sites++ % 5) continue;  // of each kind some
		world.warps.go(site.center);
		for (int i = 0; i < 600 && (i < 60 || world.sites.waiting() > 0); i++) w.run(1);
		Node* holder = world.sites.holder(chunk);
		ASSERT_TRUE(holder) << site.name;
		for (auto& group : holder->children())
			if (group->name == "Decor") check(*group, site.name, site.kind == "healing" ? &site : nullptr);
		if (sites > 25) break;
	}
	EXPECT_GT(sites, 4);
}
