#include "../by_keys.h"

#include <gtest/gtest.h>

#include "actors/people/npc_body.h"
#include "rules/gear/upgrade.h"
#include "rules/life/daily_tasks.h"
#include "rules/life/fishing.h"
#include "rules/life/market.h"
#include "rules/life/pet.h"
#include "rules/life/shop.h"
#include "rules/sky/game_time.h"
#include "screens/menu/window_memory.h"
#include "screens/menu/windows.h"
#include "world/village/paving.h"
#include "world/village/village.h"

namespace {

ByKeys& player() {
	static ByKeys one;
	return one;
}

}  // namespace

TEST(DayOut, a_rod_a_lake_and_the_first_fish) {
	ByKeys& w    = player();
	MapSite lake = w.site("healing");
	w.go(Fishing::dock_middle(lake) + Vec3{0, 1.5, -2});  // at the tip of the dock
	w.tap(Key::F);
	EXPECT_TRUE(w.heard("낚싯대가 없어!"));
	w.who.wallet.gold = 40;
	ASSERT_TRUE(Shop::buy(w.who, w.game.data.items["fishing_rod"]));
	w.who.equip_item("fishing_rod");  // a rod that the player holds counts as well as one in the bag

	w.tap(Key::F);
	ASSERT_TRUE(w.world->fishing.line_out());
	w.tap(Key::Enter);
	EXPECT_TRUE(w.heard("너무 일찍 당겼어!"));
	for (int casts = 0; casts < 30 && w.who.state.stat("fish_caught") == 0; casts++) {
		w.tap(Key::F);
		for (int i = 0; i < 600 && w.game.fishing.line() != Fishing::Line::Bite; i++) w.run(1);
		w.tap(casts % 2 ? Key::F : Key::Enter);  // both pull
	}
	EXPECT_EQ(w.who.state.stat("fish_caught"), 1);
	EXPECT_TRUE(std::any_of(w.who.inventory.begin(), w.who.inventory.end(), [&](auto& row) { return w.game.data.items[row.first].type == "fish"; }));
	EXPECT_FALSE(w.world->fishing.line_out());

	w.tap(Key::F);
	w.go(lake.center + Vec3{0, 1, 50});
	EXPECT_TRUE(w.heard("낚시터에서 멀어졌다."));
	EXPECT_FALSE(w.world->stage.body.line_out);
}

TEST(DayOut, ones_own_back_never_hides_the_float) {
	ByKeys& w    = player();
	MapSite lake = w.site("healing");
	w.who.equipment[GearSlot::Hand] = "fishing_rod";
	for (double side : {-0.8, 0.8}) {
		w.go(Fishing::dock_middle(lake) + Vec3{side, 1.5, -2});
		w.tap(Key::F);
		const Node* afloat = w.world->stage.root().child("Float");
		ASSERT_TRUE(afloat);
		EXPECT_LT(side * (afloat->world_at().x - lake.center.x), 0) << "on the player's side";
		w.tap(Key::Enter);
	}
}

TEST(DayOut, one_walks_onto_the_dock) {
	ByKeys& w    = player();
	MapSite lake = w.site("healing");
	w.go(Fishing::dock_middle(lake) + Vec3{0, 1.5, 6.5}, 0);
	w.input.push(key_down(Key::W));
	w.look(70);
	w.input.push(key_up(Key::W));
	w.look();
	const Vec3 at = w.world->stage.body.world_at();
	EXPECT_LT(at.z, Fishing::dock_middle(lake).z + 2);
	EXPECT_NEAR(at.y - PlayerBody::HEIGHT / 2 - w.world->terrain.site_height(lake.center), 0.425, 0.06);
}

TEST(DayOut, the_talk_key_does_what_the_sign_says) {
	ByKeys&     w    = player();
	PlayerBody& body = w.world->stage.body;
	NpcBody&    npc  = *w.world->villagers.find("alchemist");
	const Vec3  home = npc.world_at();
	auto read_signs  = [&] {
		body.promised.reset();
		for (int i = 0; i < 60 && !body.promised; i++) w.run(1);
	};
	w.who.equipment[GearSlot::Hand] = "fishing_rod";
	w.go(Fishing::dock_middle(w.site("healing")) + Vec3{0, 1.5, -2});
	read_signs();  // "낚시하기"
	npc.world_at(body.world_at() + Vec3{0, 0, 2});
	w.tap(Key::Enter);
	EXPECT_TRUE(w.world->fishing.line_out()) << "she came after the sign was read";
	w.tap(Key::Enter);

	read_signs();  // her name
	npc.world_at(body.world_at() + Vec3{0, 0, 5});
	w.tap(Key::Enter);
	EXPECT_TRUE(w.world->hud.windows.is_open());
	EXPECT_FALSE(w.world->fishing.line_out());
	w.tap(Key::Escape);
	npc.world_at(home);
}

