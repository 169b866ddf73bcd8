// Where a quest can be done: a monster's zone or dungeon, a person who teaches or makes what is needed, a tree, or a lake.
#pragma once
#include "screens/menu/window_memory.h"

struct ActiveQuest;
struct Stage;

Destination quest_goal(const Stage& stage, const ActiveQuest& quest);  // a destination without a name when the way isn't known
