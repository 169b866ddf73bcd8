// Everything that the parts of the world share. Each part is given a Stage& and keeps its own data to itself; include the
// header of what you use. All of it exists before the first part is made (world.h), so a part can connect to any signal in
// its constructor.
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

// Made by `app`, which lends it to the world.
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
	Controls&      controls;      // what gamepad and touch screen want
	TouchControls& touch;
	Surroundings&  surroundings;  // where everybody is, for the maps and the display
	Net&           net;           // the other players
	Servers&       servers;       // of the local network
};

struct Stage : Machine {
	Stage(const Machine& machine, World& world);

	Scene&               scene;
	Terrain&             terrain;
	WorldMap&            map;
	DungeonLayouts&      dungeons;
	GraphicsPreset&      gfx;      // the graphics in use: the player's choice, made lighter while frames are slow
	Quality&             quality;  // how well the renderer draws
	int&                 awake_max;  // how many monsters may be awake at the same time; fewer while frames are slow
	Signal<std::string>& toast;    // a short message for the player
	Wishes&              wishes;   // what windows ask the world to do
	Hud&                 hud;
	Prompt&              prompt;
	PlayerBody&          body;     // exists from the start; enters the scene when the village stands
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
	std::string     my_name() const;       // "나" as long as the character has no name
	bool            light() const;         // the lightest graphics of all
	bool            flat_shadows() const;  // true when the graphics cast no real shadows: then bodies get a dark spot on the ground
	Node&           root() const;
	double          building_ms() const;   // how much longer this frame may build land and what is on it
};
