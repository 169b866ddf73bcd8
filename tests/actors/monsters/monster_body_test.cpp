#include "den.h"

#include "actors/sight.h"
#include "core/random.h"

#include <gtest/gtest.h>

// Against somebody who only stands there. Steps are counted from the moment in which the monster sees them, and must be
// the same in every build.
TEST(MonsterBody, each_kind_strikes_in_its_own_time) {
	struct { const char* ai; double from; std::vector<int> strikes; } cases[] = {
		{"melee", 2, {123, 220, 317}}, {"ranged", 7, {161, 258, 355}}, {"charger", 9, {120, 253, 350}}};
	for (auto& c : cases) {
		Den   d;
		auto& wolf = d.monster(d.record("forest_wolf", c.ai), {0, 0, -c.from});
		std::vector<int> strikes;
		wolf.hit_player.connect([&](MonsterBody& who) {
			EXPECT_EQ(who.victim.get(), d.body);
			strikes.push_back(d.steps());
		});
		d.run(6);
		EXPECT_EQ(strikes, c.strikes) << c.ai;
	}
}

TEST(MonsterBody, notices_whoever_comes_near_and_forgets_who_is_far) {
	Den   d;
	auto& wolf = d.monster(d.record("forest_wolf", "melee"), {0, 0, -15});
	d.run(0.2);
	EXPECT_FALSE(wolf.hunting());
	d.body->warp_to({0, 0.9, -2.5});
	d.run(0.3);
	EXPECT_TRUE(wolf.hunting());
	EXPECT_NEAR(wolf.world_at().z, -15, 0.3);  // it has noticed the player, but doesn't walk yet
	d.run(1.5);
	EXPECT_GT(wolf.world_at().z, -12);
	d.body->warp_to({0, 0.9, 60});
	d.run(0.1);
	EXPECT_FALSE(wolf.hunting());
}

// A strong player throws a monster back by nearly 5 m with each stroke, and a sword reaches farther than claws. The
// monster must get to strike all the same.
TEST(MonsterBody, strikes_back_at_who_holds_the_button) {
	for (int difficulty : {1, 3, 6, 10}) {
		Den     d({0, 0, 8});
		Monster record    = d.record("mine_goblin", "melee", 1000000);
		record.difficulty = difficulty;
		auto& boss        = d.monster(record, {0, 0, -2}, {{0, 0, 0}, 16.8});
		int   strikes = 0, strokes = 0;
		boss.hit_player.connect([&](MonsterBody&) { strikes++; });
		d.body->facts.weapon          = "sword";
		d.body->facts.attack_interval = Combat::attack_interval("sword");
		d.body->hit_monster.connect([&](Node*) {
			boss.knockback(d.body->world_at(), 40);
			boss.take_damage(40);
			strokes++;
		});
		d.input.push(mouse_down({0, 0}));
		while (strokes < 50 && d.steps() < 60 * 120) {
			d.look_at(boss);
			d.run(0.05);
		}
		EXPECT_GE(strikes, 3) << difficulty;
	}
}

// An ordinary monster falls after three to six blows, so it must begin to answer after the first one.
TEST(MonsterBody, answers_the_first_blow_before_it_falls) {
	for (const char* shape : {"dagger", "sword", "axe", "greatsword"}) {
		Den     d({0, 0, 7});
		Monster record = d.record("burrow_mole", "melee", 1000000);
		record.poise   = 3;
		auto&  mole    = d.monster(record, {0, 0, 0}, {{0, 0, 0}, 30});
		double struck = -1, answered = -1;
		auto   now = [&] { return d.steps() / 60.0; };
		mole.hit_player.connect([&](MonsterBody&) { answered = answered < 0 ? now() : answered; });
		d.body->facts.weapon          = shape;
		d.body->facts.attack_interval = Combat::attack_interval(shape);
		d.body->hit_monster.connect([&](Node*) {
			struck = struck < 0 ? now() : struck;
			mole.knockback(d.body->world_at(), 30);
			mole.take_damage(30, Poise::of_hit(shape));
		});
		d.press(Key::W);
		d.input.push(mouse_down({0, 0}));
		while (answered < 0 && d.steps() < 60 * 6) {
			d.look_at(mole);
			d.run(0.05);
		}
		EXPECT_GE(struck, 0) << shape;
		EXPECT_GE(answered, 0) << shape;
		EXPECT_LE(answered - struck, 0.9) << shape;
	}
}

