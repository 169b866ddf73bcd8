#include "actors/sight.h"

bool sees(Scene& scene, const Vec3& from, const Vec3& to) {
	constexpr double          NARROW = 1;  // m
	std::vector<const Node*> creatures;
	while (auto hit = scene.ray(from, to, creatures, NARROW)) {
		if (hit->node->kind() != Node::Kind::CharacterBody && !hit->node->in_group("npc")) return false;
		creatures.push_back(hit->node);
	}
	return true;
}
