#include "world/combat/skill_cast.h"

#include "actors/player/player_body.h"
#include "core/text.h"
#include "rules/feel/skill_impact.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "sound/sfx.h"
#include "world/stage.h"

void cast_skill(Stage& stage, PlayerBody& body) {
	Player& who = stage.game.player;
	if (who.hp <= 0) return;
	SkillUse use = who.use_skill();
	if (!use) return stage.toast(use.reason);

	const LearnedSkill& skill = use.skill;
	body.attacks.trail_color  = SkillImpact::color_of(skill.tags, skill.name);
	body.camera.fov_kick("skill");
	// its healing and its blessing; the monster in front
	body.camera.shake(0.18);
	stage.sfx.play("skill_cast", -3, SkillImpact::pitch_of(SkillImpact::element_of(skill.tags)));
	stage.toast(fill("[%s] — 허공을 갈랐다.", skill.name));
	if (use.evolved) {
		stage.sfx.play("levelup");
		stage.toast(fill("스킬 진화! %s → %s", use.old_name, skill.name));
	}
}
