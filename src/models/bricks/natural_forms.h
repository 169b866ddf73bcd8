// What grows or lies about is neither round nor square: forms of radius 1 for crowns and rocks.
// All pieces share the two meshes, so a whole wood is one draw.
#pragma once
#include "engine/scene/form.h"

Form leaf_clump();  // a lumpy ball with leaves that stick out; its colours, × the material's, darken it below
Form boulder();     // broken faces
Form fir_tier();    // a cone from y -0.5 to 0.5 with a ragged hem
