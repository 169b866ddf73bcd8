// Small pictures of the lightest level, looked at pixel by pixel. `DRAW_PICTURES=folder` keeps them.
#include "engine/draw/renderer.h"

#include "core/text.h"
#include "engine/draw/shader_texts.h"
#include "engine/scene/things.h"
#include "engine/text/font.h"
#include "engine/window/window.h"

#include <gtest/gtest.h>

#include <GLES3/gl3.h>

#include <cstdlib>
#include <fstream>

namespace {

constexpr int SIDE = 128;

MaterialRef paint(const Colour& colour) {
	auto m    = std::make_shared<Material>();
	m->albedo = colour;
	return m;
}

// An eye at the origin that looks along -z at a black sky, in plain light.
class Draw : public testing::Test {
protected:
	static void SetUpTestSuite() { _shared = new Device; }
	static void TearDownTestSuite() { delete _shared, _shared = nullptr; }

	void SetUp() override {
		if (_shared->window.headless()) GTEST_SKIP() << "no display";
		camera       = &scene.root().make<CameraNode>("Eye");
		camera->fov  = 90;
		scene.camera = camera;
		auto& air    = scene.environment;
		air.sky_top = air.sky_horizon = air.ground_horizon = air.ground_bottom = {0, 0, 0};
		air.ambient_energy = 0;
		air.fog            = false;
		air.tone           = Environment::Tone::Filmic;
		air.contrast = air.saturation = 1;
		quality.lightest  = true;
		quality.screen_aa = false;
		quality.soft_shadows = 0;
	}

	LightNode& sun(double energy, const Colour& colour = {}) {  // over the eye's shoulder, along -z
		auto& light  = scene.root().make<LightNode>("Sun", LightNode::Sun, colour, energy);
		return light;
	}
	MeshNode& piece(const Form& form, const MaterialRef& material, const Vec3& at = {0, 0, -5}, const Vec3& turn = Vec3{0}) {
		return scene.root().make<MeshNode>("Piece", form, material, at, turn);
	}
	const Texture& look(int width = SIDE) {
		_shared->renderer.draw(scene, quality, width, SIDE, covered);
		picture = Renderer::read_back(width, SIDE);
		EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
		if (const char* folder = std::getenv("DRAW_PICTURES"))
			std::ofstream(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + ".png", std::ios::binary) << png_bytes(picture);
		return picture;
	}
	std::vector<Rect> covered;  // px
	Colour middle() const { return picture.get(SIDE / 2, SIDE / 2); }
	int    count(bool (*is)(const Colour&)) const {
		int out = 0;
		for (int y = 0; y < SIDE; y++)
			for (int x = 0; x < SIDE; x++) out += is(picture.get(x, y));
		return out;
	}
	Font&   font() { return _shared->font; }
	Texture portrait(Scene& of, int side) { return _shared->renderer.portrait(of, side); }
	const Counters& counters() const { return _shared->renderer.last(); }

	Scene       scene;
	Quality     quality;
	CameraNode* camera = nullptr;
	Texture     picture;

private:
	struct Device {
		Input    input;
		Window   window{input, {.size = {SIDE, SIDE}}};
		Font     font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
		Renderer renderer{&font};
	};
	static inline Device* _shared = nullptr;
};

bool lit(const Colour& c) { return c.r + c.g + c.b > 0.1; }
bool red(const Colour& c) { return c.r > c.g * 2 + 0.1; }

}  // namespace

// Where Direct3D draws for the browser, a block with such a name would leave the world black.
TEST(Shaders, name_no_block_with_a_word_of_direct3d) {
	const std::string texts = lower(ShaderTexts::NUMBERS);
	for (const char* taken : {"asm", "buffer", "decl", "pass", "string", "technique", "texture2d", "pixelshader", "vertexshader"})
		EXPECT_FALSE(contains(texts, fill("uniform %s {", taken))) << taken;
}

TEST_F(Draw, forms_every_shape_to_its_size) {
	scene.environment.ambient_energy    = 1;
	scene.environment.ambient_sky_share = 0;
	// How many pixels an area of so many square metres covers at a distance of `depth` metres.
	auto metres = [](double area, double depth) { return area * (64 / depth) * (64 / depth); };
	struct {
		const char* what;
		Form        form;
		double      pixels;
	} cases[] = {
		{"box", Form::box({2, 1, 0.002}), metres(2, 5)},
		{"chamfered box", Form::bevel_box({2, 2, 0.2}, 0.05), metres(4, 4.95)},
		{"ball", Form::ball(1), metres(PI * 1.02, 4.9)},
		{"flat ball", Form::ball(1, 1, 16, 8), metres(PI / 2 * 1.02, 4.9)},
		{"tube", Form::tube(0.5, 0.5, 2), metres(2, 4.9)},
		{"cone", Form::tube(1, 0, 2), metres(2, 4.6)},
		{"limb", Form::limb(0.5, 3), metres(2 + PI / 4, 5)},
		{"wedge", Form::wedge({2, 2, 0.2}), metres(2, 4.95)},
	};
	for (auto& c : cases) {
		Node& node = piece(c.form, paint({1, 1, 1}));
		look();
		EXPECT_NEAR(count(lit), c.pixels, c.pixels * 0.12 + 12) << c.what;
		node.remove_now();
	}
	// A square faces up, so turned like this it shows its front. From behind it can't be seen.
	Node& square = piece(Form::square(2, 2), paint({1, 1, 1}), {0, 0, -5}, {90, 0, 0});
	look();
	EXPECT_NEAR(count(lit), metres(4, 5), 40);
	square.turn_x(-PI / 2);
	look();
	EXPECT_EQ(count(lit), 0);
}

