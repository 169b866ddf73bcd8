// One piece as the vertex shader reads it.
#pragma once
#include "engine/draw/unit_meshes.h"

#include <cstdint>

struct Instance {
	float   row[3][4];     // its place, counted from the frame's origin
	float   shape[4];
	float   numbers[16];   // of its material, see `Worn` in look.h, or what a shader's `per_piece` names
	uint8_t colour[4];     // sRGB
};
static_assert(sizeof(Instance) == 132);

enum InstanceSlot : GLuint { RowSlot = FIRST_INSTANCE_SLOT, ShapeSlot = RowSlot + 3, NumberSlot, ColourSlot = NumberSlot + 4 };
static_assert(ColourSlot < 16, "the dialect promises 16 attributes");
