// One great thing beside each hunting zone, seen from afar: a volcano, a wreck, a tree that was always there.
#pragma once
#include <string_view>
#include <vector>
#include "rules/content/game_data.h"

struct Stage;

struct Landmark {
	std::string_view zone;
	Vec3             at;     // on the ground
	double           yaw;    // its front (+z) looks at the village
	double           reach;  // m, all round: nothing else grows here
};

std::vector<Landmark> plan_landmarks(const GameData& data);
void                  build_landmark(Stage& stage, const Landmark& landmark);
