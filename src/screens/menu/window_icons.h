// Which picture stands before the title of a window and before a row, found by its words.
#pragma once
#include <string_view>

namespace WindowIcons {

// Names for Icons::panel_icon, "" for none.
std::string_view of_title(std::string_view title);
std::string_view of_row(std::string_view text);  // by the words in its brackets, "[지도]  …"

}  // namespace WindowIcons
