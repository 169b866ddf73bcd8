// One piece as the vertex shader reads it.
#pragma once
#include "engine/draw/unit_meshes.h"

#include <cstdint>

struct Instance {
	float   row[3][4];     // its place, counted from the frame's origin
	float   shape[4];
	float   numbers[16];   // of its material, see `Worn` in look.h, or what a shader's `per_piece` names
	uint8_t colour[4];     // sRGB
	// Layers of its picture and of its relief, see Textures; 1: snow lies on it; 1: multiplied with the mesh's own
	// colours, + 2: the texture is mapped from three sides.
	uint8_t wears[4];
};
static_assert(sizeof(Instance) == 136);

enum InstanceSlot : GLuint { RowSlot = FIRST_INSTANCE_SLOT, ShapeSlot = RowSlot + 3, NumberSlot, ColourSlot = NumberSlot + 4, WearsSlot };
static_assert(WearsSlot < 16, "the dialect promises 16 attributes");
