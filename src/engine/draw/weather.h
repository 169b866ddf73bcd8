// Particles: rain, snow and sparks. They begin at their emitter, and after that don't move along with it.
#pragma once
#include "core/random.h"
#include "engine/draw/gather.h"

class Weather {
public:
	// Moves all on by the scene's time since the last call and hands what is near enough to be drawn.
	void fall(const Scene& scene, Gather& gather);

private:
	struct Flake {
		Vec3   at, speed, turn, spin;
		double age, size, brake;
	};
	struct Cloud {
		Handle<Node>       emitter;
		std::vector<Flake> flakes;
		double             due = 0;  // part of the next birth
		int                bursts = 0;
		Vec3               at{0};  // where the emitter was
	};
	std::unordered_map<const EmitterNode*, Cloud> _clouds;
	Random                                        _dice{20261018};
	double                                        _time = -1;
	unsigned                                      _frame = 0;

	void  pass(EmitterNode& emitter, Cloud& cloud, double seconds);
	void  show(const EmitterNode& emitter, const Cloud& cloud, Gather& gather) const;
	Flake born(const EmitterNode& emitter);
	void  move(const EmitterNode& emitter, Flake& flake, double seconds, double time) const;
	static Mat4 along_its_way(const Flake& flake, const Eye& eye, double wide);
};
