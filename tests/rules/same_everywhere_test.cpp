#include <gtest/gtest.h>
#include "same_everywhere.h"

TEST(Rules, are_the_same_everywhere) { EXPECT_EQ(same_everywhere(), SAME_EVERYWHERE); }
