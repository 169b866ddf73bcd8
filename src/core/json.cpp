#include "core/json.h"
#include "core/geometry.h"
#include "core/safe_file.h"
#include "core/text.h"
#include "core/warn.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

Json::Json() = default;
Json::Json(As, bool value) : _value(value) {}
Json::Json(As, int64_t value) : _value(value) {}
Json::Json(As, double value) : _value(value) {}
Json::Json(const char* text) : _value(std::string(text)) {}
Json::Json(std::string_view text) : _value(std::string(text)) {}
Json::Json(std::string text) : _value(std::move(text)) {}
Json::Json(List list) : _value(std::move(list)) {}
Json::Json(Map map) : _value(std::move(map)) {}
Json Json::list() { return List{}; }
Json Json::map() { return Map{}; }

bool operator==(const Json& a, const Json& b) {
	return a.is_number() && b.is_number() && a.is_whole() != b.is_whole() ? a.real() == b.real() : a._value == b._value;
}

// ---- reading -----------------------------------------------------------------------------------

namespace {

// Builds the value while the text is read; `open` is the way from the root to where we are.
struct Builder : nlohmann::json_sax<nlohmann::json> {
	Json root;
	std::vector<Json*> open;
	std::string next_key;
	size_t bad_at = 0;

	bool put(Json value) {
		if (open.empty()) root = std::move(value);
		else if (open.back()->is_list()) open.back()->make_list().push_back(std::move(value));
		else open.back()->make_map().push_back({std::move(next_key), std::move(value)});
		return true;
	}
	bool start(Json value) {
		if (open.size() >= static_cast<size_t>(Json::DEEPEST)) return false;
		put(std::move(value));
		if (open.empty()) open.push_back(&root);
		else if (open.back()->is_list()) open.push_back(&open.back()->make_list().back());
		else open.push_back(&open.back()->make_map().back().value);
		return true;
	}
	bool finish() { open.pop_back(); return true; }

	bool null() override { return put({}); }
	bool boolean(bool value) override { return put(value); }
	bool number_integer(number_integer_t value) override { return put(value); }
	bool number_unsigned(number_unsigned_t value) override {
		if (value > static_cast<uint64_t>(std::numeric_limits<int64_t>::max())) return put(static_cast<double>(value));
		return put(static_cast<int64_t>(value));
	}
	bool number_float(number_float_t value, const string_t&) override { return put(value); }
	bool string(string_t& value) override { return put(std::move(value)); }
	bool binary(binary_t&) override { return false; }
	bool start_object(std::size_t) override { return start(Json::map()); }
	bool end_object() override { return finish(); }
	bool start_array(std::size_t) override { return start(Json::list()); }
	bool end_array() override { return finish(); }
	bool key(string_t& value) override { next_key = std::move(value); return true; }
	bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception&) override {
		bad_at = position;
		return false;
	}
};

// The place of the first bracket that is nested too deeply. The parser refuses it, but doesn't tell where it is.
size_t too_deep_at(std::string_view text) {
	int  open   = 0;
	bool inside = false;  // a string
	for (size_t i = 0; i < text.size(); ++i) {
		if (text[i] == '"') inside = !inside;
		else if (inside) i += text[i] == '\\';
		else if (text[i] == '[' || text[i] == '{') { if (++open > Json::DEEPEST) return i; }
		else if (text[i] == ']' || text[i] == '}') --open;
	}
	return 0;
}

// When a key stands twice in one map, the last value counts, at the place of the first.
void merge_twins(Json::Map& map) {
	if (map.size() < 2) return;
	std::vector<size_t> order(map.size());
	for (size_t i = 0; i < order.size(); ++i) order[i] = i;
	std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return map[a].key < map[b].key; });
	std::vector<bool> drop(map.size());
	bool any = false;
	for (size_t i = order.size() - 1; i > 0; --i) {
		if (map[order[i]].key != map[order[i - 1]].key) continue;
		map[order[i - 1]].value = std::move(map[order[i]].value);
		drop[order[i]] = any = true;
	}
	if (!any) return;
	Json::Map kept;
	for (size_t i = 0; i < map.size(); ++i)
		if (!drop[i]) kept.push_back(std::move(map[i]));
	map = std::move(kept);
}

void merge_twins_in(Json& json) {
	if (json.is_list()) for (Json& item : json.make_list()) merge_twins_in(item);
	if (!json.is_map()) return;
	merge_twins(json.make_map());
	for (Json::Member& member : json.make_map()) merge_twins_in(member.value);
}

}  // namespace

std::optional<Json> Json::parse(std::string_view text, int* bad_line) {
	Builder builder;
	if (nlohmann::json::sax_parse(text.begin(), text.end(), &builder)) {
		merge_twins_in(builder.root);
		return std::move(builder.root);
	}
	if (bad_line) {
		const size_t end = std::min(builder.bad_at ? builder.bad_at : too_deep_at(text), text.size());
		*bad_line = 1 + static_cast<int>(std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(end), '\n'));
	}
	return std::nullopt;
}