// A boss must strike a player who stands just outside its ground: beside open ground, and in the corner of its hall. It
// must not strike through the door of the hall.
TEST(MonsterBody, reaches_who_stands_at_its_rim) {
	const Leash meadow{{0, 0, 0}, 9}, hall = Leash::hall({0, 0, 0}, {8, 5});
	struct { Leash leash; Vec3 prey; int strikes; } cases[] = {{meadow, {0, 0, 10.5}, 3}, {hall, {8.7, 0, 5.7}, 3}, {hall, {0, 0, 9.5}, 0}};
	for (auto& c : cases) {
		Den   d(c.prey);
		auto& boss    = d.monster(d.record("orc_king", "melee"), {0, 0, 0}, c.leash);
		int   strikes = 0;
		boss.hit_player.connect([&](MonsterBody&) { strikes++; });
		d.run(10);
		if (c.strikes) EXPECT_GE(strikes, c.strikes) << c.prey.x;
		else EXPECT_EQ(strikes, 0) << c.prey.x;
		EXPECT_LE(c.leash.beyond(boss.world_at()), 0.001) << c.prey.x;
	}
}

// Its place in the ring round the player may lie behind it.
TEST(MonsterBody, comes_near_enough_to_shoot_from_any_place) {
	Monster dragon = Den::record("flame_dragon", "ranged");
	dragon.range   = 10;
	for (int slot = 0; slot < 24; slot++) {
		Den   d;
		auto& boss    = d.monster(dragon, {0, 0, -13});
		int   strikes = 0;
		boss.slot     = slot;
		boss.hit_player.connect([&](MonsterBody&) { strikes++; });
		d.run(10);
		EXPECT_GT(strikes, 0) << slot;
	}
}

TEST(MonsterBody, gains_back_what_somebody_out_of_reach_takes) {
	Den   d({0, 0, 14});
	auto& boss = d.monster(d.record("orc_king", "melee", 1000), {0, 0, 5}, {{0, 0, 0}, 6});
	d.run(3);
	boss.take_damage(300);
	EXPECT_EQ(boss.hp, 700);
	d.run(8);
	EXPECT_GT(boss.hp, 950);
}

TEST(MonsterBody, walls_stop_strikes_and_bolts) {
	for (const char* ai : {"melee", "ranged"}) {
		Den d;
		d.wall({0, 1.5, -1.1}, {8, 3, 0.3});
		auto& goblin  = d.monster(d.record("mine_goblin", ai), {0, 0, -2.1}, {{0, 0, -2.1}, 0.5});
		int   strikes = 0;
		goblin.hit_player.connect([&](MonsterBody&) { strikes++; });
		d.run(6);
		EXPECT_EQ(strikes, 0) << ai;
	}
}

TEST(MonsterBody, goes_round_what_stops_its_blows) {
	for (const char* ai : {"melee", "ranged", "charger"})
		for (double width : {1.5, 3.0, 5.0, 2.2}) {  // the last wall has two side walls: a pocket that is open only behind the monster
			Den d;
			d.wall({0, 1.5, -1.1}, {width, 3, 1});
			if (width == 2.2)
				for (double side : {-1.1, 1.1}) d.wall({side, 1.5, -2.3}, {0.4, 3, 2.4});
			auto& goblin = d.monster(d.record("mine_goblin", ai), {0, 0, -2.3});
			int   hits = 0, through = 0;
			bool  winds_up = false;
			goblin.hit_player.connect([&](MonsterBody&) { hits++; });
			d.run(16, 60, [&] {
				if (!std::exchange(winds_up, goblin.winding_up()) && winds_up) through += !sees(d.scene, goblin.world_at() + Vec3{0, 1.1, 0}, d.body->world_at() + Vec3{0, 0.9, 0});
			});
			EXPECT_GE(hits, 3) << ai << " " << width;
			EXPECT_LE(through, 1) << ai << " " << width;  // it may wind up once although a wall is between them, because it doesn't look in every step
		}
}

TEST(MonsterBody, a_charge_goes_where_it_was_aimed) {
	for (bool steps_aside : {false, true}) {
		Den   d;
		auto& boar = d.monster(d.record("wild_boar", "charger"), {0, 0, -9});
		int   hits = 0;
		boar.hit_player.connect([&](MonsterBody& who) { hits += who.charging(); });
		d.run(1.2);  // the boar has seen the player, and has half wound up
		if (steps_aside) d.body->warp_to({4, 0.9, 0});
		d.run(1);
		EXPECT_EQ(hits, steps_aside ? 0 : 1);
	}
}

