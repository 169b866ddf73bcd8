// Writes every sound to a folder and prints how loud and how sharp each is: `listen FOLDER`.
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"

#include <cstdio>
#include <cstring>
#include <fstream>

namespace {

void write_wave(const std::string& path, const SoundBuffer& sound) {
	auto number = [](uint32_t v, int bytes) {
		std::string out;
		for (int i = 0; i < bytes; i++) out += static_cast<char>(v >> (8 * i) & 0xFF);
		return out;
	};
	auto size = static_cast<uint32_t>(sound.samples.size() * 2);
	std::ofstream file(path, std::ios::binary);
	file << "RIFF" << number(36 + size, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(1, 2) << number(sound.rate, 4)
	     << number(sound.rate * 2, 4) << number(2, 2) << number(16, 2) << "data" << number(size, 4);
	file.write(reinterpret_cast<const char*>(sound.samples.data()), size);
}

// Energy above `frequency` as a share of all, by a steep one-pole pair: good enough to find what hisses.
double share_above(const SoundBuffer& sound, double frequency) {
	double k = 1 - std::exp(-TAU * frequency / sound.rate), low = 0, lower = 0, high = 0, all = 1e-9;
	for (int16_t s : sound.samples) {
		low += (s - low) * k;
		lower += (low - lower) * k;
		high += (s - lower) * (s - lower);
		all += static_cast<double>(s) * s;
	}
	return high / all;
}

void show(const std::string& folder, const std::string& name, const SoundBuffer& sound) {
	double peak = 1e-9, sum = 0;
	for (int16_t s : sound.samples) {
		peak = std::max(peak, std::abs(s / 32768.0));
		sum += s / 32768.0 * (s / 32768.0);
	}
	double seam = sound.loops ? std::abs(sound.samples.front() - sound.samples.back()) / 32768.0 : 0;
	std::printf("%-22s %6.2f s  peak %6.1f dB  level %6.1f dB  above 5 kHz %4.1f%%  seam %.4f\n", name.c_str(), sound.seconds(), 20 * std::log10(peak),
	            10 * std::log10(sum / static_cast<double>(sound.samples.size()) + 1e-12), 100 * share_above(sound, 5000), seam);
	write_wave(folder + "/" + name + ".wav", sound);
}

}  // namespace

int main(int count, char** words) {
	std::string folder = count > 1 ? words[1] : ".";
	for (auto& name : Sfx::names()) show(folder, name, Sfx::make_recipe(name));
	for (const char* kind : {"basic_hit", "skill_hit", "kill_hit", "ult_hit"})
		for (const char* element : {"", "fire", "ice"}) show(folder, std::string(kind) + "_" + element, Sfx::make_impact(kind, element));
	for (const char* theme : {"village", "field", "battle"}) show(folder, theme, polished(Music::render(theme)));
	for (auto [name, loop] : {std::pair{"wind", Ambience::render_wind()}, {"birds", Ambience::render_birds()}, {"crickets", Ambience::render_crickets()}}) {
		Synth::close_loop(loop);
		show(folder, name, polished(loop));
	}
}
