// A patch of other ground on flat land: trodden earth, or the floor of a zone. Its winding edge fades into the grass.
#pragma once
#include "engine/scene/things.h"

// `top`: m above its origin. The texture covers the whole patch once.
std::unique_ptr<MeshNode> ground_patch(const std::string& name, double radius, double top, MaterialRef material);
