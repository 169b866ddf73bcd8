// What the parts of the world share, by name. Each part gets a Stage& and keeps its own fields to itself; who uses one
// of these includes its header. All of it exists before the first part is made (world.h), so a part may connect to
// whatever it wants to hear in its constructor.
#pragma once
#include "core/signal.h"

#include <string>

class Ambience;
class CharacterSession;
class DungeonLayouts;
class Effects;
class FanfareBanner;
class Fights;
class Frame;
class Game;
class Hud;
class Icons;
class Input;
class Models;
class Monsters;
class Music;
class Net;
class Node;
class PlayerBody;
class Popups;
class Prompt;
class Scene;
class Sfx;
class Servers;
class SiteStream;
class SkillBanner;
class SkyScene;
class Terrain;
class TerrainStream;
class TimeScale;
class TouchControls;
class Ui;
class Villagers;
class WarpScene;
class Window;
class World;
class WorldMap;
class Zones;
struct CharacterState;
struct Controls;
struct GraphicsPreset;
struct Quality;
struct Surroundings;
struct Wishes;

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
	Net&           net;           // the other players
	Servers&       servers;       // of the local network
};

struct Stage : Machine {
	Stage(const Machine& machine, World& world);

	Scene&               scene;
	Terrain&             terrain;
	WorldMap&            map;
	DungeonLayouts&      dungeons;
	GraphicsPreset&      gfx;      // in force: the player's choice, made lighter while frames are slow
	Quality&             quality;  // what the renderer makes of it
	int&                 awake_max;  // monsters that may think at once; fewer while frames are slow
	Signal<std::string>& toast;    // a short message for the player
	Wishes&              wishes;   // what the windows ask of the world
	Hud&                 hud;
	Prompt&              prompt;
	PlayerBody&          body;     // there from the beginning; in the scene once the village stands
	Effects&             effects;
	Popups&              popups;
	SkillBanner&         banner;
	FanfareBanner&       fanfare;

	CharacterSession& session;
	Fights&           fights;
	Monsters&         monsters;
	SiteStream&       sites;
	SkyScene&         sky;
	TerrainStream&    ground;
	TimeScale&        time;
	Villagers&        villagers;
	WarpScene&        warps;
	Zones&            zones;

	CharacterState& character() const;
	double          clock() const;         // game time, s
	std::string     my_name() const;       // "나" until one has a name
	bool            light() const;         // the lightest graphics of all
	bool            flat_shadows() const;  // a dark spot underfoot: with these graphics nothing casts a real one
	Node&           root() const;
};
