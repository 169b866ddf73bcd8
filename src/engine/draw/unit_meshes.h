// The few vertex buffers from which all pieces are drawn. A unit mesh and four numbers make a piece:
//     point = a_point × shape.xyz + a_more × shape.w
// So pieces of any size can be drawn in one call. Pieces that are far away use coarser meshes (levels of detail).
#pragma once
#include "engine/draw/gl.h"
#include "engine/scene/form.h"

#include <glm/mat4x4.hpp>

#include <unordered_map>
#include <vector>

// What a vertex is made of; the instance's own attributes follow in instance.h.
enum MeshSlot : GLuint { PointSlot, MoreSlot, NormalSlot, UvSlot, TintSlot, FIRST_INSTANCE_SLOT };

class UnitMeshes {
public:
	using Id = uint16_t;

	struct Run {  // triangles of a mesh that follow each other
		GLsizei first = 0, count = 0;  // indices; none: the whole mesh
	};
	// Of a wide mesh one often sees only a part. So its triangles are sorted by the square of land on which they lie, and stand
	// in its buffer twice: in rows of squares, and in columns of them.
	struct Square {
		Bounds around;
		Run    in_rows, in_columns;
	};

	struct Mesh {
		GlVertexArray array;
		GlBuffer      vertices, indices;
		GLsizei       count = 0;  // indices
		GLenum        index = GL_UNSIGNED_SHORT;
		std::weak_ptr<const MeshData> data;  // of made ones
		bool     made = false;
		bool     takes_pieces = false;  // its array knows the instance's attributes
		std::vector<Square> squares;    // of wide ones
	};

	// How a form is drawn: its mesh, the numbers, and what stretches the mesh before its node's own matrix.
	struct Drawn {
		Id        mesh = 0;
		glm::vec4 shape{1, 1, 1, 0};
		glm::vec3 stretch{1};

		// The same with the sizes in the numbers: the shader then sees the vertex in the piece's own metres.
		Drawn in_metres() const { return {mesh, {shape.x * stretch.x, shape.y * stretch.y, shape.z * stretch.z, shape.w * stretch.x}, glm::vec3{1}}; }
	};

	// `pixels`: how large the piece's radius is on the screen, `a_metre`: how large a metre is at its nearest point.
	// `flat`: thin wedges may be a single two-sided triangle.
	Drawn find(const Form& form, float pixels, bool flat = false, double a_metre = 1e9);
	Drawn single(const Form& form, float pixels, double a_metre);  // for a piece with numbers of its own: where it is tiny and round, a box looks the same
	Id    outline(const Form& form, double texel);  // for a shadow map: takes the numbers of find(form, 0). texel: in the form's own metres
	Mesh& operator[](Id id) { return _meshes[id]; }
	void  forget_dead();  // made meshes that nothing holds any more

	float  lod_from  = 46;  // pixels: pieces that are smaller on the screen use their coarser mesh, if they have one
	double lod_error = 1;  // pixels that a coarse mesh may stray

private:
	std::vector<Mesh>                           _meshes;
	std::vector<Id>                             _free;
	std::unordered_map<uint32_t, Id>            _units;  // by kind, segments and rings, and whether only places count
	std::unordered_map<const MeshData*, Id>     _made;

	Id unit(Form::Kind kind, int segments, int rings, bool outline = false);
	Id made(const std::shared_ptr<const MeshData>& data);
	Id room();
};
