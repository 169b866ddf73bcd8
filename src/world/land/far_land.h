// Land that is too far away to walk on: a coarse surface over all squares whose ground isn't built yet. Without it one
// would see the sea there.
#pragma once
#include "engine/scene/things.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"

struct Stage;

class FarLand {
public:
	explicit FarLand(Stage& stage) : _stage(stage) {}

	// Covers so many rings of squares round `middle`, except those that are built.
	void spread(Chunk middle, int rings, const std::function<bool(Chunk)>& built, const MaterialRef& material);

	bool meets_the_sea() const { return _lowest < Terrain::WATER_Y + 1; }  // a sample may miss the deepest spot

private:
	Stage&             _stage;
	Chunk              _middle;
	std::vector<float> _heights;  // row after row, from the north-west corner
	double             _lowest = -1e9;
	Handle<MeshNode>   _cloth;
};
