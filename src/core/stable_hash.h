// Makes a number from a text, the same on every machine, in every run and for every player. Whatever must come out the
// same again (drops, eggs, names, layouts) is decided by it.
#pragma once
#include <cstdint>
#include <string_view>

namespace StableHash {

// FNV-1a over the UTF-8 bytes: 0..4294967295. Signed and 64 bits wide, so that `% n` can't surprise.
constexpr int64_t fnv(std::string_view text) {
	uint32_t hash = 2166136261u;
	for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
	return hash;
}

// Without the top bit, 0..2147483647: seeds of generators.
constexpr int64_t fnv31(std::string_view text) { return fnv(text) & 0x7FFFFFFF; }

}  // namespace StableHash
