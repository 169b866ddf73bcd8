#include "whole_world.h"

#include <gtest/gtest.h>

#include "core/hangul.h"
#include "core/text.h"
#include "rules/combat/ultimate.h"
#include "rules/gear/durability.h"
#include "rules/home/realty.h"
#include "rules/life/fishing.h"
#include "rules/player/save_game.h"
#include "rules/social/chat.h"
#include "screens/hud/hud_lines.h"
#include "screens/menu/windows.h"
#include "world/village/signs.h"

namespace {

// Building a world takes a while: one for all tests here.
WholeWorld& whole() {
	static WholeWorld one;
	return one;
}

bool solid_below(World& world, const Vec3& at) {
	auto hit = world.stage.scene.ray(at, at - Vec3{0, 200, 0}, {&world.stage.body});
	return hit && std::abs(hit->at.y - world.stage.terrain.height(at.x, at.z)) < 0.6;
}

}  // namespace

TEST(World, stands_with_its_people_when_the_title_comes) {
	World& world = *whole().world;
	PlayerBody& body = world.stage.body;
	EXPECT_TRUE(body.on_floor());
	EXPECT_NEAR(body.at().y, 0.9 + 0.3, 0.35);  // the body stands on the paving and hasn't sunk into it
	for (auto& npc : world.stage.game.data.npcs) EXPECT_TRUE(world.villagers.find(npc.id)) << npc.id;
}

TEST(World, has_ground_wherever_one_arrives_in_the_same_frame) {
	World& world = *whole().world;
	for (Vec3 to : {Vec3{2000, 0, -300}, Vec3{-1500, 0, 1700}, Vec3{0, 2, 19}}) {
		world.warps.go(to, {}, false);
		EXPECT_TRUE(solid_below(world, {to.x, 100, to.z})) << to.x;
	}
}

TEST(World, lights_its_lamps_at_dusk) {
	WholeWorld& w = whole();
	auto burning = [&] {
		int lit = 0;
		w.world->stage.root().each([&](Node& node) { lit += node.name == "Lamp" && node.visible; });
		return lit;
	};
	auto glow = [&] {  // how strongly the glass of a street lamp glows
		double energy = 0;
		w.world->stage.root().find("StreetLamp")->each([&](Node& node) {
			if (auto* mesh = node.as<MeshNode>()) energy = std::max(energy, mesh->material->emission_energy);
		});
		return energy;
	};
	w.set_time(0, 12);
	w.run(2);
	EXPECT_EQ(burning(), 0);
	EXPECT_LT(glow(), 0.3);
	w.set_time(0, 19.8);
	w.run(2);
	EXPECT_EQ(burning(), 21);  // eight on the plaza, two torches at each hall, one where each road leaves
	EXPECT_GT(glow(), 1);
}

TEST(World, hides_the_screens_for_a_photo_only) {
	WholeWorld& w       = whole();
	Layer&      hud     = w.ui.layer(Layers::HUD);
	double      on_film = 1;
	w.frame.after_drawn(w.ui, 1, [&] { on_film = hud.opacity; });
	w.input.tap(Key::F12);
	w.run(1);
	EXPECT_EQ(on_film, 0);
	EXPECT_EQ(hud.opacity, 1);
}

TEST(World, shows_no_names_through_walls) {
	World&   world = *whole().world;
	NpcBody& chief = *world.villagers.find("village_chief");
	Node*    name  = chief.find("Sign");
	struct { Vec3 eye; bool hidden; } cases[] = {
		{{0, 3, -14}, false},   // seen through the open door
		{{0, 2.4, -33}, false}, // in the hall
		{{14, 3, -24}, true},   // round its corner
		{{0, 3, -50}, true},
	};
	for (auto& c : cases) {
		hide_covered_signs(world.stage.scene, c.eye, &world.stage.body);
		EXPECT_EQ(name->as<LabelNode>()->hidden, c.hidden) << c.eye.x << " " << c.eye.z;
	}
}

TEST(World, shows_names_through_cloth_that_is_not_drawn) {
	WholeWorld& w    = whole();
	LabelNode&  name = add_sign(w.world->stage.root(), "", {0, 2.4, 14});
	for (double x : {0, 30}) {  // the player stands before a stall, and the eye behind it; or elsewhere
		w.world->warps.go({x, 1, 20});
		hide_covered_signs(w.world->stage.scene, {0.3, 2.9, 24.6}, &w.world->stage.body);
		EXPECT_EQ(name.hidden, x == 30) << x;
	}
	name.remove_now();
}

