#include "rules/people/persona.h"

#include "core/stable_hash.h"
#include "core/text.h"

namespace {

struct Hint {
	const char* word;  // anywhere in the name; the first match counts
	const char* means;
};

constexpr Hint LOOKS[] = {
	{"꼬마", "child"},    {"아기", "child"},   {"아이", "child"},   {"소년", "child"},  {"소녀", "child"},  {"골렘", "golem"},
	{"로봇", "golem"},    {"인형", "golem"},   {"할아버지", "elder"}, {"할배", "elder"},  {"할머니", "elder"}, {"노인", "elder"},
	{"은퇴한", "elder"},  {"옛날", "elder"},   {"학자", "elder"},   {"이장", "elder"},
};

constexpr Hint VOICES[] = {
	{"꼬마", "child"},     {"아기", "child"},       {"아이", "child"},      {"소년", "child"},     {"소녀", "child"},   {"골렘", "robot"},
	{"로봇", "robot"},     {"할아버지", "elder"},   {"할배", "elder"},      {"노인", "elder"},     {"은퇴", "elder"},   {"옛날", "elder"},
	{"아주머니", "lady"},  {"아줌마", "lady"},      {"할머니", "lady"},     {"마님", "lady"},      {"기사", "knight"},  {"길드장", "knight"},
	{"검객", "knight"},    {"보따리", "merchant"},  {"상인", "merchant"},   {"요리사", "merchant"}, {"음유시인", "bard"}, {"가수", "bard"},
	{"학자", "scholar"},   {"박사", "scholar"},     {"겁", "timid"},        {"소심", "timid"},
};

constexpr Hint SEXES[] = {
	{"할머니", "f"}, {"아주머니", "f"}, {"아줌마", "f"}, {"마님", "f"}, {"소녀", "f"}, {"아가씨", "f"}, {"엄마", "f"}, {"어머니", "f"}, {"언니", "f"},
	{"누나", "f"},   {"여", "f"},       {"공주", "f"},   {"왕비", "f"}, {"무녀", "f"}, {"마녀", "f"},
	{"할아버지", "m"}, {"할배", "m"}, {"소년", "m"}, {"아저씨", "m"}, {"아빠", "m"}, {"아버지", "m"}, {"형님", "m"}, {"오빠", "m"}, {"왕자", "m"}, {"대장", "m"},
	{"이장", "m"}, {"촌장", "m"}, {"두목", "m"}, {"교관", "m"}, {"단장", "m"}, {"무쇠손", "m"}, {"나무꾼", "m"}, {"농부", "m"}, {"어부", "m"}, {"광부", "m"},
};

struct Voice {
	const char* id;
	const char* greets;  // the wrong name first, then the right one; no particle may follow either: they end in any letter
	const char* thanks;
	const char *beaten, *wins;  // after a duel
};
constexpr Voice SPEAK[] = {
	{"adult", "어, %s! …뭐였더라. 아, %s. 그랬지, 참.", "이렇게 고마울 데가! 적어도 세어 보지는 않겠지…",
	 "졌다, 졌어! 소문은 내지 말아 줘.", "하하, 내가 이겼지? 밥은 네가 사는 거다."},
	{"child", "와아, %s! 어… 아, 아니다. %s! 헤헤.", "우와, 최고! 내일도 최고 해 줘!",
	 "으앙, 졌다! 한 판만 더! 딱 한 판만!", "이겼다아! 엄마한테 자랑해야지!"},
	{"elder", "허허, %s 왔는가. 음? %s 아니었던가?", "손이 야무지구먼. 무릎도 빌려주면 더 좋겠네.",
	 "허허, 무릎만 성했어도…", "늙은 말이 길을 아는 법이지. 허허."},
	{"lady", "어머, %s! 호호, %s 맞지? 내 정신 좀 봐.", "어머, 고마워라! 밥은 먹고 다니는 거지?",
	 "어머, 살살 좀 하지! 그래도 제법이네.", "호호, 내가 왕년에 좀 날렸거든."},
	{"knight", "거기 %s! …큰 실례를 범했소. %s 경, 부디 용서하시오.", "은혜를 검에 새기겠소. 자리가 모자라면 투구에도.",
	 "훌륭한 승부였소. 갑옷은… 내가 펴겠소.", "그대가 진 게 아니오. 내 검이 너무 빛났을 뿐."},
	{"robot", "인식 완료: %s. 삐빅. 오류 발견. 정정: %s.", "감사 출력 중… 99퍼센트… 감사 완료.",
	 "패배 확인. 재시작 버튼 찾는 중…", "승리 확인. 기쁨 출력 중. 삐빅."},
	{"merchant", "어서 오세요, %s! 아이고, %s 손님이셨네!", "단골 대접 해 드릴게요! 값은 그대로고요.",
	 "아이고, 졌습니다! 다음 판은 외상으로 하죠.", "이긴 값은 안 받을게요. 이번만요!"},
	{"bard", "♪ 나타났도다, %s! …박자가 틀렸군. ♪ %s!", "♪ 고맙다네, 고마워! 운율은 나중에 맞추지!",
	 "♪ 나는 졌다네, 박자 때문에! ♪", "♪ 이겼다네! 후렴도 있는데 듣겠나? ♪"},
	{"scholar", "자네는 %s… 잠깐, 계산이 틀렸군. %s. 검산 끝.", "훌륭하군. 논문 맨 밑에 자네 이름도 넣어 주지. 작게.",
	 "이론상으로는 내가 이겼네. 이론상으로는.", "계산대로군. 소수점까지."},
	{"timid", "히익, %s?! 아… %s… 맞죠? 깜짝 놀랐어요…", "고, 고맙습니다! 저 방금 안 떨었죠?",
	 "하, 항복! 아까부터 항복이었어요!", "제가… 이겼어요? 사과드릴까요?"},
};

struct Body {
	const char* look;
	double      height, head_scale, stoop;
	bool        beard, stone;
};
constexpr Body BODIES[] = {{"adult", 1.76, 1, 0, false, false}, {"child", 1.18, 1.42, 0, false, false}, {"elder", 1.64, 1.02, 5, true, false}, {"golem", 2.05, 1.12, 0, false, true}};

template <size_t N>
std::string first_hint(const Hint (&hints)[N], std::string_view name, const char* otherwise) {
	for (auto& hint : hints)
		if (contains(name, hint.word)) return hint.means;
	return otherwise;
}

const Voice* voice_of(std::string_view id) {
	for (auto& voice : SPEAK)
		if (id == voice.id) return &voice;
	return nullptr;
}

const Body* body_of(std::string_view look) {
	for (auto& body : BODIES)
		if (look == body.look) return &body;
	return nullptr;
}

}  // namespace

