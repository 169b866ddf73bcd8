// Waves, noise and the way from real numbers to 16-bit samples: what effects, music and ambience are made of.
#pragma once
#include "core/geometry.h"
#include "engine/audio/audio.h"

#include <string_view>

namespace Synth {

// Random numbers for making sounds. They are not drawn from the game's Random, so that a tune changes nothing else.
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

// A loop clicks when its last sample doesn't lead into its first. This spreads the difference over the last 60 ms, where
// nobody hears it.
void close_loop(SoundBuffer& sound);

// Makes a group of voices quieter for a moment (when a blow lands, for example). When a second duck begins during the
// first, it starts from the volume that is heard just then.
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
