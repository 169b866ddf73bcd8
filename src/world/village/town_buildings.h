// The hall, the shop, the estate agency and the smithy: walls, roof, furniture, sign and torches.
#pragma once
#include "world/sky/sky_scene.h"

void build_town(Stage& stage, SkyScene& sky);
