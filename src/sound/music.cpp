#include "sound/music.h"

#include <algorithm>

namespace {

constexpr int    MUSIC_RATE = 11025;
constexpr double FADE_TIME = 0.8;  // s
constexpr int    BARS = 8, STEPS = 8;  // a step is half a beat

constexpr int MAJOR[] = {0, 4, 7}, MINOR[] = {0, 3, 7};                      // semitones above a chord's root
constexpr int PENTA_MAJOR[] = {0, 2, 4, 7, 9}, PENTA_MINOR[] = {0, 3, 5, 7, 10};

constexpr bool RHYTHMS[][STEPS] = {  // where the melody sets a note
	{1, 0, 1, 0, 1, 0, 1, 0}, {1, 0, 0, 1, 0, 1, 0, 0}, {1, 1, 0, 1, 0, 0, 1, 0}, {1, 0, 1, 1, 0, 1, 0, 0}, {1, 0, 0, 1, 1, 0, 1, 0},
};

}  // namespace

struct Music::Score::Track {
	std::string_view name;
	double           tempo;      // beats a minute
	int              root;       // MIDI note
	int              chords[4];  // one for each bar, in semitones above `root`
	bool             minor;
	int64_t          seed;
	double           volume;
	bool             drums;
};

const Music::Score::Track Music::Score::TRACKS[3] = {
	{"village", 92, 48, {0, 7, 9, 5}, false, 20260820, 0.3, false},
	{"field", 110, 48, {9, 5, 0, 7}, false, 771003, 0.28, false},
	{"battle", 150, 45, {0, 0, 5, 7}, true, 131313, 0.34, true},
};

Music::Score::Score(std::string_view name) : _grain(0) {
	for (auto& track : TRACKS)
		if (track.name == name) _track = &track;
	if (!_track) return;
	_grain = Synth::Grain(_track->seed);
	_mix.resize(static_cast<size_t>(MUSIC_RATE * step_seconds() * BARS * STEPS));
}

double Music::Score::step_seconds() const { return 60 / _track->tempo * 0.5; }

bool Music::Score::next_bar() {
	if (!_track || _bar == BARS) return false;
	int         degree = _track->chords[_bar % 4];
	bool        major  = !_track->minor && (degree == 0 || degree == 5 || degree == 7);
	const int*  chord  = major ? MAJOR : MINOR;
	const int*  scale  = _track->minor ? PENTA_MINOR : PENTA_MAJOR;
	const auto& rhythm = RHYTHMS[(_bar + _track->seed) % 5];
	for (int i = 0; i < STEPS; i++) {
		double start = _bar * STEPS + i;
		if (i % 4 == 0) note(start, 1.7, _track->root - 12 + degree, true, 0.3, 1.4);
		note(start, 0.9, _track->root + degree + chord[i % 3], false, 0.17, 2.2);
		_grain.next();
		if (rhythm[i]) {
			int64_t pick   = _grain.next() % 5;
			int     offset = degree + (i == 0 ? chord[0] : scale[pick]);
			note(start, i % 4 == 0 ? 2 : 1.2, _track->root + 12 + offset, false, 0.26, 1.6);
		}
		if (_track->drums && i % 2 == 0) drum(start, false);
		if (_track->drums && i % 4 == 2) drum(start, true);
	}
	return ++_bar < BARS;
}

void Music::Score::note(double start, double steps, double midi, bool square, double volume, double decay) {
	double step = step_seconds(), frequency = 440 * std::pow(2, (midi - 69) / 12), phase = 0;
	auto   from = static_cast<size_t>(MUSIC_RATE * step * start), count = static_cast<size_t>(MUSIC_RATE * step * steps);
	for (size_t i = 0; i < count && from + i < _mix.size(); i++) {
		double t = static_cast<double>(i) / static_cast<double>(count);
		phase += TAU * frequency / MUSIC_RATE;
		double value = square ? Synth::square(phase) : Synth::triangle(phase);
		_mix[from + i] += value * volume * std::min(1.0, static_cast<double>(i) / (MUSIC_RATE * 0.008)) * std::pow(1 - t, decay);
	}
}

