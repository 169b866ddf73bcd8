// The sound of the world itself: wind, birds, crickets, louder and softer by place, season and hour.
#pragma once
#include "engine/frame/worker.h"
#include "sound/synth.h"

#include <array>
#include <memory>
#include <mutex>

class Ambience {
public:
	struct Mix {
		double wind = 0, birds = 0, crickets = 0;  // 0..1
	};

	Ambience(Audio& audio, const WallClock& clock, bool headless);

	// Zones: "village" "field" "forest" "marsh" "mine" "dungeon".
	static Mix    mix_for(double hour, std::string_view season, std::string_view zone, bool underwater = false);
	static double vol_db(double level);
	static double approach_db(double now, double want, double seconds);

	void want(const Mix& mix) { _wanted = {mix.wind, mix.birds, mix.crickets}; }
	void set_enabled(bool on);
	void duck(std::string_view kind) { _duck.start(kind); }
	void tick(double seconds);  // scaled

	static SoundBuffer render_wind(double seconds = 8);
	static SoundBuffer render_birds(double seconds = 8);
	static SoundBuffer render_crickets(double seconds = 8);

private:
	static constexpr int LOOPS = 3;
	struct Shelf {
		std::mutex                  lock;
		std::array<SoundRef, LOOPS> finished;  // all at once
	};

	std::shared_ptr<Shelf>           _shelf = std::make_shared<Shelf>();
	std::array<Audio::Voice*, LOOPS> _voices;
	std::array<double, LOOPS>        _wanted{}, _db;
	Synth::Duck                      _duck;
	bool                             _enabled = true;
	std::unique_ptr<Worker>          _renderer;  // must be the last member: its thread has to end before the things to which it writes
};
