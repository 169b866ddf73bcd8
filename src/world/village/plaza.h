// The stone plaza: paving, fountain, lamps, benches, banners and the places of the market.
#pragma once
#include "engine/scene/things.h"
#include "world/sky/sky_scene.h"

struct Stage;

MeshNode& build_plaza(Stage& stage);  // gives the ball on top of the fountain, which bobs
