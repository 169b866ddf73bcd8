// Trodden roads from the village to the hunting zones. They lie on the ground like a cloth, over every hill.
#pragma once
#include "rules/content/game_data.h"

struct Stage;

struct Road {
	Vec2   toward;     // unit vector from the origin, as x and z
	double from, to;   // m from the origin

	static constexpr double HALF = 3.5;
	bool covers(double x, double z, double margin = 0) const;
};

// One for each zone. Where zones lie one behind the other, the farther road starts at the nearer zone's rim.
std::vector<Road> plan_roads(const GameData& data);
bool              on_road(const std::vector<Road>& roads, double x, double z, double margin = 0);
void              build_roads(Stage& stage, const std::vector<Road>& roads);
