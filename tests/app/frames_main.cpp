// Plays whole frames at fixed places and tells what one costs. Asks for lines "PLACE LEVEL FRAMES" (plaza, meadow, dungeon
// or the id of a zone, fighting its monsters; 0 is 아주 가볍게, 2 is 보통) and answers each with ms: of all processors together, and by the clock.
//     echo plaza 2 60 | build/frames [FOLDER for a picture of each]
// tools/compare_speed.mjs lets two builds of the game take turns at it.
#include "actors/monsters/monster_body.h"
#include "app/program.h"
#include "core/wall_clock.h"
#include "rules/dungeon/dungeon.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"

#include <GLES3/gl3.h>
#include <SDL.h>

#include <chrono>
#include <cmath>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

struct Place {
	Vec3   at;
	double yaw;
};

Place place_of(World& world, const std::string& name) {
	const GameData& data = world.stage.game.data;
	if (name == "meadow") return {world.stage.terrain.snap((*data.zones.begin()).origin + Vec3{0, 0, 8}, 1), 0};
	if (const Zone* zone = data.zones.find(name)) return {world.stage.terrain.snap(zone->origin, 1), 0};
	if (name != "dungeon") return {{4, 1, 18}, 0};
	const DungeonDef&    def    = *data.dungeons.begin();
	const DungeonLayout& layout = world.dungeons.of(def);
	const auto&          room   = layout.rooms.front();
	const Vec2           out    = step_of(layout.entrance_side), at = Vec2{room.cx, room.cz} + out * ((out.x != 0 ? room.hw : room.hd) - 4.5);
	return {Dungeon::origin(data, def) + Vec3{at.x, 1.3, at.y}, std::atan2(out.x, out.y)};
}

// Looks at the nearest monster. It stands behind the player's back then, as in most fights.
void face_foe(World& world) {
	double least = 1e9;
	for (auto& monster : world.monsters.all()) {
		const double far = world.monsters.from_me(monster->world_at());
		if (monster->dead() || far >= least) continue;
		least = far;
		const Vec3 way = monster->world_at() - world.stage.body.world_at();
		world.stage.body.camera.yaw(std::atan2(-way.x, -way.z));
	}
}

void go(Program& program, const std::string& place, int level) {
	auto play = [&](int frames) {
		for (int i = 0; i < frames; i++) program.frame(1 / 60.0);
	};
	while (program.game.platform.gfx_step() != level) program.game.platform.cycle_gfx();
	CharacterState& who = program.game.player.state;
	who.level = 100;  // nothing there kills them
	who.clock = GameTime::DAY_SECONDS * (1 + Daylight::t_of_hour(11));
	program.game.player.refresh_hp(true);
	program.world.sky.repaint();

	const Place to = place_of(program.world, place);
	program.world.ground.build_now(to.at);
	program.world.stage.body.warp_to(to.at, to.yaw);
	program.world.look_around();
	program.input.push({.kind = Event::Hidden});
	play(300);  // all near by is built
	program.input.push({.kind = Event::Shown});
	play(40);  // all programs of the graphics card are made
}

}  // namespace

int main(int count, char** words) {
	const std::string user = std::filesystem::temp_directory_path() / ("morakan_frames_" + std::to_string(unpredictable_seed()));
	SafeFile::make_folder(user);
	SafeFile::store(user + "/settings.json", R"({"asked": true, "auto_gfx": false})");
	const std::string package = SDL_GetBasePath();  // each build brings its own
	{
		Program program({.folders = {package, user}, .title = false});
		if (program.window.headless()) return std::cerr << "no display: run it under Xvfb\n", 1;
		bool ready = false;
		program.world.ready.connect([&] { ready = true; });
		while (!ready) program.frame(1 / 60.0);

		std::string place, was;
		for (int level = 0, frames = 0; std::cin >> place >> level >> frames;) {
			if (std::string here = place + std::to_string(level); std::exchange(was, here) != here) go(program, place, level);
			if (program.game.data.zones.find(place)) face_foe(program.world);
			glFinish();
			const auto   began  = std::chrono::steady_clock::now();
			const double worked = double(std::clock());
			for (int i = 0; i < frames; i++) program.frame(1 / 60.0);
			glFinish();
			const double took = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - began).count();
			std::cout << (double(std::clock()) - worked) * 1000 / CLOCKS_PER_SEC / frames << ' ' << took / frames << std::endl;
			if (count < 2) continue;
			if (auto picture = program.photograph()) std::ofstream(words[1] + ("/" + was + ".png"), std::ios::binary) << png_bytes(*picture);
		}
	}
	std::filesystem::remove_all(user);
}
