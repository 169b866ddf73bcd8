// JSON as it stands in files and on the wire: any value, with its keys in their order. Only code that reads or writes
// files and messages uses it: what comes in is turned into typed structs at once (core/fields.h).
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

class Json {
public:
	struct Member;
	using List = std::vector<Json>;
	using Map = std::vector<Member>;

	static constexpr int DEEPEST = 64;  // deeper text is refused, so that no input can exhaust the stack

	Json();  // null
	template <class T, std::enable_if_t<std::is_arithmetic_v<T>, int> = 0>
	Json(T value) : Json(As{}, static_cast<std::conditional_t<std::is_same_v<T, bool>, bool,
	                                       std::conditional_t<std::is_integral_v<T>, int64_t, double>>>(value)) {}
	Json(const char* text);
	Json(std::string_view text);
	Json(std::string text);
	Json(List list);
	Json(Map map);
	static Json list();
	static Json map();

	// Gives nothing when the text is no JSON, is too deep or holds broken UTF-8; `bad_line` then tells in which line, from
	// 1.
	static std::optional<Json> parse(std::string_view text, int* bad_line = nullptr);
	// What a file holds. Gives nothing when the file is missing; a broken one also prints a warning with the line.
	static std::optional<Json> load(const std::string& path);
	std::string text() const;    // on one line
	std::string tabbed() const;  // one tab a level

	bool is_null() const { return std::holds_alternative<std::monostate>(_value); }
	bool is_bool() const { return std::holds_alternative<bool>(_value); }
	bool is_whole() const { return std::holds_alternative<int64_t>(_value); }
	bool is_real() const { return std::holds_alternative<double>(_value); }
	bool is_number() const { return is_whole() || is_real(); }
	bool is_text() const { return std::holds_alternative<std::string>(_value); }
	bool is_list() const { return std::holds_alternative<List>(_value); }
	bool is_map() const { return std::holds_alternative<Map>(_value); }

	// These reads never fail: a value of another type gives `otherwise`. 2.0 reads as 2, a fraction is dropped, and a
	// number that is too large for the type becomes the largest that it can hold.
	int64_t whole(int64_t otherwise = 0) const;
	double real(double otherwise = 0) const;
	bool truth(bool otherwise = false) const;
	std::string str(std::string_view otherwise = "") const;  // numbers too: 2.0 is "2"

	// Empty when this is no list, no map.
	const List& items() const;
	const Map& members() const;
	List& make_list();  // turns anything else into an empty list first
	Map& make_map();

	// Null when this is no map or lacks the key.
	const Json& operator[](std::string_view key) const;
	const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
	bool has(std::string_view key) const;
	Json& at(std::string_view key);  // adds a missing key at the end
	void set(std::string_view key, Json value);
	bool erase(std::string_view key);

	friend bool operator==(const Json& a, const Json& b);  // 2.0 equals 2

private:
	struct As {};
	Json(As, bool value);
	Json(As, int64_t value);
	Json(As, double value);

	std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> _value;
};

struct Json::Member {
	std::string key;
	Json value;
	friend bool operator==(const Member& a, const Member& b) { return a.key == b.key && a.value == b.value; }
};
