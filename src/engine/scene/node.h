// The tree of all that stands in the world. A node has a name, a place in its parent and children in order;
// what it shows or blocks is said by its kind (things.h, bodies.h).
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

	// The family. Children are updated and searched in the order in which they came; they go with their parent.
	Node&                                     add(std::unique_ptr<Node> child);  // if we are in the scene, its enter() runs at once
	template <class T, class... Args>
	T&                                        make(Args&&... args) {  // node.make<MeshNode>("Roof", form, material)
		auto child = std::make_unique<T>(std::forward<Args>(args)...);
		T&   made  = *child;
		add(std::move(child));
		return made;
	}
	std::unique_ptr<Node>                     detach();        // out of its parent, alive
	void                                      remove_now();    // when a successor takes the same name
	void                                      remove_later();  // at the end of the frame, before drawing; safe from inside its own calls
	Node*                                     parent() const { return _parent; }
	const std::vector<std::unique_ptr<Node>>& children() const { return _children; }
	Scene*                                    scene() const { return _scene; }  // null outside the running scene
	Node*                                     child(std::string_view name) const;  // among the direct children; leaves out those that are going
	Node*                                     find(std::string_view name) const;   // depth-first below us, the first match
	void                                      each(const std::function<void(Node&)>& visit);  // us and all below us, parents first

	template <class T>
	T* as() { return dynamic_cast<T*>(this); }
	template <class T>
	T* find_as(std::string_view name) const {
		Node* found = find(name);
		return found ? found->as<T>() : nullptr;
	}

	// Where it stands in its parent: scaled first, then turned (z, x, y), then moved.
	// Angles stay as they were set, also past half a turn; they are never read back from a matrix.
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
	void        world_at(const Vec3& place);    // stands there whatever the parent does now
	void        free_of_parent(bool free);      // its place counts in the world although it has a parent
	unsigned    moves() const { return _moves; }  // grows whenever the world place changes

	bool visible = true;                        // with all below; never touches physics
	bool shown() const;                         // and so are all its ancestors

	Meta& meta(std::string_view key);
	const Meta& meta(std::string_view key) const;  // monostate when absent
	bool        has_meta(std::string_view key) const { return meta(key).index() != 0; }
	double      number(std::string_view key, double or_else = 0) const;
	std::string text(std::string_view key, std::string_view or_else = "") const;

	void join(const std::string& group);   // found by Scene::group while in the scene
	void leave(const std::string& group);
	bool in_group(std::string_view group) const;

	Bounds bounds() const;  // of all meshes below, in our own space; corner by corner

	// Of all that may be seen of us and those below, in the world, whatever is visible now. Kept until something moves,
	// so that the renderer passes over whole groups; say reshaped() after changing a form or a margin in the running scene.
	const Bounds& seen_bounds() const;
	void          reshaped();

protected:
	// Called by the scene. `enter` runs once for each time it comes into the scene, before add() returns.
	virtual void   enter() {}
	virtual void   leave_scene() {}
	virtual void   update(double) {}     // once a frame, scaled seconds; only after wants(EachFrame)
	virtual void   step(double) {}       // 60 times a real second, scaled length; only after wants(EachStep)
	virtual void   moved() {}            // the world place went stale; may be called often, do next to nothing
	virtual Bounds own_bounds() const { return {}; }
	virtual Bounds own_seen_bounds() const { return own_bounds().moved(world()); }

	enum Wish : uint8_t { Nothing = 0, EachFrame = 1, EachStep = 2 };
	void wants(uint8_t wishes);

private:
	friend class Scene;

	// First, beside `visible`: the renderer passes over thousands of nodes by these alone.
	mutable bool                       _seen_stale = true;  // then those of all ancestors are, too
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
