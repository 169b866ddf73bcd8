// What comes of the skill key: the chosen skill is used, and rests for a while.
#pragma once
#include "actors/player/player_body.h"
#include "world/stage.h"

void cast_skill(Stage& stage, PlayerBody& body);
