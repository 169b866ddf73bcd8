#include "world/land/wild_growth.h"

#include <algorithm>

#include "actors/player/player_body.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/scene/node.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/vegetation.h"
#include "rules/land/world_map.h"
#include "rules/settings/graphics_presets.h"
#include "world/land/landmarks.h"
#include "world/land/terrain_stream.h"
#include "world/land/wild_scenes.h"
#include "world/stage.h"
#include "world/village/roads.h"

namespace {

constexpr double HIGHEST_TREE = 23;   // m: higher up there is only meadow and rock
constexpr double STEEPEST     = 0.55;
constexpr double GRASS_SEEN   = 48;    // m
constexpr double SEEN_RISING  = 50;    // m; what is nearer was built on arrival

// How densely trees grow here. Woods and clearings don't follow the squares of the map.
double woodland(double x, double z) {
	static const Noise WOODS(StableHash::fnv31("durung:woods"), 1 / 170.0, 2);
	return smoothstep(-0.25, 0.5, WOODS.at(x, z));
}

// True for dry ground that hasn't been levelled for a village, zone or site. The slopes round levelled ground count as
// wild.
bool is_wild(Stage& stage, double x, double z) { return stage.terrain.levelled(x, z) < 0.85 && stage.terrain.height(x, z) > 0.4; }

std::vector<Scatter::Spot> wild_spots(Stage& stage, Chunk chunk, const char* what, int tries, const std::function<double(const Vec3&)>& likely) {
	Random                     random(StableHash::fnv31(fill("wild:%d:%d:%s", chunk.x, chunk.z, what)));
	std::vector<Scatter::Spot> spots;
	std::vector<Road>          roads = plan_roads(stage.game.data);
	std::vector<Landmark>      great = plan_landmarks(stage.game.data);
	for (int i = 0; i < tries; i++) {
		Scatter::Spot spot;
		double x    = random.real();
		double z    = random.real();
		double luck = random.real();
		spot.yaw    = random.real() * TAU;
		spot.scale  = random.real(0.7, 1.35);
		spot.mix    = random.real();
		spot.pos    = {(chunk.x + x) * WorldMap::CHUNK, 0, (chunk.z + z) * WorldMap::CHUNK};
		if (!is_wild(stage, spot.pos.x, spot.pos.z)) continue;
		spot.pos.y = stage.terrain.height(spot.pos.x, spot.pos.z);
		if (luck > likely(spot.pos)) continue;
		bool taken = on_road(roads, spot.pos.x, spot.pos.z, 2);
		for (auto& landmark : great) taken |= flat_distance(landmark.at, spot.pos) < landmark.reach + 2;
		if (!taken) spots.push_back(spot);
	}
	return spots;
}

}  // namespace

bool is_seen_coming(Stage& stage, Chunk chunk) {
	Vec3 away = glm::abs(stage.body.world_at() - WorldMap::chunk_center(chunk)) - WorldMap::CHUNK / 2;
	return std::max(away.x, away.z) > SEEN_RISING;
}

void let_rise(Stage& stage, Node& thing) {
	thing.visible = true;
	thing.scale({1, 0.01, 1});
	stage.frame.tween(thing, "rise").run(1.6, [&thing](double grown) { thing.scale({1, std::max(grown, 0.01), 1}); });
}

void grow_wild(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& low) {
	Node& holder = low.make<Node>("Wild");
	bool  rises  = is_seen_coming(stage, chunk);
	holder.visible = !rises;
	set_wild_scenes(stage, jobs, chunk, holder, low);
	bool light = stage.light();
	jobs.add(chunk, [&stage, &holder, chunk, light] {
		auto trees = wild_spots(stage, chunk, "trees", light ? 16 : 46, [&](const Vec3& at) {
			if (at.y > HIGHEST_TREE || stage.terrain.slope(at.x, at.z) > STEEPEST) return 0.0;
			return std::max(woodland(at.x, at.z), at.y > 9 ? 0.4 : 0.0);  // pines stand everywhere on the slopes
		});
		// Two kinds of trees: broad ones on low ground, pines on the hills.
		std::vector<Scatter::Spot> low, high;
		for (auto& spot : trees) (spot.pos.y + spot.mix * 6 > 9 ? high : low).push_back(spot);
		if (!low.empty()) holder.add(tree_batch(stage.models, low, {0.36, 0.56, 0.28}, false, stage.gfx.far_plane));
		if (!high.empty()) holder.add(pine_batch(stage.models, high, {0.22, 0.42, 0.3}, stage.gfx.far_plane));
		if (!trees.empty()) holder.add(trunk_colliders(trees));
	});
	jobs.add(chunk, [&stage, &holder, chunk, light] {
		auto rocks = wild_spots(stage, chunk, "rocks", light ? 4 : 10, [&](const Vec3& at) { return at.y > HIGHEST_TREE ? 0.9 : 0.25; });
		for (auto& rock : rocks) {  // boulders get larger toward the mountains. The larger one is, the deeper it is set, or its lower side would hang over the slope
			rock.scale *= blend(1.0, 2.4, smoothstep(8, 20, rock.pos.y));
			rock.pos.y -= 0.4 * (rock.scale - 1);
		}
		if (!rocks.empty()) holder.add(rock_batch(stage.models, rocks, {0.5, 0.49, 0.46}, stage.gfx.far_plane));
	});
	auto roads = std::make_shared<std::vector<Road>>(plan_roads(stage.game.data));
	for (int quarter = 0; quarter < 4; quarter++)
		jobs.add(chunk, [&stage, &low, chunk, quarter, roads] {
			Random  random(StableHash::fnv31(fill("wild:%d:%d:grass%d", chunk.x, chunk.z, quarter)));
			Vec3    middle = WorldMap::chunk_center(chunk) + Vec3{quarter % 2 ? 0.25 : -0.25, 0, quarter / 2 ? 0.25 : -0.25} * WorldMap::CHUNK;
			MapSite site   = stage.map.site_for(chunk);
			int     blades = Vegetation::grass_count(900, stage.gfx.grass);
			auto    height = [&](double x, double z) { return stage.ground.surface(x, z); };
			auto    skip   = [&](double x, double z) {
				if (std::max(std::abs(x - middle.x), std::abs(z - middle.z)) > WorldMap::CHUNK / 4) return true;
				if (on_road(*roads, x, z, -0.4)) return true;
				double y = height(x, z);
				return y < -0.1 || y > HIGHEST_TREE || (stage.terrain.levelled(x, z) >= 0.85 && !open_land(stage, site, x, z));
			};
			auto field = grass_field(stage.models, middle, WorldMap::CHUNK * 0.35, blades, random, {0.46, 0.64, 0.36}, height, skip);
			field->showing.visibility_end = GRASS_SEEN;
			low.add(std::move(field));
		});
	if (rises) jobs.add(chunk, [&stage, &holder] { let_rise(stage, holder); });
}
