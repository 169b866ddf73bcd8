#include "engine/draw/occlusion.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double LEAST     = 0.1;  // m from the camera: nearer things are never hidden
constexpr double WIDE_FROM = 3;    // m to either side: such pieces are looked at ray by ray

// 1 / distance at which the ray through a cell meets a plane. It changes evenly over the picture.
struct Slope {
	double x, y, at;  // its change to the next cell on the right, and to the one above; its value in the middle of the first cell
};

}  // namespace

void Occlusion::begin(const Vec3& eye, const Vec3& right, const Vec3& up, const Vec3& forward, const Vec2& view) {
	_eye = eye, _right = right, _up = up, _forward = forward;
	_view = view * (1 + 2.0 / HIGH);  // so that the middles of the outermost cells surround the picture
	_near.assign(size_t{WIDE} * HIGH, 0);
	_least.assign(size_t{WIDE} / BLOCK * HIGH / BLOCK, 0);
	_laid.clear();
}

void Occlusion::end() {
	if (_laid.empty()) return;
	for (int row = 0; row < HIGH; row += BLOCK) {
		float lowest[WIDE];
		std::copy_n(&_near[static_cast<size_t>(row) * WIDE], WIDE, lowest);
		for (int r = row + 1; r < row + BLOCK; r++) {
			const float* line = &_near[static_cast<size_t>(r) * WIDE];
			for (int column = 0; column < WIDE; column++) lowest[column] = lowest[column] < line[column] ? lowest[column] : line[column];
		}
		for (int column = 0; column < WIDE; column += BLOCK) _least[static_cast<size_t>(row / BLOCK * (WIDE / BLOCK) + column / BLOCK)] = *std::min_element(lowest + column, lowest + column + BLOCK);
	}
}

void Occlusion::add_box(const Mat4& place, const Vec3& size) {
	const Vec3 x = Vec3{place[0]} * (size.x / 2), y = Vec3{place[1]} * (size.y / 2), z = Vec3{place[2]} * (size.z / 2);
	const Side sides[] = {{x, y, z}, {-x, y, z}, {y, z, x}, {-y, z, x}, {z, x, y}, {-z, x, y}};
	add(Vec3{place[3]}, sides);
}

void Occlusion::add_wedge(const Mat4& place, const Vec3& size) {
	const Vec3 x = Vec3{place[0]} * (size.x / 2), y = Vec3{place[1]} * (size.y / 2), z = Vec3{place[2]} * (size.z / 2);
	const Side sides[] = {{y, z, x - 2.0 * y}, {y, z, -x - 2.0 * y}, {-y, z, x}, {z, x, y}, {-z, x, y}};
	add(Vec3{place[3]}, sides);
}

void Occlusion::add(const Vec3& middle, std::span<const Side> sides) {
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
	Laid laid{{WIDE, -1, HIGH, -1}};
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
			laid.nearest = std::max(laid.nearest, near);
		}
		if (first > last) continue;
		laid.at = {std::min(laid.at.left, first), std::max(laid.at.right, last), std::min(laid.at.bottom, row), row};
	}
	if (laid.nearest > 0) _laid.push_back(laid);
}

Occlusion::Patch Occlusion::patch_of(const Vec3& from, const Vec3& half, double near, double far) const {
	Patch out;
	auto  span = [&](const Vec3& axis, double view, int cells, int& first, int& last) {
		double at = glm::dot(axis, from), side = glm::dot(glm::abs(axis), half), low = at - side, high = at + side;
		low /= (low < 0 ? near : far) * view, high /= (high < 0 ? far : near) * view;  // -1 .. 1 within the picture
		// One cell more on each side: a piece may end beside the middle of a cell that it covers.
		first = std::max(static_cast<int>((clamp(low, -1, 1) + 1) / 2 * cells) - 1, 0);
		last  = std::min(static_cast<int>((clamp(high, -1, 1) + 1) / 2 * cells) + 1, cells - 1);
		return low < 1 && high > -1;
	};
	out.in_picture = span(_right, _view.x, WIDE, out.left, out.right);
	out.in_picture &= span(_up, _view.y, HIGH, out.bottom, out.top);
	return out;
}

