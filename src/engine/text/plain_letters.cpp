/*
 * Builds letters from straight strokes, for text that no font covers. `plain_letter` looks up
 * Latin letters, digits, marks and single Hangul letters as one shape; it takes a syllable apart
 * by its code and gives each part a room in the cell. `draw` fits a shape into such a room, and
 * `side_by_side` splits a room among several. All strokes are added to one list, in shares of the
 * cell.
 */
#include "engine/text/plain_letters.h"

#include "core/hangul.h"
#include "core/rect.h"

#include <algorithm>
#include <string_view>

namespace {

// A shape is a row of points on a grid of 9 × 9, x before y; "|" lifts the pen.
struct Shape {
	char32_t         letter;
	std::string_view points;
};

constexpr std::string_view RING = "20 60 82 86 68 28 06 02 20";

constexpr Shape SHAPES[] = {
	{U'ㄱ', "00 80 88"}, {U'ㄴ', "00 08 88"}, {U'ㄷ', "80 00 08 88"}, {U'ㄹ', "00 80 84 04 08 88"}, {U'ㅁ', "00 80 88 08 00"},
	{U'ㅂ', "00 08 88 80|04 84"}, {U'ㅅ', "40 08|42 88"}, {U'ㅇ', RING}, {U'ㅈ', "00 80|40 08|43 88"}, {U'ㅊ', "30 50|02 82|42 08|44 88"},
	{U'ㅋ', "00 80 88|04 84"}, {U'ㅌ', "80 00 08 88|04 84"}, {U'ㅍ', "00 80|20 28|60 68|08 88"}, {U'ㅎ', "30 50|02 82|34 54 66 58 38 26 34"},
	{U'ㅏ', "40 48|44 84"}, {U'ㅐ', "20 28|70 78|24 74"}, {U'ㅑ', "40 48|43 83|45 85"}, {U'ㅒ', "20 28|70 78|23 73|25 75"},
	{U'ㅓ', "60 68|24 64"}, {U'ㅔ', "40 48|80 88|14 44"}, {U'ㅕ', "60 68|23 63|25 65"}, {U'ㅖ', "40 48|80 88|13 43|15 45"}, {U'ㅣ', "60 68"},
	{U'ㅗ', "07 87|42 47"}, {U'ㅛ', "07 87|22 27|62 67"}, {U'ㅜ', "02 82|42 48"}, {U'ㅠ', "02 82|22 28|62 68"}, {U'ㅡ', "05 85"},

	{'0', RING}, {'1', "22 40 48"}, {'2', "02 20 60 82 08 88"}, {'3', "00 80 88 08|24 84"}, {'4', "60 05 85|60 68"},
	{'5', "80 00 04 84 88 08"}, {'6', "80 00 08 88 84 04"}, {'7', "00 80 38"}, {'8', "00 80 88 08 00|04 84"}, {'9', "84 04 00 80 88 08"},
	{'A', "08 40 88|25 65"}, {'B', "00 08 78 84 04|00 70 74"}, {'C', "80 00 08 88"}, {'D', "00 60 82 86 68 08 00"}, {'E', "80 00 08 88|04 64"},
	{'F', "80 00 08|04 64"}, {'G', "80 00 08 88 84 44"}, {'H', "00 08|80 88|04 84"}, {'I', "40 48"}, {'J', "80 86 68 28 06"},
	{'K', "00 08|80 04 88"}, {'L', "00 08 88"}, {'M', "08 00 44 80 88"}, {'N', "08 00 88 80"}, {'O', RING}, {'P', "08 00 80 84 04"},
	{'Q', "20 60 82 86 68 28 06 02 20|55 88"}, {'R', "08 00 80 84 04|44 88"}, {'S', "80 00 04 84 88 08"}, {'T', "00 80|40 48"},
	{'U', "00 08 88 80"}, {'V', "00 48 80"}, {'W', "00 28 43 68 80"}, {'X', "00 88|80 08"}, {'Y', "00 44 80|44 48"}, {'Z', "00 80 08 88"},
	{'.', "47 48"}, {',', "47 38"}, {':', "42 43|46 47"}, {'!', "40 45|47 48"}, {'?', "01 20 60 82 45|47 48"}, {'-', "14 74"}, {'+', "14 74|41 47"},
	{'/', "80 08"}, {'(', "60 42 46 68"}, {')', "20 42 46 28"}, {'[', "60 40 48 68"}, {']', "20 40 48 28"}, {'%', "80 08|01 21|67 87"},
	{'\'', "40 42"}, {'"', "30 32|50 52"}, {'=', "13 73|15 75"}, {'~', "05 23 55 73"}, {'_', "08 88"}, {U'·', "44 45"}, {U'…', "17 18|47 48|77 78"},
	{U'—', "04 84"}, {U'×', "22 66|62 26"}, {U'→', "04 84|52 84 56"}, {U'←', "84 04|32 04 36"}, {U'▶', "20 74 28 20"}, {U'▼', "02 82 48 02"},
};

// Syllables are put together in the order of the code table. Twins and clusters share their place side by side.
constexpr std::u32string_view FIRST[]  = {U"ㄱ", U"ㄱㄱ", U"ㄴ", U"ㄷ", U"ㄷㄷ", U"ㄹ", U"ㅁ", U"ㅂ", U"ㅂㅂ", U"ㅅ", U"ㅅㅅ", U"ㅇ", U"ㅈ", U"ㅈㅈ", U"ㅊ", U"ㅋ", U"ㅌ", U"ㅍ", U"ㅎ"};
// In a vowel of two parts the lying one must come first: `plain_letter` tests the first part and
// stands the last one at the right.
constexpr std::u32string_view MIDDLE[] = {U"ㅏ", U"ㅐ", U"ㅑ", U"ㅒ", U"ㅓ", U"ㅔ", U"ㅕ", U"ㅖ", U"ㅗ", U"ㅗㅏ", U"ㅗㅐ", U"ㅗㅣ", U"ㅛ", U"ㅜ", U"ㅜㅓ", U"ㅜㅔ", U"ㅜㅣ", U"ㅠ", U"ㅡ", U"ㅡㅣ", U"ㅣ"};
// The empty entry at the front is for syllables that end in their vowel.
constexpr std::u32string_view LAST[]   = {U"", U"ㄱ", U"ㄱㄱ", U"ㄱㅅ", U"ㄴ", U"ㄴㅈ", U"ㄴㅎ", U"ㄷ", U"ㄹ", U"ㄹㄱ", U"ㄹㅁ", U"ㄹㅂ", U"ㄹㅅ", U"ㄹㅌ", U"ㄹㅍ", U"ㄹㅎ", U"ㅁ", U"ㅂ", U"ㅂㅅ", U"ㅅ", U"ㅅㅅ", U"ㅇ", U"ㅈ", U"ㅊ", U"ㅋ", U"ㅌ", U"ㅍ", U"ㅎ"};

// A letter without a shape adds nothing, which leaves the result empty for the caller to notice.
void draw(char32_t letter, const Rect& room, std::vector<Stroke>& out) {
	auto shape = std::find_if(std::begin(SHAPES), std::end(SHAPES), [&](auto& s) { return s.letter == letter; });
	if (shape == std::end(SHAPES)) return;
	bool lifted = true;
	Vec2 last{0};
	// Each point takes three characters, two digits and a separator. "40 48|44 84" gives two
	// strokes, and none from 48 to 44, because of the "|".
	for (size_t i = 0; i + 1 < shape->points.size(); i += 3) {
		// Digits run from 0 to 8, so dividing by 8 puts 0 and 8 on the edges of the room.
		Vec2 here = room.at + room.size * Vec2{shape->points[i] - '0', shape->points[i + 1] - '0'} / 8.0;
		if (!lifted) out.push_back({last, here});
		last   = here;
		lifted = i + 2 < shape->points.size() && shape->points[i + 2] == '|';
	}
}

void side_by_side(std::u32string_view letters, const Rect& room, std::vector<Stroke>& out) {
	double step = room.size.x / double(letters.size());
	// Parts that share a room fill 0.8 of their step, so a gap stays between them. An empty row
	// draws nothing.
	for (size_t i = 0; i < letters.size(); i++) draw(letters[i], {room.left() + step * double(i), room.top(), step * (letters.size() > 1 ? 0.8 : 1), room.size.y}, out);
}

}  // namespace

