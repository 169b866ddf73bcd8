#include "core/hangul.h"
#include "core/text.h"

namespace {

constexpr std::string_view CHO[] = {"ㄱ", "ㄲ", "ㄴ", "ㄷ", "ㄸ", "ㄹ", "ㅁ", "ㅂ", "ㅃ", "ㅅ",
                                    "ㅆ", "ㅇ", "ㅈ", "ㅉ", "ㅊ", "ㅋ", "ㅌ", "ㅍ", "ㅎ"};

bool syllable(char32_t c) { return c >= Hangul::BASE && c <= Hangul::LAST; }
bool ends_in_consonant(char32_t c) { return syllable(c) && (c - Hangul::BASE) % Hangul::JONG_COUNT != 0; }
int  cho(char32_t syllable) { return static_cast<int>(syllable - Hangul::BASE) / (Hangul::JUNG_COUNT * Hangul::JONG_COUNT); }

// The one character of a text, 0 when there are more or none.
char32_t only(std::string_view text) {
	size_t at = 0;
	const char32_t first = text.empty() ? 0 : next_character(text, at);
	return at == text.size() ? first : 0;
}

}  // namespace

bool Hangul::is_syllable(std::string_view character) { return syllable(only(character)); }
int  Hangul::cho_index(std::string_view character) { return is_syllable(character) ? cho(only(character)) : -1; }
bool Hangul::has_jong(std::string_view character) { return ends_in_consonant(only(character)); }

std::string Hangul::first_cho(std::string_view text) {
	for (const char32_t c : characters(text))
		if (syllable(c)) return std::string(CHO[cho(c)]);
	return "";
}

std::string_view Hangul::josa(std::string_view word, std::string_view after_consonant, std::string_view after_vowel) {
	constexpr int                 RIEUL = 8;  // among the endings of a syllable
	constexpr std::u32string_view SPOKEN_WITH_CONSONANT = U"013678lmnrLMNR", SPOKEN_WITH_RIEUL = U"178lrLR";
	const char32_t last   = last_character(word);
	const auto     spoken = [last](std::u32string_view these) { return these.find(last) != std::u32string_view::npos; };
	if (after_consonant == "으로" && ((syllable(last) && (last - BASE) % JONG_COUNT == RIEUL) || spoken(SPOKEN_WITH_RIEUL))) return after_vowel;  // 서울로
	return ends_in_consonant(last) || spoken(SPOKEN_WITH_CONSONANT) ? after_consonant : after_vowel;
}

std::string Hangul::settle_particles(std::string text) {
	constexpr struct { std::string_view open, after_consonant, after_vowel; } PARTICLES[] = {
		{" 이(가)", "이", "가"}, {" 은(는)", "은", "는"}, {" 을(를)", "을", "를"}, {" (으)로", "으로", "로"}};
	for (auto& particle : PARTICLES)
		for (size_t at = text.find(particle.open); at != std::string::npos; at = text.find(particle.open, at))
			text.replace(at, particle.open.size(), josa(std::string_view(text).substr(0, at), particle.after_consonant, particle.after_vowel));
	return text;
}