TEST(DayOut, fells_trees_stroke_by_stroke) {
	ByKeys& w = player();
	const Gatherable* tree = nullptr;
	for (auto& one : w.world->zones.gatherables())
		if (one.kind == "wood" && one.zone == "rabbit_meadow") tree = &one;
	ASSERT_TRUE(tree);
	w.go(tree->node->world_at() + Vec3{1.6, 1, 0});
	EXPECT_TRUE(w.world->stage.root().child("decor_rabbit_meadow")->visible) << "bushes, stones and flowers";
	w.who.inventory = {{"woodcutter_axe", 1}, {"rusty_sword", 1}};
	w.tap(Key::F);
	EXPECT_TRUE(w.heard("도끼를 손에 들어야 해!"));
	w.who.equip_item("woodcutter_axe");
	for (int i = 0; i < 5; i++) {
		EXPECT_TRUE(tree->node->visible) << i;
		w.tap(Key::F);
	}
	EXPECT_FALSE(tree->node->visible);
	EXPECT_EQ(w.who.state.stat("gathered_wood"), 1);
	EXPECT_GE(w.who.inventory.size(), 2u);

	for (int second = 0; second < 65; second++) {  // the player is healed meanwhile, because rabbits attack them
		w.who.refresh_hp(true);
		w.world->stage.body.warp_to(tree->node->world_at() + Vec3{0, 1, 0});
		w.run(2, 0.5);
	}
	EXPECT_FALSE(tree->node->visible) << "it came back round somebody";
	for (int second = 0; second < 90 && !tree->node->visible; second++) {  // the tree only comes back when the rabbits have gone home
		w.who.refresh_hp(true);
		w.world->stage.body.warp_to(w.world->terrain.snap(tree->node->world_at() + Vec3{0, 0, -30}, 1));
		w.run(60);
	}
	EXPECT_TRUE(tree->node->visible);
	for (int i = 0; i < 60 && w.world->stage.body.input_locked; i++) w.tap(Key::Escape), w.run(30);  // the chief may have come to talk: Escape ends that
	EXPECT_FALSE(w.world->stage.body.input_locked);
}

TEST(DayOut, cooks_at_the_alchemists_and_sells_at_the_merchants) {
	ByKeys& w = player();
	w.world->hud.desk.memory.craft_tabs["alchemist"] = "food";  // looked at last
	w.who.wallet.gold = 20;
	w.who.inventory   = {{"potato", 3}, {"log_oak", 1}};
	auto talk_to = [&](const char* id) {
		const Node& npc = *w.world->villagers.find(id);
		for (int frames : {90, 2}) {  // twice, because the villager may turn round meanwhile, and offers something else to a player behind her
			const Vec3 at = npc.world_at() + forward_minus_z(npc.turn().y) * 1.8;
			w.world->warps.go(at, Warp::face_yaw(at, npc.world_at()));
			w.look(frames);
		}
		w.tap(Key::Enter);
	};
	const std::string skewer = w.game.data.items.name_of("baked_potato_skewer");
	talk_to("alchemist");
	ASSERT_TRUE(w.choose(skewer));
	EXPECT_EQ(w.who.count_of("baked_potato_skewer"), 2) << join(w.toasts, "\n");
	EXPECT_EQ(w.who.wallet.gold, 15);
	w.tap(Key::Escape);
	EXPECT_FALSE(w.world->hud.windows.is_open());

	talk_to("potion_seller");
	w.tap(Key::Up);
	ASSERT_TRUE(w.choose("팔기", Key::Right));
	ASSERT_TRUE(w.choose("전부(2)"));
	EXPECT_EQ(w.who.count_of("baked_potato_skewer"), 0);
	EXPECT_GT(w.who.wallet.gold, 15);
	w.tap(Key::Escape);
}

TEST(DayOut, eats_and_drinks_from_the_empty_places) {  // which show what the bag has
	ByKeys& w = player();
	w.who.inventory = {{"crucian_stew", 1}, {"potion_small", 1}};
	w.who.hp        = 1;
	w.look(30);
	const double speed = w.world->stage.body.speed;
	w.world->wishes.food_requested();
	EXPECT_EQ(w.who.count_of("crucian_stew"), 0);
	w.look(30);
	EXPECT_GT(w.world->stage.body.speed, speed) << "this dish makes one faster";
	w.who.hp = 1;
	w.world->wishes.potion_requested();
	EXPECT_EQ(w.who.count_of("potion_small"), 0);
}

TEST(DayOut, rents_a_stall_and_sells) {
	ByKeys& w = player();
	w.who.state.clock = 6.1 * GameTime::DAY_SECONDS;
	w.who.wallet.gold = 250;
	w.who.inventory   = {{"pumpkin", 2}};
	w.go(Village::HALL_OF_FAME + Vec3{0, 1, 0.7});  // a stall's counter is behind it
	EXPECT_TRUE(w.heard("오늘은 장날!"));
	w.tap(Key::F);
	EXPECT_EQ(w.world->hud.windows.title(), "명예의 전당");
	w.tap(Key::Escape);
	w.go(Village::HALL_OF_FAME + Vec3{0, 1, -0.6});
	w.toasts.clear();
	w.tap(Key::F);
	EXPECT_EQ(w.who.wallet.gold, 250) << "nobody pays without having been asked";
	w.agree();
	ASSERT_GE(Market::rented_slot(w.who.state), 0) << join(w.toasts, "\n");
	EXPECT_EQ(w.who.wallet.gold, 50);
	ASSERT_TRUE(Market::stock(w.who, "pumpkin", 2));
	w.run(130, 0.1);
	EXPECT_EQ(w.who.wallet.gold, 50 + Market::price_of(w.game.data.items["pumpkin"]));

	w.who.state.clock = 7.1 * GameTime::DAY_SECONDS;
	w.look();
	EXPECT_EQ(w.who.count_of("pumpkin"), 1);
	EXPECT_FALSE(w.world->stage.root().child("MarketDay"));
}

