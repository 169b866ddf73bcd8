#include "engine/audio/audio.h"

#include "core/geometry.h"
#include "core/warn.h"

#include <AL/al.h>
#include <AL/alc.h>

#ifdef __linux__
#include <dlfcn.h>
#endif
#ifdef __EMSCRIPTEN__
#include <emscripten.h>
#endif

#include <algorithm>
#include <cstdlib>
#include <map>

namespace {

constexpr int    BROWSER_LEAST_RATE = 22050;  // some browsers refuse buffers below
constexpr double HUSH_TIME          = 0.1;    // s
constexpr double SAME_MOMENT        = 0.01;   // s
constexpr float  HEADROOM           = 0.6f;   // several sounds may play at once: with this room the loudest moments of a fight just don't clip

// How much of a sound in the middle reaches each of two loudspeakers: OpenAL and browsers share it out differently.
#ifdef __EMSCRIPTEN__
constexpr float MIDDLE = 0.707f;
#else
constexpr float MIDDLE = 0.596f;
#endif

// On a machine without a sound card, ALSA and OpenAL each complain at length. Our own single line is enough, so they are
// silenced.
#ifdef __linux__
void say_nothing(const char*, int, const char*, int, const char*, ...) {}
void hush() {
	setenv("ALSOFT_LOGLEVEL", "0", 0);
	void* alsa = dlopen("libasound.so.2", RTLD_NOW);  // the copy that OpenAL uses
	void* set  = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr;
	if (set) reinterpret_cast<int (*)(decltype(&say_nothing))>(set)(say_nothing);
}
#else
void hush() {}
#endif

// What a browser leaves to the page. Elsewhere OpenAL limits the sum of all voices by itself.
#ifdef __EMSCRIPTEN__
EM_JS(void, page_plays_sound, (), {
	const { gain, audioCtx } = AL.currentCtx;
	const MOST = 4, KNEE = 0.7, POINTS = 4097;
	const bent = x => x < KNEE ? x : KNEE + (1 - KNEE) * Math.tanh((x - KNEE) / (1 - KNEE));  // never reaches 1
	const curve = Float32Array.from({ length: POINTS }, (_, i) => {
		const x = (2 * i / (POINTS - 1) - 1) * MOST;
		return Math.sign(x) * bent(Math.abs(x));
	});
	const loudness = () => document.hidden ? 0 : 1 / MOST;  // while the page is hidden, the game stands still, and its music would play on
	const last = new GainNode(audioCtx, { gain: loudness() });
	gain.disconnect();
	gain.connect(last).connect(new WaveShaperNode(audioCtx, { curve })).connect(audioCtx.destination);
	// Phones allow sound only when a finger is lifted, and a call silences the page until it asks again.
	const ask = () => { if (!document.hidden && audioCtx.state !== "running") audioCtx.resume().catch(() => {}); };
	for (const press of ["keydown", "mousedown", "touchend"]) document.addEventListener(press, ask, true);
	document.addEventListener("visibilitychange", () => {
		last.gain.setTargetAtTime(loudness(), audioCtx.currentTime, 0.03);
		ask();
	});
});
EM_JS(bool, page_allows_sound, (), { return AL.currentCtx.audioCtx.state === "running"; });
#else
void page_plays_sound() {}
bool page_allows_sound() { return true; }
#endif

}  // namespace

struct Audio::Speaker {
	ALCdevice*  device  = nullptr;
	ALCcontext* context = nullptr;
	std::map<const SoundBuffer*, std::pair<std::weak_ptr<const SoundBuffer>, ALuint>> buffers;

	Speaker() {
		hush();
		device = alcOpenDevice(nullptr);
		if (!device) return;
		context = alcCreateContext(device, nullptr);
		use();
		alListenerf(AL_GAIN, HEADROOM / MIDDLE);
		page_plays_sound();
	}
	void use() const { if (alcGetCurrentContext() != context) alcMakeContextCurrent(context); }  // another game may run beside us
	~Speaker() {
		use();
		for (auto& [sound, buffer] : buffers) alDeleteBuffers(1, &buffer.second);
		alcMakeContextCurrent(nullptr);
		if (context) alcDestroyContext(context);
		if (device) alcCloseDevice(device);
	}

