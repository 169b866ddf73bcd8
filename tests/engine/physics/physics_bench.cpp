// One fixed step of a busy place: 28 awake bodies on hills among 1,000 still shapes. Measured: 34 µs, a fifth of a reference.
#include "engine/physics/physics.h"

#include "../../bench.h"
#include "core/random.h"

static void busy_step(benchmark::State& state) {
	Physics physics;
	Random  random(7);
	auto    ground = std::make_shared<GroundHeights>(GroundHeights{49, 49, 2.5, {}});
	for (int i = 0; i < 49 * 49; i++) ground->metres.push_back(float(std::sin(i % 49 * 0.3) + std::cos(i / 49 * 0.3)));
	physics.add_static({Collider::ground(ground)});
	for (int i = 0; i < 1000; i++) {
		double x = random.real(-40, 40);
		double z = random.real(-40, 40);
		if (i % 2) physics.add_static({Collider::cylinder(0.4, 6, {x, 2, z})});
		else physics.add_static({Collider::box({1, 3, 1}, {x, 1, z}, {0, x, 0})});
	}
	std::vector<BodyId> bodies;
	std::vector<double> ways;
	for (int i = 0; i < 28; i++) {
		double x = random.real(-20, 20);
		double z = random.real(-20, 20);
		bodies.push_back(physics.add_walker(1.8, 0.4, {x, 4, z}));
		ways.push_back(random.real(0, TAU));
	}
	for (auto _ : state)
		for (size_t i = 0; i < bodies.size(); i++) {
			Walker& w = physics.walker(bodies[i]);
			if (glm::length(Vec2{w.velocity.x, w.velocity.z}) < 2 || glm::length(w.at) > 40) ways[i] += 2;
			w.velocity = {6 * std::cos(ways[i]), w.on_floor ? 0 : w.velocity.y - 0.5, 6 * std::sin(ways[i])};
			physics.slide(bodies[i], 1.0 / 60);
		}
}
BENCHMARK(busy_step);

int main(int count, char** words) { return measure(count, words, {{"busy_step", 0.3}}); }
