#include <gtest/gtest.h>

#include "core/random.h"
#include "engine/scene/things.h"
#include "models/beings/horse.h"
#include "models/beings/human.h"
#include "models/beings/villager.h"

TEST(Human, keeps_the_rig_that_poses_hands_and_armour_rely_on) {
	Models models;
	auto   body = human(models, {.female = true});
	struct { const char *pivot, *parent; } rig[] = {
		{"LegL", ""}, {"LegR", ""}, {"Spine", ""}, {"Torso", "Spine"}, {"ArmL", "Spine"}, {"ArmR", "Spine"}, {"HandL", "ArmL"},
		{"HandR", "ArmR"}, {"Neck", "Spine"}, {"Head", "Neck"}, {"HairLong", "Neck"}, {"Skirt", "Spine"},
	};
	for (auto [pivot, parent] : rig) {
		Node* found = body->find(pivot);
		ASSERT_TRUE(found) << pivot;
		EXPECT_EQ(found->parent()->name, parent) << pivot;
		EXPECT_EQ(found->turn(), Vec3{0}) << pivot;
	}
	EXPECT_NEAR(body->number("unit"), 0.34615, 1e-4);
	EXPECT_NEAR(body->number("body_w"), 0.88, 1e-9);
	EXPECT_LT(body->find("ArmL")->at().x, 0);
}

TEST(Human, stands_half_its_height_under_its_origin) {
	Models models;
	for (double height : {1.18, 1.8, 2.05}) {
		auto   body = human(models, {.height = height});
		Bounds all  = body->bounds();
		EXPECT_NEAR(all.low.y, -height / 2, 0.01) << height;
		EXPECT_LT(all.high.y, height / 2 + 0.04) << height;
	}
}

TEST(Human, bends_forward_with_a_level_head) {
	Models models;
	auto   body = human(models, {.stoop = 10});
	EXPECT_LT((body->find("Spine")->at() + turn_matrix(body->find("Spine")->turn()) * Vec3{0, 1, 0}).z, 0);
	EXPECT_DOUBLE_EQ(body->find("Neck")->turn().x, -body->find("Spine")->turn().x);
}

TEST(Villager, looks_the_same_every_day) {
	Models models;
	auto   shirt = [](Node& body) { return body.find("Spine")->children()[0]->as<MeshNode>()->material; };
	for (const char* role : {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty", "wander"}) {
		auto one = villager(models, role, "npc_7"), two = villager(models, role, "npc_7");
		EXPECT_EQ(one->number("foot_offset"), two->number("foot_offset")) << role;
		EXPECT_EQ(shirt(*one), shirt(*two)) << role;
		EXPECT_NEAR(one->find("Spine")->parent()->number("foot_offset"), -one->find("LegL")->bounds().moved(placement(one->find("LegL")->at(), Vec3{0}, Vec3{1})).low.y, 0.01);
		EXPECT_TRUE(one->child("LegL")) << "by this NPCs know their model";
	}
	EXPECT_DOUBLE_EQ(villager(models, "job", "any")->number("foot_offset"), 0.93);
}

TEST(Villager, without_a_name_is_a_man_or_a_woman) {
	Models models;
	int    women = 0;
	for (int stall = 0; stall < 8; stall++) women += villager(models, "shop", "market_7_" + std::to_string(stall))->find("Skirt") != nullptr;
	EXPECT_GT(women, 1);
	EXPECT_LT(women, 7);
}

TEST(Horse, swings_four_legs_and_stands_on_its_hooves) {
	Models models;
	auto   body = horse(models, {0.5, 0.36, 0.24});
	for (const char* leg : {"LegFL", "LegFR", "LegBL", "LegBR"}) {
		ASSERT_TRUE(body->child(leg)) << leg;
		EXPECT_EQ(body->child(leg)->at().x < 0, leg[4] == 'L') << leg;
		EXPECT_EQ(body->child(leg)->at().z < 0, leg[3] == 'F') << leg;
	}
	EXPECT_NEAR(body->bounds().low.y, 0, 1e-9);
}
