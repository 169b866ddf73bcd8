#include "world/combat/effects_scene.h"

#include "actors/effects/effects.h"
#include "actors/player/player_body.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "rules/character/vitals.h"
#include "rules/combat/combat.h"
#include "rules/content/game_data.h"
#include "rules/feel/fanfare.h"
#include "rules/feel/skill_impact.h"
#include "rules/game.h"
#include "rules/player/player.h"
#include "rules/settings/platform.h"
#include "screens/menu/wishes.h"
#include "screens/overlays/fanfare_banner.h"
#include "screens/overlays/skill_banner.h"
#include "sound/sfx.h"
#include "world/combat/popups.h"

#include <utility>

namespace {

// What is new, and how one comes to use it.
std::string news_of(const std::vector<LearnedSkill>& skills, const Platform& platform) {
	Texts names;
	for (const LearnedSkill& skill : skills) names.push_back(skill.name);
	return names.empty() ? "" : fill("새 기술: %s  (%s)", join(names, ", "), platform.hint("Tab으로 고르고 Q", "[바꾸기]로 고른다"));
}

std::vector<LearnedSkill> skills_of(const Job& job, std::vector<LearnedSkill> skills) {
	std::erase_if(skills, [&](const LearnedSkill& skill) { return skill.job != job.id; });
	return skills;
}

}  // namespace

EffectsScene::EffectsScene(Stage& stage) : _stage(stage) {
	stage.body.trail_pushed.connect(*this, [this](Vec3 tip, Vec3 root, Colour colour) { _stage.effects.trail_push(tip, root, colour); });
	stage.game.player.leveled_up.connect(*this, [this](int from, int to) { cheer(from, to); });
	stage.game.player.skills_learned.connect(*this, [this](const std::vector<LearnedSkill>& skills) { _stage.toast(news_of(skills, _stage.game.platform)); });
	stage.wishes.job_taken.connect(*this, [this](std::string id) {
		const Job& job = _stage.game.data.jobs[id];
		_stage.fanfare.play(fill("이제 나는 %s!", job.name), {job.desc, news_of(skills_of(job, _stage.game.player.skills), _stage.game.platform)});
		_stage.effects.level_pillar(_stage.body.world_at());
		_stage.sfx.play("levelup");
	});
}

void EffectsScene::build() {
	_stage.effects.build();
	_stage.popups.build();
	std::vector<std::string> elements;
	for (auto& element : SkillImpact::elements()) elements.emplace_back(element.name);
	elements.emplace_back();  // a blow without an element
	for (auto& [kind, element] : Sfx::warm_plan(elements)) _stage.sfx.warm_impact(kind, element);
}

void EffectsScene::cheer(int from, int to) {
	const Player& who   = _stage.game.player;
	const auto    stats = [&](int level) {
		return Fanfare::Stats{Vitals::max_hp(level, who.state.growth), Combat::player_attack(level, who.state.growth, who.gear_atk()), Combat::player_defense(level, who.gear_def())};
	};
	_stage.fanfare.play(fill("레벨 업!  %d", to), Fanfare::stat_lines(stats(from), stats(to)));
	_stage.banner.set_sub("");  // no subtitle: it would be hidden by the banner for the new level. The number over the monster and a message tell the damage, too

	double now   = _stage.frame.clock.seconds();
	bool   fresh = now - std::exchange(_last_level_up, now) >= Fanfare::RETRIGGER_SEC;
	if (fresh) _stage.effects.level_pillar(_stage.body.world_at());
}
