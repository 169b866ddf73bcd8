// The loudspeaker: a few voices that play finished buffers. Without a device, or while a browser still waits for the
// first click, every call works and one-shots run out in their time.
#pragma once
#include "core/wall_clock.h"

#include <cstdint>
#include <memory>
#include <vector>

struct SoundBuffer {
	int                  rate  = 22050;  // samples a second
	bool                 loops = false;  // over the whole buffer, without a gap
	std::vector<int16_t> samples;        // mono

	double seconds() const { return static_cast<double>(samples.size()) / rate; }
};
using SoundRef = std::shared_ptr<const SoundBuffer>;  // never changed once it is shared

// The same sound at four times the rate, without the harsh overtones that a low rate adds when it is played.
SoundBuffer polished(const SoundBuffer& sound);

class Audio {
public:
	enum class Device { Real, None };
	Audio(const WallClock& clock, Device device);
	~Audio();

	bool heard() const;  // there is a device, and it is allowed to speak
	void wake();         // the first click or key: loops that were started before are heard from now on
	void tick();         // once a frame: fades what is hushed, notices a device that went away

	class Voice {
	public:
		void     set(SoundRef sound);           // stops what it played
		void     play(double pitch = 1);        // from the start, also while it sounds; 0.5..2, a playback rate
		void     stop();                        // at once, which clicks; for sounds that another one covers
		void     hush();                        // fades out first, within a blink
		bool     playing() const;
		void     volume_db(double db);          // -80 and less is silence
		double   volume_db() const { return _db; }
		SoundRef sound() const { return _sound; }

	private:
		friend class Audio;
		Audio*   _audio  = nullptr;
		unsigned _source = 0;
		SoundRef _sound;
		double   _db = 0, _pitch = 1;
		int64_t  _started = -1;  // µs; -1: silent
		int64_t  _hushed  = -1;  // µs; -1: not asked to fall silent

		void   start_source();
		void   fall_silent();
		double hushed_for() const;  // in times of HUSH_TIME
	};
	Voice& add_voice();  // lasts as long as we do

private:
	struct Speaker;
	const WallClock&                    _clock;
	std::unique_ptr<Speaker>            _speaker;
	std::vector<std::unique_ptr<Voice>> _voices;
	bool                                _asleep = false;
};
