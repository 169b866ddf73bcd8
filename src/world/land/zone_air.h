// The light and mist of each hunting zone: a player recognises a zone by them, before reading any sign.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "rules/content/game_data.h"

struct ZoneAir {
	double share = 0;             // 0 outside .. 1 inside; in between the air of the open land mixes in
	Colour haze{1, 1, 1};         // by day
	double thick = 0.004;         // Environment::fog_density
	Colour light{1, 1, 1};        // × sun and sky
	double sun   = 1;             // × the strength of the sunlight
	double glow  = 0;             // how much of the haze's colour stays at night
};

ZoneAir air_at(const GameData& data, const Vec3& at);
