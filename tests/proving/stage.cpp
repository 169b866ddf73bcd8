#include "stage.h"

#include "core/noise.h"
#include "core/random.h"

#include <algorithm>

namespace Proving {

namespace {

MaterialRef paint(const Colour& colour, double roughness = 0.85) {
	auto m       = std::make_shared<Material>();
	m->albedo    = colour;
	m->roughness = roughness;
	return m;
}

MaterialRef glow(const Colour& colour, double energy) {
	auto m             = paint(colour, 0.55);
	m->emission        = colour;
	m->emission_energy = energy;
	return m;
}

const Colour GRASS{0.52, 0.68, 0.4}, SAND{0.78, 0.72, 0.52}, ROCK{0.46, 0.45, 0.43};

std::shared_ptr<MeshData> ground_mesh(double x0, double z0, double side, int cells) {
	auto   out  = std::make_shared<MeshData>();
	double step = side / cells;
	for (int z = 0; z <= cells; z++)
		for (int x = 0; x <= cells; x++) {
			double wx = x0 + x * step, wz = z0 + z * step, h = ground(wx, wz);
			double dx = (ground(wx + step, wz) - ground(wx - step, wz)) / (2 * step), dz = (ground(wx, wz + step) - ground(wx, wz - step)) / (2 * step);
			Colour c  = GRASS.mixed(ROCK, clamp((std::hypot(dx, dz) - 0.55) / 0.45, 0, 1)).mixed(SAND, smoothstep(0.2, -1, h));
			out->points.emplace_back(x * step, h, z * step);
			out->normals.emplace_back(glm::normalize(Vec3{-dx, 1, -dz}));
			out->uvs.emplace_back(x * step * 0.12, z * step * 0.12);
			out->colours.emplace_back(c.r, c.g, c.b, 1);
		}
	auto n = static_cast<uint32_t>(cells + 1);
	for (uint32_t z = 0; z + 1 < n; z++)
		for (uint32_t x = 0; x + 1 < n; x++) {
			uint32_t a = z * n + x;
			for (uint32_t i : {a, a + 1, a + n, a + 1, a + n + 1, a + n}) out->indices.push_back(i);
		}
	return out;
}

struct Piece {
	Form   form;
	int    paint;
	Vec3   at, turn;
};

// A house of some 55 pieces, door towards +z.
void house(Node& on, const MaterialRef* paints, const MaterialRef& window, bool light) {
	auto box = [&](const Vec3& size, const MaterialRef& m, const Vec3& at, const Vec3& turn = {}) {
		double least = std::min({size.x, size.y, size.z});
		on.make<MeshNode>("", least >= 1 && !light ? Form::bevel_box(size, clamp(least * 0.05, 0.02, 0.09)) : Form::box(size), m, at, turn);
	};
	const MaterialRef &wall = paints[0], &wood = paints[1], &roof = paints[2], &stone = paints[3];
	box({6.4, 0.5, 5.4}, stone, {0, 0.25, 0});
	box({6, 3, 5}, wall, {0, 2, 0});
	on.make<MeshNode>("", Form::wedge({6.9, 2.2, 5.9}), roof, Vec3{0, 4.6, 0});
	for (double x : {-3.0, 3.0})
		for (double z : {-2.5, 2.5}) box({0.24, 3.1, 0.24}, wood, {x, 2, z});
	for (double z : {-2.5, 2.5}) box({6.2, 0.2, 0.2}, wood, {0, 3.45, z});
	for (int i = 0; i < 9; i++) box({0.5, 0.08, 6.1}, roof, {-2.9 + i * 0.36, 3.75 + i * 0.23, 0}, {0, 0, 32.5});
	for (int i = 0; i < 9; i++) box({0.5, 0.08, 6.1}, roof, {2.9 - i * 0.36, 3.75 + i * 0.23, 0}, {0, 0, -32.5});
	box({1.1, 2.1, 0.12}, wood, {0, 1.55, 2.53});
	on.make<MeshNode>("", Form::ball(0.06), glow({0.9, 0.75, 0.3}, 0.3), Vec3{0.4, 1.5, 2.62});
	for (double x : {-2.0, 2.0}) {
		box({1, 1, 0.08}, window, {x, 2.2, 2.52});
		box({1.2, 0.1, 0.2}, wood, {x, 1.65, 2.56});
		box({0.06, 1, 0.1}, wood, {x, 2.2, 2.56});
		box({1, 0.06, 0.1}, wood, {x, 2.2, 2.56});
		for (double s : {-0.72, 0.72}) box({0.4, 1.05, 0.06}, wood, {x + s, 2.2, 2.56});
		for (int f = 0; f < 3; f++) on.make<MeshNode>("", Form::ball(0.12), paints[4 + f], Vec3{x - 0.35 + f * 0.35, 1.8, 2.68});
	}
	on.make<MeshNode>("", Form::tube(0.35, 0.3, 1.8), stone, Vec3{1.8, 5.4, -1});
	on.make<MeshNode>("", Form::tube(0.4, 0.4, 0.15), wood, Vec3{1.8, 6.3, -1});
	for (int i = 0; i < 3; i++) box({1.6 - i * 0.2, 0.16, 0.4}, stone, {0, 0.42 - i * 0.16, 2.9 + i * 0.36});
	on.make<MeshNode>("", Form::tube(0.3, 0.34, 0.8), wood, Vec3{3.6, 0.4, 2});
	on.make<MeshNode>("", Form::limb(0.1, 1.2), wood, Vec3{-3.7, 0.6, 2}, Vec3{20, 0, 12});
}

void person(Node& on, Random& dice, const MaterialRef& skin, const MaterialRef& cloth, const MaterialRef& hair) {
	on.make<MeshNode>("Body", Form::limb(0.24, 0.85), cloth, Vec3{0, 1.05, 0});
	on.make<MeshNode>("Head", Form::ball(0.2), skin, Vec3{0, 1.62, 0});
	on.make<MeshNode>("Hair", Form::ball(0.215), hair, Vec3{0, 1.68, 0.035});
	for (double x : {-0.07, 0.07}) on.make<MeshNode>("Eye", Form::ball(0.028), paint({0.08, 0.07, 0.1}), Vec3{x, 1.63, -0.185});
	for (double x : {-1.0, 1.0}) {
		Node& arm = on.make<Node>("Arm", Vec3{x * 0.3, 1.35, 0});
		arm.make<MeshNode>("", Form::limb(0.07, 0.6), cloth, Vec3{0, -0.26, 0}, Vec3{0, 0, x * 8});
		arm.make<MeshNode>("", Form::ball(0.075), skin, Vec3{x * 0.05, -0.56, 0});
		on.make<MeshNode>("Leg", Form::limb(0.09, 0.75), hair, Vec3{x * 0.12, 0.38, 0});
		on.make<MeshNode>("Boot", Form::box({0.15, 0.1, 0.28}), hair, Vec3{x * 0.12, 0.05, -0.04});
		arm.turn_x(dice.real(-0.5, 0.5));
	}
}

// Sways in the wind, bends away from the player, takes the season's colour.
std::shared_ptr<const ShaderCode> wind() {
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{
		"wind",
		R"(
void move(inout vec3 point, inout vec3 shift) {
	float high = max(point.y - base_y, 0.0);
	float along = dot(origin.xz, vec2(0.8, 0.6)), t = time * 1.4 - along * 0.085;
	point.x += sin(t) * high * strength;
	point.z += cos(t * 0.83) * high * strength * 0.55;
	vec3 away = origin - character_pos;
	float d = length(away);
	if (d < 1.7 && d > 0.001) shift.xz += normalize(away.xz + 1e-5) * (1.0 - d / 1.7) * (1.0 - d / 1.7) * high * 0.75;
})",
		R"(
void surface(inout Surface s) {
	vec3 c = tint * colour.rgb * season_tint.rgb;
	s.albedo = clamp(mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, season_tint.a), 0.0, 1.0);
	s.roughness = 0.95;
	s.specular = 0.25;
})",
		false, false, true, {"float strength", "float base_y", "vec3 tint"}});
	return code;
}

