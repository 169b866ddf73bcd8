// Small scenes along the way: groups of trees, bushes, boulders, fallen trunks and flowers, so that open land is never
// empty.
#pragma once
#include "rules/land/build_queue.h"
#include "rules/land/world_map.h"

class Node;
struct Stage;

// True where nothing was built, paved, planted or levelled within `margin` metres. `site`: the site on that square of the
// map.
bool open_land(Stage& stage, const MapSite& site, double x, double z, double margin = 0);

// Adds its jobs to the queue. Grass and flowers are put on the node `low`, which is only shown near by.
void set_wild_scenes(Stage& stage, BuildQueue& jobs, Chunk chunk, Node& holder, Node& low);
