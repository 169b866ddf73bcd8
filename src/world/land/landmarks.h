// One large thing beside each hunting zone that can be seen from far away: a volcano, a wreck, a giant tree.
#pragma once
#include <string_view>
#include <vector>
#include "rules/content/game_data.h"

struct Stage;

struct Landmark {
	std::string_view zone;
	Vec3             at;     // on the ground
	double           yaw;    // turns its front (+z) toward the village
	double           reach;  // m round it in which nothing else grows
};

std::vector<Landmark> plan_landmarks(const GameData& data);
void                  build_landmark(Stage& stage, const Landmark& landmark);
