// The GLSL that surrounds every surface. `surface_code.h` tells which parts of it the game's own surfaces may use.
#pragma once

namespace SurfaceTexts {

extern const char VERTEX[];    // after the surface's own `move`
extern const char TOOLS[];     // before the surface's own `surface`
extern const char STANDARD[];  // the `surface` of standard materials
extern const char PIXEL[];     // light, shadows, fog
extern const char RIM[];       // used instead of the last three: draws a line round the player's body

}  // namespace SurfaceTexts
