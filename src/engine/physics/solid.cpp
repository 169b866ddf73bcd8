#include "engine/physics/solid.h"

#include <algorithm>

namespace {

const Vec3 UPRIGHT{0, 1, 0};

double length2(const Vec3& v) { return glm::dot(v, v); }

// Finds where on the straight part of a capsule, -half..half, the distance to a convex body is least. `pull` tells how
// fast the squared distance grows at a place; it never gets smaller along the way, so halving the interval finds its zero.
template <class Pull>
double lowest(double half, Pull pull) {
	if (half <= 0 || pull(-half) >= 0) return -half;
	if (pull(half) <= 0) return half;
	double low = -half, high = half;
	for (int i = 0; i < 40; i++) {
		double middle = (low + high) / 2;
		(pull(middle) < 0 ? low : high) = middle;
	}
	return (low + high) / 2;
}

// For upright shapes that fill the heights from -tall to tall: which height on the capsule's straight part (whose middle
// is `y`) is level with the shape, or nearest to being so.
double level(double y, double half, double tall) {
	double low = std::max(y - half, -tall), high = std::min(y + half, tall);
	if (low <= high) return (low + high) / 2;  // side by side
	return y > 0 ? y - half : y + half;
}

// The axis of the capsule runs through the solid: out by the nearest side.
void take_exit(Touch& best, double depth, const Vec3& way) {
	if (-depth > best.gap) best = {-depth, way};
}

// How a capsule touches a solid that has axes of its own. `over` gives the vector from the solid's nearest point to a
// point outside it, along those axes, and 0 for a point inside. `leave` gives the way out for a capsule whose middle line
// runs through the solid.
template <class Over, class Leave>
Touch touch_along_axes(const Solid& s, const Pill& pill, Over over, Leave leave) {
	Vec3 at = (pill.at - s.centre) * s.axes;
	Vec3 up = UPRIGHT * s.axes;
	double t = s.upright ? (level(at.y * up.y, pill.half, s.half.y) - at.y * up.y)
	                     : lowest(pill.half, [&](double t) { return glm::dot(over(at + up * t), up); });
	Vec3   way = over(at + up * t);
	double far = glm::length(way);
	return far > 1e-9 ? Touch{far - pill.radius, s.axes * (way / far)} : leave(at, up);
}

Touch touch_box(const Solid& s, const Pill& pill) {
	auto over  = [&](const Vec3& p) { return p - glm::clamp(p, -s.half, s.half); };
	auto leave = [&](const Vec3& at, const Vec3& up) {
		Touch out{-1e9};
		for (int i = 0; i < 3; i++)
			take_exit(out, s.half[i] - std::abs(at[i]) + pill.half * std::abs(up[i]) + pill.radius, s.axes[i] * (at[i] < 0 ? -1.0 : 1.0));
		return out;
	};
	return touch_along_axes(s, pill, over, leave);
}

Touch touch_cylinder(const Solid& s, const Pill& pill) {
	auto over = [&](const Vec3& p) {
		double flat = std::hypot(p.x, p.z);
		double keep = flat > s.half.x ? 1 - s.half.x / flat : 0;
		return Vec3{p.x * keep, p.y - clamp(p.y, -s.half.y, s.half.y), p.z * keep};
	};
	auto leave = [&](const Vec3& at, const Vec3& up) {
		Touch  out{-1e9};
		double off = std::hypot(at.x, at.z);
		take_exit(out, s.half.x - off + pill.half * std::hypot(up.x, up.z) + pill.radius, off > 1e-6 ? s.axes * Vec3{at.x / off, 0, at.z / off} : s.axes[0]);
		take_exit(out, s.half.y - std::abs(at.y) + pill.half * std::abs(up.y) + pill.radius, s.axes[1] * (at.y < 0 ? -1.0 : 1.0));
		return out;
	};
	return touch_along_axes(s, pill, over, leave);
}

Touch touch_capsule(const Solid& s, const Pill& pill) {
	Vec3 along = s.axes[1];
	auto between = [&](double t) {
		Vec3 p = pill.at + UPRIGHT * t - s.centre;
		return p - along * clamp(glm::dot(p, along), -s.half.y, s.half.y);
	};
	double y    = pill.at.y - s.centre.y;
	double t    = s.upright ? level(y, pill.half, s.half.y) - y
	                        : lowest(pill.half, [&](double t) { return between(t).y; });
	Vec3   way  = between(t);
	double far  = glm::length(way);
	double room = pill.radius + s.half.x;
	if (far > 1e-6) return {far - room, way / far};
	return {-room, {1, 0, 0}};  // one capsule is exactly inside the other: any direction will do
}

Vec3 nearest_on_triangle(const Vec3& p, const Vec3& a, const Vec3& b, const Vec3& c) {
	Vec3   ab = b - a, ac = c - a, ap = p - a;
	double d1 = glm::dot(ab, ap), d2 = glm::dot(ac, ap);
	if (d1 <= 0 && d2 <= 0) return a;
	Vec3   bp = p - b;
	double d3 = glm::dot(ab, bp), d4 = glm::dot(ac, bp);
	if (d3 >= 0 && d4 <= d3) return b;
	double vc = d1 * d4 - d3 * d2;
	if (vc <= 0 && d1 >= 0 && d3 <= 0) return a + ab * (d1 / (d1 - d3));
	Vec3   cp = p - c;
	double d5 = glm::dot(ab, cp), d6 = glm::dot(ac, cp);
	if (d6 >= 0 && d5 <= d6) return c;
	double vb = d5 * d2 - d1 * d6;
	if (vb <= 0 && d2 >= 0 && d6 <= 0) return a + ac * (d2 / (d2 - d6));
	double va = d3 * d6 - d5 * d4;
	if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0) return b + (c - b) * ((d4 - d3) / (d4 - d3 + d5 - d6));
	double all = va + vb + vc;
	return a + ab * (vb / all) + ac * (vc / all);
}

