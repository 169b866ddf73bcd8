#include "engine/scene/bodies.h"

#include "engine/scene/scene.h"

void SolidNode::embody(BodyId body) {
	_body = body;
	scene()->physics().enable(_body, _solid);
}

void SolidNode::leave_scene() {
	if (_moved) std::erase(scene()->_moved, this);
	_moved = false;
	scene()->physics().remove(_body);
	_body = BodyId::None;
}

void SolidNode::moved() {
	if (_moved || _body == BodyId::None) return;
	_moved = true;
	scene()->_moved.push_back(this);
}

void SolidNode::solid(bool on) {
	_solid = on;
	if (_body != BodyId::None) scene()->physics().enable(_body, on);
}

void StaticBody::enter() { embody(scene()->physics().add_static(_colliders, world(), static_cast<Node*>(this))); }

void StaticBody::add_collider(const Collider& collider) {
	_colliders.push_back(collider);
	if (scene()) scene()->physics().set_colliders(body(), _colliders);
}

void CharacterBody::enter() { embody(scene()->physics().add_walker(height, radius, world_at(), static_cast<Node*>(this))); }

void CharacterBody::leave_scene() {
	std::erase_if(scene()->_slid, [this](auto& slid) { return slid.body == this; });
	SolidNode::leave_scene();
}

void CharacterBody::slide(double step, double floor_snap) {
	if (body() == BodyId::None) {
		at(at() + velocity * step);
		return;
	}
	Physics& physics = scene()->physics();
	Walker&  walker  = physics.walker(body());
	Vec3     from    = walker.at;
	walker.velocity  = velocity;
	physics.slide(body(), step, floor_snap);
	velocity      = walker.velocity;
	_on_floor     = walker.on_floor;
	_floor_normal = walker.floor_normal;
	world_at(walker.at);
	scene()->_slid.push_back({this, from, world_at()});
}
