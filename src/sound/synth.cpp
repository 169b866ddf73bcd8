#include "sound/synth.h"

#include "rules/feel/juice.h"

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
