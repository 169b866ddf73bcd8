#include "world/land/site_stream.h"

#include "actors/player/player_body.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "models/models.h"
#include "models/places/house.h"
#include "models/places/plants.h"
#include "models/places/props.h"
#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/land/terrain.h"
#include "rules/land/vegetation.h"
#include "rules/land/world_map.h"
#include "rules/life/fishing.h"
#include "rules/player/player.h"
#include "rules/settings/graphics_presets.h"
#include "world/land/ground_patch.h"
#include "world/land/site_decor.h"
#include "world/land/warp_scene.h"
#include "world/land/wild_growth.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/village/signs.h"

#include <algorithm>

namespace {

constexpr double FLOOR_TOP  = 0.04;  // m above the site's height
constexpr int    HEALS      = 3;     // hit points each time

Vec3 up(double y) { return {0, y, 0}; }

// Each job has random numbers of its own, so that its result doesn't depend on the order in which jobs run.
Random dice(Chunk chunk, std::string_view what) { return Random(StableHash::fnv31(fill("%d:%d:%s", chunk.x, chunk.z, what))); }

std::vector<Scatter::Spot> spots(Chunk chunk, std::string_view what, int count, double radius) {
	return Scatter::placements(fill("%d:%d|%s", chunk.x, chunk.z, what), count, radius);
}

void add_floor(Stage& stage, Node& holder, const MapSite& site, double top, const std::string& texture, const Colour& tint) {
	auto ground       = stage.models.tex_mat(texture, site.radius * 0.5, tint);
	ground->snowed_on = true;
	auto floor        = ground_patch(fill("floor_%d_%d", site.chunk.x, site.chunk.z), site.radius, top, ground);
	floor->at(site.center);
	holder.add(std::move(floor));
}

// A dock with a ramp, on which one walks up.
void add_dock(Models& models, Node& holder, const MapSite& site) {
	constexpr Colour WOOD{0.55, 0.4, 0.26};
	constexpr Vec3   SIZE = Fishing::DOCK;
	constexpr double LIFT = 0.3, THICK = 0.1, LONG = 1.4;  // m: of its middle over the site; of the ramp
	constexpr double RISE = LIFT + SIZE.y / 2;
	auto&  dock  = add_solid_block(models, holder, Fishing::dock_middle(site) + up(LIFT), SIZE, WOOD);
	double slope = std::asin(RISE / LONG);
	Vec3   at{0, (SIZE.y - RISE - THICK) / 2, (SIZE.z + LONG * std::cos(slope)) / 2};
	dock.add_collider(Collider::box({SIZE.x, THICK, LONG}, at, {slope, 0, 0}));
	add_block(models, dock, at, {SIZE.x, THICK, LONG}, WOOD).turn_x(slope);
	for (double side : {-0.5, 0.5})
		for (double along : {-0.46, -0.1}) add_block(models, dock, {side * SIZE.x, -0.5, along * SIZE.z}, {0.16, 2.2, 0.16}, WOOD.darkened(0.2));
}

}  // namespace

SiteStream::SiteStream(Stage& stage) : _stage(stage) {
	_stage.game.player.replaced.connect(*this, [this] {
		pin_lands();
		clear();
	});
}

void SiteStream::follow(const Vec3& player) {
	Chunk here = WorldMap::chunk_of(player.x, player.z);
	for (Chunk chunk : WorldMap::chunks_around(here, WorldMap::VIEW_RINGS)) {
		if (_sites.count(chunk)) continue;
		build(chunk);
		if (!is_seen_coming(_stage, chunk)) _jobs.prefer(chunk);  // the player has just arrived there and waits behind a veil until this square is built
	}
}

bool SiteStream::stands_round(const Vec3& player) const {
	const std::vector<Chunk> near = WorldMap::chunks_around(WorldMap::chunk_of(player.x, player.z), 1);
	return std::none_of(near.begin(), near.end(), [&](Chunk chunk) { return !is_seen_coming(_stage, chunk) && _jobs.holds(chunk); });
}

void SiteStream::finish_round(const Vec3& player) {
	for (Chunk chunk : WorldMap::chunks_around(WorldMap::chunk_of(player.x, player.z), 1))
		if (!is_seen_coming(_stage, chunk)) _jobs.finish(chunk);
}

void SiteStream::tick() {
	const Chunk here  = WorldMap::chunk_of(_stage.body.world_at().x, _stage.body.world_at().z);
	auto        going = [&] { return std::find_if(_sites.begin(), _sites.end(), [&](auto& site) { return distance(site.first, here) > WorldMap::KEEP_RINGS; }); };
	for (auto left = going(); left != _sites.end(); left = going()) {
		remove(left->first);
		if (!_stage.warps.veiled()) return;  // one a frame, because so many things take a while to go, too
	}

	if (!_stage.ground.stands_round(_stage.body.world_at())) return;  // first the ground must be there
	auto clock_ms = [&] { return double(_stage.frame.clock.ticks_usec()) / 1000; };
	_jobs.run(_stage.building_ms(), clock_ms);
}

