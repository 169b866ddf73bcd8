#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>

Particles::Particle Particles::born(const EmitterNode& e) {
	Particle f;
	double x = _dice.real(-1, 1), y = _dice.real(-1, 1), z = _dice.real(-1, 1);
	f.at     = e.world_at() + Vec3{x, y, z} * e.box;

	// A direction within the cone round the emitter's own.
	Vec3   way  = glm::length(e.direction) > 0 ? glm::normalize(e.direction) : Vec3{0, -1, 0};
	Vec3   side = glm::normalize(glm::cross(way, std::abs(way.y) > 0.9 ? Vec3{1, 0, 0} : Vec3{0, 1, 0}));
	double lean = radians(e.spread) * std::sqrt(_dice.real()), round = _dice.real(0, TAU);
	way         = way * std::cos(lean) + (side * std::cos(round) + glm::cross(way, side) * std::sin(round)) * std::sin(lean);
	f.speed     = way * _dice.real(e.speed_min, e.speed_max);

	double a = _dice.real(0, TAU), b = _dice.real(0, TAU);
	f.turn   = {a, b, a};
	double s = _dice.real(-1, 1), t = _dice.real(-1, 1);
	f.spin   = Vec3{s, t, s} * radians(e.spin);
	f.age    = 0;
	f.brake  = _dice.real(e.brake_min, e.brake_max);
	f.size   = _dice.real(e.scale_min, e.scale_max);
	return f;
}

void Particles::move(const EmitterNode& e, Particle& f, double seconds, double time) const {
	f.age += seconds;
	f.speed += e.gravity * seconds;
	if (double speed = glm::length(f.speed); f.brake > 0 && speed > 0) f.speed *= std::max(1 - f.brake * seconds / speed, 0.0);
	f.at += f.speed * seconds;
	f.turn += f.spin * seconds;
	if (e.turbulence > 0) {
		// Wind that differs from place to place and changes slowly.
		Vec3 p = f.at / std::max(e.turbulence_scale, 0.1);
		Vec3 drift{std::sin(p.y * 1.3 + time * 0.7) + std::sin(p.z * 0.9 - time), 0.4 * std::sin(p.x + p.z + time), std::cos(p.x * 1.1 - time * 0.6) + std::cos(p.y * 0.8 + time)};
		f.at += drift * (e.turbulence * 0.35 * seconds);
	}
}

Mat4 Particles::along_its_way(const Particle& f, const Eye& eye, double wide) {
	Vec3   along = glm::normalize(f.speed + Vec3{0, -1e-6, 0}), side = glm::normalize(glm::cross(along, f.at - eye.at) + Vec3{1e-9, 0, 0});
	double seen  = std::max(f.size, glm::length(f.at - eye.at) / eye.pixels / wide);  // a streak that is thinner than a pixel would break up into dots
	return {Vec4{side * seen, 0}, Vec4{glm::cross(along, side) * f.size, 0}, Vec4{along * f.size, 0}, Vec4{f.at, 1}};
}

void Particles::update(const Scene& scene, Gather& gather) {
	auto emitters = scene.group(EmitterNode::GROUP);
	if (emitters.empty()) return;
	const double seconds = _time < 0 ? 0 : clamp(scene.time - _time, 0, 0.25);
	_time                = scene.time;
	_frame++;
	for (Node* node : emitters) {
		auto*  emitter = static_cast<EmitterNode*>(node);
		Cloud& cloud   = _clouds[emitter];
		pass(*emitter, cloud, seconds);
		if (!cloud.particles.empty() && emitter->shown()) show(*emitter, cloud, gather);
	}
	if (_frame % 300 == 0) std::erase_if(_clouds, [](auto& c) { return !c.second.emitter; });
}

// One emitter's particles, `seconds` later: they fly on, die and are born.
void Particles::pass(EmitterNode& e, Cloud& cloud, double seconds) {
	const Vec3   here  = e.world_at();
	const bool   leapt = e.emitting && flat_distance(here, cloud.at) > std::max(e.box.x, e.box.z);  // after a warp, snow must already be in the air at the new place
	const bool   fresh = cloud.emitter.get() != &e || leapt;
	const auto   most  = static_cast<size_t>(std::max(e.amount, 0));
	const double life  = std::max(e.lifetime, 0.01);
	if (fresh) {
		cloud         = {};
		cloud.emitter = Handle<Node>(e);
		cloud.bursts  = e.bursting() ? e.bursts() - 1 : e.bursts();
	}
	cloud.at = here;
	if (fresh && e.emitting && e.pre_run > 0)
		for (size_t i = 0; i < most; i++) {
			cloud.particles.push_back(born(e));
			Particle&       f    = cloud.particles.back();
			const double past = _dice.real(0, std::min(life, e.pre_run));
			f.at += f.speed * past + e.gravity * (past * past / 2);
			f.speed += e.gravity * past;
			f.age = past;
		}
	for (Particle& f : cloud.particles) move(e, f, seconds, _time);
	std::erase_if(cloud.particles, [&](const Particle& f) { return f.age >= life; });
	if (cloud.bursts != e.bursts()) {
		cloud.bursts = e.bursts();
		cloud.particles.clear();
		while (e.bursting() && cloud.particles.size() < most) cloud.particles.push_back(born(e));  // a burst that ended while nothing was drawn isn't shown late
	}
	if (!e.emitting) return;
	for (cloud.due += static_cast<double>(most) / life * seconds; cloud.due >= 1; cloud.due--)
		if (cloud.particles.size() < most) cloud.particles.push_back(born(e));
}

// Hands those that the eye sees to `gather`, the farthest first.
void Particles::show(const EmitterNode& e, const Cloud& cloud, Gather& gather) const {
	const Looks::Worn& worn    = gather.looks.of(e.material);
	const auto         drawn   = gather.meshes.find(Form::square(e.quad.x, e.quad.y), 100);
	const Eye&         eye     = gather.eye();
	const double       life    = std::max(e.lifetime, 0.01);
	const bool         streaks = e.quad.y > 8 * e.quad.x, turned = worn.facing != Material::Facing::Fixed;  // drops lie along their way
	std::vector<std::pair<double, Instance>> seen;
	for (const Particle& f : cloud.particles) {
		const double far = glm::dot(f.at - eye.at, eye.forward);
		if (far < NEAR_END || !eye.frustum.meets(f.at, Vec3{0.5})) continue;
		Instance piece;
		gather.place(piece, streaks ? along_its_way(f, eye, e.quad.x) : placement(f.at, turned ? Vec3{0} : f.turn, Vec3{f.size}), drawn, worn, true);
		if (worn.vertex_colour) {
			Colour now = e.young.mixed(e.old, f.age / life);
			if (e.clear > 0) now.a *= smoothstep(0.3, 1, far / e.clear);
			const double parts[4] = {now.r, now.g, now.b, now.a};
			for (int c = 0; c < 4; c++) piece.colour[c] = colour_byte(parts[c]);
		}
		seen.emplace_back(far, piece);
	}
	std::sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.first > b.first; });
	std::vector<Instance> pieces;
	for (auto& s : seen) pieces.push_back(s.second);
	if (!pieces.empty()) gather.add_transparent(e.material, NEAR_END, pieces.data(), pieces.size(), drawn.mesh);
}
