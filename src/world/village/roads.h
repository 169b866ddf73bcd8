// Roads of trodden earth from the village to the hunting zones. They follow the ground over every hill.
#pragma once
#include "rules/content/game_data.h"

struct Stage;

struct Road {
	Vec2   toward;     // unit vector from the origin, as x and z
	double from, to;   // m from the origin

	static constexpr double HALF = 3.5;
	bool covers(double x, double z, double margin = 0) const;
};

// One road for each zone. When zones lie one behind the other, the road to the farther one starts at the edge of the
// nearer.
std::vector<Road> plan_roads(const GameData& data);
bool              on_road(const std::vector<Road>& roads, double x, double z, double margin = 0);
void              build_roads(Stage& stage, const std::vector<Road>& roads);