TEST_F(Draw, keeps_who_stands_near_small_on_a_screen_held_upright) {
	sun(1);
	piece(Form::box({2, 4, 1}), paint({1, 1, 1}));
	auto high = [&](int width) {
		look(width);
		int rows = 0;
		for (int y = 0; y < SIDE; y++) rows += picture.get(width / 2, y).r > 0.3;
		return rows;
	};
	const int usual = high(SIDE);
	EXPECT_NEAR(usual, SIDE * 4 / 9, 3);  // the front is 4.5 m away, where the picture is 9 m high
	EXPECT_NEAR(high(SIDE / 2), usual / 1.4, 3);
}

TEST_F(Draw, reflects_energy_after_the_colours_are_linear) {
	// A grey surface that reflects a quarter of the light looks as bright under four suns as a white one under a single
	// sun.
	Node& white = piece(Form::box({4, 4, 1}), paint({1, 1, 1}));
	LightNode& light = sun(0.5, {1, 0.8, 0.4});
	look();
	Colour expected = middle();
	EXPECT_GT(expected.r, expected.g);
	EXPECT_GT(expected.g, expected.b);
	white.remove_now();
	piece(Form::box({4, 4, 1}), paint({0.5371, 0.5371, 0.5371}));
	light.energy = 2;
	look();
	for (auto part : {&Colour::r, &Colour::g, &Colour::b}) EXPECT_NEAR(middle().*part, expected.*part, 0.012);
}

TEST_F(Draw, draws_thousands_of_different_pieces_in_a_few_calls) {
	sun(1);
	for (int i = 0; i < 3000; i++) {
		double s = 0.1 + i % 7 * 0.02;
		Form forms[] = {Form::box({s, s, s}), Form::ball(s), Form::tube(s, s / 2, s)};
		auto m       = paint({i % 10 / 10.0, i % 13 / 13.0, i % 17 / 17.0});
		m->roughness = 0.5 + i % 5 / 10.0;
		piece(forms[i % 3], m, {i % 60 / 6.0 - 5, i / 60 / 5.0 - 5, -6 - i % 3});
	}
	look();
	EXPECT_LE(counters().draw_calls, 20);
	EXPECT_GT(counters().triangles, 30000);
}

TEST_F(Draw, keeps_layers_apart_at_150_metres) {
	sun(1).turn({radians(-90), 0, 0});
	camera->far = 480;
	piece(Form::box({60, 1, 60}), paint({0, 0, 1}), {0, -10.5, -150});
	piece(Form::square(50, 50), paint({1, 0, 0}), {0, -9.985, -150});  // 1.5 cm higher
	for (int i = 0; i < 12; i++) {
		camera->fov = 20;
		camera->at({i * 0.37, i * 0.11, i * 0.23});
		camera->turn({radians(-3.8), 0, 0});
		look();
		for (int x = 50; x < 78; x++) EXPECT_TRUE(red(picture.get(x, 64))) << "from place " << i << ", column " << x;
	}
}

TEST_F(Draw, puts_the_sky_behind_the_world_and_never_cuts_it) {
	sun(1);
	camera->far = 100;
	auto star      = paint({1, 0, 0});
	star->unshaded = true;
	MeshNode& far = piece(Form::ball(300), star, {0, 0, -800});
	look();
	EXPECT_FALSE(red(middle())) << "an ordinary piece ends at the far plane";
	far.showing.sky = true;
	look();
	EXPECT_TRUE(red(middle()));
	piece(Form::box({10, 10, 1}), paint({0, 0, 1}), {0, 0, -90});
	look();
	EXPECT_FALSE(red(middle())) << "the world covers it";
}

TEST_F(Draw, ends_what_is_beyond_its_distance) {
	sun(1);
	MeshNode& wide = piece(Form::box({40, 4, 1}), paint({1, 0, 0}), {19, 0, -10});
	wide.showing.visibility_end = 10;
	look();
	EXPECT_TRUE(red(middle())) << "9.5 m to its nearest point, though 21 m to its middle";
	wide.at({19, 0, -11});
	look();
	EXPECT_FALSE(red(middle()));
}

