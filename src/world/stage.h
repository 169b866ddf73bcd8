// What the parts of the world share: the services, the scene, the land and the avatar.
// Each part gets a Stage& and keeps its own fields to itself.
#pragma once
#include "engine/frame/frame.h"
#include "engine/input/input.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "engine/ui/ui.h"
#include "models/models.h"
#include "rules/character/surroundings.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/movement/controls.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "sound/sfx.h"
#include "world/social/prompt.h"

// Made by `app`, lent to the world.
struct Machine {
	Game&          game;
	Frame&         frame;
	Window&        window;
	Input&         input;
	Ui&            ui;
	Models&        models;
	Icons&         icons;
	Sfx&           sfx;
	Music&         music;
	Ambience&      ambience;
	Controls&      controls;      // what pad and touch screen wish
	TouchControls& touch;
	Surroundings&  surroundings;  // who stands where, for maps and HUD
};

struct Stage : Machine {
	Scene          scene;
	Terrain        terrain;
	WorldMap       map;
	DungeonLayouts dungeons;

	GraphicsPreset        gfx;      // in force: the player's choice, made lighter while frames are slow
	Quality               quality;  // what the renderer makes of it
	Handle<CharacterBody> avatar;   // empty until it has entered
	Signal<std::string>   toast;    // a short message for the player
	Wishes                wishes;   // what the windows ask of the world
	Hud                   hud{{ui, game, frame, icons, sfx, surroundings, map, wishes, toast}};
	Prompt                prompt{hud, touch, game.platform};

	explicit Stage(const Machine& machine) : Machine(machine), gfx(game.platform.gfx_preset()) {}

	CharacterState& character() { return game.player.state; }
	double          clock() { return character().clock; }              // game time, s
	bool            light() const { return game.platform.light_gfx; }  // the lightest graphics of all
	Node&           root() { return scene.root(); }
};
