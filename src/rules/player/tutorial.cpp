#include "rules/player/tutorial.h"
#include <algorithm>
#include "rules/player/player.h"

namespace {

struct Told {
	std::string_view                id, keys, touch;
	std::optional<std::string_view> pad = {};

	std::string to(PlayedBy by) const { return text_for(by, keys, touch, pad); }
};

constexpr Told CONTROLS[] = {
	{"", "WASD — 이동", "왼쪽 아래 동그라미 — 끌면 걸어간다"},
	{"", "마우스 — 시점, 몸은 걷는 쪽을 본다", "오른쪽 화면 — 손가락으로 쓸면 두리번거린다"},
	{"", "Space — 점프", "[때리기] — 빨간 큰 단추"},
	{"", "좌클릭 — 공격", "[점프] · [말걸기] — 그 옆 단추", "좌클릭 — 공격 / LB — 물약"},
	{"", "Enter — 가까운 NPC와 대화", "[가방] [순간이동] [스킬창] [채팅] — 오른쪽 위"},
	{"", "J — 전직 / H — 순간이동 / Esc — 커서 풀기", "[더보기] — 결투 · 전직 · 저장 같은 나머지", "I — 가방 / H — 순간이동 / Esc — 메뉴"},
};

constexpr Told TASKS[] = {
	{"move", "걸어 보기 (WASD)", "걸어 보기 (왼쪽 아래 동그라미 끌기)"},
	{"jump", "뛰어 보기 (Space)", "뛰어 보기 ([점프] 단추)"},
	{"attack", "휘둘러 보기 (좌클릭)", "휘둘러 보기 ([때리기] 단추)"},
	{"talk", "사람에게 말 걸기 (Enter)", "사람에게 말 걸기 ([말걸기] 단추)"},
	{"bag", "가방 열어 보기 (I)", "가방 열어 보기 ([가방] 단추)"},
};

constexpr std::string_view CHIEF_LINES[] = {
	"허허, 못 보던 얼굴이구먼. 이름이… {name}. 거참, 요즘 이름은 외우기가 영 힘들어.",
	"옜네, 나무 몽둥이. 창고에서 굴러다니던 걸세. 공짜니까 흉보지는 말게.",
	"그걸 들고 토끼 사냥터에 가서 토끼 간 스무 개만 구해 오게. 어디에 쓰는지는 묻지 말고.",
	"요즘은 간을 집에 두고 다니는 토끼가 많아서 귀하다네, 쯧. 그럼 나는 바빠서 이만.",
};

constexpr Told LAND_STEPS[] = {
	{"find", "① 마을 밖으로 나가서 「빈 땅 팝니다」 팻말을 찾아보자.", "① 마을 밖으로 나가서 「빈 땅 팝니다」 팻말을 찾아보자."},
	{"buy", "② 팻말 앞에서 Enter를 누르면 그 자리에서 땅을 살 수 있다.", "② 팻말 앞에서 [말걸기]를 누르면 그 자리에서 땅을 살 수 있다."},
	{"warp", "③ 산 땅은 H(순간이동) 목록의 「내 땅」에 있다. 언제든 돌아올 수 있다.", "③ 산 땅은 [순간이동] 목록의 「내 땅」에 있다. 언제든 돌아올 수 있다."},
	{"build", "④ 내 땅에서 B를 누르고 아래에서 색깔 조각을 골라 보자. 초록 단추를 누르면 집 한 채가 통째로 선다.",
		"④ 내 땅에서 [집짓기]를 누르고 아래에서 색깔 조각을 골라 보자. 초록 단추를 누르면 집 한 채가 통째로 선다.",
		"④ 내 땅에서 B를 누르고 Tab으로 물건을 골라 보자. H를 누르면 집 한 채가 통째로 선다."},
};

template <size_t N>
bool knows(const Told (&rows)[N], std::string_view id) {
	return std::any_of(std::begin(rows), std::end(rows), [&](const Told& row) { return row.id == id; });
}

}  // namespace

void Tutorial::go(Step step) {
	_step = step;
	step_changed(step);
	if (step == Step::Done) finished();
}

void Tutorial::reset() {
	_line = 0;
	_name.clear();
	_practicing = false;
	_tasks.clear();
	if (_step != Step::Name) go(Step::Name);
}

NameRegistry::Answer Tutorial::submit_name(std::string_view name, const NameRegistry& names) {
	if (_step != Step::Name) return {refuse("이미 이름은 정했잖나."), ""};
	NameRegistry::Answer answer = names.check(name);
	if (!answer) return answer;
	_name = answer.name;
	go(Step::Controls);
	return answer;
}

void Tutorial::ack_controls() {
	if (_step == Step::Controls) go(Step::Chief);
}

Tutorial::Line Tutorial::next_line() {
	if (_step != Step::Chief) return {};
	const size_t at = _line++;
	Line line{replace_all(CHIEF_LINES[at], "{name}", _name), static_cast<int>(at), _line == std::size(CHIEF_LINES)};
	if (line.last) go(Step::Done);
	return line;
}

ActiveQuest Tutorial::grant_rewards(Player& player) {
	player.state.name = _name;
	player.add_item(REWARD_ITEM);
	return player.take_quest("village_chief");
}

Texts Tutorial::controls_for(PlayedBy by) {
	Texts lines;
	for (const Told& row : CONTROLS) lines.push_back(row.to(by));
	return lines;
}

void Tutorial::start_practice() {
	_practicing = true;
	_tasks.clear();
}

bool Tutorial::mark(std::string_view task) {
	if (!_practicing || !knows(TASKS, task) || holds(_tasks, task)) return false;
	_tasks.emplace_back(task);
	practice_done(task);
	if (_practicing && _tasks.size() == std::size(TASKS)) {
		_practicing = false;
		practice_finished();
	}
	return true;
}

Texts Tutorial::practice_lines(PlayedBy by) const {
	if (!_practicing) return {};
	Texts lines = {fill("하나씩 해 보자! (%d/%d)", _tasks.size(), std::size(TASKS))};
	for (const Told& task : TASKS) lines.push_back((holds(_tasks, task.id) ? "  ● " : "  ○ ") + task.to(by));
	return lines;
}

std::string LandGuide::hint(const CharacterState& state, PlayedBy by) {
	for (const Told& step : LAND_STEPS)
		if (!state.land_guide.get(step.id, false)) return step.to(by);
	return "";
}

std::string LandGuide::mark(CharacterState& state, std::string_view step, PlayedBy by) {
	if (!knows(LAND_STEPS, step) || state.land_guide.get(step, false)) return "";
	state.land_guide[step] = true;
	return hint(state, by);
}
