// The shapes of which solid bodies are made, each with its place in the body. They are plain data, so that models and
// plots can list them without using the physics.
#pragma once
#include "core/geometry.h"

#include <memory>
#include <vector>

// Heights of a piece of ground: rows along z, with the origin in the middle. Each square cell is cut into two triangles
// from its +x corner to its +z corner, exactly as the terrain's mesh does it: else feet would float or sink.
struct GroundHeights {
	int                columns = 0;
	int                rows    = 0;
	double             spacing = 1;  // m
	std::vector<float> metres;       // row after row

	double at(int column, int row) const { return metres[size_t(row) * columns + column]; }
	double surface(double x, double z) const;  // m, seen from the middle; beyond the edge: the height of the nearest edge
};

struct Collider {
	enum Kind : unsigned char { Box, Cylinder, Capsule, Ground };

	Kind kind = Box;
	Vec3 size{1};  // box: width, height, depth. Cylinder, capsule: radius and whole height, round ends included
	Vec3 at{0};    // its middle, in the body
	Vec3 turn{0};  // radians, about z first, then x, then y
	std::shared_ptr<const GroundHeights> heights = nullptr;

	static Collider box(const Vec3& size, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0}) {
		return {Box, size, at, turn};
	}
	static Collider cylinder(double radius, double height, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0}) {
		return {Cylinder, {radius, height, 0}, at, turn};
	}
	static Collider capsule(double radius, double height, const Vec3& at = Vec3{0}, const Vec3& turn = Vec3{0}) {
		return {Capsule, {radius, height, 0}, at, turn};
	}
	static Collider ground(std::shared_ptr<const GroundHeights> heights, const Vec3& at = Vec3{0}) {
		return {Ground, Vec3{1}, at, Vec3{0}, std::move(heights)};
	}
};
