#include <gtest/gtest.h>
#include "core/json.h"
#include "rules/settings/platform.h"
#include "../../temp_folder.h"

namespace {

struct Machine : Hardware {
	bool phone = false, browser = false, blind = false, touch = false;
	std::string card = "a real one";

	bool mobile_system() const override { return phone; }
	bool web() const override { return browser; }
	bool headless() const override { return blind; }
	bool touchscreen() const override { return touch; }
	std::string adapter() const override { return card; }
};

}  // namespace

TEST(Platform, starts_by_what_the_device_is) {
	struct { bool phone, browser, touch; const char* card; bool mobile, light, automatic; } cases[] = {
		{false, false, false, "card", false, false, true},
		{true,  false, true,  "card", true,  true,  true},
		{false, true,  false, "card", false, true,  true},
		{false, true,  true,  "card", true,  true,  true},
		{false, false, true,  "LLVMpipe (LLVM 15)", false, false, false},
	};
	for (const auto& c : cases) {
		TempFolder user;
		Machine machine;
		machine.phone = c.phone; machine.browser = c.browser; machine.touch = c.touch; machine.card = c.card;
		const Platform platform(user.folders(), machine);
		EXPECT_EQ(platform.mobile, c.mobile);
		EXPECT_EQ(platform.light_gfx, c.light);
		EXPECT_EQ(platform.auto_gfx, c.automatic);
		EXPECT_FALSE(SafeFile::exists(user.in("settings.json")));
	}
}

TEST(Platform, reads_any_file_and_writes_seven_keys) {
	struct { const char* file; int tier; const char* brightness; double juice; } cases[] = {
		{R"({"gfx_tier": 7, "brightness": "bright", "juice_level": 0.3, "old": 1})", 2, "bright", 0.3},
		{R"({"gfx_tier": -3, "brightness": "green", "juice_level": 0.5})", 0, "normal", 0.6},
		{R"({"gfx_tier": 1.9, "brightness": 5, "juice_level": "loud"})", 1, "normal", 0.6},
		{R"({"gfx_tier": 1e300, "mobile": "yes"})", 2, "normal", 0.6},
		{R"([1, 2])", 1, "normal", 0.6},
		{R"({"gfx_tier": 2,)", 1, "normal", 0.6},
	};
	for (const auto& c : cases) {
		TempFolder user;
		user.put("settings.json", c.file);
		Machine machine;
		Platform platform(user.folders(), machine);
		EXPECT_EQ(platform.gfx_tier, c.tier) << c.file;
		EXPECT_EQ(platform.brightness, c.brightness) << c.file;
		EXPECT_EQ(platform.juice_level, c.juice) << c.file;
		platform.toggle_auto_gfx();
		EXPECT_EQ(Json::parse(*SafeFile::load(user.in("settings.json")))->members().size(), 7u);
	}
}

TEST(Platform, keeps_each_choice_at_once) {
	const std::function<void(Platform&)> choices[] = {
		[](Platform& p) { p.cycle_brightness(); }, [](Platform& p) { p.cycle_juice(); },     [](Platform& p) { p.cycle_gfx(); },
		[](Platform& p) { p.toggle_gfx(); },       [](Platform& p) { p.toggle_auto_gfx(); }, [](Platform& p) { p.choose(true); },
	};
	for (auto& choose : choices) {
		TempFolder user;
		Machine machine;
		Platform platform(user.folders(), machine);
		choose(platform);
		EXPECT_TRUE(SafeFile::exists(user.in("settings.json"))) << &choose - choices;
	}
}

TEST(Platform, leaves_what_another_window_has_set) {
	TempFolder user;
	Machine machine;
	Platform one(user.folders(), machine), other(user.folders(), machine);
	one.cycle_brightness();
	other.cycle_juice();
	one.toggle_auto_gfx();
	const Platform later(user.folders(), machine);
	EXPECT_EQ(later.brightness, "bright");
	EXPECT_EQ(later.juice_level, 0.3);
	EXPECT_FALSE(later.auto_gfx);
}

TEST(Platform, cycles_round_and_remembers) {
	TempFolder user;
	Machine machine;
	{
		Platform platform(user.folders(), machine);
		std::string seen;
		platform.brightness_changed.connect([&](std::string mode) { seen += mode + " "; });
		for (int i = 0; i < 3; ++i) platform.cycle_brightness();
		EXPECT_EQ(seen, "bright dark normal ");
		for (double level : {0.3, 0.0, 1.0, 0.6, 0.3}) EXPECT_EQ(platform.cycle_juice(), level);
		platform.cycle_gfx();
		platform.cycle_gfx();  // first to 예쁘게, the highest level, and from there to the lowest
		EXPECT_TRUE(platform.light_gfx);
		platform.choose(true);
		platform.toggle();
		EXPECT_EQ(platform.gfx_level_name(), "가볍게");
	}
	const Platform again(user.folders(), machine);
	EXPECT_EQ(again.juice_level, 0.3);
	EXPECT_TRUE(again.asked);
	EXPECT_EQ(again.hint("F", "[말걸기]"), "F");
}
