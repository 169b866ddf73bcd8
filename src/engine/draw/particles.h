// Particles: rain, snow and sparks. They begin at their emitter, and after that don't move along with it.
#pragma once
#include "core/random.h"
#include "engine/draw/gather.h"

class Particles {
public:
	// Moves all on by the scene's time since the last call, and hands those that the eye sees to `gather`.
	void update(const Scene& scene, Gather& gather);

private:
	struct Particle {
		Vec3   at, speed, turn, spin;
		double age, size, brake;
	};
	struct Cloud {
		Handle<Node>          emitter;
		std::vector<Particle> particles;
		double                due = 0;  // part of the next birth
		int                   bursts = 0;
		Vec3                  at{0};  // where the emitter was
	};
	std::unordered_map<const EmitterNode*, Cloud> _clouds;
	Random                                        _dice{20261018};
	double                                        _time = -1;
	unsigned                                      _frame = 0;

	void     pass(EmitterNode& emitter, Cloud& cloud, double seconds);
	void     show(const EmitterNode& emitter, const Cloud& cloud, Gather& gather) const;
	Particle born(const EmitterNode& emitter);
	void     move(const EmitterNode& emitter, Particle& one, double seconds, double time) const;
	static Mat4 along_its_way(const Particle& one, const Eye& eye, double wide);
};
