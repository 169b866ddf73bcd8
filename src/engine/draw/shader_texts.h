// The GLSL that every surface is set into. `surface_code.h` says what of it the game's own surfaces may use.
#pragma once

namespace ShaderTexts {

extern const char COMMON[];          // numbers of the frame, colour spaces, sky, lens
extern const char SURFACE_VERTEX[];  // after the surface's own `move`
extern const char SURFACE_TOOLS[];   // before the surface's own `surface`
extern const char STANDARD[];        // the `surface` of standard materials
extern const char SURFACE_PIXEL[];   // light, shadows, fog

extern const char WHOLE_VERTEX[];    // one triangle over the whole picture
extern const char SKY[];

}  // namespace ShaderTexts