	ALuint buffer_of(const SoundRef& sound) {
		auto& kept = buffers[sound.get()];
		if (kept.second && !kept.first.expired()) return kept.second;
		if (kept.second) alDeleteBuffers(1, &kept.second);  // another sound lived at this address
		kept.first = sound;
		alGenBuffers(1, &kept.second);
		const SoundBuffer* data = sound.get();
		SoundBuffer        finer;
#ifdef __EMSCRIPTEN__
		if (data->rate < BROWSER_LEAST_RATE) finer = polished(*data), data = &finer;
#else
		(void)BROWSER_LEAST_RATE;
#endif
		alBufferData(kept.second, AL_FORMAT_MONO16, data->samples.data(), static_cast<ALsizei>(data->samples.size() * 2), data->rate);
		alGetError();  // when OpenAL refuses, this sound just isn't heard
		return kept.second;
	}
};

Audio::Audio(const WallClock& clock, Device device) : _clock(clock) {
	if (device == Device::None) return;
	_speaker = std::make_unique<Speaker>();
	if (!_speaker->context) {
		warn("no sound device: the game is silent");
		_speaker.reset();
	}
#ifdef __EMSCRIPTEN__
	_asleep = true;
#endif
}

Audio::~Audio() {
	if (_speaker) _speaker->use();
	for (auto& voice : _voices)
		if (voice->_source) alDeleteSources(1, &voice->_source);
}

bool Audio::heard() const { return _speaker && !_asleep; }

void Audio::tick() {
	for (auto& voice : _voices) voice->fall_silent();
	if (!_speaker) return;
	if (_asleep && page_allows_sound()) {
		_asleep = false;
		for (auto& voice : _voices)
			if (voice->playing() && voice->_sound->loops) voice->start_source();
	}
#ifdef ALC_CONNECTED
	ALCint connected = 1;
	if (alcIsExtensionPresent(_speaker->device, "ALC_EXT_disconnect")) alcGetIntegerv(_speaker->device, ALC_CONNECTED, 1, &connected);
	if (connected) return;
	for (auto& voice : _voices) voice->_source = 0;  // the device is gone, and their sources with it
	_speaker.reset();
#endif
}

Audio::Voice& Audio::add_voice() {
	_voices.push_back(std::make_unique<Voice>());
	Voice& voice = *_voices.back();
	voice._audio = this;
	if (_speaker) {
		_speaker->use();
		alGenSources(1, &voice._source);
		if (alGetError() != AL_NO_ERROR) voice._source = 0;
	}
	return voice;
}

int Audio::sounding() const {
	return static_cast<int>(std::count_if(_voices.begin(), _voices.end(), [](auto& voice) { return voice->playing(); }));
}

void Audio::Voice::set(SoundRef sound) {
	stop();
	_sound = std::move(sound);
}

void Audio::Voice::play(double pitch) {
	if (!_sound || _sound->samples.empty()) return;
	_pitch   = clamp(pitch, 0.5, 2);
	_started = _audio->_clock.ticks_usec();
	_hushed  = -1;
	if (Voice* same = twin()) {
		if (same->_db > _db) return stop();
		std::swap(_source, same->_source);  // it goes on from here: the voice that was used last is the last to be used again
		same->stop();
		return volume_db(_db);
	}
	if (_audio->heard()) start_source();
}

// The voice that has just started the same sound. Equal waves add up: the coins of six monsters that fall at once would be six
// times as loud as one, and drown everything.
Audio::Voice* Audio::Voice::twin() const {
	for (auto& other : _audio->_voices)
		if (other.get() != this && other->playing() && other->_hushed < 0 && other->_sound == _sound && other->_pitch == _pitch &&
		    static_cast<double>(_started - other->_started) / 1e6 < SAME_MOMENT) return other.get();
	return nullptr;
}