TEST_F(Draw, fades_with_distance_as_a_whole_or_pixel_by_pixel) {
	auto wall      = paint({1, 0, 0});
	wall->unshaded = true;
	Node& shown    = piece(Form::box({2, 2, 0.02}), wall);
	auto share = [&](double away) {  // which share of the light, or of the pixels, is left at this distance
		shown.at({0, 0, -away});
		look();
		double side = 128 / away, light = 0;
		for (int y = 0; y < SIDE; y++)
			for (int x = 0; x < SIDE; x++) light += picture.get(x, y).r;
		return std::pair{light / (side * side), count(red) / (side * side)};
	};
	wall->blend       = Material::Blend::Alpha;
	wall->alpha_begin = 4, wall->alpha_end = 8;
	double whole = share(3.5).first;
	EXPECT_NEAR(whole, 1, 0.12);
	EXPECT_NEAR(share(6).first, whole / 2, 0.08);
	EXPECT_NEAR(share(6).second, 1, 0.1) << "all of its pixels are half clear";
	EXPECT_EQ(share(8.1).second, 0);

	wall->blend        = Material::Blend::Opaque;
	wall->alpha_begin  = wall->alpha_end = 0;
	wall->dither_begin = 4, wall->dither_end = 8;
	EXPECT_NEAR(share(3.5).second, 1, 0.1);
	EXPECT_NEAR(share(6).second, 0.5, 0.12) << "half of its pixels are whole";
	EXPECT_EQ(share(8.1).second, 0);
}

TEST_F(Draw, clears_what_stands_between_eye_and_player) {
	auto wall      = paint({1, 0, 0});
	wall->unshaded = true;
	Node& shown    = piece(Form::box({2, 2, 0.02}), wall);
	auto share = [&](double away) {  // which share of its pixels is left at this distance
		shown.at({0, 0, -away});
		look();
		double side = 128 / away;
		return count(red) / (side * side);
	};
	EXPECT_NEAR(share(3.5), 1, 0.1) << "nobody stands behind it";
	scene.character_pos = {0, 0, -5};
	EXPECT_LT(share(3.5), 0.7) << "it hides the player";
	EXPECT_FALSE(red(middle()));
	EXPECT_NEAR(share(6), 1, 0.1) << "it stands behind the player";
	scene.character_pos = {0, 2, -5};
	EXPECT_NEAR(share(3.5), 1, 0.1) << "it reaches to the player's knees";
	scene.character_pos = {0, 0, -0.3};
	EXPECT_NEAR(share(3.5), 1, 0.1) << "who looks with the player's own eyes sees all of it";
	scene.character_pos = {0, 0, -5};
	shown.join("awning");
	EXPECT_EQ(share(3.5), 0) << "a roof's cloth would be dots before the eye";
	scene.root().join("player");
	EXPECT_NEAR(share(3.5), 1, 0.1) << "it is worn by the player";
}

TEST_F(Draw, shows_a_foe_through_the_player_and_nothing_else) {
	auto paint_plainly = [](const Colour& colour) {
		auto plain      = paint(colour);
		plain->unshaded = true;
		return plain;
	};
	Node& player = scene.root().make<Node>("Player");
	player.join("player");
	player.make<MeshNode>("Body", Form::box({3, 3, 0.1}), paint_plainly({0, 0, 1}), Vec3{0, 0, -5});
	scene.foe = piece(Form::box({1.4, 1.4, 0.1}), paint_plainly({1, 0, 0}), {0, 0, -7});
	piece(Form::box({0.5, 0.5, 0.1}), paint_plainly({1, 1, 1}), {0, 0.35, -6});  // hides a part of the foe
	piece(Form::box({30, 30, 0.1}), paint_plainly({1, 1, 1}), {0, 0, -9});
	for (int msaa : {0, 2}) {
		quality.msaa = msaa;
		scene.foe_shows = 0;
		look();
		EXPECT_EQ(count(red), 0);
		const Texture solid = picture;
		scene.foe_shows = 1;
		look();
		EXPECT_GT(picture.get(SIDE / 2, SIDE / 2 + 4).r, 0.3);
		for (Vec2 at : {Vec2{14, 0}, Vec2{0, -4}}) {  // px from the middle: the wall behind, what stands before the foe
			const int x = SIDE / 2 + int(at.x), y = SIDE / 2 + int(at.y);
			EXPECT_EQ(picture.get(x, y), solid.get(x, y)) << at.x << " " << at.y;
		}
	}
}

TEST_F(Draw, lays_see_through_things_over_each_other_from_far_to_near) {
	sun(1);
	auto glass = [](const Colour& c) {
		auto m      = paint(c);
		m->unshaded = true;
		m->blend    = Material::Blend::Alpha;
		return m;
	};
	// These are added in the wrong order, with the solid wall last.
	piece(Form::box({4, 4, 0.1}), glass({1, 0, 0, 0.9}), {0, 0, -3});
	piece(Form::box({4, 4, 0.1}), glass({0, 1, 0, 0.9}), {0, 0, -4});
	piece(Form::box({20, 20, 0.1}), paint({1, 1, 1}), {0, 0, -9});
	look();
	EXPECT_TRUE(red(middle()));
	EXPECT_GT(middle().g, 0) << "the rest shines through";
}

