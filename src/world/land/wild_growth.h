// What grows between the places: woods, meadows and boulders on all untouched ground, square by square.
#pragma once
#include "rules/land/build_queue.h"
#include "rules/land/world_map.h"

class Node;
struct Stage;

// True when the player would see this square's plants appear: then they grow out of the ground, instead of standing there
// suddenly.
bool is_seen_coming(Stage& stage, Chunk chunk);
void let_rise(Stage& stage, Node& thing);

// Adds its jobs to the queue; everything hangs on `holder`.
void grow_wild(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& holder);
