// What the character costs. Measured on an idle machine, beside a reference of 170 µs: all content 5 ms, a kill 0.7 µs,
// a quiet save of eight full plots 1 ms of the frame.
#include "../bench.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "../temp_folder.h"

static const Folders& folders() {  // run it in the folder of the sources or of the build: both have data/
	static const TempFolder user;
	static const Folders both{".", user.path};
	return both;
}

static void load_content(benchmark::State& state) {
	for (auto _ : state) benchmark::DoNotOptimize(GameData(folders()).items.size());
}
BENCHMARK(load_content);

static void kill(benchmark::State& state) {
	Hardware machine;
	Game game(folders(), machine);
	game.player.reset_all();
	for (auto _ : state) game.player.kill_monster("grass_rabbit");
}
BENCHMARK(kill);

static void quiet_save(benchmark::State& state) {
	Hardware machine;
	Game game(folders(), machine);
	game.player.reset_all();
	game.player.state.name = "토끼";
	for (int land = 0; land < 8; ++land)
		for (int block = 0; block < 900; ++block)
			game.player.state.lands[std::to_string(land) + ":1"].blocks[fill("%d,%d,%d", block % 18 - 9, block / 324, block / 18 % 18 - 9)] = "stone";
	for (auto _ : state) {
		game.saves.save(game.player.to_save());
		state.PauseTiming();
		game.saves.load(game.player, "1");  // waits for the disk, and isn't measured: in the game a minute lies between two saves
		state.ResumeTiming();
	}
}
BENCHMARK(quiet_save)->Iterations(50);

int main(int count, char** words) { return measure(count, words, {{"load_content", 60}, {"kill", 0.05}, {"quiet_save", 20}}); }
