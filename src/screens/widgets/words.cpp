#include "screens/widgets/words.h"

#include "core/hangul.h"
#include "core/text.h"

#include <algorithm>
#include <cctype>

namespace Words {

std::string for_touch(std::string advice) {
	constexpr struct { std::string_view key, button; } NAMES[] = {  // with their particles
		{"Tab 으로", "[바꾸기] 로"}, {"Tab으로", "[바꾸기]로"}, {"Q 로", "[스킬] 로"}, {"Q로", "[스킬]로"}, {"K 를", "[스킬창] 을"}, {"P 를", "[더보기]▸[결투] 를"}, {"L 을", "[더보기]▸[길드] 를"}, {"발판에서 F", "발판에서 [말걸기]"},
		{"가방(I)", "[가방]"}, {"(B 로 끄기)", "([집짓기끄기] 로 끄기)"}, {"도감 X", "도감"}};
	for (auto& name : NAMES) advice = replace_all(advice, name.key, name.button);
	return advice;
}

std::string for_pad(std::string_view advice) {
	constexpr struct { std::string_view key, button; } NAMES[] = {  // what GamePad does; where the meaning would be wrong, with the words around it
		{"I 를", "시작 단추를"}, {"ESC 로", "뒤로 단추로"}, {"(Enter)", "(A)"}, {"[Enter]", "[A]"},
		{"아래 색 조각을 눌러", "RB 로"}, {"오른쪽 단추", "Y"}, {"휠(가운데 단추)", "X"}, {"좌클릭", "X"}, {"우클릭", "LT"},
		{"M\u00a0—\u00a0세계\u00a0지도\u00a0\u00a0·\u00a0 ", ""},
		{"I", "시작"}, {"H", "십자키\u00a0↑"}, {"X", "십자키\u00a0↓"}, {"K", "십자키\u00a0←"}, {"T", "십자키\u00a0→"}, {"U", "R3"}, {"F12", "공유"},
		{"Enter", "B"}, {"F", "B"}, {"Q", "Y"}, {"Tab", "RB"}, {"B", "십자키\u00a0↓"}, {"Z", "LB"}, {"R", "Y"}, {"Space", "A"}, {"Shift", "L3"}};
	const auto of_key   = [&](size_t at) { return at < advice.size() && (std::isalnum(static_cast<unsigned char>(advice[at])) || advice[at] == '+'); };
	const auto cuts_key = [&](size_t at) { return at > 0 && of_key(at - 1) && of_key(at); };  // F12 and Shift+G are no F and no G
	std::string told;
	for (size_t at = 0; at < advice.size();) {
		const auto name = std::find_if(std::begin(NAMES), std::end(NAMES), [&](auto& name) {
			return advice.substr(at).starts_with(name.key) && !cuts_key(at) && !cuts_key(at + name.key.size());
		});
		const bool known = name != std::end(NAMES);
		told += known ? name->button : advice.substr(at, 1);
		at   += known ? name->key.size() : 1;
		if (known) at += Hangul::join_particle(told, advice.substr(at));
	}
	return told;
}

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
