// Writes every sound, and a minute of fighting, to a folder and prints how loud and how sharp each is: `listen FOLDER`.
#include "rules/feel/skill_impact.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"

#include <algorithm>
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

// Which share of the energy is above `frequency`, roughly: it is enough to find sounds that hiss.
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

// Adds up sounds that are heard at the same time, as Audio does.
class Mix {
public:
	explicit Mix(double seconds) : _sum(static_cast<size_t>(seconds * RATE)) {}

	void add(double at, const SoundBuffer& sound, double db = 0, double pitch = 1) {
		const double gain = HEADROOM * std::pow(10, db / 20) / 32768, step = pitch * sound.rate / RATE;
		const size_t from = static_cast<size_t>(at * RATE);
		for (size_t i = from; i < _sum.size(); i++) {
			double where = static_cast<double>(i - from) * step;
			auto   left  = static_cast<size_t>(where);
			if (!sound.loops && left + 1 >= sound.samples.size()) break;
			_sum[i] += gain * blend(sound.samples[left % sound.samples.size()], sound.samples[(left + 1) % sound.samples.size()], where - std::floor(where));
		}
	}
	double level(double from, double seconds) const {  // dB
		double sum = 1e-12;
		auto   at  = static_cast<size_t>(from * RATE), count = static_cast<size_t>(seconds * RATE);
		for (size_t i = at; i < std::min(at + count, _sum.size()); i++) sum += _sum[i] * _sum[i];
		return 10 * std::log10(sum / static_cast<double>(count));
	}
	double too_loud() const {  // for how many ms the sum is louder than a speaker can play
		return 1000.0 * static_cast<double>(std::count_if(_sum.begin(), _sum.end(), [](double v) { return std::abs(v) > 1; })) / RATE;
	}
	SoundBuffer finished() const {
		SoundBuffer out{RATE, false, {}};
		for (double v : _sum) out.samples.push_back(Synth::sample(clamp(v, -1, 1) * 32767));
		return out;
	}

private:
	static constexpr int    RATE     = 44100;
	static constexpr double HEADROOM = 0.6;  // Audio's
	std::vector<double>  _sum;
};

// A player with a sword fights one monster after the other while the music plays. Each falls at the fourth blow.
void fight(const std::string& folder) {
	constexpr double BLOW = 0.38, NEXT = 3;  // s
	Mix    mix(60);
	double hits = 0, kills = 0;
	int    felled = 0;
	mix.add(0, polished(Music::render("battle")));
	const auto swing = Sfx::make_recipe("swing"), roar = Sfx::make_recipe("swing_hv"), hurt = Sfx::make_recipe("hurt"), coin = Sfx::make_recipe("coin");
	const auto hit = Sfx::make_impact("basic_hit"), kill = Sfx::make_impact("kill_hit");
	for (double at = 1; at + NEXT < 60; at += NEXT, felled++) {
		mix.add(at - 0.5, roar, -10, 0.45);
		for (int blow = 0; blow < 4; blow++) {
			mix.add(at + blow * BLOW, swing);
			mix.add(at + blow * BLOW + 0.1, hit, 0, SkillImpact::semitone_ratio(SkillImpact::PITCH_POOL[(felled + blow) % std::size(SkillImpact::PITCH_POOL)]));
		}
		mix.add(at + 0.1, roar, -14, 0.55);
		mix.add(at + 0.73, hurt);
		mix.add(at + 3 * BLOW + 0.1, kill);
		mix.add(at + 3 * BLOW + 0.84, coin);
		hits += mix.level(at + BLOW + 0.1, 0.2);
		kills += mix.level(at + 3 * BLOW + 0.1, 0.2);
	}
	show(folder, "fight", mix.finished());
	std::printf("%-22s a hit %.1f dB, a kill %.1f dB, above full scale for %.1f ms\n", "", hits / felled, kills / felled, mix.too_loud());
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
	fight(folder);
}
