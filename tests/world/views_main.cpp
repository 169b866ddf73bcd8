// Looks at the world from fixed places and writes what it sees: views [folder] [part of a name] [light|0|1|2]
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <fstream>

#include "engine/draw/renderer.h"
#include "engine/text/font.h"
#include "stage.h"
#include "whole_world.h"

namespace {

constexpr struct {
	const char* name;
	double      from[3], at[3];  // heights over the ground
	int         season = 0;      // 0 spring .. 3 winter
} PLACES[] = {
	{"village", {14, 13, 44}, {-2, 2, 0}},
	{"plaza",   {-2, 2.2, 23}, {0, 2.5, 0}},
	{"forest",  {-52, 2.2, -74}, {-72, 2, -98}},
	{"marsh",   {-96, 2.5, 12}, {-122, 1, 12}},
	{"mine",    {58, 3, -78}, {60, 2, -112}},
	{"lake",    {648, 3, 150}, {720, 0, 200}},
	{"mountain", {900, 6, -640}, {1120, 20, -600}},
	{"bandits", {98, 3, -8}, {120, 1, -10}},
	{"frost",   {78, 3, -128}, {90, 1, -150}},
	{"coral",   {-38, 3, 156}, {-45, 1, 180}},
	{"clockwork", {-156, 3, 16}, {-180, 1, 18}},
	{"volcano", {-92, 3, -122}, {-108, 1, -144}},
	{"rift",    {-54, 3, 216}, {-60, 1, 240}},
	{"meadow",  {-24, 3, 96}, {-30, 1, 120}},
	{"rain",    {-2, 2.2, 23}, {0, 2.5, 0}, 1},
	{"snow",    {14, 13, 44}, {-2, 2, 0}, 3},
};
constexpr struct {
	const char* name;
	double      hour;
} HOURS[] = {{"dawn", 6.4}, {"noon", 12}, {"dusk", 19.2}, {"night", 22}};

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Two minutes at ten metres a second: how long each frame builds.
void walk(WholeWorld& whole) {
	World& world = *whole.world;
	for (Vec3 way : {Vec3{1, 0, 0}, Vec3{-0.6, 0, 0.8}}) {
		std::vector<double> took;
		world.warps.go(way * 60.0);
		for (int i = 0; i < 120 * 60; i++) {
			Vec3 at = way * (60 + i / 6.0);
			world.avatar.body()->warp_to({at.x, world.stage.terrain.height(at.x, at.z) + 1, at.z});
			double begin = now();
			whole.run(1);
			took.push_back(now() - begin);
		}
		std::sort(took.begin(), took.end());
		std::printf("toward %.1f %.1f: half of the frames %.2f ms, 99 %% %.2f ms, longest %.2f ms; %d nodes\n", way.x, way.z, took[took.size() / 2],
		            took[took.size() * 99 / 100], took.back(), world.stage.scene.node_count());
	}
}

}  // namespace

int main(int count, char** words) {
	std::string folder = count > 1 ? words[1] : ".", wanted = count > 2 ? words[2] : "", level = count > 3 ? words[3] : "1";
	Proving::Screen screen(1280, 720);
	if (!screen) return std::puts("no display"), 1;

	double     start = now();
	WholeWorld whole(level);
	World&     world = *whole.world;
	Scene&     scene = world.stage.scene;
	std::printf("booted in %.0f ms, %d nodes\n", now() - start, scene.node_count());
	if (wanted == "walk") return walk(whole), 0;

	Font        font(PACKAGE_DIR "/assets/fonts/Galmuri11.ttf");
	Renderer    renderer(&font);
	auto&       eye   = *scene.camera;
	auto        stand = [&](const double (&at)[3]) { return Vec3{at[0], world.stage.terrain.height(at[0], at[2]) + at[1], at[2]}; };
	const char* place_now = "";
	for (auto& place : PLACES) {
		for (auto& hour : HOURS) {
			std::string name = std::string(place.name) + "_" + hour.name;
			if (name.find(wanted) == std::string::npos) continue;
			if (place.season && std::string(hour.name) != "noon") continue;

			whole.set_time(place.season, hour.hour);
			Vec3 from = stand(place.from), at = stand(place.at);
			if (std::strcmp(place_now, place.name) != 0) {
				place_now = place.name;
				world.warps.go({place.from[0], 0, place.from[2]});
				world.avatar.body()->show_avatar(false);
				whole.run(400);
			}
			whole.run(60, 0.01);
			whole.set_time(place.season, hour.hour);
			whole.run(2);
			Vec3 way = at - from;
			eye.free_of_parent(true);
			eye.at(from);
			eye.turn({std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(-way.x, -way.z), 0});

			double took = 1e9;
			for (int i = 0; i < (place.season ? 14 : 3); i++) {
				double begin = now();
				renderer.draw(scene, world.stage.quality, 1280, 720);
				screen.finish();
				scene.time += 0.25;  // so that rain and snow are under way
				took = std::min(took, now() - begin);
			}
			auto& c = renderer.last();
			std::printf("%-16s %6.1f ms  %4d draws %8d triangles %6d nodes\n", name.c_str(), took, c.draw_calls, c.triangles, scene.node_count());
			std::fflush(stdout);
			std::ofstream(folder + "/" + name + ".png", std::ios::binary) << png_bytes(Renderer::read_back(1280, 720));
		}
	}
}
