#include "core/text.h"

#include "core/geometry.h"
#include "core/hangul.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr char32_t BROKEN = 0xFFFD;

// Reads one character at `at` and moves past it. A broken sequence costs one byte.
char32_t next(std::string_view text, size_t& at, bool* broken = nullptr) {
	auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
	unsigned char first = byte(at);
	int  more = first < 0x80 ? 0 : first >= 0xC2 && first < 0xE0 ? 1 : first >= 0xE0 && first < 0xF0 ? 2 : first >= 0xF0 && first < 0xF5 ? 3 : -1;
	char32_t c = more == 0 ? first : more == 1 ? first & 0x1F : more == 2 ? first & 0x0F : first & 0x07;
	bool good = more >= 0 && at + more < text.size();
	for (int i = 1; good && i <= more; i++) {
		good = (byte(at + i) & 0xC0) == 0x80;
		c    = (c << 6) | (byte(at + i) & 0x3F);
	}
	if (good && more == 2) good = c >= 0x800 && (c < 0xD800 || c > 0xDFFF);
	if (good && more == 3) good = c >= 0x10000 && c <= 0x10FFFF;
	at += good ? more + 1 : 1;
	if (!good && broken) *broken = true;
	return good ? c : BROKEN;
}

bool blank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r' || c == '\v' || c == '\f'; }

// "%-08.2f" without the percent sign and the letter: flags, width, places.
struct Slot {
	bool left = false, zeros = false, plus = false;
	int  width = 0, places = -1;
	char kind = 's';
};

Slot parse(std::string_view text) {
	Slot   slot;
	size_t i = 1;
	for (; i < text.size(); i++) {
		if (text[i] == '-') slot.left = true;
		else if (text[i] == '0') slot.zeros = true;
		else if (text[i] == '+') slot.plus = true;
		else break;
	}
	auto number = [&] {
		int n = 0;
		for (; i < text.size() && text[i] >= '0' && text[i] <= '9'; i++) n = std::min(n * 10 + (text[i] - '0'), 200);
		return n;
	};
	slot.width = number();
	if (i < text.size() && text[i] == '.') i++, slot.places = std::min(number(), 15);
	slot.kind = text.back();
	return slot;
}

std::string real_text(double v, int places) {
	if (std::isnan(v)) return "nan";
	if (std::isinf(v)) return v < 0 ? "-inf" : "inf";
	char buffer[400];
	int  n = std::snprintf(buffer, sizeof buffer, "%.*f", places, v);
	std::string out(buffer, n);
	std::replace(out.begin(), out.end(), ',', '.');  // a decimal point, also where the system's language writes a comma
	return out;
}

}  // namespace

void FillValue::write(std::string& out, std::string_view slot_text) const {
	Slot        slot = parse(slot_text);
	std::string body;
	bool        number = _kind != Text;
	if (slot.kind == 'x' && number) {
		char buffer[24];
		auto v = static_cast<uint64_t>(_kind == Real ? saturated(_real) : _whole);
		body.assign(buffer, std::snprintf(buffer, sizeof buffer, "%llx", static_cast<unsigned long long>(v)));
	} else if (_kind == Text) {
		body = slot.kind == 's' && slot.places >= 0 ? cut(_text, 0, slot.places) : std::string(_text);
	} else if (slot.kind == 'f') {
		body = real_text(_kind == Real ? _real : static_cast<double>(_whole), slot.places < 0 ? 6 : slot.places);
	} else if (slot.kind == 's' && _kind == Real) {
		body = real_text(_real, 6);
		body.erase(body.find_last_not_of('0') + 1);
		if (body.back() == '.') body += '0';
	} else {
		body = std::to_string(_kind == Real ? saturated(_real) : _whole);
	}
	if (slot.plus && number && body[0] != '-') body.insert(0, "+");

	size_t have = length(body), want = static_cast<size_t>(slot.width);
	if (have >= want) out += body;
	else if (slot.left) out += body + std::string(want - have, ' ');
	else if (slot.zeros && number) {
		size_t sign = body[0] == '-' || body[0] == '+';
		out += body.substr(0, sign) + std::string(want - have, '0') + body.substr(sign);
	} else out += std::string(want - have, ' ') + body;
}

std::string fill_values(std::string_view text, std::initializer_list<FillValue> values) {
	std::string out;
	out.reserve(text.size() + values.size() * 8);
	auto value = values.begin();
	for (size_t i = 0; i < text.size(); i++) {
		if (text[i] != '%') {
			out += text[i];
			continue;
		}
		size_t end = i + 1;
		while (end < text.size() && (text[end] == '-' || text[end] == '+' || text[end] == '.' || (text[end] >= '0' && text[end] <= '9'))) end++;
		if (end < text.size() && text[end] == '%' && end == i + 1) {
			out += '%';
			i = end;
		} else if (end < text.size() && contains("sdfxi", text.substr(end, 1)) && value != values.end()) {
			value->write(out, text.substr(i, end - i + 1));
			++value;
			i = end + Hangul::join_particle(out, text.substr(end + 1));
		} else {
			out += '%';  // a stray sign, or more slots than values: stands as written
		}
	}
	return out;
}

char32_t next_character(std::string_view text, size_t& at) { return next(text, at); }

size_t length(std::string_view text) {
	size_t n = 0;
	for (size_t at = 0; at < text.size(); n++) next(text, at);
	return n;
}

std::string cut(std::string_view text, size_t from, size_t count) {
	size_t at = 0;
	while (from-- > 0 && at < text.size()) next(text, at);
	size_t begin = at;
	while (count-- > 0 && at < text.size()) next(text, at);
	return std::string(text.substr(begin, at - begin));
}

