#include "rules/people/rescue.h"

#include "core/stable_hash.h"
#include "rules/player/player.h"
#include "rules/sky/game_time.h"

namespace {

constexpr const char* SAVES = "party_saves";
constexpr int64_t     BASE_EXP = 30;  // for each level of the one who helps

constexpr std::string_view FIRST[]  = {"김", "이", "박", "최", "정", "강", "조", "윤"};
constexpr std::string_view LAST[]   = {"뉴비", "호구", "먹튀", "탱커", "물몸", "궁수", "막고수", "초보"};
constexpr std::string_view CRY[]    = {
	"파티원들이 \"먼저 가 있을게\" 하고 가더니… 진짜 먼저 갔어요.",
	"물약 하나만… 빨대는 없어도 돼요…",
	"일어날 수는 있는데요. 일어나면 또 싸워야 하잖아요.",
	"다 같이 쓰러졌는데 저만 아직 누워 있어요. 제일 성실해서요.",
	"쓰러진 거 아니에요. 땅이 저를 안 놓아주는 거예요.",
	"아까 그 몬스터요, 이름이 귀여웠어요. 이름만요.",
	"구경만 하려고 했는데 몬스터도 저를 구경하더라고요.",
	"여기 풀 냄새가 참 좋아요. 세 시간째 맡고 있어요.",
	"방패를 집에 두고 왔어요. 무거워서요. 후회도 무겁네요.",
	"개미들이 저를 들고 가려다 포기했어요. 조금 서운해요.",
	"물약은 아껴 뒀어요. 아끼다가 두고 왔어요. 집에요.",
	"어제 배운 기술을 써 봤어요. 내일 배울 걸 그랬어요.",
};
constexpr std::string_view THANKS[] = {
	"은혜는 소문으로 갚을게요! 좋은 걸로만요!",
	"다음엔 물약 두 개 살게요. 하나는 제 거예요.",
	"성인군자시네요. 뒤에서 빛이 나요. 아, 해였구나.",
	"얘들아! 나 안 죽었다! 내 몫 남겨 놔!",
	"살았다! 등에 풀물 들었죠? 괜찮아요, 훈장이에요.",
	"맛있다… 무슨 맛이에요? 아니다, 모르는 게 낫겠어요.",
	"이 은혜 잊지 않을게요! 성함이… 벌써 잊었네요.",
};

int64_t hash(std::string_view what, const Rescue::Fallen& fallen) { return StableHash::fnv(fill("%s:%s:%d", what, fallen.zone, fallen.day)); }

template <size_t N>
std::string_view pick(const std::string_view (&list)[N], int64_t number) { return list[size_t(number) % N]; }

}  // namespace

Vec2 Rescue::Fallen::spot(double zone_radius) const {
	const int64_t h     = hash("fallen", *this);
	const double  angle = double(h % 3600) / 3600 * TAU;
	const double  away  = std::max(zone_radius, 6.0) * (0.35 + double((h >> 12) % 100) / 100 * 0.45);
	return {std::cos(angle) * away, std::sin(angle) * away};
}

std::string Rescue::Fallen::name() const {
	const int64_t h = hash("who", *this);
	return std::string(pick(FIRST, h)) + std::string(pick(LAST, h >> 8));
}

std::string_view Rescue::Fallen::cry() const { return pick(CRY, hash("cry", *this)); }
std::string_view Rescue::Fallen::thanks() const { return pick(THANKS, hash("thx", *this)); }

Rescue::Fallen Rescue::today(const CharacterState& state, const std::string& zone) { return {zone, GameTime::total_days(state.clock)}; }

bool Rescue::available(const CharacterState& state, const Fallen& fallen) { return state.rescues.get(fallen.zone, NEVER) != fallen.day; }

Rescue::Saved Rescue::save(Player& who, const Fallen& fallen) {
	if (!available(who.state, fallen)) return {refuse("이 사람은 벌써 일어나서 갔다.")};
	const std::string potion = who.best_potion_id();
	if (potion.empty()) return {refuse("물약이 하나도 없다! 상점에서 사 오자.")};
	who.consume_item(potion);
	who.state.rescues[fallen.zone] = fallen.day;
	who.bump(SAVES);
	const int64_t exp = BASE_EXP * std::max(who.level(), 1);
	who.gain_exp(exp);
	const std::string name = fallen.name();
	return {ok(), fill("%s를 일으켰다! +%d EXP\n지금까지 일으켜 준 사람 %d명", name, exp, who.state.stat(SAVES))};
}
