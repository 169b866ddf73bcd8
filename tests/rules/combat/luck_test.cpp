// Lucky blows and the great one.
#include "rules/combat/crit.h"
#include "rules/combat/ultimate.h"
#include "rules/character/character_state.h"
#include "rules/settings/creative.h"

#include <gtest/gtest.h>

TEST(Crit, follows_from_the_count_of_rolls) {
	std::string crits;
	for (int i = 1; i <= 5; i++) crits += Crit::roll(i, 12345, Crit::chance("sword")) ? 'x' : '.';
	EXPECT_EQ(crits, ".x..x");
	for (int i = 1; i <= 50; i++) EXPECT_TRUE(Crit::roll(i, 1, 1) && !Crit::roll(i, 1, 0));
}

TEST(Crit, depends_on_the_weapon) {
	struct { const char* shape; int plus; double chance, mult; const char* shout; } cases[] = {
		{"dagger", 0, 0.18, 1.5, "크리티컬!"}, {"dagger", 99, 0.4, 1.5, "크리티컬!"}, {"mace", -3, 0.05, 1.8, "완전 크리티컬!!"},
		{"torch", 10, 0.1, 1.6, "크리티컬!"},  {"teapot", 0, 0.07, 1.6, "크리티컬!"}, {"none", 0, 0.05, 1.5, "크리티컬!"}};
	for (auto& c : cases) {
		EXPECT_DOUBLE_EQ(Crit::chance(c.shape, c.plus), c.chance) << c.shape;
		EXPECT_EQ(Crit::apply(100, c.shape), int(c.mult * 100)) << c.shape;
		EXPECT_EQ(Crit::shout(c.shape), c.shout) << c.shape;
	}
	EXPECT_EQ(Crit::apply(0, "dagger"), 1);
}

TEST(Ultimate, fills_fires_and_empties) {
	Creative       creative{Config{"Q4"}};
	CharacterState who;
	Ultimate       ultimate(creative, who);
	int changes = 0;
	ultimate.changed.connect([&](double) { changes++; });

	ultimate.add(45.9);
	ultimate.add(-5);
	EXPECT_EQ(changes, 1);
	EXPECT_EQ(ultimate.use(10).reason, "필살기 45%");
	for (int i = 0; i < 12; i++) ultimate.add(Ultimate::GAIN_HIT);
	EXPECT_EQ(ultimate.charge(), 100);
	Ultimate::Blow blow = ultimate.use(150, "mace");
	EXPECT_TRUE(blow.ok);
	EXPECT_EQ(blow.name, "필살! 땅울림");
	EXPECT_EQ(blow.damage, 1200);
	EXPECT_EQ(ultimate.charge(), 0);
	EXPECT_EQ(Ultimate::damage_of(0), 8);
	EXPECT_EQ(Ultimate::name_for("teapot"), "필살! 두룽 주먹");

	who.name = "Q4";
	ultimate.add(0);
	EXPECT_EQ(ultimate.charge(), 100);
	EXPECT_TRUE(ultimate.use(1).ok && ultimate.use(1).ok);
	EXPECT_EQ(ultimate.label(), "[R] 필살기 — 무한! (주인장)");
}
