#include "../temp_folder.h"
#include "engine/frame/frame.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstring>
#include <thread>

namespace {

struct Silence {  // a game without a loudspeaker, whose clock stands still
	WallClock clock;
	Audio     audio{clock, Audio::Device::None};
	Frame     frame{clock};
	Silence() { clock.stop_at(0, 1000000); }
	void pass(double seconds) {
		clock.advance(seconds);
		frame.run(seconds, {});
	}
};

}  // namespace

TEST(Sfx, makes_its_recipes_to_the_sample) {
	SoundBuffer click = Sfx::make_recipe("click");
	ASSERT_EQ(click.samples.size(), 1102u);
	SoundBuffer splash = Sfx::make_recipe("splash");
	struct { size_t at; int value; } samples[] = {{0, -1696}, {1, 7417}, {777, 2797}, {3000, 1501}};
	for (auto [at, value] : samples) EXPECT_NEAR(splash.samples[at], value, 1) << at;
	EXPECT_EQ(Sfx::make_impact("ult_hit").samples.size(), 16537u);
	EXPECT_TRUE(Sfx::make_impact("sneeze").samples.empty());
}

TEST(Sfx, takes_voices_in_turn_and_spares_repeated_impacts) {
	Silence s;
	Sfx     sfx(s.audio, s.frame);
	sfx.play("nothing of that name");
	sfx.play_impact("basic_hit");
	EXPECT_TRUE(sfx.has_impact("basic_hit"));
	s.pass(0.03);
	sfx.play_impact("basic_hit", "fire");
	EXPECT_FALSE(sfx.has_impact("basic_hit", "fire")) << "within 50 ms of the last";
	sfx.play_impact("kill_hit");
	EXPECT_TRUE(sfx.has_impact("kill_hit"));
}

// OpenAL writes into a file what it would play.
TEST(Audio, is_as_loud_as_it_is_told) {
	TempFolder        folder;
	const std::string file = folder.in("heard.wav");
	const auto        heard = [&] { return SafeFile::load(file).value_or(""); };
	folder.put("openal", "drivers = wave\nsample-type = int16\n[wave]\nfile = " + file + "\n");
	setenv("ALSOFT_CONF", folder.in("openal").c_str(), 1);
	auto tone = std::make_shared<SoundBuffer>(SoundBuffer{44100, true, std::vector<int16_t>(44100, 10000)});
	for (auto [db, loudest] : {std::pair{0, 6000}, {-20, 600}, {-80, 0}}) {
		size_t enough = 0;
		{
			WallClock clock;
			Audio     audio(clock, Audio::Device::Real);
			unsetenv("ALSOFT_CONF");  // OpenAL reads it once
			Audio::Voice& voice = audio.add_voice();
			voice.set(tone);
			voice.volume_db(db);
			voice.play();
			enough = heard().size() + 40'000;  // a quarter of a second; before, a busy machine may have written silence
			for (int i = 0; i < 6000 && heard().size() < enough; i++) std::this_thread::sleep_for(std::chrono::milliseconds(10));
		}
		const std::string wave = heard();
		ASSERT_GE(wave.size(), enough) << "nothing was written";
		int most = 0;
		for (size_t at = wave.find("data") + 8; at + 1 < wave.size(); at += 2) {
			int16_t sample;
			std::memcpy(&sample, &wave[at], 2);
			most = std::max<int>(most, sample);
		}
		EXPECT_NEAR(most, loudest, 2 + loudest / 20) << db;
	}
}

TEST(Audio, runs_out_without_a_device) {
	Silence       s;
	Audio::Voice& voice = s.audio.add_voice();
	voice.set(std::make_shared<SoundBuffer>(Sfx::make_recipe("death")));  // 0.7 s
	EXPECT_FALSE(voice.playing());
	voice.play(2);
	s.pass(0.3);
	EXPECT_TRUE(voice.playing());
	s.pass(0.1);
	EXPECT_FALSE(voice.playing());

	voice.play();
	voice.hush();
	s.audio.tick();
	EXPECT_TRUE(voice.playing()) << "cut off, which clicks";
	s.pass(0.2);
	s.audio.tick();
	EXPECT_FALSE(voice.playing());
}

