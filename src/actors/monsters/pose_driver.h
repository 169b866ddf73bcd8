// Turns the joints of a model toward a pose. When several joints have the same name, the first one counts.
#pragma once
#include "engine/scene/node.h"
#include "rules/movement/anim_pose.h"

class PoseDriver {
public:
	void bind(Node* model);       // takes a new model; the way it stands now is its resting pose
	bool has_rig() const { return !_joints.empty(); }
	void apply(const AnimPose::Pose& pose, double share);  // `share` of the way there, angle by angle
	void reset();

private:
	struct Joint {
		AnimPose::Part part;
		Handle<Node>   node;
		Vec3           rest;
	};
	std::vector<Joint> _joints;
};
