// The gauge that fills while one fights, and the great blow that empties it again. The owner's gauge is always full.
#pragma once
#include "core/result.h"
#include "core/signal.h"

class Creative;
struct CharacterState;

class Ultimate : public Tracked {
public:
	static constexpr double MAX = 100;
	static constexpr double GAIN_HIT = 6, GAIN_HURT = 4, GAIN_KILL = 12;
	static constexpr double RADIUS = 14;     // m that the blow reaches
	static constexpr int    POWER = 800;     // % of the attack
	static constexpr double KNOCKBACK = 3;   // ×

	struct Blow : Result {
		std::string name;
		int64_t     damage = 0;
	};

	Signal<double>      changed;  // the gauge
	Signal<std::string> fired;    // the blow's name

	Ultimate(const Creative& creative, const CharacterState& who) : _creative(creative), _who(who) {}

	double      charge() const { return endless() ? MAX : _charge; }
	double      ratio() const { return charge() / MAX; }
	bool        ready() const { return endless() || _charge >= MAX; }
	std::string label() const;

	void add(double amount);  // the owner's gauge is always full, and this announces it
	Blow use(int64_t attack, std::string_view shape = "none");
	void reset();

	static std::string_view name_for(std::string_view shape);
	static int64_t          damage_of(int64_t attack);

private:
	const Creative&       _creative;
	const CharacterState& _who;
	double                _charge = 0;

	bool endless() const;
};
