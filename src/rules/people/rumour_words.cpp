#include "rules/people/rumour_words.h"

#include "core/hangul.h"

namespace {

constexpr RumourWords::Kind RUMOURS[] = {
	// The facts of each rumour: who did it, what broke, how much was lost.
	{"died_to", false, "{who:이/가} {target}한테 {verb}", {"졌대.", "한 방에 날아갔대.", "지고 사흘을 울었대.", "지고 형님이라고 불렀대."}},
	{"gear_broke", false, "{who:이/가} {item} +{num} 하다가 {verb}", {"부숴 먹었대.", "대장간 지붕을 날렸대.", "산을 반으로 갈랐대.", "달에 금을 냈대."}},
	{"lost_gold", false, "{who:이/가} 룰렛에서 {num}골드를 {verb}", {"잃었대.", "홀랑 날렸대.", "잃고 신발도 걸었대.", "잃고 이장님도 걸었대."}},
	{"jailed", false, "{who:이/가} {verb}", {"감옥에 갔대.", "감옥에 이불까지 챙겨 갔대.", "감옥에 문패를 달았대.", "감옥을 샀대."}},
	{"scammed", false, "{who:이/가} {target}한테 {verb}", {"속았대.", "집문서를 줬대.", "그림자까지 팔았대.", "마을을 통째로 넘겼대."}},
	{"cheap_sale", false, "{who:이/가} {item:을/를} {num}골드에 {verb}", {"팔았대.", "울면서 팔았대.", "팔고 덤까지 줬대.", "팔고 절까지 했대."}},
	{"junk_catch", false, "{who:이/가} 낚시로 {item} {num}개만 {verb}", {"건졌대.", "건지고 월척이랬대.", "건져서 찌개를 끓였대.", "건져서 박물관을 차렸대."}},

	{"big_fish", true, "{who:이/가} {item:을/를} {verb}", {"낚았대.", "맨손으로 잡았대.", "노려봐서 잡았대.", "업고 집에 왔대."}},
	{"boss_kill", true, "{who:이/가} {target:을/를} {verb}", {"잡았대.", "한 손으로 잡았대.", "눈빛으로 잡았대.", "울려서 집에 보냈대."}},
	{"level_up", true, "{who:이/가} 레벨 {num}까지 {verb}", {"올랐대.", "하루 만에 올랐대.", "자면서 올랐대.", "올라서 구름에 머리를 박았대."}},
	{"attend_streak", true, "{who:이/가} {num}일을 내리 {verb}", {"나왔대.", "안 자고 나왔대.", "물구나무서서 나왔대.", "나와서 해님을 깨웠대."}},
	{"attend_full", true, "{who:이/가} 도장판 {num}장을 {verb}", {"채웠대.", "하룻밤에 채웠대.", "이마로 찍어 채웠대.", "채워서 집을 도배했대."}},
	{"pet_named", true, "{who:이/가} 펫을 '{target}' 하고 {verb}", {"부른대.", "밤새 부른대.", "노래로 부른대.", "부르다 목이 쉬었대."}, true},
	{"pet_hatched", true, "{who:이/가} {target:을/를} 알에서 {verb}", {"깨웠대.", "노래로 깨웠대.", "사흘 품어서 깨웠대.", "깨우고 엄마 소리를 들었대."}},
};

std::string_view word(std::string_view key, const RumourWords::Slots& slots) {
	if (key == "who") return slots.who;
	if (key == "target") return slots.target;
	if (key == "item") return slots.item;
	if (key == "num") return slots.num;
	return key == "verb" ? slots.verb : std::string_view();
}

}  // namespace

const RumourWords::Four RumourWords::PREFIX = {"들었어? ", "글쎄, ", "세상에, ", "진짜야, "};
const RumourWords::Four RumourWords::BIGGER = {"", "황소만 한 ", "집채만 한 ", "산만 한 "};
const RumourWords::Four RumourWords::PRICEY = {"", "집 한 채 값 ", "임금님이 탐낸 ", "하늘이 내린 "};
const RumourWords::Four RumourWords::TAIL[2]  = {{"소문이 그래.", "쉿, 비밀이야.", "난 못 들은 거다?", "그럴 줄 알았어."},
	{"대단하지?", "나랑 친해.", "내가 키웠어.", "사인 받아 둘걸."}};
const RumourWords::Four RumourWords::REPLY[2] = {{"어머, 밥은 먹고 다닌대?", "난 더한 것도 들었어.", "쉿, 뒤에 있어!", "가서 좀 토닥여 줘."},
	{"난 처음부터 알아봤어.", "에이, 설마. …진짜?", "내 얘기도 좀 그렇게 해 줘.", "어제는 더 작았는데?"}};

const RumourWords::Kind* RumourWords::kind(std::string_view id) {
	for (const Kind& kind : RUMOURS)
		if (kind.id == id) return &kind;
	return nullptr;
}

std::string RumourWords::fill_slots(std::string_view text, const Slots& slots) {
	std::string out;
	while (!text.empty()) {
		const size_t open  = text.find('{');
		const size_t close = open == text.npos ? open : text.find('}', open);
		out += text.substr(0, close == text.npos ? text.npos : open);
		if (close == text.npos) break;

		const std::string_view token = text.substr(open + 1, close - open - 1);
		const size_t           colon = token.find(':'), slash = token.find('/');
		const std::string_view said  = word(token.substr(0, colon), slots);
		out += said;
		if (!said.empty() && colon != token.npos && slash != token.npos && slash > colon)
			out += Hangul::josa(said, token.substr(colon + 1, slash - colon - 1), token.substr(slash + 1));
		text.remove_prefix(close + 1);
	}
	return out;
}
