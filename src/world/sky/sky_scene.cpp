#include "world/sky/sky_scene.h"

#include <algorithm>

#include "actors/player/player_body.h"
#include "core/random.h"
#include "engine/frame/frame.h"
#include "engine/scene/scene.h"
#include "models/models.h"
#include "models/places/skyline.h"
#include "rules/game.h"
#include "rules/land/terrain_chunk.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/weather_fx.h"
#include "sound/sfx.h"
#include "world/sky/cloud_surface.h"
#include "world/stage.h"

namespace {

constexpr double LIGHT_INSIDE = 0.5;  // of the sky's, in a dungeon
constexpr double CHANGE      = 0.0004;  // of a day: smaller changes of the light aren't painted, since nobody would see them
constexpr double WEATHER_TOP = 26, RAIN_TOP = 13;  // m above the player at which snow and rain begin. Fast drops begin lower, so that more of them are in the air
constexpr double JUST_BEGUN  = 0.01;    // of a season

// With all of the fog that the seasons' tables say, one couldn't see the village from its own gate. With this share of it
// one sees the woods behind it.
constexpr double CLEARER = 0.45;

constexpr double AT_NIGHT = 1.12, AT_NOON = 0.85;  // × the exposure: at noon less, or light paving would be plain white; at night more, for the evening's colours
constexpr double LYING       = 0.8;                    // how much snow lies at most: the joints between paving stones can still be seen
constexpr double DAZZLE      = 0.24;                   // of the exposure: snow in the sun is bright enough
constexpr double CALMER      = 0.88;                   // of the colours' strength by day: grass is green, not neon
constexpr double GLOW_BY_DAY = 0.06;                   // share of its glow that a lamp or a lit window keeps by day
constexpr double LATEST      = 0.03, EARLIEST = -0.06;  // of a day: from the first lit window, before sunset, to the last

// The sun is equally low in the morning and in the evening, but they look different: a pale, misty morning, and a red
// evening.
struct LowSun {
	Colour top, horizon, haze, ambient, shine;
	double sun;   // × its own light
	double fill;  // × the light from all around: so much more of it, because the sun's hardly reaches the ground
};
constexpr LowSun MORNING{{0.42, 0.62, 0.84}, {1.0, 0.86, 0.68}, {0.86, 0.85, 0.84}, {0.8, 0.84, 0.94}, {1.0, 0.86, 0.66}, 1.5, 1.7};
constexpr LowSun EVENING{{0.2, 0.2, 0.44}, {1.0, 0.42, 0.16}, {0.8, 0.5, 0.4}, {0.84, 0.7, 0.72}, {1.0, 0.66, 0.4}, 1.7, 2.6};
constexpr double MOONLIGHT = 1.9, STARLIGHT = 1.3;  // × the light of sun and air at night, so that players see where they walk

// Shares of the distance at which the camera's view ends: things farther away than that would never be drawn.
constexpr double STARS_AT = 0.94, DOME_AT = 0.96, FAR_HILLS_AT = 0.9, NEAR_HILLS_AT = 0.78;

MaterialRef sky_material(const Colour& colour) {
	auto made                = std::make_shared<Material>();
	made->albedo             = colour;
	made->blend              = Material::Blend::Alpha;
	made->unshaded           = true;
	made->no_fog             = true;
	made->no_received_shadow = true;
	return made;
}

}  // namespace

SkyScene::SkyScene(Stage& stage, WorldEnvironment& environment) : _stage(stage), _air(environment) {
	_stage.game.platform.brightness_changed.connect(*this, [this](std::string) { repaint(); });
	season_came.connect(*this, [this](Season::Id season) {
		_stage.toast(Season::look(season).notice);
		_stage.sfx.play("levelup");
	});
}

void SkyScene::build() {
	build_stars();
	if (_stage.light()) build_cloud_cards();
	else build_cloud_dome();
	build_hills();
}

