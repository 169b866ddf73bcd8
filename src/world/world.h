// The game's one scene. Each member is a part of it with its own data; a new part is a new line here: `FishingScene
// fishing{stage};`. Each part's constructor connects it to the signals that it needs. Everything that has an order
// (building, frames, the use key) is in running_order.cpp.
#pragma once
#include "actors/effects/effects.h"
#include "actors/player/player_body.h"
#include "engine/scene/scene.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/settings/graphics_presets.h"
#include "screens/hud/hud.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/fanfare_banner.h"
#include "screens/overlays/skill_banner.h"
#include "world/avatar.h"
#include "world/character_session.h"
#include "world/combat/effects_scene.h"
#include "world/combat/fights.h"
#include "world/combat/monsters.h"
#include "world/combat/music_choice.h"
#include "world/combat/population.h"
#include "world/combat/popups.h"
#include "world/combat/time_scale.h"
#include "world/dungeon/dungeon_scene.h"
#include "world/dungeon/tower_scene.h"
#include "world/editor_scene.h"
#include "world/hot_keys.h"
#include "world/home/build_mode.h"
#include "world/home/farming_scene.h"
#include "world/home/plots.h"
#include "world/land/site_stream.h"
#include "world/land/warp_scene.h"
#include "world/land/zones.h"
#include "world/life/daily_scene.h"
#include "world/life/fishing_scene.h"
#include "world/life/gathering_scene.h"
#include "world/life/market_scene.h"
#include "world/life/mount_scene.h"
#include "world/life/pet_scene.h"
#include "world/life/photo_scene.h"
#include "world/life/upgrade_scene.h"
#include "world/lookout.h"
#include "world/people/fallen.h"
#include "world/people/npc_services.h"
#include "world/people/npc_talk.h"
#include "world/people/practice.h"
#include "world/people/quest_scene.h"
#include "world/people/tutorial_scene.h"
#include "world/people/wanderer_scene.h"
#include "world/sky/environment.h"
#include "world/sky/graphics_steps.h"
#include "world/sky/sky_scene.h"
#include "world/stage.h"
#include "world/social/board_scene.h"
#include "world/social/chat_entry.h"
#include "world/social/duel_scene.h"
#include "world/social/gift_scene.h"
#include "world/social/guild_scene.h"
#include "world/social/creative_scene.h"
#include "world/social/jail_scene.h"
#include "world/social/monster_sync.h"
#include "world/social/party_scene.h"
#include "world/social/peers_scene.h"
#include "world/social/prompt.h"
#include "world/social/social_scene.h"
#include "world/title_scene.h"
#include "world/use_key.h"
#include "world/village/village.h"
#include "world/village/villagers.h"

class World : public Tracked {
public:
	explicit World(const Machine& machine);

	Signal<std::string, double> building;  // what is being made, and how much is done (0..1)
	Signal<>                    ready;     // time for the title

	void boot();           // takes many frames, during which the world already runs
	void tick(double dt);  // once a frame, scaled seconds

	// What needs no Stage.
	GraphicsPreset gfx;
	Quality        quality;
	int            awake_max = 28;
	Scene          scene;
	Terrain        terrain;
	WorldMap       map;
	DungeonLayouts dungeons;
	Signal<std::string> toast;
	Wishes         wishes;
	Hud            hud;
	Prompt         prompt;
	Effects        effects;
	Popups         popups;
	SkillBanner    banner;
	FanfareBanner  fanfare;
	std::unique_ptr<PlayerBody> newcomer;  // the avatar, until it enters the scene

	// Parts that many others use; each also has a name in Stage.
	Stage            stage;
	TimeScale        time;
	TerrainStream    ground{stage};
	WorldEnvironment environment{stage};
	SkyScene         sky{stage, environment};
	Villagers        villagers{stage};
	Zones            zones{stage};
	SiteStream       sites{stage};
	Monsters         monsters{stage};
	WarpScene        warps{stage};
	CharacterSession session{stage};
	Fights           fights{stage};
	Avatar           avatar{stage, std::move(newcomer)};

	// All other parts. When a save is loaded, they hear of it in this order.
	Practice         practice{stage};
	CreativeScene    creative{stage};  // must come before the jail: it decides whether this character can be jailed at all
	JailScene        jail{stage, practice};
	TowerScene       tower{stage, jail};
	GraphicsSteps    graphics{stage};
	Village          village{stage};
	Plots            plots{stage};
	Population       population{stage};
	PhotoScene       photos{stage};
	DungeonScene     dungeon_scene{stage};
	Fallen           fallen{stage};
	WandererScene    wanderers{stage};
	QuestScene       quests{stage};
	NpcServices      services{stage, quests, tower};
	NpcTalk          talks{stage, services, fallen, wanderers};
	BuildMode        building_mode{stage, plots};
	BoardScene       boards{stage};
	GuildScene       guild{stage};
	SocialScene      social{stage};
	ChatEntry        chat{stage, guild, social};
	DailyScene       daily{stage};
	EditorScene      editor{stage};
	FarmingScene     farming{stage, plots};
	FishingScene     fishing{stage, avatar};
	GatheringScene   gathering{stage};
	MarketScene      market{stage};
	GiftScene        gifts{stage};
	MonsterSync      monster_sync{stage};
	MountScene       mount{stage};
	DuelScene        duels{stage, jail, mount};
	PartyScene       party{stage};
	PeersScene       peers{stage, plots};
	PetScene         pets{stage};
	UpgradeScene     upgrades{stage};
	EffectsScene     effects_scene{stage};
	MusicChoice      music{stage};
	HotKeys          hot_keys{stage};
	Lookout          lookout{stage};
	UseKey           use_key{*this};
	TutorialScene    tutorial{stage, practice, quests, creative};
	TitleScene       title{stage, tutorial, daily};

	void start();        // everything is built: starts the timers
	void lock_input();   // every frame
	void tell_notice();
	void look_around();  // every 0.8 s: builds what is missing, removes what is too far away

private:
	size_t                   _row = 0;  // of the boot table
	std::vector<const Zone*> _unbuilt;

	void next_step();
	void build_zones();
};
