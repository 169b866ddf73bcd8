/*
 * Shows short-lived effects with nodes that are all made once in build() and then used again. A
 * call takes a slot from its pool, sets age 0, places the node and shows its first state; tick()
 * then ages it until it rests and is hidden. Bursts instead run on their emitters once started.
 * skill() puts a whole blow together from the smaller calls. Most calls do nothing while off()
 * holds, but burns and remains need no more than the built pools.
 */
#include "actors/effects/effects.h"

#include "actors/effects/effect_looks.h"
#include "actors/effects/ground.h"
#include "actors/effects/ground_marks.h"
#include "actors/effects/leavings.h"
#include "actors/effects/pool.h"
#include "actors/effects/weapon_trail.h"
#include "engine/scene/scene.h"
#include "rules/feel/fanfare.h"
#include "rules/feel/fx_rules.h"
#include "rules/feel/skill_impact.h"
#include "rules/settings/platform.h"

namespace {

// The LIGHT counts hold when `models.light` is set. Lamps and the pools of light painted on the
// ground get the same number, since each flash uses one of both. EMITTERS must not be 0, because
// free_spark() takes a remainder by it.
constexpr int    EMITTERS = 10, RINGS = 3, NOVAS = 2, LIGHTS = 3, LIGHTS_LIGHT = 1, SCORCHES = 12, SCORCHES_LIGHT = 5;
// Stars are drawn larger than the size of their particle, because their arms are thin; and never smaller than so many metres,
// so that the player sees them from where the camera is.
constexpr double STAR = 1.5, LEAST_STAR = 0.3;
constexpr double PUFF = 1.4;                    // × the size of flames and clouds: their rims can't be seen
constexpr double THROWN = 2.5;                  // m: an effect nearer than this to the one who strikes comes from their weapon, one farther away was thrown
constexpr double POOL = 0.45;                   // how far the light of a blow colours the ground, × its reach

enum Layer { RingLayer = 1, NovaLayer, PillarLayer };  // WeaponTrail and sparks follow

// Kinds of bursts that don't glow, and kinds that rise from the ground below.
constexpr std::string_view DUST[] = {"slam_dust", "debris", "step_dust", "death_poof", "blunt"}, FROM_THE_GROUND[] = {"slam_dust", "debris", "step_dust"};

// The others are stars.
constexpr struct {
	// Compared with the whole name of the burst. "death_poof" is listed for its `around`: burst()
	// takes the material and size of dust before it looks at the row, but the spread of 0.4 m
	// comes from here. Dust kinds without a row get 0.2 m, as stars do.
	std::string_view     kind;
	EffectLooks::Outline outline;
	double               size, around;  // × the size of an ordinary particle; m from the middle of the body
} OUTLINES[] = {
	{"fire", EffectLooks::Flame, 2, 0.6},     {"ice", EffectLooks::Shard, 2, 0.3},       {"lightning", EffectLooks::Bolt, 2.6, 0.5},
	{"dark", EffectLooks::Void, 1.4, 0.6},    {"wind", EffectLooks::Shard, 1.6, 0.5},    {"poison", EffectLooks::Bubble, 1.4, 0.5},
	{"heal", EffectLooks::Plus, 1.4, 0.5},    {"emotion", EffectLooks::Heart, 1.3, 0.5}, {"death_poof", {}, PUFF, 0.4},  // dust has no outline
};

template <size_t N>
bool among(const std::string_view (&kinds)[N], std::string_view kind) { return std::find(std::begin(kinds), std::end(kinds), kind) != std::end(kinds); }

// `age` is RESTING while the slot is free, otherwise the seconds since the ring began. The node
// belongs to the holder, not to this slot.
struct Ring {
	MeshNode* node;
	double    age = RESTING, from = 0;
	Colour    colour{};
};
struct Nova {
	MeshNode* node;
	double    age = RESTING, to = 0;
	Colour    colour{};
};
// `energy` keeps the full strength; the fading value goes to the node alone, so that it is worked
// out afresh from the age in each frame.
struct Flash {
	LightNode* node;
	double     age = RESTING, energy = 0;
};

using EffectLooks::Turned;

// A ring of 1 m: a bright wave with a dark one before it, so that it can be seen on snow as well as at night.
const std::vector<Turned> HOOP = {{0.66, 0, {1, 0.9, 0.8, 0}}, {0.86, 0.05, {1, 0.92, 0.85, 0.7}}, {0.94, 0.07, {}}, {0.97, 0.05, {0.3, 0.25, 0.22}}, {1.03, 0.02, {0.25, 0.2, 0.18, 0.8}}, {1.1, 0, {0.2, 0.15, 0.13, 0}}};

// Its foot is brightest; upward it dissolves.
const std::vector<Turned> PILLAR = {{1.3, 0, {}}, {1.2, Fanfare::PILLAR_H * 0.3, {1, 1, 1, 0.8}}, {0.95, Fanfare::PILLAR_H, {1, 1, 1, 0}}};

// A quarter circle from the foot to the top, which becomes a dome when turned: i = 0 gives radius
// 1 at height 0, i = 5 gives 0.707 for both, and i = 10 ends at the axis at height 1. The local
// RINGS hides the pool size of the same name.
std::vector<Turned> half_ball() {
	constexpr int       RINGS = 10;
	std::vector<Turned> line;
	for (int i = 0; i <= RINGS; i++) line.push_back({std::cos(PI / 2 * i / RINGS), std::sin(PI / 2 * i / RINGS), {}});
	return line;
}

// Each call makes its own veil, while the mesh may be shared. So two rings can have different
// colours and ages with the same shape.
MeshNode& hidden(Node& holder, const char* name, std::shared_ptr<const MeshData> mesh, const EffectLooks::Veil& veil) {
	auto& made = holder.make<MeshNode>(name, Form::made(std::move(mesh)), EffectLooks::veil(veil));
	made.showing.casts_shadow = false;
	made.visible              = false;
	return made;
}

}  // namespace

