#include "rules/people/wanderers.h"

#include "core/stable_hash.h"
#include "rules/player/player.h"
#include "rules/quests/romance.h"

namespace {

constexpr const char* KNIGHT = "runaway_knight";

std::string key_of(const Wanderers::Wish& wish) { return fill("%s:%s:%d", wish.hidden ? "hidden" : "errand", wish.item, wish.count); }

int done_of(const CharacterState& state, const std::string& land) { return std::max(0, state.wanderers.get(land).done); }

// Skips errands for things that the content no longer has.
int next_errand(const Wanderer& wanderer, int done, const Table<Item>& items) {
	const int last = std::min(Wanderers::HIDDEN_AFTER, int(wanderer.quests.size()));
	while (done < last && !items.has(wanderer.quests[size_t(done)].item)) done++;
	return done < last ? done : -1;
}

}  // namespace

const Wanderer* Wanderers::who(Chunk chunk, const Table<Wanderer>& all) {
	const auto sorted = all.by_id();
	return sorted.empty() ? nullptr : sorted[size_t(StableHash::fnv31(fill("wander:%d,%d", chunk.x, chunk.z))) % sorted.size()];
}

bool Wanderers::met(const CharacterState& state, const std::string& land) {
	const WandererRecord* record = state.wanderers.find(land);
	return record && record->taken;
}

Wanderers::Wish Wanderers::offer(const CharacterState& state, const std::string& land, const Wanderer& wanderer, const Table<Item>& items) {
	if (const int next = next_errand(wanderer, done_of(state, land), items); next >= 0) {
		const auto& errand = wanderer.quests[size_t(next)];
		return {false, errand.item, std::max<int64_t>(1, errand.count), errand.line, fill("%s의 심부름 %d", wanderer.name, next + 1)};
	}
	const auto& secret = wanderer.hidden;
	if (!secret || !items.has(secret->item) || state.wanderers.get(land).hidden_done) return {};
	return {true, secret->item, std::max<int64_t>(1, secret->count), secret->line, secret->title};
}

int64_t Wanderers::reward_gold(int level, bool hidden) {
	const int64_t above = std::max(1, level) - 1;
	return hidden ? 500 + 40 * above : 60 + 6 * above;
}

int64_t Wanderers::reward_exp(int level, bool hidden) {
	const int64_t above = std::max(1, level) - 1;
	return hidden ? 300 + 60 * above : 40 + 8 * above;
}

Wanderers::Answer Wanderers::talk(Player& who, const std::string& land, const Wanderer& wanderer, const Table<Item>& items) {
	const Wish wish = offer(who.state, land, wanderer, items);
	if (wish.empty()) {
		if (wanderer.id == KNIGHT && !Romance::passed(who.state)) return {"", false, true};
		return {fill("%s: 자네 덕에 여긴 이제 걱정이 없네. 편히 쉬다 가게.", wanderer.name)};
	}

	const std::string item = items.name_of(wish.item);
	const int64_t     have = who.count_of(wish.item);
	const char*       head = wish.hidden ? "[히든 퀘스트] " : "[부탁] ";
	if (who.state.wanderers[land].taken != key_of(wish)) {
		who.state.wanderers[land].taken = key_of(wish);
		return {fill("%s%s\n%s: %s\n→ %s %d개 (지금 %d개) — 챙겨서 다시 와 줘!", head, wish.title, wanderer.name, wish.line, item, wish.count, have)};
	}
	if (have < wish.count)
		return {fill("%s%s\n%s\n→ %s %d개 (지금 %d개)", wish.hidden ? head : "[심부름] ", wish.title, wish.line, item, wish.count, have)};

	who.take(wish.item, wish.count);
	WandererRecord& record = who.state.wanderers[land];
	record.taken = "";
	if (wish.hidden) record.hidden_done = true;
	else record.done = next_errand(wanderer, done_of(who.state, land), items) + 1;
	const int64_t gold = reward_gold(who.level(), wish.hidden), exp = reward_exp(who.level(), wish.hidden);
	who.wallet.add(gold);
	if (wish.hidden) QuestLog::mark_flag(who.state, wanderer.hidden->flag);
	who.gain_exp(exp);
	who.check_job_unlocks();

	if (wish.hidden) return {fill("[히든 퀘스트 완료!] %s\n+%d골드 / +%d EXP", wanderer.hidden->reward_line, gold, exp), true};
	const bool secret = offer(who.state, land, wanderer, items).hidden;
	return {fill("심부름 완료! +%d골드 / +%d EXP%s", gold, exp, secret ? "\n(다시 말을 걸어 보자. 뭔가 비밀을 말해 줄 것 같다!)" : ""), true};
}