void Music::Score::drum(double start, bool snare) {
	double       step = step_seconds(), phase = 0;
	auto         from = static_cast<size_t>(MUSIC_RATE * step * start), count = static_cast<size_t>(MUSIC_RATE * std::min(step, snare ? 0.12 : 0.18));
	Synth::Grain grain(987654321);
	for (size_t i = 0; i < count && from + i < _mix.size(); i++) {
		double t = static_cast<double>(i) / static_cast<double>(count);
		phase += TAU * blend(140, 45, t) / MUSIC_RATE;
		_mix[from + i] += snare ? grain.hiss() * 0.22 * std::pow(1 - t, 3) : std::sin(phase) * 0.5 * std::pow(1 - t, 2.5);
	}
}

SoundBuffer Music::Score::finished() const {
	SoundBuffer out{MUSIC_RATE, true, {}};
	out.samples.reserve(_mix.size());
	for (double v : _mix) out.samples.push_back(Synth::sample(std::tanh(v * _track->volume) * 32000));
	return out;
}

SoundBuffer Music::render(std::string_view name) {
	Score score(name);
	while (score.next_bar()) {}
	return score.finished();
}

Music::Music(Audio& audio, const WallClock& clock, bool headless) : _a(audio.add_voice()), _b(audio.add_voice()), _duck(clock) {
	_a.volume_db(-80);
	_b.volume_db(-80);
	if (headless) return;
	_composer = std::make_unique<Worker>([shelf = _shelf, themes = std::vector<std::string>{"battle", "field", "village"},
	                                      score = std::shared_ptr<Score>()]() mutable {
		if (!score) score = std::make_shared<Score>(themes.back());
		if (score->next_bar()) return true;
		auto sound = std::make_shared<SoundBuffer>(polished(score->finished()));
		{
			std::lock_guard guard(shelf->lock);
			shelf->finished[themes.back()] = sound;
		}
		themes.pop_back();
		score.reset();
		return !themes.empty();
	});
}

std::string_view Music::theme_for(bool monster_near, bool in_village, double battle_left) {
	return monster_near || battle_left > 0 ? "battle" : in_village ? "village" : "field";
}

void Music::play_theme(std::string_view name) {
	if (name == "village" || name == "field" || name == "battle") _wanted = name;
}

void Music::tick(double seconds) {
	if (_composer) _composer->tick();
	if (!_enabled) return;
	// While one tune fades into the next, both of the music's voices are in use. A third tune waits until the fade is
	// over, or one of them would be cut off.
	if (!_wanted.empty() && _wanted != _current && _fade == _fade_to) {
		std::unique_lock guard(_shelf->lock);
		auto             found = _shelf->finished.find(_wanted);
		SoundRef         sound = found != _shelf->finished.end() ? found->second : nullptr;
		guard.unlock();
		if (sound) {
			start(sound);
			_current = _wanted;
		}
	}
	_fade       = move_toward(_fade, _fade_to, seconds / FADE_TIME);
	double duck = _duck.db();
	_a.volume_db(mix_db(1 - _fade) + duck);
	_b.volume_db(mix_db(_fade) + duck);
}

// The voice that fades out plays on; the other one starts the new tune from its beginning.
void Music::start(SoundRef sound) {
	bool to_b   = _fade_to < 0.5;
	auto& voice = to_b ? _b : _a;
	voice.set(std::move(sound));
	voice.volume_db(-80);
	voice.play();
	_fade_to = to_b ? 1 : 0;
}

void Music::set_enabled(bool on) {
	_enabled = on;
	if (on) return;
	_a.hush();
	_b.hush();
	_fade = _fade_to;
	_current.clear();
	_duck.clear();
}

double Music::mix_db(double share) const {
	double level = share * _volume;
	return level <= 0.001 ? -80 : 20 * std::log10(level);
}
