// What bows, staves and monsters shoot: a glowing ball that draws a tail behind it. Made once for each shooter and used again.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

class MeshNode;
class Node;

namespace Comet {

MeshNode& made(Node& holder, const char* name, double radius);  // m; its place counts in the world
void      dye(MeshNode& comet, const Colour& colour);
void      start(MeshNode& comet, const Vec3& at);  // the tail grows with the way from here
void      fly(MeshNode& comet, const Vec3& to);

}  // namespace Comet
