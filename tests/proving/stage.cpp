#include "stage.h"

#include "core/random.h"
#include "models/beings/human.h"
#include "models/beings/villager.h"
#include "models/bricks/pieces.h"
#include "models/places/house.h"
#include "models/places/plants.h"
#include "rules/land/terrain_chunk.h"
#include "rules/sky/daylight.h"

namespace Proving {

namespace {

constexpr Colour LEAF{0.34, 0.55, 0.27}, GRASS{0.42, 0.62, 0.3}, STONE{0.62, 0.6, 0.57};

void ground(Stage& stage, Chunk chunk, int cells, const MaterialRef& material) {
	TerrainChunk::Heights heights(chunk, cells);
	heights.sample([&](double x, double z) { return stage.terrain.height(x, z); });
	auto shape = TerrainChunk::mesh(heights, Terrain::WATER_Y);
	auto mesh  = std::make_shared<MeshData>(MeshData{shape.points, shape.normals, shape.uvs, shape.colours, shape.indices});
	auto solid = std::make_shared<GroundHeights>(GroundHeights{cells + 1, cells + 1, heights.step(), heights.y});

	constexpr double SIDE = WorldMap::CHUNK;
	auto& body = stage.scene.root().make<StaticBody>("Ground", std::vector{Collider::ground(solid, {SIDE / 2, 0, SIDE / 2})}, Vec3{chunk.x * SIDE, 0, chunk.z * SIDE});
	body.make<MeshNode>("", Form::made(mesh), material);
}

void course(Stage& stage) {
	auto&  body = stage.scene.root().make<StaticBody>("Course");
	Bricks bricks(stage.models, body);
	auto   stone = stage.models.mat(STONE), wood = stage.models.mat({0.5, 0.37, 0.25});
	auto   block = [&](const Vec3& size, const Vec3& at, const MaterialRef& material, const Vec3& turn = Vec3{0}) {
		bricks.box(size, material, at, turn);
		body.add_collider(Collider::box(size, at, turn * (PI / 180)));
	};
	block({4, 0.03, 2}, {0, 0.015, 10}, wood);                                          // a lip of 3 cm
	for (int x = -1; x <= 1; x++)
		for (int z = 4; z < 8; z++) block({1, 1, 1}, {x, -0.34, z + 0.5}, stone);       // blocks, 16 cm above the ground
	for (int i = 1; i <= 8; i++) block({3, 0.12, 0.48}, {0, 0.1 + 0.12 * i, 4.24 - 0.48 * i}, wood);  // 14° stairs
	for (int x = -1; x <= 1; x++)
		for (int z = -2; z < 0; z++) block({1, 1, 1}, {x, COURSE_TOP - 0.5, z + 0.66}, stone);
	double fall = std::atan2(COURSE_TOP, 5), length = std::hypot(COURSE_TOP, 5);
	block({3, 0.2, length}, Vec3{0, COURSE_TOP / 2, -4.34} - Vec3{0, std::cos(fall), -std::sin(fall)} * 0.1, wood, {-degrees(fall), 0, 0});
	for (int z = -10; z < 12; z++)
		for (int y = 0; y < 3; y++) block({1, 1, 1}, {2.5, y + 0.5, z + 0.5}, stone);   // a wall to glide along
}

void lamp(Stage& stage, const Vec3& at) {
	auto&  post = stage.scene.root().make<StaticBody>("Lamp", std::vector{Collider::cylinder(0.1, 3, {0, 1.5, 0})}, at);
	Bricks bricks(stage.models, post);
	bricks.tube(0.07, 0.05, 3, stage.models.mat({0.25, 0.24, 0.26}), {0, 1.5, 0});
	bricks.ball(0.2, stage.models.emissive({1, 0.8, 0.5}, 2.4), {0, 3.1, 0});
	auto& light       = post.make<LightNode>("Light", LightNode::Point, Colour{1, 0.78, 0.5}, 3.4, 14);
	light.attenuation = 1.4;
	light.at({0, 2.9, 0});
	light.join("lamp");
}

}  // namespace

Stage::Stage(const Wishes& wishes) : models(PACKAGE_DIR) {
	models.light            = wishes.light;
	quality.lightest        = wishes.light;
	quality.render_scale    = wishes.light ? 0.85 : 1;
	quality.shadow_distance = wishes.light ? 70 : 120;
	quality.shadow_size     = wishes.light ? 1024 : 2048;
	quality.soft_shadows    = wishes.light ? 0 : 1;
	quality.screen_aa       = !wishes.light;
	scene.environment.tone  = wishes.light ? Environment::Tone::Filmic : Environment::Tone::Agx;
	scene.environment.white = wishes.light ? 6 : 8;

	Node& root  = scene.root();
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

	terrain.register_flat("village", {0, 0, 0}, 75, 0, 25);
	terrain.register_flat("bay", {145, 0, -20}, 25, -5, 35);
	auto earth = models.terrain_mat();
	int  rings = wishes.light ? 1 : 2;
	for (int z = -rings - 1; z <= rings; z++)
		for (int x = -rings - 1; x <= rings; x++) ground(*this, {x, z}, wishes.light ? 24 : 48, earth);
	root.make<MeshNode>("Sea", Form::square(1600, 1600, 8), models.water_mat({0.05, 0.27, 0.38}, {0.3, 0.58, 0.7}, 0.84, wishes.light),
	                    Vec3{0, Terrain::WATER_Y, 0}).showing.casts_shadow = false;
	course(*this);

	Random dice(20261018);
	auto   circle = [](double angle, double far) { return Vec3{std::cos(angle) * far, 0, std::sin(angle) * far}; };
	const char* roles[] = {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty", "wander"};
	for (int i = 0; i < 12; i++) {
		Node& who = root.add(villager(models, roles[i % 8], "proving" + std::to_string(i)));
		who.at(circle(i * TAU / 12 + 0.26, 9 + i % 3 * 4) + Vec3{0, who.number("foot_offset"), 0});
		who.turn_y(dice.real(0, TAU));
		who.make<LabelNode>("Name", "마을 사람", Vec3{0, 1.3, 0}).pixel = 0.0038;
	}
	for (int i = 0; i < 16; i++) lamp(*this, circle((i + 0.5) * TAU / 16, i % 2 ? 15 : 30));

	// These floors are only a few centimetres apart, and must not flicker all the same.
	Node& floors = root.make<Node>("Floors", Vec3{-8, 0, 0});
	Bricks slabs(models, floors);
	slabs.tube(6, 6, 0.02, models.mat({0.74, 0.7, 0.62}), {0, 0.02, 0});
	slabs.tube(4, 4, 0.02, models.mat({0.6, 0.56, 0.52}), {0, 0.035, 0});
	slabs.tube(2, 2, 0.02, models.mat({0.8, 0.62, 0.4}), {0, 0.05, 0});
	root.make<LabelNode>("Title", "모라칸 마을", Vec3{0, 6, 0}).font_size = 56;

	auto height = [this](double x, double z) { return terrain.height(x, z); };
	root.add(grass_field(models, {}, 75, wishes.blades, dice, GRASS, height, [](double x, double z) { return std::hypot(x, z) < 14; }));
	std::vector<Scatter::Spot> wood = Scatter::placements("proving", 140, 190);
	std::erase_if(wood, [&](auto& spot) { return std::hypot(spot.pos.x, spot.pos.z) < 80 || terrain.is_water(spot.pos.x, spot.pos.z); });
	root.add(tree_batch(models, wood, LEAF, false, camera->far, height));

	for (int i = 0; scene.node_count() < wishes.nodes; i++) {
		double ring = i < 10 ? 29 : i < 25 ? 43 : 43 + i / 25 * 14, angle = i * TAU / (i < 10 ? 10 : i < 25 ? 15 : 25) + ring;
		Vec3   at   = circle(angle, ring);
		Node&  home = root.add(house(models, dice, "proving" + std::to_string(i)));
		home.at({at.x, terrain.height(at.x, at.z), at.z});
		home.turn_y(std::atan2(at.x, at.z));  // the door toward the middle
	}

	hour(wishes.hour);
	look({0, 4.5, 17}, {0, 1.5, 0});
}

void Stage::look(const Vec3& from, const Vec3& at) {
	Vec3 way = glm::normalize(at - from);
	camera->at(from);
	camera->turn({std::asin(way.y), std::atan2(-way.x, -way.z), 0});
}

void Stage::hour(double hour) {
	daylight(scene.environment, *sun, hour);
	for (Node* lamp : scene.group("lamp")) lamp->visible = Daylight::is_night(Daylight::t_of_hour(hour));
}

void daylight(Environment& air, LightNode& sun, double hour) {
	double t = Daylight::t_of_hour(hour);
	sun.turn(Daylight::sun_rotation_deg(t) * (PI / 180));
	sun.colour         = Daylight::sun_color(t);
	sun.energy         = Daylight::sun_energy(t);
	sun.shadow         = true;
	sun.shadow_opacity = Daylight::shadow_opacity(t);
	air.sky_top        = Daylight::sky_top(t);
	air.sky_horizon    = Daylight::sky_horizon(t);
	air.ground_horizon = air.sky_horizon.darkened(0.45);
	air.ground_bottom  = air.sky_top.darkened(0.7);
	air.sky_curve      = Daylight::sky_curve(t);
	air.ambient_energy = Daylight::ambient_energy(t);
	air.fog_colour     = Daylight::fog_color(t);
	air.fog_density    = Daylight::fog_density(t);
	air.exposure       = Daylight::exposure(t);
	air.saturation     = Daylight::grade_saturation(t);
	air.contrast       = Daylight::grade_contrast(t);
}

void Stage::weather(bool snow) {
	if (Node* old = scene.root().child("Snow")) old->remove_now();
	if (!snow) return;
	auto& fall            = scene.root().make<EmitterNode>("Snow");
	auto  flake           = models.mat_fresh({0.98, 0.99, 1}, 1, 0, false);
	flake->unshaded       = true;
	flake->blend          = Material::Blend::Alpha;
	flake->albedo_texture = models.soft_dot_tex();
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

Walk::Walk(Stage& stage, Input& input, const Vec3& feet) : CharacterBody("Walker", 1.8, 0.4, feet + Vec3{0, 0.95, 0}), _stage(stage), _input(input) {
	add(human(stage.models, {.height = 1.8}));
	wants(EachStep | EachFrame);
}

void Walk::step(double seconds) {
	auto on  = [this](Action action) { return double(_input.held(action)); };
	Vec3 way = forward_minus_z(yaw) * (on(Action::MoveForward) - on(Action::MoveBack)) + forward_minus_z(yaw - PI / 2) * (on(Action::MoveRight) - on(Action::MoveLeft));
	if (glm::length(way) > 0) way = glm::normalize(way) * (_input.down(Key::Shift) ? 10.0 : 6.0);
	double up = on_floor() ? 0 : velocity.y - Physics::GRAVITY * 2 * seconds;
	if (on_floor() && _input.fresh(Action::Jump)) up = 8.1;
	velocity = {way.x, up, way.z};
	slide(seconds);
	if (glm::length(way) > 0) turn_y(blend_angle(turn().y, std::atan2(-way.x, -way.z), 0.25));
}

void Walk::update(double) {
	Vec3 eyes = world_at() + Vec3{0, 0.7, 0};
	Vec3 back = Vec3{std::sin(yaw) * std::cos(pitch), -std::sin(pitch), std::cos(yaw) * std::cos(pitch)} * 5.0;
	auto wall = _stage.scene.ray(eyes, eyes + back, {this});
	_stage.look(wall ? blend(eyes, wall->at, 0.9) : eyes + back, eyes);
}

}  // namespace Proving
