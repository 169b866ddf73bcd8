/*
 * Reads a BDF font and draws its letters at their own size. `open` keeps the whole text and notes
 * for each letter only where its rows begin; `find` looks a letter up by code, and `draw` decodes
 * its digits when asked. So `open` must come first, and `_text` must not change afterwards.
 */
#include "engine/text/pixel_font.h"

#include "core/safe_file.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr int LARGEST = 64;  // px; a letter that claims more is broken

// Rows are padded to whole bytes: 12 pixels take 2 bytes, so 4 digits.
size_t digits_of_row(int width) { return size_t(width + 7) / 8 * 2; }

// The whole numbers of a line, behind its keyword. What is missing stays 0.
template <class... Numbers>
void read(std::string_view line, Numbers&... numbers) {
	const char *at = line.data(), *end = at + line.size();
	auto next = [&](auto& number) {
		at = std::find(at, end, ' ');
		if (at == end) return;
		int value = 0;
		at        = std::from_chars(at + 1, end, value).ptr;
		number    = std::decay_t<decltype(number)>(value);
	};
	(next(numbers), ...);
}

}  // namespace

bool PixelFont::open(const std::string& path) {
	_text = SafeFile::load(path).value_or("");
	Letter letter;
	for (size_t at = 0, end; at < _text.size(); at = end + 1) {
		end = std::min(_text.find('\n', at), _text.size());
		const std::string_view line(&_text[at], end - at);
		if (line.starts_with("ENCODING ")) read(line, letter.code);
		else if (line.starts_with("DWIDTH ")) read(line, letter.advance);
		else if (line.starts_with("BBX ")) read(line, letter.width, letter.height, letter.left, letter.bottom);
		else if (line == "BITMAP") {
			letter.rows = end + 1;
			const bool sound = std::min(letter.width, letter.height) >= 0 && std::max(letter.width, letter.height) <= LARGEST;
			const size_t pixels = sound ? size_t(letter.height) * (digits_of_row(letter.width) + 1) : 0;
			// `draw` reads the rows without checking, so they must lie inside the text. A broken
			// letter ends the reading, but those before it are kept.
			if (!sound || letter.rows + pixels > _text.size()) break;
			_letters.push_back(letter);
			end += pixels;
			letter = {};
		}
	}
	// `find` searches by halves and needs this order.
	std::sort(_letters.begin(), _letters.end(), [](auto& a, auto& b) { return a.code < b.code; });
	const Letter* syllable = find(U'한');
	_size = syllable ? syllable->advance : 0;
	return _size > 0;
}

const PixelFont::Letter* PixelFont::find(char32_t letter) const {
	auto found = std::lower_bound(_letters.begin(), _letters.end(), letter, [](auto& known, char32_t code) { return known.code < code; });
	return found != _letters.end() && found->code == letter ? &*found : nullptr;
}

Stencil PixelFont::draw(const Letter& letter) const {
	// BDF counts upwards, a stencil downwards: bottom -2 and height 12 give top -10.
	Stencil out(letter.left, -letter.bottom - letter.height, letter.width, letter.height);
	for (int y = 0; y < out.height; y++) {
		const char* row = &_text[letter.rows + size_t(y) * (digits_of_row(out.width) + 1)];
		for (int x = 0; x < out.width; x++) {
			const char digit = row[x / 4];
			const int  four  = digit <= '9' ? digit - '0' : (digit | 0x20) - 'a' + 10;
			// The highest bit is the leftmost of four pixels.
			if (four >> (3 - x % 4) & 1) out.at(x, y) = 255;
		}
	}
	return out;
}