MaterialRef leaves(const Colour& tint, double strength, double base_y) {
	auto m    = std::make_shared<Material>();
	m->shader = wind();
	m->cull   = Material::Cull::None;
	m->set("strength", strength);
	m->set("base_y", base_y);
	m->set("tint", tint);
	return m;
}

std::shared_ptr<const ShaderCode> water(bool light) {
	std::string text = R"(
uniform sampler2D wave_tex;
void surface(inout Surface s) {
	vec2 at = world.xz * 0.072;
	vec3 map = 0.5 * (texture(wave_tex, at + vec2(0.018, 0.011) * time).xyz + texture(wave_tex, at * 1.73 + vec2(-0.013, 0.017) * time).xyz);
	s.normal = bumped(map, at, 0.55);
	float slant = 1.0 - clamp(dot(s.normal, view), 0.0, 1.0);
	s.albedo = mix(vec3(0.06, 0.20, 0.31), vec3(0.34, 0.60, 0.68), slant * slant * slant * slant);
	s.alpha = 0.74;
)";
	if (!light) text += R"(
	float thick = max(scene_depth() - depth, 0.0);
	s.alpha *= smoothstep(0.0, 0.9, thick);
	float foam = (1.0 - smoothstep(0.0, 0.55, thick)) * (0.6 + 0.4 * sin(time * 1.3 + world.x * 0.7 + world.z * 0.5));
	s.albedo = mix(s.albedo, vec3(0.93, 0.97, 1.0), clamp(foam, 0.0, 1.0) * 0.75);
	s.alpha = max(s.alpha, clamp(foam, 0.0, 1.0) * 0.55);
)";
	text += "	s.roughness = 0.06;\n	s.specular = 0.9;\n}\n";
	return std::make_shared<const ShaderCode>(ShaderCode{"water", "", text, !light});
}

}  // namespace

