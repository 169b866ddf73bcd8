// A robot plays the whole game at random, without a window and faster than real time: plaza, houses, stairs, every
// hunting ground. It must never be trapped, sink or fall through. ROBOT_SEEDS and ROBOT_MINUTES make it play longer.
#include "app/program.h"

#include "core/random.h"
#include "core/text.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

namespace {

int asked(const char* name, int or_else) {
	const char* text = std::getenv(name);
	return text ? std::atoi(text) : or_else;
}

void frame(Program& program) {
	constexpr double SECONDS = 1 / 20.0;  // three steps
	program.game.clock.advance(SECONDS);
	program.frame(SECONDS);
}

struct Newcomer {
	Program&    program;
	Random      random;
	PlayerBody& body = program.world.stage.body;

	void frames(double seconds) {
		for (int i = 0; i < seconds * 20; i++) frame(program);
	}

	void decide() {
		static constexpr Key KEYS[] = {Key::W, Key::A, Key::S, Key::D, Key::Shift, Key::Space, Key::E};
		for (Key key : KEYS) program.input.push(key_up(key));
		int64_t way = random.whole(0, 5);
		program.input.push(key_down(KEYS[way > 3 ? 0 : way]));
		if (random.whole(0, 1)) program.input.push(key_down(Key::Shift));
		if (random.whole(0, 3) == 0) program.input.push(key_down(Key::Space));
		if (random.whole(0, 5) == 0) program.input.tap(Key::E);
		program.controls.turn({random.real(-PI, PI), 0});
	}

	std::string play(double seconds) {
		Vec3   since  = body.world_at();
		double lately = 0, farthest = 0;  // s and m since then
		for (double t = 0; t < seconds; t += 0.5) {
			decide();
			frames(0.5);
			Vec3 at = body.world_at();
			auto told = [&](const char* what) { return fill("%s at %.1f, %.1f, %.1f after %.1f s", what, at.x, at.y, at.z, t); };
			if (at.y - 0.9 < program.world.ground.surface(at.x, at.z) - 0.1) return told("sunk");
			farthest = std::max(farthest, glm::distance(at, since));
			if ((lately += 0.5) < 40) continue;
			if (farthest < 3) return told("trapped");
			lately = farthest = 0;
			since  = at;
		}
		return "";
	}
};

}  // namespace

TEST(Robot, is_never_trapped_anywhere_in_the_game) {
	TempFolder user;
	Program program({.folders = {PACKAGE_DIR, user.path}, .headless = true, .title = false});
	program.game.clock.stop();
	bool ready = false;
	program.world.ready.connect([&] { ready = true; });
	for (int i = 0; i < 2000 && !ready; i++) frame(program);
	for (int i = 0; i < 10; i++) frame(program);
	ASSERT_TRUE(ready);
	ASSERT_FALSE(program.world.stage.body.input_locked);  // without a window nobody is asked anything

	std::vector<Vec3> places{{0, 2, 8}};
	for (auto& zone : program.game.data.zones) places.push_back(Vec3{zone.origin.x, 0, zone.origin.z});
	for (int seed = 1; seed <= asked("ROBOT_SEEDS", 2); seed++) {
		Newcomer robot{program, Random(seed)};
		double each = asked("ROBOT_MINUTES", 12) * 60.0 / double(places.size());
		for (Vec3 place : places) {
			program.world.warps.go(program.world.stage.terrain.snap(place, 1.2));
			EXPECT_EQ(robot.play(each), "") << "seed " << seed << " from " << place.x << ", " << place.z;
		}
	}
}
