#include "field.h"

#include <gtest/gtest.h>

namespace {

struct Fight : Field {
	std::vector<Node*> hits, extras;
	std::vector<bool>  swings;

	explicit Fight(const std::string& weapon) {
		body->facts.weapon          = weapon;
		body->facts.attack_interval = Combat::attack_interval(weapon);
		body->hit_monster.connect([this](Node* who) { hits.push_back(who); });
		body->hit_monster_extra.connect([this](Node* who, double) { extras.push_back(who); });
		body->attack_swung.connect([this](bool at) { swings.push_back(at); });
	}
};

}  // namespace

TEST(PlayerAttacks, the_blow_lands_in_the_middle_of_the_swing) {
	Fight f("sword");
	Node& wolf = f.creature("monster", {0.3, 0, -2.5});
	f.creature("monster", {0, 0, 2});
	f.click();
	f.run(0.05);
	EXPECT_EQ(f.swings, std::vector{true});
	EXPECT_TRUE(f.hits.empty());
	f.run(0.1);
	EXPECT_EQ(f.hits, std::vector{&wolf});
	f.run(1);
	EXPECT_EQ(f.hits.size(), 1u);
}

TEST(PlayerAttacks, whoever_has_just_run_away_turns_round_to_strike) {
	Fight f("sword");
	f.press(Key::S);
	f.run(0.5);
	f.release(Key::S);
	EXPECT_LT(std::cos(f.body->body_yaw()), -0.9);
	f.click();
	f.run(0.1);
	EXPECT_GT(std::cos(f.body->body_yaw()), 0.9);
}

TEST(PlayerAttacks, with_nobody_ahead_one_strikes_who_bites_from_behind) {
	Fight f("axe");
	f.creature("monster", {-1, 0, 2.9});
	Node& wolf = f.creature("monster", {1, 0, 2});
	f.click();
	f.run(0.3);
	EXPECT_EQ(f.hits, std::vector{&wolf});
	EXPECT_LT(std::cos(f.body->body_yaw()), -0.5);
}

TEST(PlayerAttacks, whoever_steps_back_far_enough_is_missed) {
	struct { double to; size_t hits; } cases[] = {{-4.6, 1}, {-5.2, 0}};
	for (auto [to, hits] : cases) {
		Fight f("sword");
		Node& wolf = f.creature("monster", {0, 0, -3});
		f.click();
		f.run(0.05);
		wolf.world_at({0, 0.9, to});
		f.run(0.3);
		EXPECT_EQ(f.hits.size(), hits) << to;
	}
}

TEST(PlayerAttacks, a_roll_or_a_horse_takes_the_blow_back) {
	for (bool rolls : {true, false}) {
		Fight f("greatsword");
		f.creature("monster", {0, 0, -2});
		f.click();
		f.run(0.05);
		if (rolls) f.tap(Key::E);
		else f.body->set_riding(true);
		f.run(0.5);
		f.body->set_riding(false);
		f.tap(Key::Q);  // a skill, whose swing must not land the blow that was broken off
		f.run(1);
		EXPECT_TRUE(f.hits.empty()) << rolls;
	}
}

TEST(PlayerAttacks, wide_blades_strike_several_in_the_order_they_came) {
	Fight f("greatsword");
	Node& second = f.creature("monster", {1, 0, -2.8});
	Node& first  = f.creature("monster", {0, 0, -1.5});
	Node& third  = f.creature("monster", {-1, 0, -2.5});
	f.creature("monster", {0, 0, 1.5});
	f.creature("monster", {0, 0, -9});
	f.click();
	f.run(0.5);
	EXPECT_EQ(f.hits, std::vector{&first});
	EXPECT_EQ(f.extras, (std::vector{&second, &third}));
}

TEST(PlayerAttacks, walls_stop_blades_and_arrows) {
	for (const char* weapon : {"sword", "spear", "bow"}) {
		Fight f(weapon);
		f.creature("monster", {0, 0, -2.5});
		auto& wall = f.scene.root().make<StaticBody>("Wall", std::vector{Collider::box({6, 4, 0.4})}, Vec3{0, 2, -1.2});
		f.click();
		f.run(1.5);
		EXPECT_TRUE(f.hits.empty()) << weapon;
		wall.solid(false);
		f.click();
		f.run(1.5);
		EXPECT_EQ(f.hits.size(), 1u) << weapon;
	}
}

