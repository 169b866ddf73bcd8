// The shaders of the lens, each over a whole picture.
#pragma once

namespace LensTexts {

extern const char CORNERS[], BRIGHT[], SPREAD[], SPREAD_TWICE[], SHINE[], FAR[], MIST[], DEVELOP[], SMOOTH[], SHOW[], VEIL[];

}  // namespace LensTexts
