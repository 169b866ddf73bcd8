#include "actors/monsters/pose_driver.h"

void PoseDriver::bind(Node* model) {
	_joints.clear();
	if (!model) return;
	for (int part = 0; part < AnimPose::PARTS; part++)
		if (Node* joint = model->find(AnimPose::PART_NAMES[part])) _joints.push_back({AnimPose::Part(part), *joint, joint->turn()});
}

void PoseDriver::apply(const AnimPose::Pose& pose, double share) {
	for (auto& joint : _joints)
		if (joint.node) joint.node->turn(blend(joint.node->turn(), joint.rest + pose[joint.part], clamp(share, 0, 1)));
}

void PoseDriver::reset() {
	for (auto& joint : _joints)
		if (joint.node) joint.node->turn(joint.rest);
}
