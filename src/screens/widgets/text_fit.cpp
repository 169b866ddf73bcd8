#include "screens/widgets/text_fit.h"

#include "core/text.h"

#include <algorithm>

namespace TextFit {
namespace {

struct Range { char32_t from, to; };
constexpr Range WIDE[] = {{0x1100, 0x115F}, {0x2E80, 0xA4CF}, {0xAC00, 0xD7A3}, {0xF900, 0xFAFF}, {0xFE30, 0xFE6F}, {0xFF00, 0xFF60}, {0xFFE0, 0xFFE6}};
constexpr std::u32string_view PUNCTUATION = U"!'(),./:;[]|-";

std::string wrap_paragraph(const std::string& paragraph, double width, int size) {
	if (text_width(paragraph, size) <= width) return paragraph;
	std::vector<std::string> lines;
	std::string              line;
	auto close = [&] {
		if (!line.empty()) lines.push_back(line);
		line.clear();
	};
	for (auto& word : split(replace_all(paragraph, "\t", " "), " ", false)) {
		std::string longer = line.empty() ? word : line + " " + word;
		if (text_width(longer, size) <= width) {
			line = longer;
			continue;
		}
		close();
		for (char32_t c : characters(word)) {  // a word that is longer than a line is broken between any two letters
			std::string letter = from_character(c);
			if (text_width(line + letter, size) > width) close();
			line += letter;
		}
	}
	close();
	return join(lines, "\n");
}

}  // namespace

bool is_wide(char32_t code) {
	return std::any_of(std::begin(WIDE), std::end(WIDE), [=](Range r) { return code >= r.from && code <= r.to; });
}

double char_ratio(char32_t code) {
	if (code == ' ' || code == '\t') return 0.34;
	if (is_wide(code)) return 1;
	return PUNCTUATION.find(code) != PUNCTUATION.npos ? 0.42 : 0.56;
}

double text_width(std::string_view text, int font_size) {
	double sum = 0;
	for (char32_t c : characters(text)) sum += char_ratio(c);
	return sum * std::max(font_size, 1);
}

double widest_line(std::string_view text, int font_size) {
	double widest = 0;
	for (auto& line : split(text, "\n")) widest = std::max(widest, text_width(line, font_size));
	return widest;
}

bool fits(std::string_view text, double px_width, int font_size) { return widest_line(text, font_size) <= std::max(px_width, 0.0) + 0.01; }

std::string wrap_text(std::string_view text, double px_width, int font_size) {
	if (text.empty()) return "";
	double width = std::max(px_width - SAFETY_PX, 2.0 * font_size) + 0.01;
	auto   lines = split(text, "\n");
	for (auto& line : lines) line = wrap_paragraph(line, width, font_size);
	return join(lines, "\n");
}

int fit_size(std::string_view text, double px_width, int base_size, int min_size) {
	for (int size = base_size; size > min_size; size--)
		if (fits(text, px_width, size)) return size;
	return min_size;
}

int line_count(std::string_view text) { return text.empty() ? 0 : 1 + static_cast<int>(std::count(text.begin(), text.end(), '\n')); }

Wrapped wrap_within(std::string_view text, double px_width, int base_size, int max_lines, int min_size) {
	for (int size = std::max({base_size, min_size, 1});; size--) {
		std::string wrapped = wrap_text(text, px_width, size);
		int         lines   = line_count(wrapped);
		if (lines <= max_lines || size <= min_size) return {wrapped, size, lines};
	}
}

}  // namespace TextFit
