// The line that a blade leaves in the air.
#pragma once
#include "engine/scene/things.h"

class WeaponTrail {
public:
	explicit WeaponTrail(Node& holder);

	void push(const Vec3& tip, const Vec3& root, const Colour& colour, int most);  // `most`: places that it remembers
	void tick(double dt);

private:
	struct Place {
		Vec3   tip, root;
		double age;  // s
	};

	MeshNode&          _shown;
	std::vector<Place> _places;  // the oldest first
};
