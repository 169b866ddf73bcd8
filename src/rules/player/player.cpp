#include "rules/player/player.h"
#include <algorithm>
#include "rules/character/buffs.h"
#include "rules/character/vitals.h"
#include "rules/combat/combat.h"
#include "rules/life/pet.h"
#include "rules/settings/creative.h"
#include "rules/social/guild.h"

Player::Player(Services services) : _services(services) {
	refresh_hp(true);
	learn_default_skills();
}

bool Player::is_owner() const { return _services.creative.is_owner(state.name); }
int Player::level_cap() const { return Leveling::level_cap(state, _services.creative.config.owner); }

void Player::add_item(std::string_view item, int64_t count) { inventory.add(item, count); }

void Player::remove_item(std::string_view item, int64_t count) { take(item, count); }

void Player::bump(std::string_view counter, int64_t amount) {
	int64_t& have = state.stats[counter];
	have = saturated_sum(have, amount);
}

// ---- hit points --------------------------------------------------------------------------------

void Player::refresh_hp(bool heal_full) {
	hp_max = Vitals::max_hp(state.level, state.growth) + _services.guild.bonus_hp();
	hp = _down ? 0 : heal_full ? hp_max : std::clamp<int64_t>(hp, 0, hp_max);
	hp_changed(hp, hp_max);
}

int64_t Player::take_damage(int64_t damage) {
	if (hp <= 0) return 0;  // a dead character can't die again
	const int64_t before = hp;
	hp = Vitals::apply_damage(hp, damage, _services.creative.enabled());
	const int64_t lost = before - hp;
	const bool fell = _down = hp == 0;
	hp_changed(hp, hp_max);
	if (lost > 0) {
		bump("damage_taken", lost);
		wear_armour();
	}
	if (fell) died();
	return lost;
}

int64_t Player::heal(int64_t amount) {
	if (_down) return 0;
	const int64_t before = hp;
	hp = Vitals::apply_heal(hp, amount, hp_max);
	const int64_t gained = hp - before;
	hp_changed(hp, hp_max);
	if (gained > 0) bump("heal_done", gained);
	return gained;
}

int64_t Player::revive() {
	const int64_t lost = Combat::death_exp_penalty(state.exp, Leveling::exp_to_next(state.level, level_cap()));
	state.exp -= lost;
	_down = false;
	refresh_hp(true);
	return lost;
}

// ---- levels and power --------------------------------------------------------------------------

LevelGain Player::gain_exp(int64_t amount) {
	const LevelGain gain = Leveling::gain_exp(state, amount, level_cap());
	if (gain.levels <= 0) return gain;
	refresh_hp(true);  // a new level heals. This happens before the level is announced, so that listeners already see full hit points
	leveled_up(gain.from, gain.to);
	const std::vector<LearnedSkill> learned = learn_default_skills();
	if (!learned.empty()) skills_learned(learned);
	return gain;
}

int64_t Player::attack_power() const {
	const int64_t base = Combat::player_attack(state.level, state.growth, gear_atk() + _services.guild.bonus_atk());
	const double bonus = 1 + _services.buffs.bonus("atk") + Pet::bonus(state, "atk");
	return std::max<int64_t>(1, rounded(static_cast<double>(base) * Combat::shape_power(weapon_shape()) * bonus));
}

int64_t Player::defense_power() const {
	const double bonus = 1 + _services.buffs.bonus("def") + Pet::bonus(state, "def");
	return rounded(static_cast<double>(Combat::player_defense(state.level, gear_def())) * bonus);
}

void Player::tick(double seconds) {
	// A quest may ask for things that are fished, felled, made or bought, so this looks into the bag each time.
	const bool reached = QuestLog::is_complete(active_quest);
	if (QuestLog::sync_collect(active_quest, inventory) && !reached && QuestLog::is_complete(active_quest)) quest_progressed(active_quest);
	OrderedMap<Cooldown> left;
	for (const auto& [id, cooldown] : _cooldowns)
		if (cooldown.left - seconds > 0) left[id] = {cooldown.left - seconds, cooldown.full};
	if (!_cooldowns.empty()) _cooldowns = std::move(left);

	const Buffs::Due due = _services.buffs.tick(seconds);
	const auto share = [&](double of) { return std::max<int64_t>(1, rounded(static_cast<double>(hp_max) * of)); };
	if (hp > 0 && due.heal > 0) heal(share(due.heal));
	if (hp > 1 && due.hurt > 0) take_damage(std::min(share(due.hurt), hp - 1));  // a stomach ache never kills
}
