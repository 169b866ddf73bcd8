// Writes a sheet of the avatar's poses, to be judged by eye: poses [file.png] [right hand] [left hand] [armour]
// What hands hold and which armour lies on the body is said by keys: poses axe.png axe:iron shield:steel plate:dark
#include "engine/draw/renderer.h"
#include "engine/text/font.h"
#include "field.h"
#include "models/items/held_models.h"
#include "models/items/worn_models.h"
#include "rules/gear/held_items.h"
#include "rules/land/terrain.h"
#include "rules/movement/anim_pose.h"
#include "stage.h"

#include <cstdio>
#include <fstream>

namespace {

constexpr int WIDE = 210, HIGH = 250, COLUMNS = 8;

void swing(Field& f, const char* weapon, double seconds) {
	f.body->facts.weapon          = weapon;
	f.body->facts.attack_interval = Combat::attack_interval(weapon);
	f.click();
	f.run(seconds);
}
void emote(Field& f, const char* name, double share) {
	f.body->limbs.set_emote(AnimPose::emote_id(name), share);
	f.run(0.3);
}
void run(Field& f, double seconds) {
	f.press(Key::W);
	f.press(Key::Shift);
	f.run(seconds);
}

constexpr double DEEP = Terrain::WATER_Y - 8;

const struct {
	const char* name;
	double      floor;
	void (*act)(Field&);
} POSES[] = {
	{"stand", 0, [](Field& f) { f.run(0.5); }},
	{"walk", 0, [](Field& f) { f.press(Key::W); f.run(0.72); }},
	{"run", 0, [](Field& f) { run(f, 0.56); }},
	{"run", 0, [](Field& f) { run(f, 0.78); }},
	{"jump", 0, [](Field& f) { run(f, 0.5); f.press(Key::Space); f.run(0.3); }},
	{"roll", 0, [](Field& f) { run(f, 0.5); f.tap(Key::E); f.run(0.1); }},
	{"roll", 0, [](Field& f) { run(f, 0.5); f.tap(Key::E); f.run(0.18); }},
	{"roll", 0, [](Field& f) { run(f, 0.5); f.tap(Key::E); f.run(0.28); }},
	{"rolled", 0, [](Field& f) { run(f, 0.5); f.tap(Key::E); f.run(0.45); }},
	{"guard", 0, [](Field& f) { f.press(Key::E); f.run(0.5); }},
	{"struck", 0, [](Field& f) { f.press(Key::E); f.run(0.5); f.body->guard_impact(); f.run(0.06); }},
	{"sword back", 0, [](Field& f) { swing(f, "sword", 0.1); }},
	{"sword", 0, [](Field& f) { swing(f, "sword", 0.14); }},
	{"sword", 0, [](Field& f) { swing(f, "sword", 0.2); }},
	{"sword home", 0, [](Field& f) { swing(f, "sword", 0.3); }},
	{"spear back", 0, [](Field& f) { swing(f, "spear", 0.09); }},
	{"spear", 0, [](Field& f) { swing(f, "spear", 0.17); }},
	{"spear home", 0, [](Field& f) { swing(f, "spear", 0.3); }},
	{"greatsword back", 0, [](Field& f) { swing(f, "greatsword", 0.16); }},
	{"greatsword", 0, [](Field& f) { swing(f, "greatsword", 0.4); }},
	{"fist", 0, [](Field& f) { swing(f, "none", 0.14); }},
	{"other fist", 0, [](Field& f) { swing(f, "none", 0.5); swing(f, "none", 0.14); }},
	{"float", DEEP, [](Field& f) { f.body->warp_to({0, Terrain::WATER_Y + 0.5, 0}); f.run(1.5); }},
	{"swim", DEEP, [](Field& f) { f.body->warp_to({0, Terrain::WATER_Y + 0.5, 0}); f.press(Key::W); f.run(1.3); }},
	{"dive", DEEP, [](Field& f) { f.body->warp_to({0, Terrain::WATER_Y + 0.5, 0}); f.press(Key::W); f.run(1); f.press(Key::Shift); f.run(0.7); }},
	{"eat", 0, [](Field& f) { f.run(0.2); f.body->attacks.eat(); f.run(0.4); }},
	{"ride", 0, [](Field& f) { f.body->set_riding(true); f.run(0.5); }},
	{"wave", 0, [](Field& f) { emote(f, "wave", 0.3); }},
	{"dance", 0, [](Field& f) { emote(f, "dance", 0.12); }},
	{"sit", 0, [](Field& f) { emote(f, "sit", 0.5); }},
	{"clap", 0, [](Field& f) { emote(f, "clap", 0.3); }},
	{"laugh", 0, [](Field& f) { emote(f, "laugh", 0.3); }},
	{"bow", 0, [](Field& f) { emote(f, "bow", 0.5); }},
	{"angry", 0, [](Field& f) { emote(f, "angry", 0.06); }},
	{"heart", 0, [](Field& f) { emote(f, "heart", 0.5); }},
};

}  // namespace

