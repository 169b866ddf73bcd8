// The plants of the village: trees where there is room, hedges along the halls, stepping stones to the doors; also a
// lantern where each road begins.
#pragma once
#include "rules/land/village_plan.h"

struct Stage;

void plant_greenery(Stage& stage, const VillagePlan::Plan& plan);
