#include "screens/menu/window_icons.h"

#include "core/text.h"

namespace WindowIcons {

namespace {

struct Word {
	std::string_view text, icon;
};

constexpr Word TITLES[] = {
	{"가방", "bag"}, {"기술", "skill"}, {"스킬", "skill"}, {"상점", "shop"}, {"가게", "shop"}, {"좌판", "shop"}, {"대장간", "forge"},
	{"강화", "upgrade"}, {"만들기", "craft"}, {"전직", "job"}, {"직업", "job"}, {"부동산", "estate"}, {"땅", "estate"}, {"게시판", "quest"},
	{"할 일", "quest"}, {"퀘스트", "quest"}, {"지도", "map"}, {"세계 지도", "map"}, {"순간이동", "warp"}, {"도감", "codex"}, {"안내서", "guide"},
	{"퀴즈", "quiz"}, {"편의기능", "util"}, {"설정", "option"}, {"메뉴", "option"}, {"펫", "pet"}, {"길드", "guild"}, {"같이 사냥", "party"}, {"같이 놀기", "party"},
	{"결투", "duel"}, {"사진첩", "album"}, {"출석", "attend"}, {"룰렛", "roulette"}, {"랭킹", "rank"}, {"명예의 전당", "rank"}, {"탑", "tower"},
	{"농사", "farm"}, {"낚시", "fish"}, {"집짓기", "build"}, {"창고", "home"}, {"몸짓", "party"}, {"친구 방", "party"}, {"선물", "bag"},
	{"내 좌판", "shop"}, {"좌판 열기", "shop"}, {"무기 목록", "forge"}, {"아이템", "bag"}, {"아이템 찾기", "bag"}, {"사냥터", "map"},
	{"파티 모집", "party"}, {"오늘의 할 일", "daily"}, {"하루 접속 보상", "attend"}, {"하루 룰렛", "roulette"}, {"타워", "tower"},
	{"지금 내 수준", "status"}, {"내 정보", "status"}, {"쓰러진 모험가", "rescue"}, {"낭만이냐", "romance"}, {"물리 문제", "quiz"},
	{"수수께끼", "quiz"}, {"무엇을 부탁", "chat"}, {"궁수 시험", "job"}, {"소매치기", "bag"},
};

constexpr Word ROWS[] = {
	{"내 땅", "home"}, {"마을", "party"}, {"창고", "home"}, {"집짓기", "build"}, {"순간이동", "warp"}, {"지도", "map"}, {"세계 지도", "map"}, {"사냥터", "map"},
	{"오늘의 할 일", "quest"}, {"할 일", "quest"}, {"퀘스트", "quest"}, {"게시판", "quest"}, {"출석", "attend"}, {"사진첩", "album"},
	{"찰칵", "album"}, {"룰렛", "roulette"}, {"랭킹", "rank"}, {"명예의 전당", "rank"}, {"탑", "tower"}, {"가방", "bag"}, {"아이템", "bag"},
	{"선물", "bag"}, {"스킬", "skill"}, {"기술", "skill"}, {"마법", "magic"}, {"만들기", "craft"}, {"대장간", "forge"}, {"강화", "upgrade"},
	{"상점", "shop"}, {"가게", "shop"}, {"좌판", "shop"}, {"직업", "job"}, {"전직", "job"}, {"펫", "pet"}, {"길드", "guild"},
	{"같이 사냥", "party"}, {"찾아가기", "map"}, {"신호", "tower"}, {"결투", "duel"}, {"도감", "codex"}, {"내 수준", "codex"}, {"안내서", "guide"}, {"조작법", "guide"},
	{"인터넷 방", "party"}, {"같은 와이파이", "party"}, {"친구 방", "party"}, {"방에서", "party"}, {"초대 코드", "party"},
	{"퀴즈", "quiz"}, {"농사", "farm"}, {"낚시", "fish"}, {"음악", "option"}, {"그림 품질", "option"}, {"성능 보기", "option"},
	{"자료 편집창", "option"}, {"설정", "option"}, {"저장하기", "save"}, {"불러오기", "save"},
	{"물건 사고팔기", "shop"}, {"가죽 공방", "craft"}, {"약 만들기", "rescue"}, {"땅 사고팔기", "estate"}, {"(등 뒤에서)", "bag"}, {"타워", "tower"},
};

// Of all words with which a text begins the longest counts.
template <size_t COUNT>
std::string_view find(const Word (&words)[COUNT], std::string_view text) {
	const Word* best = nullptr;
	for (auto& word : words)
		if (text.starts_with(word.text) && (!best || word.text.size() > best->text.size())) best = &word;
	return best ? best->icon : "";
}

}  // namespace

std::string_view of_title(std::string_view title) { return find(TITLES, trim(title)); }

std::string_view of_row(std::string_view text) {
	size_t from = text.find('['), to = text.find(']');
	bool   named = from != text.npos && to != text.npos && to > from;
	return find(ROWS, trim(named ? text.substr(from + 1, to - from - 1) : text));
}

}  // namespace WindowIcons
