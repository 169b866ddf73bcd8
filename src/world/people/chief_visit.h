// How the village chief comes to a new player, and goes home again. He is already on his way when the picture appears, so
// that nobody has to wait. When nobody looks, he is back at home at once.
#pragma once
#include "core/geometry.h"
#include "core/handle.h"

#include <functional>
#include <optional>

class NpcBody;
struct Stage;

class ChiefVisit : public Tracked {
public:
	explicit ChiefVisit(Stage& stage) : _stage(stage) {}

	void come(std::function<void()> arrived);  // calls `arrived` when he is there: after LONGEST seconds at the latest, and at once in a village without a chief
	void leave();
	void end();  // puts him back home, wherever he is

private:
	static constexpr double LONGEST = 5;  // s

	Stage&                _stage;
	Handle<NpcBody>       _chief;  // while he is out
	Vec3                  _home{0};
	double                _home_facing = 0;
	std::function<void()> _arrived;
	double                _nod = 0;  // radians that the camera looks further down

	struct Way { Vec3 from, to; };
	Vec3                player() const;
	std::optional<Way>  way_here() const;
	std::optional<Vec3> floor_at(const Vec3& near) const;
	bool                free_line(const Vec3& from, const Vec3& to) const;
	bool                watched() const;
	void                nod(double radians);  // makes the camera look further down; 0 ends that
	void                arrive();
	void                slip_home();
};
