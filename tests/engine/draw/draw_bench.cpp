// Frames of the proving ground, 1280 × 720. `xvfb-run build/bench_draw`; with GALLIUM_NOOP=1 GALLIUM_THREAD=0 nothing is
// rasterised, and what is left is our own work: looking, culling, sorting, handing over.
#include "engine/draw/renderer.h"
#include "../../bench.h"
#include "stage.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>

static void frame(benchmark::State& state, bool light) {
	Proving::Screen screen(1280, 720);
	if (!screen) return state.SkipWithError("no display");
	Proving::Stage stage({.light = light});
	stage.look({4, 4.5, 20}, {0, 1.5, 0});
	Renderer renderer;
	for (int i = 0; i < 10; i++) renderer.draw(stage.scene, stage.quality, 1280, 720);
	for (auto _ : state) {
		stage.scene.update(1 / 60.0);
		renderer.draw(stage.scene, stage.quality, 1280, 720);
		screen.finish();
	}
	if (renderer.last().draw_calls > 150) state.SkipWithError("too many draw calls");
}
// The rasteriser's threads count, too.
BENCHMARK_CAPTURE(frame, light, true)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(frame, tier_1, false)->MeasureProcessCPUTime();

// Some drivers crash when they are to draw nothing (Mesa 25 does): this is found out by a program of its own.
static bool driver_crashes() {
	const pid_t trial = fork();
	if (trial == 0) {
		Proving::Screen screen(1280, 720);
		_exit(0);
	}
	int end = 0;
	return waitpid(trial, &end, 0) == trial && WIFSIGNALED(end);
}

int main(int count, char** words) {
	if (std::getenv("GALLIUM_NOOP") && driver_crashes()) return std::puts("this driver can't draw nothing: only bench_pixels measures it"), 0;
	// Twice what it takes on an idle machine: a busy one, or one with other caches, comes close to that.
	if (!std::getenv("GALLIUM_NOOP")) return measure(count, words, {{"frame/light", 1000}, {"frame/tier_1", 3000}});
	return measure(count, words, {{"frame/light", 16}, {"frame/tier_1", 26}});
}
