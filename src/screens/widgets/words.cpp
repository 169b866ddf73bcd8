#include "screens/widgets/words.h"

#include "core/text.h"

#include <algorithm>

namespace Words {

std::string progress_text(int64_t now, int64_t goal, std::string_view unit) {
	if (unit.empty()) unit = "개";
	return fill("%d%s / %d%s", now, unit, goal, unit);
}

std::string count_unit(std::string_view type) {
	auto begins = [&](std::string_view with) { return type.substr(0, with.size()) == with; };
	if (begins("kill") || begins("hunt")) return "마리";
	return type.empty() || begins("collect") || begins("gather") ? "개" : "번";
}

std::string exp_text(int percent, bool maxed) {
	return maxed ? "레벨 끝까지 올렸다!" : fill("다음 레벨까지 %d%%", std::clamp(percent, 0, 100));
}

std::string guide_text(std::string_view place, std::string_view compass, std::string_view dist) {
	return fill("%s까지\n%s로 %s", place, compass, dist);
}

}  // namespace Words
