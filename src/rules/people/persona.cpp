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

// A player who talks to the whole village hears the same voice some 150 times, so each voice has three ways to say hello.
struct Voice {
	const char* id;
	const char* greets[3];  // the wrong name first, then the right one. Don't put a particle behind them: which one fits depends on the name
	const char* thanks[2];
	const char *beaten, *wins;  // after a duel
};
constexpr Voice SPEAK[] = {
	{"adult",
	 {"어, %s! …뭐였더라. 아, %s. 그랬지, 참.",
	  "마침 잘 왔어, %s! …왜 웃어? 아, %s.",
	  "%s 맞지? 아니야? %s? 거의 맞혔네."},
	 {"이렇게 고마울 데가! 적어도 세어 보지는 않겠지…", "고마워! 다음 부탁은… 아니야, 오늘은 참을게."},
	 "졌다, 졌어! 소문은 내지 말아 줘.", "하하, 내가 이겼지? 밥은 네가 사는 거다."},
	{"child",
	 {"와아, %s! 어… 아, 아니다. %s! 헤헤.",
	  "%s! 나 이름 외웠어! …어? %s? 다시 외울게!",
	  "엄마가 %s 얘기는 하지 말랬는데! 어, %s? 그럼 괜찮아!"},
	 {"우와, 최고! 내일도 최고 해 줘!", "고마워! 이거 내 보물인데… 보여만 줄게!"},
	 "으앙, 졌다! 한 판만 더! 딱 한 판만!", "이겼다아! 엄마한테 자랑해야지!"},
	{"elder",
	 {"허허, %s 왔는가. 음? %s 아니었던가?",
	  "%s, 그새 컸구먼. 뭐, %s? 그럼 원래 컸구먼.",
	  "이리 앉게, %s. 자리는 %s 이름으로 맡아 뒀네."},
	 {"손이 야무지구먼. 무릎도 빌려주면 더 좋겠네.", "고맙네. 젊어서는 나도… 아니, 젊어서도 시켰지."},
	 "허허, 무릎만 성했어도…", "늙은 말이 길을 아는 법이지. 허허."},
	{"lady",
	 {"어머, %s! 호호, %s 맞지? 내 정신 좀 봐.",
	  "얘, %s! 밥은? 아유, %s인 줄 알았으면 더 차렸지.",
	  "방금 %s 얘기 하던 참이야. 좋은 얘기였어, %s. 거의."},
	 {"어머, 고마워라! 밥은 먹고 다니는 거지?", "어쩜 이렇게 빨라! 온 동네에 말해 둘게. 벌써 말했지만."},
	 "어머, 살살 좀 하지! 그래도 제법이네.", "호호, 내가 왕년에 좀 날렸거든."},
	{"knight",
	 {"거기 %s! …큰 실례를 범했소. %s 경, 부디 용서하시오.",
	  "깃발에 벌써 「%s」 하고 수놓았소. …%s 경, 실과 바늘 있소?",
	  "문 앞에 %s, 하고 외치기에 나팔을 불었소. %s 경이면 두 번 불 것을."},
	 {"은혜를 검에 새기겠소. 자리가 모자라면 투구에도.", "이 은혜, 대대로 갚겠소. 우선은 내 대부터."},
	 "훌륭한 승부였소. 갑옷은… 내가 펴겠소.", "그대가 진 게 아니오. 내 검이 너무 빛났을 뿐."},
	{"robot",
	 {"인식 완료: %s. 삐빅. 오류 발견. 정정: %s.",
	  "%s, 접속을 환영합니다. 삐빅. %s 님, 방금 것은 잊어 주십시오.",
	  "이름 찾는 중… %s. 비슷한 결과: %s."},
	 {"감사 출력 중… 99퍼센트… 감사 완료.", "고마움 측정 불가. 삐빅. 더 큰 측정기를 주문함."},
	 "패배 확인. 재시작 버튼 찾는 중…", "승리 확인. 기쁨 출력 중. 삐빅."},
	{"merchant",
	 {"어서 오세요, %s! 아이고, %s 손님이셨네!",
	  "%s 앞으로 달아 둔 외상이… 아, %s 손님은 없으시네요. 아깝네요.",
	  "단골은 얼굴로 기억하죠. 그렇죠, %s? …%s 손님!"},
	 {"단골 대접 해 드릴게요! 값은 그대로고요.", "역시 손님밖에 없어요! 아까 그분한테도 그랬지만요."},
	 "아이고, 졌습니다! 다음 판은 외상으로 하죠.", "이긴 값은 안 받을게요. 이번만요!"},
	{"bard",
	 {"♪ 나타났도다, %s! …박자가 틀렸군. ♪ %s!",
	  "♪ %s, %s… 운이 안 맞아서 앞엣것으로 부르겠네! ♪",
	  "신곡 제목은 「%s」일세. …「%s」? 음절이 모자라는데."},
	 {"♪ 고맙다네, 고마워! 운율은 나중에 맞추지!", "♪ 그대의 공을 노래하리! 짧게. 목이 쉬어서. ♪"},
	 "♪ 나는 졌다네, 박자 때문에! ♪", "♪ 이겼다네! 후렴도 있는데 듣겠나? ♪"},
	{"scholar",
	 {"자네는 %s… 잠깐, 계산이 틀렸군. %s. 검산 끝.",
	  "내 기억에 따르면 %s일세. 반례가 걸어왔군. %s.",
	  "이름 연구는 잘되고 있네, %s. 오차 범위 안에 %s도 있군."},
	 {"훌륭하군. 논문 맨 밑에 자네 이름도 넣어 주지. 작게.", "가설이 맞았군. 자네에게 시키면 된다는 가설일세."},
	 "이론상으로는 내가 이겼네. 이론상으로는.", "계산대로군. 소수점까지."},
	{"timid",
	 {"히익, %s?! 아… %s… 맞죠? 깜짝 놀랐어요…",
	  "%s…? 아, 아니에요? 죄송해요, %s 씨. 오늘만 세 번째 죄송해요.",
	  "발소리만 듣고 %s인 줄… %s 씨라서 다행이에요. 아마도요."},
	 {"고, 고맙습니다! 저 방금 안 떨었죠?", "덕분에 오늘은 잘 수 있겠어요. 불은 켜고요."},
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

template <size_t N>
const char* one_of(const char* const (&lines)[N], size_t time) { return lines[time % N]; }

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

std::string Persona::greet_line(std::string_view wrong, std::string_view right, size_t time) const {
	const Voice* own = voice_of(voice);
	return fill(one_of((own ? own : SPEAK)->greets, time), wrong, right);
}

std::string_view Persona::thanks(size_t time) const {
	const Voice* own = voice_of(voice);
	return one_of((own ? own : SPEAK)->thanks, time);
}

std::string_view Persona::after_duel(bool won) const {
	const Voice* own = voice_of(voice);
	return won ? (own ? own : SPEAK)->wins : (own ? own : SPEAK)->beaten;
}
