// Land too far off to walk on: a coarse cloth over the squares that aren't built. Without it the sea would show there.
#pragma once
#include "engine/scene/things.h"
#include "rules/land/world_map.h"

struct Stage;

class FarLand {
public:
	explicit FarLand(Stage& stage) : _stage(stage) {}

	// So many rings of squares round this one, without those that are built.
	void spread(Chunk middle, int rings, const std::function<bool(Chunk)>& built, const MaterialRef& material);

private:
	Stage&             _stage;
	Chunk              _middle;
	std::vector<float> _heights;  // row after row, from the north-west corner
	Handle<MeshNode>   _cloth;
};
