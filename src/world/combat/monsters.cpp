#include "world/combat/monsters.h"

#include "actors/player/player_body.h"
#include "world/stage.h"

Monsters::Monsters(Stage& stage) : _stage(stage) { targets.emplace_back(_stage.body); }

double Monsters::away(const Vec3& at) const { return glm::distance(at, _stage.body.world_at()); }
