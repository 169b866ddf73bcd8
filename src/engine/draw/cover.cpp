#include "engine/draw/cover.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double LEAST = 0.1;  // m from the camera: nearer things are never hidden

// 1 / distance at which the ray through a cell meets a plane. It changes evenly over the picture.
struct Slope {
	double x, y, at;  // its change to the next cell on the right, and to the one above; its value in the middle of the first cell
};

}  // namespace

void Cover::begin(const Vec3& eye, const Vec3& right, const Vec3& up, const Vec3& forward, const Vec2& view) {
	_eye = eye, _right = right, _up = up, _forward = forward;
	_view = view * (1 + 2.0 / HIGH);  // so that the middles of the outermost cells surround the picture
	_near.assign(size_t{WIDE} * HIGH, 0);
}

void Cover::add_box(const Mat4& place, const Vec3& size) {
	const Vec3 x = Vec3{place[0]} * (size.x / 2), y = Vec3{place[1]} * (size.y / 2), z = Vec3{place[2]} * (size.z / 2);
	const Side sides[] = {{x, y, z}, {-x, y, z}, {y, z, x}, {-y, z, x}, {z, x, y}, {-z, x, y}};
	add(Vec3{place[3]}, sides);
}

void Cover::add_wedge(const Mat4& place, const Vec3& size) {
	const Vec3 x = Vec3{place[0]} * (size.x / 2), y = Vec3{place[1]} * (size.y / 2), z = Vec3{place[2]} * (size.z / 2);
	const Side sides[] = {{y, z, x - 2.0 * y}, {y, z, -x - 2.0 * y}, {-y, z, x}, {z, x, y}, {-z, x, y}};
	add(Vec3{place[3]}, sides);
}

void Cover::add(const Vec3& middle, std::span<const Side> sides) {
	Slope enters[3], leaves[6];  // sides that face the camera, and those that don't
	int   fronts = 0, backs = 0;
	for (const Side& side : sides) {
		Vec3   out     = glm::cross(side.along, side.across);
		double long_as = glm::length(out);
		if (long_as < 1e-9) return;
		out /= glm::dot(out, side.at) < 0 ? -long_as : long_as;
		double away = glm::dot(out, middle + side.at - _eye);  // from the camera to the side's plane; below 0 the camera is on its outer side
		if (std::abs(away) < 1e-3) return;
		Vec3  per_metre = out / away;
		Slope slope{glm::dot(per_metre, _right) * _view.x * 2 / WIDE, glm::dot(per_metre, _up) * _view.y * 2 / HIGH, glm::dot(per_metre, _forward)};
		slope.at += slope.x * (0.5 - WIDE / 2.0) + slope.y * (0.5 - HIGH / 2.0);
		if (away < 0 && fronts == 3) return;
		(away < 0 ? enters[fronts++] : leaves[backs++]) = slope;
	}
	if (!fronts) return;

	// The ray through the middle of a cell hits the piece if it passes all front planes before any back plane.
	Slope hits[3 + 3 * 6];  // where none of these is below 0
	int   conditions = 0;
	for (int f = 0; f < fronts; f++) {
		hits[conditions++] = enters[f];
		for (int b = 0; b < backs; b++) hits[conditions++] = {enters[f].x - leaves[b].x, enters[f].y - leaves[b].y, enters[f].at - leaves[b].at};
	}
	for (int row = 0; row < HIGH; row++) {
		double from = 0, to = WIDE - 1;
		for (int i = 0; i < conditions && from <= to; i++) {
			const Slope& s    = hits[i];
			const double rest = s.at + s.y * row;
			if (std::abs(s.x) < 1e-12) to = rest < 0 ? -1 : to;
			else if (s.x > 0) from = std::max(from, -rest / s.x);
			else to = std::min(to, -rest / s.x);
		}
		if (!(from <= to)) continue;  // also where a plane seen edge-on gave no number, or one that no int holds
		float* line = &_near[static_cast<size_t>(row) * WIDE];
		int    first = static_cast<int>(std::ceil(from)), last = static_cast<int>(std::floor(to));
		float x[3], at[3];
		for (int f = 0; f < 3; f++) {
			const Slope& s = enters[std::min(f, fronts - 1)];
			x[f]  = static_cast<float>(s.x);
			at[f] = static_cast<float>(s.at + s.y * row);
		}
		for (int column = first; column <= last; column++) {
			auto  c    = static_cast<float>(column);
			float near = std::min({x[0] * c + at[0], x[1] * c + at[1], x[2] * c + at[2]});
			line[column] = std::max(line[column], near);
		}
	}
}

bool Cover::hides(const Vec3& middle, const Vec3& half) const {
	Vec3   from  = middle - _eye;
	double depth = glm::dot(_forward, from), reach = glm::dot(glm::abs(_forward), half);
	double near = depth - reach, far = depth + reach;
	if (near < LEAST) return false;
	auto span = [&](const Vec3& axis, double view, int cells, int& first, int& last) {
		double at = glm::dot(axis, from), side = glm::dot(glm::abs(axis), half), low = at - side, high = at + side;
		low /= (low < 0 ? near : far) * view, high /= (high < 0 ? far : near) * view;  // -1 .. 1 within the picture
		// One cell more on each side: a piece may end beside the middle of a cell that it covers.
		first = std::max(static_cast<int>((clamp(low, -1, 1) + 1) / 2 * cells) - 1, 0);
		last  = std::min(static_cast<int>((clamp(high, -1, 1) + 1) / 2 * cells) + 1, cells - 1);
		return low < 1 && high > -1;
	};
	int left, right, bottom, top;
	if (!span(_right, _view.x, WIDE, left, right) || !span(_up, _view.y, HIGH, bottom, top)) return true;
	auto behind = static_cast<float>(1.001 / near);
	for (int row = top; row >= bottom; row--) {  // things that can be seen behind a box mostly rise above it, so the upper rows are checked first
		const float* line = &_near[static_cast<size_t>(row) * WIDE];
		for (int column = left; column <= right; column++)
			if (line[column] < behind) return false;
	}
	return true;
}
