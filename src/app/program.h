// A running game: window, sound, rules and world, made in this order and ended in the reverse one.
#pragma once
#include "core/safe_file.h"
#include "engine/draw/renderer.h"
#include "engine/frame/frame.h"
#include "engine/ui/ui.h"
#include "models/items/icons.h"
#include "models/items/prop_icons.h"
#include "models/models.h"
#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/game.h"
#include "rules/movement/controls.h"
#include "screens/overlays/pad.h"
#include "screens/overlays/perf_overlay.h"
#include "screens/overlays/touch_controls.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"
#include "world/world.h"

class Program {
public:
	struct Options {
		Folders folders;
		bool    headless  = false;      // no window, no sound; everything else runs
		Vec2    size      = {1280, 720};
		bool    maximised = false;      // fills the desktop
		// The ways to other players. These lead nowhere; main.cpp puts in the real ones, so tests can't reach anybody.
		std::shared_ptr<Doors> doors = std::make_shared<Doors>();
		bool    title     = true;       // false: straight into the world, without a title screen; for pictures and tests
	};
	explicit Program(const Options& options);
	~Program();

	// One frame. False when the game wants to end.
	bool frame(double real_seconds);
	bool hidden() const { return _hidden; }  // minimised

	std::shared_ptr<Texture> photograph();  // the window as it is now; null when headless

private:
	class Machinery;  // answers the rules' questions about the device
	std::unique_ptr<Machinery> _machinery;
	std::shared_ptr<Doors>     _doors;

public:
	Input    input;
	Window   window;
	Font     font;
	Ui       ui;
	Game     game;
	Frame    heartbeat;
	Audio    audio;
	Sfx      sfx;
	Music    music;
	Ambience ambience;
	Models   models;
	Icons    icons;

	Controls     controls;
	Surroundings surroundings;
	Net          net;
	Servers      servers{game, net, *_doors};

	GamePad       pad{input, controls};
	TouchControls touch{ui, controls, game.platform};
	PerfOverlay   speed{ui};
	World         world;

private:
	std::unique_ptr<Renderer>  _renderer;     // none when headless
	std::unique_ptr<PropIcons> _photographs;  // of items, for their icons
	bool                      _hidden = false, _over = false;
	bool                      _unshown = false;  // the last picture has been drawn, but isn't on the screen yet

	void show();
	void draw();
	void take_photographs();
	PerfOverlay::Numbers numbers();
};
