// How rain, snow, petals and leaves fall: the settings of the one particle emitter that hangs over the player.
#pragma once
#include "core/geometry.h"
#include "rules/sky/season.h"

struct WeatherFx {
	int    amount;               // particles alive at once
	double lifetime;             // s
	Vec3   gravity;              // m/s²; snow drifts sideways
	double vel_min, vel_max;     // m/s, downward
	double scale_min, scale_max;
	double spread;               // ° around straight down
	bool   billboard;            // false: the quads tumble
	double turbulence;           // 0: none
	double fade_min, fade_max;   // m from the camera; 0 and 0: no fading
	Vec2   size;                 // m
	double preprocess;           // the particles start as if so many seconds had passed, so that the air is full of them at once
};

// How strongly it falls at this moment, 0..1. Summer rain comes in some showers a day; everything else falls all season
// long.
double falling(Season::Fall kind, double clock);

WeatherFx weather_fx(Season::Fall kind, double particle_scale);  // the scale is the graphics preset's
