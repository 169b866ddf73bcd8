#include "world/land/landmarks.h"

#include "../whole_world.h"
#include "engine/scene/things.h"

#include <gtest/gtest.h>

namespace {

// Is this place inside a hill, a cone or a boulder that one sees?
bool buried(Node& landmark, const Vec3& head) {
	bool inside = false;
	landmark.each([&](Node& node) {
		if (node.kind() != Node::Kind::Mesh) return;
		const Form& form = static_cast<const MeshNode&>(node).form;
		const Vec3  at   = Vec3(glm::inverse(node.world()) * glm::dvec4(head, 1)), size = form.size;
		const double up  = at.y / size.y + 0.5;
		if (form.kind == Form::Ball) inside |= glm::length(at * 2.0 / size) < 1;
		if (form.kind == Form::Tube) inside |= up > 0 && up < 1 && std::hypot(at.x, at.z) < glm::mix(size.x, size.z, up);
	});
	return inside;
}

}  // namespace

TEST(Landmarks, nobody_walks_into_them) {
	WholeWorld w;
	Stage&     stage = w.world->stage;
	for (const Landmark& mark : plan_landmarks(w.game.data)) {
		w.world->warps.go(mark.at + Vec3{mark.reach + 8, 0, 0});
		Node* landmark = nullptr;
		stage.root().each([&](Node& node) { if (node.name == "Landmark" && flat_distance(node.world_at(), mark.at) < 1) landmark = &node; });
		if (!landmark) continue;  // a giant tree
		Physics& physics = stage.scene.physics();
		double   hidden  = 0;  // m of all ways
		for (int side = 0; side < 24; side++) {
			const Vec3   out{std::cos(TAU * side / 24), 0, std::sin(TAU * side / 24)};
			const BodyId id = physics.add_walker(1.8, 0.4, stage.terrain.snap(mark.at + out * (mark.reach + 4), 1));
			for (int i = 0; i < 240; i++) {
				const Vec3 before = physics.walker(id).at;
				physics.walker(id).velocity = Vec3{0, -4, 0} - out * 5.0;
				physics.slide(id, 1 / 60.0);
				if (const Vec3 now = physics.walker(id).at; buried(*landmark, now + Vec3{0, 0.7, 0})) hidden += flat_distance(before, now);
			}
			physics.remove(id);
		}
		EXPECT_LT(hidden, 6) << mark.zone;
	}
}
