// What grows between the places: woods, meadows and boulders on all untouched ground, square by square.
#pragma once
#include "rules/land/build_queue.h"
#include "rules/land/world_map.h"

class Node;
struct Stage;

// What comes while one can see its place grows out of the ground, or it would stand there all at once.
bool is_seen_coming(Stage& stage, Chunk chunk);
void let_rise(Stage& stage, Node& thing);

// Adds its jobs to the queue; everything hangs on `holder`.
void grow_wild(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& holder);
