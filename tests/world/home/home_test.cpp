#include "../by_keys.h"

#include <gtest/gtest.h>

#include "rules/home/building.h"
#include "rules/home/farming.h"
#include "rules/home/realty.h"
#include "rules/social/jail.h"

namespace {

struct Owner : ByKeys {
	MapSite     lake = site("healing");
	Vec3        plot = Realty::plot_origin(lake, world->terrain);
	std::string land = Realty::land_id(lake.chunk);

	Land& mine() { return who.state.lands[land]; }
	Vec3  on_plot() { return world->stage.body.world_at() - Vec3{0, PlayerBody::HEIGHT / 2, 0} - plot; }
	void  look_at(const Vec3& on_plot) {
		PlayerCamera& camera = world->stage.body.camera;
		Vec3 way = glm::normalize(plot + on_plot - camera.at());
		camera.yaw(std::atan2(-way.x, -way.z));
		camera.look({0, std::asin(camera.forward().y) - std::asin(way.y)});
		look(10);
	}
	void  stand(double x, double y, double z, double yaw = 0) { go(plot + Vec3{x, y + 1, z}, yaw); }
};

Owner& owner() {
	static Owner one;
	return one;
}

}  // namespace

TEST(Home, is_bought_built_and_still_there_after_loading_upstairs) {
	Owner& w = owner();
	w.who.wallet.gold = 1500;
	w.stand(0, 0, -11);
	w.tap(Key::Enter);
	const int64_t purse = w.who.wallet.gold;
	w.agree();
	ASSERT_TRUE(Realty::owns(w.who.state, w.land)) << join(w.toasts, "\n");
	EXPECT_EQ(purse - w.who.wallet.gold, 1200);

	w.stand(0.5, 0, 0.5);
	EXPECT_NEAR(w.on_plot().y, 0, 0.1) << "one stands on the earth, not in it";
	w.tap(Key::B);
	ASSERT_TRUE(w.world->stage.body.build_mode);
	EXPECT_TRUE(contains(w.surroundings.block, "나무 판자"));
	w.world->wishes.blueprint_picked("hut");
	w.look(30);
	EXPECT_EQ(w.mine().blocks.size(), 85u);

	// The player stands on the roof and looks down: the new block goes on top of the roof, and the player stays there.
	w.stand(1.5, 4.2, -1.5);
	const Vec3 before = w.on_plot();
	EXPECT_NEAR(before.y, 4, 0.15);
	w.look_at(before + Vec3{0.3, 0, -0.4});
	w.input.press(Action::Attack);
	w.look();
	w.input.release(Action::Attack);
	w.look(20);
	EXPECT_EQ(w.mine().blocks.size(), 86u) << join(w.toasts, "\n");
	EXPECT_LT(glm::length(w.on_plot() - before), 1.6);
	w.tap(Key::B);
	EXPECT_FALSE(w.world->stage.body.build_mode);

	const Vec3 upstairs = w.on_plot();
	ASSERT_TRUE(w.world->session.save());
	w.go({0, 1, 20});
	ASSERT_TRUE(w.world->session.reload());
	w.look(60);
	EXPECT_NEAR(w.on_plot().y, upstairs.y, 0.15) << "fell through the roof";
	EXPECT_EQ(w.mine().blocks.size(), 86u);
}

TEST(Home, breaks_what_the_eye_rests_on_solid_or_not) {
	Owner& w = owner();
	w.mine().blocks = {{"0,0,-3", "lamp"}, {"0,0,-5", "stone"}, {"0,1,-5", "stone"}};
	w.who.state.seen_lands[w.land] = {};
	w.world->plots.renew(w.land);
	w.stand(0.5, 0, 0.5);
	w.world->stage.body.set_first_person(true);
	w.tap(Key::B);
	w.look_at({0.5, 0.5, -2.5});
	const int nodes = w.world->stage.scene.node_count();
	w.world->stage.body.build_remove();
	EXPECT_FALSE(w.mine().blocks.has("0,0,-3"));
	EXPECT_LT(w.world->stage.scene.node_count(), nodes) << "it still stands there";
	EXPECT_EQ(w.mine().blocks.size(), 2u);
	w.tap(Key::B);
	w.world->stage.body.set_first_person(false);
}

TEST(Home, holding_the_key_sows_and_reaps_a_row) {
	Owner& w = owner();
	w.mine().blocks.clear();
	w.world->plots.renew(w.land);
	w.who.inventory = {{"seed_carrot", 5}};
	auto walk = [&] {
		for (int cell = 0; cell < 5; cell++) {
			w.world->stage.body.warp_to(w.plot + Vec3{cell + 0.5, 1, 4.5});
			for (int i = 0; i < 4; i++) {
				Event held  = key_down(Key::G);
				held.repeat = cell + i > 0;
				w.input.push(held);
				w.look();
			}
		}
		w.input.push(key_up(Key::G));
		w.look();
	};
	w.toasts.clear();
	walk();
	EXPECT_EQ(w.mine().crops.size(), 5u);
	EXPECT_LE(w.toasts.size(), 2u) << join(w.toasts, "\n");

	for (auto& [cell, crop] : w.mine().crops) crop.at += 86400;  // as if the computer's clock had been set back
	w.look(200);
	for (auto& [cell, crop] : w.mine().crops) crop.at -= 1000;
	w.look(200);
	int plants = 0;
	w.world->stage.root().each([&](Node& node) { plants += node.name == "Crop"; });
	EXPECT_EQ(plants, 5);
	walk();
	EXPECT_EQ(w.who.count_of("carrot"), 10);
	EXPECT_TRUE(w.mine().crops.empty());
}

