// One list of a struct's keys serves reading and writing. A .cpp file says once:
//
//	void fields(Fields& f, Ticket& t) {
//		f("pier", t.pier);
//		f("price", t.price);
//		f.rest(t.unknown);       // keys that we don't know survive, as a compact JSON object
//	}
//
// and then calls from_json<Ticket>(json) and to_json(ticket). A missing key leaves the struct's own default;
// a value of the wrong type does too, and is noted in the damage list. Optionals are written only when set.
#pragma once
#include <array>
#include <limits>
#include <optional>
#include "core/json.h"
#include "core/ordered_map.h"

class Fields {
public:
	using Damage = std::vector<std::string>;  // keys whose value had to be dropped or replaced

	Fields(const Json& from, Damage* damage);  // reads
	explicit Fields(Json::Map& to) : _to(&to) {}  // writes

	bool reading() const { return _from != nullptr; }
	bool reads_nothing() const { return _from && _from->empty(); }  // from an empty object

	template <class T>
	void operator()(std::string_view key, T& value) {
		if (!reading()) return put(key, value);
		if (const Json* json = next(key)) take_or_note(key, *json, value);
	}

	// Written only when it differs from the struct's default: so a save gets the keys of a feature only once the feature
	// was used.
	template <class T>
	void added(std::string_view key, T& value) {
		if (reading()) return (*this)(key, value);
		Json given = give(value);
		T fresh{};
		if (!(given == give(fresh))) _to->push_back({std::string(key), std::move(given)});
	}

	void rest(std::string& unknown);

	template <class T>
	static Json give(const T& value);
	template <class T>
	static bool take(const Json& json, T& value, Damage* damage);  // false: wrong type, value untouched

private:
	const Json::Map* _from = nullptr;
	std::vector<bool> _known;
	size_t _next = 0;
	Damage* _damage = nullptr;
	Json::Map* _to = nullptr;

	const Json* next(std::string_view key);  // null when missing
	void note(std::string_view key) { if (_damage) _damage->push_back(std::string(key)); }

	template <class T>
	void put(std::string_view key, const T& value) { _to->push_back({std::string(key), give(value)}); }
	template <class T>
	void put(std::string_view key, const std::optional<T>& value) { if (value) put(key, *value); }

	template <class T>
	void take_or_note(std::string_view key, const Json& json, T& value) {
		if (!take(json, value, _damage)) note(key);
	}
};

template <class T>
T from_json(const Json& json, Fields::Damage* damage = nullptr) {
	T value{};
	if (!Fields::take(json, value, damage) && damage) damage->push_back("");
	return value;
}

template <class T>
Json to_json(const T& value) { return Fields::give(value); }

// ---- how each type reads and writes ------------------------------------------------------------

namespace fields_detail {

bool take_whole(const Json& json, int64_t& value, Fields::Damage* damage);
bool take_real(const Json& json, double& value, Fields::Damage* damage);

template <class T> struct Is { static constexpr bool list = false, map = false, optional = false, array = false; };
template <class T> struct Is<std::vector<T>> : Is<void> { static constexpr bool list = true; };
template <class T> struct Is<OrderedMap<T>> : Is<void> { static constexpr bool map = true; };
template <class T> struct Is<std::optional<T>> : Is<void> { static constexpr bool optional = true; };
template <class T, size_t N> struct Is<std::array<T, N>> : Is<void> { static constexpr bool array = true; };

}  // namespace fields_detail

template <class T>
Json Fields::give(const T& value) {
	using Is = fields_detail::Is<T>;
	if constexpr (std::is_same_v<T, Json> || std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
		return Json(value);
	} else if constexpr (Is::list || Is::array) {
		Json::List list;
		list.reserve(value.size());
		for (const auto& item : value) list.push_back(give(static_cast<const typename T::value_type&>(item)));
		return list;
	} else if constexpr (Is::map) {
		Json::Map map;
		map.reserve(value.size());
		for (const auto& row : value) map.push_back({row.first, give(row.second)});
		return map;
	} else if constexpr (Is::optional) {
		return value ? give(*value) : Json();
	} else {
		Json::Map map;
		Fields f(map);
		fields(f, const_cast<T&>(value));  // the same list also reads, so it takes a T&; when it writes, `value` stays as it is
		return map;
	}
}

template <class T>
bool Fields::take(const Json& json, T& value, Damage* damage) {
	using Is = fields_detail::Is<T>;
	if constexpr (std::is_same_v<T, Json>) {
		value = json;
	} else if constexpr (std::is_same_v<T, bool>) {
		if (!json.is_bool() && !json.is_number()) return false;
		value = json.truth();
	} else if constexpr (std::is_integral_v<T>) {
		int64_t wide = 0;
		if (!fields_detail::take_whole(json, wide, damage)) return false;
		// The largest and smallest number that a file may bring. The limits of the type lie a little farther out, so that
		// the game can still add to it.
		constexpr int64_t MOST = std::numeric_limits<T>::max() / 100 * 95, LEAST = std::is_signed_v<T> ? -MOST : 0;
		value = static_cast<T>(wide < LEAST ? LEAST : wide > MOST ? MOST : wide);
	} else if constexpr (std::is_floating_point_v<T>) {
		double wide = 0;
		if (!fields_detail::take_real(json, wide, damage)) return false;
		value = static_cast<T>(wide);
	} else if constexpr (std::is_same_v<T, std::string>) {
		if (!json.is_text() && !json.is_number()) return false;
		value = json.str();
	} else if constexpr (Is::list) {
		if (!json.is_list()) return false;
		value.clear();
		for (const Json& item : json.items()) {
			typename T::value_type one{};
			if (take(item, one, damage)) value.push_back(std::move(one));
			else if (damage) damage->push_back("[]");
		}
	} else if constexpr (Is::array) {
		if (!json.is_list() || json.items().size() < value.size()) return false;
		for (size_t i = 0; i < value.size(); ++i)
			if (!take(json.items()[i], value[i], damage)) return false;
	} else if constexpr (Is::map) {
		if (!json.is_map()) return false;
		value.clear();
		for (const Json::Member& member : json.members()) {
			typename std::decay_t<decltype(value.begin()->second)> one{};
			if (take(member.value, one, damage)) value[member.key] = std::move(one);
			else if (damage) damage->push_back(member.key);
		}
	} else if constexpr (Is::optional) {
		typename T::value_type one{};
		if (!take(json, one, damage)) return false;
		value = std::move(one);
	} else {
		if (!json.is_map()) return false;
		Fields f(json, damage);
		fields(f, value);
	}
	return true;
}
