// What sparks and veils of light are made of. Both cover what is behind them and glow besides: light that is only added
// drowns on sunlit paving and snow.
#pragma once
#include "engine/scene/form.h"
#include "engine/scene/material.h"

namespace EffectLooks {

// Particles of light. Their outline tells an element when its colour drowns in the scenery.
enum Outline : uint8_t { Orb, Star, Flame, Shard, Bolt, Void, Bubble, Plus, Heart, OUTLINES };
MaterialRef spark(Outline outline);
MaterialRef dust();

// For round things and strips. Drawn in the order of `layer`, so that alike ones share a draw.
struct Veil {
	int    layer;
	double middle = 1, rim = 1;  // how much it covers where one looks straight at it, and where one looks along it
	double heat   = 0.5;         // how much it glows
	double edge   = 0;           // how dark its outermost line is: that shows on snow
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
