// What grows or lies about is neither round nor square. Forms of radius 1; each is one mesh that all pieces share, so that
// a whole wood is one draw.
#pragma once
#include "engine/scene/form.h"

Form leaf_clump();     // a lumpy ball with leaves that stick out; its colours, × the material's, darken it below
Form fir_tier();       // a cone from y -0.5 to 0.5 with a ragged hem
Form boulder();        // broken faces
Form crystal_shard();  // six sides and a point, from y -0.5 to 0.5
Form hoop();           // a round ring that lies flat, a fifth of its radius thick
