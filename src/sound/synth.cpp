#include "sound/synth.h"

#include "rules/feel/juice.h"

#include <algorithm>

void Synth::close_loop(SoundBuffer& sound) {
	auto   count = sound.samples.size(), last = std::min(count, static_cast<size_t>(sound.rate * 0.06));
	if (last == 0) return;
	double step  = sound.samples.front() - sound.samples.back();
	for (size_t i = 0; i < last; i++) {
		double share = smoothstep(0, 1, static_cast<double>(i + 1) / static_cast<double>(last));
		int16_t& s   = sound.samples[count - last + i];
		s            = sample(s + step * share);
	}
}

void Synth::Duck::start(std::string_view kind) {
	if (Juice::duck_total(kind) <= 0) return;
	auto resumed = static_cast<int64_t>(Juice::duck_resume_sec(kind, db()) * 1000);
	_kind        = kind;
	_began       = _clock.ticks_msec() - resumed;
}

double Synth::Duck::db() {
	if (_kind.empty()) return 0;
	double elapsed = static_cast<double>(_clock.ticks_msec() - _began) / 1000;
	if (elapsed >= Juice::duck_total(_kind)) _kind.clear();
	return Juice::duck_db(_kind, elapsed);
}
