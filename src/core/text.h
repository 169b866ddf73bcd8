// UTF-8 texts counted in characters, and the one function that fills the game's sentences.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// One value for a slot of fill().
class FillValue {
public:
	template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
	FillValue(T v) : _kind(Whole), _whole(static_cast<int64_t>(v)) {}
	FillValue(double v) : _kind(Real), _real(v) {}
	FillValue(std::string_view v) : _kind(Text), _text(v) {}
	FillValue(const std::string& v) : _kind(Text), _text(v) {}
	FillValue(const char* v) : _kind(Text), _text(v ? v : "") {}

	void write(std::string& out, std::string_view slot) const;  // slot: "%-3d" and the like

private:
	enum Kind { Whole, Real, Text } _kind;
	int64_t          _whole = 0;
	double           _real  = 0;
	std::string_view _text;
};

std::string fill_values(std::string_view text, std::initializer_list<FillValue> values);

// fill("%s 골드가 %d 모자라.", name, 5). Braces are plain characters, a real given to %d is cut toward zero, and missing or
// surplus values do no harm. A particle after a slot becomes the one that fits: fill("%s를 샀다.", "검") is "검을 샀다."
// Pass texts by players or from content as values, never as the pattern: their percent signs would be taken for slots.
template <class... Args>
std::string fill(std::string_view text, const Args&... args) {
	return fill_values(text, {FillValue(args)...});
}

// Characters are code points; broken UTF-8 counts a byte as one character and reads as U+FFFD.
size_t                        length(std::string_view text);
std::string                   cut(std::string_view text, size_t from, size_t count = SIZE_MAX);
std::vector<char32_t>         characters(std::string_view text);
std::string                   from_characters(const std::vector<char32_t>& characters);
std::string                   from_character(char32_t c);
char32_t                      next_character(std::string_view text, size_t& at);  // the character at byte `at`; moves `at` past it
char32_t                      last_character(std::string_view text);  // 0 when empty
bool                          valid_utf8(std::string_view text);

std::string              trim(std::string_view text);   // blanks, tabs, line ends
std::string              one_line(std::string_view text);  // trimmed, each line end a blank
std::string              lower(std::string_view text);  // A to Z only
std::string              as_seen(std::string_view name);  // without letters that nobody sees: with one more of them, a name would look like another player's
std::vector<std::string> split(std::string_view text, std::string_view by, bool keep_empty = true);
std::string              join(const std::vector<std::string>& parts, std::string_view with);
bool                     contains(std::string_view text, std::string_view part);
std::string              replace_all(std::string_view text, std::string_view what, std::string_view with);

bool holds(const std::vector<std::string>& list, std::string_view what);
bool add_once(std::vector<std::string>& list, std::string_view what);  // true when it wasn't in the list yet

bool   read_whole(std::string_view text, int64_t& out);  // optional sign and digits, nothing else
double read_real(std::string_view text, double or_else = 0);
