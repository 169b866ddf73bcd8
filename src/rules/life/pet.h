// Pets: the eggs that kills drop, the one pet that follows the player, and its small bonus.
#pragma once
#include "core/colour.h"
#include "core/result.h"
#include "core/signal.h"
#include "rules/character/character_state.h"

struct PetSpecies {
	const char* id;
	const char* name;
	const char* monster;  // the monster that it looks like
	const char* egg;
	std::vector<std::string_view> from;  // monsters that drop the egg
	const char* bonus;     // atk, def, gold, exp
	double      per_level; // %
	Colour      tint;
	const char* desc;
};

// Hatches and calls pets, and announces what happened. The pets themselves are stored in the character's state.
class Pet : public Tracked {
public:
	static constexpr int MAX_LEVEL = 20, EXP_PER_LEVEL = 40, MAX_NICK = 8;

	struct Hatched : Result {
		bool              again = false;  // the player has this pet already: it has gained experience instead
		const PetSpecies* species = nullptr;
		int               level = 1;
	};
	struct Gain { int level = 0, up = 0; };
	struct Renamed : Result { std::string nick; };

	// A row of the pets' window.
	struct Row {
		const PetSpecies* species;
		bool        have = false, active = false;
		int         level = 0;
		int64_t     exp = 0, need = 0;
		double      percent = 0;
		std::string nick;
	};

	Signal<>                       changed;
	Signal<const PetSpecies*>      hatched;  // a new species
	Signal<const PetSpecies*, int> leveled;

	Hatched     hatch(CharacterState& state, std::string_view species);
	Gain        gain_exp(CharacterState& state, int64_t amount, std::string species = "");  // "": the pet that is with the player
	Renamed     rename(CharacterState& state, std::string_view species, std::string_view nick);
	std::string set_active(CharacterState& state, std::string_view species);  // calls a pet; calling the same one again sends it away
	bool        grant_all(CharacterState& state);  // the owner's: all species at the top level

	static const std::vector<PetSpecies>& species();
	static const PetSpecies* species_of(std::string_view id);  // null for an unknown one
	// The egg that a kill drops, or "". The same kill of the same character always gives the same answer.
	static std::string egg_drop(std::string_view monster, int64_t kill_index, int64_t save_seed, double reward = 1);
	static bool        has_pet(const CharacterState& state, std::string_view species);  // false for a species that we don't know
	static std::string active_id(const CharacterState& state);
	static std::vector<std::string> following(const CharacterState& state, bool all = false);
	static int         level_of(const CharacterState& state, std::string_view species);
	static int64_t     exp_to_next(int level);
	static double      bonus_of(std::string_view species, int level);
	static double      bonus(const CharacterState& state, std::string_view kind);  // a share on top
	static std::string tag_of(const CharacterState& state, std::string_view species);
	static std::vector<Row> rows(const CharacterState& state);
	static std::string bonus_label(std::string_view kind);
	static std::string line_of(const Row& row);
};
