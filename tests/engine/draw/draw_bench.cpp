// Frames of the proving ground, 1280 × 720. `xvfb-run build/bench_draw` measures them whole. `ctest -R bench_draw` lets nothing be
// rasterised, and what is left is our own work: looking, culling, sorting, handing over.
#include "engine/draw/renderer.h"
#include "../../bench.h"
#include "stage.h"

#include <cstdlib>

static void frame(benchmark::State& state, bool light) {
	static auto& screen = *new Proving::Screen(1280, 720);  // never closed: the driver that does nothing may crash then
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

int main(int count, char** words) {
	// Twice what it takes on an idle machine: a busy one, or one with other caches, comes close to that.
	if (!std::getenv("GALLIUM_NOOP")) return measure(count, words, {{"frame/light", 1000}, {"frame/tier_1", 3000}});
	return measure(count, words, {{"frame/light", 16}, {"frame/tier_1", 26}});
}