// Whatever is made here hangs below `holder`. The plain pointers and references to nodes are good
// for as long as that node stands.
struct Effects::Pools {
	Pools(Node& holder, const Terrain& terrain, Models& models)
		: holder(holder), marks(holder, terrain, models, models.light ? SCORCHES_LIGHT : SCORCHES, models.light ? LIGHTS_LIGHT : LIGHTS), trail(holder), leavings(holder, models),
		  pillar(hidden(holder, "LevelPillar", EffectLooks::turned(PILLAR, 24), {.layer = PillarLayer, .rim = 0, .heat = 0.5})) {
		dust = EffectLooks::dust();
		// Filled in the order of the enum, so that an Outline can be used directly as an index.
		for (int outline = EffectLooks::Orb; outline < EffectLooks::OUTLINES; outline++) sparkles.push_back(EffectLooks::spark(EffectLooks::Outline(outline)));
		for (int i = 0; i < EMITTERS; i++) {
			auto& made     = holder.make<EmitterNode>("Sparks");
			made.box       = Vec3{0.2};
			made.direction = {0, 1, 0};
			made.quad      = {1, 1};
			made.brake_min = 1.5, made.brake_max = 3;
			// Each burst sets its own material. Until then, these two tell the renderer which shader programs it will need.
			made.material  = i % 2 ? dust : sparkles[EffectLooks::Star];
			sparks.push_back(&made);
		}
		auto hoop = EffectLooks::turned(HOOP, 40), dome = EffectLooks::turned(half_ball(), 40);
		// At 1.6 the bright wave covers fully at first: its 0.7 × 1.6 = 1.12 is capped at 1 by the
		// shader. The wave then stays solid for a while as the ring begins to fade.
		for (int i = 0; i < RINGS; i++) rings.push_back({&hidden(holder, "Ring", hoop, {.layer = RingLayer, .middle = 1.6, .rim = 1.6, .heat = 0.35})});
		// Clear in the middle, so that one looks through the dome and sees its rim with the dark
		// line.
		for (int i = 0; i < NOVAS; i++) novas.push_back({&hidden(holder, "Nova", dome, {.layer = NovaLayer, .middle = 0, .heat = 0.8, .edge = 1})});
		for (int i = 0; i < (models.light ? LIGHTS_LIGHT : LIGHTS); i++) {
			flashes.push_back({&holder.make<LightNode>("ImpactLight", LightNode::Point, Colour{}, 0.0)});
			flashes.back().node->visible = false;
		}
	}