TEST(World, draws_less_while_frames_are_slow_until_the_player_chooses_anew) {
	WholeWorld& w     = whole();
	Stage&      stage = w.world->stage;
	w.game.platform.auto_gfx = true;
	for (int i = 0; i < 200; i++) w.world->graphics.tick(0.04);
	w.game.platform.auto_gfx = false;
	EXPECT_LT(stage.gfx.render_scale, 0.8);
	EXPECT_LT(stage.quality.decoration, 0.8);
	w.game.platform.gfx_changed(w.game.platform.light_gfx);
	EXPECT_EQ(stage.gfx.render_scale, w.game.platform.gfx_preset().render_scale);
	EXPECT_EQ(stage.quality.decoration, 1);
}

TEST(World, builds_on_as_the_player_chooses) {
	WholeWorld& w        = whole();
	Platform&   platform = w.game.platform;
	const bool  light    = platform.light_gfx;
	platform.toggle_gfx();
	EXPECT_EQ(w.world->stage.models.light, !light);
	EXPECT_EQ(w.world->stage.quality.lightest, !light);
	platform.toggle_gfx();
	EXPECT_EQ(w.world->stage.models.light, light);
}

TEST(World, gets_the_players_name_wrong) {
	WholeWorld& w = whole();
	w.game.player.state.name = "가람";
	w.toasts.clear();
	w.world->talks.talk_to(w.world->villagers.find("village_chief"));
	ASSERT_FALSE(w.toasts.empty());  // the first message is the greeting; the chief's errand may come after it
	EXPECT_FALSE(contains(w.toasts[0], "가람"));
	EXPECT_TRUE(contains(w.toasts[0], "군."));
}

TEST(World, tells_at_whom_the_talk_key_is_aimed) {
	WholeWorld& w     = whole();
	NpcBody&    chief = *w.world->villagers.find("village_chief");
	auto name = [&] { return chief.find_as<LabelNode>("Sign")->text; };
	w.world->warps.go(chief.world_at() + Vec3{0, 0, 2}, 0);
	w.run(30);
	EXPECT_EQ(name(), chief.npc_name + " [Enter]");
	w.world->warps.go({0, 0, 30}, 0);
	w.run(30);
	EXPECT_EQ(name(), chief.npc_name);
}

TEST(World, uses_a_skill_and_lets_it_rest) {
	WholeWorld& w = whole();
	ASSERT_TRUE(w.world->session.start_new());
	for (const char* answer : {"허공을 갈랐다", "쉬는 중"}) {
		w.input.tap(Key::Q);
		w.run(40);
		EXPECT_TRUE(contains(w.toasts.back(), answer)) << w.toasts.back();
	}
}

TEST(World, lets_old_talk_fade_until_somebody_writes) {
	WholeWorld& w    = whole();
	ChatLine&   chat = w.world->stage.hud.chat;
	auto shown = [&] {  // the last line of the chat, and how opaque it is
		for (auto& layer : w.ui.layers())
			for (auto& child : layer->children())
				if (auto* label = dynamic_cast<Label*>(child.get()); label && contains(*label->text, "옛말")) return label->opacity;
		return -1.0;
	};
	w.game.chat.hear({"가람", "옛말"});
	w.run(1);
	for (auto [seconds, clearly] : {std::pair{10, 1.0}, {60, 0.0}}) {
		w.game.clock.advance(seconds);
		w.run(10);
		EXPECT_EQ(shown(), clearly);
	}
	chat.open();
	w.run(10);
	EXPECT_EQ(shown(), 1);
	chat.close();
}

