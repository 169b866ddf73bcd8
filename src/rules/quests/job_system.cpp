#include "rules/quests/job_system.h"
#include <algorithm>

namespace {

constexpr const char* MASK_NAME = "???";
constexpr const char* DEFAULT_HINT = "어딘가에 숨은 사람이 알고 있다";

struct ConditionType {
	std::string_view type, counter, how;
	std::string_view touch = how;  // where `how` names keys
};
constexpr ConditionType CONDITIONS[] = {
	{"kills", "kills", "사냥터에서 몬스터를 잡으면 1씩 올라요."},
	{"damage_taken", "damage_taken", "몬스터에게 맞으면서 버티면 맞은 만큼 쌓여요. 포션 챙겨서 오래 버티기!"},
	{"heals", "heal_done", "포션을 마시거나 회복 스킬을 써서 HP를 채우면 채운 만큼 쌓여요."},
	{"steals", "steal_success", "마을 사람 등 뒤로 몰래 가서 말을 걸면 [소매치기]가 떠요. 막대를 한가운데서 멈추면 성공! 한 사람에게 하루 한 번."},
	{"quiz", "quiz_correct", "전직소에서 전직 교관에게 말을 걸고 [문제 풀기]를 고르면 문제가 나와요."},
	{"headshots", "weakpoint_hits", "몬스터의 뒤쪽을 때리면 약점 명중! 때리고 옆으로 돌아 들어가 보세요."},
	{"low_hp_kills", "low_hp_kills", "내 HP가 20% 아래(빨간 칸)일 때 몬스터를 잡으면 올라요. 위험하니 포션은 참기!"},
	{"boss_kills", "boss_kills", "던전 맨 끝에 있는 보스를 잡으면 올라요."},
	{"backstab_kills", "backstab_kills", "몬스터 뒤로 돌아가서 마지막 일격을 넣으면 올라요."},
	{"duel_wins", "duel_wins", "마을 사람 곁에서 P를 눌러 결투를 걸고, 이기면 올라요.",
		"마을 사람 곁에서 [더보기]▸[결투]를 눌러 결투를 걸고, 이기면 올라요."},
	{"buffs_cast", "buffs_cast", "버프 스킬(힘내기·연주·치유 같은 것)을 Tab으로 고르고 Q로 쓰면 올라요.",
		"버프 스킬(힘내기·연주·치유 같은 것)을 [바꾸기]로 고르고 [스킬]로 쓰면 올라요."},
	{"debuffs_cast", "debuffs_cast", "어둠·독·얼음 계열 스킬을 Tab으로 고르고 Q로 쓰면 올라요.",
		"어둠·독·얼음 계열 스킬을 [바꾸기]로 고르고 [스킬]로 쓰면 올라요."},
	{"party_saves", "party_saves", "사냥터마다 하루 한 명, 쓰러진 모험가가 있어요. 찾아가 말을 걸고 물약을 먹여 주면 올라요."},
	{"party_rejections", "party_rejections", "마을 회관 게시판에서 [파티 모집] 글에 지원하면 거절당해요. 그걸 견디면 올라요. 한 글에 하루 한 번."},
	{"skills_owned", "skills_owned", "직업을 바꿔 가며 레벨을 올리면 스킬이 쌓여요. 융합으로 만든 스킬도 세어 줘요."},
	{"fusions_done", "fusions", "K를 눌러 스킬 융합을 하면 1씩 올라요.", "[스킬창]을 눌러 스킬 융합을 하면 1씩 올라요."},
	{"no_job_until", "", "직업을 고르지 말고 그냥 레벨만 올리면 돼요. 한 번 고르면 이 길은 닫혀요."},
	{"trial", "", "특별한 시험이에요. 아래 '방법' 줄을 읽어 보세요."},
	{"guild_master", "", "그 길드의 길드장을 찾아가 인정을 받아야 해요."},
	{"skill_mastery", "", "그 스킬을 Tab으로 골라 Q로 계속 쓰면 숙련도가 올라요.", "그 스킬을 [바꾸기]로 골라 [스킬]로 계속 쓰면 숙련도가 올라요."},
};

const ConditionType* row(std::string_view type) {
	const auto found = std::find_if(std::begin(CONDITIONS), std::end(CONDITIONS), [&](const ConditionType& c) { return c.type == type; });
	return found == std::end(CONDITIONS) ? nullptr : found;
}

bool met(const UnlockRule& rule, const Character& who) {
	const CharacterState& state = who.state;
	const auto each = [&](const UnlockRule& inner) { return met(inner, who); };
	if (rule.type == "always") return true;
	if (rule.type == "all") return std::all_of(rule.all.begin(), rule.all.end(), each);
	if (rule.type == "any") return std::any_of(rule.any.begin(), rule.any.end(), each);
	if (rule.type == "flag") return state.flags.is(rule.flag);
	if (rule.type == "quest") return holds(state.completed_quests, rule.id);
	if (rule.type == "item") return who.inventory.count(rule.item) >= rule.count;
	if (rule.type == "stat") return state.stat(rule.key) >= rule.count;
	if (rule.type == "level") return state.level >= rule.level;
	if (rule.type == "trial") return holds(state.trials, rule.id);
	return false;
}

}  // namespace