double ground(double x, double z) {
	static const Noise hills(7, 0.008, 4);
	double far = std::hypot(x, z);
	return hills.at(x, z) * 22 * smoothstep(60, 170, far) - smoothstep(50, 90, x) * 5 * smoothstep(120, 60, std::abs(z));
}

Stage::Stage(const Wishes& wishes) {
	Random dice(20261018);
	Node&  root = scene.root();

	quality.light           = wishes.light;
	quality.render_scale    = wishes.light ? 0.85 : 1;
	quality.shadow_distance = wishes.light ? 70 : 120;
	quality.shadow_size     = wishes.light ? 1024 : 2048;
	quality.soft_shadows    = wishes.light ? 0 : 1;
	quality.screen_aa       = !wishes.light;
	scene.environment.tone  = wishes.light ? Environment::Tone::Filmic : Environment::Tone::Agx;
	scene.environment.white = wishes.light ? 6 : 8;
	scene.environment.contrast   = wishes.light ? 1.1 : 1.25;
	scene.environment.saturation = wishes.light ? 1.12 : 1.25;

	sun         = &root.make<LightNode>("Sun", LightNode::Sun, Colour{}, 2.0);
	sun->shadow = true;
	if (!wishes.light) {
		auto& fill = root.make<LightNode>("Fill", LightNode::Sun, Colour{0.62, 0.74, 1}, 0.14);
		fill.turn({radians(-62), radians(130), 0});
		fill.specular = 0;
	}
	camera       = &root.make<CameraNode>("Camera");
	camera->far  = wishes.light ? 320 : 480;
	scene.camera = camera;

	auto earth           = paint({}, 0.95);
	earth->vertex_colour = true;
	int cells = wishes.light ? 24 : 48, rings = wishes.light ? 1 : 2;
	for (int cz = -rings - 1; cz <= rings; cz++)
		for (int cx = -rings - 1; cx <= rings; cx++)
			root.make<MeshNode>("Ground", Form::made(ground_mesh(cx * 120, cz * 120, 120, cells)), earth, Vec3{cx * 120, 0, cz * 120});

	auto waves = std::make_shared<Texture>(normal_map(Noise(20261018, 0.016, 3).seamless(256, 256), 256, 256, 5));
	auto sea   = std::make_shared<Material>();
	sea->shader = water(wishes.light);
	sea->blend  = Material::Blend::Alpha;
	sea->cull   = Material::Cull::None;
	sea->set("wave_tex", TextureRef(waves));
	root.make<MeshNode>("Sea", Form::square(1600, 1600, 8), sea, Vec3{0, -1.2, 0}).showing.casts_shadow = false;

	// ---- the village
	const Colour walls[] = {{0.93, 0.87, 0.74}, {0.86, 0.78, 0.66}, {0.9, 0.84, 0.8}}, roofs[] = {{0.62, 0.3, 0.24}, {0.36, 0.42, 0.5}, {0.52, 0.4, 0.26}, {0.34, 0.46, 0.36}};
	auto window = glow({1, 0.82, 0.5}, 0.9);
	Node& village = root.make<Node>("Village");
	for (int i = 0; i < wishes.houses; i++) {
		double ring = i < 10 ? 20 : i < 25 ? 36 : 54, angle = i * TAU / (i < 10 ? 10 : 15) + ring;
		Vec3   at{std::cos(angle) * ring, 0, std::sin(angle) * ring};
		at.y        = ground(at.x, at.z);
		Node& home  = village.make<Node>("House", at);
		home.turn_y(std::atan2(-at.x, -at.z));
		const MaterialRef paints[] = {paint(walls[i % 3]), paint({0.44, 0.32, 0.22}), paint(roofs[i % 4]), paint({0.6, 0.58, 0.55}),
		                              paint({0.9, 0.4, 0.45}), paint({0.95, 0.8, 0.4}), paint({0.75, 0.55, 0.85})};
		house(home, paints, window, wishes.light);
	}
	for (int i = 0; i < 12; i++) {
		double angle = i * TAU / 12 + 0.2, far = 9 + i % 3 * 4;
		Node&  who   = village.make<Node>("Villager", Vec3{std::cos(angle) * far, 0, std::sin(angle) * far});
		who.turn_y(dice.real(0, TAU));
		double hue = dice.real();
		person(who, dice, paint({0.93, 0.76, 0.62}), paint(from_hsv({hue, 0.45, 0.8})), paint({0.24, 0.17, 0.13}));
		auto& name = who.make<LabelNode>("Name", "마을 사람", Vec3{0, 2.2, 0});
		name.pixel = 0.0038;
		if (!i) walker = &who;
	}
	for (int i = 0; i < 16; i++) {
		double angle = i * TAU / 16, far = i % 2 ? 14 : 30;
		Node&  post  = village.make<Node>("Lamp", Vec3{std::cos(angle) * far, ground(std::cos(angle) * far, std::sin(angle) * far), std::sin(angle) * far});
		post.make<MeshNode>("", Form::tube(0.07, 0.05, 3), paint({0.25, 0.24, 0.26}), Vec3{0, 1.5, 0});
		post.make<MeshNode>("", Form::ball(0.2), glow({1, 0.8, 0.5}, 2.4), Vec3{0, 3.1, 0});
		auto& light       = post.make<LightNode>("Light", LightNode::Point, Colour{1, 0.78, 0.5}, 3.4, 14);
		light.attenuation = 1.4;
		light.at({0, 2.9, 0});
		light.join("lamp");
	}
	// Floors a few centimetres apart: they must not flicker.
	village.make<MeshNode>("Plaza", Form::tube(13, 13, 0.02, 48), paint({0.74, 0.7, 0.62}), Vec3{0, 0.03, 0});
	village.make<MeshNode>("Ring", Form::tube(6, 6, 0.02, 48), paint({0.6, 0.56, 0.52}), Vec3{0, 0.045, 0});
	village.make<MeshNode>("Mark", Form::tube(2, 2, 0.02, 48), paint({0.8, 0.62, 0.4}), Vec3{0, 0.06, 0});
	auto& title = village.make<LabelNode>("Title", "모라칸 마을", Vec3{0, 6, 0});
	title.font_size = 56;

	// ---- green
	auto grass = leaves({}, 0.16, -0.21);
	std::vector<BatchNode::Instance> blades;
	for (int i = 0; i < wishes.blades; i++) {
		double angle = dice.real(0, TAU), far = std::sqrt(dice.real()) * 75, high = dice.real(0.7, 1.6), turn = dice.real(0, TAU), tilt = dice.real(-0.18, 0.18);
		double x = std::cos(angle) * far, z = std::sin(angle) * far, shade = dice.real(0, 0.55);
		Colour c = Colour{0.42, 0.62, 0.3}.mixed({0.72, 0.82, 0.38}, shade);
		blades.emplace_back(placement({x, ground(x, z) + 0.21 * high, z}, {tilt, turn, 0}, {1, high, 1}), c);
	}
	auto& field = root.make<BatchNode>("Grass", Form::wedge({0.075, 0.42, 0.02}), grass);
	field.showing.casts_shadow   = false;
	field.showing.visibility_end = 60;
	field.set(std::move(blades));

	std::vector<BatchNode::Instance> trunks, crowns;
	for (int i = 0; i < 140; i++) {
		double angle = dice.real(0, TAU), far = dice.real(62, 200), s = dice.real(0.8, 1.5), turn = dice.real(0, TAU), mix = dice.real();
		Vec3   at{std::cos(angle) * far, 0, std::sin(angle) * far};
		at.y = ground(at.x, at.z);
		if (at.y < -0.5) continue;
		trunks.emplace_back(placement(at + Vec3{0, 3 * s, 0}, {0, turn, 0}, {0.38 * s, 6 * s, 0.38 * s}), Colour{0.36, 0.28, 0.2});
		int clumps = wishes.light ? 2 : 4;
		for (int k = 0; k < clumps; k++) {
			double a = turn + k * TAU / clumps, d = 0.72 * s * (0.45 + 0.27 * ((k + i) % 3)), r = (1.6 + 0.45 * ((k + i) % 2)) * s;
			crowns.emplace_back(placement(at + Vec3{d * std::cos(a), 6 * s * (0.8 + 0.07 * (k % 2)), d * std::sin(a)}, {0, a, 0}, {r, 0.78 * r, r}),
			                    Colour{0.42, 0.62, 0.34}.mixed({0.16, 0.3, 0.16}, 0.4 * mix));
		}
	}
	auto bark           = paint({}, 1);
	bark->vertex_colour = true;
	bark->dither_begin  = camera->far * 0.7;
	bark->dither_end    = camera->far * 0.92;
	root.make<BatchNode>("Trunks", Form::tube(1, 0.62, 1, 8), bark).set(std::move(trunks));
	auto& crown = root.make<BatchNode>("Crowns", Form::ball(1, 8, 5), leaves({}, 0.05, -2.2));
	crown.showing.casts_shadow = !wishes.light;
	crown.set(std::move(crowns));

	hour(wishes.hour);
	look({0, 4.5, 17}, {0, 1.5, 0});
}

