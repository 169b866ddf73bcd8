#include "sound/ambience.h"

#include <algorithm>

namespace {

constexpr int    RATE       = 11025;
constexpr double MAX_DB     = -17;  // a loop at full strength
constexpr double DB_PER_SEC = 9;

SoundBuffer finished(const std::vector<double>& mix) {
	SoundBuffer out{RATE, true, {}};
	out.samples.reserve(mix.size());
	for (double v : mix) out.samples.push_back(Synth::sample(clamp(v, -1, 1) * 32767));
	return out;
}

size_t length_of(double seconds) { return static_cast<size_t>(RATE * std::max(seconds, 0.1)); }

}  // namespace

Ambience::Ambience(Audio& audio, const WallClock& clock, bool headless) : _duck(clock) {
	_db.fill(-80);
	for (auto& voice : _voices) {
		voice = &audio.add_voice();
		voice->volume_db(-80);
	}
	if (headless) return;
	_renderer = std::make_unique<Worker>([shelf = _shelf, made = std::vector<SoundRef>()]() mutable {
		SoundBuffer (*const render[])(double) = {render_wind, render_birds, render_crickets};
		SoundBuffer loop = render[made.size()](8);
		Synth::close_loop(loop);
		made.push_back(std::make_shared<SoundBuffer>(polished(loop)));
		if (made.size() < LOOPS) return true;
		std::lock_guard guard(shelf->lock);
		std::copy(made.begin(), made.end(), shelf->finished.begin());
		return false;
	});
}

Ambience::Mix Ambience::mix_for(double hour, std::string_view season, std::string_view zone, bool underwater) {
	if (underwater) return {};
	double h       = positive_mod(hour, 24.0);
	bool   indoors = zone == "mine" || zone == "dungeon";

	double day   = h < 5 || h > 19.5 ? 0 : h <= 9 ? 1 : clamp((19.5 - h) / 6, 0.25, 1);
	double birds = day * (season == "spring" ? 1 : season == "summer" ? 0.8 : season == "autumn" ? 0.5 : season == "winter" ? 0 : 0.6);
	if (indoors) birds = 0;
	else if (zone == "forest") birds *= 1.3;
	else if (zone == "village") birds *= 0.72;

	double night = h >= 19 || h <= 5 ? 1 : clamp(h - 18, 0, 1);
	double wind  = 0.32 + (season == "winter" ? 0.4 : 0);
	if (zone == "field") wind += 0.2;
	else if (zone == "forest") wind += 0.1;
	else if (indoors) wind = 0.22;
	else if (zone == "village") wind -= 0.06;
	if (!indoors) wind += 0.1 * night;
	return {clamp(wind, 0, 1), clamp(birds, 0, 1), 0};
}

double Ambience::vol_db(double level) {
	double v = clamp(level, 0, 1);
	return v <= 0.004 ? -80 : MAX_DB + 20 * std::log10(v);
}

double Ambience::approach_db(double now, double want, double seconds) { return move_toward(now, want, DB_PER_SEC * std::max(seconds, 0.0)); }

void Ambience::set_enabled(bool on) {
	_enabled = on;
	if (on) return;
	_duck.clear();
	_db.fill(-80);
	for (auto* voice : _voices) voice->hush();
}

void Ambience::tick(double seconds) {
	if (_renderer) _renderer->tick();
	if (!_enabled) return;
	double duck = _duck.db();
	for (int i = 0; i < LOOPS; i++) {
		Audio::Voice& voice = *_voices[i];
		if (!voice.sound()) {
			std::lock_guard guard(_shelf->lock);
			if (!_shelf->finished[i]) continue;
			voice.set(_shelf->finished[i]);
		}
		_db[i] = approach_db(_db[i], vol_db(_wanted[i]), seconds);
		if (_db[i] <= -79.5) {
			voice.stop();
			voice.volume_db(-80);
			continue;
		}
		if (!voice.playing()) voice.play();
		voice.volume_db(_db[i] + duck);
	}
}

SoundBuffer Ambience::render_wind(double seconds) {
	std::vector<double> mix(length_of(seconds));
	Synth::Grain        grain(20261021);
	double              low = 0;
	for (size_t i = 0; i < mix.size(); i++) {
		low          = low * 0.986 + grain.breeze() * 0.014;
		double round = TAU * static_cast<double>(i) / static_cast<double>(mix.size());
		mix[i]       = low * 7 * (0.55 + 0.3 * std::sin(2 * round) + 0.15 * std::sin(3 * round + 1.1));
	}
	return finished(mix);
}

SoundBuffer Ambience::render_birds(double seconds) {
	std::vector<double> mix(length_of(seconds));
	Synth::Grain        grain(770319);
	int                 chirps = std::max(static_cast<int>(std::max(seconds, 0.1) * 1.6), 1);
	for (int k = 0; k < chirps; k++) {
		double r1     = grain.breeze();
		double r2     = grain.breeze();
		double r3     = grain.breeze();
		auto   start  = static_cast<size_t>(static_cast<double>(mix.size()) * (k + 0.5 * (r1 + 1)) / (chirps + 1));
		double length = 0.055 + 0.045 * (r2 + 1) * 0.5;
		double base   = 2100 + 1300 * (r3 + 1) * 0.5;
		auto   count  = static_cast<size_t>(RATE * length);
		for (size_t j = 0; j < count && start + j < mix.size(); j++) {
			double u = static_cast<double>(j) / static_cast<double>(count), rise = std::sin(PI * u);
			mix[start + j] += std::sin(TAU * base * (1 + 0.45 * rise) * static_cast<double>(j) / RATE) * rise * rise * 0.42;
		}
	}
	return finished(mix);
}

SoundBuffer Ambience::render_crickets(double seconds) {
	struct { double rate, frequency, volume; } voices[] = {{11, 4300, 0.26}, {9, 3700, 0.2}, {13, 4900, 0.14}};
	std::vector<double> mix(length_of(seconds));
	auto                count = static_cast<size_t>(RATE * 0.022);
	for (auto& voice : voices) {
		int clicks = std::max(static_cast<int>(voice.rate * std::max(seconds, 0.1)), 1);
		for (int k = 0; k < clicks; k++) {
			auto start = static_cast<size_t>(static_cast<double>(mix.size()) / clicks * k);
			for (size_t j = 0; j < count && start + j < mix.size(); j++) {
				double rise = std::sin(PI * static_cast<double>(j) / static_cast<double>(count));
				mix[start + j] += std::sin(TAU * voice.frequency * static_cast<double>(j) / RATE) * rise * rise * voice.volume;
			}
		}
	}
	return finished(mix);
}
