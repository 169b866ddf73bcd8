/*
 * Turns the words of an item's id into a colour and mixes that colour into a given base. The
 * colour lookups go through one table: the id is split into words, its rows are tried in two
 * passes, and the result is a pointer to a row or null. Null means that the id names no colour,
 * and the callers then fall back to what they were given. Nothing is kept between calls.
 */
#include "models/items/item_tint.h"

#include "core/geometry.h"
#include "core/text.h"
#include "models/bricks/palette.h"

#include <algorithm>

namespace {

struct Tone {
	const char* words;
	Colour      colour;
};

// When two rows fit, the upper one wins: a frozen iron thing is iron, and so is an iron thing of dragons.
constexpr Tone TONES[] = {
	{"mythic", {0.86, 0.72, 0.94}}, {"mythril", {0.62, 0.84, 0.9}}, {"adamant", {0.42, 0.46, 0.56}}, {"titan", {0.8, 0.78, 0.7}},
	{"star", {0.92, 0.9, 0.66}}, {"void", {0.4, 0.18, 0.5}}, {"abyss", {0.16, 0.3, 0.5}}, {"rune", {0.56, 0.52, 0.8}},
	{"holy sacred", {0.96, 0.94, 0.76}},
	// metals
	{"gold golden", {0.95, 0.74, 0.22}}, {"silver", {0.88, 0.9, 0.96}}, {"copper", {0.88, 0.48, 0.28}}, {"bronze", {0.72, 0.54, 0.26}}, {"brass", {0.86, 0.7, 0.3}},
	{"steel", {0.54, 0.62, 0.74}}, {"iron", {0.44, 0.45, 0.5}}, {"rusty rust", {0.62, 0.42, 0.28}}, {"coal", {0.24, 0.23, 0.26}},
	// creatures
	{"ancient_dragon", {0.44, 0.34, 0.46}}, {"dragon", {0.52, 0.26, 0.28}}, {"wyvern", {0.42, 0.52, 0.4}}, {"basilisk", {0.46, 0.62, 0.38}},
	{"kraken", {0.28, 0.26, 0.38}}, {"sea_king", {0.3, 0.56, 0.62}}, {"phoenix", {0.92, 0.52, 0.22}}, {"salamander", {0.8, 0.38, 0.22}},
	{"troll", {0.46, 0.56, 0.36}}, {"orc", {0.52, 0.52, 0.38}}, {"goblin", {0.56, 0.62, 0.4}}, {"undead", {0.6, 0.62, 0.56}},
	{"skeleton", {0.86, 0.84, 0.76}}, {"slime", {0.52, 0.8, 0.58}}, {"spider", {0.34, 0.3, 0.32}}, {"snake", {0.48, 0.64, 0.4}},
	{"frog", {0.5, 0.7, 0.42}}, {"bat", {0.4, 0.34, 0.38}}, {"wolf", {0.56, 0.54, 0.52}}, {"boar", {0.5, 0.4, 0.34}},
	{"rabbit", {0.84, 0.78, 0.7}}, {"owl", {0.7, 0.6, 0.46}}, {"chicken", {0.9, 0.86, 0.76}}, {"monkey", {0.62, 0.46, 0.32}},
	{"fairy", {0.84, 0.74, 0.92}}, {"elemental", {0.56, 0.74, 0.84}},
	// weather, fire and curses; rice, offices and strawberries are neither ice nor straw
	{"frost =ice", {0.7, 0.86, 0.92}}, {"flame", {0.88, 0.44, 0.22}}, {"ember", {0.84, 0.4, 0.22}}, {"fire", {0.88, 0.44, 0.22}},
	{"scorched", {0.4, 0.34, 0.3}}, {"thunder", {0.84, 0.8, 0.42}}, {"storm", {0.64, 0.7, 0.8}}, {"shadow", {0.32, 0.3, 0.36}},
	{"dark", {0.34, 0.32, 0.4}}, {"cursed", {0.44, 0.4, 0.46}}, {"poison", {0.56, 0.72, 0.34}}, {"dawn", {0.94, 0.76, 0.6}},
	{"mana", {0.52, 0.62, 0.9}}, {"luck", {0.9, 0.82, 0.44}},
	// what grows, and what is made of it
	{"world_tree", {0.62, 0.7, 0.46}}, {"heartwood", {0.58, 0.44, 0.28}}, {"oak", {0.56, 0.42, 0.26}}, {"wood", {0.54, 0.4, 0.26}},
	{"bark", {0.46, 0.36, 0.26}}, {"log", {0.56, 0.42, 0.26}}, {"leather", {0.56, 0.38, 0.24}}, {"hide", {0.58, 0.42, 0.28}},
	{"pelt", {0.64, 0.52, 0.4}}, {"fur", {0.62, 0.52, 0.42}}, {"wool", {0.94, 0.92, 0.86}}, {"silk", {0.84, 0.8, 0.86}},
	{"cloth", {0.74, 0.64, 0.48}}, {"bone", {0.86, 0.84, 0.74}}, {"herb", {0.48, 0.7, 0.4}}, {"mushroom", {0.76, 0.42, 0.36}},
	{"pearl", {0.92, 0.9, 0.88}}, {"crystal", {0.56, 0.82, 0.9}}, {"gem", {0.46, 0.74, 0.88}}, {"stone", {0.58, 0.58, 0.56}},
	{"pebble", {0.62, 0.6, 0.56}}, {"sea", {0.34, 0.6, 0.66}}, {"wheat", {0.86, 0.74, 0.4}}, {"=straw", {0.86, 0.74, 0.42}},
	{"honey", {0.88, 0.68, 0.26}}, {"chili", {0.82, 0.24, 0.2}}, {"sunflower", {0.92, 0.78, 0.26}},
	// and the rest of the world
	{"panther", {0.76, 0.79, 0.88}}, {"moth larva", {0.7, 0.58, 0.86}}, {"drake", {0.84, 0.34, 0.22}}, {"wyrm", {0.46, 0.26, 0.66}},
	{"siren tide", {0.24, 0.58, 0.76}}, {"harpy", {0.6, 0.4, 0.76}}, {"imp", {0.82, 0.26, 0.22}}, {"mole", {0.5, 0.4, 0.34}}, {"magma lava", {0.88, 0.36, 0.16}},
	{"glacier icicle", {0.6, 0.82, 0.96}}, {"=ash", {0.36, 0.34, 0.37}}, {"reed twig", {0.6, 0.66, 0.3}}, {"hunter", {0.4, 0.24, 0.14}}, {"soul ghost", {0.8, 0.74, 0.98}},
	// ranks and places
	{"knight", {0.68, 0.7, 0.78}}, {"royal", {0.76, 0.66, 0.84}}, {"guild", {0.58, 0.52, 0.44}}, {"gate", {0.6, 0.58, 0.64}},
	{"tower", {0.66, 0.64, 0.62}}, {"robe", {0.52, 0.48, 0.72}}, {"nickname", {0.8, 0.78, 0.72}},
};

// The IdWords is gone when this returns, but the row is not: the pointer leads into the static
// table.
const Tone* tone(std::string_view id) { return IdWords(id).find(TONES); }

}  // namespace

