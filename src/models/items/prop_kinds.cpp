/*
 * Decides from an item's id and record which kind of model stands for it, in which colour, and how
 * a crop grows. The kind is found first and then handed back in to get the colour, so the kind
 * names in these tables must agree with each other and with the table of shapes. Crops are looked
 * up by their full id, other things by the words in it, and what fits nowhere gets a general kind
 * and colour. All tables are constant, so the answers depend on the arguments alone.
 */
#include "models/items/prop_kinds.h"

#include "core/text.h"
#include "models/bricks/palette.h"
#include "models/items/item_tint.h"

#include <algorithm>

namespace PropKinds {
namespace {

// The order of rows counts within each pass of IdWords::find, but a whole word in a lower row
// beats part of a word in an upper one. "fishbone" has no whole word here; in the second pass it
// ends in "bone", while "fish" has too few letters to count as a beginning.
struct Hint {
	const char* words;
	const char* kind;
};

// When two rows fit, the upper one wins: a crystal shard is a shard, a gold bar an ingot.
constexpr Hint HINTS[] = {
	{"shard fragment hilt blade splinter", "shard"},
	{"ore coal rock", "ore"}, {"ingot", "ingot"}, {"bark", "bark"}, {"barley", "grain"}, {"bar", "ingot"}, {"plate", "plate"},
	{"pebble stone", "stone"}, {"pearl", "pearl"}, {"crystal gem jewel diamond", "gem"}, {"rune", "rune"},
	{"sigil token medal emblem badge", "medal"},
	// of creatures
	{"fang tusk tooth claw", "fang"}, {"horn antler", "horn"}, {"scale", "scale"}, {"shell carapace", "shell"}, {"mushroom", "mushroom"},
	{"wing", "wing"}, {"heartwood", "log"}, {"heart", "heart"}, {"eye", "eye"}, {"core", "core"},
	{"essence ink blood sap resin sac venom", "vial"}, {"jelly slime goo", "jelly"}, {"foot paw", "paw"}, {"liver ear tongue tail", "flesh"},
	{"pelt hide leather fur", "hide"}, {"ribbon", "ribbon"}, {"bone skull", "bone"}, {"feather quill", "feather"}, {"dust ash powder sand", "pouch"},
	// of plants
	{"herb leaf grass", "leafy"}, {"flower blossom", "flower"}, {"wood log branch plank stick bamboo", "log"}, {"bean", "bean"},
	{"chili pepper", "chili"}, {"wheat rice_grain", "grain"},
	// of people
	{"sock glove_lost", "sock"}, {"thread cloth silk wool", "cloth"}, {"scroll book map", "scroll"}, {"ticket pass receipt", "ticket"},
	{"notice letter autograph paper note", "paper"}, {"key", "key"}, {"boot shoe", "boots"}, {"whistle flute pipe", "horn"},
	{"glasses spectacle", "glasses"}, {"spoon fork chopstick", "spoon"}, {"can tin", "can"}, {"jar bottle pot", "jar"}, {"coin", "coin"},
	{"gold_bar", "ingot"}, {"gold", "coin"}, {"egg", "egg"},
	// to eat
	{"pie tart", "pie"}, {"rice_ball onigiri", "riceball"}, {"bread cake pancake", "bread"}, {"steak feast sashimi", "dish"}, {"meat jerky roast", "meat"},
	{"soup stew rice noodle", "bowl"}, {"skewer tteok", "skewer"}, {"jeon", "bread"}, {"fish", "fish"},
};

// Only for the type "accessory". These words are not in the general list, so an "ear" is an
// earring here but flesh there.
constexpr Hint ACCESSORIES[] = {
	{"earring ear", "earring"}, {"bracelet bangle band", "bracelet"}, {"brooch pin", "brooch"}, {"signet seal", "signet"},
	{"charm talisman", "charm"}, {"amulet pendant necklace", "amulet"},
};

// The id must be equal as a whole: "carrot" is a crop, "carrot_soup" is not.
struct Crop {
	std::string_view id;
	const char*      kind;
	Habit            habit;
};
constexpr Crop CROPS[] = {
	{"cabbage", "leafy", Habit::Head}, {"carrot", "carrot", Habit::Root}, {"potato", "tuber", Habit::Root}, {"tomato", "berry", Habit::Bush},
	{"strawberry", "strawberry", Habit::Vine}, {"corn", "corn", Habit::Stalk}, {"wheat", "grain", Habit::Stalk},
	{"pumpkin", "pumpkin", Habit::Vine}, {"watermelon", "melon", Habit::Vine},
};

// The colour of a kind before the words of the id change it.
struct Base {
	std::string_view kind;
	Colour           colour;
};
constexpr Base COLOURS[] = {
	{"leafy", {0.62, 0.82, 0.42}}, {"carrot", {0.95, 0.5, 0.12}}, {"tuber", {0.76, 0.58, 0.34}}, {"berry", {0.88, 0.2, 0.15}},
	{"strawberry", {0.9, 0.16, 0.24}}, {"corn", {0.97, 0.8, 0.22}}, {"grain", {0.92, 0.76, 0.3}}, {"pumpkin", {0.94, 0.5, 0.1}},
	{"melon", {0.3, 0.6, 0.24}}, {"chili", {0.84, 0.18, 0.14}}, {"bean", {0.56, 0.64, 0.84}}, {"flower", {0.94, 0.5, 0.7}}, {"mushroom", {0.84, 0.28, 0.24}},
	{"ore", {0.56, 0.56, 0.58}}, {"ingot", {0.72, 0.7, 0.66}}, {"gem", {0.42, 0.74, 0.9}}, {"shard", {0.66, 0.74, 0.8}}, {"pearl", {0.96, 0.93, 0.92}},
	{"stone", {0.6, 0.59, 0.56}}, {"plate", {0.6, 0.62, 0.68}}, {"rune", {0.58, 0.56, 0.6}}, {"coin", {0.94, 0.78, 0.26}}, {"log", {0.56, 0.38, 0.22}},
	{"bark", {0.48, 0.36, 0.25}}, {"cloth", {0.88, 0.82, 0.72}},
	{"hide", {0.66, 0.46, 0.28}}, {"bone", {0.92, 0.89, 0.8}}, {"feather", {0.92, 0.92, 0.94}}, {"fang", {0.95, 0.92, 0.82}}, {"horn", {0.82, 0.74, 0.6}},
	{"scale", {0.5, 0.62, 0.52}}, {"shell", {0.82, 0.7, 0.54}}, {"wing", {0.44, 0.36, 0.42}}, {"paw", {0.8, 0.74, 0.66}}, {"flesh", {0.8, 0.42, 0.4}},
	{"heart", {0.78, 0.16, 0.22}}, {"eye", {0.36, 0.6, 0.86}}, {"core", {0.56, 0.74, 0.86}}, {"jelly", {0.5, 0.84, 0.58}},
	{"bread", {0.86, 0.62, 0.32}}, {"meat", {0.72, 0.4, 0.24}}, {"bowl", {0.88, 0.58, 0.3}}, {"dish", {0.95, 0.42, 0.48}}, {"skewer", {0.88, 0.32, 0.22}}, {"fish", {0.5, 0.66, 0.8}},
	{"pie", {0.9, 0.68, 0.36}}, {"riceball", {0.97, 0.95, 0.9}}, {"egg", {0.95, 0.9, 0.8}},
	{"potion", {0.44, 0.84, 0.56}}, {"vial", {0.6, 0.42, 0.66}}, {"jar", {0.8, 0.7, 0.52}}, {"can", {0.7, 0.68, 0.64}}, {"pouch", {0.74, 0.64, 0.46}},
	{"seedbag", {0.8, 0.7, 0.5}},
	{"held", {0.68, 0.68, 0.7}}, {"ring", {0.92, 0.76, 0.32}}, {"amulet", {0.9, 0.76, 0.36}}, {"earring", {0.9, 0.8, 0.42}}, {"bracelet", {0.84, 0.7, 0.36}},
	{"brooch", {0.88, 0.78, 0.42}}, {"charm", {0.94, 0.88, 0.7}}, {"signet", {0.88, 0.72, 0.32}}, {"medal", {0.84, 0.72, 0.38}}, {"key", {0.78, 0.66, 0.34}},
	{"scroll", {0.94, 0.88, 0.72}}, {"ticket", {0.92, 0.84, 0.62}}, {"paper", {0.94, 0.91, 0.82}}, {"sock", {0.78, 0.76, 0.72}},
	{"spoon", {0.8, 0.8, 0.84}}, {"glasses", {0.36, 0.33, 0.3}}, {"ribbon", {0.92, 0.5, 0.68}},
};
// For kinds without a row above, such as "chunk" and "armor".
constexpr Colour ANY{0.72, 0.68, 0.6};

struct Tone {
	const char* words;
	Colour      colour;
};
// Each row holds a single text that may stand anywhere in the id, and the first that does wins: a
// "holy_mana_potion" looks holy.
constexpr Tone POTIONS[] = {
	{"antidote", {0.46, 0.8, 0.3}}, {"holy", {0.98, 0.95, 0.66}}, {"luck", {0.96, 0.8, 0.2}}, {"speed", {0.3, 0.82, 0.94}}, {"strength", {0.95, 0.44, 0.12}},
	{"iron_skin", {0.6, 0.66, 0.76}}, {"stone_skin", {0.5, 0.47, 0.42}}, {"stamina", {0.8, 0.56, 0.16}}, {"elixir", {0.78, 0.36, 0.9}}, {"full", {0.95, 0.6, 0.8}},
	{"mana", {0.24, 0.4, 0.94}},
};
constexpr Colour MANA{0.24, 0.4, 0.94}, HEALING{0.9, 0.16, 0.2}, STRANGE{0.52, 0.82, 0.62};

// The member pointer says which column to compare, so one search serves crops and colours. The
// name must be equal, and null means there is no such row.
template <class Row, size_t N>
const Row* row_of(const Row (&table)[N], std::string_view name, std::string_view Row::*field) {
	auto found = std::find_if(std::begin(table), std::end(table), [&](const Row& row) { return row.*field == name; });
	return found == std::end(table) ? nullptr : found;
}
// No row has an empty id, so an item without a crop gets null here.
const Crop* crop(std::string_view id) { return row_of(CROPS, id, &Crop::id); }

Colour base_of(std::string_view kind) {
	const Base* base = row_of(COLOURS, kind, &Base::kind);
	return base ? base->colour : ANY;
}

template <size_t N>
std::string hinted(const std::string& id, const Hint (&table)[N], const char* otherwise) {
	// Null when no word fits, and then the caller's own default is used.
	const Hint* hint = IdWords(id).find(table);
	return hint ? hint->kind : otherwise;
}

Colour potion_colour(const std::string& id, const Item& item) {
	const std::string name = lower(id);
	for (const Tone& tone : POTIONS)
		if (contains(name, tone.words)) return tone.colour;
	// Only when the name tells nothing does the effect decide. Mana comes before healing, so a
	// potion that gives both is blue.
	return item.mana > 0 ? MANA : item.heal > 0 ? HEALING : STRANGE;
}

}  // namespace

std::string kind_of(const std::string& id, const Item& item) {
	// Must come before the crops: a seed may name its crop in the record and would otherwise look
	// like the harvest instead of a bag.
	if (item.type == "seed") return "seedbag";
	if (const Crop* its = crop(id)) return its->kind;
	// Something that is not a crop by its own id but names one in its record looks like that crop,
	// whatever its type is.
	if (const Crop* its = crop(item.crop)) return its->kind;
	if (item.type == "fish" || item.type == "egg") return item.type;
	if (item.type == "potion") return contains(id, "return") || contains(id, "scroll") ? "scroll" : "potion";
	if (item.type == "armor") return "armor";
	if (item.type == "weapon" || item.type == "shield") return "held";
	// "watering_can" has the whole word "can" and so becomes a can. A tool with any other shape
	// than "none" is shown as it is held.
	if (item.type == "tool") return item.shape == "none" ? hinted(id, HINTS, "held") : "held";  // a tool with which one can't fight still looks like something: a watering can, for example
	if (item.type == "accessory") return hinted(id, ACCESSORIES, "ring");
	// Everything whose type was not dealt with above. Food without a telling word still looks
	// edible.
	return hinted(id, HINTS, item.type == "food" ? "bread" : "chunk");
}

Colour colour_of(const std::string& id, std::string_view kind, const Item& item) {
	const Colour base = base_of(kind);
	// The words of a potion's id have their own table, so the general tones are not mixed in.
	if (kind == "potion") return Palette::accent(potion_colour(id, item));
	// The bag takes the pure colour of what will grow from it: for carrots that is the orange of
	// the row "carrot". A bag that names no crop goes on to the mixing below.
	if (kind == "seedbag" && !item.crop.empty()) {
		const Crop* its = crop(item.crop);
		return its ? base_of(its->kind) : base;
	}
	// These kinds take on more of the colour in their id, 0.72 instead of 0.58. In both cases an
	// id without such a word leaves the kind's base colour as it is.
	for (std::string_view lively : {"gem", "flower", "pearl", "core", "heart", "shard", "eye", "jelly"})
		if (kind == lively) return ItemTint::blend(base, id, 0.72, true);
	return ItemTint::blend(base, id, 0.58, true);
}

Habit habit_of(std::string_view id) {
	const Crop* its = crop(id);
	// Unknown crops grow as bushes, so callers need no check of their own.
	return its ? its->habit : Habit::Bush;
}

double height_of(Habit habit) {
	switch (habit) {
		case Habit::Root: return 0.34;
		case Habit::Head: return 0.26;
		case Habit::Vine: return 0.22;
		case Habit::Stalk: return 1.05;
		// Bush, and any habit added later without a case of its own.
		default: return 0.52;
	}
}

}  // namespace PropKinds
