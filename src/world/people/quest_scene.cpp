#include "world/people/quest_scene.h"

#include "actors/people/npc_body.h"
#include "rules/content/game_data.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "screens/hud/hud.h"
#include "screens/hud/screen_guide.h"
#include "sound/sfx.h"
#include "world/stage.h"
#include "world/village/villagers.h"

QuestScene::QuestScene(Stage& stage) : _stage(stage) {
	_stage.game.player.quest_progressed.connect(*this, [this](ActiveQuest) { done(); });
}

void QuestScene::lead_there() {
	const Destination place = ScreenGuide::quest_target(_stage.game.player.active_quest, _stage.game.data);
	if (!place.name.empty()) _stage.hud.set_destination(place);
}

void QuestScene::lead_nowhere() { _stage.hud.set_destination({}); }

// Its goal is reached. Errands lead back to whoever handed them out.
void QuestScene::done() {
	const ActiveQuest& quest = _stage.game.player.active_quest;
	const GameData&    data  = _stage.game.data;
	_stage.sfx.play("unlock", -2);
	_stage.hud.show_quest_popup(ScreenGuide::quest_line(quest, data.items.has(quest.target) ? data.items.name_of(quest.target) : data.monsters.name_of(quest.target)));
	if (NpcBody* giver = _stage.villagers.find(quest.giver)) _stage.hud.set_destination({giver->npc_id, giver->npc_name, {giver->home.x, giver->home.z}});
}