void SkyScene::build_stars() {
	_far = _stage.gfx.far_plane * STARS_AT;

	Random                           dice(20260819);
	std::vector<BatchNode::Instance> stars;
	for (int i = 0; i < (_stage.light() ? 220 : 420); i++) {
		double angle = dice.real() * TAU;
		double up    = dice.real(0.06, 0.98);
		double size  = dice.real(0.7, 2.4) * _far / 760;
		double out   = std::sqrt(1 - up * up);
		stars.emplace_back(placement(Vec3{std::cos(angle) * out, up, std::sin(angle) * out} * _far, Vec3{0}, Vec3{size}));
	}
	_stars = &_stage.root().make<BatchNode>("Stars", Form::ball(1, 2, 4, 2), sky_material({1, 1, 1, 0}));
	_stars->set(std::move(stars));
	_stars->showing.casts_shadow = false;
	_stars->showing.sky          = true;
	_stars->visible              = false;

	auto face            = sky_material({1, 1, 1, 0});
	face->albedo_texture = _stage.models.moon_tex();
	face->facing         = Material::Facing::CameraKeepScale;
	_moon = &_stage.root().make<MeshNode>("Moon", Form::square(_far * 0.115, _far * 0.115), face);
	_moon->showing.casts_shadow = false;
	_moon->showing.sky          = true;
	_moon->visible              = false;
}

void SkyScene::build_cloud_dome() {
	auto surface      = std::make_shared<Material>();
	surface->shader   = cloud_surface();
	surface->blend    = Material::Blend::Alpha;
	surface->cull     = Material::Cull::Front;
	surface->no_fog   = true;
	surface->priority = -1;
	surface->set("coverage", 0.5);
	surface->set("speed", 0.004);

	double radius = _stage.gfx.far_plane * DOME_AT;
	_clouds = &_stage.root().make<MeshNode>("Clouds", Form::ball(radius, radius * 2, 24, 12), surface);
	_clouds->scale({1, 0.34, 1});
	_clouds->showing = {false, 0, 4000, true};
}

void SkyScene::build_cloud_cards() {
	_cards = &_stage.root().make<Node>("CloudCards");
	int    count = _stage.gfx.clouds;
	Random dice(20261018);
	const TextureRef picture = cloud_picture();
	for (int i = 0; i < count; i++) {
		double width  = dice.real(150, 260);
		double height = dice.real(55, 95);
		double jitter = dice.real(-0.3, 0.3);
		double away   = dice.real(200, 285);
		double up     = dice.real(105, 150);
		double angle  = TAU * i / count + jitter;

		auto surface            = sky_material({1, 1, 1, 0.52});
		surface->albedo_texture = picture;
		surface->facing         = Material::Facing::CameraKeepScale;
		surface->cull           = Material::Cull::None;
		auto& card = _cards->make<MeshNode>("Cloud", Form::square(width, height), surface, Vec3{std::cos(angle) * away, up, std::sin(angle) * away});
		card.showing = {false, 0, 400, true};
	}
}

void SkyScene::build_hills() {
	constexpr struct {
		double  at;  // share of the far plane
		int64_t seed;
		double  base, amp;  // share of the radius
		double  layer;
	} RINGS[] = {{FAR_HILLS_AT, 20261021, 0.075, 0.26, 1}, {NEAR_HILLS_AT, 7714, 0.048, 0.215, 0}};

	_hills = &_stage.root().make<Node>("Skyline");
	int segments = _stage.light() ? 56 : 96;
	for (auto& ring : RINGS) {
		double radius  = _stage.gfx.far_plane * ring.at;
		auto   heights = skyline_heights(ring.seed, segments, radius * ring.base, radius * ring.amp);
		auto   hills   = skyline_ring(heights, radius, {0.62, 0.66, 0.74});
		hills->meta("sky_layer") = ring.layer;
		_hills->add(std::move(hills));
	}
}

bool SkyScene::is_night() const { return Daylight::is_night(GameTime::day_progress(_stage.clock())); }
bool SkyScene::is_eclipse() const { return GameTime::is_eclipse_day(_stage.clock()) && is_night(); }
double SkyScene::snow_line() const { return TerrainChunk::snow_line_y(Season::value_now(_stage.clock(), &Season::Look::snow)); }

