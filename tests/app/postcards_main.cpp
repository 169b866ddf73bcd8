// Takes pictures of the running game: `postcards FOLDER [name …]`. Without names, of every view in the table.
#include "app/program.h"

#include "rules/settings/platform.h"
#include "rules/sky/game_time.h"

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>

namespace {

struct View {
	const char* name;
	Vec3        from;      // m above the ground there
	Vec3        to;        // the same
	double      hour;      // 0..24
	int         day = 1;   // 1..12: three days a season, spring first
};

constexpr View VIEWS[] = {
	{"plaza_noon",   {0, 3, 20},    {0, 1.5, 0},   12},
	{"plaza_dusk",   {14, 4, 16},   {0, 1.5, 0},   19},
	{"plaza_night",  {-14, 4, 16},  {0, 1.5, 0},   23},
	{"plaza_dawn",   {-18, 6, -12}, {0, 1.5, 0},   6},
	{"village_above",{60, 45, 60},  {0, 0, 0},     10},
	{"gate",         {0, 2.2, 45},  {0, 2, 90},    15},
	{"winter",       {20, 5, 24},   {0, 1, 0},     12, 11},
	{"autumn",       {20, 5, 24},   {0, 1, 0},     16, 8},
};

}  // namespace

int main(int count, char** words) {
	if (count < 2) return std::fprintf(stderr, "usage: postcards FOLDER [name …]\n"), 2;
	std::string folder = words[1];
	std::string user   = std::filesystem::temp_directory_path() / "morakan_postcards";
	std::filesystem::remove_all(user);
	std::filesystem::create_directories(user);
	std::filesystem::create_directories(folder);
	auto program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, user}, .title = false});

	bool ready = false;
	program->world.ready.connect([&] { ready = true; });
	auto began = std::chrono::steady_clock::now();
	auto since = [&] { return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count(); };
	while (!ready) program->frame(1 / 60.0);
	std::printf("booted in %.2f s\n", since());

	Scene& scene = program->world.stage.scene;
	auto&  eye   = scene.root().make<CameraNode>("Postcard");
	for (auto& view : VIEWS) {
		bool wanted = count == 2;
		for (int i = 2; i < count; i++) wanted |= std::string(words[i]) == view.name;
		if (!wanted) continue;
		auto ground = [&](Vec3 at) { return at + Vec3{0, program->world.stage.terrain.height(at.x, at.z), 0}; };
		Vec3 from = ground(view.from), to = ground(view.to), way = to - from;
		eye.at(from);
		eye.turn({std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(-way.x, -way.z), 0});
		eye.fov = 60;
		eye.far = program->world.stage.gfx.far_plane;
		program->world.stage.character().clock = GameTime::DAY_SECONDS * (view.day - 1 + view.hour / 24);
		for (int i = 0; i < 40; i++) {
			scene.camera = &eye;
			program->frame(1 / 20.0);
		}
		double before = since();
		constexpr int TIMED = 10;
		for (int i = 0; i < TIMED; i++) {
			scene.camera = &eye;
			program->frame(1 / 60.0);
		}
		auto picture = program->photograph();
		if (!picture) return std::fprintf(stderr, "no window: run it under Xvfb\n"), 1;
		std::ofstream(folder + "/" + view.name + ".png", std::ios::binary) << png_bytes(*picture);
		std::printf("%-16s %.0f ms a frame\n", view.name, (since() - before) * 1000 / TIMED);
	}
}
