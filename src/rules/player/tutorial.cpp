#include "rules/player/tutorial.h"

namespace {

// Only what works: a window's key gets its line with the window.
constexpr const char* KEYS[] = {
	"WASD — 이동",
	"마우스 — 시점, 몸은 걷는 쪽을 본다",
	"Space — 점프",
	"좌클릭 — 공격",
	"Enter — 가까운 NPC와 대화",
	"T — 채팅 / Esc — 커서 풀기",
};
constexpr const char* FINGERS[] = {
	"왼쪽 아래 동그라미 — 끌면 걸어간다",
	"오른쪽 화면 — 손가락으로 쓸면 두리번거린다",
	"[때리기] — 빨간 큰 단추",
	"[점프] · [말걸기] — 그 옆 단추",
	"[채팅] — 오른쪽 위",
	"[더보기] — 저장 같은 나머지",
};

}  // namespace

NameRegistry::Answer Tutorial::submit_name(std::string_view name, const NameRegistry& registry) {
	if (_step != Name) return {refuse("이미 이름은 정했잖나."), _name};
	NameRegistry::Answer answer = registry.check(name);
	if (!answer) return answer;
	_name = answer.name;
	_step = Controls;
	return answer;
}

void Tutorial::ack_controls() {
	if (_step == Controls) _step = Done;
}

ActiveQuest Tutorial::grant_rewards(Player& player) const {
	player.state.name = _name;
	player.add_item(REWARD_ITEM);
	return player.take_quest(FIRST_GIVER);
}

std::vector<std::string> Tutorial::controls_for(bool mobile) {
	return mobile ? std::vector<std::string>(std::begin(FINGERS), std::end(FINGERS)) : std::vector<std::string>(std::begin(KEYS), std::end(KEYS));
}
