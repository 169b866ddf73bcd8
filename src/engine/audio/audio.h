// The loudspeaker: a few voices that play finished buffers. Without a device, or while a browser still waits for the first
// click, every call works as usual, only nothing is heard; a sound that doesn't loop still ends in its time.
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
using SoundRef = std::shared_ptr<const SoundBuffer>;  // a sound that is shared never changes

// The same sound at four times the sample rate. A sound with a low rate would get harsh overtones when it is played.
SoundBuffer polished(const SoundBuffer& sound);

class Audio {
public:
	enum class Device { Real, None };
	Audio(const WallClock& clock, Device device);
	~Audio();

	bool heard() const;  // false without a device, and while a browser doesn't allow sound yet
	void tick();         // once a frame: fades out the voices that were hushed, and notices when a browser begins to allow sound or the device is gone

	class Voice {
	public:
		void     set(SoundRef sound);           // stops the sound that it was playing
		void     play(double pitch = 1);        // starts anew, even while it sounds; `pitch` is a playback rate, 0.5..2. Of voices that start the same at the same moment, only one sounds
		void     stop();                        // stops at once, which can be heard as a click: use it where another sound covers that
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

		Voice* twin() const;
		void   start_source();
		void   fall_silent();
		double hushed_for() const;  // in times of HUSH_TIME
	};
	Voice& add_voice();  // lasts as long as we do
	int    sounding() const;  // how many voices play now

private:
	struct Speaker;
	const WallClock&                    _clock;
	std::unique_ptr<Speaker>            _speaker;
	std::vector<std::unique_ptr<Voice>> _voices;
	bool                                _asleep = false;
};
