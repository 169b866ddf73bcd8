// Owns the services that remember something, in the order in which they start. Each is handed what it needs. Include the
// header of each service that you use. Two games can exist side by side in one program.
#pragma once
#include <memory>
#include "core/safe_file.h"

class AntiCheat;
class Board;
class Buffs;
class Chat;
class Codex;
class Creative;
class Fishing;
class Hardware;
class GameData;
class Gossip;
class Guild;
class Jail;
class NameRegistry;
class Party;
class Pet;
class Platform;
class Player;
class SaveGame;
class Tutorial;
class Ultimate;
class WallClock;

class Game {
	struct Services;  // the objects themselves, in game.cpp
	std::unique_ptr<Services> _services;

public:
	Game(const Folders& folders, Hardware& hardware);
	~Game();

	const Folders folders;

	WallClock& clock;
	Creative&  creative;
	Platform&  platform;
	GameData&  data;
	SaveGame&  saves;
	Buffs&     buffs;
	Pet&       pets;
	Guild&     guild;
	AntiCheat& anti_cheat;
	Player&    player;
	Codex&     codex;
	Ultimate&  ultimate;
	Fishing&   fishing;
	NameRegistry& names;
	Chat&      chat;
	Tutorial&  tutorial;
	Gossip&    gossip;
	Jail&      jail;
	Board&     board;
	Party&     party;

	void tick(double seconds);  // once a frame: buffs, cooldowns
};
