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
	Node*  node = nullptr;  // the body that was hit; its groups and ancestors tell what it belongs to
	Vec3   at{0}, normal{0};
	double distance = 0;    // m
};

class Scene {
public:
	Scene();
	~Scene();

	Node& root() { return *_root; }

	void update(double seconds);  // calls all nodes that want updates, parents before children and siblings in order
	void step(double seconds);    // one fixed step for all nodes
	void end_frame();             // deletes what remove_later() named

	// The nodes of a group, in the order in which they joined it, without those that are about to be removed.
	std::vector<Node*> group(std::string_view name) const;
	int                node_count() const { return _count; }
	int64_t            steps() const { return _steps; }  // fixed steps since the start

	// The nearest solid body on the way from `from` to `to`.
	std::optional<NodeHit> ray(const Vec3& from, const Vec3& to, const std::vector<const Node*>& except = {}, double narrow = 0);
	Physics&               physics();  // first tells the physics about everything that has moved

	// Fixed steps and drawn frames don't fall together. For drawing, show_between moves every body to a place between its
	// last two steps (`share` of the way), and show_exact puts it back: so motion is even at any frame rate, and the
	// game's code never sees those places.
	void show_between(double share);
	void show_exact();

	CameraNode* camera = nullptr;  // the eye; none: nothing is drawn
	Environment environment;
	bool        view_on = true;    // false while a screen covers the whole window: the 3D view isn't drawn, and nothing in it is heard

	// Renderer-wide shader parameters.
	Colour season_tint{1, 1, 1, 1};  // × foliage; alpha: how much colour is left against grey
	double snow = 0;                 // 0..1: how much snow lies on surfaces with `snowed_on`; 0..-1: how wet rain has made them
	Vec3   character_pos{1e6};       // grass bends away from here
	bool   opens_view = true;        // what is between camera and character becomes transparent; false: only small things do
	Handle<Node> foe;                // who shows through the player's body where that hides them
	double foe_shows = 0;            // 0..1: how clearly
	Vec3   foe_at{0};                // whom the player fights: its middle
	double foe_reach = 0;            // m round that which one should see: leaves and things before it become transparent; 0: it fights nobody
	double time = 0;                 // s, scaled; drives wind and waves

private:
	friend class Node;
	friend class SolidNode;
	friend class CharacterBody;

	Physics                  _physics;
	std::vector<SolidNode*>  _moved;  // bodies that have moved, of which the physics hasn't been told yet
	struct Slid {
		CharacterBody* body;
		Vec3           from, to;  // in the world
		Vec3           exact{0};  // where it really is, while it is shown somewhere else
		bool           shifted = false;
	};
	std::vector<Slid>        _slid;   // in the last step
	std::map<std::string, std::vector<Node*>, std::less<>> _groups;
	std::vector<Handle<Node>> _going;
	int                      _count = 0;
	int64_t                  _steps = 0;
	std::unique_ptr<Node>    _root;  // must be the last member, so that it is destroyed first

	void remove_at_frame_end(Node& node) { _going.emplace_back(node); }
};
