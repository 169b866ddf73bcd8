// What everything in the world shares: draw calls. Every new kind of thing takes some.
#include "hands.h"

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

#include "../temp_folder.h"

#include <gtest/gtest.h>

#include <set>

TEST(Plaza, takes_few_draw_calls_at_dusk) {
	TempFolder folder;
	SafeFile::store(folder.path + "/settings.json", R"({"auto_gfx": false, "gfx_tier": 1})");
	Program program({.folders = {PACKAGE_DIR, folder.path}, .size = {1280, 720}, .title = false});
	if (program.window.headless()) GTEST_SKIP() << "no display";
	World& world = program.world;
	bool   ready = false;
	world.ready.connect([&] { ready = true; });
	while (!ready) program.frame(1 / 60.0);

	Scene&   scene = world.stage.scene;
	Renderer renderer;
	auto     calls = [&] {
		for (int i = 0; i < 3; i++) renderer.draw(scene, world.stage.quality, 1280, 720);
		return renderer.last().draw_calls;
	};
	world.stage.character().clock = Daylight::t_of_hour(19.2) * GameTime::DAY_SECONDS;
	world.sky.repaint();
	for (int i = 0; i < 3; i++) program.frame(1 / 60.0);
	scene.view_on = true;
	EXPECT_LE(calls(), 90);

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
	EXPECT_LE(calls(), 100);
}

// 900 blocks of every kind, seen from their own gate.
TEST(Plaza, a_full_plot_is_built_and_drawn_quickly) {
	TempFolder folder;
	SafeFile::store(folder.path + "/settings.json", R"({"auto_gfx": false, "gfx_tier": 1})");
	Program program({.folders = {PACKAGE_DIR, folder.path}, .size = {1280, 720}, .title = false});
	if (program.window.headless()) GTEST_SKIP() << "no display";
	World& world = program.world;
	bool   ready = false;
	world.ready.connect([&] { ready = true; });
	while (!ready) program.frame(1 / 60.0);

	MapSite lake;
	for (int ring = 2; ring < 9 && lake.kind != "healing"; ring++)
		for (Chunk chunk : WorldMap::chunks_around({}, ring))
			if (MapSite site = world.map.site_for(chunk); site.kind == "healing") lake = site;
	const std::string id   = Realty::land_id(lake.chunk);
	const Vec3        plot = Realty::plot_origin(lake, world.terrain);
	Land&             land = world.stage.character().lands[id];
	world.warps.go(plot + Vec3{0, 2, 14}, 0);
	for (int i = 0; i < 60; i++) program.frame(1 / 60.0);
	world.stage.scene.view_on = true;
	Renderer renderer;
	auto     calls = [&] {
		for (int i = 0; i < 3; i++) renderer.draw(world.stage.scene, world.stage.quality, 1280, 720);
		return renderer.last().draw_calls;
	};
	const int before = calls();
	const auto kinds = Building::kinds();
	for (int i = 0; i < 900; i++) land.blocks[Building::key_of({i % 15 - 7, i / 225, i / 15 % 15 - 7})] = kinds[size_t(i) % kinds.size()].id;
	WallClock clock;
	const double from = clock.seconds();
	world.plots.renew(id);
	program.frame(1 / 60.0);
	const double took = clock.seconds() - from;
	const int    more = calls() - before;
	std::printf("a full plot stands after %.1f ms and takes %d draw calls\n", took * 1000, more);
	EXPECT_LE(more, 30);
	EXPECT_LT(took, 2) << "many times what it takes: machines are busy at times";
}
