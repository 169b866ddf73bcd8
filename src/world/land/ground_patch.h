// A piece of other ground on the flat land: trodden earth, a zone's floor. Its rim winds and fades into the grass.
#pragma once
#include "engine/scene/things.h"

// `top`: m above its origin. The texture lies once across the whole patch, as on a disc.
std::unique_ptr<MeshNode> ground_patch(const std::string& name, double radius, double top, MaterialRef material);