double SkyScene::rain() const {
	Season::Fall kind = Season::look(Season::current(_stage.clock())).fall;
	return kind == Season::Fall::Rain ? falling(kind, _stage.clock()) : 0;
}

void SkyScene::repaint() { _painted_t = -1; }

void SkyScene::roof(double share) {
	if (share == _roof) return;
	_roof = share;
	repaint();
}

void SkyScene::tick() {
	double t = GameTime::day_progress(_stage.clock());
	follow_player(t);
	ZoneAir here = air_at(_stage.game.data, _stage.body.world_at());
	if (std::abs(here.share - _zone.share) > 0.01 || std::abs(here.haze.r - _zone.haze.r) + std::abs(here.haze.b - _zone.haze.b) > 0.01) {
		_zone = here;
		repaint();
	}
	if (_painted_t >= 0 && std::abs(t - _painted_t) < CHANGE) return;
	_painted_t = t;
	paint(t);
}

void SkyScene::follow_player(double t) {
	Vec3 here = _stage.body.world_at();
	if (_stars) _stars->at(here);
	if (_moon) _moon->at(here + Daylight::moon_dir(t) * _far);
	if (_clouds) _clouds->at(here);
	if (_hills) _hills->at({here.x, 0, here.z});
	if (_cards) {
		double drift = std::fmod(double(_stage.frame.clock.ticks_msec()) * 0.0005, 240) - 120;
		_cards->at(here + Vec3{drift, 0, 0});
	}
	if (_weather) _weather->at(here + Vec3{0, _season && Season::look(*_season).fall == Season::Fall::Rain ? RAIN_TOP : WEATHER_TOP, 0});
}

struct SkyScene::Moment {
	double t;        // of the day, 0..1
	double lit;      // 0 by night .. 1 by day
	double bright;   // × the light, as the player likes it
	double wet;      // 0..1, of rain
	double white;    // 0..1, of snow
	double glow;     // 0..1, of dawn and dusk
	double moonlit;  // 0..1
	bool   eclipse;
	Colour shine, top, horizon;  // of the sun, and of the sky above and below

	const LowSun& low() const { return Daylight::hour(t) < 12 ? MORNING : EVENING; }
	double        twilight() const { return 0.8 * glow * (1 - moonlit); }

	// 0..1: how far the light from all around stands in for that of a faint sun. On mornings it fades until about nine: the sun
	// gains strength so slowly that the day would get darker otherwise.
	double faint() const {
		const double height = Daylight::sun_altitude(t);
		return Daylight::hour(t) < 12 ? smoothstep(-0.1, 0.12, height) * smoothstep(0.7, 0.2, height) : glow;
	}

	void redden() {
		top     = top.mixed({0.3, 0.05, 0.07}, 0.55);
		horizon = horizon.mixed({0.45, 0.1, 0.1}, 0.45);
		shine   = shine.mixed({1.0, 0.35, 0.3}, 0.6);
	}
};

SkyScene::Moment SkyScene::moment(double t) const {
	return {
		.t       = t,
		.lit     = Daylight::daylight(t),
		.bright  = Daylight::brightness_factor(_stage.game.platform.brightness),
		.wet     = rain(),
		.white   = std::max(_stage.scene.snow, 0.0),
		.glow    = Daylight::horizon_glow(t),
		.moonlit = Daylight::night_alpha(t),
		.eclipse = is_eclipse(),
		.shine   = Daylight::sun_color(t),
		.top     = Daylight::sky_top(t),
		.horizon = Daylight::sky_horizon(t),
	};
}

// The order of the steps matters: each one may change colours that earlier ones have set.
void SkyScene::paint(double t) {
	Moment now = moment(t);
	if (now.white == 0) _stage.scene.snow = -now.wet;

	paint_clouds(now);
	paint_hills(now);
	if (now.eclipse) now.redden();  // clouds and hills are painted already, and stay as they are
	paint_sun(now);
	paint_air(now);
	expose(now);

	dim_under_roof();
	if (now.wet > 0) mix_in_rain(now);
	if (_zone.share > 0 && _roof < 1) mix_in_zone(now.lit);

	paint_stars(now);
	paint_windows(now);
	switch_lamps(now);
}

