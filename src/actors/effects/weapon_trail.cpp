#include "actors/effects/weapon_trail.h"

#include "actors/effects/effect_looks.h"
#include "engine/scene/scene.h"
#include "rules/feel/skill_impact.h"

namespace {

constexpr size_t STROKES    = 4;     // at once
constexpr double STROKE_SEC = 0.26, RACE = 0.3;  // s that a stroke can be seen; after this share of them it has reached its full length

constexpr Colour WHITE{1, 1, 1}, DARK{0.1, 0.1, 0.16};  // the dark rim shows on snow

struct Point {
	Vec3   at;
	Colour colour;
};

// Rows of points, each joined with the next.
void sheet(MeshData& mesh, size_t across, const std::vector<Point>& points) {
	auto first = static_cast<uint32_t>(mesh.points.size()), wide = static_cast<uint32_t>(across);
	for (const Point& point : points) {
		mesh.points.emplace_back(point.at);
		mesh.colours.emplace_back(point.colour.r, point.colour.g, point.colour.b, point.colour.a);
	}
	for (uint32_t row = 0; row + 1 < points.size() / across; row++)
		for (uint32_t i = 0; i + 1 < wide; i++) {
			uint32_t a = first + row * wide + i, b = a + wide;
			for (uint32_t corner : {a, a + 1, b, a + 1, b + 1, b}) mesh.indices.push_back(corner);
		}
}

}  // namespace

WeaponTrail::WeaponTrail(Node& holder) : _shown(holder.make<MeshNode>("WeaponTrail", Form::made(nullptr), EffectLooks::veil({.layer = 4, .heat = 0.6}))) {
	_shown.showing.casts_shadow = false;
	_shown.visible              = false;
}

void WeaponTrail::push(const Vec3& tip, const Vec3& root, const Colour& colour, int most) {
	_places.push_back({tip, root, colour, 0});
	while (_places.size() > static_cast<size_t>(most)) _places.erase(_places.begin());
}

void WeaponTrail::cut(const Vec3& at, double size, const Colour& colour) { strike(draw_cut, at, size, ++_struck % 2 ? 0.5 : -0.6, colour); }
void WeaponTrail::thrust(const Vec3& at, double size, const Colour& colour) { strike(draw_thrust, at, size, ++_struck % 2 ? 0.35 : 0.55, colour); }

void WeaponTrail::hurl(const Vec3& from, const Vec3& to, const Colour& colour) {
	const CameraNode* camera = _shown.scene()->camera;
	const Vec3        half   = (to - from) / 2.0, up = glm::cross(half, camera ? camera->world_at() - from : Vec3{0, 1, 0});
	if (glm::length(up) > 0) remember({draw_throw, from + half, half, glm::normalize(up), colour, 0});
}

void WeaponTrail::remember(const Stroke& stroke) {
	if (_strokes.size() == STROKES) _strokes.erase(_strokes.begin());
	_strokes.push_back(stroke);
}

void WeaponTrail::strike(decltype(Stroke::draw) draw, const Vec3& at, double size, double lean, const Colour& colour) {
	const CameraNode* camera = _shown.scene()->camera;
	const Mat4        eye    = camera ? camera->world() : Mat4{1};
	const Vec3        right{eye[0]}, up{eye[1]};
	remember({draw, at, (right * std::cos(lean) + up * std::sin(lean)) * size, (up * std::cos(lean) - right * std::sin(lean)) * size, colour, 0});
}

// A cut: the blade runs along an arc, and the line behind it gets thinner.
void WeaponTrail::draw_cut(const Stroke& s, double share, MeshData& mesh) {
	constexpr int      STEPS = 18;
	constexpr double   BEND  = 1.25;  // rad to each side
	std::vector<Point> points;
	for (int i = 0; i <= STEPS; i++) {
		double t = double(i) / STEPS, angle = (2 * t - 1) * BEND, wide = 0.34 * std::pow(std::sin(PI * t), 0.8) * (1 - 0.5 * share);
		double alpha = clamp((share / RACE - t) * 5, 0, 1) * clamp((1 - share) * 1.6 - 0.6 * (1 - t), 0, 1);
		auto   at    = [&](double radius) { return s.at + s.along * (std::sin(angle) * radius) + s.up * (std::cos(angle) * radius - 0.8); };
		points.insert(points.end(), {{at(1 - wide), s.colour.with_alpha(0)}, {at(1 - 0.45 * wide), s.colour.with_alpha(0.9 * alpha)}, {at(1), WHITE.with_alpha(alpha)},
		                             {at(1 + 0.12 * wide), DARK.with_alpha(0.9 * alpha)}, {at(1 + 0.4 * wide), DARK.with_alpha(0)}});
	}
	sheet(mesh, 5, points);
}