TEST(World, comes_back_from_a_save_at_the_same_place_hour_and_season) {
	WholeWorld& w = whole();
	ASSERT_TRUE(w.world->session.start_new());
	w.game.player.state.name = "저장이";
	w.set_time(3, 21);
	PlayerBody& body = w.world->stage.body;
	w.world->warps.go({420, 0, -300}, 2.5);
	w.game.player.kill_monster("grass_rabbit");  // the first one is a feat
	w.run(60);
	Vec3    place = body.at();
	double  clock = w.game.player.state.clock;
	int64_t gold  = w.game.player.wallet.gold;
	w.game.player.active_quest = ActiveQuest(*w.game.data.quests.begin());
	ASSERT_TRUE(w.world->session.save());

	w.world->warps.go({0, 0, 30}, 0);
	w.world->hud.set_destination({});
	w.set_time(1, 9);
	w.game.player.state.name = "딴사람";
	EXPECT_FALSE(w.world->session.load("7"));  // there is no such save, so the present character plays on
	EXPECT_EQ(w.game.player.state.name, "딴사람");
	ASSERT_TRUE(w.world->session.reload());
	EXPECT_EQ(w.game.player.state.clock, clock);
	w.run(60);
	EXPECT_NEAR(w.world->sky.snow_line(), -2, 0.1);
	EXPECT_LT(glm::distance(body.at(), place), 0.5);
	EXPECT_NEAR(body.cam_yaw(), 2.5, 0.01);
	EXPECT_EQ(w.world->hud.desk.memory.destination.name, "") << "a guide that was turned off stays off";
	EXPECT_EQ(w.game.player.wallet.gold, gold) << "a feat was paid again";

	w.game.player.wallet.gold++;
	w.run(42, 0.5);  // nobody asks for it, but every 20 s the game saves
	w.game.saves.settle();
	EXPECT_EQ(SaveGame::load_from(w.game.saves.slot_path(w.game.saves.current_slot))["wallet"]["gold"].whole(), gold + 1);
}

TEST(World, gives_a_new_character_nothing_of_the_last_one) {
	WholeWorld& w    = whole();
	PlayerBody& body = w.world->stage.body;
	Chunk       land{3, 0};
	ASSERT_TRUE(w.world->session.start_new());
	w.game.player.state.lands[Realty::land_id(land)].kind = "healing";
	w.world->sites.pin_lands();
	w.game.ultimate.add(50);
	ASSERT_TRUE(w.game.player.use_skill());
	body.set_first_person(true);

	ASSERT_TRUE(w.world->session.start_new());
	EXPECT_FALSE(w.world->stage.map.is_pinned(land));
	EXPECT_EQ(w.game.ultimate.charge(), 0);
	EXPECT_EQ(w.game.player.current_skill_cd(), 0);
	EXPECT_FALSE(body.first_person);
}

TEST(World, lets_one_play_on_when_there_is_no_room_for_another) {
	WholeWorld& w     = whole();
	SaveGame&   saves = w.game.saves;
	ASSERT_TRUE(w.world->session.start_new());
	w.game.player.state.name = "남은이";
	std::string slot = saves.current_slot;
	std::vector<std::string> filled;
	SafeFile::make_folder(w.user + "/saves");  // the folder doesn't exist yet when this test runs alone
	for (std::string next; !(next = saves.next_slot_id()).empty(); filled.push_back(next)) ASSERT_TRUE(SafeFile::store(saves.slot_path(next), "{}"));
	EXPECT_FALSE(w.world->session.start_new());
	EXPECT_EQ(w.game.player.state.name, "남은이");
	EXPECT_EQ(saves.current_slot, slot);
	for (auto& id : filled) SafeFile::remove(saves.slot_path(id));
}

TEST(World, announces_a_season_that_comes_and_none_that_is_loaded) {
	WholeWorld& w = whole();
	constexpr double SEASON = Season::SEASON_DAYS * GameTime::DAY_SECONDS;
	struct { double clock; bool told; } cases[] = {{1.5 * SEASON, false}, {2 * SEASON - 0.1, true}, {3.5 * SEASON, false}};
	for (auto& c : cases) {
		w.game.player.state.clock = c.clock;
		w.toasts.clear();
		w.run(90);
		EXPECT_EQ(holds(w.toasts, Season::look(Season::current(w.game.player.state.clock)).notice), c.told) << c.clock;
	}
}

