// Small pictures for the 2D screens: of items, buffs and windows. Each is made once and then shared.
#pragma once
#include "engine/scene/texture.h"
#include "rules/content/records.h"

#include <functional>
#include <map>
#include <memory>

class Icons {
public:
	using Picture = std::shared_ptr<const Texture>;  // null: nothing to show

	explicit Icons(std::string package) : _package(std::move(package)) {}

	// `px`: the side of the picture if it is drawn from pixels; others have a size of their own.
	Picture item_icon(const std::string& id, const Item& item, int px = 32);
	Picture legacy_icon(const std::string& id, const Item& item, int px = 32);  // never a photographed one
	Picture monster_icon(const Monster& monster) { return monster_photographed ? monster_photographed(monster) : nullptr; }
	Picture buff_icon(std::string_view buff, int px = 24);
	Picture panel_icon(std::string_view window, int px = 24);  // by the HUD's name for the window
	Picture glyph(std::string_view kind, int px = 32);         // one of thing_art.h or sign_art.h; 16 to 256 px

	// Set by PropIcons: gives a photograph of the item's or the monster's model.
	std::function<Picture(const std::string& id, const Item& item)> photographed;
	std::function<Picture(const Monster& monster)>                  monster_photographed;

	static std::vector<std::string> glyph_kinds();  // sorted
	static std::string_view item_glyph_kind(std::string_view item_type);
	static std::string_view buff_glyph_kind(std::string_view kind, bool good = true);

	static Colour grade_color(int grade);
	static int    grade_ring(int grade);  // px, 0 for none

private:
	std::string                    _package;
	std::map<std::string, Picture> _packaged;  // also names without a picture, as null
	std::map<std::pair<std::string, int>, Picture> _glyphs;

	Picture packaged(const std::string& id);
};