TEST(Home, a_press_beside_a_ripe_bed_reaps_it_and_holding_on_sows_again) {
	Owner& w = owner();
	w.who.inventory = {{"seed_carrot", 3}};
	w.mine().crops  = {{"1,0", {"seed_carrot", 0}}, {"2,0", {"seed_carrot", 0}}};
	w.stand(0.5, 0, 0.5);
	w.tap(Key::G);
	EXPECT_FALSE(w.mine().crops.has("1,0"));
	EXPECT_FALSE(w.mine().crops.has("0,0"));

	w.mine().crops = {{"0,0", {"seed_carrot", w.game.clock.unix_time()}}, {"1,0", {"seed_carrot", 0}}};
	w.tap(Key::G);
	EXPECT_FALSE(w.mine().crops.has("1,0")) << "a foot on a green bed is no reason to leave the golden one";
	EXPECT_TRUE(w.mine().crops.has("0,0"));

	w.mine().crops = {{"0,0", {"seed_carrot", 0}}, {"1,0", {"seed_carrot", 0}}};
	for (int i = 0; i < 3; i++) {
		w.input.push(key_down(Key::G));
		w.look();
	}
	w.input.push(key_up(Key::G));
	w.look();
	EXPECT_GT(w.mine().crops.get("0,0").at, 0) << "sown anew";
	EXPECT_EQ(w.mine().crops.get("1,0").at, 0) << "still ripe";
	w.mine().crops.clear();
}

TEST(Home, fingers_choose_the_seed_by_pressing_again) {
	Owner& w = owner();
	w.mine().crops.clear();
	w.who.inventory = {{"seed_carrot", 3}, {"seed_corn", 3}, {"seed_wheat", 3}};
	w.stand(0.5, 0, 0.5);
	w.game.platform.mobile = true;
	std::set<std::string> sown;
	for (int i = 0; i < 3; i++) {
		w.tap(Key::G);
		sown.insert(w.mine().crops.get("0,0").seed);
	}
	w.game.platform.mobile = false;
	EXPECT_EQ(sown.size(), 3u);
	EXPECT_EQ(w.who.count_of("seed_carrot") + w.who.count_of("seed_corn") + w.who.count_of("seed_wheat"), 8);
	w.mine().crops.clear();
}

TEST(Home, a_builder_who_wants_to_jump_away_gets_no_house) {
	Owner& w = owner();
	w.mine().blocks.clear();
	w.stand(0.5, 0, 0.5);
	w.tap(Key::B);
	auto jumps = [&](int pointer) {
		Event event   = key_down(Key::H);
		event.pointer = pointer;
		w.input.push(event);
		w.look();
		const bool list = w.world->hud.windows.is_open();
		w.world->hud.windows.close();
		w.look();
		return list;
	};
	EXPECT_TRUE(jumps(0)) << "that is written on the finger's button";
	EXPECT_TRUE(w.mine().blocks.empty());
	EXPECT_FALSE(jumps(MOUSE));
	EXPECT_FALSE(w.mine().blocks.empty()) << "the key puts up a house";
	w.world->stage.body.warp_to(w.plot + Vec3{0, 1, -20});
	EXPECT_TRUE(jumps(MOUSE)) << "off the land";
	w.mine().blocks.clear();
	w.go({0, 1, 20});
	EXPECT_FALSE(w.world->stage.body.build_mode) << "who has jumped away can strike there";
}

TEST(Home, nobody_builds_in_jail) {
	Owner& w = owner();
	w.stand(0.5, 0, 0.5);
	w.tap(Key::B);
	ASSERT_TRUE(w.world->stage.body.build_mode);
	w.game.jail.send("장난을 쳤다");
	w.look();
	EXPECT_FALSE(w.world->stage.body.build_mode);
	EXPECT_EQ(w.surroundings.block, "") << "the palette goes, too";
	w.game.jail.release();
	w.look();
}

TEST(Home, leaves_nothing_behind) {
	Owner& w = owner();
	w.mine().blocks = Building::blueprint_blocks(Building::blueprint_by_id("stone"));
	w.world->plots.renew(w.land);
	w.look(10);
	auto built = [&] {
		int nodes = 0;
		w.world->stage.root().each([&](Node& plot) {
			if (plot.name == "Plot") plot.each([&](Node&) { nodes++; });
		});
		return nodes;
	};
	const int before = built();
	EXPECT_GT(before, 0);
	for (int i = 0; i < 5; i++) {
		w.world->plots.renew(w.land);
		w.look();
	}
	EXPECT_LE(built(), before);
}

TEST(Home, survives_any_save) {
	Owner& w = owner();
	Land&  land = w.mine();
	land.blocks = {{"0,0,0", "castle@9"}, {"99,99,99", "plank"}, {"x", ""}};
	for (int i = 0; i < 10000; i++) land.blocks[std::to_string(i)] = "plank";
	land.crops = {{"1,1", {"forgotten", INT64_MAX}}, {"77,1", {"seed_carrot", 0}}, {"", {}}};
	w.world->plots.renew(w.land);
	w.look(200);
	land.blocks.clear();
	land.crops.clear();
	w.world->plots.renew(w.land);
}
