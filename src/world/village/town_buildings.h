// The hall, the shop, the estate agency and the smithy: walls, roof, furniture, sign and torches.
#pragma once
#include "world/sky/sky_scene.h"

struct Stage;

void build_town(Stage& stage);
