// The GLSL that surrounds every surface. `surface_code.h` tells which parts of it the game's own surfaces may use.
#pragma once

namespace SurfaceTexts {

extern const char VERTEX[];    // after the surface's own `move`
extern const char LIGHT[];     // what corners and pixels share
extern const char CORNER[];    // light worked out at the corners of small triangles: in the vertex shader, after the surface's own `surface`
extern const char LEFT_OUT[];  // pixels that drop out, and those in the sun's shadow
extern const char LIT_CORNERS[];  // all that is left to do for the pixels between such corners
extern const char TOOLS[];     // before the surface's own `surface`
extern const char STANDARD[];  // the `surface` of standard materials
extern const char PIXEL[];     // light, shadows, fog

}  // namespace SurfaceTexts
