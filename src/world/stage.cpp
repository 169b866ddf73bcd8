#include "world/stage.h"

#include "engine/frame/frame.h"
#include "engine/scene/environment.h"
#include "rules/game.h"
#include "rules/land/build_queue.h"
#include "rules/player/player.h"
#include "rules/settings/graphics_presets.h"
#include "rules/settings/platform.h"
#include "world/world.h"

Stage::Stage(const Machine& machine, World& world)
	: Machine(machine),
	  scene(world.scene),
	  terrain(world.terrain),
	  map(world.map),
	  dungeons(world.dungeons),
	  gfx(world.gfx),
	  quality(world.quality),
	  awake_max(world.awake_max),
	  toast(world.toast),
	  wishes(world.wishes),
	  hud(world.hud),
	  prompt(world.prompt),
	  body(*world.newcomer),
	  effects(world.effects),
	  popups(world.popups),
	  banner(world.banner),
	  fanfare(world.fanfare),
	  session(world.session),
	  fights(world.fights),
	  monsters(world.monsters),
	  sites(world.sites),
	  sky(world.sky),
	  ground(world.ground),
	  time(world.time),
	  villagers(world.villagers),
	  warps(world.warps),
	  zones(world.zones) {}

CharacterState& Stage::character() const { return game.player.state; }
double          Stage::clock() const { return character().clock; }
std::string     Stage::my_name() const { return character().name.empty() ? "나" : character().name; }
bool            Stage::light() const { return game.platform.light_gfx; }
bool            Stage::flat_shadows() const { return light() || game.platform.gfx_tier <= 0; }
Node&           Stage::root() const { return scene.root(); }

// All who build share this, and the frame's other work counts, too: where much happens, the land grows more slowly. Behind the
// veil of a jump (WarpScene) the time that drawing would take is theirs as well.
double Stage::building_ms() const {
	const double whole = warps.veiled() ? BuildQueue::BUDGET_MS_VEILED : light() ? BuildQueue::BUDGET_MS_LIGHT : BuildQueue::BUDGET_MS_FULL;
	return whole - frame.worked() * 1000;
}