void SkyScene::paint_clouds(const Moment& now) {
	const double lit = now.lit;
	if (_clouds) {
		_clouds->material->set("lit_color", now.shine.mixed({1, 1, 1}, 0.35).darkened(0.55 * (1 - lit)));
		_clouds->material->set("dark_color", now.top.mixed(now.shine.darkened(0.35), 0.35 * lit).darkened(0.15).mixed({0.8, 0.87, 0.95}, 0.8 * lit));
		_clouds->material->set("opacity", 0.55 + 0.35 * lit);
		_clouds->material->set("coverage", blend(0.5, 0.3, now.wet));
	}
	if (_cards) {
		Colour tone = now.shine.mixed({1, 1, 1}, 0.4).darkened(0.6 * (1 - lit)).with_alpha(0.52);
		for (auto& card : _cards->children()) card->as<MeshNode>()->material->albedo = tone;
	}
}

void SkyScene::paint_hills(const Moment& now) {
	if (!_hills) return;
	for (auto& ring : _hills->children())
		ring->as<MeshNode>()->material->albedo = skyline_tint(Daylight::fog_color(now.t), now.horizon, ring->number("sky_layer")).mixed({1, 1, 1}, 0.55 * now.lit * now.white);
}

void SkyScene::paint_sun(const Moment& now) {
	const LowSun& low  = now.low();
	const Vec3    turn = Daylight::sun_rotation_deg(now.t);
	LightNode&    sun  = _air.sun();
	sun.turn(turn * radians(1));
	sun.colour         = now.shine.mixed(low.shine, now.glow * (1 - now.moonlit));
	sun.energy         = Daylight::sun_or_moon(now.t) * Daylight::sun_energy(now.t) * now.bright * (1 - 0.75 * now.wet) * blend(blend(1, low.sun, now.glow), MOONLIGHT, now.moonlit);
	sun.shadow_opacity = Daylight::shadow_opacity(now.t) * (1 - 0.65 * now.wet);
	sun.specular       = 1 - now.wet;  // in rain there is no bright disc in the clouds, and no glitter on the lake
	_air.sun_height(std::abs(turn.x));
	if (_air.sky_fill()) _air.sky_fill()->energy = blend(0.03, 0.14, now.lit);
}

void SkyScene::paint_air(const Moment& now) {
	// Each season has its own air, which is hardly visible at night.
	const double clock  = _stage.clock();
	const double pull   = (0.3 + 0.3 * now.lit) * (1 - 0.7 * now.glow);  // how far the season colours the air: less at night, and less at dawn and dusk, which should stay red
	auto         season = [&](Colour Season::Look::* which) { return Season::color_now(clock, which); };

	const LowSun& low  = now.low();
	Environment&  air  = _stage.scene.environment;
	air.ground_horizon = now.horizon.darkened(0.45);
	air.ground_bottom  = now.top.darkened(0.7);
	air.sky_top        = now.top.mixed(season(&Season::Look::sky_top), pull * 0.7).mixed(low.top, now.twilight());
	air.sky_horizon    = now.horizon.mixed(season(&Season::Look::sky_horizon), pull).mixed(low.horizon, now.twilight());
	air.sky_curve      = Daylight::sky_curve(now.t);
	air.fog_colour     = Daylight::fog_color(now.t).mixed(season(&Season::Look::fog), pull).mixed(low.haze, now.twilight());
	air.fog_density    = CLEARER * (Season::value_now(clock, &Season::Look::fog_density) * (0.4 + 0.6 * now.lit) + Daylight::fog_extra(now.t));
	air.ambient_energy = Daylight::ambient_energy(now.t) * now.bright * blend(1 + low.fill * now.faint(), STARLIGHT, now.moonlit);
	air.ambient        = Colour{0.45, 0.55, 0.85}.mixed(low.ambient, 0.8 * std::max(now.glow, now.faint()));
}