std::optional<Json> Json::load(const std::string& path) {
	const std::optional<std::string> text = SafeFile::load(path);
	if (!text) return std::nullopt;
	int line = 0;
	std::optional<Json> json = parse(*text, &line);
	if (!json) warn("%s:%d: this is no JSON", path, line);
	return json;
}

int64_t Json::whole(int64_t otherwise) const {
	if (const int64_t* value = std::get_if<int64_t>(&_value)) return *value;
	if (const double* value = std::get_if<double>(&_value)) return saturated(*value);
	return otherwise;
}

double Json::real(double otherwise) const {
	if (const double* value = std::get_if<double>(&_value)) return *value;
	if (const int64_t* value = std::get_if<int64_t>(&_value)) return static_cast<double>(*value);
	return otherwise;
}

bool Json::truth(bool otherwise) const {
	if (const bool* value = std::get_if<bool>(&_value)) return *value;
	return is_number() ? real() != 0 : otherwise;
}

std::string Json::str(std::string_view otherwise) const {
	if (const std::string* value = std::get_if<std::string>(&_value)) return *value;
	if (!is_number()) return std::string(otherwise);
	return std::abs(real()) < 1e15 && real() == std::trunc(real()) ? std::to_string(whole()) : text();
}

const Json::List& Json::items() const {
	static const List NONE;
	const List* list = std::get_if<List>(&_value);
	return list ? *list : NONE;
}

const Json::Map& Json::members() const {
	static const Map NONE;
	const Map* map = std::get_if<Map>(&_value);
	return map ? *map : NONE;
}

Json::List& Json::make_list() {
	if (!is_list()) _value = List{};
	return std::get<List>(_value);
}

Json::Map& Json::make_map() {
	if (!is_map()) _value = Map{};
	return std::get<Map>(_value);
}

const Json& Json::operator[](std::string_view key) const {
	static const Json NOTHING;
	for (const Member& member : members())
		if (member.key == key) return member.value;
	return NOTHING;
}

bool Json::has(std::string_view key) const {
	const Map& all = members();
	return std::any_of(all.begin(), all.end(), [&](const Member& member) { return member.key == key; });
}

Json& Json::at(std::string_view key) {
	Map& all = make_map();
	for (Member& member : all)
		if (member.key == key) return member.value;
	all.push_back({std::string(key), {}});
	return all.back().value;
}

void Json::set(std::string_view key, Json value) { at(key) = std::move(value); }

bool Json::erase(std::string_view key) {
	if (!has(key)) return false;
	Map& all = make_map();
	all.erase(std::find_if(all.begin(), all.end(), [&](const Member& member) { return member.key == key; }));
	return true;
}

// ---- writing -----------------------------------------------------------------------------------

namespace {

void write_text(std::string& out, const std::string& text) {
	constexpr char HEX[] = "0123456789abcdef";
	if (!valid_utf8(text)) return write_text(out, from_characters(characters(text)));
	out += '"';
	for (const char c : text) {
		const auto code = static_cast<unsigned char>(c);
		if (c == '"' || c == '\\') { out += '\\'; out += c; }
		else if (c == '\n') out += "\\n";
		else if (c == '\t') out += "\\t";
		else if (c == '\r') out += "\\r";
		else if (code < 0x20) { out += "\\u00"; out += HEX[code >> 4]; out += HEX[code & 15]; }
		else out += c;
	}
	out += '"';
}

// `level` < 0 writes everything on one line.
void write(std::string& out, const Json& json, int level) {
	const int inner = level < 0 ? level : level + 1;
	const auto new_line = [&](int tabs) {
		if (level < 0) return;
		out += '\n';
		out.append(static_cast<size_t>(tabs), '\t');
	};

	if (json.is_null()) out += "null";
	else if (json.is_bool()) out += json.truth() ? "true" : "false";
	else if (json.is_whole()) out += std::to_string(json.whole());
	else if (json.is_real()) out += std::isfinite(json.real()) ? nlohmann::json(json.real()).dump() : "null";
	else if (json.is_text()) write_text(out, json.str());
	else if (json.is_list()) {
		out += '[';
		bool first = true;
		for (const Json& item : json.items()) {
			if (!first) out += ',';
			first = false;
			new_line(inner);
			write(out, item, inner);
		}
		if (!first) new_line(level);
		out += ']';
	} else {
		out += '{';
		bool first = true;
		for (const Json::Member& member : json.members()) {
			if (!first) out += ',';
			first = false;
			new_line(inner);
			write_text(out, member.key);
			out += level < 0 ? ":" : ": ";
			write(out, member.value, inner);
		}
		if (!first) new_line(level);
		out += '}';
	}
}

}  // namespace

std::string Json::text() const {
	std::string out;
	write(out, *this, -1);
	return out;
}

std::string Json::tabbed() const {
	std::string out;
	write(out, *this, 0);
	return out;
}