Persona persona_of(std::string_view name, std::string_view look, std::string_view voice, std::string_view gender) {
	Persona who;
	who.look  = body_of(look) ? std::string(look) : first_hint(LOOKS, name, "adult");
	who.voice = voice_of(voice) ? std::string(voice) : first_hint(VOICES, name, "adult");

	const bool        told = gender == "f" || gender == "m";
	const std::string sex  = told ? std::string(gender) : first_hint(SEXES, name, who.look == "golem" ? "m" : "");
	who.female = sex.empty() ? StableHash::fnv31(std::string(name) + "|gender") % 2 == 0 : sex == "f";

	const Body& body = *body_of(who.look);
	who.height     = body.height;
	who.head_scale = body.head_scale;
	who.stoop      = body.stoop;
	who.beard      = body.beard;
	who.stone      = body.stone;
	return who;
}

std::string Persona::greet_line(std::string_view wrong, std::string_view right) const {
	const Voice* own = voice_of(voice);
	return fill((own ? own : SPEAK)->greets, wrong, right);
}

std::string_view Persona::thanks() const {
	const Voice* own = voice_of(voice);
	return (own ? own : SPEAK)->thanks;
}

std::string_view Persona::after_duel(bool won) const {
	const Voice* own = voice_of(voice);
	return won ? (own ? own : SPEAK)->wins : (own ? own : SPEAK)->beaten;
}
