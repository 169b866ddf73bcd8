// A place to try the player's body: a floor or hills, a keyboard, frames of any length. No window, no game.
#pragma once
#include "actors/player/player_body.h"
#include "engine/frame/frame.h"
#include "models/beings/human.h"

struct Field {
	WallClock    clock;
	Frame        frame{clock};
	Scene        scene;
	Input        input;
	Controls     controls;
	Surroundings surroundings;
	Models       models;
	std::function<double(double, double)> ground = [](double, double) { return 0.0; };
	std::vector<std::string> heard;
	PlayerBody*  body = nullptr;

	explicit Field(const Vec3& feet = Vec3{0}, double floor = 0) {
		ground = [floor](double, double) { return floor; };
		scene.root().make<StaticBody>("Floor", std::vector{Collider::box({2000, 2, 2000}, {0, floor - 1, 0})});
		enter(feet);
	}
	Field(std::function<double(double, double)> heights, const Vec3& feet) : ground(std::move(heights)) { enter(feet); }

	void enter(const Vec3& feet) {
		body = &scene.root().make<PlayerBody>(
			PlayerLinks{input, controls, surroundings, [this](double x, double z) { return ground(x, z); },
		                [this](std::string_view name, double, double) { heard.emplace_back(name); }},
			human(models, {.height = 1.78}), feet + Vec3{0, 0.9, 0});
		run(0.1);
	}

	Vec3 feet() { return body->world_at() - Vec3{0, 0.9, 0}; }

	void run(double seconds, double fps = 60, const std::function<void()>& each_step = {}) {
		for (int i = 0; i < std::llround(seconds * fps); i++) {
			frame.run(1 / fps, {.input  = [&] { input.deliver(); },
			                    .step   = [&](double step) {
				                    input.begin_step();
				                    scene.step(step);
				                    input.end_step();
				                    if (each_step) each_step();
			                    },
			                    .update = [&](double seconds) { scene.update(seconds); },
			                    .clean_up = [&] { scene.end_frame(); }});
		}
	}

	void press(Key key) { input.push(key_down(key)); }
	void release(Key key) { input.push(key_up(key)); }
	void tap(Key key) { input.tap(key); }
	void click() {
		input.push(mouse_down({0, 0}));
		input.push(mouse_up({0, 0}));
	}

	Node& creature(const std::string& group, const Vec3& feet) {
		auto& node = scene.root().make<CharacterBody>(group, 1.8, 0.4, feet + Vec3{0, 0.9, 0});
		node.join(group);
		return node;
	}
};
