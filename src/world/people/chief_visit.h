// How the village chief comes to a newcomer, and how he goes home: he is on his way when the picture opens, so that nobody
// waits for him, and at home again once nobody looks.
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

	void come(std::function<void()> arrived);  // at most LONGEST later; at once in a village without a chief
	void leave();
	void end();  // he is at home, wherever he was

private:
	static constexpr double LONGEST = 5;  // s

	Stage&                _stage;
	Handle<NpcBody>       _chief;  // while he is out
	Vec3                  _home{0};
	double                _home_facing = 0;
	std::function<void()> _arrived;
	double                _nod = 0;  // radians that the view has sunk

	struct Way { Vec3 from, to; };
	Vec3                player() const;
	std::optional<Way>  way_here() const;
	std::optional<Vec3> floor_at(const Vec3& near) const;
	bool                free_line(const Vec3& from, const Vec3& to) const;
	bool                watched() const;
	void                nod(double radians);  // down; 0: as it was before
	void                arrive();
	void                slip_home();
};
