// Every sound effect of the game, made by code at its first use and kept.
#pragma once
#include "core/handle.h"
#include "sound/synth.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

class Frame;

class Sfx : public Tracked {
public:
	Sfx(Audio& audio, Frame& frame);

	// Names: "hit" "hurt" "kill" "levelup" "coin" "potion" "eat" "death" "click" "step" "step2" "jump" "land" "splash"
	// "unlock" "swing" "swing_hv" "swing_st" "skill_cast" "ult_charge" "ult_shine". Any other plays nothing.
	void play(std::string_view name, double volume_db = 0, double pitch = 1);
	void play_delayed(std::string_view name, double delay, double volume_db = 0, double pitch = 1);  // real s
	void play_layers(const std::vector<std::string>& names, double gap = 0.055, double volume_db = 0, double pitch = 1);
	void duck(std::string_view kind) { _duck.start(kind); }

	// "skill_hit" "basic_hit" "kill_hit" "ult_hit", coloured by a skill's element.
	void play_impact(std::string_view kind, std::string_view element = "", double volume_db = 0, double pitch = 1);
	bool has_impact(std::string_view kind, std::string_view element = "") const { return _made.count(impact_key(kind, element)); }
	void warm_impact(std::string_view kind, std::string_view element = "") { impact(kind, element); }

	void tick();  // once a frame: the volume dips after great blows, and comes back

	static SoundBuffer make_tone(double from, double to, double seconds, double noise = 0, double volume = 0.5);
	static SoundBuffer make_recipe(std::string_view name);  // without samples when unknown
	static SoundBuffer make_impact(std::string_view kind, std::string_view element = "");
	static std::string impact_key(std::string_view kind, std::string_view element);
	static std::vector<std::string> names();
	static std::vector<std::pair<std::string, std::string>> warm_plan(const std::vector<std::string>& elements);

private:
	struct Voice {
		Audio::Voice* voice;
		double        volume_db = 0;
	};

	Frame&                                       _frame;
	std::vector<Voice>                           _voices;   // taken in turn, whether they sound or not
	std::vector<Audio::Voice*>                   _impacts;  // the first that is silent is used next
	std::map<std::string, SoundRef, std::less<>> _made;
	std::map<std::string, int64_t, std::less<>>  _last_impact;  // ms, by kind
	Synth::Duck                                  _duck;
	double                                       _ducked = 0;
	int64_t                                      _plays = 0, _impact_plays = 0;
	size_t                                       _next_impact = 0;
	int                                          _last = -1, _second_last = -1;  // pitch variants

	SoundRef impact(std::string_view kind, std::string_view element);
};
