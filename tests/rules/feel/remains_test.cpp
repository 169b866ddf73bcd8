#include "rules/feel/remains.h"

#include <gtest/gtest.h>

TEST(Remains, are_planned_alike_on_every_machine) {
	auto pieces = Remains::plan("slime", "slime", 1, 7);
	ASSERT_EQ(pieces.size(), 7u);
	const Remains::Piece& first = pieces[0];
	struct { double value, wanted; } cases[] = {
		{first.dir.x, 0.4183},  {first.dir.y, 0.8591},  {first.dir.z, -0.2446}, {first.size.x, 0.2841}, {first.size.y, 0.2258},
		{first.spin, -3.7906},  {first.delay, 0.00005}, {first.speed, 3.1649},
	};
	for (auto [value, wanted] : cases) EXPECT_NEAR(value, wanted, 1e-4);

	struct { int budget; size_t pieces; } budgets[] = {{0, 1}, {4, 4}, {40, 16}};
	for (auto [budget, count] : budgets) EXPECT_EQ(Remains::plan("slime", "slime", 1, budget).size(), count) << budget;
}

TEST(Remains, fly_land_lie_still_and_sink) {
	const Remains::Piece piece = Remains::plan("slime", "slime", 1, 1)[0];
	const double         lands = 0.3884 + piece.delay;
	auto                 at    = [&](double t) { return Remains::piece_state(piece, t); };

	EXPECT_GT(at(lands - 0.01).off.y, 0);
	EXPECT_LT(glm::distance(at(lands + 0.001).off, at(4).off), 1e-9);
	EXPECT_LT(glm::distance(at(lands + 0.001).rot, at(4).rot), 1e-9);
	EXPECT_EQ(at(4).off.y, 0);
	EXPECT_NEAR(at(5.25).off.y, -0.125, 1e-9);
	EXPECT_NEAR(at(5.25).scale, 0.5, 1e-9);
	EXPECT_EQ(at(6).scale, 0);
	EXPECT_EQ(at(-1).scale, 0);
}
