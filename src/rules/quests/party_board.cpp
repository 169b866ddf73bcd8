#include "rules/quests/party_board.h"

#include <algorithm>

#include "core/stable_hash.h"
#include "rules/sky/game_time.h"

namespace {

constexpr const char* REJECTIONS = "party_rejections";

constexpr std::string_view LEADERS[] = {"김", "이", "박", "최", "정", "강", "조", "윤", "장", "임"};
constexpr std::string_view NICKS[]   = {"칼잡이", "돈까스", "물몸", "탱커", "회복", "노맵", "개고수", "막고수", "순두부", "지각왕", "초보왕", "야근러"};
constexpr std::string_view WANT[]    = {"전사", "성직자", "궁수", "도적", "마법사", "탱커", "회복 담당", "짐꾼"};
constexpr std::string_view PLACE[]   = {"지하 감옥", "불탄 화산", "외딴 던전", "울음숲", "질척늪", "무너진 폐광"};

// "김돈까스: 아… 방금 초보자 자리가 찼어요. 다음에 봐요!"
constexpr std::string_view HEAD[] = {"아…", "음…", "저기…", "어, 그게요.", "정말 미안한데요.", "아이고."};
constexpr std::string_view BODY[] = {
	"우리는 %s 자리가 원래 없어요", "전에 %s 한 분이랑 갔다가 다 같이 늪에 빠졌거든요", "방금 %s 자리가 찼어요",
	"%s 말고 다른 분을 찾고 있어요", "%s 분은 면접을 세 번 봐요"};
constexpr std::string_view TAIL[] = {"다음에 봐요!", "미안해요.", "행운을 빌어요!", "(읽고 답이 없다)", "(차단당했다)", "나중에 꼭 같이 가요! 아마도요."};

template <size_t N>
std::string_view pick(const std::string_view (&list)[N], int64_t hash) { return list[size_t(hash) % N]; }

std::string rejection(const std::string& leader, const std::string& job, int64_t n) {
	const int64_t hash = StableHash::fnv(fill("no:%s:%s:%d", leader, job, n));
	return fill("%s: %s %s. %s", leader, pick(HEAD, hash), fill(pick(BODY, hash >> 6), job.empty() ? "그 직업" : job), pick(TAIL, hash >> 13));
}

int today(const CharacterState& state) { return GameTime::total_days(state.clock); }

}  // namespace

PartyBoard::Ad PartyBoard::ad(int day, int index) {
	const int64_t hash = StableHash::fnv(fill("ad:%d:%d", day, index));
	Ad ad;
	ad.index  = index;
	ad.leader = std::string(pick(LEADERS, hash)) + std::string(pick(NICKS, hash >> 5));
	ad.want   = pick(WANT, hash >> 11);
	ad.place  = pick(PLACE, hash >> 17);
	ad.need   = 2 + int((hash >> 23) % 5);
	ad.title  = fill("%s 팟 — %s %d명 구함 (%s)", ad.place, ad.want, ad.need, ad.leader);
	return ad;
}

std::vector<PartyBoard::Ad> PartyBoard::ads(const CharacterState& state) {
	std::vector<Ad> all;
	for (int index = 0; index < ADS_PER_DAY; index++) all.push_back(ad(today(state), index));
	return all;
}

bool PartyBoard::can_apply(const CharacterState& state, int index) {
	const auto& used = state.party_apply.used;
	if (index < 0 || index >= ADS_PER_DAY) return false;
	return state.party_apply.day != today(state) || std::find(used.begin(), used.end(), index) == used.end();
}

int64_t PartyBoard::rejected_count(const CharacterState& state) { return std::max<int64_t>(0, state.stat(REJECTIONS)); }

std::string PartyBoard::endure_line(int64_t count) {
	if (count <= 1) return "…괜찮아. 혼자가 편하지.";
	if (count < 10) return fill("%d번 거절당했다. 손이 떨리지만 칼은 안 떨린다.", count);
	if (count < 30) return fill("%d번. 이제는 거절이 인사처럼 들린다.", count);
	return fill("%d번. 아무도 안 끼워 줘서 혼자 다 배웠다.", count);
}

Tried PartyBoard::apply(Character& who, int index, const Table<Job>& jobs) {
	CharacterState& state = who.state;
	if (!can_apply(state, index)) return {};
	if (state.party_apply.day != today(state)) state.party_apply = {today(state), {}, state.party_apply.unknown};
	state.party_apply.used.push_back(index);

	const int64_t now = state.stats[REJECTIONS] = rejected_count(state) + 1;
	const Job*    job = jobs.find(state.job);
	return {false, fill("%s\n\n%s", rejection(ad(today(state), index).leader, job ? job->name : "무직", now), endure_line(now))};
}
