// Upright rectangles on the screen: pixels, +x right, +y down.
#pragma once
#include "core/geometry.h"

#include <algorithm>

struct Rect {
	Vec2 at{0, 0}, size{0, 0};

	constexpr Rect() = default;
	constexpr Rect(const Vec2& at, const Vec2& size) : at(at), size(size) {}
	constexpr Rect(double x, double y, double width, double height) : at(x, y), size(width, height) {}

	bool   operator==(const Rect&) const = default;
	double left() const { return at.x; }
	double top() const { return at.y; }
	double right() const { return at.x + size.x; }
	double bottom() const { return at.y + size.y; }
	Vec2   end() const { return at + size; }
	Vec2   centre() const { return at + size * 0.5; }
	bool   empty() const { return size.x <= 0 || size.y <= 0; }
	// The right and lower edges belong to the neighbour.
	bool   contains(const Vec2& p) const { return p.x >= left() && p.y >= top() && p.x < right() && p.y < bottom(); }
	Rect   moved(const Vec2& by) const { return {at + by, size}; }
	Rect   common(const Rect& other) const {  // what both cover; size 0 when they are apart
		Vec2 low{std::max(left(), other.left()), std::max(top(), other.top())};
		Vec2 high{std::min(right(), other.right()), std::min(bottom(), other.bottom())};
		return {low, {std::max(0.0, high.x - low.x), std::max(0.0, high.y - low.y)}};
	}
};
