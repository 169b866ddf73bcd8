// Models are data: one row a piece. Bricks puts rows or single pieces on a node.
//
//	constexpr Ink OAK = ink({0.4, 0.3, 0.2}), LINEN = tinted(0.2);
//	constexpr Piece BOAT[] = {
//		// shape  size (m)            at              turn (°)      surface
//		{Box,  {1.6, 0.3, 4},      {0, 0.15, 0},    {},           OAK},
//		{Tube, {0.06, 3.2, 0.05},  {0, 1.7, -0.4},  {},           OAK},          // mast
//		{Limb, {0.04, 1.8, 0},     {0.9, 0.3, 0},   {60, 0, 20},  OAK, Pair},    // oars: this one and its mirror image
//	};
//	Bricks(models, boat).add(BOAT, tint);
//
// Everything faces -z; its right side is +x. A turn runs about z first, then x, then y.
#pragma once
#include "engine/scene/things.h"
#include "models/models.h"

#include <span>

// What a piece is made of. `shade` > 0 moves the colour toward white, < 0 toward black.
struct Ink {
	enum Kind : uint8_t { Matt, Glass, Glow };

	Kind   kind   = Matt;
	bool   tinted = false;  // the model's own tint instead of `colour`; `colour` then gives only the alpha
	Colour colour;
	double shade     = 0;
	double roughness = 0.85, metallic = 0;  // of Matt
	double energy    = 1.4;                 // of Glow

	Colour colour_for(const Colour& tint) const;
	bool   operator==(const Ink&) const = default;
};

constexpr Ink ink(const Colour& colour, double roughness = 0.85, double metallic = 0) { return {Ink::Matt, false, colour, 0, roughness, metallic}; }
constexpr Ink tinted(double shade, double roughness = 0.85, double metallic = 0) { return {Ink::Matt, true, {}, shade, roughness, metallic}; }
constexpr Ink glass(const Colour& colour) { return {Ink::Glass, false, colour}; }
constexpr Ink tinted_glass(double shade, double alpha) { return {Ink::Glass, true, {1, 1, 1, alpha}, shade}; }
constexpr Ink glow(const Colour& colour, double energy) { return {Ink::Glow, false, colour, 0, 0.85, 0, energy}; }
constexpr Ink tinted_glow(double shade, double energy) { return {Ink::Glow, true, {}, shade, 0.85, 0, energy}; }

enum Shape : uint8_t {
	Box,    // width, height, depth
	Ball,   // its three diameters
	Tube,   // bottom radius, height, top radius
	Limb,   // radius, whole length with both round ends, 0
	Wedge,  // width, height, depth; the ridge runs along z on top
	Stone,  // width, height, depth of a broken boulder
	Leaves, // width, height, depth of a clump of them
	Hoop,   // width, height, depth of a ring that lies flat
	Crystal,// width, height, depth of six sides and a point
	Joint,  // no shape: a node with a name, which poses can turn and to which later rows can be attached
};

enum Times : uint8_t {
	Once,
	Pair,  // this piece is on the right, and its mirror image on the left
	Three, Four, Five, Six, Seven, Eight,  // in a ring round the y axis, each turned with its place
};

struct Piece {
	Shape       shape = Box;
	Vec3        size{1}, at{0}, turn{0};  // all in the model's own frame, also on a joint
	Ink         ink{};
	Times       times = Once;
	const char* on    = "";  // the joint: "Tail"; of a pair without its side: "Arm" is ArmL and ArmR
	int         look  = 0;   // above 0: only in models with this look; below 0: only in models without it
};

// Puts pieces on a node. Materials that only this model uses are made once for each Bricks.
class Bricks {
public:
	Bricks(Models& models, Node& on) : _models(models), _on(on) {}

	// true for things that a hand holds: stronger colours, and no grain, which would look like dirt on small things
	bool small = false;

	// Adds one piece. Boxes of 1 m and more get slightly bevelled edges, except in light graphics.
	MeshNode& box(const Vec3& size, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});
	MeshNode& bevel_box(const Vec3& size, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0}, double bevel = 0.05);
	MeshNode& ball(double radius, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& stretch = Vec3{1}, const Vec3& turn = Vec3{0});
	MeshNode& tube(double bottom, double top, double height, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});
	MeshNode& limb(double radius, double length, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});
	MeshNode& stone(const Vec3& size, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});
	MeshNode& leaves(const Vec3& size, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});
	MeshNode& wedge(const Vec3& size, const MaterialRef& material, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0});

	void flame(double radius, const MaterialRef& glow, const Vec3& foot);  // tongues of fire, thrice as high as wide

	// A whole table. `looks`: bits of 1 << look; `size`: of everything, angles excepted.
	void add(std::span<const Piece> pieces, const Colour& tint = {}, unsigned looks = 0, double size = 1);

	MaterialRef material(const Ink& ink, const Colour& tint = {});
	void        dress(const Ink& ink, MaterialRef material);  // rows with this ink get this material instead: a picture, or cloth in the wind

private:
	struct Made {
		Ink         ink;
		Colour      tint;
		bool        any_tint;
		MaterialRef material;
	};

	Models&           _models;
	Node&             _on;
	std::vector<Made> _made;

	void put(const Piece& piece, int side, const Colour& tint, double size, double round = 0);
};

double auto_bevel(const Vec3& size);  // m; 0 for a box with a side below 1 m