int main(int count, char** words) {
	Proving::Screen screen(WIDE, HIGH);
	if (!screen) return std::puts("no display"), 1;
	Font     font(PACKAGE_DIR "/assets/fonts/Galmuri11.bdf");
	Renderer renderer(&font);
	int      rows = (int(std::size(POSES)) + COLUMNS - 1) / COLUMNS;
	Texture  sheet(WIDE * COLUMNS, HIGH * rows);
	int at = 0;
	for (auto& pose : POSES) {
		Field f({0, pose.floor, 0}, pose.floor);
		f.scene.root().make<MeshNode>("Ground", Form::box({60, 0.1, 60}), f.models.mat({0.5, 0.6, 0.4}), Vec3{0, pose.floor - 0.05, 0});
		if (pose.floor < Terrain::WATER_Y)
			f.scene.root().make<MeshNode>("Water", Form::square(60, 60), f.models.mat_glass({0.2, 0.45, 0.7, 0.6}), Vec3{0, Terrain::WATER_Y, 0});
		auto& sun = f.scene.root().make<LightNode>("Sun", LightNode::Sun, Colour{}, 2);
		sun.turn({-0.9, 0.7, 0});
		std::string right = count > 2 ? words[2] : "sword:steel", left = count > 3 ? words[3] : "shield:steel";
		attach_held(f.models, *f.body->limbs.rig.body, right, left);
		if (count > 4) {
			std::string          armour = words[4], tone = armour.substr(armour.find(':') + 1);
			PerSlot<std::string> gear;
			gear[GearSlot::Body] = armour, gear[GearSlot::Head] = "helm:" + tone, gear[GearSlot::Hands] = "gauntlet:" + tone, gear[GearSlot::Feet] = "boots:" + tone;
			attach_gear(f.models, *f.body->limbs.rig.body, gear);
		}
		f.body->limbs.shield     = left.starts_with("shield");
		f.body->limbs.left_empty = left == "none";
		f.body->limbs.two_handed = left == "none" && HeldItems::is_two_handed(HeldItems::split_key(right).shape);
		pose.act(f);
		auto& eye = f.scene.root().make<CameraNode>("Eye");
		Vec3  who = f.body->world_at();
		eye.at(who + Vec3{3.2, 0.9, -2.2});  // from its front right
		eye.turn({radians(-10), radians(125), 0});
		eye.fov        = 42;
		f.scene.camera = &eye;
		renderer.draw(f.scene, {}, WIDE, HIGH);
		Texture tile = Renderer::read_back(WIDE, HIGH);
		for (int y = 0; y < HIGH; y++)
			std::copy_n(&tile.rgba[size_t(y) * WIDE * 4], WIDE * 4,
			            &sheet.rgba[(size_t(at / COLUMNS * HIGH + y) * sheet.width + size_t(at % COLUMNS) * WIDE) * 4]);
		std::printf("%d.%d %s\n", at / COLUMNS + 1, at % COLUMNS + 1, pose.name);
		at++;
	}
	std::ofstream(count > 1 ? words[1] : "poses.png", std::ios::binary) << png_bytes(sheet);
}
