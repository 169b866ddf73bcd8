// The whole HUD with its windows and the real content, without world, window and sound, and hands to play it.
#pragma once
#include "../net/ether.h"
#include "../temp_folder.h"
#include "see.h"

#include "core/text.h"
#include "core/wall_clock.h"
#include "engine/audio/audio.h"
#include "engine/frame/frame.h"
#include "engine/ui/ui.h"
#include "models/items/icons.h"
#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/windows.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"

struct HudAlone {
	TempFolder   user;
	Hardware     hardware;
	Input        input;
	Window       window;
	Font         font{PACKAGE_DIR "/assets/fonts/Galmuri11.bdf"};
	Ui           ui{window, input, font};
	Game         game{{PACKAGE_DIR, user.path}, hardware};
	Frame        frame{game.clock};
	Icons        icons{PACKAGE_DIR};
	Audio        audio{game.clock, Audio::Device::None};
	Sfx          sfx{audio, frame};
	Surroundings surroundings;
	WorldMap     map;
	Terrain      terrain;
	DungeonLayouts dungeons;
	Wishes       wishes;
	Ether        ether;
	Ether::Door  doors{ether};
	Net          net{game, surroundings, doors};
	Servers      servers{game, net, doors};
	Signal<std::string>      toast;
	std::unique_ptr<Hud>     hud;
	std::vector<std::string> toasts;

	explicit HudAlone(Vec2 size = {1280, 720}, bool headless = true) : window(input, {.size = size, .headless = headless}) {
		game.data.load_all();
		game.player.reset_all();
		game.player.state.name = "가람";
		hud = std::make_unique<Hud>(HudLinks{ui, game, frame, icons, sfx, surroundings, map, terrain, dungeons, wishes, net, servers, toast});
		toast.connect([this](std::string text) { toasts.push_back(text); });
		run();
	}

	void run(std::initializer_list<Event> events = {}, double seconds = 0.1) {
		for (auto& event : events) input.push(event);
		input.deliver();
		game.tick(seconds);
		hud->tick(seconds);
		ui.layout();
	}
	Layer* hud_layer() const {
		for (auto& layer : ui.layers())
			if (layer->order == Layers::HUD) return layer.get();
		return nullptr;
	}
	void tap(Key key) { run({key_down(key), key_up(key)}); }
	void pad(PadButton button) { run({pad_down(button)}); }

	Element* see(std::string_view words) const { return ::see(ui, words); }
	bool click(std::string_view words) {
		Element* found = see(words);
		if (!found) return false;
		Vec2 at = found->on_screen().centre();
		run({mouse_down(at)});
		run({mouse_up(at)});
		return true;
	}
	std::string focused() const {
		auto* button = dynamic_cast<Button*>(ui.focused());
		return button ? (button->text->empty() ? button->name : *button->text) : "";
	}
};
