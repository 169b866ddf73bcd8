#include "actors/effects/comet.h"

#include "actors/effects/effect_looks.h"
#include "engine/scene/things.h"

// The longest tail, and none, in m. Even then the shape is a little long: with no height at all it would have no normals, and
// would spoil the glow.
static constexpr double TAIL = 2.2, NO_TAIL = 0.01;

// 1 m long, hanging below the ball. In flight it is stretched.
static std::shared_ptr<const MeshData> tail() {
	static const auto mesh = EffectLooks::turned({{0.1, -1, {1, 1, 1, 0}}, {0.6, -0.45, {1, 1, 1, 0.5}}, {0.95, 0, {}}}, 10);
	return mesh;
}

MeshNode& Comet::made(Node& holder, const char* name, double radius) {
	auto glow             = std::make_shared<Material>();
	glow->unshaded        = true;
	glow->emission_energy = 2;
	auto& ball = holder.make<MeshNode>(name, Form::ball(radius, 8, 4), glow);
	ball.free_of_parent(true);
	auto& behind = ball.make<MeshNode>("Tail", Form::made(tail()), EffectLooks::veil({.layer = 4, .rim = 0.2, .heat = 0.6}));
	behind.scale({radius, NO_TAIL, radius});
	ball.showing.casts_shadow = behind.showing.casts_shadow = false;
	return ball;
}

void Comet::dye(MeshNode& comet, const Colour& colour) {
	comet.material->albedo = comet.material->emission = colour;
	EffectLooks::tint(*static_cast<MeshNode*>(comet.child("Tail"))->material, colour);
}

void Comet::start(MeshNode& comet, const Vec3& at) {
	Node& tail = *comet.child("Tail");
	tail.scale({tail.scale().x, NO_TAIL, tail.scale().z});
	comet.at(at);
	comet.visible = true;
}

void Comet::fly(MeshNode& comet, const Vec3& to) {
	const Vec3   way = to - comet.at();
	const double far = glm::length(way);
	if (far <= 0) return;
	Node&        tail    = *comet.child("Tail");
	const double stretch = comet.scale().y;
	tail.scale({tail.scale().x, std::min(tail.scale().y + far / stretch, TAIL / stretch), tail.scale().z});
	comet.turn({std::acos(clamp(way.y / far, -1, 1)), std::atan2(way.x, way.z), 0});
	comet.at(to);
}