TEST(MonsterBody, a_pack_takes_turns) {
	Den  d;
	std::vector<int> strikes;
	for (int i = 0; i < 10; i++)
		d.monster(d.record("forest_wolf", "melee"), {std::cos(i * 0.63) * 3, 0, std::sin(i * 0.63) * 3}).hit_player.connect([&](MonsterBody&) { strikes.push_back(d.steps()); });
	d.run(10);
	ASSERT_GE(strikes.size(), 10u);
	for (size_t i = 1; i < strikes.size(); i++) EXPECT_GE(strikes[i] - strikes[i - 1], 22) << i;
}

TEST(MonsterBody, who_falls_asleep_keeps_nobody_waiting) {
	Den   d;
	auto& sleepy = d.monster(d.record("forest_wolf", "melee"), {0, 0, -2});
	for (int i = 0; i < 600 && !sleepy.winding_up(); i++) d.run(1 / 60.0);
	ASSERT_TRUE(sleepy.winding_up());
	sleepy.sleep(true);
	int   strikes = 0;
	d.monster(d.record("forest_wolf", "melee"), {0, 0, 2}).hit_player.connect([&](MonsterBody&) { strikes++; });
	d.run(6);
	EXPECT_GE(strikes, 2);
}

TEST(MonsterBody, a_summoner_calls_as_many_as_it_may) {
	Den     d;
	Monster shaman = d.record("goblin_shaman", "summoner");
	shaman.summons = "mine_goblin";
	shaman.summon_max = 2;
	auto& caller = d.monster(shaman, {0, 0, -7});
	caller.summon_requested.connect([&](MonsterBody& who, std::string whom, Vec3 where) {
		EXPECT_EQ(whom, "mine_goblin");
		auto& minion   = d.monster(d.record(whom, "melee"), where);
		minion.belongs = MonsterBody::ToSummoner;
		minion.respawn = 0;
		who.minions.emplace_back(minion);
	});
	d.run(25);
	EXPECT_EQ(caller.minions.size(), 2u);
	size_t nodes = size_t(d.scene.node_count());
	caller.minions[0]->take_damage(1000);
	d.run(1);
	EXPECT_LT(size_t(d.scene.node_count()), nodes);  // nothing of the monster may be left in the scene
}

TEST(MonsterBody, the_dead_are_left_alone_until_they_are_back) {
	Den   d;
	auto& wolf  = d.monster(d.record("forest_wolf", "melee", 30), {0, 0, -5});
	int   falls = 0;
	wolf.died.connect([&](MonsterBody&) { falls++; });
	EXPECT_FALSE(wolf.take_damage(10));
	EXPECT_TRUE(wolf.take_damage(50));
	EXPECT_FALSE(wolf.take_damage(50));
	EXPECT_TRUE(d.scene.group("monster").empty());
	d.run(1);
	EXPECT_FALSE(wolf.visible);
	d.run(4.9);
	EXPECT_TRUE(wolf.dead());
	d.run(0.3);
	EXPECT_TRUE(!wolf.dead() && wolf.visible && wolf.hp == 30 && falls == 1);
	EXPECT_EQ(d.scene.group("monster").size(), 1u);
}

TEST(MonsterBody, tells_how_it_fares_while_it_is_hurt) {
	Den   d;
	auto& wolf = d.monster(Den::record("wolf", "melee", 40), {0, 0, -4});
	auto* told = wolf.find_as<LabelNode>("Health");
	EXPECT_FALSE(told->visible);
	wolf.take_damage(15);
	EXPECT_TRUE(told->visible && wolf.child("Bar")->visible);
	EXPECT_EQ(told->text, "25 / 40");
	wolf.take_damage(90);
	EXPECT_FALSE(told->visible);
}

TEST(MonsterBody, reels_when_its_poise_breaks) {
	Den   d;
	auto& wolf  = d.monster(d.record("forest_wolf", "melee", 1000), {0, 0, -2});
	int   times = 0, strikes = 0;
	wolf.staggered.connect([&](MonsterBody&) { times++; });
	wolf.hit_player.connect([&](MonsterBody&) { strikes++; });
	d.run(1.6);  // winding up
	wolf.take_damage(0, 1000);
	d.run(3.3);
	EXPECT_TRUE(wolf.reeling() && times == 1 && strikes == 0);
	d.run(0.4);
	EXPECT_FALSE(wolf.reeling());
}

