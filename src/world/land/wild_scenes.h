// Small things to see on the way: copses, thickets, boulders, fallen trunks and drifts of flowers, so that no view of
// open land is empty.
#pragma once
#include "rules/land/build_queue.h"
#include "rules/land/world_map.h"

class Node;
struct Stage;

// Where nobody built, paved, planted or levelled anything, so far (m) from whoever did. `site`: of that square.
bool open_land(Stage& stage, const MapSite& site, double x, double z, double margin = 0);

// Adds its jobs to the queue. Grass and flowers hang on `low`: they are seen from near by only.
void set_wild_scenes(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& holder, Node& low);