std::vector<Stroke> plain_letter(char32_t letter) {
	std::vector<Stroke> out;
	// Small letters borrow the shapes of the capitals.
	if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
	if (letter < Hangul::BASE || letter > Hangul::LAST) {
		draw(letter, {0.08, 0.06, 0.78, 0.84}, out);
		return out;
	}
	// The code counts endings fastest, then vowels, then first letters. For 한 it is 10588: 10588 /
	// 588 = 18 is ㅎ, the vowel is 0, ㅏ, and the ending is 4, ㄴ.
	char32_t code   = letter - Hangul::BASE;
	auto     middle = MIDDLE[code / Hangul::JONG_COUNT % Hangul::JUNG_COUNT], last = LAST[code % Hangul::JONG_COUNT];
	// A lying vowel goes below the first letter, a standing one to its right; ㅗㅏ does both.
	bool     lies   = std::u32string_view(U"ㅗㅛㅜㅠㅡ").find(middle[0]) != std::u32string_view::npos, stands = !lies || middle.size() > 1;
	// The first letter gets what the others leave. 한 has a standing vowel and an ending, so it
	// ends at 0.52 across and its room at 0.54 down; 고 has neither, so `right` is 0.86 and the
	// vowel begins at 0.495.
	double   right  = stands ? 0.52 : 0.86, bottom = last.empty() ? 0.9 : 0.54, foot = lies ? bottom * 0.55 : bottom;
	side_by_side(FIRST[code / (Hangul::JUNG_COUNT * Hangul::JONG_COUNT)], {0.06, 0.04, right - 0.06, foot - 0.08}, out);
	if (lies) draw(middle[0], {0.02, foot, right, bottom - foot}, out);
	if (stands) draw(middle.back(), {0.54, 0.02, 0.38, bottom - 0.02}, out);
	side_by_side(last, {0.14, 0.64, 0.72, 0.28}, out);
	return out;
}

// Used for both drawing and measuring, so the two agree.
double plain_width(char32_t letter) { return letter < 0x1100 ? 0.6 : 1; }
