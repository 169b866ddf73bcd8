// Short messages about what has just happened. The last three are shown, each for six seconds, with a picture that fits.
#pragma once
#include "core/ordered_map.h"
#include "engine/ui/ui.h"
#include "models/items/icons.h"
#include "rules/content/game_data.h"

struct Toast {
	std::string text;
	double      at = 0;  // s on a clock that only runs forward
	std::string icon;    // an item or a glyph, "" for none
};

namespace ToastLog {

inline constexpr size_t MAX_LINES = 3;
inline constexpr double LIFE_SEC = 6, FADE_SEC = 1.5;

using Lines = std::vector<Toast>;   // the oldest first
using Names = OrderedMap<std::string>;  // the name of an item → its id

Lines  push_line(const Lines& lines, std::string_view text, double now, const std::string& icon = "");  // a line that is already shown moves down instead of coming twice
Lines  trim(const Lines& lines, double now);
double alpha(const Lines& lines, double now);  // of all together, by the newest

std::string guess_icon(std::string_view text, const Names& items = {});

}  // namespace ToastLog

class ToastStack : public Column {
public:
	ToastStack(Element* parent, const GameData& data, Icons& icons);

	void toast(const std::string& text, double now, const std::string& icon = "");
	void draw(double now, double width, double tall = 1e9);  // px; where not all fit, the newest stay

private:
	struct Line : Row {
		explicit Line(Element* parent);
		Image&      picture;
		Label&      words;
		std::string shown;  // what they were made from
	};

	const GameData&   _data;
	Icons&            _icons;
	ToastLog::Lines    _lines;
	ToastLog::Names   _names;
	std::vector<Line*> _rows;

	Icons::Picture picture_of(const std::string& icon);
};
