// The stone plaza: paving, fountain, lamps, benches, banners and the places of the market.
#pragma once
#include "world/sky/sky_scene.h"

MeshNode& build_plaza(Stage& stage, SkyScene& sky);  // gives the ball on top of the fountain, which bobs