// The ground is always below, so only the lower end of the capsule can be nearest to it.
Touch touch_ground(const Solid& s, const Pill& pill) {
	Vec3   foot  = pill.at - UPRIGHT * pill.half;
	double above = glm::dot(foot - s.corner[0], s.normal);
	if (above <= 0) {
		auto side = [&](int i) {
			const Vec3 &a = s.corner[i], &b = s.corner[(i + 1) % 3];
			return (b.x - a.x) * (foot.z - a.z) - (b.z - a.z) * (foot.x - a.x);
		};
		double x = side(0), y = side(1), z = side(2);
		bool   over_it = (x >= 0 && y >= 0 && z >= 0) || (x <= 0 && y <= 0 && z <= 0);
		return over_it ? Touch{above - pill.radius, s.normal} : Touch{};
	}
	Vec3   way = foot - nearest_on_triangle(foot, s.corner[0], s.corner[1], s.corner[2]);
	double far = glm::length(way);
	if (far < 1e-9) return {-pill.radius, s.normal};
	if (way.y <= 0) return {};  // the edge of a higher neighbour; the face below is nearer
	return {far - pill.radius, way / far};
}

// Ray against a box around the origin.
Pierce through_box(const Vec3& from, const Vec3& way, const Vec3& half) {
	double enter = -1e9, leave = 1e9;
	Vec3   normal{0};
	for (int i = 0; i < 3; i++) {
		if (std::abs(way[i]) < 1e-12) {
			if (std::abs(from[i]) > half[i]) return {};
			continue;
		}
		double side = way[i] > 0 ? -1 : 1;
		double near = (side * half[i] - from[i]) / way[i], far = (-side * half[i] - from[i]) / way[i];
		if (near > enter) {
			enter     = near;
			normal    = Vec3{0};
			normal[i] = side;
		}
		leave = std::min(leave, far);
	}
	if (enter > leave || enter < 0) return {};
	return {enter, normal};
}

Pierce through_ball(const Vec3& from, const Vec3& way, const Vec3& centre, double radius) {
	Vec3   p = from - centre;
	double a = length2(way), b = glm::dot(p, way), c = length2(p) - radius * radius;
	double root = b * b - a * c;
	if (c < 0 || root < 0 || a == 0) return {};
	double share = (-b - std::sqrt(root)) / a;
	if (share < 0) return {};
	return {share, (p + way * share) / radius};
}

// The round side only, between two heights.
Pierce through_side(const Vec3& from, const Vec3& way, double radius, double half) {
	double a = way.x * way.x + way.z * way.z, b = from.x * way.x + from.z * way.z;
	double c = from.x * from.x + from.z * from.z - radius * radius;
	double root = b * b - a * c;
	if (a < 1e-18 || root < 0 || c < 0) return {};
	double share = (-b - std::sqrt(root)) / a;
	Vec3   p     = from + way * share;
	if (share < 0 || std::abs(p.y) > half) return {};
	return {share, Vec3{p.x, 0, p.z} / radius};
}

const Pierce& nearer(const Pierce& a, const Pierce& b) { return b.share < a.share ? b : a; }

Pierce through_cylinder(const Vec3& from, const Vec3& way, const Vec3& half) {
	Pierce side = through_side(from, way, half.x, half.y);
	if (std::abs(from.y) <= half.y || way.y == 0) return side;
	double cap   = from.y > 0 ? 1 : -1;
	double share = (cap * half.y - from.y) / way.y;
	Vec3   p     = from + way * share;
	if (share < 0 || std::hypot(p.x, p.z) > half.x) return side;
	return nearer(side, {share, {0, cap, 0}});
}

