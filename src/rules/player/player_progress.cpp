#include "rules/player/player.h"
#include <algorithm>
#include "core/warn.h"
#include "rules/character/buffs.h"
#include "rules/character/vitals.h"
#include "rules/content/balance.h"
#include "rules/life/pet.h"
#include "rules/monsters/loot.h"
#include "rules/social/anti_cheat.h"
#include "rules/social/guild.h"

namespace {

constexpr double PET_EXP_SHARE = 0.2;
constexpr const char* RARE_BONUS = "upgrade_stone";

int64_t scaled(int64_t value, double factor) { return rounded(static_cast<double>(value) * factor); }

}  // namespace

// The order of these steps matters, and so does rounding after each factor: changing them changes what players get.
KillResult Player::kill_monster(const std::string& asked, double given_bonus, bool rare) {
	const GameData& data = _services.data;
	const Monster* monster = data.monsters.find(asked);
	if (!monster) {
		warn("알 수 없는 몬스터: %s", asked);
		return {};
	}
	const std::string& id = monster->id;  // use this from here on: `asked` may be the quest's own text, which is gone when a listener takes another quest
	const double bonus = clamp(given_bonus, MIN_REWARD_MULT, MAX_REWARD_MULT);
	const bool plain = about_equal(bonus, 1);
	const int64_t kill_index = state.kill_counts[id]++;

	int64_t exp = scaled(Leveling::monster_exp(*monster, state.level), state.growth);
	if (_services.guild.has_guild()) exp = scaled(exp, 1 + _services.guild.bonus_exp());
	if (const double pet = Pet::bonus(state, "exp"); pet > 0) exp = scaled(exp, 1 + pet);
	if (!plain) exp = std::max<int64_t>(1, scaled(exp, bonus));
	const LevelGain gain = gain_exp(exp);

	Reward drop = Loot::roll(*monster, kill_index, state.save_seed);
	const double luck = _services.buffs.bonus("gold") + Pet::bonus(state, "gold");
	if (luck > 0) drop.gold = scaled(drop.gold, 1 + luck);
	if (!plain) drop.gold = std::max<int64_t>(drop.gold > 0, scaled(drop.gold, bonus));
	if (rare && data.items.has(RARE_BONUS)) ++drop.items[RARE_BONUS];
	const std::string egg = Pet::egg_drop(id, kill_index, state.save_seed, Balance::mob_reward_mult(*monster));
	if (data.items.has(egg)) ++drop.items[egg];
	_services.pets.gain_exp(state, std::max<int64_t>(1, saturated(static_cast<double>(exp) * PET_EXP_SHARE)));

	Loot::grant(*this, drop);
	loot_dropped(drop.items, drop.gold);

	bump("kills");
	if (monster->boss) bump("boss_kills");
	if (Vitals::is_low_hp(hp, hp_max)) bump("low_hp_kills");

	const bool reached = QuestLog::is_complete(active_quest);  // it is told only once that the quest is complete, and not again with every further thing
	QuestLog::track(active_quest, "hunt", id);
	QuestLog::sync_collect(active_quest, inventory);
	if (!reached && QuestLog::is_complete(active_quest)) quest_progressed(active_quest);
	check_job_unlocks();
	return {true, exp, gain.levels, drop};
}

// ---- quests ------------------------------------------------------------------------------------

const ActiveQuest& Player::take_quest(const std::string& giver) {
	active_quest = QuestLog::offer(state, _services.data, giver);
	active_quest.progress = 0;
	sync_job_quest();
	return active_quest;
}

void Player::renew_quest() {
	const Quest* now = _services.data.quests.find(active_quest.id);
	if (now && !active_quest.n) {  // a repeat quest is no record, even if one has its id
		if (now->type != active_quest.type || now->target != active_quest.target || now->tier != active_quest.tier) active_quest.progress = 0;
		static_cast<Quest&>(active_quest) = *now;
	}
	sync_job_quest();
}

QuestDone Player::turn_in_quest() {
	QuestLog::sync_collect(active_quest, inventory);
	const QuestDone done = QuestLog::complete(*this, active_quest);
	if (!done) return done;
	active_quest = {};  // cleared before a new level is announced: listeners may save, and the save must not hold a quest that is already paid
	gain_exp(done.exp);
	check_job_unlocks();
	return done;
}

// ---- jobs --------------------------------------------------------------------------------------

std::vector<JobOption> Player::job_options(bool reveal_locked) {
	check_job_unlocks();
	return JobSystem::options_for(*this, _services.data.jobs, reveal_locked);
}

std::vector<const Job*> Player::check_job_unlocks() {
	const std::vector<const Job*> found = JobSystem::refresh_unlocks(*this, _services.data.jobs);
	for (const Job* job : found) job_unlocked(job);
	return found;
}

JobChange Player::advance_job(const std::string& id) {
	const Job* job = _services.data.jobs.find(id);
	if (!job) return {{refuse("그런 직업은 없네.")}};
	JobChange change{JobSystem::advance(*this, *job)};
	if (!change) return change;
	sync_job_quest();
	change.new_skills = learn_default_skills();
	refresh_hp();
	return change;
}

void Player::give_up_job() {
	JobSystem::abandon(state);
	refresh_hp();
}

int Player::job_tier() const {
	const Job* job = _services.data.jobs.find(state.job);
	return job ? job->tier : 0;
}

bool Player::sync_job_quest() {
	if (active_quest.type != "job_advance" || active_quest.progress >= 1 || job_tier() < active_quest.tier) return false;
	active_quest.progress = 1;
	quest_progressed(active_quest);
	return true;
}

void Player::set_job_goal(const std::string& job) {
	state.job_goal = job;
	job_goal_changed(job);
}

std::string Player::job_goal_line(PlayedBy by) const {
	const Job* job = _services.data.jobs.find(state.job_goal);
	if (!job || job->base != state.job) return "";  // reached, or out of reach
	if (!JobSystem::is_unlocked(*this, *job)) return "[전직 목표] ??? — " + JobSystem::unlock_hint(*job);
	if (state.level < job->req_level)
		return fill("[전직 목표] %s: 아직 %d레벨 더 — Lv.%d부터", job->name, job->req_level - state.level, job->req_level);
	const JobSystem::Progress now = JobSystem::progress(state, job->condition);
	if (now.have >= now.need) return fill("[전직 목표] %s: 다 됐어요! — 전직소로 가세요", job->name);
	return fill("[전직 목표] %s %d/%d — %s", job->name, now.have, now.need, JobSystem::how_to(*job, by));
}

bool Player::enforce_anticheat(int64_t incident) {
	if (!_services.anti_cheat.is_cheating()) return false;
	const CheatPunishment punishment = _services.anti_cheat.punish(*this, incident);
	cheat_punished(punishment);
	return true;
}