std::vector<char32_t> characters(std::string_view text) {
	std::vector<char32_t> out;
	for (size_t at = 0; at < text.size();) out.push_back(next(text, at));
	return out;
}

std::string from_character(char32_t c) {
	auto byte = [](char32_t v) { return static_cast<char>(v); };
	if (c > 0x10FFFF || (c >= 0xD800 && c <= 0xDFFF)) c = BROKEN;
	if (c < 0x80) return {byte(c)};
	if (c < 0x800) return {byte(0xC0 | c >> 6), byte(0x80 | (c & 0x3F))};
	if (c < 0x10000) return {byte(0xE0 | c >> 12), byte(0x80 | (c >> 6 & 0x3F)), byte(0x80 | (c & 0x3F))};
	return {byte(0xF0 | c >> 18), byte(0x80 | (c >> 12 & 0x3F)), byte(0x80 | (c >> 6 & 0x3F)), byte(0x80 | (c & 0x3F))};
}

std::string from_characters(const std::vector<char32_t>& characters) {
	std::string out;
	for (char32_t c : characters) out += from_character(c);
	return out;
}

char32_t last_character(std::string_view text) {
	for (size_t bytes = std::min<size_t>(4, text.size()); bytes > 0; bytes--) {
		size_t   at     = text.size() - bytes;
		bool     broken = false;
		char32_t last   = next(text, at, &broken);
		if (at == text.size() && (!broken || bytes == 1)) return last;
	}
	return 0;
}

bool valid_utf8(std::string_view text) {
	bool broken = false;
	for (size_t at = 0; at < text.size() && !broken;) next(text, at, &broken);
	return !broken;
}

std::string trim(std::string_view text) {
	while (!text.empty() && blank(text.front())) text.remove_prefix(1);
	while (!text.empty() && blank(text.back())) text.remove_suffix(1);
	return std::string(text);
}

std::string one_line(std::string_view text) { return replace_all(replace_all(trim(text), "\n", " "), "\r", " "); }

std::string lower(std::string_view text) {
	std::string out(text);
	for (char& c : out)
		if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
	return out;
}

std::string as_seen(std::string_view name) {
	struct Letters { char32_t from, to; };
	constexpr Letters UNSEEN[] = {
		{0x0000, 0x001f}, {0x007f, 0x009f}, {0x00ad, 0x00ad}, {0x034f, 0x034f}, {0x061c, 0x061c}, {0x17b4, 0x17b5}, {0x180b, 0x180f},
		{0x200b, 0x200f}, {0x2028, 0x202e}, {0x2060, 0x206f}, {0xfe00, 0xfe0f}, {0xfeff, 0xfeff}, {0xe0000, 0xe0fff},  // some reverse the direction of a line
		{0x115f, 0x1160}, {0x3164, 0x3164}, {0xffa0, 0xffa0},  // the fillers of Hangul
	};
	constexpr Letters BLANKS[] = {{0x00a0, 0x00a0}, {0x2000, 0x200a}, {0x202f, 0x202f}, {0x205f, 0x205f}, {0x2800, 0x2800}, {0x3000, 0x3000}};
	const auto among = [](auto& ranges, char32_t letter) {
		return std::any_of(std::begin(ranges), std::end(ranges), [letter](auto& range) { return letter >= range.from && letter <= range.to; });
	};
	std::vector<char32_t> letters = characters(name);
	std::erase_if(letters, [&](char32_t letter) { return among(UNSEEN, letter); });
	std::replace_if(letters.begin(), letters.end(), [&](char32_t letter) { return among(BLANKS, letter); }, U' ');
	return from_characters(letters);
}

std::vector<std::string> split(std::string_view text, std::string_view by, bool keep_empty) {
	std::vector<std::string> out;
	while (true) {
		size_t end  = by.empty() ? std::string_view::npos : text.find(by);
		auto   part = text.substr(0, end);
		if (keep_empty || !part.empty()) out.emplace_back(part);
		if (end == std::string_view::npos) return out;
		text.remove_prefix(end + by.size());
	}
}

std::string join(const std::vector<std::string>& parts, std::string_view with) {
	std::string out;
	for (size_t i = 0; i < parts.size(); i++) {
		if (i) out += with;
		out += parts[i];
	}
	return out;
}

bool contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }

std::string replace_all(std::string_view text, std::string_view what, std::string_view with) {
	return what.empty() ? std::string(text) : join(split(text, what), with);
}

bool holds(const std::vector<std::string>& list, std::string_view what) { return std::find(list.begin(), list.end(), what) != list.end(); }

bool add_once(std::vector<std::string>& list, std::string_view what) {
	if (holds(list, what)) return false;
	list.emplace_back(what);
	return true;
}

bool read_whole(std::string_view text, int64_t& out) {
	bool negative = !text.empty() && text[0] == '-';
	if (!text.empty() && (text[0] == '-' || text[0] == '+')) text.remove_prefix(1);
	if (text.empty() || text.size() > 18) return false;
	int64_t v = 0;
	for (char c : text) {
		if (c < '0' || c > '9') return false;
		v = v * 10 + (c - '0');
	}
	out = negative ? -v : v;
	return true;
}

double read_real(std::string_view text, double or_else) {
	std::string copy = trim(text);
	char*       end  = nullptr;
	double      v    = std::strtod(copy.c_str(), &end);
	return copy.empty() || *end != 0 || !std::isfinite(v) ? or_else : v;
}
