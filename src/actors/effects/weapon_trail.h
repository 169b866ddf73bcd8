// The lines that weapons leave in the air: the way of the blade, the crescent of a cut, the needle of a thrust, the streak
// of something thrown. All of them are one mesh and one draw call.
#pragma once
#include "engine/scene/things.h"

class WeaponTrail {
public:
	explicit WeaponTrail(Node& holder);

	void push(const Vec3& tip, const Vec3& root, const Colour& colour, int most);  // `most`: how many places of the blade it remembers
	void cut(const Vec3& at, double size, const Colour& colour);                   // m to each side; the line always faces the camera
	void thrust(const Vec3& at, double size, const Colour& colour);
	void hurl(const Vec3& from, const Vec3& to, const Colour& colour);             // whatever a skill throws
	void tick(double dt);

private:
	struct Place {
		Vec3   tip, root;
		Colour colour;
		double age;  // s
	};
	struct Stroke {
		void (*draw)(const Stroke& stroke, double share, MeshData& mesh);  // `share` of its time that has passed
		Vec3   at, along, up;  // their lengths are the size of the stroke
		Colour colour;
		double age;  // s
	};

	MeshNode&           _shown;
	std::vector<Place>  _places;   // the oldest first
	std::vector<Stroke> _strokes;  // the oldest first
	int                 _struck = 0;

	void remember(const Stroke& stroke);
	void strike(decltype(Stroke::draw) draw, const Vec3& at, double size, double lean, const Colour& colour);
	static void draw_needle(const Stroke& stroke, double tail, double tip, double alpha, MeshData& mesh);
	static void draw_cut(const Stroke& stroke, double share, MeshData& mesh);
	static void draw_thrust(const Stroke& stroke, double share, MeshData& mesh);
	static void draw_throw(const Stroke& stroke, double share, MeshData& mesh);
};
