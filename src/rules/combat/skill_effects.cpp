#include "rules/combat/skill_effects.h"
#include <algorithm>
#include "core/text.h"
#include "rules/character/buffs.h"

static bool any(const SkillEffects::Tags& tags, std::initializer_list<std::string_view> wanted) {
	return std::any_of(tags.begin(), tags.end(), [&](const std::string& tag) { return std::find(wanted.begin(), wanted.end(), tag) != wanted.end(); });
}

bool SkillEffects::heals(const Tags& tags) { return any(tags, {"heal", "holy"}); }

int64_t SkillEffects::heal_amount(const Tags& tags, int power, int64_t hp_max) {
	if (!heals(tags)) return 0;
	double share = clamp(0.08 + std::max(power, 0) * 0.0008, 0.08, 0.3);
	if (!any(tags, {"heal"})) share *= 0.5;
	return std::max<int64_t>(1, rounded(static_cast<double>(std::max<int64_t>(hp_max, 1)) * share));
}

std::string SkillEffects::buff_id(const Tags& tags) {
	return any(tags, {"defensive", "holy"}) ? "stone" : any(tags, {"buff", "shout"}) ? "battle" : "";
}

double SkillEffects::buff_seconds(const Tags& tags) {
	const std::string buff = buff_id(tags);
	return buff.empty() ? 0 : buff == "battle" ? 8 : any(tags, {"defensive"}) ? 10 : 5;
}

double SkillEffects::min_cooldown(const Tags& tags, double base) { return std::max(base, buff_seconds(tags) / 0.8); }

SkillEffects::Effect SkillEffects::effect_of(const Tags& tags, int power, int64_t hp_max) {
	return {heal_amount(tags, power, hp_max), buff_id(tags), buff_seconds(tags)};
}

std::string SkillEffects::effect_line(const Effect& effect) {
	std::vector<std::string> parts;
	if (effect.heal > 0) parts.push_back(fill("체력 +%d", effect.heal));
	const Buff* buff = Buffs::info(effect.buff);
	if (!effect.buff.empty()) parts.push_back(fill("%s %d초", buff ? buff->desc : effect.buff, round_half_away(effect.buff_secs)));
	return join(parts, "  ");
}
