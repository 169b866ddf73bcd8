// Finds things that are completely hidden behind large solid pieces, such as the walls and roofs of houses. Those pieces
// are drawn into a small picture of distances on the processor, so that hidden things never reach the graphics card. When
// in doubt, a thing counts as visible; only a gap narrower than a cell of that picture may count as closed.
#pragma once
#include "core/geometry.h"

#include <span>
#include <vector>

class Cover {
public:
	void begin(const Vec3& eye, const Vec3& right, const Vec3& up, const Vec3& forward, const Vec2& view);  // view: half the picture's sides at a metre's distance
	void add_box(const Mat4& place, const Vec3& size);    // all of it opaque, in the world
	void add_wedge(const Mat4& place, const Vec3& size);  // as Form::Wedge: its ridge runs along z on top
	bool hides(const Vec3& middle, const Vec3& half) const;  // true also for things outside of the picture

private:
	static constexpr int WIDE = 480, HIGH = 270;

	Vec3               _eye{0}, _right{1, 0, 0}, _up{0, 1, 0}, _forward{0, 0, -1};
	Vec2               _view{1};
	std::vector<float> _near;  // row by row from below, in the middle of each cell: 1 / m from the eye's plane; 0 where nothing covers

	struct Side {
		Vec3 at, along, across;  // a place on it, from the middle of the piece, and two directions
	};
	void add(const Vec3& middle, std::span<const Side> sides);
};
