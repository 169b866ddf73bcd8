// The blocks of a plot of land: what they look like, and where one bumps into them. Each kind is modelled once and then
// copied, so a whole house shares its materials and is drawn in few calls.
#pragma once
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/home/building.h"

class Blocks {
public:
	explicit Blocks(Models& models) : _models(models) {}

	// A cube of 1 m round its origin. One can walk through it unless its kind is solid.
	std::unique_ptr<Node> make(const Building::Block& block);
	void                  add_step(Node& door);  // for a door that is one block above the ground
	std::unique_ptr<Node> ghost(const Building::Block& block);  // what would stand there

	static Bounds solid_part(const Building::Block& block);  // the part of the cube that stops a body; empty for blocks that one walks through or climbs

private:
	struct Piece {
		Form        form;
		MaterialRef material;
		Vec3        at, turn;
	};

	Models&                                       _models;
	std::map<const Building::BlockKind*, std::vector<Piece>> _patterns;
	MaterialRef                                   _ghost;
	int                                           _detail = -1;  // of the graphics for which they were modelled

	const std::vector<Piece>& pattern(const Building::BlockKind& kind);
	void                      copy(Node& into, const Building::Block& block, const MaterialRef& instead);
};
