// The shaders of the lens, each over a whole picture.
#pragma once

namespace LensTexts {

extern const char CORNERS[], BRIGHT[], SPREAD[], SHINE[], FAR[], MIST[], DEVELOP[], SMOOTH[], SHOW[], VEIL[];

}  // namespace LensTexts
