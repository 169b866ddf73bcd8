#include "world/land/zones.h"

#include "actors/player/player_body.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "engine/scene/scene.h"
#include "models/models.h"
#include "models/places/plants.h"
#include "models/places/props.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/vegetation.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "world/land/ground_patch.h"
#include "world/land/landmarks.h"
#include "world/land/zone_decor.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/village/roads.h"
#include "world/village/signs.h"

namespace {

constexpr double FLOOR_TOP = 0.04;
constexpr double BESIDE_ROAD = 4.6;
constexpr double RIM  = 15;          // m outside of a zone over which its plants get fewer
constexpr double TALL = 2;           // m; taller things are always shown, others only near the player, where they grow in

Vec3 up(double y) { return {0, y, 0}; }

std::vector<Scatter::Spot> spots(const Zone& zone, const char* what, int count, const Vec3& at) {
	return Scatter::moved(Scatter::placements(zone.id + what, count, zone.radius), at);
}

// A zone shouldn't end like a floor: some of its plants and stones also stand outside its edge.
void grow_rim(Stage& stage, const Zone& zone) {
	Random            dice(StableHash::fnv31(zone.id + "|rim"));
	std::vector<Road> roads  = plan_roads(stage.game.data);
	auto              height = [&](double x, double z) { return stage.terrain.height(x, z); };
	auto              taken  = [&](double x, double z) { return on_road(roads, x, z, 1.2); };
	Colour            leaf   = zone.color.lightened(0.04);
	std::vector<Grown>         bushes;
	std::vector<Scatter::Spot> stones;
	for (int i = 0; i < 34; i++) {
		double round = dice.real() * TAU, thin = dice.real(), away = zone.radius + 0.5 + RIM * thin * thin;
		Scatter::Spot spot;
		spot.scale = dice.real(0.45, 1.1) * (1 - 0.4 * thin);
		spot.yaw   = dice.real() * TAU;
		spot.mix   = dice.real();
		spot.pos   = stage.terrain.snap(zone.origin + Vec3{std::cos(round), 0, std::sin(round)} * away, -0.06);
		if (taken(spot.pos.x, spot.pos.z) || spot.pos.y < 0) continue;
		if (i % 3 == 0 || zone.dead || zone.grass <= 0) stones.push_back(spot);
		else bushes.push_back({Growth::Bush, spot, leaf});
	}
	Node& holder = stage.root().make<Node>("rim_" + zone.id);
	if (!bushes.empty()) holder.add(growth_batch(stage.models, bushes, stage.gfx.far_plane));
	if (!stones.empty()) holder.add(rock_batch(stage.models, stones, zone.color.darkened(0.2), stage.gfx.far_plane));
	int blades = Vegetation::grass_count(zone.grass, stage.gfx.grass) / 2;
	if (blades <= 0) return;
	auto grass = grass_field(stage.models, zone.origin, zone.radius + RIM, blades, dice, zone.color, height, [&](double x, double z) {
		double out = (flat_distance({x, 0, z}, zone.origin) - zone.radius) / RIM;
		return out < 0 || dice.real() < out || taken(x, z);
	});
	grass->showing.visibility_end = 52;
	holder.add(std::move(grass));
}

// No lawn grows through a pool.
void clear_pools(BatchNode& grass, const Node& pieces) {
	auto blades = grass.instances();
	for (auto& piece : pieces.children()) {
		if (piece->name != "Pool" || piece->children().empty()) continue;
		const double reach = 0.92 * piece->children().front()->scale().x;
		std::erase_if(blades, [&](auto& blade) { return flat_distance(blade.place()[3], piece->at()) < reach; });
	}
	if (blades.size() < grass.instances().size()) grass.set(std::move(blades));
}

}  // namespace

void Zones::build(const Zone& zone) {
	Random random(StableHash::fnv31(zone.id));  // all random numbers below come from this one, so keep the order of the steps
	build_floor(zone);
	BatchNode* grass = build_plants(zone, random);
	build_signpost(zone);
	if (zone.dungeon.empty()) {
		grow_rim(_stage, zone);
		decorate(zone, random, grass);
	}
	for (auto& landmark : plan_landmarks(_stage.game.data))
		if (landmark.zone == zone.id) build_landmark(_stage, landmark);
}

void Zones::build_floor(const Zone& zone) {
	const ZoneDecor* decor  = decor_of(zone.id);
	auto             ground = decor && decor->snow ? _stage.models.mat_fresh({0.9, 0.93, 0.96}, 0.9)
	                                               : _stage.models.tex_mat(zone.tex, zone.radius * 0.5, zone.color.lightened(0.12));
	ground->snowed_on       = !decor || !decor->warm;
	if (zone.grass > 0) ground->specular = 0.12;  // rain sinks into soft ground, so it shines little
	auto             made   = ground_patch("floor_" + zone.id, zone.radius, FLOOR_TOP, ground);
	auto& floor = *made;
	floor.at(zone.origin);
	_stage.root().add(std::move(made));
	if (zone.grass > 0 && !(decor && decor->snow)) _stage.sky.tint_with_season(floor, 0.45);
	add_title(_stage.root(), zone.name, zone.origin + up(6));
}