void Audio::Voice::start_source() {
	if (!_source) return;
	_audio->_speaker->use();
	alSourceStop(_source);
	alSourcei(_source, AL_BUFFER, static_cast<ALint>(_audio->_speaker->buffer_of(_sound)));
	alSourcei(_source, AL_LOOPING, _sound->loops);
	alSourcef(_source, AL_PITCH, static_cast<float>(_pitch));
	volume_db(_db);
	alSourcePlay(_source);
	alGetError();  // when OpenAL refuses, this sound just isn't heard
}

void Audio::Voice::hush() {
	if (playing() && _hushed < 0) _hushed = _audio->_clock.ticks_usec();
}

double Audio::Voice::hushed_for() const {
	return _hushed < 0 ? 0 : static_cast<double>(_audio->_clock.ticks_usec() - _hushed) / 1e6 / HUSH_TIME;
}

void Audio::Voice::fall_silent() {
	if (_hushed < 0) return;
	if (hushed_for() > 1.5) stop();  // by now the silence has reached the loudspeaker
	else volume_db(_db);
}

void Audio::Voice::stop() {
	if (_started < 0) return;
	_started = _hushed = -1;
	if (!_source) return;
	_audio->_speaker->use();
	alSourceStop(_source);
}

bool Audio::Voice::playing() const {
	if (_started < 0) return false;
	return _sound->loops || static_cast<double>(_audio->_clock.ticks_usec() - _started) / 1e6 < _sound->seconds() / _pitch;
}

void Audio::Voice::volume_db(double db) {
	_db = db;
	if (!_source) return;
	_audio->_speaker->use();
	double gain = db <= -80 ? 0 : std::min(std::pow(10, db / 20), 1.0);
	alSourcef(_source, AL_GAIN, static_cast<float>(gain * std::max(0.0, 1 - hushed_for())));
}

SoundBuffer polished(const SoundBuffer& sound) {
	constexpr int TIMES = 4, REACH = 12;  // samples either side
	// A windowed sine cardinal for each of the four places between two samples.
	float weight[2 * REACH][TIMES];
	for (int p = 0; p < TIMES; p++) {
		double sum = 0;
		for (int k = 0; k < 2 * REACH; k++) {
			double x = (k - REACH + 1) - static_cast<double>(p) / TIMES;
			double s = std::abs(x) < 1e-9 ? 0.94 : std::sin(PI * x * 0.94) / (PI * x);
			weight[k][p] = static_cast<float>(s * (0.5 + 0.5 * std::cos(PI * clamp(x / REACH, -1, 1))));
			sum += weight[k][p];
		}
		for (auto& row : weight) row[p] /= static_cast<float>(sum);
	}
	// Also reads beyond both ends of the sound: there a loop goes on with its other end, and all others are silent.
	auto               count = static_cast<int64_t>(sound.samples.size());
	std::vector<float> wide(static_cast<size_t>(count + 2 * REACH));
	for (int64_t i = -REACH; i < count + REACH; i++)
		if (sound.loops || (i >= 0 && i < count)) wide[static_cast<size_t>(i + REACH)] = sound.samples[static_cast<size_t>(positive_mod(i, count))];

	SoundBuffer out{sound.rate * TIMES, sound.loops, {}};
	out.samples.reserve(static_cast<size_t>(count * TIMES));
	for (int64_t i = 0; i < count; i++) {
		float sums[TIMES] = {};
		for (int k = 0; k < 2 * REACH; k++)
			for (int p = 0; p < TIMES; p++) sums[p] += weight[k][p] * wide[static_cast<size_t>(i + k + 1)];
		for (float sum : sums) out.samples.push_back(static_cast<int16_t>(clamp(std::round(sum), -32768, 32767)));
	}
	return out;
}
