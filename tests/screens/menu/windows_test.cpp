#include "../all_windows.h"
#include "../screen_faults.h"

#include <gtest/gtest.h>

#include <chrono>

TEST(Windows, show_everything_on_every_screen_to_every_hand) {
	for (auto& screen : SCREENS)
		for (bool veteran : {false, true}) {
			HudAlone h(screen.size);
			h.game.platform.mobile = screen.touch;
			if (veteran) become_veteran(h.game);
			for (auto& shown : ALL_WINDOWS) {
				ASSERT_TRUE(open(h, shown)) << shown.name;
				for (auto& fault : ScreenFaults::of(h.ui, *h.hud_layer(), screen.touch))
					ADD_FAILURE() << screen.name << ", " << shown.name << (veteran ? " of a veteran: " : " of a newcomer: ") << fault.what;
			}
		}
}

TEST(Windows, open_at_once_and_cost_little_while_they_are_open) {
	using Clock = std::chrono::steady_clock;
	auto took   = [](auto what) {
		auto begin = Clock::now();
		what();
		return std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
	};
	HudAlone h;
	become_veteran(h.game);
	h.run();
	for (auto& shown : ALL_WINDOWS) {
		double opens = took([&] { open(h, shown); });
		double look = 1e9;
		for (int i = 0; i < 5; i++) look = std::min(look, took([&] { h.hud->windows.refresh(); h.ui.layout(); }));
		std::printf("%-20s opens in %5.2f ms, looks in %5.2f ms\n", shown.name, opens, look);
		EXPECT_LT(opens, 80) << shown.name;  // ten times what it takes: machines are busy at times
		EXPECT_LT(look, 60) << shown.name;
	}
}