TEST_F(Draw, lets_own_surfaces_move_and_share_a_draw) {
	auto code  = std::make_shared<const ShaderCode>(ShaderCode{
		"test", "void move(inout vec3 point, inout vec3 shift) { point.x += sway; shift.y += origin.z + 6.0; }",
		"uniform bool dark; void surface(inout Surface s) { s.albedo = dark ? vec3(0.0) : tint * season_tint.rgb * colour.rgb; }", false, true, false,
		{"float sway", "vec3 tint"}});
	auto wearing = [&](double sway, const Colour& tint) {
		auto m    = std::make_shared<Material>();
		m->shader = code;
		m->set("sway", sway);
		m->set("tint", tint);
		return m;
	};
	piece(Form::box({0.6, 0.6, 0.1}), wearing(-2, {1, 0, 0}));
	piece(Form::box({0.6, 0.6, 0.1}), wearing(2, {0, 1, 0}));
	look();
	int calls = counters().draw_calls;
	int y = SIDE / 2 - 64 / 5;  // one metre up, because `shift` is measured in the world
	EXPECT_TRUE(red(picture.get(SIDE / 2 - 26, y)));
	EXPECT_GT(picture.get(SIDE / 2 + 26, y).g, 0.5);
	EXPECT_FALSE(lit(middle()));
	piece(Form::box({0.6, 0.6, 0.1}), wearing(0, {0, 0, 1}));
	look();
	EXPECT_EQ(counters().draw_calls, calls);
	scene.season_tint = {0, 1, 1, 1};
	look();
	EXPECT_FALSE(lit(picture.get(SIDE / 2 - 26, y)));
}

TEST_F(Draw, moves_each_instance_of_a_batch_by_its_own_place) {
	auto grass    = paint({1, 1, 1});
	grass->shader = std::make_shared<const ShaderCode>(ShaderCode{
		"grass", "void move(inout vec3 point, inout vec3 shift) { shift.y = 0.5 * origin.x; }",
		"void surface(inout Surface s) { s.albedo = colour.rgb; }", false, true, false, {}});
	auto& field = scene.root().make<BatchNode>("Field", Form::box({0.6, 0.6, 0.1}), grass);
	field.at({0, 0, -5});
	auto at = [](double x, double size, const Colour& colour) { return BatchNode::Instance(placement({x, 0, 0}, Vec3{0}, Vec3{size}), colour); };
	field.set({at(-2, 1, {1, 0, 0}), at(0, 1, {0, 1, 0}), at(2, 0, {1, 0, 0})});
	look();
	EXPECT_TRUE(red(picture.get(SIDE / 2 - 26, SIDE / 2 + 13))) << "a metre down";
	EXPECT_GT(middle().g, 0.5);
	EXPECT_NEAR(count(red), 59, 15) << "an instance of size 0 isn't seen";
	field.set({});
	look();
	EXPECT_EQ(count(lit), 0);
}

TEST_F(Draw, shows_the_same_things_at_every_quality) {
	sun(1).shadow = true;
	piece(Form::box({20, 20, 1}), paint({0.3, 0.6, 0.9}), {-10, 0, -10});  // far behind the left half of the pane
	piece(Form::box({20, 20, 1}), paint({0.3, 0.6, 0.9}), {10, 0, -6});    // close behind the right one
	auto water    = paint({1, 1, 1});
	water->blend  = Material::Blend::Alpha;
	water->shader = std::make_shared<const ShaderCode>(ShaderCode{
		"pane", "", "void surface(inout Surface s) { s.albedo = vec3(1.0, 0.0, 0.0); s.alpha = step(2.0, scene_depth() - depth); }", true, true, false, {}});
	piece(Form::box({8, 8, 0.01}), water);
	struct { const char* what; Quality quality; } cases[] = {
		{"light", {.screen_aa = false, .lightest = true}},
		{"small", {.render_scale = 0.6}},
		{"all", {.msaa = 2, .shadow_splits = 4, .soft_shadows = 5, .lamp_shadows = true}},
		{"all, small", {.render_scale = 0.72, .msaa = 2, .screen_aa = false}},
	};
	for (auto& c : cases) {
		quality = c.quality;
		look();
		EXPECT_TRUE(red(picture.get(SIDE / 4, SIDE / 2))) << c.what << ": deep water";
		Colour shallow = picture.get(SIDE * 3 / 4, SIDE / 2);
		EXPECT_GT(shallow.b, shallow.g) << c.what;
		EXPECT_GT(shallow.g, shallow.r + 0.1) << c.what;
	}
}

TEST_F(Draw, keeps_the_evening_sky_free_of_bands) {
	scene.environment.sky_top     = {0.3, 0.3, 0.35};
	scene.environment.sky_horizon = {0.36, 0.33, 0.35};
	for (bool glow : {true, false}) {
		scene.environment.glow = scene.environment.ambient_occlusion = glow;
		quality     = {.screen_aa = true};
		camera->fov = 20;  // each row of pixels has one colour, but for the grain
		camera->turn({radians(30), 0, 0});
		look();
		int mixed = 0;
		for (int y = 0; y < SIDE; y++)
			for (int x = 1; x < SIDE; x++) mixed += picture.get(x, y) != picture.get(x - 1, y);
		EXPECT_GT(mixed, SIDE * SIDE / 5) << glow;
	}
}

