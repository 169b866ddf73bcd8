// What the parts of the world share: the services, the scene, the land and the avatar.
// Each part gets a Stage& and keeps its own fields to itself.
#pragma once
#include "engine/frame/frame.h"
#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/content/game_data.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/game.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"

struct Stage {
	Game&   game;
	Frame&  frame;
	Scene&  scene;
	Models& models;

	Terrain        terrain;
	WorldMap       map;
	DungeonLayouts dungeons;

	GraphicsPreset        gfx;     // in force: the player's choice, made lighter while frames are slow
	Quality               quality; // what the renderer makes of it
	Handle<CharacterBody> avatar;  // empty until it has entered

	Stage(Game& game, Frame& frame, Scene& scene, Models& models)
		: game(game), frame(frame), scene(scene), models(models), gfx(game.platform.gfx_preset()) {}

	CharacterState& character() { return game.player.state; }
	double          clock() { return character().clock; }       // game time, s
	bool            light() const { return game.platform.light_gfx; }  // the lightest graphics of all
	Node&           root() { return scene.root(); }
};