// Sets exposure, contrast and colours of the whole picture.
void SkyScene::expose(const Moment& now) {
	const double dazzle = (_stage.light() ? 1.6 : 1) * DAZZLE * now.lit * now.white;
	Environment& air    = _stage.scene.environment;
	air.exposure        = Daylight::exposure(now.t) * blend(1, now.bright, 0.5) * blend(AT_NIGHT, AT_NOON, now.lit) * (1 - dazzle);
	air.saturation      = _stage.gfx.saturation * Daylight::grade_saturation(now.t) * blend(1, CALMER, now.lit);
	air.contrast        = _stage.gfx.contrast * Daylight::grade_contrast(now.t);
}

void SkyScene::dim_under_roof() {
	const double open = blend(1, LIGHT_INSIDE, _roof);
	Environment& air  = _stage.scene.environment;
	air.sky_energy    = open;
	air.ambient_energy *= open;
	_air.sun().energy *= 1 - _roof;
	if (_air.sky_fill()) _air.sky_fill()->energy *= open;
}

// Rain clouds take the blue out of the sky and stand close.
void SkyScene::mix_in_rain(const Moment& now) {
	const Colour grey = Colour{0.56, 0.61, 0.66}.darkened(0.8 * (1 - now.lit));
	Environment& air  = _stage.scene.environment;
	for (Colour* part : {&air.sky_top, &air.sky_horizon, &air.fog_colour}) *part = part->mixed(grey, 0.85 * now.wet);
	air.fog_density *= 1 + 0.6 * now.wet;
	if (_hills)
		for (auto& ring : _hills->children()) {
			Colour& tint = ring->as<MeshNode>()->material->albedo;
			tint         = tint.mixed(grey.darkened(0.1 + 0.15 * ring->number("sky_layer")), 0.85 * now.wet);
		}
	if (_weather) _weather->material->albedo = Season::look(Season::Summer).fall_color.darkened(0.55 * (1 - now.lit)).with_alpha(0.6);
}

// Stars and moon, which don't shine through rain clouds.
void SkyScene::paint_stars(const Moment& now) {
	if (!_stars) return;
	const double shown = now.moonlit * (1 - now.wet);
	const Colour moon{1.0, 0.98, 0.92};
	_stars->visible = _moon->visible = shown > 0.02;
	_stars->material->albedo.a = shown;
	_moon->material->albedo    = (now.eclipse ? moon.mixed({0.95, 0.32, 0.22}, 0.75) : moon).with_alpha(shown);
}

// Lit from outside by day, from inside by night.
void SkyScene::paint_windows(const Moment& now) {
	for (auto& [glow, energy, late] : _glows)
		if (auto material = glow.lock()) material->emission_energy = energy * (Daylight::is_night(now.t - blend(EARLIEST, LATEST, late)) ? 1 : GLOW_BY_DAY);
	for (auto& pane : _panes)
		if (auto material = pane.lock()) {
			material->emission        = _stage.scene.environment.sky_horizon.mixed({1, 1, 1}, 0.25 * now.lit);
			material->emission_energy = blend(0.1, 0.8, smoothstep(0, 0.3, now.lit));
		}
}

void SkyScene::switch_lamps(const Moment& now) {
	// By day nobody would see on the street how far the light in the houses reaches.
	// At dusk it comes out slowly, else rooms would change in one moment.
	const double dusk = smoothstep(0.5, 0.14, now.lit);
	for (Node* light : _stage.scene.group("house light"))
		light->meta("inside") = Daylight::is_night(now.t) ? 0.0 : blend(light->number("room"), static_cast<LightNode*>(light)->range, dusk);
	// The lamps come on slowly, too, else the whole plaza would change in one moment.
	const double share = smoothstep(0.14, 0.09, now.lit);
	if (share == _lamps_share && Daylight::is_night(now.t) == _lamps_on) return;
	_lamps_share = share;
	_lamps_on    = Daylight::is_night(now.t);
	for (auto& lamp : _lamps) lamp.burn(_lamps_on, share);
}

void SkyScene::Lamp::burn(bool on, double share) {
	if (!node) return;
	node->visible = on;
	if (auto* light = node->as<LightNode>()) light->energy = full * share;
	if (!pool) return;
	if (pool->shader) pool->set("strength", full * share);
	else pool->albedo.a = full * share;
}

