// Waves, noise and the way from real numbers to 16-bit samples: what effects, music and ambience are made of.
#pragma once
#include "core/geometry.h"
#include "engine/audio/audio.h"

#include <string_view>

namespace Synth {

// The noise of all sounds. Not the game's Random: a tune's draws must not depend on it.
class Grain {
public:
	explicit Grain(int64_t seed) : _state(seed) {}
	int64_t next() { return _state = (_state * 1103515245 + 12345) & 0x7FFFFFFF; }
	double  hiss() { return static_cast<double>(next() % 2000) / 1000 - 1; }     // effects and music
	double  breeze() { return static_cast<double>(next() % 20001) / 10000 - 1; } // ambience

private:
	int64_t _state;
};

inline double square(double phase) { return std::sin(phase) >= 0 ? 1 : -1; }
inline double triangle(double phase) { return std::asin(std::sin(phase)) * 2 / PI; }

// A 16-bit sample: cut toward zero, never wrapped round.
inline int16_t sample(double v) { return static_cast<int16_t>(clamp(v, -32768, 32767)); }

// Spreads the step between a loop's last and first sample over its last 60 ms, where nobody hears it.
void close_loop(SoundBuffer& sound);

// Dips a group of voices along an envelope of the game's feel; a new duck goes on from the dip that sounds.
class Duck {
public:
	explicit Duck(const WallClock& clock) : _clock(clock) {}
	void   start(std::string_view kind);
	void   clear() { _kind.clear(); }
	double db();

private:
	const WallClock& _clock;
	std::string      _kind;
	int64_t          _began = 0;  // ms
};

}  // namespace Synth
