// A map from text to value that remembers the order in which its keys were added.
// Tables, bags and counters are walked in that order, and it is the same on every machine.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

template <class Value>
class OrderedMap {
public:
	using Row = std::pair<std::string, Value>;  // .first is the key: read it, never change it

	OrderedMap() = default;
	OrderedMap(std::initializer_list<Row> rows) {
		for (const Row& row : rows) (*this)[row.first] = row.second;
	}

	const Value* find(std::string_view key) const {
		const size_t at = place_of(key);
		return at < _rows.size() ? &_rows[at].second : nullptr;
	}
	Value* find(std::string_view key) { return const_cast<Value*>(std::as_const(*this).find(key)); }
	bool has(std::string_view key) const { return find(key) != nullptr; }

	Value get(std::string_view key, Value otherwise = {}) const {
		const Value* found = find(key);
		return found ? *found : otherwise;
	}

	// Adds a missing key at the end.
	Value& operator[](std::string_view key) {
		if (Value* found = find(key)) return *found;
		_rows.emplace_back(std::string(key), Value{});
		if (_rows.size() * 2 > _index.size()) reindex();
		else enter(_rows.size() - 1);
		return _rows.back().second;
	}

	bool erase(std::string_view key) {
		const size_t at = place_of(key);
		if (at >= _rows.size()) return false;
		_rows.erase(_rows.begin() + static_cast<std::ptrdiff_t>(at));
		reindex();
		return true;
	}

	void clear() { _rows.clear(); _index.clear(); }
	void reserve(size_t count) { _rows.reserve(count); }
	bool empty() const { return _rows.empty(); }
	size_t size() const { return _rows.size(); }

	auto begin() { return _rows.begin(); }
	auto end() { return _rows.end(); }
	auto begin() const { return _rows.begin(); }
	auto end() const { return _rows.end(); }

	friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a._rows == b._rows; }

private:
	static constexpr size_t FEW = 12;  // up to here walking the rows beats hashing

	std::vector<Row> _rows;
	std::vector<uint32_t> _index;  // open addressing, a power of two; row + 1, 0 = free; empty while there are few rows

	static size_t hash(std::string_view key) { return std::hash<std::string_view>{}(key); }

	size_t place_of(std::string_view key) const {
		if (_index.empty()) {
			size_t at = 0;
			while (at < _rows.size() && _rows[at].first != key) ++at;
			return at;
		}
		const size_t mask = _index.size() - 1;
		for (size_t spot = hash(key) & mask; _index[spot]; spot = (spot + 1) & mask)
			if (_rows[_index[spot] - 1].first == key) return _index[spot] - 1;
		return _rows.size();
	}

	void enter(size_t row) {
		if (_index.empty()) return;
		const size_t mask = _index.size() - 1;
		size_t spot = hash(_rows[row].first) & mask;
		while (_index[spot]) spot = (spot + 1) & mask;
		_index[spot] = static_cast<uint32_t>(row + 1);
	}

	void reindex() {
		_index.clear();
		if (_rows.size() <= FEW) return;
		size_t size = 64;
		while (size < _rows.size() * 4) size *= 2;
		_index.resize(size);
		for (size_t row = 0; row < _rows.size(); ++row) enter(row);
	}
};

using Counts = OrderedMap<int64_t>;  // an id and how many
