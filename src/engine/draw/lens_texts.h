// The shaders of the lens, each over a whole picture.
#pragma once

namespace LensTexts {

extern const char CORNERS[], EVEN[], BRIGHT[], SPREAD[], FAR[], MIST[], DEVELOP[], SMOOTH[], VEIL[];

}  // namespace LensTexts
