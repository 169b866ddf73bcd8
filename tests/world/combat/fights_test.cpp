#include "fighter.h"

#include "engine/ui/painter.h"
#include "rules/character/buffs.h"
#include "rules/combat/crit.h"
#include "rules/combat/ultimate.h"

#include "rules/life/daily_tasks.h"
#include "rules/life/roulette.h"
#include "screens/menu/window_memory.h"

#include <gtest/gtest.h>

// What blows have painted over the scene.
static std::vector<Painter::Vertex> signs(Fight& f) {
	f.ui.layout();
	Painter painter;
	painter.begin(f.font, f.ui.size(), 1);
	for (auto& layer : f.ui.layers())
		for (auto& sign : layer->children())
			if (auto* canvas = dynamic_cast<Canvas*>(sign.get()); canvas && layer->order == Layers::UNDER_WATER) canvas->draw(painter);
	return painter.vertices();
}

TEST(Fights, a_rabbit_falls_and_pays) {
	Fight f;
	auto& rabbit = f.monster("grass_rabbit", {0, 0, -2.4});
	int64_t slain = 0;
	f.w.fights.slain.connect(f.w, [&](MonsterBody& who) { slain += who.data.id == "grass_rabbit"; });
	for (int i = 0; i < 200 && !slain; i++) f.fight(rabbit);
	EXPECT_EQ(slain, 1);
	EXPECT_TRUE(f.who.state.exp > 0 && f.heard(" EXP") && f.w.fights.kills.streak.n == 1);
	EXPECT_GT(f.game.ultimate.charge(), Ultimate::GAIN_KILL);
}

TEST(Fights, whom_one_fights_is_seen_through_ones_own_back) {
	struct { double ahead, aside; bool shows; } cases[] = {{1.2, 0, true}, {1.5, 1.5, false}, {-2.4, 0, false}, {12, 0, false}};  // m
	for (auto [ahead, aside, shows] : cases) {
		Fight f;
		for (auto& other : f.w.monsters.all()) other->remove_later();
		f.monster("grass_rabbit", {aside, 0, -ahead}, 1000);
		f.run(20);
		EXPECT_EQ(f.w.stage.scene.foe_shows, shows) << ahead << " " << aside;
	}
}

TEST(Fights, a_crowd_holds_nobody_in_a_corner) {
	Fight f;
	auto& archer = f.monster("grass_rabbit", {0, 0, -14}, 1000);
	f.w.fights.hurt.struck(archer);
	f.run(1);
	constexpr float ARC_RED = 0.92f;
	double          lowest  = 0;
	for (auto& corner : signs(f))
		if (corner.r == ARC_RED) lowest = std::max<double>(lowest, corner.y);
	EXPECT_TRUE(lowest > 0 && lowest < f.ui.size().y / 2) << "the red arc tells where the arrow came from";
	f.run(60);

	const double far = f.w.monsters.from_me(archer.world_at());
	f.input.push(key_down(Key::W));
	for (int i = 0; i < 10; i++) {  // twice a second, as many strike together
		f.who.refresh_hp(true);
		f.w.fights.hurt.struck(archer);
		f.run(30);
	}
	EXPECT_LT(f.w.monsters.from_me(archer.world_at()), far - 2) << "who walks gets on";
}

TEST(Fights, pays_a_quarter_more_where_it_is_hot_today) {
	WholeWorld w;
	Player&    who = w.game.player;
	auto exp_for = [&](const std::string& zone) {
		who.reset_all();  // begins anew each time, so that the drops of both kills are the same
		w.world->fights.kills.streak = {};
		who.state.save_seed = 7;
		w.world->fights.kills.grant({.monster = "orc_raider", .zone = zone});
		return Leveling::total_exp_for(who.state.level) + who.state.exp;
	};
	std::string hot = DailyTasks::hot_zone(Roulette::today(w.game.clock, who.state), w.game.data.zones);
	EXPECT_NEAR(double(exp_for(hot)), exp_for("nowhere") * DailyTasks::HOT_ZONE_EXP, 2);
}

