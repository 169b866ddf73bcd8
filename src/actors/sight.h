// Whether a blow gets through: is nothing solid in between?
#pragma once
#include "engine/scene/scene.h"

// Creatures don't count, nor what is less than a metre wide: posts, trunks, fences seen from the end.
bool sees(Scene& scene, const Vec3& from, const Vec3& to);
bool watched(Scene& scene, const Vec3& at);  // by whoever looks at the screen
