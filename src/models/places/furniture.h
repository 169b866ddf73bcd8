// Furniture for one building cell: a cube of 1 m round the origin, the wall side toward -z.
#pragma once
#include "engine/physics/shapes.h"
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>
#include <string_view>

// Shapes are the names in the table SHAPES of furniture.cpp; any other is a wooden cube.
std::unique_ptr<Node> furniture(Models& models, std::string_view shape, const Colour& tint, const std::string& texture = "");
Collider              furniture_collision(std::string_view shape);
