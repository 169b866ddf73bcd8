#include "screens/widgets/words.h"

#include "core/text.h"
#include "rules/settings/platform.h"

#include <algorithm>

namespace Words {

std::string for_touch(std::string advice) {
	constexpr struct { std::string_view key, button; } NAMES[] = {  // with their particles
		{"Tab으로", "[바꾸기]로"}, {"Q로", "[스킬]로"}, {"K를", "[스킬창]을"}, {" P를", " [더보기]▸[결투]를"}, {"L을", "[더보기]▸[길드]를"},
		{"발판에서 F", "발판에서 [말걸기]"}, {"가방(I)", "[가방]"}, {"(B로 끄기)", "([집짓기끄기]로 끄기)"}};
	for (auto& name : NAMES) advice = replace_all(advice, name.key, name.button);
	return advice;
}

std::string for_hand(const Platform& platform, std::string_view advice) { return platform.hint(advice, for_touch(std::string(advice))); }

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
