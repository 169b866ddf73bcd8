#include "world/village/signs.h"

#include "core/text.h"
#include "models/bricks/pieces.h"

#include <glm/matrix.hpp>

#include <algorithm>

static constexpr const char* SIGNS = "sign";

LabelNode& add_sign(Node& on, const std::string& text, const Vec3& at, double pixel) {
	auto& sign  = on.make<LabelNode>("Sign", text, at);
	sign.pixel     = pixel;
	sign.gives_way = true;
	sign.colour = {1.0, 0.975, 0.93};
	sign.join(SIGNS);
	return sign;
}

LabelNode& add_title(Node& on, const std::string& text, const Vec3& at, int font_size) {
	auto& title     = add_sign(on, text, at);
	title.font_size = font_size;
	title.outline   = std::max(6, int(std::lround(font_size * 0.17)));
	title.colour    = {1.0, 0.86, 0.42};
	return title;
}

// Cloth isn't solid, but it hides what is behind it.
static bool hangs_between(Node& awning, const Vec3& from, const Vec3& to) {
	const Mat4   inward = glm::inverse(awning.world());
	const Bounds cloth  = awning.as<MeshNode>()->form.bounds();
	const Vec3   start{inward * Vec4{from, 1}}, way = Vec3{inward * Vec4{to, 1}} - start;
	double       enters = 0, leaves = 1;
	for (int axis = 0; axis < 3; axis++) {
		const double along = std::abs(way[axis]) < 1e-6 ? 1e-6 : way[axis];
		const auto [near, far] = std::minmax({(cloth.low[axis] - start[axis]) / along, (cloth.high[axis] - start[axis]) / along});
		enters = std::max(enters, near), leaves = std::min(leaves, far);
	}
	return enters < leaves;
}

void hide_covered_signs(Scene& scene, const Vec3& eye, const Node* player) {
	constexpr double WIDE  = 0.5;  // m to either side of the middle that must be hidden, too: a post or a trunk alone doesn't hide a sign
	constexpr double BEFORE = 0.4;  // m: what the sign hangs on doesn't cover it
	std::vector<Node*> awnings = scene.group(AWNINGS);
	if (player) std::erase_if(awnings, [&](Node* awning) { return hangs_between(*awning, eye, player->world_at() + Vec3{0, 2, 0}); });  // these aren't drawn, or they would hide the player
	for (Node* node : scene.group(SIGNS)) {
		auto&  sign = *node->as<LabelNode>();
		Vec3   way  = sign.world_at() - eye;
		double far  = glm::length(way);
		if (far > sign.showing.visibility_end || far < 2 * BEFORE) continue;
		Vec3 aside   = Vec3{-way.z, 0, way.x} * (WIDE / far);
		auto covered = [&](const Vec3& from_middle) {
			const Vec3 end = eye + (way + from_middle) * (1 - BEFORE / far);
			auto       hit = scene.ray(eye, end, {player});
			return (hit && !hit->node->in_group("npc")) || std::any_of(awnings.begin(), awnings.end(), [&](Node* awning) { return hangs_between(*awning, eye, end); });
		};
		sign.hidden = covered(aside) && covered(-aside);
	}
}

MeshNode& add_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour) {
	return Bricks(models, on).box(size, models.mat(colour, 0.9), at);
}

StaticBody& add_solid_block(Models& models, Node& on, const Vec3& at, const Vec3& size, const Colour& colour) {
	auto& body = on.make<StaticBody>("Block", std::vector{Collider::box(size)}, at);
	add_block(models, body, Vec3{0}, size, colour);
	return body;
}
