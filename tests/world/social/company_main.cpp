// What one sees of a friend who plays in another world of this process, as twelve frames in a row:
// company FOLDER [lan|relay|bad] [part of a name …]
// "bad" is the relay over a line that loses, delays and swaps. "crowd" fills the plaza and tells what that costs.
#include "../../net/robot.h"
#include "../together.h"
#include "actors/people/remote_player.h"
#include "core/text.h"
#include "engine/draw/renderer.h"
#include "rules/home/building.h"
#include "world/land/warp_scene.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>

namespace {

constexpr int FRAMES = 12, WIDE = 480, HIGH = 360;  // px of one frame

struct Onlooker : Together {
	Renderer    renderer{&host.font};
	Scene&      scene = host.world->stage.scene;
	CameraNode& eye   = scene.root().make<CameraNode>("Onlooker");
	PlayerBody& body  = guest.world->stage.body;
	Player&     who   = guest.game.player;

	explicit Onlooker(const std::string& line) : Together("1", {.size = {WIDE * 2, HIGH * 2}}) {
		guest.world->session.start_new();
		who.state.name = "영희";
		eye.fov = 50;
		eye.far = host.world->stage.gfx.far_plane;
		if (line == "lan") return;
		host.net.host_online("ABC234");
		guest.net.join_online("ABC234");
		if (line == "bad") ether.loss = 0.1, ether.delay = 0.2, ether.jitter = 0.1;
	}

	void go(const Vec3& to, double yaw = 0) {
		for (WholeWorld* each : {&guest, &host}) each->world->warps.go(each->world->stage.terrain.snap(to + Vec3{0, 0, each == &host ? 9 : 0}, 1), yaw);
		pass(150);
	}
	void press(Key key, bool down) { guest.input.push(down ? key_down(key) : key_up(key)); }

	RemotePlayer* seen() { return host.world->peers.body(GUEST); }

