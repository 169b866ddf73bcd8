/*
 * Turns names into small pictures and keeps what it has made, so that a later request shares the
 * same texture. An item is tried as a photograph, then as a packaged PNG, and last as a glyph
 * chosen by its type; buffs and windows go to glyphs through the tables below. A glyph is drawn
 * from rows of characters that stand for shades of its two colours, near-white, near-black or
 * nothing. The grade functions at the end only read their own table.
 */
#include "models/items/icons.h"

#include "core/safe_file.h"
#include "models/items/sign_art.h"
#include "models/items/thing_art.h"
#include "rules/character/buffs.h"

#include <algorithm>
#include <span>

namespace {

constexpr int SIDE = 16, LARGEST = 256;  // px

// Searched in this order, so a kind found in both sheets is drawn from THING_ART.
constexpr std::span<const GlyphArt> GLYPHS[] = {THING_ART, SIGN_ART};

struct Names { const char* name; const char* glyph; };

constexpr Names WINDOWS[] = {
	{"bag", "bag"}, {"inventory", "bag"},
	{"shop", "buff_gold"}, {"stall", "buff_gold"}, {"stallmine", "buff_gold"},
	{"skill", "skill"}, {"skills", "skill"}, {"magic", "magic"},
	{"quest", "quest"}, {"board", "quest"}, {"daily", "quest"},
	{"map", "map"}, {"world", "map"}, {"warp", "warp"}, {"teleport", "warp"},
	{"codex", "codex"}, {"guide", "codex"}, {"quiz", "codex"},
	{"option", "option"}, {"settings", "option"}, {"util", "option"}, {"extras", "option"}, {"perf", "option"}, {"editor", "option"},
	{"pet", "pet"}, {"guild", "guild"}, {"party", "party"}, {"duel", "duel"},
	{"save", "save"}, {"load", "save"},
	{"album", "star"}, {"attend", "star"}, {"roulette", "star"}, {"rank", "star"}, {"tower", "star"},
	{"forge", "weapon"}, {"upgrade", "weapon"}, {"craft", "material"}, {"creative", "material"}, {"job", "armor"},
	{"estate", "home"}, {"home", "home"}, {"build", "home"},
	{"chat", "chat"}, {"farm", "seed"}, {"fish", "fish"}, {"food", "food"},
	{"status", "status"}, {"me", "status"}, {"rescue", "potion"}, {"romance", "heart"},
};

// Asked only for types without a glyph of their own; a type missing here too becomes "material".
constexpr Names ITEM_TYPES[] = {
	{"crop", "seed"}, {"weapon_two", "weapon"}, {"bow", "weapon"}, {"staff", "weapon"}, {"helmet", "armor"}, {"boots", "armor"}, {"gloves", "armor"},
};

constexpr Names BUFFS[] = {
	{"atk", "buff_atk"}, {"def", "buff_def"}, {"speed", "buff_speed"}, {"gold", "buff_gold"}, {"regen", "buff_regen"}, {"poison", "buff_bad"},
};

template <size_t N>
const char* glyph_of(const Names (&table)[N], std::string_view name, const char* otherwise) {
	auto found = std::find_if(std::begin(table), std::end(table), [&](const Names& row) { return row.name == name; });
	return found == std::end(table) ? otherwise : found->glyph;
}

const GlyphArt* art_of(std::string_view kind) {
	for (auto& sheet : GLYPHS)
		for (auto& art : sheet)
			if (art.kind == kind) return &art;
	return nullptr;
}

// Caps each channel at 1, as 0.8 lightened by 1.35 would give 1.08. The alpha of the given colour
// isn't carried over.
Colour times(const Colour& c, double by) { return {std::min(1.0, c.r * by), std::min(1.0, c.g * by), std::min(1.0, c.b * by)}; }

Colour paint_of(const GlyphArt& art, char pixel) {
	switch (pixel) {
	case 'X': return art.colour;
	case 'o': return times(art.colour, 1.35);
	case '#': return times(art.colour, 0.55);
	case 'a': return art.accent;
	case 'A': return times(art.accent, 1.35);
	case 'd': return times(art.accent, 0.55);
	case 'w': return {0.98, 0.98, 1};
	case 'k': return {0.06, 0.07, 0.09};
	default: return {0, 0, 0, 0};
	}
}

}  // namespace

