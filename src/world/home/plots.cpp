#include "world/home/plots.h"

#include "actors/player/player_body.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "models/bricks/pieces.h"
#include "models/places/plants.h"
#include "net/net.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/vegetation.h"
#include "rules/player/player.h"
#include "rules/player/tutorial.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "world/character_session.h"
#include "world/land/site_stream.h"
#include "world/land/warp_scene.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/village/signs.h"

#include <glm/vector_relational.hpp>

namespace {

constexpr double HALF  = Realty::PLOT_HALF;
constexpr double LIFT  = Realty::PLOT_LIFT;
constexpr double SLOPE = 1.2;   // m over which the edge slopes down, so that one can walk up

// The size of somebody who stands upright, in m.
constexpr double TALL = PlayerBody::HEIGHT, WIDE = PlayerBody::RADIUS - 0.05;

}  // namespace

Plots::Plots(Stage& stage) : _stage(stage), _blocks(stage.models) {
	_stage.sites.dressed.connect(*this, [this](Node& holder, const MapSite& site) { build(holder, site); });
	_stage.warps.moved.connect(*this, [this] { stand_at_once(); });
	_stage.sites.found.connect(*this, [this] { guide("find"); });
	_stage.warps.came_home.connect(*this, [this] { guide("warp"); });
	_stage.wishes.land_changed_hands.connect(*this, [this](std::string land) { bought(land); });
	_stage.game.player.replaced.connect(*this, [this] { _stage.net.send_my_lands(); });  // an older save may lack what was bought since
}

// ---- where one stands

std::optional<MapSite> Plots::site_here() const {
	Vec3    at   = _stage.body.world_at();
	MapSite site = _stage.map.site_for(WorldMap::chunk_of(at.x, at.z));
	return Realty::at_plot(site, at) ? std::optional(site) : std::nullopt;
}

std::optional<Plots::Here> Plots::own_here() const {
	std::optional<MapSite> site = site_here();
	if (!site) return {};
	Here here{Realty::land_id(site->chunk), Realty::plot_origin(*site, _stage.terrain)};
	return Realty::owns(_stage.character(), here.id) ? std::optional(here) : std::nullopt;
}

// ---- buying on the spot

std::optional<UseOffer> Plots::offer() const {
	std::optional<MapSite> site = site_here();
	if (!site) return {};
	const std::string land = Realty::land_id(site->chunk);
	if (Realty::owns(_stage.character(), land) || _stage.net.owner_of(land)) return {};
	Vec3 at = Realty::plot_origin(*site, _stage.terrain);
	return UseOffer{fill("이 땅 사기 — %d골드", Realty::price_for(site->chunk, site->kind)), at + Vec3{0, 1.7, -HALF - 0.6}};
}

void Plots::buy() {
	std::optional<MapSite> site = site_here();
	if (!site) return;
	Realty::discover(_stage.character(), *site);
	offer_land(_stage.hud.desk, {Realty::land_id(site->chunk), site->name, site->kind, site->chunk, Realty::price_for(site->chunk, site->kind)});
}

void Plots::bought(const std::string& land) {
	_stage.sites.pin_lands();
	renew(land);
	_stage.net.send_my_lands();
	if (Realty::owns(_stage.character(), land)) guide("buy");
}

void Plots::guide(std::string_view step) {
	CharacterState&   state = _stage.character();
	const std::string next  = LandGuide::mark(state, step, _stage.game.platform.played_by());
	if (!next.empty()) _stage.toast(next);
	else if (LandGuide::hint(state, PlayedBy::Keys).empty()) _stage.toast("내 집 만들기 다 배웠어! 이제 마음껏 지어 봐!");
}

// ---- what stands there

void Plots::build(Node& holder, const MapSite& site) {
	if (!Realty::has_plot(site)) return;
	const std::string id = Realty::land_id(site.chunk);
	Plot& plot = _plots[id];
	if (plot.node && plot.node->parent() == &holder) return;  // the plot was already built when this job's turn came, because somebody needed it at once
	const Here here{id, Realty::plot_origin(site, _stage.terrain)};
	const bool mine = Realty::owns(_stage.character(), id);
	plot = {};
	_rising.erase(id);
	plot.node = holder.make<Node>("Plot", here.origin - holder.world_at());
	lay_ground(*plot.node, mine);

	if (mine) {
		const std::string& name = _stage.character().name;
		put_sign(*plot.node, fill("%s의 땅", name.empty() ? "나" : name), _stage.game.platform.hint("(B를 누르면 집짓기)", "([집짓기])"));
		const Building::Blocks& blocks = _stage.character().lands[id].blocks;
		for (const Building::Placed& block : Building::placed(blocks)) put_block(plot, block, blocks);
	} else if (auto found = friends.find(id); found != friends.end()) {
		put_sign(*plot.node, fill("%s의 땅", found->second.owner.empty() ? "친구" : found->second.owner), "(친구 집이야. 구경만 할 수 있어)");
		for (auto& [cell, value] : found->second.blocks) _rising[id].insert(cell);
	} else {
		put_sign(*plot.node, fill("빈 땅 팝니다 — %d골드", Realty::price_for(site.chunk, site.kind)), "");
	}
	if (mine) built(*plot.node, here);
}

