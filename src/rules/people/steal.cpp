#include "rules/people/steal.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "rules/sky/game_time.h"

namespace {

constexpr const char* SUCCESSES   = "steal_success";
constexpr int64_t     MIN_GOLD    = 3;
constexpr int64_t     GOLD_SPREAD = 10;

constexpr std::string_view SCOLD[] = {
	"어딜 손을 넣어! 거긴 구멍 난 주머니야!",
	"도둑이야! …아는 얼굴이네? 더 나쁘다!",
	"손이 시리면 장갑을 사지 그래!",
	"간지러워! 아니, 그게 아니라, 도둑이야!",
};

int today(const CharacterState& state) { return GameTime::total_days(state.clock); }

int add_fail(CharacterState& state) {
	if (state.steal_fails.day != today(state)) state.steal_fails = {today(state), 0, state.steal_fails.unknown};
	return state.steal_fails.n = std::max(state.steal_fails.n, 0) + 1;
}

}  // namespace

int64_t Steal::successes(const CharacterState& state) { return std::max<int64_t>(0, state.stat(SUCCESSES)); }

Result Steal::can_today(const CharacterState& state, std::string_view npc, std::string_view npc_name) {
	if (state.steal_days.get(npc, NEVER) != today(state)) return ok();
	return refuse("%s는 오늘 이미 주머니를 꽉 붙잡고 있다.\n(한 사람에게 하루 한 번만)", npc_name);
}

Steal::Theft Steal::attempt(Character& who, const std::string& npc, std::string_view npc_name, bool hit) {
	CharacterState& state = who.state;
	if (const Result may = can_today(state, npc, npc_name); !may) return {{false, may.reason}};
	state.steal_days[npc] = today(state);

	if (hit) {
		const int64_t before = successes(state);
		const int64_t gold   = MIN_GOLD + StableHash::fnv(fill("%s:%d", npc, before)) % GOLD_SPREAD;
		who.wallet.add(gold);
		state.stats[SUCCESSES] = saturated_sum(before, 1);
		return {{true, fill("성공! %s의 주머니에서 %d골드.\n소매치기 %d번 성공", npc_name, gold, before + 1)}};
	}

	const int              fails = add_fail(state);
	const std::string_view scold = SCOLD[size_t(StableHash::fnv(fill("scold:%s:%d", npc, fails))) % std::size(SCOLD)];
	if (fails >= BUST_AT) return {{false, fill("%s: %s\n오늘 %d번째! 결국 붙잡혔다.", npc_name, scold, fails)}, true};
	return {{false, fill("%s: %s\n(오늘 들킨 횟수 %d/%d)", npc_name, scold, fails, BUST_AT)}};
}
