// Cuts to size what other players write, before anybody sees it.
#pragma once
#include "core/text.h"

inline std::string short_text(std::string_view text, size_t letters) { return cut(one_line(text), 0, letters); }  // one line, without blanks at its ends
