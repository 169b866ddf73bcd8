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

struct Particle {
	std::string_view open, after_consonant, after_vowel;
};
constexpr Particle PARTICLES[] = {
	{"이(가)", "이", "가"}, {"은(는)", "은", "는"}, {"을(를)", "을", "를"}, {"과(와)", "과", "와"},
	{"(으)로", "으로", "로"}, {"(이)라고", "이라고", "라고"}, {"(이)다", "이다", "다"}};
constexpr std::string_view ALSO_WORDS = "이가은과와다";  // "this", "go", "silver", "lesson", "come", "all"

constexpr std::u32string_view CLOSING = U")]'»」》";
bool closes(char32_t c) { return CLOSING.find(c) != CLOSING.npos; }

// The part of a text that decides about the particle behind it: "[풀토끼" of "[풀토끼 (Lv.1)]".
std::string_view spoken_part(std::string_view text) {
	for (char32_t last; closes(last = last_character(text));) {
		text.remove_suffix(from_character(last).size());
		const size_t bracket = text.find_last_of("()");
		if (last == ')' && bracket != text.npos && text[bracket] == '(') text = text.substr(0, bracket);
		text = text.substr(0, text.find_last_not_of(' ') + 1);
	}
	return text;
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
	constexpr std::u32string_view SPOKEN_WITH_CONSONANT = U"013678lmnrLMNR←→", SPOKEN_WITH_RIEUL = U"178lrLR";
	const char32_t last   = last_character(word);
	const auto     spoken = [last](std::u32string_view these) { return these.find(last) != std::u32string_view::npos; };
	if (after_consonant == "으로" && ((syllable(last) && (last - BASE) % JONG_COUNT == RIEUL) || spoken(SPOKEN_WITH_RIEUL))) return after_vowel;  // 서울로
	return ends_in_consonant(last) || spoken(SPOKEN_WITH_CONSONANT) ? after_consonant : after_vowel;
}

size_t Hangul::join_particle(std::string& text, std::string_view rest) {
	size_t marks = 0;
	for (size_t next = 0; next < rest.size() && closes(next_character(rest, next));) marks = next;
	const bool   apart = rest.substr(marks).starts_with(' ');
	const size_t begin = marks + apart;
	for (const Particle& particle : PARTICLES)
		for (const std::string_view form : {particle.open, particle.after_consonant, particle.after_vowel}) {
			if (!rest.substr(begin).starts_with(form) || (apart && contains(ALSO_WORDS, form))) continue;
			const size_t end = begin + form.size();
			if (size_t next = end; next < rest.size() && syllable(next_character(rest, next))) continue;  // a longer word: "3과목"
			text += rest.substr(0, marks);
			text += josa(spoken_part(text), particle.after_consonant, particle.after_vowel);
			return end;
		}
	return 0;
}