	Node&                     holder;
	std::vector<EmitterNode*> sparks;
	size_t                    next_spark = 0;
	std::vector<Ring>         rings;
	std::vector<Nova>         novas;
	std::vector<Flash>        flashes;
	GroundMarks               marks;
	WeaponTrail               trail;
	Leavings                  leavings;
	MeshNode&                 pillar;
	// Whether the pillar is running is told by its `visible`, not by this age.
	double                    pillar_age = RESTING;

	MaterialRef               dust;
	std::vector<MaterialRef>  sparkles;  // by outline

	// Looks for an idle emitter, beginning at `next_spark`. If 8 and 9 are busy and 0 is idle, a
	// search from 8 returns 0 and leaves 1 for the next call. If all are busy, the loop changes
	// nothing and the emitter whose turn it is gets taken over in the middle of its burst.
	EmitterNode& free_spark() {
		for (size_t i = 0; i < sparks.size(); i++)
			if (size_t at = (next_spark + i) % sparks.size(); !sparks[at]->bursting()) {
				next_spark = at;
				break;
			}
		return *sparks[std::exchange(next_spark, (next_spark + 1) % sparks.size())];
	}

	// Grows sideways only; the height of the wave stays as modelled. Dividing by the alpha at age
	// 0 makes each ring start at a cover of 1, whatever curve the rules use.
	void show(Ring& ring) {
		double wide = FxRules::ring_radius(ring.from, ring.age);
		ring.node->scale({wide, 1, wide});
		EffectLooks::tint(*ring.node->material, ring.colour.with_alpha(FxRules::ring_alpha(ring.age) / FxRules::ring_alpha(0)));
	}
	// The dome is flattened: 5 m wide from the middle, it is 3 m high. The alpha may pass 1 here,
	// as the veil's shader caps the product.
	void show(Nova& nova) {
		double wide = FxRules::nova_radius(nova.to, nova.age);
		nova.node->scale({wide, 0.6 * wide, wide});
		EffectLooks::tint(*nova.node->material, nova.colour.with_alpha(FxRules::nova_alpha(nova.age) * 2.1));
	}
	void show(Flash& flash) { flash.node->energy = flash.energy * FxRules::light_fade(flash.age); }
	void show_pillar() {
		// A height of 0 would flatten the mesh and leave it without usable normals.
		double tall = std::max(Fanfare::pillar_scale(pillar_age), 0.01);
		pillar.scale({1, tall, 1});
		EffectLooks::tint(*pillar.material, Fanfare::COLOR.with_alpha(Fanfare::pillar_alpha(pillar_age) * 0.5));
	}

	// Ages every running slot of a pool; the type of the slot picks the matching show(). The age
	// is checked before showing, so after a long frame a slot goes straight to rest, and show()
	// gets no age at or beyond `seconds`. RESTING must be set exactly, since it is compared with
	// ==.
	template <class Thing>
	void pass(std::vector<Thing>& pool, double seconds, double dt) {
		for (Thing& thing : pool) {
			if (thing.age == RESTING) continue;
			thing.age += dt;
			if (thing.age < seconds) show(thing);
			else thing.age = RESTING, thing.node->visible = false;
		}
	}
};

Effects::Effects(Scene& scene, const Terrain& terrain, Models& models, const Platform& platform)
	: _scene(scene), _terrain(terrain), _models(models), _platform(platform), _burst_scale(platform.gfx_preset().burst_fx) {}
// The body runs before the members are destroyed, so `_pools` can still name its holder. Without
// this the nodes would stay in the scene, which must therefore outlive this object.
Effects::~Effects() {
	if (_pools) _pools->holder.remove_now();
}

// To be called once: the destructor removes the holder of the current pools only.
void Effects::build() { _pools = std::make_unique<Pools>(_scene.root().make<Node>("Effects"), _terrain, _models); }
// Counts for bursts that start from now on; those already flying keep their amount.
void Effects::set_burst_scale(double scale) { _burst_scale = clamp(scale, 0, 1); }
// When this is false, `_pools` exists. The other methods rely on that and use it without another
// check.
bool Effects::off() const { return !_pools || _platform.juice_level <= 0; }

