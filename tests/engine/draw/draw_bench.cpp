// Frames of the proving ground, 1280 × 720. `xvfb-run build/bench_draw`; with GALLIUM_NOOP=1 nothing is rasterised,
// and what is left is our own work: looking, culling, sorting, handing over. That may cost 20 references at tier 1.
#include "engine/draw/renderer.h"
#include "stage.h"

#include <benchmark/benchmark.h>

#include <cmath>

// Plain arithmetic that never changes, to compare machines by.
static void reference(benchmark::State& state) {
	for (auto _ : state) {
		double sum = 0;
		for (int i = 1; i <= 20000; i++) sum += std::sqrt(i + sum * 0.5);
		benchmark::DoNotOptimize(sum);
	}
}
BENCHMARK(reference)->Unit(benchmark::kMicrosecond);

static void frame(benchmark::State& state, bool light) {
	Proving::Screen screen(1280, 720);
	if (!screen) return state.SkipWithError("no display");
	Proving::Wishes wishes;
	wishes.light  = light;
	wishes.houses = light ? 50 : 100;
	wishes.blades = light ? 3400 : 6100;
	Proving::Stage stage(wishes);
	stage.look({4, 4.5, 20}, {0, 1.5, 0});
	Renderer renderer;
	for (int i = 0; i < 10; i++) renderer.draw(stage.scene, stage.quality, 1280, 720);
	for (auto _ : state) {
		stage.scene.update(1 / 60.0);
		renderer.draw(stage.scene, stage.quality, 1280, 720);
		screen.finish();
	}
	state.counters["draws"] = renderer.last().draw_calls;
	state.counters["nodes"] = stage.scene.node_count();
}
BENCHMARK_CAPTURE(frame, light, true)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(frame, tier_1, false)->Unit(benchmark::kMillisecond)->UseRealTime();

BENCHMARK_MAIN();
