// Three tunes that go round for ever, composed from a few numbers and cross-faded when the mood changes.
#pragma once
#include "engine/frame/worker.h"
#include "sound/synth.h"

#include <map>
#include <memory>
#include <mutex>

class Music {
public:
	Music(Audio& audio, const WallClock& clock, bool headless);

	static std::string_view theme_for(bool monster_near, bool in_village, double battle_left);
	void play_theme(std::string_view name);  // "village" "field" "battle"; starts as soon as it is composed
	void set_enabled(bool on);
	bool enabled() const { return _enabled; }
	void set_volume(double volume) { _volume = clamp(volume, 0, 1); }
	void duck(std::string_view kind) { _duck.start(kind); }
	const std::string& current() const { return _current; }

	void tick(double seconds);  // seconds of the game, which slow motion stretches; only the short dips in volume after blows run in real time

	static SoundBuffer render(std::string_view name);  // without samples when unknown

	// One theme being composed, a bar at a time.
	class Score {
	public:
		explicit Score(std::string_view name);
		bool        next_bar();  // returns false after the last bar
		SoundBuffer finished() const;

	private:
		struct Track;
		const Track*        _track = nullptr;
		std::vector<double> _mix;
		Synth::Grain        _grain;
		int                 _bar = 0;

		void   note(double start, double steps, double midi, bool square, double volume, double decay);
		void   drum(double start, bool snare);
		double step_seconds() const;
		static const Track TRACKS[3];
	};

private:
	struct Shelf {
		std::mutex                                   lock;
		std::map<std::string, SoundRef, std::less<>> finished;
	};

	std::shared_ptr<Shelf>  _shelf = std::make_shared<Shelf>();
	Audio::Voice&           _a;
	Audio::Voice&           _b;
	Synth::Duck             _duck;
	std::string             _wanted, _current;
	double                  _fade = 0, _fade_to = 0, _volume = 1;  // fade 0: only a, 1: only b
	bool                    _enabled = true;
	std::unique_ptr<Worker> _composer;  // must be the last member: its thread has to end before the things to which it writes

	double mix_db(double share) const;
	void   start(SoundRef sound);
};
