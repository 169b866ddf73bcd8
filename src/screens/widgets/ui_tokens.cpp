#include "screens/widgets/ui_tokens.h"

#include <algorithm>
#include <cmath>

namespace Tok {

int font_px(int size, double scale) { return std::max(size, 1) * (scale >= 1.75 ? 2 : 1); }

int step_down(int px) {
	int best = px;
	for (int size : GALMURI_SIZES)
		if (size < px) best = size;
	return best;
}

int outline_px(int font_size) { return std::max(OUTLINE_MIN, static_cast<int>(std::lround(font_size * 0.28))); }

}  // namespace Tok
