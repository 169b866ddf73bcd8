// What a slain monster leaves: pieces of itself on the ground, and orbs that fly to the player who earned them.
#pragma once
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/feel/motes.h"
#include "rules/feel/remains.h"

class Leavings {
public:
	Leavings(Node& holder, Models& models);

	void scatter(const Vec3& ground, const Colour& tint, std::string_view kind, std::string_view monster_id);
	void reward(const Vec3& from, Node& who, int count);
	void tick(double dt);

private:
	struct Heap {
		Vec3                        at;
		Colour                      colour;
		std::vector<Remains::Piece> pieces;
		double                      age = 0;
	};
	struct Flight {
		Vec3                     from, to;
		Handle<Node>             who;
		std::vector<Motes::Mote> motes;
		double                   age = 0;
	};

	const size_t _most_heaps;
	const int    _pieces_each;
	BatchNode&   _pieces;
	BatchNode&   _orbs;

	std::vector<Heap>   _heaps;    // the oldest first
	std::vector<Flight> _flights;  // the oldest first
	int64_t             _slain = 0, _rewards = 0;  // these numbers seed the pieces and orbs, and only grow: so the same kills leave the same pieces on every machine

	void show_pieces();
	void show_orbs();
};
