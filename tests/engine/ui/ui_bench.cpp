// A window of 300 rows: arranged anew, and in a frame in which nothing changed. The latter may not even allocate.
#include "engine/ui/ui.h"

#include "../../bench.h"

#include <cstdlib>
#include <new>

static long allocations = 0;
[[gnu::noinline]] void* operator new(size_t size) {
	allocations++;
	if (void* room = std::malloc(size)) return room;
	throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* room) noexcept { std::free(room); }
[[gnu::noinline]] void operator delete(void* room, size_t) noexcept { std::free(room); }

namespace {

struct Shop {
	Input  input;
	Window window{input, {.headless = true}};
	Font   font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui     ui{window, input, font};
	Scroll* list;

	Shop() {
		auto& panel = ui.layer(Layers::HUD).add<Panel>();
		panel.place = Place::middle({672, 540});
		list        = &panel.add<Scroll>(6);
		fill();
		ui.layout();
	}
	void fill() {
		for (int i = 0; i < 300; i++) {
			auto& row = list->add<Row>(8);
			row.add<Label>("낡은 모험가의 장화").grow = true;
			row.add<Button>("사기");
		}
	}
};

void lay_out(benchmark::State& state) {
	Shop shop;
	for (auto _ : state) {
		state.PauseTiming();
		shop.list->clear();
		shop.ui.layout();
		shop.fill();
		state.ResumeTiming();
		shop.ui.layout();
	}
}

void quiet_frame(benchmark::State& state) {
	Shop shop;
	long before = allocations;
	for (int i = 0; i < 100; i++) shop.ui.layout();
	if (allocations != before) return state.SkipWithError("allocates though nothing changed");
	for (auto _ : state) shop.ui.layout();
}

}  // namespace

BENCHMARK(lay_out);
BENCHMARK(quiet_frame);

int main(int count, char** words) { return measure(count, words, {{"lay_out", 2}, {"quiet_frame", 0.01}}); }