void SiteStream::visit(const Vec3& player) {
	MapSite site = _stage.map.site_for(WorldMap::chunk_of(player.x, player.z));
	if (!Realty::near_plot(site, player)) return;
	Player& who = _stage.game.player;
	if (site.kind == "healing" && who.hp > 0 && who.hp < who.hp_max) who.heal(HEALS);
	if (!Realty::discover(who.state, site)) return;
	_stage.toast(fill("'%s'를 찾았다!", site.name));
	found();
}

void SiteStream::remove(Chunk chunk) {
	auto site = _sites.find(chunk);
	if (site == _sites.end()) return;
	_jobs.drop(chunk);
	site->second->remove_later();
	_sites.erase(site);
}

void SiteStream::rebuild(Chunk chunk) {
	if (!_sites.count(chunk)) return;
	remove(chunk);
	build(chunk);
}

void SiteStream::clear() {
	while (!_sites.empty()) remove(_sites.begin()->first);
}

Node* SiteStream::holder(Chunk chunk) const {
	auto site = _sites.find(chunk);
	return site == _sites.end() ? nullptr : site->second;
}

void SiteStream::pin_lands() {
	_stage.map.clear_pins();
	for (auto& [id, land] : _stage.character().lands)
		if (auto chunk = Realty::chunk_of(id)) _stage.map.pin_site(*chunk, land.kind.empty() ? "healing" : land.kind);
}

void SiteStream::build(Chunk chunk) {
	MapSite site   = _stage.map.site_for(chunk);
	Node&   holder = _stage.root().make<Node>(fill("chunk_%d_%d", chunk.x, chunk.z));
	_sites[chunk]  = &holder;
	if (site.kind == "home" || site.kind == "unlivable") return grow_wild(_stage, _jobs, chunk, holder);

	_stage.ground.level_site(chunk);
	site.center.y = _stage.terrain.site_height(site.center);
	if (site.kind == "high_field") build_high_field(holder, site);
	else if (site.kind == "healing") build_healing(holder, site);
	else build_wild(holder, site);
	_jobs.add(chunk, [this, &holder, site] { dressed(holder, site); });
	grow_wild(_stage, _jobs, chunk, holder);
}

// These jobs use the site's node. They are dropped before that node is removed.
void SiteStream::later(const MapSite& site, std::function<void()> job) {
	_jobs.add(site.chunk, [this, chunk = site.chunk, job = std::move(job)] {
		auto&        things = _sites.at(chunk)->children();
		const size_t before = things.size();
		job();
		if (is_seen_coming(_stage, chunk))
			for (size_t i = before; i < things.size(); i++) let_rise(_stage, *things[i]);
	});
}

void SiteStream::build_high_field(Node& holder, const MapSite& site) {
	const FieldDecor& look  = field_decor(site.name);
	Vec3              o     = site.center;
	double            r     = site.radius, far = _stage.gfx.far_plane;
	Colour            earth = look.earth.mixed({0.55, 0.2, 0.18}, 0.2 * clamp(site.level / 100.0, 0, 1));  // redder the higher

	add_floor(_stage, holder, site, FLOOR_TOP, look.texture, earth.lightened(0.1));
	add_title(holder, site.name, o + up(7));

	if (look.grass > 0)
		later(site, [=, this, &holder, &look] {
			Random random = dice(site.chunk, "grass");
			holder.add(grass_field(_stage.models, o + up(FLOOR_TOP), r, Vegetation::grass_count(look.grass, _stage.gfx.grass), random, earth));
		});
	later(site, [=, this, &holder] {
		auto rocks = Scatter::moved(spots(site.chunk, "rock", 10, r), o + up(FLOOR_TOP + 0.01));
		holder.add(rock_batch(_stage.models, rocks, earth.darkened(0.25), far));
	});
	later(site, [=, this, &holder, &look] {
		auto trees = Scatter::moved(spots(site.chunk, "tree", 6, r), o);
		holder.add(tree_batch(_stage.models, trees, earth.darkened(0.1), look.dead, far));
		holder.add(trunk_colliders(trees));
	});
	add_decor(holder, site, look.rows, r);
}

void SiteStream::add_decor(Node& holder, const MapSite& site, std::span<const DecorRow> rows, double radius) {
	for (auto& row : rows)
		later(site, [=, this, &holder, &row] {
			Random random = dice(site.chunk, fill("decor%d", int(&row - rows.data())));
			Node&  pieces = holder.make<Node>("Decor");
			put_decor(_stage.models, pieces, row, site.center, radius, random, [&](Node& piece) {
				const Vec3   at    = piece.at();
				const double water = _stage.terrain.water(at.x, at.z), ground = _stage.terrain.height(at.x, at.z);
				piece.at(at + up((row.floats ? water : ground) - site.center.y));
				return !row.floats || water > ground + 0.3;
			});
			lay_in_snow(pieces);
			show_near(pieces, 150);
		});
}

