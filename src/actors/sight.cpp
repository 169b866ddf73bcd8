#include "actors/sight.h"

#include "engine/scene/things.h"

bool sees(Scene& scene, const Vec3& from, const Vec3& to) {
	constexpr double          NARROW = 1;  // m
	std::vector<const Node*> creatures;
	while (auto hit = scene.ray(from, to, creatures, NARROW)) {
		if (hit->node->kind() != Node::Kind::CharacterBody && !hit->node->in_group("npc")) return false;
		creatures.push_back(hit->node);
	}
	return true;
}

bool watched(Scene& scene, const Vec3& at) {
	constexpr double WIDE = 0.57;  // cosine of the angle to the edge of a wide screen
	if (!scene.camera) return false;
	Vec3 eye = scene.camera->world_at(), ahead = -glm::normalize(Vec3{scene.camera->world()[2]});
	return glm::dot(glm::normalize(at + Vec3{0, 1, 0} - eye), ahead) > WIDE && sees(scene, eye, at + Vec3{0, 1, 0});
}
