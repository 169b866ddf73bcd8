// Solid things: still bodies made of colliders, upright walkers that slide along them, and rays. Nothing moves by itself:
// the game places still bodies, and calls slide() for each walker in each fixed step. A change counts at once, also for
// the next slide or ray of the same step. Whether something can be seen makes no difference here.
#pragma once
#include "engine/physics/shapes.h"

#include <optional>

enum class BodyId : unsigned { None = 0 };  // never given twice

// An upright capsule that the game moves: the player, a monster, a villager.
struct Walker {
	Vec3   at{0};         // the middle of the capsule; moved by place() and slide()
	Vec3   velocity{0};   // m/s; a slide takes away the part that runs into a floor, a wall or a ceiling
	double height = 1.8;  // m, with both round ends; when it is less than twice the radius, the body collides as a ball
	double radius = 0.4;  // m
	bool   on_floor = false;         // true when the last slide ended on a floor
	Vec3   floor_normal{0, 1, 0};    // while on_floor
};

struct RayHit {
	BodyId body  = BodyId::None;
	void*  owner = nullptr;
	Vec3   at{0};
	Vec3   normal{0};
	double distance = 0;  // m from the start
};

class Physics {
public:
	static constexpr double GRAVITY    = 9.8;  // m/s² downward. Physics doesn't apply it: the game adds it to each velocity, with factors of its own
	static constexpr double FLOOR_SNAP = 0.8;  // a body on the floor is pulled down by so many m at most, so that it stays on the floor when that falls away
	static constexpr double FLOOR_MAX  = 55;   // ° of the steepest slope that carries

	Physics();
	~Physics();

	// A ray that hits the body returns `owner`; the physics itself never uses it.
	BodyId add_static(std::vector<Collider> colliders, const Mat4& place = Mat4{1}, void* owner = nullptr);
	BodyId add_walker(double height, double radius, const Vec3& at, void* owner = nullptr);
	void   remove(BodyId);

	void  set_colliders(BodyId, std::vector<Collider>);  // of a still body
	void  place(BodyId, const Mat4& world);              // still bodies move, turn and scale; walkers only move
	void  enable(BodyId, bool on);                       // a disabled body is not in anybody's way, and no ray hits it
	int   count() const;

	Walker& walker(BodyId);  // of add_walker(); the reference lasts as long as the body

	// Moves a walker by its velocity and lets it slide along what it hits. Walkers stand in each other's way, but never
	// push each other.
	void slide(BodyId, double step, double floor_snap = FLOOR_SNAP);

	// The nearest solid thing on the way. Ignores bodies in which the ray starts, and things whose wider side is less
	// than `narrow` metres, however high they are.
	std::optional<RayHit> ray(const Vec3& from, const Vec3& to, const std::vector<BodyId>& except = {}, double narrow = 0) const;

private:
	struct World;
	std::unique_ptr<World> _world;
};
