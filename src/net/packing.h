// Turns values into bytes and back, the same way on every machine. A struct can travel when it has `void pack(auto& p) {
// p(x, y, name); }`. When a value is missing or out of range the reader fails, and the whole message is dropped.
#pragma once
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// std::bit_cast, which the library of the browser build doesn't have yet.
template <class To, class From>
To same_bits(const From& value) { return __builtin_bit_cast(To, value); }

class Packer {
public:
	std::string bytes;

	template <class... Values>
	void operator()(const Values&... values) { (put(values), ...); }

private:
	// Writes a whole number in groups of seven bits, so that small ones, positive or negative, take only a byte or two.
	void put_whole(int64_t value) {
		uint64_t rest = (uint64_t(value) << 1) ^ uint64_t(value >> 63);
		for (; rest > 127; rest >>= 7) bytes += char(rest | 128);
		bytes += char(rest);
	}
	void put_bits(uint64_t bits, int count) {
		for (int i = 0; i < count; i++) bytes += char(bits >> (8 * i));
	}
	template <class T>
	void put(const T& value) {
		if constexpr (std::is_same_v<T, float>) put_bits(same_bits<uint32_t>(value), 4);
		else if constexpr (std::is_same_v<T, double>) put_bits(same_bits<uint64_t>(value), 8);
		else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) put_whole(static_cast<int64_t>(value));
		else const_cast<T&>(value).pack(*this);  // reads only
	}
	void put(const std::string& text) {
		put_whole(int64_t(text.size()));
		bytes += text;
	}
	template <class T>
	void put(const std::vector<T>& list) {
		put_whole(int64_t(list.size()));
		for (auto& one : list) put(one);
	}
};

// What a message is made of, a letter for each part: whole number, real, double, text, and a list in brackets.
class Outline {
public:
	std::string letters;

	template <class... Values>
	void operator()(const Values&... values) { (add(values), ...); }

private:
	template <class T>
	void add(const T& value) {
		if constexpr (std::is_floating_point_v<T>) letters += sizeof(T) == 4 ? 'r' : 'd';
		else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) letters += 'w';
		else const_cast<T&>(value).pack(*this);  // reads only
	}
	void add(const std::string&) { letters += 't'; }
	template <class T>
	void add(const std::vector<T>&) {
		letters += '[';
		add(T{});
		letters += ']';
	}
};

class Unpacker {
public:
	explicit Unpacker(std::string_view bytes) : _rest(bytes) {}

	template <class... Values>
	void operator()(Values&... values) { (take(values), ...); }

	bool good() const { return _good; }
	bool more() const { return _good && !_rest.empty(); }
	bool whole() const { return _good && _rest.empty(); }  // all was read, and nothing is left over

private:
	std::string_view _rest;
	bool             _good = true;

	uint64_t take_bits(int count) {
		uint64_t bits = 0;
		if (_rest.size() < size_t(count)) return _good = false, 0;
		for (int i = 0; i < count; i++) bits |= uint64_t(uint8_t(_rest[size_t(i)])) << (8 * i);
		_rest.remove_prefix(size_t(count));
		return bits;
	}
	int64_t take_whole() {
		uint64_t value = 0;
		for (int shift = 0; shift < 64; shift += 7) {
			uint64_t next = take_bits(1);
			value |= (next & 127) << shift;
			if (next < 128) return int64_t(value >> 1) ^ -int64_t(value & 1);
		}
		return _good = false, 0;
	}
	// Reads how many things a list has. Each takes at least one byte, so a message can't claim more things than it has
	// bytes left.
	size_t take_size() {
		int64_t size = take_whole();
		if (size < 0 || size > int64_t(_rest.size())) return _good = false, 0;
		return size_t(size);
	}
	template <class T>
	void take(T& value) {
		if constexpr (std::is_floating_point_v<T>) {
			if constexpr (sizeof(T) == 4) value = same_bits<float>(uint32_t(take_bits(4)));
			else value = same_bits<double>(take_bits(8));
			if (!std::isfinite(value)) _good = false, value = 0;
		} else if constexpr (std::is_same_v<T, bool>) {
			value = take_whole() != 0;
		} else if constexpr (std::is_integral_v<T>) {
			int64_t wide = take_whole();
			if (wide < int64_t(std::numeric_limits<T>::min()) || wide > int64_t(std::numeric_limits<T>::max())) _good = false, wide = 0;
			value = static_cast<T>(wide);
		} else {
			value.pack(*this);
		}
	}
	void take(std::string& text) {
		size_t size = take_size();
		text.assign(_rest.substr(0, size));
		_rest.remove_prefix(size);
	}
	template <class T>
	void take(std::vector<T>& list) {
		size_t size = take_size();
		list.clear();
		for (size_t i = 0; i < size && _good; i++) take(list.emplace_back());
	}
};