Icons::Picture Icons::glyph(std::string_view kind, int px) {
	const GlyphArt* art = art_of(kind);
	if (!art) return nullptr;
	// Clamping comes before the lookup, so requests for 8 and 16 px share one entry.
	px = std::clamp(px, SIDE, LARGEST);
	Picture& kept = _glyphs[{std::string(kind), px}];
	if (kept) return kept;

	auto picture = std::make_shared<Texture>(px, px);
	// Integer division repeats source pixels without blending: at 24 px the first six columns read
	// 0, 0, 1, 2, 2, 3 and the last reads 15, still inside the row.
	for (int y = 0; y < px; y++)
		for (int x = 0; x < px; x++) picture->set(x, y, paint_of(*art, art->rows[y * SIDE / px][x * SIDE / px]));
	picture->smooth = picture->repeats = picture->mipmaps = false;
	return kept = picture;
}

Icons::Picture Icons::packaged(const std::string& id) {
	auto found = _packaged.find(id);
	// A null found here is an answer too: a picture that failed to load isn't tried again.
	if (found != _packaged.end()) return found->second;
	// The id becomes part of a file path, so a refused one returns before the path is built and
	// leaves no entry.
	if (!SafeFile::harmless(id)) return nullptr;
	return _packaged[id] = load_picture(_package + "/assets/icons/items/" + id + ".png");
}

Icons::Picture Icons::legacy_icon(const std::string& id, const Item& item, int px) {
	if (id.empty()) return nullptr;
	Picture own = packaged(id);
	return own ? own : glyph(item_glyph_kind(item.type), px);
}

Icons::Picture Icons::item_icon(const std::string& id, const Item& item, int px) {
	Picture photo = photographed && !id.empty() ? photographed(id, item) : nullptr;
	return photo ? photo : legacy_icon(id, item, px);
}

Icons::Picture Icons::buff_icon(std::string_view buff, int px) {
	const Buff* info = Buffs::info(buff);
	return glyph(info ? buff_glyph_kind(info->kind, info->good) : "magic", px);
}

Icons::Picture Icons::panel_icon(std::string_view window, int px) { return glyph(glyph_of(WINDOWS, window, ""), px); }

std::vector<std::string> Icons::glyph_kinds() {
	std::vector<std::string> kinds;
	for (auto& sheet : GLYPHS)
		for (auto& art : sheet) kinds.push_back(art.kind);
	std::sort(kinds.begin(), kinds.end());
	return kinds;
}

std::string_view Icons::item_glyph_kind(std::string_view type) {
	// A glyph named like the type beats the table, so drawing one for "helmet" would override its
	// row in ITEM_TYPES.
	const GlyphArt* own = art_of(type);
	return own ? own->kind : glyph_of(ITEM_TYPES, type, "material");
}

std::string_view Icons::buff_glyph_kind(std::string_view kind, bool good) { return good ? glyph_of(BUFFS, kind, "magic") : "buff_bad"; }

// ---- grades

namespace {

struct Grade { int up_to; Colour colour; int ring; };
constexpr Grade GRADES[] = {
	{3, {0.58, 0.62, 0.7}, 0}, {5, {0.42, 0.78, 0.46}, 2}, {7, {0.36, 0.62, 0.92}, 2},
	{8, {0.68, 0.46, 0.92}, 3}, {9, {0.96, 0.6, 0.24}, 3}, {10, {1, 0.84, 0.32}, 3},
};
const Grade& grade_of(int grade) {
	// Needs the rows sorted by up_to. The search stops before the last row, which thus also serves
	// as the answer when nothing matches: grade 4 gets the row up to 5, grade 12 the row for 10.
	return *std::find_if(std::begin(GRADES), std::end(GRADES) - 1, [&](const Grade& row) { return grade <= row.up_to; });
}

}  // namespace

Colour Icons::grade_color(int grade) { return grade_of(grade).colour; }
int    Icons::grade_ring(int grade) { return grade_of(grade).ring; }
