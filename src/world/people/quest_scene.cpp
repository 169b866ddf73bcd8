#include "world/people/quest_scene.h"

#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/quests/quest_log.h"
#include "sound/sfx.h"
#include "world/stage.h"

QuestScene::QuestScene(Stage& stage) {
	stage.game.player.quest_progressed.connect(*this, [&stage](ActiveQuest quest) {
		if (QuestLog::is_complete(quest)) stage.sfx.play("unlock", -2);
		else stage.sfx.play("coin", -4, 1.2);
	});
}
