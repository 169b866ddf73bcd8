// Where a quest can be done: the monster's ground or dungeon, whoever teaches or makes what is wanted, a tree, a lake.
#pragma once
#include "screens/menu/window_memory.h"

struct ActiveQuest;
struct Stage;

Destination quest_goal(const Stage& stage, const ActiveQuest& quest);  // one without a name when nobody knows