void Stage::look(const Vec3& from, const Vec3& at) {
	Vec3 way = glm::normalize(at - from);
	camera->at(from);
	camera->turn({std::asin(way.y), std::atan2(-way.x, -way.z), 0});
}

void Stage::hour(double h) {
	bool   day    = h >= 6 && h <= 19.5;
	double height = day ? std::sin(PI * (h - 6) / 13.5) : -0.8 * std::sin(PI * positive_mod(h - 19.5, 24) / 10.5);
	double share  = day ? (h - 6) / 13.5 : positive_mod(h - 19.5, 24) / 10.5;
	double lit    = clamp(std::max(height, 0.0), 0, 1), dusk = clamp(1 - std::abs(height) / 0.25, 0, 1);
	sun->turn({radians(-3 - 75 * std::abs(height)), radians(-100 + 200 * share), 0});
	sun->colour         = height <= 0 ? Colour{0.48, 0.62, 0.96} : Colour{1, 0.55, 0.28}.mixed({1, 0.955, 0.9}, clamp(height / 0.34, 0, 1));
	sun->energy         = height <= 0 ? 0.52 : blend(0.52, 2.6, height);
	sun->shadow_opacity = clamp(0.25 + 0.75 * lit, 0.25, 1);

	Environment& air   = scene.environment;
	double       noon  = smoothstep(0, 0.6, lit);
	air.sky_top        = Colour{0.05, 0.08, 0.17}.mixed({0.3, 0.62, 0.95}, smoothstep(0, 0.55, lit)).mixed({0.42, 0.7, 0.96}, 0.3);
	air.sky_horizon    = Colour{0.1, 0.14, 0.26}.mixed({0.72, 0.88, 1}, noon).mixed({0.98, 0.5, 0.26}, 0.75 * dusk);
	air.ground_horizon = air.sky_horizon.darkened(0.45);
	air.ground_bottom  = air.sky_top.darkened(0.7);
	air.sky_curve      = blend(0.14, 0.075, dusk);
	air.ambient_energy = blend(0.42, 0.85, noon);
	air.fog_colour     = Colour{0.11, 0.14, 0.26}.mixed({0.72, 0.8, 0.9}, smoothstep(0, 0.55, lit)).mixed({0.95, 0.6, 0.38}, 0.6 * dusk);
	air.fog_density    = 0.01 * (0.4 + 0.6 * lit);
	air.exposure       = blend(1.5, 1, smoothstep(0, 0.5, lit));
	for (Node* lamp : scene.group("lamp")) lamp->visible = lit < 0.14;
}