// Mixes in the zone's own air; hour and season still count.
void SkyScene::mix_in_zone(double lit) {
	constexpr double THICKEST = 0.014;
	Environment& air   = _stage.scene.environment;
	LightNode&   sun   = _air.sun();
	double       share = _zone.share * (1 - _roof), full = std::min(_zone.thick / THICKEST, 1.0) * share;
	double       day   = smoothstep(0, 0.2, lit);  // whatever makes the day darker doesn't dim the moonlight, or one would see nothing at night
	Colour       haze  = _zone.haze.times(Colour{1, 1, 1}.mixed(sun.colour, 0.4)).darkened((1 - day) * (0.88 - 0.55 * _zone.glow));

	air.fog_colour  = air.fog_colour.mixed(haze, 0.85 * share);
	air.sky_horizon = air.sky_horizon.mixed(haze, 0.35 * share + 0.45 * full);
	air.sky_top     = air.sky_top.mixed(haze, 0.1 * share + 0.4 * full);
	air.fog_density = blend(air.fog_density, std::max(air.fog_density, _zone.thick), share);
	air.ambient     = air.ambient.times(Colour{1, 1, 1}.mixed(_zone.light, share));
	sun.colour      = sun.colour.times(Colour{1, 1, 1}.mixed(_zone.light, share));
	sun.energy *= blend(1, blend(1, _zone.sun, day), share);
	if (_clouds) _clouds->material->set("opacity", (0.55 + 0.35 * lit) * (1 - 0.7 * full));
	if (!_hills) return;
	for (auto& ring : _hills->children()) {
		Colour& tint = ring->as<MeshNode>()->material->albedo;
		tint         = tint.mixed(haze, 0.25 * share + 0.6 * full);
	}
}

void SkyScene::glow_at_night(Node& built, double late) {
	std::erase_if(_glows, [](auto& known) { return known.of.expired(); });
	built.each([this, late](Node& node) {
		auto* mesh = node.as<MeshNode>();
		if (!mesh || !mesh->material || mesh->material->emission_energy <= 0) return;
		auto& material = mesh->material;
		if (std::any_of(_glows.begin(), _glows.end(), [&](auto& known) { return known.of.lock() == material; })) return;
		_glows.push_back({material, material->emission_energy, late});
		if (!_lamps_on) material->emission_energy *= GLOW_BY_DAY;
	});
}

void SkyScene::show_daylight(const MaterialRef& pane) {
	_panes.push_back(pane);
	repaint();
}

void SkyScene::add_night_light(Node& node) {
	Lamp lamp{Handle<Node>(node)};
	if (auto* light = node.as<LightNode>()) lamp.full = light->energy;
	if (auto* mesh = node.as<MeshNode>(); mesh && mesh->material->blend == Material::Blend::Add) {
		lamp.full = mesh->material->albedo.a;
		lamp.pool = mesh->material = std::make_shared<Material>(*mesh->material);  // others that share it may burn by day
	}
	lamp.burn(_lamps_on, _lamps_share);
	_lamps.push_back(std::move(lamp));
}

void SkyScene::tint_with_season(Node& ground, double share) {
	ground.each([&](Node& node) {
		auto* surface = node.as<MeshNode>();
		if (!surface) return;
		surface->material->snowed_on = true;
		if (surface->material->standard()) _tinted.push_back({*surface, surface->material->albedo, share});
	});
}

void SkyScene::bloom_in_spring(Node& tree) {
	tree.each([this](Node& node) {
		auto* mesh = node.as<MeshNode>();
		if (!mesh || mesh->material->standard()) return;
		if (auto tint = mesh->material->uniforms.find("tint"); tint != mesh->material->uniforms.end())
			_cherries.push_back({*mesh, std::get<Colour>(tint->second), 0.85});
	});
}

void SkyScene::tick_season(double dt) {
	_season_wait -= dt;
	if (_season_wait > 0) return;
	_season_wait = 0.5;

	tint_season();
	tick_weather();
	Season::Id now = Season::current(_stage.clock());
	if (now == _season) return;
	bool first = !_season;
	_season    = now;
	start_weather(now);
	if (!first && Season::progress(_stage.clock()) < JUST_BEGUN) season_came(now);
}

