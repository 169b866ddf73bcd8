// Writes pictures of the proving ground, and how long they took: proving_pictures [folder] [name]
#include "engine/draw/renderer.h"
#include "engine/text/font.h"
#include "stage.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <fstream>

namespace {

constexpr struct {
	const char* name;
	bool        light;
	double      hour;
	double      from[3], at[3];
} PICTURES[] = {
	{"light_noon",   true,  11,   {4, 4.5, 20},    {0, 1.5, 0}},
	{"light_night",  true,  23,   {4, 4.5, 20},    {0, 1.5, 0}},
	{"light_high",   true,  15,   {-70, 45, 90},   {0, 0, 0}},
	{"full_noon",    false, 11,   {4, 4.5, 20},    {0, 1.5, 0}},
	{"full_dusk",    false, 18.9, {-16, 5, -18},   {4, 2, 6}},
	{"full_night",   false, 22,   {4, 4.5, 20},    {0, 1.5, 0}},
	{"full_shore",   false, 16,   {92, 4, 4},      {140, -1, -25}},
	{"full_snow",    false, 9,    {10, 2.5, 14},   {0, 2, 0}},
	{"full_person",  false, 10,   {8.4, 1.7, -4},  {8.7, 1.3, 2.3}},
};

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

double worked() { return static_cast<double>(std::clock()) * 1000 / CLOCKS_PER_SEC; }  // ms, all cores together

}  // namespace

int main(int count, char** words) {
	std::string folder = count > 1 ? words[1] : ".";
	Proving::Screen screen(1280, 720);
	if (!screen) return std::puts("no display"), 1;
	Font     font(PACKAGE_DIR "/assets/fonts/Galmuri11.bdf");
	Renderer renderer(&font);
	std::unique_ptr<Proving::Stage> stage;
	for (auto& p : PICTURES) {
		if (count > 2 && !std::strstr(p.name, words[2])) continue;
		if (!stage || stage->quality.lightest != p.light) stage = std::make_unique<Proving::Stage>(Proving::Wishes{.light = p.light});
		stage->hour(p.hour);
		stage->look({p.from[0], p.from[1], p.from[2]}, {p.at[0], p.at[1], p.at[2]});
		stage->weather(std::strstr(p.name, "snow"));
		std::vector<double> took, submitted;
		double              work = 0;
		for (int i = 0; i < 12; i++) {
			stage->scene.update(1 / 60.0);
			double start = now(), before = worked();
			renderer.draw(stage->scene, stage->quality, 1280, 720);
			submitted.push_back(now() - start);
			screen.finish();
			took.push_back(now() - start);
			if (i > 1) work += (worked() - before) / 10;
		}
		std::sort(took.begin() + 2, took.end());
		std::sort(submitted.begin() + 2, submitted.end());
		auto& c = renderer.last();
		std::printf("%-12s %6.1f ms (first %.0f)  submitted after %5.1f  work %5.0f  %4d draws %7d triangles  %d nodes\n", p.name, took[7], took[0], submitted[7], work, c.draw_calls,
		            c.triangles, stage->scene.node_count());
		std::ofstream(folder + "/" + p.name + ".png", std::ios::binary) << png_bytes(Renderer::read_back(1280, 720));
	}
}