TEST(Fights, whoever_falls_wakes_in_the_village) {
	Fight f;
	auto  told = [&] {  // in large letters
		const auto all = signs(f);
		return std::any_of(all.begin(), all.end(), [](auto& corner) { return corner.source == 1; });
	};
	int   fell = 0;
	f.w.fights.fell.connect(f.w, [&] { fell++; });
	f.who.state.exp = 3;
	f.who.take_quest();
	auto& wolf    = f.monster("forest_wolf", {0, 0, -2});
	wolf.data.atk = 100000;
	f.w.fights.kills.streak.bump(f.w.fights.kills.now());
	for (int i = 0; i < 10 && f.who.hp > 0; i++) f.run(30);
	EXPECT_TRUE(fell == 1 && f.who.hp == 0 && told());
	EXPECT_EQ(f.w.fights.kills.streak.n, 0) << "the dead hunt on";
	f.who.gain_exp(100000);  // as if an arrow that was still flying had killed something
	f.who.heal(50);
	EXPECT_EQ(f.who.hp, 0);
	f.run(60 * 3);
	EXPECT_TRUE(f.who.hp == f.who.hp_max && f.heard("마을에서 눈을 떴다") && !told());
	EXPECT_LT(flat_distance(f.w.stage.body.world_at(), Village::REVIVE_POINT), 3);
	EXPECT_FALSE(f.w.stage.body.input_locked);
	EXPECT_FALSE(f.w.hud.desk.memory.destination.name.empty()) << "nobody shows the way back to the quest";
	wolf.remove_later();
}

TEST(Fights, another_save_ends_the_wait_for_a_revival) {
	Fight f;
	Json  before = f.who.to_save();
	f.who.take_damage(1000000);
	f.run(30);
	f.who.from_save(before);
	f.w.warps.go(f.spot);
	f.run(60 * 3);
	EXPECT_FALSE(f.heard("눈을 떴다"));
	EXPECT_LT(flat_distance(f.w.stage.body.world_at(), f.spot), 3);
}

TEST(Fights, the_fallen_may_press_what_they_like) {
	Fight f;
	f.who.state.name = "가람별빛";
	f.game.ultimate.add(100);
	f.run(60 * 2);
	auto& sheep = f.monster("meadow_sheep", {2, 0, -2}, 1000);
	f.who.take_damage(1000000);
	f.run(1);
	for (Key key : {Key::R, Key::Q, Key::Num1, Key::Num2, Key::Num3, Key::E, Key::Space, Key::I, Key::Escape, Key::H, Key::Escape, Key::F5, Key::Enter}) {
		f.input.tap(key);
		f.click();
		f.run(3);
		EXPECT_EQ(f.who.hp, 0) << int(key);
	}
	EXPECT_EQ(sheep.hp, sheep.hp_max) << "the dead don't strike";
	f.w.session.save_before_end();  // the player closes the game while they lie dead
	f.run(60 * 4);
	EXPECT_EQ(f.who.hp, f.who.hp_max);
	EXPECT_LT(flat_distance(f.w.stage.body.world_at(), Village::REVIVE_POINT), 3);
	ASSERT_TRUE(f.w.session.reload());
	f.run(60);
	EXPECT_GT(f.who.hp, 0);
	EXPECT_LT(flat_distance(f.w.stage.body.world_at(), Village::REVIVE_POINT), 3);
}

TEST(Fights, a_caller_falls_with_its_minions) {
	Fight f;
	auto& shaman = f.monster("goblin_shaman", {0, 0, -7}, 500);
	f.who.refresh_hp(true);
	for (int i = 0; i < 20 && shaman.minions.empty(); i++) {
		f.who.refresh_hp(true);
		f.run(60);
	}
	ASSERT_FALSE(shaman.minions.empty());
	int paid = 0;
	f.w.fights.slain.connect(f.w, [&](MonsterBody&) { paid++; });
	size_t minions = shaman.minions.size();
	shaman.take_damage(1000000);
	EXPECT_EQ(size_t(paid), minions + 1);
}

TEST(Fights, the_ultimate_sweeps_all_but_those_behind_walls) {
	Fight f;
	f.game.ultimate.add(100);
	auto& near = f.monster("treant", {5, 0, 0}, 1000000);
	auto& far  = f.monster("treant", {18, 0, 0}, 1000000);
	f.input.tap(Key::R);
	f.run(60);
	EXPECT_LT(near.hp, near.hp_max);
	EXPECT_EQ(far.hp, far.hp_max);
	EXPECT_LT(f.game.ultimate.charge(), 50);

	auto& next = f.monster("treant", {5, 0, 0}, 1000000);
	f.game.ultimate.add(100);
	f.input.tap(Key::R);
	f.run(60);
	EXPECT_LT(next.hp, next.hp_max) << "it works only once";
}

TEST(Fights, a_held_key_makes_no_strobe_of_ultimates) {
	Fight f;
	int   ultimates = 0;
	f.game.ultimate.fired.connect([&](std::string) { ultimates++; });
	for (int frame = 0; frame < 170; frame++) {
		f.game.ultimate.add(100);  // as the owner, whose gauge is always full
		f.input.push(key_down(Key::R));
		f.run(1);
	}
	EXPECT_EQ(ultimates, 3);
}