bool Occlusion::hides(const Vec3& middle, const Vec3& half) const {
	const Vec3   from  = middle - _eye;
	const double depth = glm::dot(_forward, from), reach = glm::dot(glm::abs(_forward), half);
	const double near = depth - reach, far = depth + reach;
	const bool   wide = std::max(half.x, half.z) > WIDE_FROM;
	if (far < LEAST || (near < LEAST && !wide)) return false;
	const Patch patch = patch_of(from, half, std::max(near, LEAST), far);
	if (!patch.in_picture) return true;
	auto behind = static_cast<float>(1.001 / std::max(near, LEAST));
	if (wide) return hides_wide(from, half, patch, near < LEAST ? 1e9f : behind);
	for (int row = patch.top; row >= patch.bottom; row--) {  // things that can be seen behind a box mostly rise above it, so the upper rows are checked first
		const float* line = &_near[static_cast<size_t>(row) * WIDE];
		for (int column = patch.left; column <= patch.right; column++)
			if (line[column] < behind) return false;
	}
	return true;
}

// The nearest point of a piece of land may lie right below the eye, though all that one could see of it is farther away than the
// floor above it. So each ray is asked where it enters the box: not before it has passed all sides that face the eye.
bool Occlusion::hides_wide(const Vec3& from, const Vec3& half, const Patch& patch, float behind) const {
	struct { float x, y, at; } enters[3];  // as Slope
	int sides = 0;
	for (int axis = 0; axis < 3; axis++) {
		if (std::abs(from[axis]) - half[axis] < LEAST) continue;
		const double away = (from[axis] > 0 ? from[axis] - half[axis] : from[axis] + half[axis]) / 1.001;
		const double x = _right[axis] * _view.x * 2 / WIDE / away, y = _up[axis] * _view.y * 2 / HIGH / away;
		enters[sides++] = {static_cast<float>(x), static_cast<float>(y), static_cast<float>(_forward[axis] / away + x * (0.5 - WIDE / 2.0) + y * (0.5 - HIGH / 2.0))};
	}
	if (!sides) return false;  // the eye is in it
	while (sides < 3) enters[sides] = enters[0], sides++;
	auto at = [&](float column, float row) {
		auto side = [&](int i) { return enters[i].at + enters[i].x * column + enters[i].y * row; };
		return std::min({side(0), side(1), side(2), behind});
	};
	auto most_in = [&](int column, int row) {  // a block: no more than this at any of its cells
		constexpr float HALF = (BLOCK - 1) / 2.0f;
		auto side = [&](int i) { return enters[i].at + enters[i].x * (static_cast<float>(column) + HALF) + enters[i].y * (static_cast<float>(row) + HALF) + (std::abs(enters[i].x) + std::abs(enters[i].y)) * HALF; };
		return std::min({side(0), side(1), side(2), behind});
	};
	for (int row = patch.top / BLOCK * BLOCK; row > patch.bottom - BLOCK; row -= BLOCK)
		for (int column = patch.left / BLOCK * BLOCK; column <= patch.right; column += BLOCK) {
			if (_least[static_cast<size_t>(row / BLOCK * (WIDE / BLOCK) + column / BLOCK)] >= most_in(column, row)) continue;
			for (int r = std::max(row, patch.bottom); r <= std::min(row + BLOCK - 1, patch.top); r++)
				for (int c = std::max(column, patch.left); c <= std::min(column + BLOCK - 1, patch.right); c++)
					if (_near[static_cast<size_t>(r) * WIDE + static_cast<size_t>(c)] < at(static_cast<float>(c), static_cast<float>(r))) return false;
		}
	return true;
}

bool Occlusion::may_hide(const Vec3& middle, const Vec3& half) const {
	const Vec3   from  = middle - _eye;
	const double depth = glm::dot(_forward, from), reach = glm::dot(glm::abs(_forward), half);
	const Patch  patch = patch_of(from, half, std::max(depth - reach, LEAST), std::max(depth + reach, LEAST));
	const auto   behind = static_cast<float>(1 / std::max(depth + reach, LEAST));
	return std::any_of(_laid.begin(), _laid.end(), [&](const Laid& it) {
		return it.nearest > behind && it.at.left <= patch.right && it.at.right >= patch.left && it.at.bottom <= patch.top && it.at.top >= patch.bottom;
	});
}