// Asks for the pools but not for off(), so effects already running still end properly when the
// player switches effects off.
void Effects::tick(double dt) {
	if (!_pools) return;
	_pools->leavings.tick(dt);
	_pools->pass(_pools->rings, FxRules::RING_SEC, dt);
	_pools->pass(_pools->novas, FxRules::NOVA_SEC, dt);
	_pools->pass(_pools->flashes, FxRules::LIGHT_SEC, dt);
	_pools->trail.tick(dt);
	_pools->marks.tick(dt);
	// There is just one pillar, so it has no pool. This return must stay behind the other ticks,
	// or they would stop whenever no pillar is shown.
	if (!_pools->pillar.visible) return;
	_pools->pillar_age += dt;
	_pools->pillar.visible = Fanfare::pillar_alpha(_pools->pillar_age) > 0;
	_pools->show_pillar();
}

// Moves an effect toward the camera: else the sparks of a blow would stay hidden inside the body that was hit.
Vec3 Effects::before_body(const Vec3& at) const {
	constexpr double OUT = 0.5;  // m
	if (!_scene.camera) return at;
	Vec3   way = _scene.camera->world_at() - at;
	double far = glm::length(way);
	// With the camera 10 m away, the point moves 0.5 m toward it. Within 1 m it stays where it is,
	// which keeps the effect from ending up at the camera and also rules out a division by zero.
	return far > 2 * OUT ? at + way * (OUT / far) : at;
}

// `level` and the player's settings go into the rules, which may answer that this burst isn't
// shown at all. Everything is then set anew on the emitter, because its last burst may have been
// of another kind.
void Effects::burst(std::string_view kind, const Vec3& at, double level, std::optional<Colour> tint) {
	auto burst = FxRules::config(kind, _platform.juice_level, _burst_scale, level);
	if (off() || !burst) return;
	EmitterNode& spark = _pools->free_spark();
	const bool  dust = among(DUST, kind);
	const auto* own  = std::find_if(std::begin(OUTLINES), std::end(OUTLINES), [&](auto& row) { return row.kind == kind; });
	const bool  star = own == std::end(OUTLINES);
	spark.material  = dust ? _pools->dust : _pools->sparkles[star ? EffectLooks::Star : own->outline];
	// For a star of size 0.1, 0.3 / 0.1 = 3 wins over 1.5 and makes it 0.3 m large; at size 0.4
	// the factor stays 1.5 and gives 0.6 m. The two meet at size 0.2.
	spark.quad      = Vec2{dust ? PUFF : star ? std::max(STAR, LEAST_STAR / burst->size) : own->size};
	spark.box       = Vec3{star ? 0.2 : own->around};
	// Three cases: dust that rises from the ground starts there, other dust stays inside the body,
	// and whatever glows moves in front of it.
	spark.at(among(FROM_THE_GROUND, kind) ? surface_below(_scene, _terrain, at).at : dust ? at : before_body(at));
	spark.amount    = burst->amount;
	spark.lifetime  = burst->life;
	spark.spread    = burst->spread;
	spark.speed_min = burst->speed * 0.55, spark.speed_max = burst->speed;
	spark.scale_min = burst->size * 0.6, spark.scale_max = burst->size;
	spark.gravity   = {0, burst->grav, 0};
	// A tint replaces the hue but not the alpha, which remains that of the kind.
	std::tie(spark.young, spark.old) = FxRules::ramp_colors(kind, tint ? tint->with_alpha(burst->color.a) : burst->color);
	spark.burst();
}

void Effects::stroke(std::string_view shape, const Vec3& at, const Colour& colour, int tier) {
	// Tier 0 gives 0.9 and tier 2 gives 1.3; the second cut is then 1.04.
	const double size = 0.9 + 0.2 * tier;
	if (off()) return;
	if (shape == "spike") _pools->trail.thrust(before_body(at), size, colour);
	if (shape != "slash") return;
	_pools->trail.cut(before_body(at), size, colour);
	if (tier >= 2) _pools->trail.cut(before_body(at), 0.8 * size, colour);  // a second cut across the first
}