TEST(DayOut, the_smith_breaks_or_raises) {
	ByKeys& w = player();
	w.who.wallet.gold = 1'000'000;
	w.who.inventory   = {{"upgrade_stone", 999}};
	w.who.equipment[GearSlot::Hand] = "rusty_sword";
	for (int i = 0; i < 200 && w.who.state.stat("upgrade_breaks") == 0; i++) {
		w.who.state.plus_slots[GearSlot::Hand] = {"rusty_sword", 10};
		w.world->wishes.upgrade_requested("rusty_sword", GearSlot::Hand);
	}
	EXPECT_EQ(w.who.equipment[GearSlot::Hand], "");
	EXPECT_EQ(w.who.state.stat("upgrade_breaks"), 1);
}

TEST(DayOut, pets_stand_on_the_ground_and_follow_whoever_plays) {
	ByKeys& w = player();
	auto count = [&] {
		int pets = 0;
		w.world->stage.root().each([&](Node& node) { pets += node.name == "Pet"; });
		return pets;
	};
	w.game.pets.hatch(w.who.state, "dragonet");
	w.go({0, 1, 30});
	EXPECT_EQ(count(), 1);
	Node& pet = *w.world->stage.root().child("Pet");
	EXPECT_NEAR(pet.world_at().y, w.world->stage.body.ground(pet.world_at().x, pet.world_at().z), 0.3);
	EXPECT_LT(pet.bounds().size().y, 1.3) << "a young dragon is small";
	ASSERT_TRUE(w.world->session.start_new());
	w.look();
	EXPECT_EQ(count(), 0);
}

TEST(DayOut, whoever_rode_rides_on_after_loading) {
	ByKeys& w = player();
	w.who.state.name = "기수";
	w.who.add_item("horse_whistle");
	w.go({0, 1, 30});
	w.world->wishes.mount_requested();
	ASSERT_TRUE(w.world->stage.body.riding);
	ASSERT_TRUE(w.world->session.save());
	EXPECT_TRUE(w.heard("저장 완료"));
	w.tap(Key::F);
	EXPECT_FALSE(w.world->stage.body.riding);
	EXPECT_FALSE(w.world->stage.body.child("Horse"));
	ASSERT_TRUE(w.world->session.reload());
	w.look();
	EXPECT_TRUE(w.world->stage.body.riding);
	EXPECT_GT(w.world->stage.body.speed, PlayerBody::RUN_SPEED);
	EXPECT_EQ(w.who.state.attend.stamps, 1);  // and the player got a stamp for coming back today
	w.tap(Key::F);
}

TEST(DayOut, the_wheel_of_the_day_keeps_away_from_monsters) {
	ByKeys& w     = player();
	Stage&  stage = w.world->stage;
	w.go({0, 1, 30});
	for (bool alone : {false, true}) {
		auto& wolf = stage.monsters.make(w.game.data.monsters["grass_rabbit"], stage.terrain.snap({0, 0, 22}, 0), {}, stage.root());
		if (alone) wolf.remove_now();
		w.look(60);
		w.world->daily.offer_wheel();
		w.look(100);
		EXPECT_EQ(w.world->hud.windows.is_open(), alone);
		if (!alone) wolf.remove_now();
	}
	w.tap(Key::Escape);
}

TEST(DayOut, pays_what_it_says_for_the_tasks_of_the_day) {
	ByKeys& w = player();
	w.who.state.level = 50;
	w.who.state.tasks = {};
	w.look(60);
	const int64_t before = w.who.state.exp;
	int64_t       told   = 0;
	for (auto& task : DailyTasks::today_tasks(w.who.state.tasks.day, w.who.state)) {
		w.who.bump(task.stat, task.goal);
		told += task.reward_exp;
	}
	w.look(60);
	EXPECT_GE(w.who.state.exp, before + told);
}

TEST(DayOut, a_newcomer_stamps_the_card_by_hand) {
	ByKeys& w = player();
	w.who.state.attend = {};
	const int64_t potions = w.who.count_of("potion_small");
	w.world->hud.windows.open(attendance_window(w.world->hud.desk));
	ASSERT_TRUE(w.choose("오늘 도장 찍기"));
	EXPECT_EQ(w.who.state.attend.stamps, 1);
	EXPECT_EQ(w.who.count_of("potion_small"), potions + 1);
	w.tap(Key::Escape);
}