// Rounding can make two directions more than alike.
TEST_F(Draw, leaves_no_hole_in_the_middle_of_the_sun) {
	LightNode& light       = sun(1);
	scene.environment.tone = Environment::Tone::Agx;
	camera->fov            = 10;
	const double pixel     = std::tan(radians(5)) / SIDE;  // from the picture's middle, which lies between pixels, to that of the next one
	for (int i = 0; i < 50; i++) {
		light.turn({-0.016 * i, i + PI, 0});
		camera->turn({0.016 * i + pixel, i + pixel, 0});
		look();
		for (int y = -1; y <= 1; y++)
			for (int x = -1; x <= 1; x++) EXPECT_GT(picture.get(SIDE / 2 + x, SIDE / 2 + y).g, 0.5) << i;
	}
}

TEST_F(Draw, casts_shadows_and_lights_lamps) {
	LightNode& light = sun(1);
	light.turn({radians(-90), 0, 0});
	light.shadow            = true;
	quality.shadow_distance = 60;
	piece(Form::box({30, 0.2, 30}), paint({1, 1, 1}), {0, -2, -8});
	look();
	Colour bright = picture.get(SIDE / 2, SIDE * 3 / 4);
	piece(Form::box({3, 0.2, 3}), paint({1, 1, 1}), {0, 5, -4});
	look();
	Colour shade = picture.get(SIDE / 2, SIDE * 3 / 4);
	EXPECT_GT(bright.r, 0.5);
	EXPECT_LT(shade.r, 0.05);

	Node& bearer = scene.root().make<Node>("Bearer");
	auto& lamp   = bearer.make<LightNode>("Lamp", LightNode::Point, Colour{1, 0, 0}, 2, 6);
	lamp.at({0, -0.5, -4});
	look();
	EXPECT_TRUE(red(picture.get(SIDE / 2, SIDE * 3 / 4)));
	bearer.visible = false;
	look();
	EXPECT_FALSE(red(picture.get(SIDE / 2, SIDE * 3 / 4)));
	lamp.burns_alone = true;
	look();
	EXPECT_TRUE(red(picture.get(SIDE / 2, SIDE * 3 / 4)));
	lamp.visible = false;
	look();
	EXPECT_FALSE(red(picture.get(SIDE / 2, SIDE * 3 / 4)));
}

TEST_F(Draw, keeps_far_shadows_still_while_their_maps_are_renewed) {
	LightNode& light = sun(2);
	light.turn({radians(-50), radians(30), 0});
	light.shadow            = true;
	quality.shadow_distance = 70;
	camera->at({0, 12, 0});
	camera->turn({radians(-25), 0, 0});
	piece(Form::box({200, 0.2, 200}), paint({1, 1, 1}), {0, 0, 0});
	for (int i = 0; i < 60; i++) piece(Form::box({1.5, 4, 1.5}), paint({1, 0.5, 0.3}), {i % 10 * 7.0 - 31, 2, -5 - i / 10 * 9.0});
	Texture first = look();
	for (int i = 0; i < 14; i++) EXPECT_EQ(look().rgba, first.rgba) << "frame " << i;

	// A step to the side shifts the maps by whole pixels at most: shadows stay where they are.
	int  changed = 0;
	camera->at({0.001, 12, 0});
	look();
	for (size_t i = 0; i < first.rgba.size(); i++) changed += std::abs(first.rgba[i] - picture.rgba[i]) > 40;
	EXPECT_LT(changed, SIDE * SIDE / 100);
}

TEST_F(Draw, lets_a_lamp_throw_shadows_down) {
	piece(Form::box({30, 0.2, 30}), paint({1, 1, 1}), {0, -2, -8});
	piece(Form::ball(0.2), paint({1, 1, 1}), {0, 3, -4});  // the lamp's own glass must cast no shadow
	auto& lamp  = scene.root().make<LightNode>("Lamp", LightNode::Point, Colour{}, 8, 12);
	lamp.shadow = true;
	lamp.at({0, 3, -4});
	auto below = [&] { return look().get(SIDE / 2, SIDE * 3 / 4 + 1).r; };  // 4 m ahead on the ground
	quality.lamp_shadows = true;
	double open = below();
	EXPECT_GT(open, 0.3);
	piece(Form::box({1, 0.1, 1}), paint({1, 1, 1}), {0, 1, -4});
	EXPECT_LT(below(), 0.05);
	EXPECT_GT(picture.get(SIDE / 2 + 40, SIDE * 3 / 4 + 1).r, 0.1) << "beside it";
	quality.lamp_shadows = false;
	EXPECT_NEAR(below(), open, 0.02);
	int calls   = counters().draw_calls;
	lamp.shadow = false;
	look();
	EXPECT_EQ(counters().draw_calls, calls) << "nothing is drawn for shadows that nobody sees";
}

TEST_F(Draw, loses_a_far_lamp_in_daylight_only) {
	piece(Form::box({40, 40, 1}), paint({1, 1, 1}), {0, 0, -75});
	scene.root().make<LightNode>("Lamp", LightNode::Point, Colour{1, 0, 0}, 20, 12).at({0, 0, -72});
	look();
	EXPECT_TRUE(red(middle()));
	sun(3).turn({radians(-90), 0, 0});
	look();
	EXPECT_FALSE(red(middle()));
}