	Texture frame() {
		if (Node* friends = seen()) {
			const Vec3 at = friends->world_at(), from = at + Vec3{3.2, 0.7, 3.4}, way = at - from;
			eye.at(from);
			eye.turn({std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(-way.x, -way.z), 0});
		}
		scene.camera = &eye;
		renderer.draw(scene, host.world->stage.quality, WIDE, HIGH);
		return Renderer::read_back(WIDE, HIGH);
	}
};

constexpr struct {
	const char* name;
	double      seconds;
	Vec3        place;
	void (*act)(Onlooker&, int frame);  // of 60 a second
} SCENES[] = {
	{"walk", 1.2, {0, 0, 14}, [](Onlooker& o, int) { o.press(Key::W, true); }},
	{"run", 1.2, {0, 0, 60}, [](Onlooker& o, int) { o.press(Key::W, true); o.press(Key::Shift, true); }},
	{"turn", 2.4, {0, 0, 14}, [](Onlooker& o, int) { o.press(Key::W, true); o.guest.controls.turn({0.04, 0}); }},
	{"hills", 2.4, {900, 0, -640}, [](Onlooker& o, int) { o.press(Key::W, true); }},
	{"jump", 1.2, {0, 0, 14}, [](Onlooker& o, int frame) { o.press(Key::W, true); o.press(Key::Space, frame < 20); }},
	{"roll", 1, {0, 0, 14}, [](Onlooker& o, int frame) { if (frame < 2) o.press(Key::E, !frame); }},
	{"strike", 1.4, {0, 0, 14}, [](Onlooker& o, int) { o.guest.input.press(Action::Attack, false); }},
	{"guard", 1, {0, 0, 14}, [](Onlooker& o, int) { o.press(Key::E, true); }},
	{"wave", 2.4, {0, 0, 14}, [](Onlooker& o, int frame) { if (!frame) o.guest.net.tell(o.guest.net.calls.emote, EVERYBODY, 0); }},
	{"talk", 1, {0, 0, 14}, [](Onlooker& o, int frame) { if (!frame) o.guest.world->chat.submit("안녕! 같이 멧돼지 잡으러 갈래?"); }},
	{"swim", 2.4, {720, 0, 200}, [](Onlooker& o, int) { o.press(Key::W, true); }},
	{"dive", 2.4, {720, 0, 200}, [](Onlooker& o, int) { o.press(Key::Shift, true); }},
	{"shore", 6, {648, 0, 150}, [](Onlooker& o, int) { o.press(Key::D, true); }},
	{"ride", 1.6, {0, 0, 60}, [](Onlooker& o, int frame) {
		if (!frame) o.who.add_item("horse_whistle"), o.guest.world->mount.toggle();
		o.press(Key::W, true);
	}},
	{"fish", 1, {0, 0, 14}, [](Onlooker& o, int) { o.body.line_out = true; }},
};

void save(const std::string& path, const Texture& picture) {
	std::ofstream(path, std::ios::binary) << png_bytes(picture);
	std::printf("%s\n", path.c_str());
}

void paste(Texture& sheet, const Texture& picture, int x, int y) {
	for (int row = 0; row < picture.height; row++)
		std::copy_n(&picture.rgba[size_t(row * picture.width) * 4], size_t(picture.width) * 4, &sheet.rgba[size_t((y + row) * sheet.width + x) * 4]);
}

void play_scene(Onlooker& o, const std::string& path, auto& scene) {
	o.go(scene.place);
	o.host.set_time(0, 11);
	Texture sheet(WIDE * 4, HIGH * FRAMES / 4);
	const int last = int(scene.seconds * 60);
	for (int frame = 0, taken = 0; taken < FRAMES; frame++) {
		if (frame < last + 30) scene.act(o, frame);
		o.pass(1);
		if (frame < 20 || (frame - 20) * (FRAMES - 1) < taken * last) continue;  // a friend's actions are seen some frames after they have begun
		paste(sheet, o.frame(), WIDE * (taken % 4), HIGH * (taken / 4));
		taken++;
	}
	for (Key key : {Key::W, Key::D, Key::E, Key::Shift, Key::Space}) o.press(key, false);
	o.guest.input.release(Action::Attack);
	o.body.line_out = false;
	if (o.body.riding) o.guest.world->mount.dismount();
	o.pass(30);
	save(path, sheet);
}

// Fills the plaza with twenty-nine friends, and prints how much time they take.
void crowd(Onlooker& o, const std::string& folder) {
	o.host.game.clock = {};  // the real one: this measures
	o.go({0, 0, 10});
	o.guest.net.leave();
	o.pass(60);
	o.scene.camera = &o.eye;
	o.eye.at({-6, 6, 27});
	o.eye.turn({-0.25, -0.3, 0});
	auto measure = [&] {
		o.host.set_time(0, 12);
		for (int i = 0; i < 3; i++) o.renderer.draw(o.scene, o.host.world->stage.quality, WIDE * 2, HIGH * 2);
		auto   begin = std::chrono::steady_clock::now();
		for (int i = 0; i < 120; i++) o.host.world->peers.tick(1 / 60.0);
		return std::pair{o.renderer.last().draw_calls, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count() / 120};
	};
	auto alone = measure();
	std::vector<std::unique_ptr<Robot>> robots;
	for (int i = 0; i < 29; i++) {
		robots.push_back(std::make_unique<Robot>(o.guest_door, i + 1, Vec3{0, 0, 10}));
		if (o.host.net.room_code().empty()) robots.back()->net.join_game("127.0.0.1");
		else robots.back()->net.join_online(o.host.net.room_code());
	}
	double most = 0;
	for (int i = 0; i < 400; i++) {
		o.ether.pass(1 / 60.0);
		for (auto& robot : robots) robot->live(1 / 60.0);
		auto begin = std::chrono::steady_clock::now();
		o.host.run(1);
		if (i > 30) most = std::max(most, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
	}
	auto full = measure();
	std::printf("%d here; draw calls %d alone, %d with them; their tick %.3f ms; longest frame while they came %.1f ms\n", o.host.net.player_count(), alone.first, full.first, full.second, most);
	save(folder + "/crowd.png", Renderer::read_back(WIDE * 2, HIGH * 2));
}

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: company FOLDER [lan|relay|bad] [part of a name …]\n"), 2;
	const std::string        folder = words[1], line = count > 2 ? words[2] : "lan";
	std::vector<std::string> parts(words + std::min(count, 3), words + count);
	std::filesystem::create_directories(folder);
	Onlooker o(line);
	if (o.host.window.headless()) return std::fprintf(stderr, "no display: run it under Xvfb\n"), 1;

	auto wanted = [&](std::string_view name) { return parts.empty() || std::any_of(parts.begin(), parts.end(), [&](auto& part) { return contains(name, part); }); };
	o.who.equipment[GearSlot::Hand]    = "iron_sword";
	o.who.equipment[GearSlot::Offhand] = "iron_kite_shield";
	o.who.equipment[GearSlot::Body]    = "iron_armor";
	o.who.equipment_changed();
	o.pass(60);
	for (auto& scene : SCENES)
		if (wanted(scene.name)) play_scene(o, fill("%s/%s_%s.png", folder, line, scene.name), scene);
	if (wanted("crowd")) crowd(o, folder);
}
