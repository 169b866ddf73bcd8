// Korean syllables: which particle follows a word, and with which consonant it begins.
#pragma once
#include <string>
#include <string_view>

namespace Hangul {

inline constexpr char32_t BASE = 0xAC00, LAST = 0xD7A3;  // the precomposed syllables, 가 to 힣
inline constexpr int JUNG_COUNT = 21, JONG_COUNT = 28;   // middle vowels; endings, of which 0 means none

bool is_syllable(std::string_view character);
int cho_index(std::string_view character);  // 0..18, -1 for anything but a syllable
bool has_jong(std::string_view character);
std::string first_cho(std::string_view text);  // of the first syllable, as ㄱ ㄲ ㄴ …; "" without one

// josa("사과", "을", "를") is "를". Digits and Latin letters go by how they are read aloud.
std::string_view josa(std::string_view word, std::string_view after_consonant, std::string_view after_vowel);

// A sentence goes on with `rest` after a name. When that begins with a particle, as in "를 샀다" or "]이 왔다", writes the one that
// fits to the end of `text`, and returns how many bytes of `rest` it stands for; otherwise 0. A blank before it is dropped, unless
// the particle could be a word of its own then: "%s 은 검" may tell of a silver sword.
size_t join_particle(std::string& text, std::string_view rest);

}  // namespace Hangul
