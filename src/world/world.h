// The game's one scene. Each member is a part of it with its own fields; which part acts when, and who hears whom,
// stands in running_order.cpp.
#pragma once
#include "world/combat/music_choice.h"
#include "world/combat/time_scale.h"
#include "world/hot_keys.h"
#include "world/land/site_stream.h"
#include "world/land/warp_scene.h"
#include "world/land/zones.h"
#include "world/people/npc_talk.h"
#include "world/people/tutorial_scene.h"
#include "world/sky/graphics_steps.h"
#include "world/social/chat_entry.h"
#include "world/title_scene.h"
#include "world/village/village.h"
#include "world/village/villagers.h"

class World : public Tracked {
public:
	explicit World(const Machine& machine) : stage(machine) {}

	Signal<std::string, double> building;  // what is being made, and how much is done (0..1)
	Signal<>                    ready;     // time for the title

	void boot();             // takes many frames; the world already ticks between its steps
	void tick(double dt);    // once a frame, scaled seconds

	Stage            stage;
	TimeScale        time{stage.frame, stage.scene.environment, stage.game.platform};
	TerrainStream    ground{stage};
	WorldEnvironment environment{stage};
	SkyScene         sky{stage, environment};
	GraphicsSteps    graphics{stage};
	Village          village{stage, sky};
	Villagers        villagers{stage};
	Zones            zones{stage, sky};
	SiteStream       sites{stage, ground};
	Avatar           avatar{stage, ground};
	NpcTalk          talks{stage};
	ChatEntry        chat{stage};
	MusicChoice      music{stage};
	WarpScene        warps{stage, avatar, ground};
	CharacterSession session{stage, avatar, warps, sites};
	HotKeys          hot_keys{stage, session};
	TutorialScene    tutorial{stage, session, warps};
	TitleScene       title{stage, session, tutorial};

	void start();            // all stands: wires, timers
	void lock_input();       // every frame
	void look_around();      // every 0.8 s: what is to be built, what is too far away

private:
	size_t _step = 0;

	void next_step();
	void connect();
};