TEST(World, asks_before_it_goes_back_to_the_save) {
	WholeWorld& w = whole();
	ASSERT_TRUE(w.world->session.start_new());
	w.game.player.state.name = "물음이";
	w.game.player.wallet.gold = 7;
	ASSERT_TRUE(w.world->session.save());
	auto press = [&](Key key) { w.input.tap(key); w.run(2); w.ui.layout(); };

	struct { std::vector<Key> keys; int64_t gold; } cases[] = {{{Key::F9, Key::Escape, Key::Enter}, 900}, {{Key::Enter}, 900}, {{Key::F9, Key::Enter}, 900}, {{Key::F9, Key::Up, Key::Enter}, 7}};
	for (auto& c : cases) {
		w.game.player.wallet.gold = 900;
		w.run(25);  // an Enter that follows another one within 0.35 s wouldn't count in a new window
		for (Key key : c.keys) press(key);
		EXPECT_EQ(w.game.player.wallet.gold, c.gold);
	}

	press(Key::T);  // while the player writes, keys only write letters
	ASSERT_TRUE(w.world->stage.hud.chat.is_open());
	press(Key::F9);
	EXPECT_FALSE(w.world->stage.hud.windows.is_open());
	w.world->stage.hud.chat.close();
}

TEST(World, never_writes_over_what_another_window_has_saved) {
	WholeWorld& w     = whole();
	SaveGame&   saves = w.game.saves;
	auto gold_in = [&](const std::string& slot) { return SaveGame::load_from(saves.slot_path(slot))["wallet"]["gold"].whole(-1); };
	auto slots   = [&] { return saves.slot_ids().size(); };
	auto play_in_another_window = [&](int64_t gold) {
		saves.settle();  // else what this window is still writing might come between
		Game other({PACKAGE_DIR, w.user}, w.hardware);
		ASSERT_TRUE(other.saves.load(other.player, saves.current_slot));
		other.player.wallet.gold = gold;
		other.saves.save(other.player.to_save());
	};
	ASSERT_TRUE(w.world->session.start_new());
	w.world->warps.go(Village::REVIVE_POINT);
	w.run(60);
	w.game.player.state.name  = "두창이";
	w.game.player.wallet.gold = 1;
	ASSERT_TRUE(w.world->session.save());
	std::string first = saves.current_slot;
	size_t      taken = slots();

	// The character was only played on in the other window. Nothing was done here that could get lost, so no second
	// slot is needed.
	play_in_another_window(50);
	w.run(200);
	w.world->session.save_before_end();
	EXPECT_EQ(slots(), taken);
	EXPECT_EQ(gold_in(first), 50);

	w.run(2);  // the question can be read
	w.input.tap(Key::Y);
	w.run(2);
	EXPECT_EQ(w.game.player.wallet.gold, 50);

	// The character was played on in both windows, so each version gets a slot.
	w.game.player.wallet.gold = 51;
	play_in_another_window(60);
	EXPECT_FALSE(w.world->session.save());
	w.run(2);
	w.input.tap(Key::N);
	w.run(2);
	EXPECT_EQ(gold_in(first), 60);
	EXPECT_EQ(gold_in(saves.current_slot), 51);
	EXPECT_EQ(slots(), taken + 1);

	// The same when the game is being closed, and nobody can answer the question.
	w.game.player.wallet.gold = 52;
	play_in_another_window(70);
	w.world->session.save_before_end();
	EXPECT_EQ(gold_in(saves.current_slot), 52);
	EXPECT_EQ(slots(), taken + 2);
}

TEST(World, finds_no_dungeon_that_is_still_hidden) {
	WholeWorld& w = whole();
	ASSERT_TRUE(w.world->session.start_new());
	for (auto& [id, found] : {std::pair{"rabbit_den", true}, {"server_room", false}}) {
		const DungeonDef* dungeon = w.game.data.dungeons.find(id);
		w.world->warps.go({dungeon->x, 0, dungeon->z});
		w.run(60);
		EXPECT_EQ(Warp::is_found(w.game.player.state.warps, std::string("dungeon_") + id), found) << id;
	}
	w.world->warps.go(Village::REVIVE_POINT);
	w.run(60);
}

