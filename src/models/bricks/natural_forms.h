// Stones, tufts and other natural shapes, which are neither round nor square. All have a radius of 1. Each is one mesh
// that all pieces share, so a whole wood is drawn in one call.
#pragma once
#include "engine/scene/form.h"

Form leaf_clump();     // a lumpy ball with leaves sticking out; it is darker below. Its colours are multiplied with the material's
Form fir_tier();       // a cone from y -0.5 to 0.5 with a ragged hem
Form boulder();        // broken faces
Form crystal_shard();  // six sides and a point, from y -0.5 to 0.5
Form hoop();           // a round ring that lies flat, a fifth of its radius thick