Pierce through_capsule(const Vec3& from, const Vec3& way, const Vec3& half) {
	Vec3 nearest = from - UPRIGHT * clamp(from.y, -half.y, half.y);
	if (length2(nearest) < half.x * half.x) return {};  // starts inside
	Pierce ends = nearer(through_ball(from, way, UPRIGHT * half.y, half.x), through_ball(from, way, UPRIGHT * -half.y, half.x));
	return nearer(through_side(from, way, half.x, half.y), ends);
}

Pierce through_triangle(const Solid& s, const Vec3& from, const Vec3& way) {
	Vec3   e1 = s.corner[1] - s.corner[0], e2 = s.corner[2] - s.corner[0];
	Vec3   p  = glm::cross(way, e2);
	double det = glm::dot(e1, p);
	if (std::abs(det) < 1e-15) return {};
	Vec3   t = from - s.corner[0];
	double u = glm::dot(t, p) / det;
	Vec3   q = glm::cross(t, e1);
	double v = glm::dot(way, q) / det;
	if (u < -1e-9 || v < -1e-9 || u + v > 1 + 1e-9) return {};
	double share = glm::dot(e2, q) / det;
	if (share < 0) return {};
	return {share, glm::dot(way, s.normal) > 0 ? -s.normal : s.normal};
}

}  // namespace

Solid place_solid(const Collider& c, const Mat4& body) {
	Solid      s;
	glm::dmat3 turned = glm::dmat3{body} * turn_matrix(c.turn);
	Vec3       grown{glm::length(turned[0]), glm::length(turned[1]), glm::length(turned[2])};
	s.axes[1] = grown.y > 0 ? turned[1] / grown.y : UPRIGHT;
	s.axes[0] = turned[0] - s.axes[1] * glm::dot(turned[0], s.axes[1]);
	s.axes[0] = length2(s.axes[0]) > 0 ? glm::normalize(s.axes[0]) : Vec3{1, 0, 0};
	s.axes[2] = glm::cross(s.axes[0], s.axes[1]);
	s.centre  = Vec3{body * Vec4{c.at, 1}};
	s.upright = std::abs(s.axes[1].y) > 1 - 1e-12;

	double wide = std::max(grown.x, grown.z);
	switch (c.kind) {
	case Collider::Box:
		s.kind = Solid::Box;
		s.half = c.size * grown * 0.5;
		break;
	case Collider::Cylinder:
		s.kind = Solid::Cylinder;
		s.half = {c.size.x * wide, c.size.y * grown.y * 0.5, c.size.x * wide};
		break;
	default:
		s.kind = Solid::Capsule;
		s.half = {c.size.x * wide, std::max(0.0, c.size.y * grown.y * 0.5 - c.size.x * wide), 0};
	}

	Vec3 reach = s.half;
	if (s.kind == Solid::Capsule) reach = {s.half.x, s.half.y + s.half.x, s.half.x};
	Vec3 out{0};
	for (int i = 0; i < 3; i++) out += glm::abs(s.axes[i]) * reach[i];
	s.bounds = {s.centre - out, s.centre + out};
	return s;
}

Solid triangle(const Vec3& a, const Vec3& b, const Vec3& c) {
	Solid s;
	s.kind = Solid::Triangle;
	s.corner[0] = a, s.corner[1] = b, s.corner[2] = c;
	s.normal = glm::normalize(glm::cross(b - a, c - a));
	if (s.normal.y < 0) s.normal = -s.normal;
	for (const Vec3& p : s.corner) s.bounds.add(p);
	return s;
}

Touch touch(const Solid& s, const Pill& pill) {
	switch (s.kind) {
	case Solid::Box:      return touch_box(s, pill);
	case Solid::Cylinder: return touch_cylinder(s, pill);
	case Solid::Capsule:  return touch_capsule(s, pill);
	default:              return touch_ground(s, pill);
	}
}

Pierce pierce(const Solid& s, const Vec3& from, const Vec3& to) {
	if (s.kind == Solid::Triangle) return through_triangle(s, from, to - from);
	Vec3   start = (from - s.centre) * s.axes, way = (to - from) * s.axes;
	Pierce hit   = s.kind == Solid::Box        ? through_box(start, way, s.half)
	             : s.kind == Solid::Cylinder ? through_cylinder(start, way, s.half)
	                                         : through_capsule(start, way, s.half);
	hit.normal = s.axes * hit.normal;
	return hit;
}
