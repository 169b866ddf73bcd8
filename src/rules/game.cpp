#include "rules/game.h"
#include "core/wall_clock.h"
#include "rules/character/buffs.h"
#include "rules/combat/ultimate.h"
#include "rules/content/game_data.h"
#include "rules/life/fishing.h"
#include "rules/life/pet.h"
#include "rules/people/gossip.h"
#include "rules/player/codex.h"
#include "rules/player/player.h"
#include "rules/player/save_game.h"
#include "rules/player/tutorial.h"
#include "rules/settings/creative.h"
#include "rules/settings/platform.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/board.h"
#include "rules/social/chat.h"
#include "rules/social/guild.h"
#include "rules/social/jail.h"
#include "rules/social/name_registry.h"
#include "rules/social/party.h"

struct Game::Services {
	WallClock clock;
	Creative  creative;
	Platform  platform;
	GameData  data;
	SaveGame  saves;
	Buffs     buffs;
	Pet       pets;
	Guild     guild;
	AntiCheat anti_cheat;
	Player    player;
	Codex     codex;
	Ultimate  ultimate;
	Fishing   fishing;
	NameRegistry names;
	Chat      chat;
	Tutorial  tutorial;
	Gossip    gossip;
	Jail      jail;
	Board     board;
	Party     party;

	Services(const Folders& folders, Hardware& hardware)
		: creative(Config::load(folders)), platform(folders, hardware), data(folders), saves(folders),
		  player({data, creative, buffs, pets, guild, anti_cheat}), codex(data, guild),
		  ultimate(creative, player.state), names(folders), gossip(player.state), jail(player.state), board(folders, clock) {
		creative.device_code = Creative::code_for(device_id(folders));
		guild.mask = [](const std::string& text) { return Chat::clean(text).text; };
		player.replaced.connect([this] {
			codex.from_save(player.state.codex);
			chat.offenses = player.state.chat_offenses;
			ultimate.reset();
			anti_cheat.reset();
		});
	}
};

Game::Game(const Folders& folders, Hardware& hardware)
	: _services(std::make_unique<Services>(folders, hardware)),
	  folders(folders), clock(_services->clock), creative(_services->creative), platform(_services->platform), data(_services->data), saves(_services->saves),
	  buffs(_services->buffs), pets(_services->pets), guild(_services->guild), anti_cheat(_services->anti_cheat), player(_services->player),
	  codex(_services->codex), ultimate(_services->ultimate), fishing(_services->fishing), names(_services->names), chat(_services->chat),
	  tutorial(_services->tutorial), gossip(_services->gossip), jail(_services->jail), board(_services->board), party(_services->party) {}

Game::~Game() = default;

void Game::tick(double seconds) {
	anti_cheat.tick(seconds);
	player.tick(seconds);
	saves.tick();
	names.tick();
}