// The ground of a plot: a slab whose top is the floor of the lowest layer, with sloping edges on which one can walk up.
void Plots::lay_ground(Node& plot, bool mine) {
	constexpr double DEEP = 1, TILES = 7;
	MaterialRef earth = _stage.models.tex_mat("dirt", TILES, mine ? Colour{0.76, 0.69, 0.56} : Colour{0.68, 0.65, 0.57});
	auto&  ground = plot.make<StaticBody>("Ground", std::vector{Collider::box({2 * HALF, DEEP, 2 * HALF}, {0, -DEEP / 2, 0})});
	Bricks on(_stage.models, ground);
	on.bevel_box({2 * HALF, 0.3, 2 * HALF}, earth, {0, -0.15, 0}, Vec3{0}, 0).showing.casts_shadow = false;

	auto rim      = std::make_shared<Material>(*earth);  // the texture on this narrow strip is scaled so that its stones are as large as those of the plot
	rim->uv_scale = {TILES, TILES * SLOPE / (2 * HALF), 1};
	auto round      = std::make_shared<Material>(*rim);  // the corners between
	round->uv_scale = {TILES * TAU * SLOPE / (2 * HALF), rim->uv_scale.y, 1};
	const double slope = std::asin(LIFT / SLOPE), out = HALF + SLOPE * std::cos(slope) / 2 - 0.04;
	for (int side = 0; side < 4; side++) {
		double yaw = side * PI / 2;
		Vec3   at{std::sin(yaw) * out, -LIFT / 2 - 0.05, std::cos(yaw) * out}, turn{slope, yaw, 0}, size{2 * HALF, 0.1, SLOPE};
		ground.add_collider(Collider::box(size, at, turn));
		on.bevel_box(size, rim, at, turn * (180 / PI), 0).showing.casts_shadow = false;
		const Vec3 corner = turn_matrix({0, yaw, 0}) * Vec3{HALF, -LIFT / 2, HALF};
		on.tube(SLOPE, 0, LIFT, round, corner).showing.casts_shadow = false;
	}

	// Grass creeps up the rim: no edge is as straight as a spade's.
	Random dice(StableHash::fnv31("plot:rim"));
	auto   out_by = [](double x, double z) { return std::max(std::abs(x), std::abs(z)) - HALF; };
	auto   grass  = grass_field(_stage.models, {}, HALF * 1.5, Vegetation::grass_count(1800, _stage.gfx.grass), dice, {0.36, 0.58, 0.26},
	                            [&](double x, double z) { return -LIFT * clamp(out_by(x, z) / SLOPE, 0, 1); },
	                            [&](double x, double z) { return out_by(x, z) < 0.1 || out_by(x, z) > 1.3 * SLOPE; });
	grass->showing.visibility_end = 52;
	plot.add(std::move(grass));

	MaterialRef post = _stage.models.mat(mine ? Colour{0.86, 0.72, 0.32} : Colour{0.62, 0.58, 0.52});
	for (double x : {-HALF, HALF})
		for (double z : {-HALF, HALF}) on.box({0.22, 1.4, 0.22}, post, {x, 0.65, z});
}

void Plots::put_sign(Node& plot, const std::string& title, const std::string& note) {
	auto& sign = plot.make<StaticBody>("PlotSign", std::vector{Collider::box({0.4, 2, 0.4}, {0, 1, 0}), Collider::box({3.2, 1.2, 0.4}, {0, 2.2, 0})},
	                                   Vec3{0, -LIFT, -HALF - 0.6});
	add_block(_stage.models, sign, {0, 1, 0}, {0.16, 2, 0.16}, {0.46, 0.34, 0.22});
	add_block(_stage.models, sign, {0, 2.2, 0}, {3.2, 1.2, 0.12}, {0.9, 0.86, 0.74});
	add_sign(sign, title, {0, 3.3, 0});
	if (!note.empty()) add_sign(sign, note, {0, 2.6, 0}, 0.0055);
}

void Plots::put_block(Plot& plot, const Building::Placed& block, const Building::Blocks& all) {
	auto body = _blocks.make(block);
	body->at(Building::cell_center(block.cell));
	if (Building::has_step(all, block)) _blocks.add_step(*body);
	if (!block.kind->light) _stage.sky.glow_at_night(*body);  // window panes
	plot.blocks[Building::key_of(block.cell)] = plot.node->add(std::move(body));
}

void Plots::show(const Here& here, Building::Cell cell) {
	Plot& plot = _plots[here.id];
	const Land* land = _stage.character().lands.find(here.id);
	if (!plot.node || !land) return;
	change(plot, cell, land->blocks);
}

void Plots::change(Plot& plot, Building::Cell cell, const Building::Blocks& blocks) {
	replace(plot, cell, blocks);
	if (cell.y > 1) return;
	for (const Building::Cell door : {Building::Cell{cell.x + 1, 1, cell.z}, {cell.x - 1, 1, cell.z}, {cell.x, 1, cell.z + 1}, {cell.x, 1, cell.z - 1}})
		if (const std::string* value = blocks.find(Building::key_of(door)); value && value->starts_with("door")) replace(plot, door, blocks);  // the step before the door depends on it
}

