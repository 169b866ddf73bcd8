#include "rules/player/player.h"
#include <algorithm>
#include <cmath>
#include "core/random.h"
#include "rules/character/buffs.h"
#include "rules/gear/gear_copies.h"
#include "rules/player/save_game.h"
#include "rules/social/guild.h"

namespace {

// Everything in a slot file.
struct SavedCharacter {
	int            version = SaveGame::VERSION;
	CharacterState state;
	Inventory      inventory;
	Wallet         wallet;
	WornItems      equipment;
	ActiveQuest    quest;
	std::optional<int64_t> hp;
	std::vector<LearnedSkill> skills;
	int            selected_skill = 0;
	std::string    unknown;
};

void fields(Fields& f, SavedCharacter& c) {
	f("version", c.version);
	f("state", c.state);
	f("inventory", static_cast<Counts&>(c.inventory));
	f("wallet", c.wallet);
	f("equipment", c.equipment);
	f("quest", c.quest);
	f("hp", c.hp);
	f("skills", c.skills);
	f("selected_skill", c.selected_skill);
	f.rest(c.unknown);
}

// Corrects values that somebody has edited, or that a broken disk has spoilt.
void mend(SavedCharacter& c) {
	CharacterState& s = c.state;
	s.level = std::clamp(s.level, 1, Leveling::UNLIMITED_LEVEL);
	s.exp = std::max<int64_t>(s.exp, 0);
	if (s.job.empty()) s.job = "novice";  // without a job, every job that builds on no other would be open
	if (!(s.growth > 0 && s.growth < 1000)) s.growth = 1;
	if (!(s.clock >= 0 && s.clock < 1e12)) s.clock = 0;  // its days must fit an int
	auto too_far = [](double v) { return !(std::abs(v) < 1e6); };
	if (s.place && std::any_of(s.place->begin(), s.place->end(), too_far)) s.place.reset();
	if (s.save_seed < 1 || s.save_seed > 0x7FFFFFFF) s.save_seed = unpredictable_seed();
	c.wallet.gold = std::max<int64_t>(c.wallet.gold, 0);
	Inventory held;
	for (const auto& [item, count] : c.inventory) held.add(item, count);
	c.inventory = std::move(held);
	std::erase_if(c.skills, [](const LearnedSkill& skill) { return skill.id.empty(); });
}

}  // namespace

Json Player::to_save() {
	GearCopies::trim_bag(*this);
	return to_json(SavedCharacter{SaveGame::VERSION, state, inventory, wallet, equipment, active_quest, hp, skills, selected_skill, _unknown});
}

void Player::reset_all() {
	state = {};
	state.save_seed = unpredictable_seed();
	inventory = {};
	wallet = {};
	equipment = {};
	active_quest = {};
	skills.clear();
	selected_skill = 0;
	_unknown.clear();
	_services.buffs.clear_all();
	clear_skill_cooldowns();
	_services.guild.reset();
	learn_default_skills();
	_down = false;
	refresh_hp(true);
	equipment_changed();
	replaced();
}

bool Player::from_save(const Json& record, Fields::Damage* damage) {
	if (!SaveGame::is_valid(record)) return false;
	SavedCharacter saved = from_json<SavedCharacter>(record, damage);
	mend(saved);

	state = std::move(saved.state);
	inventory = std::move(saved.inventory);
	wallet = std::move(saved.wallet);
	equipment = std::move(saved.equipment);
	active_quest = std::move(saved.quest);
	skills = std::move(saved.skills);
	_unknown = std::move(saved.unknown);
	GearCopies::adopt_legacy(*this);
	GearCopies::trim_bag(*this);

	// Learned skills are updated from the content; fused skills stay as they were made.
	for (LearnedSkill& skill : skills)
		if (const Skill* content = _services.data.skills.find(skill.id)) static_cast<Skill&>(skill) = *content;
	learn_default_skills();
	_services.buffs.clear_all();
	clear_skill_cooldowns();
	selected_skill = std::clamp(saved.selected_skill, 0, std::max(0, static_cast<int>(skills.size()) - 1));
	JobSystem::refresh_unlocks(*this, _services.data.jobs);

	_services.guild.from_save(state.guild);  // the guild also gives hit points, so it is needed right now
	_down = false;
	refresh_hp();
	hp = std::clamp<int64_t>(saved.hp.value_or(hp_max), 1, hp_max);
	hp_changed(hp, hp_max);
	equipment_changed();
	renew_quest();
	replaced();
	return true;
}
