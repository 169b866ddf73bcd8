// Tells whether a blow can get from one place to another, or something solid is in between.
#pragma once
#include "engine/scene/scene.h"

// Creatures don't count, nor what is less than a metre wide: posts, trunks, fences seen from the end.
bool sees(Scene& scene, const Vec3& from, const Vec3& to);
bool watched(Scene& scene, const Vec3& at);  // true when the player can see this place on the screen
