// The shape of a piece, told by a kind and some numbers instead of a mesh of its own. The vertex shader stretches one unit
// mesh for each kind, so pieces of any size are drawn in one call. All shapes have their origin in the middle and stand
// along y.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"

#include <memory>
#include <vector>

// A mesh from arrays. Front faces run clockwise seen from outside.
struct MeshData {
	std::vector<glm::vec3> points;
	std::vector<glm::vec3> normals;   // may be empty
	std::vector<glm::vec2> uvs;       // may be empty
	std::vector<glm::vec4> colours;   // may be empty: white
	std::vector<uint32_t>  indices;   // may be empty: every three points are a triangle
	std::shared_ptr<const MeshData> coarse;  // a simpler mesh for when the piece is small on the screen; may be empty
	double coarse_off = 0;                   // m that the coarse one looks off; then it waits until that is too small to see, however large it is

	size_t triangles() const { return (indices.empty() ? points.size() : indices.size()) / 3; }
	Bounds bounds() const;
};

struct Form {
	enum Kind : uint8_t {
		Box,       // size
		BevelBox,  // size, bevel; flat chamfers, 44 triangles
		Ball,      // size: the three diameters
		Tube,      // size: bottom radius, height, top radius (either may be 0)
		Limb,      // size: radius, whole length with both round ends
		Wedge,     // size; base at -y/2, ridge at the middle of +y/2, running along z
		Square,    // size: x and z; faces up
		Made,      // mesh
	};

	Kind    kind     = Box;
	Vec3    size     = {1, 1, 1};
	double  bevel    = 0;
	uint8_t segments = 0;  // round shapes: around; 0 = the shape's usual detail
	uint8_t rings    = 0;  // balls: from pole to pole; squares: cells a side
	std::shared_ptr<const MeshData> mesh;

	static Form box(const Vec3& size) { return {Box, size}; }
	static Form bevel_box(const Vec3& size, double bevel) { return {BevelBox, size, bevel}; }
	static Form ball(double radius, int segments = 16, int rings = 8) { return ball(radius, radius * 2, segments, rings); }
	static Form ball(double radius, double height, int segments, int rings);
	static Form tube(double bottom, double top, double height, int segments = 12);
	static Form limb(double radius, double length, int segments = 10, int rings = 4);
	static Form wedge(const Vec3& size) { return {Wedge, size}; }
	static Form square(double x, double z, int cells = 1);
	static Form made(std::shared_ptr<const MeshData> mesh);

	Bounds bounds() const;
	bool   operator==(const Form&) const = default;
};
