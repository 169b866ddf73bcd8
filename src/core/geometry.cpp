#include "core/geometry.h"

#include <algorithm>
#include <limits>

double smoothstep(double from, double to, double v) {
	if (from == to) return v < from ? 0 : 1;
	double t = clamp((v - from) / (to - from), 0, 1);
	return t * t * (3 - 2 * t);
}

double move_toward(double from, double to, double step) {
	return std::abs(to - from) <= step ? to : from + (to > from ? step : -step);
}

bool about_equal(double a, double b) {
	if (a == b) return true;
	return std::abs(a - b) < std::max(0.00001, 0.00001 * std::abs(a));
}

double snap(double v, double step) { return step == 0 ? v : std::floor(v / step + 0.5) * step; }

double round_half_away(double v) { return std::round(v); }

int64_t floor_div(int64_t a, int64_t b) {
	int64_t q = a / b;
	return a % b != 0 && (a < 0) != (b < 0) ? q - 1 : q;
}

int64_t positive_mod(int64_t a, int64_t b) { return a - floor_div(a, b) * b; }

double positive_mod(double a, double b) {
	double rest = std::fmod(a, b);
	return rest != 0 && (rest < 0) != (b < 0) ? rest + b : rest;
}

int64_t saturated(double v) {
	if (std::isnan(v)) return 0;
	if (v >= 9223372036854775807.0) return std::numeric_limits<int64_t>::max();
	if (v <= -9223372036854775808.0) return std::numeric_limits<int64_t>::min();
	return static_cast<int64_t>(v);
}

int64_t rounded(double v) { return saturated(round_half_away(v)); }

int64_t saturated_sum(int64_t a, int64_t b) {
	int64_t sum = 0;
	return __builtin_add_overflow(a, b, &sum) ? (a < 0 ? INT64_MIN : INT64_MAX) : sum;
}

double shorter_arc(double from, double to) {
	double turn = std::fmod(to - from, TAU);
	return std::fmod(2 * turn, TAU) - turn;
}

double blend_angle(double from, double to, double share) { return from + shorter_arc(from, to) * share; }

double flat_distance(const Vec3& a, const Vec3& b) { return std::hypot(b.x - a.x, b.z - a.z); }

Vec3 forward_minus_z(double yaw) { return {-std::sin(yaw), 0, -std::cos(yaw)}; }

glm::dmat3 turn_matrix(const Vec3& turn) {
	double sx = std::sin(turn.x), cx = std::cos(turn.x);
	double sy = std::sin(turn.y), cy = std::cos(turn.y);
	double sz = std::sin(turn.z), cz = std::cos(turn.z);
	return {
		Vec3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz},
		Vec3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz},
		Vec3{sy * cx, -sx, cy * cx},
	};
}

Mat4 placement(const Vec3& at, const Vec3& turn, const Vec3& scale) {
	glm::dmat3 r = turn == Vec3{0} ? glm::dmat3{1} : turn_matrix(turn);
	return {Vec4{r[0] * scale.x, 0}, Vec4{r[1] * scale.y, 0}, Vec4{r[2] * scale.z, 0}, Vec4{at, 1}};
}

void Bounds::add(const Vec3& point) {
	low  = glm::min(low, point);
	high = glm::max(high, point);
}

void Bounds::add(const Bounds& other) {
	if (other.empty()) return;
	add(other.low);
	add(other.high);
}

Bounds Bounds::moved(const Mat4& by) const {
	if (empty()) return {};
	Vec3 middle{by * Vec4{centre(), 1}}, half = size() * 0.5;
	Vec3 reach = glm::abs(Vec3{by[0]}) * half.x + glm::abs(Vec3{by[1]}) * half.y + glm::abs(Vec3{by[2]}) * half.z;
	return {middle - reach, middle + reach};
}

double Bounds::distance(const Vec3& point) const {
	return glm::length(glm::max(glm::max(low - point, point - high), Vec3{0}));
}
