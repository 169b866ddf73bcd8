// The proving ground: a piece of the game's world to walk on and look at, without the game round it. Hills, a village's
// worth of houses and people, lamps, water, fog and labels; in its middle a course with all that feet trip over.
#pragma once
#include "engine/input/input.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/land/terrain.h"

namespace Proving {

struct Wishes {
	bool   light  = true;  // the lightest level
	int    nodes = light ? 3000 : 6000, blades = light ? 3400 : 6100;  // houses are built until there are so many nodes
	double hour   = 10;    // 0 .. 24
};

struct Stage {
	Scene       scene;
	Quality     quality;
	Models      models;
	Terrain     terrain;
	LightNode*  sun    = nullptr;
	CameraNode* camera = nullptr;

	explicit Stage(const Wishes& wishes);
	void look(const Vec3& from, const Vec3& at);
	void hour(double hour);  // sun, sky, fog and lamps
	void weather(bool snow);
};

void daylight(Environment& air, LightNode& sun, double hour);

// From south to north: a lip, a floor of blocks, 14° stairs, a platform, a ramp; beside them a wall of blocks.
inline constexpr Vec3 COURSE_START{0, 0, 13}, COURSE_END{0, 0, -12};
inline constexpr double COURSE_TOP = 1.12;  // m, the platform's height

// A person of 1.8 m who goes where the actions say. The camera hangs behind.
class Walk : public CharacterBody {
public:
	Walk(Stage& stage, Input& input, const Vec3& feet = COURSE_START);
	double yaw = 0, pitch = -0.25;  // of the look

protected:
	void step(double seconds) override;
	void update(double seconds) override;

private:
	Stage& _stage;
	Input& _input;
};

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
