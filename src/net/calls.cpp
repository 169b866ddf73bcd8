#include "net/calls.h"

#include "core/geometry.h"
#include "core/text.h"

std::string short_text(std::string_view text, size_t letters) { return cut(one_line(text), 0, letters); }

bool fair_share(std::string&, double& mult, int64_t& sharers) {
	mult    = clamp(mult, 0, 10);
	sharers = std::clamp<int64_t>(sharers, 1, 64);
	return true;
}
