// Everything in the world is a tree of nodes. A node has a name, a place relative to its parent, and children in a fixed
// order. What it shows or what it blocks depends on its class (things.h, bodies.h).
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "core/handle.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Scene;

using Meta = std::variant<std::monostate, bool, int64_t, double, std::string, Vec3, Colour>;

class Node : public Tracked {
public:
	enum class Kind : uint8_t { Plain, Mesh, Batch, Label, Light, Camera, Emitter, StaticBody, CharacterBody };

	explicit Node(std::string name = "", const Vec3& at = Vec3{0}) : name(std::move(name)), _at(at) {}
	virtual ~Node();
	Node(const Node&) = delete;
	Node& operator=(const Node&) = delete;

	virtual Kind kind() const { return Kind::Plain; }

	std::string name;

	// Parents and children. Children are updated and searched in the order in which they were added, and are destroyed
	// with their parent.
	Node&                                     add(std::unique_ptr<Node> child);  // if we are in the scene, its enter() runs at once
	template <class T, class... Args>
	T&                                        make(Args&&... args) {  // node.make<MeshNode>("Roof", form, material)
		auto child = std::make_unique<T>(std::forward<Args>(args)...);
		T&   made  = *child;
		add(std::move(child));
		return made;
	}
	std::unique_ptr<Node>                     detach();        // takes it out of its parent without destroying it
	void                                      remove_now();    // when a successor takes the same name
	void                                      remove_later();  // at the end of the frame, before drawing; safe from inside its own calls
	Node*                                     parent() const { return _parent; }
	const std::vector<std::unique_ptr<Node>>& children() const { return _children; }
	Scene*                                    scene() const { return _scene; }  // null outside the running scene
	Node*                                     child(std::string_view name) const;  // only among the direct children; nodes that are about to be removed don't count
	Node*                                     find(std::string_view name) const;   // depth-first below us, the first match
	void                                      each(const std::function<void(Node&)>& visit);  // us and all below us, parents first

	template <class T>
	T* as() { return dynamic_cast<T*>(this); }
	template <class T>
	T* find_as(std::string_view name) const {
		Node* found = find(name);
		return found ? found->as<T>() : nullptr;
	}

	// The place relative to the parent: the node is scaled first, then turned (about z, x, y), then moved. Angles stay as
	// they were set, also beyond half a turn.
	const Vec3& at() const { return _at; }
	const Vec3& turn() const { return _turn; }    // radians
	const Vec3& scale() const { return _scale; }
	void        at(const Vec3& at) { if (at != _at) _at = at, touch(); }
	void        turn(const Vec3& turn) { if (turn != _turn) _turn = turn, touch(); }
	void        turn_x(double a) { turn({a, _turn.y, _turn.z}); }
	void        turn_y(double a) { turn({_turn.x, a, _turn.z}); }
	void        turn_z(double a) { turn({_turn.x, _turn.y, a}); }
	void        scale(const Vec3& scale) { if (scale != _scale) _scale = scale, touch(); }
	void        scale(double all) { scale(Vec3{all}); }

	const Mat4& world() const;                  // from our own space into the world's
	Vec3        world_at() const { return Vec3{world()[3]}; }
	void        world_at(const Vec3& place);    // puts it at this place of the world, wherever its parent is
	void        free_of_parent(bool free);      // true: its place counts from the world's origin, not from its parent
	unsigned    moves() const { return _moves; }  // grows whenever the world place changes

	bool visible = true;                        // with all below; never touches physics
	bool shown() const;                         // visible, and so are all nodes above it

	Meta& meta(std::string_view key);
	const Meta& meta(std::string_view key) const;  // monostate when absent
	bool        has_meta(std::string_view key) const { return meta(key).index() != 0; }
	double      number(std::string_view key, double or_else = 0) const;
	std::string text(std::string_view key, std::string_view or_else = "") const;

	void join(const std::string& group);   // found by Scene::group while in the scene
	void leave(const std::string& group);
	bool in_group(std::string_view group) const;

	// The box round all meshes below, in our own space. The corners of each mesh's own box are moved, so the result is larger
	// than needed where something is turned.
	Bounds bounds() const;

	// The box round all that this node and those below it could show, in the world, whether or not they are visible now.
	// The renderer skips the whole group when the box is out of sight. It is kept until something moves: after changing a
	// form or a margin in the running scene call reshaped().
	const Bounds& seen_bounds() const;
	void          reshaped();

protected:
	// The scene calls these. `enter` runs each time the node comes into the scene, before add() returns.
	virtual void   enter() {}
	virtual void   leave_scene() {}
	virtual void   update(double) {}     // once a frame, scaled seconds; only after wants(EachFrame)
	virtual void   step(double) {}       // 60 times a real second, scaled length; only after wants(EachStep)
	virtual void   moved() {}            // its place in the world is out of date; this may be called very often, so do hardly anything in it
	virtual Bounds own_bounds() const { return {}; }
	virtual Bounds own_seen_bounds() const { return own_bounds().moved(world()); }

	enum Wish : uint8_t { Nothing = 0, EachFrame = 1, EachStep = 2 };
	void wants(uint8_t wishes);

private:
	friend class Scene;

	// First, beside `visible`: the renderer passes over thousands of nodes by these alone.
	mutable bool                       _seen_stale = true;  // when this is out of date, that of all nodes above it is too
	mutable Bounds                     _seen;

	Node*                              _parent = nullptr;
	Scene*                             _scene  = nullptr;
	std::vector<std::unique_ptr<Node>> _children;
	Vec3                               _at, _turn{0}, _scale{1};
	mutable Mat4                       _world{1};
	mutable bool                       _stale = true;
	bool                               _free  = false;
	uint8_t                            _wishes = Nothing, _wishes_below = Nothing;  // below: including ours
	unsigned                           _moves = 0;
	std::map<std::string, Meta, std::less<>> _meta;
	std::vector<std::string>           _groups;

	void touch();
	void enter_scene(Scene& scene);
	void exit_scene();
	void walk(uint8_t wish, double seconds);
	void sum_up_wishes();
	void gather_bounds(const Mat4& to, Bounds& out) const;
};
