// One convex piece of a solid body, and where an upright capsule or a ray meets it.
#pragma once
#include "engine/physics/shapes.h"

struct Solid {
	enum Kind : unsigned char { Box, Cylinder, Capsule, Triangle };

	Kind       kind    = Box;
	bool       upright = true;     // its y axis stands vertically
	Vec3       centre{0};
	glm::dmat3 axes{1};            // its own x, y and z directions in the world
	Vec3       half{0.5};          // box: half sizes. Cylinder: radius, half height. Capsule: radius, half of the straight part
	Vec3       corner[3];          // triangle only; seen from above, its front is up
	Vec3       normal{0, 1, 0};    // triangle only
	Bounds     bounds;
};

// Sizes grow with the matrix; shear is left out.
Solid place_solid(const Collider& collider, const Mat4& body);
Solid triangle(const Vec3& a, const Vec3& b, const Vec3& c);

// An upright capsule: `half` is half of its straight part, 0 for a ball.
struct Pill {
	Vec3   at{0};
	double half   = 0;
	double radius = 0;
};

struct Touch {
	double gap = 1e9;      // m between the surfaces; negative is the depth of the overlap
	Vec3   away{0, 1, 0};  // from the solid to the capsule
};

// A triangle of the ground is solid all the way down: a capsule below it counts as deep inside.
Touch touch(const Solid& solid, const Pill& pill);

struct Pierce {
	double share = 2;  // of the way from start to end; above 1: missed
	Vec3   normal{0};
};

// Solids in which the ray starts are missed.
Pierce pierce(const Solid& solid, const Vec3& from, const Vec3& to);
