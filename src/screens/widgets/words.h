// The game's own wording: counting words and the sentences of the status column and the maps.
#pragma once
#include <string>
#include <string_view>

namespace Words {

std::string progress_text(int64_t now, int64_t goal, std::string_view unit = "개");
std::string count_unit(std::string_view quest_type);  // "마리", "개", "번"
std::string exp_text(int percent, bool maxed);
std::string guide_text(std::string_view place, std::string_view compass, std::string_view dist);

}  // namespace Words
