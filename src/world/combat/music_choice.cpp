#include "world/combat/music_choice.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/scene/scene.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/land/world_map.h"
#include "rules/sky/daylight.h"
#include "rules/sky/game_time.h"
#include "rules/sky/season.h"
#include "sound/ambience.h"
#include "sound/music.h"
#include "world/combat/monsters.h"
#include "world/stage.h"
#include "world/village/village.h"

namespace {

constexpr double EVERY       = 0.35;  // s
constexpr double VILLAGE_END = Village::RADIUS + 8;

constexpr const char* SEASONS[] = {"spring", "summer", "autumn", "winter"};

struct Sound { const char* part; const char* kind; };
constexpr Sound BY_NAME[] = {
	{"mine", "mine"}, {"cave", "mine"}, {"forest", "forest"}, {"wood", "forest"}, {"marsh", "marsh"}, {"swamp", "marsh"},
};

}  // namespace

void MusicChoice::tick(double dt, bool under_water) {
	_battle_left = std::max(0.0, _battle_left - dt);
	_wait -= dt;
	if (_wait > 0) return;
	_wait = EVERY;

	Vec3 player  = _stage.body.world_at();
	bool near    = _stage.monsters.threaten(BATTLE_RANGE), village = flat_distance(player, {0, 0, 0}) < VILLAGE_END;
	if (near) _battle_left = BATTLE_TAIL;
	_stage.music.play_theme(Music::theme_for(near, village, _battle_left));

	if (!_stage.scene.view_on) return _stage.ambience.want({});  // the title has its tune alone
	double clock = _stage.clock();
	_stage.ambience.want(Ambience::mix_for(Daylight::hour(GameTime::day_progress(clock)), SEASONS[Season::current(clock)],
	                                       zone_kind(MapData::standing(_stage.game.data, _stage.map, _stage.dungeons, player), village), under_water));
}

std::string MusicChoice::zone_kind(const MapData::Standing& here, bool in_village) {
	if (in_village) return "village";
	if (here.dungeon || (here.zone && !here.zone->dungeon.empty())) return "dungeon";
	for (auto& sound : BY_NAME)
		if (here.zone && contains(here.zone->id, sound.part)) return sound.kind;
	return "field";
}