// The smaller calls check off() themselves. Only the thrown trail reaches into the pools directly,
// so it needs its own check, and that must come before the distance.
void Effects::skill(const Vec3& from, const Vec3& at, const std::string& element, int tier, const Colour& colour) {
	burst(FxRules::burst_of(element), at, SkillImpact::burst_level(tier), colour);
	stroke(SkillImpact::shape_of(element), at, colour, tier);
	if (!off() && glm::distance(from, at) > THROWN) _pools->trail.hurl(from + Vec3{0, 0.4, 0}, at, colour);
	flash_light(at, colour, tier);
	if (SkillImpact::wants_ring(tier)) ring(at, 1.6 + 0.4 * tier, colour);
}

void Effects::ring(const Vec3& at, double from_radius, const Colour& colour) {
	if (off()) return;
	Ground ground = surface_below(_scene, _terrain, at);
	Ring&  ring   = *next_of(_pools->rings);
	// The slot is overwritten whole, so its node has to be handed over again. Radii below 0.5 m
	// are raised to that.
	ring          = {ring.node, 0, std::max(from_radius, 0.5), colour.lightened(0.25)};
	// Lifted along the slope's normal rather than straight up, so that the tilted ring clears the
	// ground evenly.
	ring.node->at(ground.at + ground.up * 0.06);
	ring.node->turn(ground.turn());
	ring.node->visible = true;
	// Sets size and tint at once; otherwise the node would appear as its last use left it until
	// the next tick.
	_pools->show(ring);
}

void Effects::nova(const Vec3& at, double to_radius, const Colour& colour) {
	if (off()) return;
	Nova& nova = *next_of(_pools->novas);
	nova       = {nova.node, 0, to_radius, colour};
	nova.node->at(surface_below(_scene, _terrain, at).at + Vec3{0, 0.2, 0});
	nova.node->visible = true;
	_pools->show(nova);
}

void Effects::flash_light(const Vec3& at, const Colour& colour, int tier, bool ult) {
	auto light = FxRules::impact_light(tier, _platform.light_gfx, ult);
	// If the rules give no light for this tier, the ground isn't coloured either.
	if (off() || !light) return;
	Flash& flash = *next_of(_pools->flashes);
	flash        = {flash.node, 0, light->energy};
	flash.node->at(at);
	flash.node->colour  = colour.with_alpha(1);
	flash.node->range   = light->range;
	flash.node->visible = true;
	_pools->show(flash);
	// A range of 6 m gives a painted square with sides of 2.7 m.
	_pools->marks.light(at, POOL * light->range, colour);
}

// Shown even when the player has switched effects off, because it tells where something struck.
void Effects::scorch(const Vec3& at, double size, const Colour& colour, double seed, bool crack) {
	// `seed` arrives as the angle in radians by which the mark is turned, so the same seed always
	// lies the same way.
	if (_pools) _pools->marks.add(at, size, colour, seed, crack);
}

void Effects::level_pillar(const Vec3& at) {
	if (off()) return;
	ring(at, 1.2);
	Vec3 foot = surface_below(_scene, _terrain, at).at;
	flash_light(foot + Vec3{0, 1.2, 0}, Fanfare::COLOR, 3);
	// With light graphics the ring and the flash have to do; the pillar is left out.
	if (_platform.light_gfx) return;
	_pools->pillar.at(foot);
	// A second level gained while the pillar still stands moves it and starts it again.
	_pools->pillar_age     = 0;
	_pools->pillar.visible = true;
	_pools->show_pillar();
}

void Effects::trail_push(const Vec3& tip, const Vec3& root, const Colour& colour) {
	if (!off()) _pools->trail.push(tip, root, colour, SkillImpact::trail_points(_platform.light_gfx));
}

void Effects::remains(const Vec3& at, const Colour& tint, std::string_view kind, std::string_view monster_id) {
	// Scattered from the surface below the body, which over a lake is the water.
	if (_pools) _pools->leavings.scatter(surface_below(_scene, _terrain, at).at, tint, kind, monster_id);
}

void Effects::motes(const Vec3& at, Node& who, int64_t gold, int64_t exp) {
	if (!off()) _pools->leavings.reward(at, who, Motes::count(gold, exp, _platform.juice_level, _platform.light_gfx));
}