TEST_F(Draw, throws_the_same_shadow_whatever_stands_beside) {
	LightNode& light = sun(1);
	light.turn({radians(-90), 0, 0});
	light.shadow = true;
	auto leaf    = paint({1, 1, 1});
	leaf->cull   = Material::Cull::None;
	leaf->shader = std::make_shared<const ShaderCode>(ShaderCode{"leaf", "void move(inout vec3 point, inout vec3 shift) {}", "void surface(inout Surface s) {}", false, false, true, {}});
	Node& tree   = piece(Form::square(1, 1), leaf, {6, 2, -8});
	piece(Form::box({30, 0.2, 30}), paint({1, 1, 1}), {0, -2, -8});
	piece(Form::square(3, 3), paint({1, 1, 1}), {0, 5, -4}, {180, 0, 0});  // the sun shines on its back
	double beside = look().get(SIDE / 2, SIDE * 3 / 4).r;
	tree.remove_now();
	EXPECT_NEAR(look().get(SIDE / 2, SIDE * 3 / 4).r, beside, 0.02);
}

TEST_F(Draw, turns_the_instances_of_a_batch_to_the_eye) {
	auto card      = paint({1, 0, 0});
	card->unshaded = true;
	card->facing   = Material::Facing::CameraKeepScale;
	auto& cards    = scene.root().make<BatchNode>("Cards", Form::box({1, 1, 0.01}), card);
	cards.set({BatchNode::Instance(placement({0, 0, -5}, Vec3{0}, Vec3{1}))});
	look();
	int whole = count(red);
	EXPECT_GT(whole, 100);
	camera->at({5, 0, -5});
	camera->turn_y(PI / 2);
	look();
	EXPECT_NEAR(count(red), whole, 20);
}

TEST_F(Draw, sets_labels_over_everything_or_behind_it) {
	piece(Form::box({6, 6, 0.1}), paint({1, 1, 1}), {0, 0, -5});
	auto& label     = scene.root().make<LabelNode>("Name", "■■", Vec3{0, 0, -8});
	label.font_size = 88;
	label.pixel     = 0.03;
	label.colour    = label.outline_colour = {1, 0, 0};
	look();
	EXPECT_GT(count(red), 100);
	label.over_everything = false;
	look();
	EXPECT_EQ(count(red), 0);
	label.over_everything        = true;
	label.showing.visibility_end = 7;
	look();
	EXPECT_EQ(count(red), 0);
}

TEST_F(Draw, lays_speech_on_a_plate_that_stays_in_the_picture) {
	auto& speech     = scene.root().make<LabelNode>("Bubble", "가나다라마바사 아자차카타파하", Vec3{0, 3.2, -8});  // near the upper edge
	speech.font_size = 44;
	speech.pixel     = 0.01;
	speech.outline   = 0;
	speech.plate     = {1, 0, 0};
	look();
	const int whole = count(red);
	EXPECT_GT(whole, 400);
	speech.at({0, 0, -8});
	look();
	EXPECT_NEAR(count(red), whole, 0.02 * whole) << "nothing of it was cut";
	speech.at({60, 0, -8});
	look();
	EXPECT_EQ(count(red), 0) << "who isn't in the picture";
}

TEST_F(Draw, keeps_the_name_of_somebody_close_small) {
	auto& label     = scene.root().make<LabelNode>("Name", "■", Vec3{0, 0, -1.1});
	label.font_size = 88;
	label.pixel     = 0.03;
	label.colour    = label.outline_colour = {1, 0, 0};
	look();
	EXPECT_GT(count(red), 50);
	EXPECT_LT(count(red), 40 * 40);  // without the limit, the letters would fill the picture in any font
}

TEST_F(Draw, sets_the_letters_of_a_sign_no_wider_on_a_phone) {
	auto& sign     = scene.root().make<LabelNode>("Sign", "가나", Vec3{0, 0, -8});
	sign.gives_way = true;
	sign.pixel     = 0.03;
	Texture wide = look();
	EXPECT_GT(count(lit), 20);
	font().smallest = 30;  // on a screen of few pixels the UI's letters get larger, but these must not
	EXPECT_EQ(look().rgba, wide.rgba);
	font().smallest = 1;
}

TEST_F(Draw, lets_the_nearer_sign_stand_where_two_would_overlap) {
	auto& near = scene.root().make<LabelNode>("Near", "■■", Vec3{0, 0, -6});
	auto& far  = scene.root().make<LabelNode>("Far", "■■", Vec3{0, 0, -8});
	near.colour = {1, 0, 0}, far.colour = {0, 1, 0};
	for (auto* sign : {&near, &far}) sign->font_size = 88, sign->pixel = 0.03, sign->gives_way = true;
	auto green = [](const Colour& c) { return c.g > 0.6 && c.r < 0.4; };
	look();
	EXPECT_GT(count(red), 30);
	EXPECT_EQ(count(green), 0);
	near.pixel = 0.001;  // a label that is too small to be read makes room for others
	look();
	EXPECT_EQ(count(red), 0);
	EXPECT_GT(count(green), 30);
	near.pixel = 0.03, near.room = 0.2;  // and so does a label that has become wider than its sign
	look();
	EXPECT_EQ(count(red), 0);
	EXPECT_GT(count(green), 30);
}

