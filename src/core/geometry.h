// Vectors, angles and the small arithmetic that every floor uses.
// Metres and radians; right-handed, +y up, +x east, -z north.
#pragma once
#include <glm/geometric.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

#include <cmath>
#include <cstdint>

using Vec2 = glm::dvec2;
using Vec3 = glm::dvec3;
using Vec4 = glm::dvec4;
using Mat4 = glm::dmat4;

inline constexpr double PI  = 3.14159265358979323846;
inline constexpr double TAU = 2 * PI;

constexpr double radians(double degrees) { return degrees * (PI / 180); }
constexpr double degrees(double radians) { return radians * (180 / PI); }

constexpr double blend(double a, double b, double share) { return a + (b - a) * share; }  // not clamped
inline Vec3 blend(const Vec3& a, const Vec3& b, double share) { return a + (b - a) * share; }
constexpr double clamp(double v, double low, double high) { return v < low ? low : v > high ? high : v; }

double smoothstep(double from, double to, double v);        // also for falling edges (from > to)
double move_toward(double from, double to, double step);    // never past `to`
bool   about_equal(double a, double b);                     // within 0.00001, relative for large numbers
double snap(double v, double step);                         // to the nearest multiple; halves go up
double round_half_away(double v);                           // 2.5 → 3, -2.5 → -3
int64_t floor_div(int64_t a, int64_t b);                    // -1 / 8 → -1
int64_t positive_mod(int64_t a, int64_t b);                 // -1 mod 8 → 7
double positive_mod(double a, double b);
int64_t saturated(double v);                                // toward zero; far too large → the largest, NaN → 0
int64_t rounded(double v);                                  // like round_half_away, with the ends of saturated
int64_t saturated_sum(int64_t a, int64_t b);                   // a + b; stops at the largest and smallest number

double shorter_arc(double from, double to);                 // the turn that leads there, -π..π
double blend_angle(double from, double to, double share);   // along the shorter arc

double flat_distance(const Vec3& a, const Vec3& b);          // over the ground, whatever their heights

// The direction in which a body looks that is turned by `yaw` about y. People, monsters' models and the horse face -z.
Vec3 forward_minus_z(double yaw);  // (-sin, 0, -cos)

// Turn about z first, then x, then y: the one order of angles in the game.
glm::dmat3 turn_matrix(const Vec3& turn);
// Scale first, then turn, then move.
Mat4 placement(const Vec3& at, const Vec3& turn, const Vec3& scale);

struct Bounds {
	Vec3 low{1e300}, high{-1e300};

	bool empty() const { return low.x > high.x; }
	Vec3 centre() const { return (low + high) * 0.5; }
	Vec3 size() const { return empty() ? Vec3{0} : high - low; }
	void add(const Vec3& point);
	void add(const Bounds& other);
	Bounds moved(const Mat4& by) const;          // the box round its eight moved corners
	double distance(const Vec3& point) const;    // to the nearest point of the box, 0 inside
};
