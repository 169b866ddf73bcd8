// The running scene: the root of the tree, its solid side, its groups, and what the whole picture shares.
#pragma once
#include "engine/physics/physics.h"
#include "engine/scene/environment.h"
#include "engine/scene/node.h"

#include <map>

class CameraNode;
class CharacterBody;
class SolidNode;

struct NodeHit {
	Node*  node = nullptr;  // the body; its groups and ancestors tell what it is
	Vec3   at{0}, normal{0};
	double distance = 0;    // m
};

class Scene {
public:
	Scene();
	~Scene();

	Node& root() { return *_root; }

	void update(double seconds);  // all nodes that want it, parents first, siblings in order
	void step(double seconds);    // one fixed step
	void end_frame();             // deletes what remove_later() named

	// Members in the order in which they joined; those that are going are left out.
	std::vector<Node*> group(std::string_view name) const;
	int                node_count() const { return _count; }
	int64_t            steps() const { return _steps; }  // fixed steps since the start

	// The nearest solid body on the way, as Physics::ray finds it.
	std::optional<NodeHit> ray(const Vec3& from, const Vec3& to, const std::vector<const Node*>& except = {}, double narrow = 0);
	Physics&               physics();  // after telling it of everything that has moved

	// Round drawing: shows every body that slid `share` of the way from its place before the last step to the one after
	// it, so that motion stays even at any frame rate; then puts it back. Game code never sees places in between.
	void show_between(double share);
	void show_exact();

	CameraNode* camera = nullptr;  // the eye; none: nothing is drawn
	Environment environment;
	bool        view_on = true;    // a screen that covers the window switches the 3D view off

	// Renderer-wide shader parameters.
	Colour season_tint{1, 1, 1, 1};  // × foliage; alpha: how much colour is left against grey
	double snow = 0;                 // 0..1: how much lies on surfaces that are snowed on; down to -1: how wet the rain has made them
	Vec3   character_pos{1e6};       // grass bends away from here
	bool   opens_view = true;        // what stands between the eye and the character drops out; else only small things do
	double fights = 0;               // 0..1: the character fights somebody ahead
	double veil   = 0;               // 0..1: how thin the character's body is, to show whom it would hide
	double time = 0;                 // s, scaled; drives wind and waves

private:
	friend class Node;
	friend class SolidNode;
	friend class CharacterBody;

	Physics                  _physics;
	std::vector<SolidNode*>  _moved;  // bodies whose place the physics doesn't know yet
	struct Slid {
		CharacterBody* body;
		Vec3           from, to;  // in the world
		Vec3           exact{0};  // its own place while it is shown elsewhere
		bool           shifted = false;
	};
	std::vector<Slid>        _slid;   // in the last step
	std::map<std::string, std::vector<Node*>, std::less<>> _groups;
	std::vector<Handle<Node>> _going;
	int                      _count = 0;
	int64_t                  _steps = 0;
	std::unique_ptr<Node>    _root;  // last: it goes first

	void remove_at_frame_end(Node& node) { _going.emplace_back(node); }
};
