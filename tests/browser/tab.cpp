// One tab of the robots in tabs_test.mjs: the game's rules and its real files, without a picture.
#include <emscripten.h>
#include <memory>
#include "../rules/player/window_robot.h"

namespace {

std::unique_ptr<WindowRobot> robot;
Told told;

Folders folders() { return {"/packaged", "/libsdl/morakan"}; }

}  // namespace

extern "C" {

EMSCRIPTEN_KEEPALIVE void begin(int seed) {
	robot = std::make_unique<WindowRobot>(folders(), seed, [](const char* what, int64_t who, int64_t deeds) {
		EM_ASM({ Module.told.push([UTF8ToString($0), $1, $2]); }, what, static_cast<double>(who), static_cast<double>(deeds));
	});
}
EMSCRIPTEN_KEEPALIVE void act() { robot->act(); }
EMSCRIPTEN_KEEPALIVE void tick() { robot->game.tick(0); }

// Called after all tabs are closed: `hear` is given what they were told, and `count` prints the characters that should
// be there but aren't, and returns how many there should be.
EMSCRIPTEN_KEEPALIVE void hear(const char* what, double who, double deeds) { told.hear(what, static_cast<int64_t>(who), static_cast<int64_t>(deeds)); }
EMSCRIPTEN_KEEPALIVE int count() {
	Hardware machine;
	Game game(folders(), machine);
	int alive = 0;
	for (const std::string& line : told.missing(game, alive)) EM_ASM({ Module.lost.push(UTF8ToString($0)); }, line.c_str());
	return alive;
}

}

int main() {
	for (const char* folder : {"/packaged/data", "/libsdl/morakan"}) SafeFile::make_folder(folder);
}
