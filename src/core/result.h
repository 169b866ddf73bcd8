// What an operation answers: done, or refused with the sentence that the player reads.
#pragma once
#include "core/text.h"

struct Result {
	bool        ok = true;
	std::string reason;  // Korean, ready to show

	explicit operator bool() const { return ok; }
};

inline Result ok() { return {}; }

template <class... Args>
Result refuse(std::string_view text, const Args&... args) {
	return {false, ::fill(text, args...)};
}
