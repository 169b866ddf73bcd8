// What everything in the world shares: draw calls. Every new kind of thing takes some.
#include "hands.h"

#include "core/geometry.h"
#include "engine/draw/renderer.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "rules/character/character_state.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"

#include "../temp_folder.h"

#include "rules/player/player.h"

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
