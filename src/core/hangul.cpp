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
	std::string_view open, after_consonant, after_vowel;  // those of the second line always stay the same
};
constexpr Particle PARTICLES[] = {
	{"이(가)", "이", "가"}, {"은(는)", "은", "는"}, {"을(를)", "을", "를"}, {"과(와)", "과", "와"}, {"(으)로", "으로", "로"}, {"(이)라고", "이라고", "라고"},
	{"에게"}, {"에서"}, {"에"}, {"의"}, {"부터"}, {"까지"}, {"보다"}};

constexpr std::string_view CLOSING[] = {")", "]", "'", "»", "」", "》"};

// How many bytes the bracket or quotation mark takes that closes at the beginning of a text; 0 without one.
size_t closing_mark(std::string_view text) {
	for (const std::string_view mark : CLOSING)
		if (text.starts_with(mark)) return mark.size();
	return 0;
}

// The part of a name that decides about its particle: "풀토끼" of "[풀토끼 (Lv.1)]".
std::string_view spoken_part(std::string_view name) {
	for (const std::string_view mark : CLOSING) {
		if (!name.ends_with(mark)) continue;
		name.remove_suffix(mark.size());
		const size_t bracket = name.find_last_of("()");
		return spoken_part(mark == ")" && bracket != name.npos && name[bracket] == '(' ? name.substr(0, bracket) : name);
	}
	return name.substr(0, name.find_last_not_of(' ') + 1);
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
	size_t at = 0;
	while (const size_t mark = closing_mark(rest.substr(at))) at += mark;
	const size_t marks = at;
	if (rest.substr(at).starts_with(' ')) at++;
	for (const Particle& particle : PARTICLES)
		for (const std::string_view form : {particle.open, particle.after_consonant, particle.after_vowel}) {
			const size_t end = at + form.size();
			if (form.empty() || !rest.substr(at).starts_with(form)) continue;
			if (size_t next = end; next < rest.size() && syllable(next_character(rest, next))) continue;  // another word: "이상"
			text += rest.substr(0, marks);
			text += particle.after_vowel.empty() ? form : josa(spoken_part(text), particle.after_consonant, particle.after_vowel);
			return end;
		}
	return 0;
}