void Plots::replace(Plot& plot, Building::Cell cell, const Building::Blocks& blocks) {
	const std::string key = Building::key_of(cell);
	if (auto old = plot.blocks.find(key); old != plot.blocks.end()) {
		if (old->second) old->second->remove_now();
		plot.blocks.erase(old);
	}
	if (const std::string* value = blocks.find(key)) put_block(plot, {Building::parse_value(*value), cell}, blocks);
}

// Doesn't build the whole house again, or a visitor inside would lose the floor under their feet.
void Plots::alter(const std::string& land, const Building::Blocks& blocks) {
	Building::Blocks& before = friends.at(land).blocks;
	if (auto plot = _plots.find(land); plot != _plots.end() && plot->second.node && !Realty::owns(_stage.character(), land)) {
		for (auto& [cell, value] : before)
			if (!blocks.has(cell)) _rising[land].insert(cell);
		for (auto& [cell, value] : blocks)
			if (const std::string* old = before.find(cell); !old || *old != value) _rising[land].insert(cell);
	}
	before = blocks;
}

void Plots::raise() {
	constexpr int EACH_FRAME = 60;  // blocks: half a millisecond
	if (_rising.empty()) return;
	auto& [land, cells] = *_rising.begin();
	auto  house = friends.find(land);
	Plot& plot  = _plots[land];
	if (house == friends.end() || !plot.node || cells.empty()) return void(_rising.erase(land));
	Building::Blocks fresh;
	for (int i = 0; i < EACH_FRAME && !cells.empty(); i++) {
		const std::string key = cells.extract(cells.begin()).value();
		if (auto cell = Building::cell_of_key(key)) change(plot, *cell, house->second.blocks);
		if (const std::string* value = house->second.blocks.find(key)) fresh[key] = *value;
	}
	make_room({land, plot.node->world_at()}, fresh, house->second.blocks);
}

void Plots::renew(const std::string& land) {
	auto found = _plots.find(land);
	std::optional<Chunk> chunk = Realty::chunk_of(land);
	if (found == _plots.end() || !found->second.node || !chunk) return;
	Node& holder = *found->second.node->parent();
	found->second.node->remove_now();
	build(holder, _stage.map.site_for(*chunk));
}

// Builds the plot on which the player stands in this very frame: a player who arrives on an upper floor would fall
// otherwise.
void Plots::stand_at_once() {
	std::optional<Here> here = own_here();
	if (!here) return;
	_stage.sites.follow(_stage.body.world_at());
	const Chunk chunk = *Realty::chunk_of(here->id);
	if (Node* holder = _stage.sites.holder(chunk)) build(*holder, _stage.map.site_for(chunk));
}

// The highest top among the blocks that a body at this place would overlap; nothing when there is room for it.
static std::optional<double> overlapped(const Building::Blocks& blocks, const Vec3& feet) {
	constexpr double FEET = 0.08, HEAD = 0.05;  // m that may touch
	const Vec3 low = feet + Vec3{-WIDE, FEET, -WIDE}, high = feet + Vec3{WIDE, TALL - HEAD, WIDE};
	const Building::Cell from = Building::to_cell(low), to = Building::to_cell(high);
	std::optional<double> top;
	for (int x = from.x; x <= to.x; x++)
		for (int y = from.y; y <= to.y; y++)
			for (int z = from.z; z <= to.z; z++) {
				const std::string* value = blocks.find(Building::key_of({x, y, z}));
				if (!value) continue;
				Bounds part = Blocks::solid_part(Building::parse_value(*value));
				if (part.empty()) continue;
				const Vec3 middle = Building::cell_center({x, y, z});
				part.low += middle;
				part.high += middle;
				if (glm::all(glm::lessThan(part.low, high)) && glm::all(glm::lessThan(low, part.high))) top = std::max(top.value_or(part.high.y), part.high.y);
			}
	return top;
}

// A new block may appear where the player stands. If it is low enough, the player is lifted onto it; else they are moved
// before the house's door.
bool Plots::make_room(const Here& here, const Building::Blocks& fresh, const Building::Blocks& all) {
	constexpr double STEP = 1.05;  // m
	const Vec3 feet = here.local(_stage.body.world_at()) - Vec3{0, TALL / 2, 0};
	const std::optional<double> top = overlapped(fresh, feet);
	if (!top) return false;
	if (const Vec3 above{feet.x, *top, feet.z}; *top - feet.y <= STEP && !overlapped(all, above)) {
		_stage.body.warp_to(here.origin + above + Vec3{0, TALL / 2 + 0.02, 0});
		return true;
	}
	const Building::Arrival to = Building::arrival_cell(all);
	_stage.body.warp_to(here.origin + Vec3{to.cell.x + 0.5, TALL / 2 + to.lift + 0.05, to.cell.z + 0.5}, to.yaw);
	_stage.toast("집에 깔릴 뻔했어! 문 앞으로 비켜 섰다.");
	return true;
}