void Stage::weather(bool snow) {
	if (Node* old = scene.root().child("Snow")) old->remove_now();
	if (!snow) return;
	auto& fall    = scene.root().make<EmitterNode>("Snow");
	auto  dot     = std::make_shared<Texture>(32, 32);
	for (int y = 0; y < 32; y++)
		for (int x = 0; x < 32; x++) dot->set(x, y, Colour{1, 1, 1, smoothstep(1, 0.3, std::hypot(x - 15.5, y - 15.5) / 15.5)});
	auto flake            = paint({0.98, 0.99, 1});
	flake->unshaded       = true;
	flake->blend          = Material::Blend::Alpha;
	flake->albedo_texture = dot;
	flake->facing         = Material::Facing::CameraKeepScale;
	flake->alpha_begin = 30, flake->alpha_end = 46;
	fall.material = flake;
	fall.emitting = true;
	fall.amount   = 1400;
	fall.lifetime = 9;
	fall.gravity  = {0.55, -1.5, 0.25};
	fall.spread   = 14;
	fall.speed_min = 0.2, fall.speed_max = 1.6;
	fall.scale_min = 0.5, fall.scale_max = 2.2;
	fall.turbulence = 1.6;
	fall.quad       = {0.18, 0.18};
	fall.at(camera->at() + Vec3{0, 24, 0});
}

}  // namespace Proving