TEST_F(Draw, keeps_names_and_speech_clear_of_the_ui) {
	auto& sign     = scene.root().make<LabelNode>("Sign", "■■", Vec3{0, 0, -8});
	sign.gives_way = true;
	sign.font_size = 88, sign.pixel = 0.03, sign.colour = {1, 0, 0};
	look();
	EXPECT_GT(count(red), 30);
	covered = {{0, 0, SIDE, SIDE}};
	look();
	EXPECT_EQ(count(red), 0);

	covered = {{0, 0, SIDE / 2 + 1, SIDE}};
	sign.plate = {1, 0, 0}, sign.gives_way = false, sign.text = "가", sign.pixel = 0.003;
	look();
	EXPECT_GT(count(red), 50);
	for (int y = 0; y < SIDE; y++) EXPECT_FALSE(red(picture.get(SIDE / 2, y))) << y;
}

TEST_F(Draw, lays_snow_on_what_looks_up) {
	sun(1).turn({radians(-60), 0, 0});
	camera->at({0, 4, 0});
	camera->turn({radians(-30), 0, 0});
	auto roof       = paint({0.5, 0, 0});
	roof->snowed_on = true;
	piece(Form::box({20, 1, 20}), roof, {0, 0, -6});
	look();
	EXPECT_LT(middle().g, 0.05);
	scene.snow = 1;
	look();
	EXPECT_GT(middle().g, 0.4);
}

TEST_F(Draw, takes_portraits_before_nothing) {
	look();  // draws a frame of the world first, because the portrait must not change the next one
	Scene own;
	auto& eye  = own.root().make<CameraNode>("Eye");
	eye.at({0, 0, 5});
	eye.tall   = 2;
	own.camera = &eye;
	own.environment.tone           = Environment::Tone::Plain;
	own.environment.ambient_energy = 1;
	own.environment.ambient_sky_share = 0;
	own.environment.ambient        = {1, 1, 1};
	own.root().make<MeshNode>("Apple", Form::box({1, 1, 1}), paint({1, 0, 0}));
	auto glass   = paint({0, 0, 1, 0.5});
	glass->blend = Material::Blend::Alpha;
	own.root().make<MeshNode>("Glass", Form::box({0.4, 2, 0.1}), glass, Vec3{0.8, 0, 0});
	Texture icon = portrait(own, 32);
	ASSERT_EQ(icon.width, 32);
	EXPECT_EQ(icon.get(1, 1).a, 0);
	EXPECT_NEAR(icon.get(16, 16).a, 1, 0.01);
	EXPECT_NEAR(icon.get(16, 16).r, 1, 0.03);
	EXPECT_NEAR(icon.get(16, 16).g, 0, 0.03);
	EXPECT_NEAR(icon.get(29, 16).a, 0.5, 0.03);
	EXPECT_NEAR(icon.get(29, 16).b, 1, 0.05);
	EXPECT_EQ(icon.get(16, 6).a, 0) << "half a metre up ends the apple at any distance";
	EXPECT_NEAR(icon.get(16, 9).a, 1, 0.01);
}

TEST_F(Draw, lets_it_snow_at_once_where_one_has_warped) {
	auto& snow     = scene.root().make<EmitterNode>("Snow");
	snow.material  = paint({1, 0, 0});
	snow.material->unshaded = true;
	snow.material->facing   = Material::Facing::CameraKeepScale;
	snow.material->blend    = Material::Blend::Alpha;
	snow.amount    = 200;
	snow.box       = {4, 4, 4};
	snow.emitting  = true;
	for (double x : {0, 500}) {
		camera->at({x, 0, 0});
		snow.at({x, 0, -8});
		look();
		EXPECT_GT(count(red), 50) << x;
	}
}

TEST_F(Draw, bursts_once_and_fades_out) {
	auto& spray    = scene.root().make<EmitterNode>("Sparks");
	auto  spark    = paint({1, 1, 1});
	spark->unshaded = spark->vertex_colour = true;
	spark->blend    = Material::Blend::Alpha;
	spark->facing   = Material::Facing::CameraKeepScale;
	spray.material  = spark;
	spray.at({0, 0, -5});
	spray.amount   = 40;
	spray.lifetime = 1;
	spray.box      = Vec3{0.25};
	spray.direction = {0, 1, 0};
	spray.speed_min = spray.speed_max = 1;
	spray.young    = {1, 0, 0};
	spray.old      = {1, 0, 0, 0};
	look();
	EXPECT_EQ(count(red), 0);
	spray.burst();
	look();
	EXPECT_GT(count(red), 20);
	EXPECT_TRUE(spray.bursting());
	scene.update(0.2);
	spray.at({0, 0, 50});  // the emitter has moved, but what it has sent out stays where it is
	look();
	EXPECT_GT(count(red), 20);
	for (int i = 0; i < 5; i++) scene.update(0.2), look();
	EXPECT_EQ(count(red), 0);
	EXPECT_FALSE(spray.bursting());

	spray.at({0, 0, -5});
	spray.burst();
	for (int i = 0; i < 6; i++) scene.update(0.2);  // the window was hidden for so long that nothing was drawn
	look();
	EXPECT_EQ(count(red), 0);
}

