// The materials of sparks and of veils of light. They glow, but also cover what is behind them: light that is only added
// can't be seen on sunny paving or on snow.
#pragma once
#include "engine/scene/form.h"
#include "engine/scene/material.h"

namespace EffectLooks {

// Particles of light. Each element has an outline of its own, so that one recognises it even where its colour can't be told
// from the scenery.
enum Outline : uint8_t { Orb, Star, Flame, Shard, Bolt, Void, Bubble, Plus, Heart, OUTLINES };
MaterialRef spark(Outline outline);
MaterialRef dust();

// A material for round things and strips. Veils are drawn in the order of `layer`, so that similar ones share a draw call.
struct Veil {
	int    layer;
	double middle = 1, rim = 1;  // how much it hides: where one looks at its surface from the front, and at its rim, where one looks along it
	double heat   = 0.5;         // how much it glows
	double edge   = 0;           // how dark its outermost line is: on snow, only this line can be seen
};
MaterialRef veil(const Veil& veil);
void        tint(Material& veil, const Colour& colour);

// A line turned about the upright axis; how much each of its points covers.
struct Turned {
	double radius, height;  // m
	Colour colour;
};
std::shared_ptr<const MeshData> turned(const std::vector<Turned>& line, int segments);

}  // namespace EffectLooks
