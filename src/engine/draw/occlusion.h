// Occlusion culling: finds things that are completely hidden behind large solid pieces, such as the walls and roofs of houses.
// Those pieces are drawn into a small picture of distances on the processor, so that hidden things never reach the graphics
// card. When in doubt, a thing counts as visible; only a gap narrower than a cell of that picture may count as closed.
#pragma once
#include "core/geometry.h"

#include <span>
#include <vector>

class Occlusion {
public:
	void begin(const Vec3& eye, const Vec3& right, const Vec3& up, const Vec3& forward, const Vec2& view);  // view: half the picture's sides at a metre's distance
	void add_box(const Mat4& place, const Vec3& size);    // all of it opaque, in the world
	void add_wedge(const Mat4& place, const Vec3& size);  // as Form::Wedge: its ridge runs along z on top
	void end();                                           // after the last piece
	bool hides(const Vec3& middle, const Vec3& half) const;  // true also for things outside of the picture
	bool may_hide(const Vec3& middle, const Vec3& half) const;  // false: nothing in there is hidden, so nobody need ask for each piece

private:
	static constexpr int WIDE = 480, HIGH = 270;

	Vec3               _eye{0}, _right{1, 0, 0}, _up{0, 1, 0}, _forward{0, 0, -1};
	Vec2               _view{1};
	std::vector<float> _near;  // row by row from below, in the middle of each cell: 1 / m from the eye's plane; 0 where nothing covers

	struct Patch {  // of cells; both ends belong to it
		int  left, right, bottom, top;
		bool in_picture = true;
	};
	struct Laid {  // where a piece covers something, and how near it comes
		Patch at;
		float nearest = 0;  // 1 / m
	};
	std::vector<Laid> _laid;
	static constexpr int BLOCK = 10;  // cells a side: both sides of the picture divide by it
	std::vector<float> _least;        // of each block: the smallest of its cells, for pieces that fill much of the picture

	Patch patch_of(const Vec3& from, const Vec3& half, double near, double far) const;
	bool  hides_wide(const Vec3& from, const Vec3& half, const Patch& patch, float behind) const;

	struct Side {
		Vec3 at, along, across;  // a place on it, from the middle of the piece, and two directions
	};
	void add(const Vec3& middle, std::span<const Side> sides);
};