void SkyScene::tint_season() {
	Colour leaves = Season::foliage_tint_now(_stage.clock());
	if (about_equal(leaves.r, _leaves.r) && about_equal(leaves.g, _leaves.g) && about_equal(leaves.b, _leaves.b) && about_equal(leaves.a, _leaves.a)) return;
	_leaves = _stage.scene.season_tint = leaves;

	_stage.scene.snow = LYING * Season::value_now(_stage.clock(), &Season::Look::snow);
	Colour ground = Season::color_now(_stage.clock(), &Season::Look::ground);
	for (auto& [surface, own, share] : _tinted)
		if (surface) surface->material->albedo = own.mixed(ground, share);

	Season::Id now      = Season::current(_stage.clock());
	double     over     = Season::blend_weight(_stage.clock());
	double     blossoms = now == Season::Spring ? 1 - over : now == Season::Winter ? over : 0;
	for (auto& [crown, own, share] : _cherries) {
		if (!crown) continue;
		crown->material->set("tint", own.mixed(Season::look(Season::Spring).accent.times({0.98, 0.74, 0.84}), share * blossoms));
		crown->material->set("evergreen", blossoms);  // blossoms don't take on the green of the season
	}
}

void SkyScene::start_weather(Season::Id season) {
	if (_weather) _weather->remove_now();

	const Season::Look& look = Season::look(season);
	WeatherFx           fx   = weather_fx(look.fall, _stage.gfx.particles);
	bool                snow = look.fall == Season::Fall::Snow;

	auto flake           = sky_material(Season::color_now(_stage.clock(), &Season::Look::fall_color));
	flake->no_fog        = false;
	flake->vertex_colour = true;
	flake->cull          = Material::Cull::None;
	flake->facing        = fx.billboard ? Material::Facing::CameraKeepScale : Material::Facing::Fixed;
	flake->alpha_begin   = fx.fade_min;
	flake->alpha_end     = fx.fade_max;
	if (snow) flake->albedo_texture = _stage.models.soft_dot_tex();

	auto& fall      = _stage.root().make<EmitterNode>("Weather");
	fall.amount     = fx.amount;
	fall.lifetime   = fx.lifetime;
	fall.pre_run    = fx.preprocess;
	fall.spread     = fx.spread;
	fall.gravity    = fx.gravity;
	fall.speed_min  = fx.vel_min;
	fall.speed_max  = fx.vel_max;
	fall.scale_min  = fx.scale_min;
	fall.scale_max  = fx.scale_max;
	fall.turbulence = fx.turbulence;
	fall.spin       = fx.turbulence > 0 && !snow ? 140 : 0;
	fall.quad       = fx.size * 0.6;
	fall.clear      = 6;
	fall.material   = flake;
	fall.emitting   = true;
	if (look.fall == Season::Fall::Rain) {  // gone when it reaches the ground
		fall.amount    = fx.amount * 3 / 2;
		fall.lifetime  = 0.95;
		fall.quad      = {0.006, 0.7};
		fall.box       = {16, 0.5, 16};
		fall.direction = {0.25, -1, 0.08};  // the wind drives the rain sideways
		fall.gravity   = fx.gravity + Vec3{3, 0, 1};
		flake->facing  = Material::Facing::Fixed;  // drops lie along their way
	}
	_weather     = fall;
	_most_flakes = fall.amount;
	tick_weather();
}

// Near the end of a shower there are fewer drops, and under a roof none.
void SkyScene::tick_weather() {
	if (!_weather || !_season) return;
	_weather->amount = int(_most_flakes * falling(Season::look(*_season).fall, _stage.clock()));
	constexpr Vec3 ROOF{0, 9, 0};
	auto covered = [&](const Vec3& at) { return _stage.scene.ray(at, at + ROOF).has_value(); };
	CameraNode* eye = _stage.scene.camera;  // no rain under a roof, even when only the player or only the camera is under it
	_weather->visible = !covered(_stage.body.world_at() + Vec3{0, 1, 0}) && !(eye && covered(eye->world_at()));
}
