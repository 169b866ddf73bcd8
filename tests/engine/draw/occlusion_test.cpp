#include "engine/draw/occlusion.h"

#include <gtest/gtest.h>

TEST(Occlusion, hides_only_what_stands_wholly_behind_something_solid) {
	Occlusion occlusion;
	occlusion.begin({0, 2, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, -1}, {1, 0.56});
	occlusion.add_box(placement({0, 2, -10}, Vec3{0}, Vec3{1}), {8, 4, 1});                       // a wall, 10 m away
	occlusion.add_box(placement({7, 2, -12}, {0, radians(45), 0}, Vec3{1}), {6, 6, 0.4});  // another wall, which is turned by 45°
	occlusion.add_box(placement({0, -1, -10}, Vec3{0}, Vec3{1}), {8, 2, 1});                  // its cellar
	occlusion.add_wedge(placement({-6, 3, -10}, Vec3{0}, Vec3{1}), {6, 4, 4});                // a roof
	struct { const char* what; Vec3 middle, half; bool hidden; } cases[] = {
		{"a barrel behind it",            {2, 1.5, -14},   Vec3{0.5}, true},
		{"a barrel before it",            {2, 1.5, -7},    Vec3{0.5}, false},
		{"a pane on its front",           {1, 2, -9.5},    {0.5, 0.5, 0.02}, false},
		{"what looks over its top",       {0, 5, -14},     Vec3{1}, false},
		{"what looks out at its side",    {5.5, 2, -14},   Vec3{0.5}, false},
		{"a hill that stands about it",   {0, 2, -14},     Vec3{20}, false},
		{"what surrounds the eye",        {0, 2, 0},       Vec3{1}, false},
		{"behind the askew one",          {9.7, 2, -17},   Vec3{0.4}, true},
		{"before the askew one",          {5.2, 2, -9},    Vec3{0.3}, false},
		{"behind the joint of two walls", {1, -0.8, -14},  Vec3{0.5}, true},
		{"behind the roof",               {-9.6, 2.8, -16}, Vec3{0.4}, true},
		{"what looks over its slope",     {-13, 5.5, -16}, Vec3{0.4}, false},
		{"beside the picture",            {40, 2, -10},    Vec3{1}, true},
	};
	for (auto& one : cases) EXPECT_EQ(occlusion.hides(one.middle, one.half), one.hidden) << one.what;
}

TEST(Occlusion, hides_the_land_below_a_floor_on_which_one_stands) {
	Occlusion occlusion;
	occlusion.begin({0, 2, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, -1}, {1, 0.56});
	occlusion.add_box(placement({0, -0.1, -50}, Vec3{0}, Vec3{1}), {300, 0.2, 110});
	occlusion.end();
	struct { const char* what; Vec3 middle, half; bool hidden; } cases[] = {
		{"land all round the eye",     {0, -1, -20},  {20, 0.5, 21}, true},
		{"a hill that breaks through", {0, -1, -20},  {20, 1.5, 21}, false},
		{"land beyond the floor",      {0, -1, -100}, {20, 0.5, 21}, false},
	};
	for (auto& one : cases) EXPECT_EQ(occlusion.hides(one.middle, one.half), one.hidden) << one.what;
}