// Twenty livers for the village chief, with the club that everybody starts with.
TEST(Fights, the_first_errand_can_be_done) {
	Fight f;
	NpcBody* chief = f.w.villagers.find("village_chief");
	f.w.talks.talk_to(chief);
	ASSERT_EQ(f.who.active_quest.target, "rabbit_liver");
	// Which monsters glitter changes each day: on this day it is always the same one.
	f.who.state.daily.day = 30'000;
	for (auto& one : f.w.monsters.all()) one->parent()->remove_later();
	f.run(1);
	f.w.warps.go(f.w.stage.terrain.snap({-30, 0, 98}), PI);
	int falls = 0;
	f.w.fights.fell.connect(f.w, [&] { falls++; });
	double minutes = 0;
	for (; minutes < 15 && f.who.count_of("rabbit_liver") < 20; minutes += 0.1 / 60) {
		// Whoever hunts us comes first, then the nearest rabbit.
		MonsterBody* prey = nullptr;
		auto         rank = [&](MonsterBody& one) { return f.w.monsters.away(one.world_at()) + (one.hunting() ? 0 : one.data.id == "grass_rabbit" ? 100 : 1000); };
		for (auto& one : f.w.monsters.all())
			if (!one->dead() && (!prey || rank(*one) < rank(*prey))) prey = one.get();
		if (f.who.hp * 2 < f.who.hp_max) f.input.tap(Key::Num2);
		if (prey) f.fight(*prey);
		else f.run(6);
	}
	EXPECT_LT(minutes, 10);
	EXPECT_LE(falls, 1);
	f.w.warps.go(chief->world_at() + forward_minus_z(chief->turn().y) * 2.0);  // from behind one would pick his pocket
	f.w.talks.talk_to(chief);
	EXPECT_TRUE(f.heard("퀘스트 완료!") && f.who.active_quest.empty());
}

TEST(Fights, keep_their_small_print) {
	Fight f;
	Hits& hits   = f.w.fights.hits;
	auto& goblin = f.monster("mine_goblin", {0, 0, -3}, 100000);
	EXPECT_EQ(hits.weigh(Hits::Dive, goblin, 100).damage, 100);
	goblin.take_damage(0, 1e6);
	EXPECT_EQ(hits.weigh(Hits::Dive, goblin, 100).damage, 150) << "reeling";
	int lucky = 0;
	for (int blow = 0; blow < 400; blow++) lucky += hits.weigh(Hits::Swing, goblin, 100).lucky;
	EXPECT_NEAR(lucky, 400 * Crit::chance(f.who.weapon_shape(), 0), 15);
	goblin.remove_later();

	for (const char* item : {"carrot", "potion_small"}) f.who.add_item(item);
	f.who.state.bag_slots = {{}, {"carrot", 1}, {"potion_small", 1}};
	f.who.hp = 1;
	f.input.tap(Key::Num2);
	f.run(3);
	EXPECT_TRUE(f.who.count_of("carrot") == 0 && f.who.count_of("potion_small") == 1) << "eats from its own place";

	constexpr int64_t UNHURT = 1'000'000;
	f.who.hp = f.who.hp_max = UNHURT;
	auto&   boar = f.monster("wild_boar", {0, 0, -9});
	int64_t felt = 0;
	boar.hit_player.connect([&](MonsterBody& by) {
		if (by.charging()) felt = UNHURT - f.who.hp;
		f.who.hp = UNHURT;
	});
	for (int i = 0; i < 60 * 10 && !felt; i++) f.run(1);
	EXPECT_EQ(felt, rounded(1.6 * double(Combat::monster_damage(boar.data, f.who.level(), f.who.gear_def(), f.who.defense_power())))) << "run down";
	boar.remove_later();

	auto exp_for = [&](MonsterBody::Belongs belongs) {
		f.who.reset_all();
		f.who.state.save_seed   = 7;
		f.w.fights.kills.streak = {};
		auto& orc   = f.monster("orc_raider", {0, 0, -5}, 100);
		orc.belongs = belongs;
		orc.take_damage(1000000);
		return double(Leveling::total_exp_for(f.who.state.level) + f.who.state.exp);
	};
	const double whole = exp_for(MonsterBody::ToZone);
	EXPECT_NEAR(exp_for(MonsterBody::ToSummoner), whole * 0.35, 3) << "called for help";

	f.game.buffs.add("strength", 100);
	f.who.take_damage(1000000);
	f.run(60 * 3);
	EXPECT_EQ(f.game.buffs.remain("strength"), 0) << "the dead keep their blessings";
}
