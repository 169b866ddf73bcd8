// The GLSL that all shaders share. The GLSL of surfaces is in surface_texts.h.
#pragma once

namespace ShaderTexts {

extern const char NUMBERS[];  // the blocks that all programs share, see frame_numbers.h
extern const char COMMON[];        // numbers of the frame, colour spaces, sky, tone curve
extern const char WHOLE_VERTEX[];  // one triangle over the whole picture
extern const char SKY_VERTEX[], SKY[];

}  // namespace ShaderTexts
