#include "core/hangul.h"

namespace {

constexpr std::string_view CHO[] = {"ㄱ", "ㄲ", "ㄴ", "ㄷ", "ㄸ", "ㄹ", "ㅁ", "ㅂ", "ㅃ", "ㅅ",
                                    "ㅆ", "ㅇ", "ㅈ", "ㅉ", "ㅊ", "ㅋ", "ㅌ", "ㅍ", "ㅎ"};

// Every syllable takes three bytes in UTF-8; whatever else is asked gives 0.
char32_t syllable(std::string_view character) {
	if (character.size() != 3 || (character[0] & 0xF0) != 0xE0) return 0;
	const char32_t code = (character[0] & 0x0Fu) << 12 | (character[1] & 0x3Fu) << 6 | (character[2] & 0x3Fu);
	return code >= Hangul::BASE && code <= Hangul::LAST ? code : 0;
}

std::string_view last_character(std::string_view text) {
	size_t at = text.size();
	while (at > 0 && (text[--at] & 0xC0) == 0x80) {}
	return text.substr(at);
}

}  // namespace

bool Hangul::is_syllable(std::string_view character) { return syllable(character) != 0; }

int Hangul::cho_index(std::string_view character) {
	const char32_t code = syllable(character);
	return code ? static_cast<int>(code - BASE) / (JUNG_COUNT * JONG_COUNT) : -1;
}

bool Hangul::has_jong(std::string_view character) {
	const char32_t code = syllable(character);
	return code && (code - BASE) % JONG_COUNT != 0;
}

std::string Hangul::first_cho(std::string_view text) {
	for (size_t at = 0; at + 3 <= text.size(); ++at) {
		const int index = cho_index(text.substr(at, 3));
		if (index >= 0) return std::string(CHO[index]);
	}
	return "";
}

std::string_view Hangul::josa(std::string_view word, std::string_view after_consonant, std::string_view after_vowel) {
	const std::string_view last = last_character(word);
	const bool spoken_with_ending = last.size() == 1 && std::string_view("013678lmnrLMNR").find(last) != std::string_view::npos;
	return has_jong(last) || spoken_with_ending ? after_consonant : after_vowel;
}
