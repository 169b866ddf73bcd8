// A robot plays at random over the real land, faster than real time: it must never get stuck, sink or fall through.
// ROBOT_SEEDS and ROBOT_MINUTES make it play longer.
#include "field.h"

#include "core/random.h"
#include "core/text.h"
#include "rules/land/terrain.h"
#include "rules/land/terrain_chunk.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <map>

namespace {

struct Robot : Field {
	static constexpr double SIDE = WorldMap::CHUNK;

	const Terrain&                land;
	Random                        random;
	std::map<std::pair<int, int>, std::shared_ptr<GroundHeights>> chunks;
	double                        held_for = 0;  // s in one direction
	double                        wet      = 0;  // s in water
	Vec3                          since{0};

	Robot(const Terrain& land, int seed, const Vec3& at)
		: Field([&land](double x, double z) { return land.height(x, z); }, land.snap(at)), land(land), random(seed) {
		build();
		ground = [this](double x, double z) {
			int  cx = int(std::floor(x / SIDE)), cz = int(std::floor(z / SIDE));
			auto built = chunks.find({cx, cz});
			return built == chunks.end() ? this->land.height(x, z) : built->second->surface(x - (cx + 0.5) * SIDE, z - (cz + 0.5) * SIDE);
		};
	}

	// Builds the ground round the body as the game does, with some trees.
	void build() {
		Vec3 at = body->world_at();
		int  cx = int(std::floor(at.x / SIDE)), cz = int(std::floor(at.z / SIDE));
		for (int x = cx - 1; x <= cx + 1; x++)
			for (int z = cz - 1; z <= cz + 1; z++) {
				auto& heights = chunks[{x, z}];
				if (heights) continue;
				Vec3 corner{x * SIDE, 0, z * SIDE};
				heights = std::make_shared<GroundHeights>(GroundHeights{49, 49, SIDE / 48, {}});
				for (int j = 0; j < 49; j++)
					for (int i = 0; i < 49; i++) heights->metres.push_back(float(land.height(corner.x + i * SIDE / 48, corner.z + j * SIDE / 48)));
				std::vector colliders{Collider::ground(heights, {SIDE / 2, 0, SIDE / 2})};
				for (int i = 0; i < 30; i++) {
					double tx = random.real(0, SIDE);
					double tz = random.real(0, SIDE);
					colliders.push_back(Collider::cylinder(0.3, 6, {tx, land.height(corner.x + tx, corner.z + tz) + 2.5, tz}));
				}
				scene.root().make<StaticBody>("Chunk", colliders, corner);
			}
	}

	void decide() {
		for (Key key : {Key::W, Key::A, Key::S, Key::D, Key::Shift, Key::Space, Key::E}) release(key);
		static constexpr Key WAYS[] = {Key::W, Key::W, Key::W, Key::A, Key::S, Key::D};
		press(WAYS[random.whole(0, 5)]);
		if (random.whole(0, 1)) press(Key::Shift);
		input.push(mouse_move({0, 0}, {random.real(-900, 900), 0}));
		held_for = 0;
		since    = body->world_at();
	}

	void fiddle() {
		int what = int(random.whole(0, 19));
		if (what == 0) press(Key::Space);
		if (what == 1) release(Key::Space);
		if (what == 2) tap(Key::E);
		if (what == 3) click();
	}

	// Returns what went wrong, or "".
	std::string play(double seconds) {
		double next = 0;
		for (double t = 0; t < seconds; t += 0.25) {
			if (t >= next) {
				decide();
				next = t + (random.whole(0, 3) ? 1.0 : 6.0);
			}
			fiddle();
			run(0.25);
			build();
			held_for += 0.25;
			wet += body->swimming * 0.25;
			Vec3 at   = body->world_at();
			auto told = [&](const char* what) { return fill("%s at %.1f, %.1f, %.1f after %.1f s", what, at.x, at.y, at.z, t); };
			if (feet().y < ground(at.x, at.z) - 0.1) return told("sunk");
			if (held_for >= 5 && glm::length(at - since) < 0.5) return told("stuck");
			if (held_for >= 5) held_for = 0, since = at;
		}
		return "";
	}
};

int asked(const char* name, int or_else) {
	const char* text = std::getenv(name);
	return text ? std::atoi(text) : or_else;
}

}  // namespace

TEST(Robot, never_gets_stuck_on_land_or_in_water) {
	Terrain land;
	double  farthest = 0, wet = 0;
	for (int seed = 1; seed <= asked("ROBOT_SEEDS", 2); seed++) {
		Robot robot(land, seed, seed % 2 ? Vec3{400.0 * seed, 0, -300.0 * seed} : Vec3{720, 0, 200});  // the second place is a lake
		EXPECT_EQ(robot.play(asked("ROBOT_MINUTES", 10) * 60.0), "") << "seed " << seed;
		farthest = std::max(farthest, glm::length(robot.feet()));
		wet += robot.wet;
	}
	EXPECT_GT(farthest, 100);
	EXPECT_GT(wet, 10);
}
