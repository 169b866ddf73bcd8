#include "screens/widgets/wheel.h"

#include "core/geometry.h"

#include <gtest/gtest.h>

TEST(Wheel, stops_with_the_drawn_slot_under_the_pointer) {
	Wheel  wheel;
	double now = 100;
	EXPECT_FALSE(wheel.is_spinning(now));
	EXPECT_EQ(wheel.landed_on(now), -1);
	struct { int wish, slot; } cases[] = {{0, 0}, {5, 5}, {9, 7}, {-3, 0}, {7, 7}};
	for (auto [wish, slot] : cases) {
		wheel.spin_to(wish, now);
		EXPECT_TRUE(wheel.is_spinning(now + 2.5));
		EXPECT_EQ(wheel.landed_on(now + 2.5), -1);
		EXPECT_GT(wheel.to - wheel.from, 4 * TAU - 1e-9) << "always forward";
		now += 2.7;
		EXPECT_EQ(wheel.landed_on(now), slot);
		EXPECT_EQ(Wheel::index_at(wheel.angle(now)), slot);
	}
	EXPECT_NEAR(Wheel::target_angle(0), 11 * PI / 8, 1e-9);
}

TEST(Wheel, has_no_label_on_its_head) {
	struct { double mid, turn; } cases[] = {{PI, 2 * PI}, {PI / 2, PI / 2}, {0.3, 0.3}, {-0.3, TAU - 0.3}, {1.5 * PI, 1.5 * PI}};
	for (auto [mid, turn] : cases) EXPECT_NEAR(Wheel::label_rotation(mid), turn, 1e-9) << mid;
}
