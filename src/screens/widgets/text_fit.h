// How wide a text will be, guessed from its characters alone: quick, and the same with every font.
#pragma once
#include <string>
#include <string_view>

namespace TextFit {

inline constexpr int MIN_SIZE  = 11;  // px, the smallest letters anybody should read
inline constexpr int SAFETY_PX = 6;   // taken off every width that is wrapped to

bool   is_wide(char32_t code);
double char_ratio(char32_t code);  // width in font sizes
double text_width(std::string_view text, int font_size);
double widest_line(std::string_view text, int font_size);
bool   fits(std::string_view text, double px_width, int font_size);

std::string wrap_text(std::string_view text, double px_width, int font_size);
int         fit_size(std::string_view text, double px_width, int base_size, int min_size = MIN_SIZE);
int         line_count(std::string_view text);

struct Wrapped {
	std::string text;
	int         size, lines;
};
Wrapped wrap_within(std::string_view text, double px_width, int base_size, int max_lines, int min_size = MIN_SIZE);

}  // namespace TextFit