TEST(PlayerAttacks, arrows_follow_their_target) {
	Fight f("bow");
	Node& wolf = f.creature("monster", {0, 0, -12});
	f.click();
	f.run(0.2);
	EXPECT_TRUE(f.hits.empty());
	wolf.world_at({3, 0.9, -12});
	f.run(0.8);
	EXPECT_EQ(f.hits, std::vector{&wolf});
	f.click();
	f.run(0.2);
	wolf.remove_now();
	f.run(3);
	EXPECT_EQ(f.hits.size(), 1u);
}

TEST(PlayerAttacks, whoever_holds_a_bow_drawn_hits_from_as_far_as_it_reaches) {
	Fight f("bow");
	f.creature("monster", {0, 0, -12.5});
	f.input.push(mouse_down({0, 0}));
	f.run(3);
	EXPECT_GE(f.hits.size(), 5u);
}

TEST(PlayerAttacks, holding_strikes_again_and_a_press_too_early_waits) {
	Fight f("sword");
	f.input.push(mouse_down({0, 0}));
	f.run(0.38 * 4 + 0.1);
	f.input.push(mouse_up({0, 0}));
	EXPECT_EQ(f.swings.size(), 5u);
	f.run(1);
	f.click();
	f.run(0.2);
	f.click();
	f.run(0.3);
	EXPECT_EQ(f.swings.size(), 7u);

	f.run(1);
	for (int i = 0; i < 2; i++) {  // pressed by a finger or a gamepad, and let go before the next frame
		f.input.press(Action::Attack);
		f.input.release(Action::Attack);
		f.run(0.25);
	}
	f.run(0.3);
	EXPECT_EQ(f.swings.size(), 9u);

	int skills = 0;
	f.body->used_skill.connect([&] { skills++; });
	f.run(1);
	f.click();
	f.run(0.1);
	f.tap(Key::Q);  // pressed 0.28 s too early, so it is forgotten
	f.run(1);
	EXPECT_EQ(skills, 0);
	f.click();
	f.run(0.2);
	f.tap(Key::Q);
	f.run(0.5);
	EXPECT_EQ(skills, 1);
}

TEST(PlayerAttacks, the_owners_skills_flash_three_times_a_second_at_most) {
	struct { double interval; int skills; } cases[] = {{Combat::OWNER_ATTACK_INTERVAL, 9}, {0.25, 11}};  // others are as fast as their weapon
	for (auto& c : cases) {
		Fight f("dagger");
		f.body->facts.attack_interval = c.interval;
		int skills = 0;
		f.body->used_skill.connect([&] { skills++; });
		f.run(2.9, 60, [&] { f.press(Key::Q); });
		EXPECT_EQ(skills, c.skills) << c.interval;
	}
}

TEST(PlayerAttacks, a_plunge_tells_how_deep_it_fell) {
	Fight  f("sword");
	double fallen = -1;
	f.body->plunge_landed.connect([&](double m) { fallen = m; });
	f.press(Key::Space);
	f.run(0.2);
	f.click();
	f.run(0.05);
	EXPECT_FALSE(f.body->plunging);  // a player who still rises strikes an ordinary blow
	f.run(0.4);
	f.body->warp_to({0, 8.9, 0});
	f.run(0.15);
	f.click();
	f.run(1);
	EXPECT_NEAR(fallen, 8, 0.05);

	f.body->warp_to({0, 30, 0});
	f.run(0.5);
	f.click();
	f.run(0.05);
	f.body->warp_to({0, 0.9, 0});
	f.run(0.5);
	EXPECT_LT(fallen, 0.5);  // being moved from one place to another doesn't count as falling
}

TEST(PlayerAttacks, the_eating_arm_rises_chews_and_comes_down) {
	EXPECT_NEAR(PlayerAttacks::eat_arm_angle(0), 0, 1e-9);
	EXPECT_NEAR(PlayerAttacks::eat_arm_angle(0.5), -1.75, 1e-9);
	EXPECT_NEAR(PlayerAttacks::eat_arm_angle(1), 0, 1e-9);
}
