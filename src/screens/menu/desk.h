// Everything that the HUD and its windows work with. It exists as long as the HUD, so windows may keep a reference to it.
#pragma once
#include "core/signal.h"

#include <string>

class  DungeonLayouts;
class  Frame;
class  Game;
class  Icons;
class  Net;
class  Satchel;
class  Servers;
class  Sfx;
class  Terrain;
class  Ui;
class  WindowPanel;
class  WorldMap;
struct Surroundings;
struct WindowMemory;
struct Wishes;

struct HudLinks {
	Ui&                  ui;
	Game&                game;
	Frame&               frame;
	Icons&               icons;
	Sfx&                 sfx;
	const Surroundings&  surroundings;
	const WorldMap&      map;
	const Terrain&       terrain;
	DungeonLayouts&      dungeons;
	Wishes&              wishes;
	Net&                 net;
	Servers&             servers;
	Signal<std::string>& toast;  // a short message for the player
};

struct Desk : HudLinks {
	WindowPanel&  windows;  // to open the next one, or to close
	Satchel&      satchel;  // the bag, cell by cell
	WindowMemory& memory;
};