TEST(Audio, plays_equal_sounds_of_one_moment_once) {
	Silence                    s;
	std::vector<Audio::Voice*> voices;
	const auto coin = std::make_shared<SoundBuffer>(Sfx::make_recipe("coin")), click = std::make_shared<SoundBuffer>(Sfx::make_recipe("click"));
	const auto start = [&](const SoundRef& sound, double db, double pitch = 1) {
		voices.push_back(&s.audio.add_voice());
		voices.back()->set(sound);
		voices.back()->volume_db(db);
		voices.back()->play(pitch);
	};
	const auto heard = [&] {
		std::string out;
		for (auto* voice : voices) out += voice->playing() ? '!' : '.';
		return out;
	};
	for (double db : {-6, -3, -3, -9}) start(coin, db);
	EXPECT_EQ(heard(), "..!.") << "the loudest, and of equally loud ones the last";
	start(coin, -3, 0.9);
	start(click, -3);
	EXPECT_EQ(heard(), "..!.!!") << "others beside it";
	s.pass(0.02);
	start(coin, -9);
	EXPECT_EQ(heard(), "..!.!!!") << "a moment later";
}

TEST(Music, never_steps_at_the_end_of_a_loop) {
	struct { const char* theme; double seconds; } cases[] = {{"village", 20.87}, {"field", 17.45}, {"battle", 12.8}};
	for (auto [theme, seconds] : cases) {
		SoundBuffer loop = Music::render(theme);
		EXPECT_NEAR(loop.seconds(), seconds, 0.01);
		EXPECT_LT(std::abs(loop.samples.front() - loop.samples.back()), 500) << theme;
	}
	SoundBuffer wind = Ambience::render_wind();
	Synth::close_loop(wind);
	EXPECT_LT(std::abs(wind.samples.front() - wind.samples.back()), 200);
}

TEST(Music, waits_for_its_composer_and_cross_fades) {
	Silence s;
	Music   music(s.audio, s.clock, false);
	music.play_theme("polka");
	music.play_theme("village");
	for (int i = 0; i < 20000 && music.current().empty(); i++) {
		std::this_thread::sleep_for(std::chrono::milliseconds(5));
		music.tick(0.1);
	}
	EXPECT_EQ(music.current(), "village");
	music.set_enabled(false);
	EXPECT_EQ(music.current(), "");
	music.set_enabled(true);
	music.tick(0.1);
	EXPECT_EQ(music.current(), "village");

	music.play_theme("field");
	for (int i = 0; i < 2000 && music.current() != "field"; i++) {
		std::this_thread::sleep_for(std::chrono::milliseconds(5));
		music.tick(0.1);
	}
	music.play_theme("village");
	music.tick(0.1);
	EXPECT_EQ(music.current(), "field") << "cut off while it fades in";
	music.tick(1);
	music.tick(0.1);
	EXPECT_EQ(music.current(), "village");
	EXPECT_EQ(Music::theme_for(false, true, 0.1), "battle");
	EXPECT_EQ(Music::theme_for(false, false, 0), "field");
}

TEST(Ambience, follows_hour_season_and_place) {
	struct { double hour; const char *season, *zone; double wind, birds; } cases[] = {
		{12, "spring", "field", 0.52, 1}, {12, "winter", "field", 0.92, 0},  {3, "summer", "forest", 0.52, 0},
		{18.5, "autumn", "village", 0.31, 0.09}, {12, "winter", "dungeon", 0.22, 0}, {25, "summer", "forest", 0.52, 0},
	};
	for (auto& c : cases) {
		auto mix = Ambience::mix_for(c.hour, c.season, c.zone);
		EXPECT_NEAR(mix.wind, c.wind, 1e-9) << c.hour << c.season << c.zone;
		EXPECT_NEAR(mix.birds, c.birds, 1e-9) << c.hour << c.season << c.zone;
	}
	EXPECT_NEAR(Ambience::vol_db(0.5), -23.02, 0.01);
}
