// A lake, a plot, a house, a field and a stall, once by a gamepad alone and once by fingers alone.
#include "hands.h"

#include "rules/game.h"
#include "rules/home/realty.h"
#include "rules/life/fishing.h"
#include "rules/life/market.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "rules/sky/game_time.h"
#include "world/village/paving.h"

#include "../temp_folder.h"

#include <gtest/gtest.h>

namespace {

struct DayOff : testing::TestWithParam<const char*> {
	const bool fingers = std::string_view(GetParam()) == "fingers";
	TempFolder folder;
	Program    program{{.folders = {PACKAGE_DIR, folder.path}, .headless = true, .size = fingers ? Vec2{844, 390} : Vec2{1280, 720}, .title = false}};
	Hands      hands{program};
	World&     world = program.world;
	Player&    who   = program.game.player;

	void SetUp() override {
		program.game.clock.stop();
		bool ready = false;
		world.ready.connect([&] { ready = true; });
		while (!ready) hands.wait();
		ASSERT_TRUE(world.session.start_new());
		who.state.name               = "손님";
		program.game.platform.mobile = fingers;
		if (fingers) return hands.wait(5);
		program.input.pads.push_back({.id = 1});
		program.input.push({.kind = Event::PadsChanged, .connected = true});
		hands.wait(5);
	}
	void press(PadButton button, std::string_view label) {
		program.game.clock.advance(1);  // who presses twice at once is taken for somebody in a hurry
		if (fingers) {
			Element* disc = hands.see(label);
			ASSERT_TRUE(disc) << label;
			program.input.push(finger_down(1, disc->on_screen().centre()));
			hands.wait(3);
			program.input.push(finger_up(1, disc->on_screen().centre()));
		} else {
			program.input.pads[0].buttons.set(size_t(button));
			program.input.push(pad_down(button));
			hands.wait(3);
			program.input.pads[0].buttons.reset(size_t(button));
			program.input.push({.kind = Event::PadUp, .pad_button = button});
		}
		hands.wait(8);
	}
	void agree(std::string_view label) {
		if (!fingers) press(PadButton::Up, "");  // from no, where a question begins
		press(PadButton::A, label);
	}
	void use() { press(PadButton::B, "말걸기"); }
	void go(const Vec3& to, double yaw = 0) {
		world.warps.go(to, yaw);
		hands.wait(60);
	}
	MapSite lake() const {
		for (int ring = 1; ring < 9; ring++)
			for (Chunk chunk : WorldMap::chunks_around({}, ring))
				if (MapSite site = world.map.site_for(chunk); WorldMap::ring(chunk) == ring && site.kind == "healing") return site;
		return {};
	}
};

}  // namespace

TEST_P(DayOff, needs_no_keyboard) {
	const MapSite water = lake();
	const Vec3    plot  = Realty::plot_origin(water, world.terrain);
	who.wallet.gold = 3000;
	who.inventory   = {{"fishing_rod", 1}, {"seed_carrot", 4}, {"seed_corn", 4}};

	go(Fishing::dock_middle(water) + Vec3{0, 1.5, -2});
	for (int casts = 0; casts < 30 && who.state.stat("fish_caught") == 0; casts++) {
		use();
		for (int i = 0; i < 600 && program.game.fishing.line() != Fishing::Line::Bite; i++) hands.wait();
		use();
	}
	EXPECT_EQ(who.state.stat("fish_caught"), 1);

	go(plot + Vec3{0, 1, -11}, PI);
	use();
	agree("[사기]");
	const std::string id = Realty::land_id(water.chunk);
	ASSERT_TRUE(Realty::owns(who.state, id));

	Land& land = who.state.lands[id];
	go(plot + Vec3{0.5, 1, 3.5});
	press(PadButton::Down, "집짓기");
	ASSERT_TRUE(world.stage.body.build_mode);
	press(PadButton::Up, "작은 오두막");
	EXPECT_EQ(land.blocks.size(), 85u) << "a whole house";
	press(PadButton::Down, "집짓기끄기");
	EXPECT_FALSE(world.stage.body.build_mode);

	go(plot + Vec3{0.5, 1, 7.5});
	for (const char* sown : {"seed_carrot", "seed_corn"}) {  // pressing again sows the next kind instead
		press(PadButton::Left, "농사");
		ASSERT_EQ(land.crops.size(), 1u);
		EXPECT_EQ(land.crops.begin()->second.seed, sown);
	}

	who.state.clock = 6.2 * GameTime::DAY_SECONDS;
	const Vec3 stall = Paving::market_slot(2);
	go(stall + glm::normalize(Paving::PLAZA - stall) * 2.6 + Vec3{0, 1, 0});
	use();
	agree("[빌리기]");
	EXPECT_EQ(Market::rented_slot(who.state), 2);
}

INSTANTIATE_TEST_SUITE_P(by, DayOff, testing::Values("gamepad", "fingers"), [](auto& one) { return std::string(one.param); });
