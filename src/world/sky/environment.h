// Sun, air and sea: what surrounds every picture. Made once; the hour and the season move it (sky_scene).
#pragma once
#include "engine/scene/things.h"

struct Stage;

class WorldEnvironment {
public:
	explicit WorldEnvironment(Stage& stage) : _stage(stage) {}

	void build();
	void apply_graphics();              // stage.gfx has changed
	void follow(const Vec3& player);    // the sea reaches 800 m to each side of its middle
	void watch_water();                 // every frame: is there a sea, and is the eye under water?

	bool       under_water() const { return _under_water; }
	LightNode& sun() { return *_sun; }
	LightNode* sky_fill() { return _fill; }  // null when the graphics have none

	// Low sun makes long thin shadows that need more room between them and their surface.
	void sun_height(double degrees);

private:
	Stage&     _stage;
	LightNode* _sun   = nullptr;
	LightNode* _fill  = nullptr;
	MeshNode*  _water = nullptr;
	bool       _under_water = false;
};