void SiteStream::build_healing(Node& holder, const MapSite& site) {
	constexpr Colour GREEN{0.46, 0.7, 0.42};
	Vec3   o      = site.center;
	double r      = site.radius, lake = r * Fishing::LAKE;
	double far    = _stage.gfx.far_plane;
	auto   height = [this](double x, double z) { return _stage.terrain.height(x, z); };

	add_title(holder, fill("%s ♥ 쉬는 곳", site.name), o + up(7));
	auto& water = holder.make<MeshNode>("Lake", Form::square(2 * lake + 4, 2 * lake + 4), _stage.models.water_mat({0.07, 0.3, 0.36}, {0.34, 0.6, 0.7}, 0.8, !_stage.gfx.water_depth),
	                                    o - up(Terrain::POND_DOWN));  // the square's corners are hidden under the land
	water.showing.casts_shadow = false;
	add_dock(_stage.models, holder, site);
	add_sign(holder, "낚시터", o + Vec3{0, 1.6, lake + 4});

	Vec3 plot    = Realty::plot_center(site);
	Vec2 offset  = {plot.x - o.x, plot.z - o.z};
	auto bare    = [=, this](double x, double z) {  // true where nothing may grow: on the plot, in the lake and on its dock
		return Scatter::inside_rect(x - o.x, z - o.z, offset, Realty::PLOT_HALF) || _stage.terrain.height(x, z) < o.y - 0.2 ||
		       Scatter::inside_rect(x - o.x, z - o.z, {0, lake + 1}, 3, 0);
	};
	auto home    = [=](int i) {
		double angle = PI * (0.7 + 0.6 * i);
		return o + Vec3{std::cos(angle), 0, std::sin(angle)} * (0.72 * r);
	};

	later(site, [=, this, &holder] {
		Random random = dice(site.chunk, "grass");
		int    blades = Vegetation::grass_count(2600, _stage.gfx.grass);
		holder.add(grass_field(_stage.models, o, r, blades, random, GREEN, height, bare));
	});
	later(site, [=, this, &holder] {
		Random random = dice(site.chunk, "flower");
		holder.add(flower_field(_stage.models, o, r, 120, random, {{1, 0.85, 0.3}, {1, 0.5, 0.6}, {0.7, 0.6, 1}}, bare, height));
	});
	later(site, [=, this, &holder] {
		auto trees = Scatter::moved(Scatter::outside_rect(spots(site.chunk, "tree", 9, r), offset, Realty::PLOT_HALF), o);
		std::erase_if(trees, [&](auto& tree) {
			return bare(tree.pos.x, tree.pos.z) || flat_distance(tree.pos, home(0)) < 7 || flat_distance(tree.pos, home(1)) < 7;
		});
		holder.add(tree_batch(_stage.models, trees, GREEN.lightened(0.1), false, far, height));
		holder.add(trunk_colliders(trees, height));
	});
	for (int i = 0; i < 2; i++)
		later(site, [=, this, &holder] {
			Random random = dice(site.chunk, fill("house%d", i));
			auto   built  = house(_stage.models, random, fill("heal:%d:%d:%d", site.chunk.x, site.chunk.z, i));
			built->at(home(i));
			built->turn_y(std::atan2(home(i).x - o.x, home(i).z - o.z));  // its door faces the lake
			_stage.sky.glow_at_night(*built, 0.5 * i);
			holder.add(std::move(built));
		});
	add_decor(holder, site, lake_decor(), lake);
}

void SiteStream::build_wild(Node& holder, const MapSite& site) {
	constexpr Colour GREEN{0.5, 0.66, 0.38};
	Vec3   o      = site.center;
	double far    = _stage.gfx.far_plane;
	auto   height = [this](double x, double z) { return _stage.terrain.height(x, z); };
	auto   on_plot = [=](double x, double z) { return Scatter::inside_rect(x - o.x, z - o.z, {0, 0}, Realty::PLOT_HALF); };

	later(site, [=, this, &holder] {
		Random random = dice(site.chunk, "grass");
		holder.add(grass_field(_stage.models, o, 60, Vegetation::grass_count(900, _stage.gfx.grass), random, GREEN, height, on_plot));
	});
	later(site, [=, this, &holder] {
		auto trees = Scatter::moved(Scatter::outside_rect(spots(site.chunk, "tree", 7, 54), {0, 0}, Realty::PLOT_HALF), o);
		holder.add(tree_batch(_stage.models, trees, GREEN, false, far, height));
		holder.add(trunk_colliders(trees, height));
	});
}
