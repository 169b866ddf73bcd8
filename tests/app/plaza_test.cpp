// Counts draw calls of the whole village, because every new kind of thing takes some.
#include "hands.h"

#include "actors/people/npc_body.h"
#include "core/geometry.h"
#include "core/wall_clock.h"
#include "engine/draw/renderer.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "rules/character/character_state.h"
#include "rules/game.h"
#include "rules/home/building.h"
#include "rules/home/realty.h"
#include "rules/player/player.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"

#include "../net/ether.h"
#include "../net/robot.h"
#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

// The village in a window, with the graphics level 보통.
class Plaza : public testing::Test {
protected:
	TempFolder folder;
	Ether      ether;
	std::unique_ptr<Program>  program;
	std::unique_ptr<Renderer> renderer;

	void SetUp() override {
		folder.put("settings.json", R"({"auto_gfx": false, "gfx_tier": 1})");
		program = std::make_unique<Program>(Program::Options{.folders = {PACKAGE_DIR, folder.path}, .doors = std::make_shared<Ether::Door>(ether), .title = false});
		if (program->window.headless()) GTEST_SKIP() << "no display";
		renderer   = std::make_unique<Renderer>();
		bool ready = false;
		program->world.ready.connect([&] { ready = true; });
		program->game.clock.stop();
		while (!ready) pass(1);
		program->input.push({.kind = Event::Hidden});  // only `draw_calls` draws
	}
	void pass(int frames) {
		for (int i = 0; i < frames; i++) {
			program->game.clock.advance(1 / 60.0);
			program->frame(1 / 60.0);
		}
	}
	int draw_calls() {
		program->world.stage.scene.view_on = true;
		for (int i = 0; i < 3; i++) renderer->draw(program->world.stage.scene, program->world.stage.quality, 1280, 720);
		return renderer->last().draw_calls;
	}
};

TEST_F(Plaza, takes_few_draw_calls_at_dusk) {
	World& world = program->world;
	Scene& scene = world.stage.scene;
	world.stage.character().clock = Daylight::t_of_hour(19.2) * GameTime::DAY_SECONDS;
	world.sky.repaint();
	pass(3);
	EXPECT_LE(draw_calls(), 90);

	std::set<std::string_view> kinds;
	Node& crowd = scene.root().make<Node>("Crowd");
	Vec3  from = scene.camera->world_at(), ahead = -glm::normalize(Vec3{scene.camera->world()[2]} * Vec3{1, 0, 1}), aside{-ahead.z, 0, ahead.x};
	for (auto& one : world.stage.game.data.monsters) {
		if (kinds.size() == 28 || !kinds.insert(monster_kind(one.id)).second) continue;
		int   i    = int(kinds.size()) - 1;
		Node& body = crowd.add(monster(world.stage.models, one.id, monster_tint(one.id)));
		body.at((from + ahead * (8 + 3.0 * (i / 7)) + aside * (2.4 * (i % 7 - 3))) * Vec3{1, 0, 1} + Vec3{0, 0.3, 0});
	}
	EXPECT_EQ(kinds.size(), 28u);
	EXPECT_LE(draw_calls(), 100);
}

TEST_F(Plaza, grows_lighter_from_sunrise_to_noon) {
	double before = 0;
	for (double hour : {6, 7, 8, 9, 12}) {
		program->world.stage.character().clock = Daylight::t_of_hour(hour) * GameTime::DAY_SECONDS;
		program->world.sky.repaint();
		pass(3);
		draw_calls();
		const Texture ground = Renderer::read_back(1280, 360);  // the lower half
		const double  light  = std::accumulate(ground.rgba.begin(), ground.rgba.end(), 0.0) / double(ground.rgba.size());
		EXPECT_GT(light, before) << "at " << hour;
		before = light;
	}
}

TEST_F(Plaza, hardly_notices_market_day_and_everybody_talking) {
	World& world  = program->world;
	auto   fewest = [&] {  // the fewest of four pictures: some of them also renew shadows that are far away
		return std::min({draw_calls(), draw_calls(), draw_calls(), draw_calls()});
	};
	auto at_noon = [&](int day) {
		world.stage.character().clock = (day + Daylight::t_of_hour(12)) * GameTime::DAY_SECONDS;
		world.sky.repaint();
		world.warps.go({0, 2, 24}, 0);
		pass(6);
		return fewest();
	};
	const int quiet = at_noon(5), market = at_noon(6);
	EXPECT_TRUE(world.scene.root().find("MarketDay"));
	EXPECT_LE(market, quiet + 6);
	for (Node* node : world.scene.group("npc"))
		if (auto* npc = node->as<NpcBody>()) npc->say("낙지볶음 대자군이 산만 한 풀토끼한테 지고 사흘을 울었대.", 60);
	EXPECT_LE(fewest(), market + 2);
}

TEST_F(Plaza, has_room_for_thirty_friends) {
	Net& net = program->net;
	program->game.player.state.name = "철수";
	net.host_game();
	pass(30);
	const int alone = draw_calls();

	Ether::Door door{ether};
	std::vector<std::unique_ptr<Robot>> friends;
	for (int i = 1; i < ServerSlots::MAX_PLAYERS; i++) {
		friends.push_back(std::make_unique<Robot>(door, i, Vec3{0, 0, 8}));
		friends.back()->net.join_game("127.0.0.1");
	}
	for (int i = 0; i < 240; i++) {
		ether.pass(1 / 60.0);
		for (auto& one : friends) one->live(1 / 60.0);
		pass(1);
	}
	EXPECT_EQ(program->world.peers.bodies().size(), friends.size());
	EXPECT_LE(draw_calls(), alone + 12);  // each friend takes 5 to 12, depending on their clothes
}

// A plot with 900 blocks of every kind, seen from its own gate.
TEST_F(Plaza, a_full_plot_is_built_and_drawn_quickly) {
	World&  world = program->world;
	MapSite lake;
	for (int ring = 2; ring < 9 && lake.kind != "healing"; ring++)
		for (Chunk chunk : WorldMap::chunks_around({}, ring))
			if (MapSite site = world.map.site_for(chunk); site.kind == "healing") lake = site;
	const std::string id   = Realty::land_id(lake.chunk);
	const Vec3        plot = Realty::plot_origin(lake, world.terrain);
	Land&             land = world.stage.character().lands[id];
	world.warps.go(plot + Vec3{0, 2, 14}, 0);
	pass(60);
	const int  before = draw_calls();
	const auto kinds = Building::kinds();
	for (int i = 0; i < 900; i++) land.blocks[Building::key_of({i % 15 - 7, i / 225, i / 15 % 15 - 7})] = kinds[size_t(i) % kinds.size()].id;
	WallClock clock;
	const double from = clock.seconds();
	world.plots.renew(id);
	pass(1);
	const double took = clock.seconds() - from;
	const int    more = draw_calls() - before;
	std::printf("a full plot stands after %.1f ms and takes %d draw calls\n", took * 1000, more);
	EXPECT_LE(more, 30);
	EXPECT_LT(took, 2) << "many times what it takes: machines are busy at times";
}
