// The shaders of post-processing, each over a whole picture.
#pragma once

namespace PostTexts {

extern const char AMBIENT_OCCLUSION[], BRIGHT[], DOWNSAMPLE[], DOWNSAMPLE_TWICE[], GLOW[], DEPTH_OF_FIELD[], MIST[], COMPOSITE[], ANTIALIAS[], SHOW[], UNDER_WATER[];

}  // namespace PostTexts
