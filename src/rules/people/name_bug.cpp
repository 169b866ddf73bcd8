#include "rules/people/name_bug.h"

#include <vector>

#include "core/hangul.h"
#include "core/stable_hash.h"
#include "core/text.h"

namespace {

using Dishes = std::vector<const char*>;

const std::vector<std::pair<const char*, Dishes>>& menu() {
	static const std::vector<std::pair<const char*, Dishes>> MENU = {
		{"ㄱ", {"김치찌개 곱빼기", "감자탕 대자", "곰탕 특", "김밥 두 줄", "갈비탕 밥 추가"}},
		{"ㄲ", {"꼬리곰탕 특", "깍두기 리필", "꽈배기 세 개"}},
		{"ㄴ", {"냉면 사리 추가", "낙지볶음 대자", "누룽지 한 그릇"}},
		{"ㄷ", {"된장찌개 두부 많이", "돈가스 곱빼기", "닭갈비 볶음밥 추가"}},
		{"ㄸ", {"떡볶이 국물 많이", "떡만둣국 특"}},
		{"ㄹ", {"라면 계란 추가", "라볶이 대자"}},
		{"ㅁ", {"만두 한 판", "물냉면 곱빼기", "막국수 사리 추가"}},
		{"ㅂ", {"비빔밥 고추장 많이", "부대찌개 햄 추가", "볶음밥 곱빼기"}},
		{"ㅃ", {"뼈해장국 특", "뻥튀기 한 봉지"}},
		{"ㅅ", {"순댓국 특", "삼겹살 이 인분", "설렁탕 소면 추가", "수제비 곱빼기", "순두부 계란 추가", "상추 리필", "소수점 넷째 자리에서 반올림"}},
		{"ㅆ", {"쌈밥 상추 추가", "쌀국수 대자"}},
		{"ㅇ", {"우동 곱빼기", "오므라이스 케첩 많이", "어묵 국물 리필"}},
		{"ㅈ", {"잔치국수 곱빼기", "제육볶음 대자", "잡채 한 접시"}},
		{"ㅉ", {"짜장면 곱빼기", "짬뽕 국물 추가"}},
		{"ㅊ", {"청국장 두부 추가", "추어탕 특", "치즈떡 많이"}},
		{"ㅋ", {"칼국수 바지락 많이", "콩나물국밥 특"}},
		{"ㅌ", {"탕수육 소스 따로", "토스트 계란 두 개"}},
		{"ㅍ", {"팥빙수 곱빼기", "파전 대자"}},
		{"ㅎ", {"해장국 특", "호떡 세 개", "해물찜 대자"}},
	};
	return MENU;
}

const Dishes NAMELESS = {"거시기", "그 뭐시기", "못 읽겠는 이름"};  // for names without a Korean letter

const Dishes& dishes_for(std::string_view name) {
	std::string first = Hangul::first_cho(name);
	for (auto& [consonant, dishes] : menu())
		if (first == consonant) return dishes;
	return NAMELESS;
}

}  // namespace

std::string NameBug::mispronounce(std::string_view name, std::string_view npc, int episode, Tone tone) {
	constexpr const char* SUFFIX[] = {"군", "님", "씨", ""};
	const Dishes&         dishes   = dishes_for(name);
	auto                  pick     = StableHash::fnv(fill("%s|%s|%d", name, npc, episode));
	return std::string(dishes[size_t(pick) % dishes.size()]) + SUFFIX[int(tone)];
}

std::string NameBug::greet(std::string_view name, std::string_view npc, int episode) {
	return fill("허허, 어서 오게. 오늘도 좋은 하루 보내게나, %s.", mispronounce(name, npc, episode));
}

std::pair<std::string, std::string> NameBug::rebuff(std::string_view name, std::string_view npc, int episode) {
	return {"제 이름, 딱 한 번만 제대로 불러 주시면 안 돼요?", fill("무슨 소린가, 제대로 불렀잖나. %s.", mispronounce(name, npc, episode + 1))};
}
