#include "rules/settings/pad_buttons.h"

#include "core/hangul.h"
#include "core/text.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <vector>

namespace {

struct Name {
	std::string key, button;
};

std::string name_of(Key key) {
	return key == Key::Tab ? "Tab" : key == Key::Escape ? "ESC" : key == Key::F12 ? "F12" : std::string(1, char(key));
}

// Brackets tell that a word is a button: "[시작]을 눌러".
std::string in_sentence(PadButton button) {
	const std::string name = PadButtons::name_of(button);
	return last_character(name) < Hangul::BASE ? name : "[" + name + "]";
}

// By their first byte: with a full bag open, hundreds of texts are told ten times a second.
std::array<std::vector<Name>, 256> all_names() {
	std::vector<Name> names{{"우클릭", "LT"}, {"Shift", "L3"}, {"WASD", "왼쪽 스틱"}, {"마우스", "오른쪽 스틱"}, {"Esc", in_sentence(PadButton::Back)}};
	for (auto& hold : PadButtons::HOLDS)
		for (auto key : hold.keys) names.push_back({std::string(key), in_sentence(hold.button)});
	for (auto& tap : PadButtons::TAPS)
		if (tap.key != Key::Num1) names.push_back({name_of(tap.key), in_sentence(tap.button)});  // a 1 in a text is a number
	for (auto& row : PadButtons::ELSEWHERE) names.push_back({name_of(row.key), (row.where == &Controls::run ? "L3 + " : "") + in_sentence(row.button)});
	constexpr struct { const char *key, *tile; } MENU[] = {  // windows that no button opens
		{"M", "지도"}, {"J", "전직"}, {"L", "길드"}, {"F2", "룰렛"}, {"F3", "펫"}, {"F4", "강화"}, {"F9", "설정"}};
	for (auto& way : MENU) names.push_back({way.key, fill("%s▸[%s]", in_sentence(PadButton::Back), way.tile)});

	std::array<std::vector<Name>, 256> sorted;
	for (auto& name : names)
		if (!name.key.empty()) sorted[uint8_t(name.key.front())].push_back(name);
	return sorted;
}

}  // namespace

std::string PadButtons::name_of(PadButton button) {
	constexpr const char* NAMES[size_t(PadButton::COUNT)] = {  // a name doesn't break at the end of a line
		"Ⓐ", "Ⓑ", "Ⓧ", "Ⓨ", "뒤로", "시작", "L3", "R3", "LB", "RB", "십자키\u00a0↑", "십자키\u00a0↓", "십자키\u00a0←", "십자키\u00a0→", "공유"};
	return NAMES[size_t(button)];
}

std::string PadButtons::instead_of_keys(std::string_view text) {
	static const auto all = all_names();
	const auto of_key   = [&](size_t at) { return at < text.size() && (std::isalnum(static_cast<unsigned char>(text[at])) || text[at] == '+'); };
	const auto cuts_key = [&](size_t at) { return at > 0 && of_key(at - 1) && of_key(at); };  // F12 and Shift+G are no F and no G
	std::string told;
	for (size_t at = 0; at < text.size();) {
		const auto& names = all[uint8_t(text[at])];
		const auto  name  = std::find_if(names.begin(), names.end(), [&](auto& name) {
			return text.substr(at).starts_with(name.key) && !cuts_key(at) && !cuts_key(at + name.key.size());
		});
		if (name == names.end()) {
			told += text[at++];
			continue;
		}
		told += name->button;
		at   += name->key.size();
		at   += Hangul::join_particle(told, text.substr(at));
	}
	return told;
}