TEST_F(Draw, draws_surfaces_of_different_pictures_together) {
	sun(1);
	auto tile = [](int side, const Colour& colour) {
		auto out = std::make_shared<Texture>(side, side);
		for (int y = 0; y < side; y++)
			for (int x = 0; x < side; x++) out->set(x, y, colour);
		return out;
	};
	auto wearing = [&](const TextureRef& picture) {
		auto m            = paint({1, 1, 1});
		m->albedo_texture = picture;
		return m;
	};
	piece(Form::box({1, 1, 0.1}), paint({1, 1, 1}), {0, 3, -5});
	look();
	int  calls = counters().draw_calls;
	auto cloth = tile(64, {1, 0, 0});
	piece(Form::box({1, 1, 0.1}), wearing(cloth), {-2, 0, -5});
	piece(Form::box({1, 1, 0.1}), wearing(tile(512, {0, 1, 0})), {2, 0, -5});
	look();
	EXPECT_EQ(counters().draw_calls, calls);
	EXPECT_TRUE(red(picture.get(SIDE / 2 - 26, SIDE / 2)));
	EXPECT_GT(picture.get(SIDE / 2 + 26, SIDE / 2).g, 0.5);

	for (int i = 0; i < 64 * 64; i++) cloth->set(i % 64, i / 64, {0, 0, 1});
	cloth->revision++;
	look();
	EXPECT_GT(picture.get(SIDE / 2 - 26, SIDE / 2).b, 0.5) << "it was painted over";

	auto sign     = tile(48, {0, 1, 0});  // 48 pixels are no power of two, so this picture can't be repeated
	sign->repeats = false;
	piece(Form::box({1, 1, 0.1}), wearing(sign), {0, 0, -5});
	look();
	EXPECT_GT(middle().g, 0.5);
	EXPECT_LT(middle().r, 0.2);
}

// What the best level alone shows. Each is looked at with and without.
struct Best : Draw {
	void SetUp() override {
		Draw::SetUp();
		if (IsSkipped()) return;
		quality = {};
		scene.environment.glow = false;
	}
	std::pair<Colour, Colour> without_and_with(bool& what, int x, int y) {
		Colour before = look().get(x, y);
		what          = true;
		return {before, look().get(x, y)};
	}
};

TEST_F(Best, mirrors_in_water_what_stands_behind_it) {
	sun(1);
	auto water    = paint({1, 1, 1});
	water->blend  = Material::Blend::Alpha;
	water->shader = std::make_shared<const ShaderCode>(ShaderCode{
		"pond", "", "void surface(inout Surface s) { s.albedo = vec3(0.0, 0.0, scene_depth() * 0.0); s.roughness = 0.0; }", true, false, false, {}});
	piece(Form::square(60, 60), water, {0, -1, -20});
	piece(Form::box({60, 5, 1}), paint({1, 0, 0}), {0, -1, -30});  // too low to count as hills, which are mirrored at other levels, too
	auto [before, after] = without_and_with(scene.environment.mirrors, SIDE / 2, SIDE / 2 + 6);
	EXPECT_FALSE(red(before));
	EXPECT_TRUE(red(after));
}

TEST_F(Best, tints_the_floor_before_a_red_wall) {
	sun(2).turn({radians(-45), 0, 0});
	piece(Form::box({30, 1, 30}), paint({0.7, 0.7, 0.7}), {0, -2, 0});
	piece(Form::box({30, 8, 1}), paint({1, 0, 0}), {0, 0, -6});
	auto [before, after] = without_and_with(scene.environment.bounced_light, SIDE / 2, SIDE / 2 + 20);
	EXPECT_NEAR(before.r, before.g, 0.02);
	EXPECT_GT(after.r, after.g + 0.03);
}

TEST_F(Best, lets_mist_glow_round_a_lamp) {
	auto& lamp = scene.root().make<LightNode>("Lamp", LightNode::Point, Colour{1, 0.6, 0.2}, 4, 8);
	lamp.at({0, 0, -6});
	auto [before, after] = without_and_with(scene.environment.mist, SIDE / 2 + 6, SIDE / 2);
	EXPECT_LT(before.r, 0.1);
	EXPECT_GT(after.r, before.r + 0.1);
	EXPECT_LT(picture.get(2, 2).r, after.r - 0.1) << "far from it the night stays dark";
}

TEST_F(Best, puts_only_what_is_far_out_of_focus) {
	scene.environment.ambient_energy    = 1;
	scene.environment.ambient_sky_share = 0;
	scene.environment.soft_radius       = 0.03;
	quality.screen_aa                   = false;
	auto half_tones = [&](double away) {
		Node& wall = piece(Form::box({away, away, 0.1}), paint({1, 1, 1}), {0, 0, -away});
		look();
		double white = middle().r;
		int    out   = 0;
		for (int x = 0; x < SIDE; x++) out += std::abs(picture.get(x, SIDE / 2).r / white - 0.5) < 0.35;
		wall.remove_now();
		return out;
	};
	camera->far = 400;
	EXPECT_LE(half_tones(200), 2);
	scene.environment.soft_distance = true;
	EXPECT_GE(half_tones(200), 4);
	EXPECT_LE(half_tones(20), 2);
}
