// How the tables of monsters are written. To add a species: a table of pieces and a row in one of the lists below,
// then its keywords in monster.cpp. Units, sides and joints are those of Piece.
#pragma once
#include "models/bricks/pieces.h"

#include <span>

// What makes one monster of a species look different from the others. The monster's id decides it, in monster.cpp.
enum Look : int { Rodent = 1, Fire, Owl, Phoenix, Chained, Shaman, Admin, Horned, Archer, Miner, Siren, Moth, Gun };

constexpr unsigned bit(Look look) { return 1u << look; }

// With this look, all pieces in the colour `from` get the colour `to`.
struct Recolour {
	Look look;
	Ink  from, to;
};

struct SpeciesTraits {
	std::unique_ptr<Node> (*base)(Models& models, const Colour& tint, unsigned looks) = nullptr;  // what the pieces are added to
	double                    size   = 1;  // × every size and place in the table of pieces
	double                    hovers = 0;  // m from the ground to the origin; 0: stands on its lowest piece
	Vec3                      head{0};     // where a boss wears its crown; 0: above its highest piece
	unsigned                  looks  = 0;  // the bits of looks that every monster of this species has, whatever its id
	std::span<const Recolour> recolours{};
};

struct Species {
	std::string_view       kind;
	std::span<const Piece> pieces;
	SpeciesTraits          traits{};
};

namespace species {

std::span<const Species> small_beasts();
std::span<const Species> humanoids();
std::span<const Species> winged();
std::span<const Species> crawlers();
std::span<const Species> spirits();

}  // namespace species
