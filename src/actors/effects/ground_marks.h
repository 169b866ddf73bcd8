// Burnt grass, cracked stone, and the coloured light round a blow, which is painted on the ground because a lamp couldn't
// be seen by day. Marks follow the shape of the ground. All marks are one mesh and one draw call.
#pragma once
#include "actors/effects/pool.h"
#include "engine/scene/things.h"
#include "models/models.h"

class Terrain;

class GroundMarks {
public:
	GroundMarks(Node& holder, const Terrain& terrain, Models& models, int most, int lights);

	void add(const Vec3& at, double size, const Colour& colour, double turn, bool crack);  // m, rad
	void light(const Vec3& at, double size, const Colour& colour);
	void tick(double dt);

private:
	static constexpr int CELLS = 6;  // along each side of a mark

	struct Mark {
		double                 age = RESTING;
		Colour                 colour;
		bool                   crack = false, light = false;
		std::vector<glm::vec3> points;
		std::vector<glm::vec3> normals;
	};

	const Terrain&    _terrain;
	MeshNode&         _shown;
	std::vector<Mark> _marks, _lights;

	void lay(Mark& mark, const Vec3& at, double size, double turn);
	void shape();
};
