// A piece of the game's world to try the 3D view on: hills, a village's worth of pieces, lamps, water, fog, labels.
#pragma once
#include "engine/scene/scene.h"
#include "engine/scene/things.h"

namespace Proving {

struct Wishes {
	int    houses = 40;      // about 55 pieces each
	int    blades = 3400;
	double hour   = 10;      // 0 .. 24
	bool   light  = true;    // the lightest level
};

struct Stage {
	Scene       scene;
	Quality     quality;
	LightNode*  sun    = nullptr;
	CameraNode* camera = nullptr;
	Node*       walker = nullptr;  // turns his head and arms

	explicit Stage(const Wishes& wishes);
	void look(const Vec3& from, const Vec3& at);
	void hour(double hour);  // sun, sky, fog and lamps
	void weather(bool snow);
};

double ground(double x, double z);

// A hidden window with an OpenGL ES 3.0 context; false when the machine has no display.
class Screen {
public:
	Screen(int width, int height);
	~Screen();
	explicit operator bool() const { return _context != nullptr; }
	void finish();  // waits until the picture is drawn

private:
	void *_window = nullptr, *_context = nullptr;
};

}  // namespace Proving