TEST(MonsterBody, is_pushed_by_the_blow) {
	struct { double damage, mult, up; Vec3 push; } cases[] = {
		{0, 1, 0, {6, 0, 0}}, {10, 1, 0, {11, 0, 0}}, {100, 1, 0, {16, 0, 0}}, {100, 2, 0, {32, 0, 0}}, {5, -1, 10, {0, 7, 0}}};
	for (auto& c : cases) EXPECT_LT(glm::distance(MonsterBody::knock({3, 5, 1}, {1, 0, 1}, c.damage, c.mult, c.up), c.push), 1e-9) << c.damage;
	EXPECT_EQ(MonsterBody::knock(Vec3{0}, Vec3{0}, 0), (Vec3{0, 0, 6}));
}

TEST(MonsterBody, strolls_round_what_stands_in_its_way) {
	Den d({0, 0, 300});
	for (int i = 0; i < 30; i++) d.wall({std::cos(i * 2.4) * (3 + i * 0.5), 1, std::sin(i * 2.4) * (3 + i * 0.5)}, {2, 2, 2});
	std::vector<MonsterBody*> pack;
	for (int i = 0; i < 8; i++) pack.push_back(&d.monster(d.record("forest_wolf", "melee"), {i * 1.7 - 6, 0, 19}, {{0, 0, 0}, 22}));
	std::vector<Vec3> last(pack.size());
	std::vector<double> still(pack.size()), longest(pack.size());
	d.run(240, 60, [&] {
		for (size_t i = 0; i < pack.size(); i++) {
			still[i]   = flat_distance(pack[i]->world_at(), last[i]) > 0.004 ? 0 : still[i] + 1 / 60.0;
			longest[i] = std::max(longest[i], still[i]);
			last[i]    = pack[i]->world_at();
		}
	});
	for (double s : longest) EXPECT_LT(s, 8);  // a pause is 4.2 s at most
}

TEST(MonsterBody, a_copy_goes_where_its_host_says) {
	Den   d;
	auto& wolf = d.monster(d.record("forest_wolf", "melee", 100), {0, 0, -5});
	wolf.sleep(true);
	wolf.follow_host(true);  // without this it would never wake up
	wolf.net_apply({6, 0.6, -9}, 1, 40, 120);
	d.run(1);
	EXPECT_LT(glm::distance(wolf.world_at(), Vec3(6, 0.6, -9)), 0.01);
	EXPECT_TRUE(wolf.hp == 40 && wolf.hp_max == 120 && std::abs(wolf.turn().y - 1) < 0.01);
	wolf.net_vanish();
	d.run(0.1);
	EXPECT_TRUE(wolf.dead() && !wolf.visible);
	wolf.net_apply({1, 0.6, 1}, 1, 30, -5);
	EXPECT_TRUE(!wolf.dead() && wolf.visible && wolf.hp == 1);
	wolf.net_apply({NAN, 0, 0}, 1, 30, 30);
	d.run(0.1);
	EXPECT_TRUE(std::isfinite(wolf.world_at().x));
}

// Records that somebody may make in the workshop: the monster may be odd, but nothing worse may happen.
TEST(MonsterBody, bears_any_record) {
	Random dice(3);
	for (int i = 0; i < 60; i++) {
		Den         d;
		auto        odd = [&] { double v[] = {0, -1, 1, 1e9, -1e9, 3}; return v[dice.whole(0, 5)]; };
		const char* kinds[] = {"melee", "ranged", "charger", "summoner", "dancer"};
		Monster     record = d.record(i % 3 ? "mine_goblin" : "", kinds[dice.whole(0, 4)], int64_t(odd()));
		record.level        = int(odd());
		record.difficulty   = int(odd());
		record.poise        = int(odd());
		record.range        = odd();
		record.bolt_speed   = odd();
		record.charge_speed = odd();
		record.summon_max   = int(odd());
		record.summons      = i % 2 ? record.id : "nobody";
		auto& who = d.monster(record, {0, 0, -6}, {{0, 0, 0}, odd()});
		d.run(8);
		who.take_damage(int64_t(odd()), odd());
		who.knockback(d.body->world_at(), odd(), odd(), odd());
		d.run(3);
		Vec3 at = who.world_at();
		EXPECT_TRUE(std::isfinite(at.x + at.y + at.z) && glm::length(at) < 1000) << i;
	}
}
