// Finds things that are completely hidden behind large solid boxes, such as the walls of houses and dungeons. The boxes
// are drawn into a small picture of distances on the processor, so that hidden things never reach the graphics card. When
// in doubt, a thing counts as visible: a box only counts in cells that it fills completely.
#pragma once
#include "core/geometry.h"

#include <vector>

class Cover {
public:
	void begin(const Vec3& eye, const Vec3& right, const Vec3& up, const Vec3& forward, const Vec2& view);  // view: half the picture's sides at a metre's distance
	void add(const Mat4& place, const Vec3& size);                // a box, all of it opaque, in the world
	bool hides(const Vec3& middle, const Vec3& half) const;       // true also for things outside of the picture

private:
	static constexpr int WIDE = 320, HIGH = 180;

	Vec3               _eye{0}, _right{1, 0, 0}, _up{0, 1, 0}, _forward{0, 0, -1};
	Vec2               _view{1};
	std::vector<float> _near;  // row by row from below: 1 / m from the eye's plane; 0 where nothing covers
};
