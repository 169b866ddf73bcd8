#include "rules/player/player.h"
#include <algorithm>
#include "rules/combat/combat.h"
#include "rules/combat/skill_effects.h"
#include "rules/combat/skill_fusion.h"
#include "rules/quests/advice.h"
#include "rules/dungeon/run_tracker.h"
#include "rules/settings/creative.h"

std::vector<std::string> Player::learnable_jobs() const {
	std::vector<std::string> line = {"none", "novice"};
	if (state.job == "super_novice" || state.job == "super_super_novice" || state.job == "grand_novice") {
		for (const Job& job : _services.data.jobs) line.push_back(job.id);
		return line;
	}
	for (const std::string& job : Advice::job_line(state.job, _services.data.jobs)) line.push_back(job);
	return line;
}

std::vector<LearnedSkill> Player::learn_default_skills() {
	const std::vector<std::string> jobs = learnable_jobs();
	std::vector<LearnedSkill> learned;
	for (const Skill& skill : _services.data.skills) {
		if (skill.req_level > state.level || has_skill(skill.id)) continue;
		if (!holds(jobs, skill.job)) continue;
		skills.emplace_back(skill);
		learned.emplace_back(skill);
	}
	sync_skill_count();
	return learned;
}

void Player::sync_skill_count() { state.stats["skills_owned"] = static_cast<int64_t>(skills.size()); }

bool Player::has_skill(std::string_view id) const {
	return std::any_of(skills.begin(), skills.end(), [&](const LearnedSkill& skill) { return skill.id == id; });
}

size_t Player::selected() const { return std::min(static_cast<size_t>(std::max(selected_skill, 0)), skills.size() - 1); }
const LearnedSkill* Player::current_skill() const { return skills.empty() ? nullptr : &skills[selected()]; }

const LearnedSkill* Player::cycle_skill() {
	if (!skills.empty()) selected_skill = static_cast<int>((selected() + 1) % skills.size());
	return current_skill();
}

SkillFused Player::fuse_skills(const std::vector<int>& indices) {
	std::vector<LearnedSkill> materials, others;
	for (const int index : indices)
		if (index >= 0 && index < static_cast<int>(skills.size())) materials.push_back(skills[static_cast<size_t>(index)]);
	if (const Result may = SkillFusion::validate(materials); !may) return {may};
	const LearnedSkill fused = SkillFusion::fuse(materials);
	if (fused.empty()) return {refuse("융합에 실패했다.")};

	for (int i = 0; i < static_cast<int>(skills.size()); ++i)
		if (std::find(indices.begin(), indices.end(), i) == indices.end()) others.push_back(skills[static_cast<size_t>(i)]);
	others.push_back(fused);
	skills = std::move(others);
	selected_skill = static_cast<int>(skills.size()) - 1;
	bump("fusions");
	sync_skill_count();
	return {ok(), fused};
}

double Player::skill_cd_left(std::string_view id) const { return _cooldowns.get(id).left; }

double Player::current_skill_cd() const {
	const LearnedSkill* skill = current_skill();
	return skill ? skill_cd_left(skill->id) : 0;
}

double Player::current_skill_ready() const {
	const LearnedSkill* skill = current_skill();
	const Cooldown cooldown = skill ? _cooldowns.get(skill->id) : Cooldown{};
	return cooldown.full > 0 ? clamp(1 - cooldown.left / cooldown.full, 0, 1) : 1;
}

void Player::clear_skill_cooldowns() { _cooldowns.clear(); }

SkillUse Player::use_skill() {
	if (skills.empty()) return {refuse("배운 스킬이 없다.")};
	LearnedSkill& skill = skills[selected()];
	const double left = skill_cd_left(skill.id);
	if (left > 0) return {refuse("[%s] 아직 %.1f초 쉬는 중", skill.name, left), left};

	SkillUse use;
	use.old_name = skill.name;
	SkillFusion::register_use(skill);
	use.skill = skill;
	use.evolved = skill.name != use.old_name;
	use.damage = Combat::skill_damage(attack_power(), skill.power);
	use.cooldown = SkillEffects::min_cooldown(skill.tags, Combat::skill_cooldown(skill.power));
	if (!_services.creative.enabled()) _cooldowns[skill.id] = {use.cooldown, use.cooldown};
	register_skill_use(use.skill);
	return use;
}

std::string Player::skill_kind(const std::vector<std::string>& tags) {
	const auto any = [&](std::initializer_list<std::string_view> kind) {
		return std::any_of(tags.begin(), tags.end(), [&](const std::string& tag) { return std::find(kind.begin(), kind.end(), tag) != kind.end(); });
	};
	return any({"buff", "heal", "holy", "shout"}) ? "buff" : any({"dark", "poison", "ice"}) ? "debuff" : "";
}

void Player::register_skill_use(const LearnedSkill& skill) {
	if (skill.id.empty()) return;
	state.mastery[skill.id] = mastery_level(++state.skill_uses[skill.id]);
	const std::string kind = skill_kind(skill.tags);
	if (kind.empty()) return;
	bump(kind + "s_cast");
	RunTracker::cast(state, kind, state.clock);
}
