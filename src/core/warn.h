// Lines for developers: players never see them, and they never stop the game.
#pragma once
#include "core/text.h"

void warn_line(const std::string& line);

template <class... Args>
void warn(std::string_view text, const Args&... args) {
	warn_line(::fill(text, args...));
}