// A needle between two points of the stroke's way. `tail` and `tip` are counted from its middle, in lengths of the stroke.
void WeaponTrail::draw_needle(const Stroke& s, double tail, double tip, double alpha, MeshData& mesh) {
	std::vector<Point> points;
	for (auto [along, wide] : {std::pair{0.0, 0.0}, {0.4, 0.05}, {0.76, 0.07}, {0.78, 0.17}, {1.0, 0.0}})
		for (auto [side, colour, covers] : {std::tuple{-1.5, DARK, 0.0}, {-1.0, DARK, 0.8}, {-0.7, s.colour, 1.0}, {0.0, WHITE, 1.0}, {0.7, s.colour, 1.0}, {1.0, DARK, 0.8}, {1.5, DARK, 0.0}})
			points.push_back({s.at + s.along * blend(tail, tip, along) + s.up * (side * wide), colour.with_alpha(covers * alpha)});
	sheet(mesh, 7, points);
}

// Something thrown: its whole line appears at once, because it has already hit, and then fades from its tail on.
void WeaponTrail::draw_throw(const Stroke& s, double share, MeshData& mesh) { draw_needle(s, blend(-1, 0.9, share), 1, clamp(2 - 2 * share, 0, 1), mesh); }

// A thrust: a needle that flies through, with rings before it.
void WeaponTrail::draw_thrust(const Stroke& s, double share, MeshData& mesh) {
	const double tip = blend(-1, 1.35, std::min(share / RACE, 1.0)), alpha = clamp(2 - 2 * share, 0, 1);
	draw_needle(s, blend(-1.2, 0.6, share), tip, alpha, mesh);

	constexpr int STEPS = 16;
	std::vector<Point> points;
	constexpr struct { double along, size; } HOOPS[] = {{0.25, 0.62}, {-0.3, 0.4}};
	for (auto& hoop : HOOPS) {
		if (tip < hoop.along) continue;
		points.clear();
		for (int i = 0; i <= STEPS; i++) {
			double angle = TAU * i / STEPS, radius = hoop.size * (0.45 + 0.55 * std::sqrt(share));
			auto   at    = [&](double by) { return s.at + s.along * (hoop.along + 0.32 * radius * by * std::cos(angle)) + s.up * (radius * by * std::sin(angle)); };
			points.insert(points.end(), {{at(0.72), s.colour.with_alpha(0)}, {at(0.95), s.colour.with_alpha(alpha)}, {at(1.04), DARK.with_alpha(0.8 * alpha)}, {at(1.16), DARK.with_alpha(0)}});
		}
		sheet(mesh, 4, points);
	}
}

void WeaponTrail::tick(double dt) {
	if (_places.empty() && _strokes.empty()) return;
	for (Place& place : _places) place.age += dt;
	for (Stroke& stroke : _strokes) stroke.age += dt;
	std::erase_if(_places, [](auto& place) { return place.age >= SkillImpact::TRAIL_SEC; });
	std::erase_if(_strokes, [](auto& stroke) { return stroke.age >= STROKE_SEC; });
	_shown.visible = _places.size() >= 2 || !_strokes.empty();
	if (!_shown.visible) return;

	auto               mesh = std::make_shared<MeshData>();  // a new one each time: a mesh that was drawn must not change
	std::vector<Point> points;
	for (const Place& place : _places) {  // from the grip to the point: a pale sheet, the white line that the point draws, and a dark rim
		double alpha = SkillImpact::trail_alpha(place.age);
		auto   at    = [&](double share) { return blend(place.root, place.tip, share); };
		points.insert(points.end(), {{at(0), place.colour.with_alpha(0.6 * alpha)}, {at(0.84), place.colour.times({0.45, 0.72, 1}).with_alpha(0.35 * alpha)},
		                             {at(0.94), WHITE.with_alpha(alpha)}, {at(1), DARK.with_alpha(0.7 * alpha)}, {at(1.05), DARK.with_alpha(0)}});
	}
	sheet(*mesh, 5, points);
	for (const Stroke& stroke : _strokes) stroke.draw(stroke, stroke.age / STROKE_SEC, *mesh);
	_shown.form = Form::made(std::move(mesh));
	_shown.reshaped();
}
