// Nodes that are solid: still things made of colliders, and upright walkers that slide along them.
#pragma once
#include "engine/physics/physics.h"
#include "engine/scene/node.h"

// What both share: a node with a body in the physics, which follows the node, even while the node is hidden.
class SolidNode : public Node {
public:
	using Node::Node;
	void   solid(bool on);  // off: it stops no body and no ray
	BodyId body() const { return _body; }

protected:
	void embody(BodyId body);
	void leave_scene() override;
	void moved() override;

private:
	friend class Scene;
	BodyId _body  = BodyId::None;
	bool   _solid = true, _moved = false;
};

// Movable and turnable at any time.
class StaticBody : public SolidNode {
public:
	explicit StaticBody(std::string name, std::vector<Collider> colliders = {}, const Vec3& at = Vec3{0})
		: SolidNode(std::move(name), at), _colliders(std::move(colliders)) {}
	Kind kind() const override { return Kind::StaticBody; }

	const std::vector<Collider>& colliders() const { return _colliders; }
	void                         add_collider(const Collider& collider);

protected:
	void enter() override;

private:
	std::vector<Collider> _colliders;
};

// Stands at the middle of its capsule. Moves only by slide(); its place may be written at any time.
class CharacterBody : public SolidNode {
public:
	CharacterBody(std::string name, double height, double radius, const Vec3& at = Vec3{0})
		: SolidNode(std::move(name), at), height(height), radius(radius) {}
	Kind kind() const override { return Kind::CharacterBody; }

	const double height, radius;  // m; the height includes both round ends
	Vec3         velocity{0};     // m/s

	void   slide(double step, double floor_snap = Physics::FLOOR_SNAP);
	bool   on_floor() const { return _on_floor; }  // true when the last slide ended on a floor
	Vec3   floor_normal() const { return _floor_normal; }

protected:
	void enter() override;
	void leave_scene() override;

private:
	bool _on_floor = false;
	Vec3 _floor_normal{0, 1, 0};
};
