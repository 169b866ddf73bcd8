// The hunting zones: a round floor with its own grass, trees and rocks, a signpost toward the village, and things that
// tell what kind of place it is.
#pragma once
#include "rules/content/game_data.h"
#include "world/sky/sky_scene.h"

struct Stage;

class Random;
struct DecorRow;

// A tree or a vein that can be felled or mined.
struct Gatherable {
	Handle<Node> node;
	std::string  kind;  // "wood" or "ore"
	std::string  zone;
};

class Zones {
public:
	explicit Zones(Stage& stage) : _stage(stage) {}

	void build(const Zone& zone);
	void tick(double dt);  // small things show only near the player

	const std::vector<Gatherable>& gatherables() const { return _gatherables; }

private:
	struct Decor {
		Handle<Node> holder;
		Vec3         origin;
		double       reach;  // m: farther away, all of them are too small to be seen
	};

	Stage&                  _stage;
	std::vector<Decor>      _decor;
	std::vector<Gatherable> _gatherables;
	double                  _wait = 0;

	void   build_floor(const Zone& zone);
	BatchNode* build_plants(const Zone& zone, Random& random);  // gives the grass, if there is any
	void   build_signpost(const Zone& zone);
	void   decorate(const Zone& zone, Random& random, BatchNode* grass);
	void   put(const Zone& zone, Node& holder, const DecorRow& row, Random& random);
};
