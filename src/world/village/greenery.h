// What makes the village green and homely: trees where there is room, hedges along the halls, stepping stones to the
// doors, a lantern where each road leaves.
#pragma once
#include "rules/land/village_plan.h"

struct Stage;

void plant_greenery(Stage& stage, const VillagePlan::Plan& plan);
