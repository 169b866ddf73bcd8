// The real world with its real content, without sound, and without a window unless one is asked for. Its clock moves with
// its frames: how busy the machine is changes nothing. To measure speed, let the clock run: `game.clock = {}`.
#pragma once
#include <filesystem>

#include "engine/audio/audio.h"
#include "models/items/icons.h"
#include "models/models.h"
#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/movement/controls.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/settings/platform.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "screens/overlays/touch_controls.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"
#include "world/world.h"

struct WholeWorld {
	std::string  user = (std::filesystem::temp_directory_path() / ("morakan_world_" + std::to_string(unpredictable_seed()))).string();
	Hardware     hardware;
	Game         game{{PACKAGE_DIR, made(user)}, hardware};
	Input        input;
	Window       window;
	Font         font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui           ui{window, input, font};
	Frame        frame{game.clock};
	Models       models{PACKAGE_DIR};
	Icons        icons{PACKAGE_DIR};
	Audio        audio{game.clock, Audio::Device::None};
	Sfx          sfx{audio, frame};
	Music        music{audio, game.clock, true};
	Ambience     ambience{audio, game.clock, true};
	Controls     controls;
	Surroundings surroundings;
	TouchControls touch{ui, controls, game.platform};
	Doors        doors;
	Net          net;
	Servers      servers{game, net, doors};
	std::unique_ptr<World> world;
	std::vector<std::string> toasts;

	// `level`: "light" or a tier, 0 to 2. `friends`: the way to other worlds of the same test (tests/net/ether.h).
	explicit WholeWorld(const std::string& level = "light", const Window::Options& screen = {.headless = true}, Doors* friends = nullptr)
		: window(input, screen), net(game, surroundings, friends ? *friends : doors) {
		game.clock.stop();
		game.data.load_all();
		game.platform.light_gfx = level == "light";
		game.platform.gfx_tier  = level == "light" ? 0 : std::stoi(level);
		game.platform.auto_gfx  = false;
		world = std::make_unique<World>(Machine{
			.game = game, .frame = frame, .window = window, .input = input, .ui = ui, .models = models, .icons = icons, .sfx = sfx,
			.music = music, .ambience = ambience, .controls = controls, .touch = touch, .surroundings = surroundings, .net = net, .servers = servers});
		world->stage.toast.connect([this](std::string text) { toasts.push_back(text); });
		bool ready = false;
		world->ready.connect([&ready] { ready = true; });
		world->boot();
		while (!ready) run(1);
		run(30);
	}
	~WholeWorld() {
		world.reset();
		game.saves.settle();  // a save may still be on its way to the disk
		std::filesystem::remove_all(user);
	}

	void run(int frames, double seconds = 1 / 60.0) {
		Scene& scene = world->stage.scene;
		for (int i = 0; i < frames; i++) {
			game.clock.advance(seconds);
			frame.run(seconds, {
				.input    = [this] { input.deliver(); net.hear(); },
				.step     = [&](double dt) { input.begin_step(); scene.step(dt); input.end_step(); },
				.update   = [&](double dt) { world->tick(dt); scene.update(dt); net.tick(seconds); },
				.clean_up = [&] { scene.end_frame(); },
				.layout   = [] {},
				.draw     = [] {},
			});
		}
	}

	void set_time(int season, double hour) {
		game.player.state.clock = (season * Season::SEASON_DAYS + 1 + Daylight::t_of_hour(hour)) * GameTime::DAY_SECONDS;
		world->sky.repaint();
	}

private:
	static std::string made(const std::string& folder) {
		std::filesystem::create_directories(folder);
		return folder;
	}
};