TEST(World, tells_much_without_one_line_lying_over_another) {
	WholeWorld& w   = whole();
	Hud&        hud = w.world->stage.hud;
	w.game.player.state.name = "가나다라 마바사아 자차카타";
	for (int i = 0; i < 6; i++) w.game.chat.hear({"이름이 긴 사람", "말이 많아서 한 줄로는 모자라고 두 줄은 되어야 하는 그런 이야기를 또 한다."});
	hud.set_mission({"할 일", "하나", "둘", "셋", "넷", "다섯"});
	Random dice;
	w.game.fishing.begin(1e12, dice);  // shows the notice of a fishing line that waits for a bite
	for (Vec2 size : {Vec2{1280, 720}, {1920, 1080}, {800, 600}, {1168, 540}, {540, 1168}}) {
		w.window.resize(size);
		w.game.platform.mobile = std::min(size.x, size.y) < 600;
		w.game.platform.mobile ? hud.chat.open() : hud.chat.close();
		for (const char* text : {"짧은 말", "두 줄은 되어야 다 들어가는 제법 긴 알림이 왔다."}) w.world->stage.toast(text);
		for (int i = 0; i < 3; i++) w.run(7), w.ui.layout();
		std::vector<const Element*> shown;
		for (auto& layer : w.ui.layers())
			if (layer->order == Layers::HUD)
				for (auto& child : layer->children()) {
					auto* label = dynamic_cast<const Label*>(child.get());
					if (child->visible && !(label && label->text->empty())) shown.push_back(child.get());
				}
		EXPECT_GE(shown.size(), 5u);
		for (auto* one : shown)
			for (auto* other : shown)
				EXPECT_TRUE(one == other || one->on_screen().common(other->on_screen()).empty()) << size.x << " × " << size.y;
	}
	hud.chat.close();
	w.game.platform.mobile = false;
	hud.set_mission({});
	w.game.fishing.stop();
}

TEST(World, knows_land_that_was_visited_and_leads_to_ones_own) {
	WholeWorld& w     = whole();
	World&      world = *w.world;
	Player&     who   = w.game.player;
	MapSite     lake;
	for (Chunk chunk : WorldMap::chunks_around({}, 4))
		if (lake.kind != "healing") lake = world.stage.map.site_for(chunk);
	std::string land = Realty::land_id(lake.chunk), way = Warp::land_warp_id(land);

	who.hp = who.hp_max - 10;
	w.toasts.clear();
	world.warps.go(lake.center);
	ASSERT_TRUE(who.state.seen_lands.has(land));
	ASSERT_FALSE(w.toasts.empty());
	EXPECT_EQ(w.toasts.front(), fill("'%s'%s 찾았다!", lake.name, Hangul::josa(lake.name, "을", "를")));
	EXPECT_EQ(who.hp, who.hp_max - 7);
	who.hp = 0;
	world.look_around();
	EXPECT_EQ(who.hp, 0);  // a dead player isn't healed
	who.refresh_hp(true);

	world.warps.go(Village::REVIVE_POINT);
	w.run(60);
	world.warps.request(way);
	EXPECT_EQ(w.toasts.back(), "그건 이제 내 땅이 아니야.");
	world.warps.request("void_rift");
	EXPECT_EQ(w.toasts.back(), "아직 안 가 본 곳이야. 한 번은 걸어가야 해!");
	who.state.lands[land].kind = "healing";
	world.stage.hud.windows.open(warp_window(world.stage.hud.desk));
	world.warps.request(way);
	EXPECT_FALSE(world.stage.hud.windows.is_open());  // windows close when the player jumps, so that they see where they are
	EXPECT_LT(glm::distance(world.stage.body.at(), world.stage.terrain.snap(Realty::plot_center(lake), 1)), 2);
	EXPECT_TRUE(contains(join(w.toasts, "\n"), lake.name + " 도착!"));
	w.run(60);
	EXPECT_EQ(world.warps.here(), way);
}

TEST(World, tells_of_feats_of_broken_gear_and_of_hidden_jobs) {
	WholeWorld& w   = whole();
	Player&     who = w.game.player;
	who.reset_all();
	who.state.name = "나그네";
	who.equipment[GearSlot::Hand]         = "wooden_club";
	who.state.plus_slots[GearSlot::Hand] = {"wooden_club", 0, 1};  // one more scratch
	struct { std::string_view told; std::function<void()> deed; } cases[] = {
		{"업적! [첫 토끼] +20골드", [&] { who.kill_monster("grass_rabbit"); }},
		{"쨍! [손] 나무 몽둥이", [&] { for (int hit = 0; hit < Durability::WEAR_HITS_WEAPON; hit++) who.wear_weapon(); }},
		{"숨은 직업 발견! [맨손 수도사]", [&] { who.state.flags.set("met_moon_priest"), who.check_job_unlocks(); }},
	};
	for (auto& c : cases) {
		w.toasts.clear();
		c.deed();
		w.run(300);
		EXPECT_EQ(std::count_if(w.toasts.begin(), w.toasts.end(), [&](auto& toast) { return contains(toast, c.told); }), 1) << c.told;
	}
}
