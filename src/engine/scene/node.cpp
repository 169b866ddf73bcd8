#include "engine/scene/node.h"

#include "engine/scene/scene.h"

#include <glm/matrix.hpp>

#include <algorithm>

Node::~Node() {
	if (_scene) exit_scene();
}

Node& Node::add(std::unique_ptr<Node> child) {
	Node& added   = *child;
	added._parent = this;
	_children.push_back(std::move(child));
	added.touch();
	reshaped();  // touch() told nobody above if the new child was out of date already, so this does
	sum_up_wishes();
	if (_scene) added.enter_scene(*_scene);
	return added;
}

std::unique_ptr<Node> Node::detach() {
	if (!_parent) return nullptr;
	if (_scene) exit_scene();
	auto& family = _parent->_children;
	auto  place  = std::find_if(family.begin(), family.end(), [&](auto& child) { return child.get() == this; });
	auto  self   = std::move(*place);
	family.erase(place);
	_parent->sum_up_wishes();
	_parent->reshaped();
	_parent = nullptr;
	touch();
	return self;
}

void Node::remove_now() { detach(); }

void Node::remove_later() {
	if (going()) return;
	mark_going();
	if (_scene) _scene->remove_at_frame_end(*this);
	else remove_now();
}

Node* Node::child(std::string_view name) const {
	for (auto& child : _children)
		if (child->name == name && !child->going()) return child.get();
	return nullptr;
}

Node* Node::find(std::string_view name) const {
	for (auto& child : _children) {
		if (child->going()) continue;
		if (child->name == name) return child.get();
		if (Node* below = child->find(name)) return below;
	}
	return nullptr;
}

void Node::each(const std::function<void(Node&)>& visit) {
	visit(*this);
	for (auto& child : _children) child->each(visit);
}

const Mat4& Node::world() const {
	if (_stale) {
		_world = placement(_at, _turn, _scale);
		if (_parent && !_free) _world = _parent->world() * _world;
		_stale = false;
	}
	return _world;
}

void Node::world_at(const Vec3& place) {
	at(_parent && !_free ? Vec3{glm::inverse(_parent->world()) * Vec4{place, 1}} : place);
}

void Node::free_of_parent(bool free) {
	_free = free;
	touch();
}

// When a node's place is out of date, those of all its children are too: so the walk may stop there.
void Node::touch() {
	if (_stale) return;
	_stale = true;
	_moves++;
	reshaped();
	moved();
	for (auto& child : _children)
		if (!child->_free) child->touch();
}

bool Node::shown() const {
	for (const Node* n = this; n; n = n->_parent)
		if (!n->visible) return false;
	return true;
}

Meta& Node::meta(std::string_view key) {
	auto found = _meta.find(key);
	return found != _meta.end() ? found->second : _meta[std::string(key)];
}

const Meta& Node::meta(std::string_view key) const {
	static const Meta none;
	auto found = _meta.find(key);
	return found != _meta.end() ? found->second : none;
}

double Node::number(std::string_view key, double or_else) const {
	const Meta& value = meta(key);
	if (auto* real = std::get_if<double>(&value)) return *real;
	if (auto* whole = std::get_if<int64_t>(&value)) return static_cast<double>(*whole);
	return or_else;
}

std::string Node::text(std::string_view key, std::string_view or_else) const {
	auto* text = std::get_if<std::string>(&meta(key));
	return text ? *text : std::string(or_else);
}

void Node::join(const std::string& group) {
	if (in_group(group)) return;
	_groups.push_back(group);
	if (_scene) _scene->_groups[group].push_back(this);
}

void Node::leave(const std::string& group) {
	std::erase(_groups, group);
	if (_scene) std::erase(_scene->_groups[group], this);
}

bool Node::in_group(std::string_view group) const { return std::find(_groups.begin(), _groups.end(), group) != _groups.end(); }

Bounds Node::bounds() const {
	Bounds out;
	gather_bounds(Mat4{1}, out);
	return out;
}

void Node::gather_bounds(const Mat4& to, Bounds& out) const {
	out.add(own_bounds().moved(to));
	for (auto& child : _children) child->gather_bounds(to * placement(child->_at, child->_turn, child->_scale), out);
}

const Bounds& Node::seen_bounds() const {
	if (_seen_stale) {
		_seen = own_seen_bounds();
		for (auto& child : _children) _seen.add(child->seen_bounds());
		_seen_stale = false;
	}
	return _seen;
}

void Node::reshaped() {
	for (Node* n = this; n && !n->_seen_stale; n = n->_parent) n->_seen_stale = true;
}

void Node::wants(uint8_t wishes) {
	_wishes = wishes;
	sum_up_wishes();
}

void Node::sum_up_wishes() {
	uint8_t all = _wishes;
	for (auto& child : _children) all |= child->_wishes_below;
	if (all == _wishes_below) return;
	_wishes_below = all;
	if (_parent) _parent->sum_up_wishes();
}

void Node::enter_scene(Scene& scene) {
	_scene = &scene;
	scene._count++;
	for (auto& group : _groups) scene._groups[group].push_back(this);
	enter();
	for (size_t i = 0; i < _children.size(); i++)  // enter() may have added more children: those have entered the scene by themselves
		if (!_children[i]->_scene) _children[i]->enter_scene(scene);
}

void Node::exit_scene() {
	for (auto& child : _children)
		if (child->_scene) child->exit_scene();
	leave_scene();
	for (auto& group : _groups) std::erase(_scene->_groups[group], this);
	_scene->_count--;
	_scene = nullptr;
}

void Node::walk(uint8_t wish, double seconds) {
	if (!(_wishes_below & wish) || going()) return;
	if (_wishes & wish) wish == EachFrame ? update(seconds) : step(seconds);
	for (size_t i = 0; i < _children.size(); i++) _children[i]->walk(wish, seconds);
}
