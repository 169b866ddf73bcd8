// Starts the game: `morakan [--packaged FOLDER] [--user FOLDER] [--network here]`. With `--network here`, which tests and
// tools use, it can only reach other games on this machine.
#include "app/program.h"
#include "core/warn.h"
#include "net/lines/machine_doors.h"

#include <SDL.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <cstring>
#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#include <emscripten/html5.h>
#endif

namespace {

std::string folder_from(char* sdl_text, const char* or_else) {
	std::string folder = sdl_text ? sdl_text : or_else;
	SDL_free(sdl_text);
	while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
	return folder;
}

Program::Options options_from(int count, char** words) {
	Program::Options options;
	options.folders = {folder_from(SDL_GetBasePath(), "."), folder_from(SDL_GetPrefPath("", "morakan"), ".")};
	Reach reach = Reach::Everywhere;
	for (int i = 1; i + 1 < count; i += 2) {
		if (!std::strcmp(words[i], "--packaged")) options.folders.packaged = words[i + 1];
		if (!std::strcmp(words[i], "--user")) options.folders.user = words[i + 1];
		if (!std::strcmp(words[i], "--network")) reach = Reach::ThisMachine;
	}
	options.doors = machine_doors(reach);
	SafeFile::make_folder(options.folders.user);
	options.maximised = true;
	return options;
}

struct Run {
	Program program;
	std::chrono::steady_clock::time_point last = std::chrono::steady_clock::now();

	explicit Run(const Program::Options& options) : program(options) {}
	double since_last() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - last).count(); }
	bool   frame() {
		double passed = since_last();
		last = std::chrono::steady_clock::now();
		return program.frame(passed);
	}
};

}  // namespace

#ifdef __EMSCRIPTEN__
extern "C" EMSCRIPTEN_KEEPALIVE void save_page(void* run) { static_cast<Run*>(run)->program.world.session.save_before_end(); }
#endif

int main(int count, char** words) {
#ifndef __EMSCRIPTEN__
	// When the system or the terminal tells the program to end, the game takes that as a click on its close button, and
	// saves.
	SDL_SetHintWithPriority(SDL_HINT_NO_SIGNAL_HANDLERS, "0", SDL_HINT_OVERRIDE);
	std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
#endif
	const Program::Options options = options_from(count, words);
	auto run = std::make_unique<Run>(options);
#ifdef __EMSCRIPTEN__
	// A page that is hidden gets no more frames, and one that is closed no more time: the game saves in the event itself. When a
	// page closes, some browsers report only one of the two.
	EM_ASM({
		addEventListener("pagehide", () => Module._save_page($0));
		document.addEventListener("visibilitychange", () => document.hidden && Module._save_page($0));
	}, run.get());
	// A hidden page still gets messages. Each one runs a frame: without them the room would count this player out, and a
	// host's room would end.
	options.doors->stirred.connect([run = run.get()] {
		EmscriptenVisibilityChangeEvent page;
		if (emscripten_get_visibility_status(&page) == EMSCRIPTEN_RESULT_SUCCESS && page.hidden && run->since_last() > 0.05) run->frame();
	});
	// Without its graphics device the game can't go on: the page opens anew (page.js), and leads back to what is saved now.
	emscripten_set_webglcontextlost_callback("#canvas", run.get(), false, [](int, const void*, void* run) -> EM_BOOL {
		save_page(run);
		return true;
	});
	emscripten_set_main_loop_arg([](void* run) { static_cast<Run*>(run)->frame(); }, run.release(), 0, true);
#else
	// Without a display SDL may still draw into memory: good for tests, but a player would wait for ever.
	const char* driver = SDL_GetCurrentVideoDriver();
	bool unseen = driver && !std::strcmp(driver, "offscreen") && !std::getenv("SDL_VIDEODRIVER");
	if (run->program.window.headless() || unseen) {
		warn("there is no display to play on");
		return 1;
	}
	while (run->frame())
		if (run->program.hidden()) SDL_Delay(10);  // no monitor slows it down then
#endif
	return 0;
}
