// What comes of the skill key: the chosen skill is used, and rests for a while.
#pragma once
#include "actors/player/player_body.h"

class PlayerBody;
struct Stage;

void cast_skill(Stage& stage, PlayerBody& body);