std::string JobSystem::how_to(const Job& job, PlayedBy by) {
	if (!job.condition) return "";
	const JobCondition& condition = *job.condition;
	if (!condition.how.empty()) return condition.touch.empty() ? condition.how : text_for(by, condition.how, condition.touch);
	const ConditionType* type = row(condition.type);
	return type ? text_for(by, type->how, type->touch) : "전직 교관에게 물어보세요.";
}

std::string JobSystem::stat_key(const JobCondition& condition) {
	const ConditionType* type = row(condition.type);
	if (!type || type->counter.empty()) return "";
	return condition.difficulty > 0 ? fill("%s_d%d", type->counter, condition.difficulty) : std::string(type->counter);
}

JobSystem::Progress JobSystem::progress(const CharacterState& state, const std::optional<JobCondition>& condition) {
	if (!condition) return {1, 1};
	const JobCondition& c = *condition;
	if (c.type == "no_job_until") {
		const int need = c.level > 0 ? c.level : 5;
		return {state.job == "novice" ? std::min(state.level, need) : 0, need};
	}
	if (c.type == "trial") return {holds(state.trials, c.id), 1};
	if (c.type == "guild_master") return {state.flags.is("recognized_" + c.id), 1};
	if (c.type == "skill_mastery") return {state.mastery.get(c.skill, 0), std::max(c.level, 1)};
	const std::string key = stat_key(c);
	return key.empty() ? Progress{0, 1} : Progress{state.stat(key), c.count};
}

Result JobSystem::can_advance(const CharacterState& state, const Job& job) {
	if (state.level < job.req_level) return refuse("%d레벨이 되어야 하네.", job.req_level);
	if (!job.base.empty() && job.base != state.job) return refuse("먼저 %s를 거쳐야 하네.", job.base);
	const Progress now = progress(state, job.condition);
	if (now.have >= now.need) return ok();
	const bool counts = !stat_key(*job.condition).empty() || job.condition->type == "skill_mastery";
	return counts ? refuse("%s (%d/%d)", job.condition->desc, now.have, now.need) : refuse("%s", job.condition->desc);
}

std::string JobSystem::unlock_hint(const Job& job) {
	return job.unlock_by && !job.unlock_by->hint.empty() ? job.unlock_by->hint : DEFAULT_HINT;
}

bool JobSystem::is_recorded(const CharacterState& state, std::string_view job) { return holds(state.unlocked_jobs, job); }

bool JobSystem::record_unlock(CharacterState& state, const std::string& job) { return add_once(state.unlocked_jobs, job); }

bool JobSystem::is_unlocked(const Character& who, const Job& job) {
	if (!job.hidden || is_recorded(who.state, job.id)) return true;
	return job.unlock_by ? met(*job.unlock_by, who) : can_advance(who.state, job).ok;
}

std::vector<const Job*> JobSystem::refresh_unlocks(Character& who, const Table<Job>& jobs) {
	std::vector<const Job*> found;
	for (const Job& job : jobs)
		if (job.hidden && job.unlock_by && !is_recorded(who.state, job.id) && met(*job.unlock_by, who)) found.push_back(&job);
	std::sort(found.begin(), found.end(), [](const Job* a, const Job* b) { return a->id < b->id; });
	for (const Job* job : found) record_unlock(who.state, job->id);
	return found;
}

std::vector<JobOption> JobSystem::options_for(const Character& who, const Table<Job>& jobs, bool reveal_locked) {
	std::vector<JobOption> options;
	for (const Job* job : jobs.by_id()) {
		if (job->base != who.state.job) continue;
		if (!is_unlocked(who, *job)) {
			const std::string hint = unlock_hint(*job);
			if (reveal_locked) options.push_back({job->id, MASK_NAME, job->tier, true, true, false, "조건: " + hint});
			continue;
		}
		const Result may = can_advance(who.state, *job);
		const Progress now = progress(who.state, job->condition);
		options.push_back({job->id, job->name, job->tier, job->hidden, false, may.ok, may.reason, job->desc, now.have, now.need});
	}
	return options;
}

JobAdvance JobSystem::advance(Character& who, const Job& job) {
	if (!is_unlocked(who, job)) return {refuse("아직 이 길은 모른다. %s", unlock_hint(job))};
	if (const Result may = can_advance(who.state, job); !may) return {may};
	who.state.job_history.push_back(who.state.job);
	who.state.job = job.id;
	who.state.growth = job.growth;
	return {ok(), job.id, job.unlocks};
}

void JobSystem::abandon(CharacterState& state) {
	state.job_history.push_back(state.job);
	state.job = "novice";
	state.growth = 1;
}
