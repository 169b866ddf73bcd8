// Sun, air and sea. They are made once; SkyScene changes them with the hour and the season.
#pragma once
#include "engine/scene/things.h"

struct Stage;

class WorldEnvironment {
public:
	explicit WorldEnvironment(Stage& stage) : _stage(stage) {}

	void build();
	void apply_graphics();              // stage.gfx has changed
	void follow(const Vec3& player);    // the sea reaches 800 m to each side of its middle
	void watch_water();                 // call it each frame: checks whether the sea can be seen, and whether the camera is under water

	bool       under_water() const { return _under_water; }
	LightNode& sun() { return *_sun; }
	LightNode* sky_fill() { return _fill; }  // null when the graphics have none

	// Call it when the sun moves: when it is low, shadows need a greater distance from the surfaces that cast them, or
	// those get stripes.
	void sun_height(double degrees);

private:
	Stage&     _stage;
	LightNode* _sun   = nullptr;
	LightNode* _fill  = nullptr;
	MeshNode*  _water = nullptr;
	bool       _under_water = false;
};
