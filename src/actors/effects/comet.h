// What bows, staves and monsters shoot: a glowing ball with a tail. Each shooter has one, which is used again for every
// shot.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

class MeshNode;
class Node;

namespace Comet {

MeshNode& made(Node& holder, const char* name, double radius);  // radius: m. The ball flies through the world on its own, although `holder` owns it
void      dye(MeshNode& comet, const Colour& colour);
void      start(MeshNode& comet, const Vec3& at);  // the tail grows with the way from here
void      fly(MeshNode& comet, const Vec3& to);

}  // namespace Comet