// _words is split from _id, so _id must stay declared before _words in the class, because members
// are built in that order. Both are lower-case, so the words in the tables must be, too.
IdWords::IdWords(std::string_view id) : _id(lower(id)), _words(split(_id, "_", false)) {}

// Tries one row in one of the two passes. With `whole`, a word must equal one of the id's words.
// Without it, an ending is enough, or a beginning from five letters on: "dragon" fits
// "dragonscale", but "bat" does not fit "battle". A row with empty words never fits.
bool IdWords::fits(std::string_view words, bool whole) const {
	while (!words.empty()) {
		std::string_view word = words.substr(0, words.find(' '));
		// The last word has no blank behind it, and min keeps the cut from going past the end of
		// the view.
		words.remove_prefix(std::min(words.size(), word.size() + 1));
		const bool strict = word.starts_with('=');
		if (strict) word.remove_prefix(1);
		// The id was split at "_", so such a word can't equal a single piece of it. The first pass
		// alone looks for it, in the whole id.
		if (word.find('_') != std::string_view::npos) {
			if (whole && contains(_id, word)) return true;
			continue;
		}
		// Without this, "=ice" would fit "rice" in the second pass, since that ends in "ice".
		if (strict && !whole) continue;
		for (const std::string& own : _words)
			if (whole ? own == word : own.ends_with(word) || (word.size() >= 5 && own.starts_with(word))) return true;
	}
	return false;
}

// Only the id is made lower-case here, so `words` must be already. Borders between words don't
// count: "ring" is found in "string".
bool id_names(std::string_view id, std::string_view words) {
	const std::string name = lower(id);
	for (const std::string& word : split(words, " ", false))
		if (contains(name, word)) return true;
	return false;
}

bool   ItemTint::has_tone(std::string_view id) { return tone(id) != nullptr; }
Colour ItemTint::tone_of(std::string_view id, const Colour& or_else) {
	const Tone* its = tone(id);
	return its ? its->colour : or_else;
}

Colour ItemTint::blend(const Colour& base, std::string_view id, double share, bool lively) {
	const Tone* its = tone(id);
	// The base goes back as it came. Only mixed colours pass through the palette.
	if (!its) return base;
	// Mixing may change the alpha, so that of the base is put back: glass stays as clear as it
	// was.
	const Colour mix = base.mixed(its->colour, clamp(share, 0, 1)).with_alpha(base.a);
	return lively ? Palette::accent(mix) : Palette::harmonize(mix);
}
