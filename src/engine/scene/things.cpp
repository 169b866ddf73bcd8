#include "engine/scene/things.h"

#include "engine/scene/scene.h"

MeshNode::MeshNode(std::string name, Form form, MaterialRef material, const Vec3& at, const Vec3& turn_degrees)
	: Node(std::move(name), at), form(std::move(form)), material(std::move(material)) {
	turn(turn_degrees * (PI / 180));
}

BatchNode::Instance::Instance(const Mat4& place, const Colour& c) {
	for (int r = 0; r < 3; r++)
		for (int column = 0; column < 4; column++) row[r][column] = static_cast<float>(place[column][r]);
	colour[0] = static_cast<float>(c.r);
	colour[1] = static_cast<float>(c.g);
	colour[2] = static_cast<float>(c.b);
	colour[3] = static_cast<float>(c.a);
}

Mat4 BatchNode::Instance::place() const {
	Mat4 out{1};
	for (int r = 0; r < 3; r++)
		for (int column = 0; column < 4; column++) out[column][r] = row[r][column];
	return out;
}

void BatchNode::set(std::vector<Instance> instances) {
	_instances = std::move(instances);
	_revision++;
	_bounds    = {};
	Bounds one = form.bounds();
	for (auto& instance : _instances) _bounds.add(one.moved(instance.place()));
	reshaped();
}

namespace {

Bounds widened(Bounds bounds, double by) {
	if (bounds.empty()) return bounds;
	bounds.low -= by;
	bounds.high += by;
	return bounds;
}

}  // namespace

Bounds MeshNode::own_seen_bounds() const { return widened(own_bounds().moved(world()), showing.cull_margin); }

Bounds BatchNode::own_seen_bounds() const { return widened(own_bounds().moved(world()), showing.cull_margin); }

// Room for a long line of the largest letters; exact bounds would need the font.
Bounds LabelNode::own_seen_bounds() const {
	Vec3 here = world_at();
	return widened({here, here}, 4 + showing.cull_margin);
}

void EmitterNode::burst() {
	_bursts++;
	_began = scene() ? scene()->time : 0;
}

bool EmitterNode::bursting() const { return scene() && scene()->time < _began + lifetime; }
