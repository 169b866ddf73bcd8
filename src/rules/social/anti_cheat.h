// Notices play that can't be honest. Each report raises a suspicion, which slowly fades. Nothing is prevented here.
#pragma once
#include "rules/character/character.h"

struct CheatPunishment {
	struct Evidence {
		std::string kind;
		double      at;  // s
		double      value, limit;
	};
	int64_t gold_removed = 0;
	Counts  items_removed;
	double  suspicion = 0;
	std::vector<Evidence> evidence;  // the latest reports
	std::string message;  // for the player
};

class AntiCheat {
public:
	static constexpr double THRESHOLD = 5, DECAY_PER_SEC = 0.05, REPORT_COOLDOWN = 1;  // s, for each kind

	void tick(double seconds) { _clock += seconds; }
	void report(const std::string& kind, double value = 0, double limit = 0, double now = 0);

	// Each returns true when it has reported something.
	bool check_move(double distance, double seconds, double max_speed, double now = 0, bool grace = false);
	bool check_damage(int64_t dealt, int64_t theoretical_max, double now = 0);
	bool check_currency(int64_t actual, int64_t expected, double now = 0);
	bool check_invincible(bool is_invincible, bool allowed, double now = 0);

	double suspicion() const { return _score; }
	bool   is_cheating() const { return _score >= THRESHOLD; }
	CheatPunishment punish(Character& who, int64_t incident);  // takes half of the gold and of the things. `incident` is the seed that decides which things
	void reset();

private:
	double _clock = 0, _score = 0, _last_decay = 0;  // s
	std::vector<CheatPunishment::Evidence> _evidence;
	OrderedMap<double>    _last_report;  // by kind
};