BatchNode* Zones::build_plants(const Zone& zone, Random& random) {
	Models& models = _stage.models;
	Node&   root   = _stage.root();
	double  far    = _stage.gfx.far_plane;

	int blades = Vegetation::grass_count(zone.grass, _stage.gfx.grass);
	BatchNode* grass = nullptr;
	if (blades > 0) grass = root.add(grass_field(models, zone.origin + up(FLOOR_TOP), zone.radius, blades, random, zone.color)).as<BatchNode>();

	// Every fifth tree can be felled; a dead forest gives no wood.
	Colour leaf  = zone.color.lightened(0.05);
	auto   places = spots(zone, "|tree", zone.tree, zone.origin + up(FLOOR_TOP - 0.02));
	auto   roads  = plan_roads(_stage.game.data);
	std::erase_if(places, [&](auto& spot) { return on_road(roads, spot.pos.x, spot.pos.z, 1.5); });
	auto   trees = Scatter::split_individual(places, zone.dead ? 0 : 5);
	for (auto& spot : trees.solo) {
		auto grown = tree(models, random, leaf, zone.dead);
		grown->at(spot.pos);
		grown->turn_y(spot.yaw);
		if (!zone.dead) mark_for_felling(models, *grown);
		_gatherables.push_back({*grown, "wood", zone.id});
		root.add(std::move(grown));
	}
	if (!trees.batch.empty()) {
		const ZoneDecor* decor = decor_of(zone.id);
		auto kinds = Scatter::split_individual(trees.batch, decor ? decor->pines : 0);
		root.add(tree_batch(models, kinds.batch, leaf, zone.dead, far));
		root.add(pine_batch(models, kinds.solo, leaf.mixed({0.2, 0.4, 0.32}, 0.7), far));
		root.add(trunk_colliders(trees.batch));
	}
	auto rocks = spots(zone, "|rock", zone.rock, zone.origin + up(FLOOR_TOP + 0.01));
	if (zone.id == "ruined_mine") std::erase_if(rocks, [&](auto& spot) { return std::abs(spot.pos.x - zone.origin.x) < 3; });  // the track
	if (!rocks.empty()) root.add(rock_batch(models, rocks, zone.color.darkened(0.3), far));
	return grass;
}

void Zones::build_signpost(const Zone& zone) {
	Vec3   home = -zone.origin * Vec3{1, 0, 1};
	double away = glm::length(home);
	Vec3   gate = away > 0.001 ? home / away : Vec3{0};
	Vec3   at   = zone.origin + gate * (zone.radius + 1.5) + Vec3{-gate.z, 0, gate.x} * BESIDE_ROAD + up(FLOOR_TOP - 0.02);

	auto post = signpost(_stage.models);
	post->at(at);
	post->turn_y(away > 0.001 ? std::atan2(gate.x, gate.z) : 0);
	_stage.root().add(std::move(post));
	add_sign(_stage.root(), zone.name, at + Vec3{0, 2.0, -0.2});
}

void Zones::decorate(const Zone& zone, Random& random, BatchNode* grass) {
	const double reach  = _stage.light() || _stage.game.platform.gfx_tier <= 0 ? 60 : 110;
	Node&        holder = _stage.root().make<Node>("decor_" + zone.id);
	_decor.push_back({holder, zone.origin, zone.radius + reach + 15});

	const ZoneDecor* decor = decor_of(zone.id);
	if (decor && decor->flowers > 0)
		holder.add(flower_field(_stage.models, zone.origin + up(FLOOR_TOP + 0.01), zone.radius * 0.95, decor->flowers, random,
		                        {decor->petals.begin(), decor->petals.end()}));
	if (decor)
		for (auto& row : decor->rows) put(zone, holder, row, random);
	put(zone, holder, ore_veins(zone.id), random);
	if (grass) clear_pools(*grass, holder);
	if (!decor || !decor->warm) lay_in_snow(holder);

	std::vector<Node*> tall;
	for (auto& piece : holder.children())
		if (piece->seen_bounds().size().y > TALL && piece->kind() != Node::Kind::Plain) tall.push_back(piece.get());
	Node& always = _stage.root().make<Node>("tall_" + zone.id);
	for (Node* piece : tall) always.add(piece->detach());
	show_near(holder, reach);

	if (!decor) return;
	Random            own(StableHash::fnv31(zone.id + "|more"));
	std::vector<Road> roads = plan_roads(_stage.game.data);
	for (auto& row : decor->more)
		put_decor(_stage.models, always, row, zone.origin, zone.radius, own, [&](Node& piece) { return !on_road(roads, piece.at().x, piece.at().z, 2); });
	always.each([&](Node& part) {
		if (part.name == NIGHT_LIGHT) _stage.sky.add_night_light(part);
	});
}

void Zones::put(const Zone& zone, Node& holder, const DecorRow& row, Random& random) {
	put_decor(_stage.models, holder, row, zone.origin, zone.radius, random, [&](Node& piece) {
		if (*row.yields) _gatherables.push_back({piece, row.yields, zone.id});
		return true;
	});
}

void Zones::tick(double dt) {
	_wait -= dt;
	if (_wait > 0) return;
	_wait = 0.5;

	Vec3 here = _stage.body.world_at();
	for (auto& decor : _decor)
		if (decor.holder) decor.holder->visible = std::hypot(here.x - decor.origin.x, here.z - decor.origin.z) <= decor.reach;
}
