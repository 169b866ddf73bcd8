#include "engine/scene/scene.h"

#include "engine/scene/bodies.h"

#include <algorithm>
#include <utility>

namespace {

// True when this node, or one above it, is about to be removed.
bool leaving(const Node& node) {
	for (const Node* n = &node; n; n = n->parent())
		if (n->going()) return true;
	return false;
}

}  // namespace

Scene::Scene() : _root(std::make_unique<Node>("World")) { _root->enter_scene(*this); }

Scene::~Scene() { _root.reset(); }

void Scene::update(double seconds) {
	time += seconds;
	_root->walk(Node::EachFrame, seconds);
}

void Scene::step(double seconds) {
	_steps++;
	_slid.clear();
	_root->walk(Node::EachStep, seconds);
}

void Scene::end_frame() {
	while (!_going.empty()) {
		auto going = std::exchange(_going, {});
		for (auto& node : going)
			if (node) node->remove_now();
	}
}

std::vector<Node*> Scene::group(std::string_view name) const {
	std::vector<Node*> out;
	auto               found = _groups.find(name);
	if (found == _groups.end()) return out;
	for (Node* node : found->second)
		if (!leaving(*node)) out.push_back(node);
	return out;
}

Physics& Scene::physics() {
	for (SolidNode* node : std::exchange(_moved, {})) {
		node->_moved = false;
		_physics.place(node->_body, node->world());
	}
	return _physics;
}

void Scene::show_between(double share) {
	for (Slid& slid : _slid) {
		slid.shifted = slid.body->world_at() == slid.to;  // false when the game has put the body somewhere else since then
		if (!slid.shifted) continue;
		slid.exact = slid.body->at();
		slid.body->world_at(blend(slid.from, slid.to, clamp(share, 0, 1)));
	}
}

void Scene::show_exact() {
	for (Slid& slid : _slid)
		if (slid.shifted) slid.body->at(slid.exact);
}

std::optional<NodeHit> Scene::ray(const Vec3& from, const Vec3& to, const std::vector<const Node*>& except, double narrow) {
	std::vector<BodyId> left_out;
	for (const Node* node : except)
		if (auto* solid = dynamic_cast<const SolidNode*>(node)) left_out.push_back(solid->body());
	while (auto hit = physics().ray(from, to, left_out, narrow)) {
		auto* node = static_cast<Node*>(hit->owner);
		if (!leaving(*node)) return NodeHit{node, hit->at, hit->normal, hit->distance};
		left_out.push_back(hit->body);
	}
	return std::nullopt;
}
