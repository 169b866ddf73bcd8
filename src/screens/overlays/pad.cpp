#include "screens/overlays/pad.h"

#include "core/text.h"
#include "rules/settings/pad_buttons.h"

#include <algorithm>

using PadButtons::HOLDS, PadButtons::TAPS, PadButtons::ELSEWHERE, PadButtons::name_of;

namespace {

Key key_of(const PadButtons::Tap& tap, const Controls& controls) {
	for (auto& row : ELSEWHERE)
		if (row.button == tap.button && controls.*row.where) return row.key;
	return tap.key;
}

}  // namespace

GamePad::GamePad(Input& input, Controls& controls) : _input(input), _controls(controls) {
	if (connected()) _reading = _input.pads.front().id;
	input.listen(*this, [this](const Event& event) { return hear(event); });
	input.listen(*this, [this](const Event& event) {
		if (event.kind == Event::PadDown || event.kind == Event::PointerDown) _in_hand = event.kind == Event::PadDown;
		return false;
	}, Input::UI_FIRST + 1);
}

bool GamePad::hear(const Event& event) {
	if (event.kind != Event::PadsChanged) return false;
	int before = _reading;
	_reading   = connected() ? _input.pads.front().id : -1;
	if (event.connected && _reading != before) greeted(fill("게임패드를 찾았다! 왼쪽 스틱으로 걷고 %s로 뛰자.", name_of(PadButton::A)));
	if (!event.connected && _reading != before) {
		release_holds();
		_down.reset();
		_right_trigger = _left_trigger = false;
	}
	return false;
}

void GamePad::tick(double seconds) {
	if (!connected()) return;
	const Pad& pad = _input.pads.front();
	if (_controls.locked) release_holds();
	else steer(pad, seconds);
	browse(pad, seconds);

	for (auto& one : HOLDS) {
		size_t i = size_t(one.button);
		hold(pad.down(one.button), _down[i], one.action);
		_down[i] = pad.down(one.button);
	}
	bool right = pad.right_trigger >= TRIGGER_ON, left = pad.left_trigger >= TRIGGER_ON;
	hold(right, std::exchange(_right_trigger, right), Action::Attack);
	const bool pulled = std::exchange(_left_trigger, left);
	if (!_controls.building || !left) hold(left, pulled, Action::Guard);  // letting go always lowers the shield, even if the player has begun to build meanwhile
	if (_controls.building && !_controls.locked) _controls.break_block |= left && !pulled;
	taps(pad);
}

// In menus the left stick works like the cross. While either is held it repeats, first slowly and then faster, because
// lists can be long.
void GamePad::browse(const Pad& pad, double seconds) {
	constexpr struct {
		PadButton button;
		Vec2      way;
	} WAYS[] = {{PadButton::Up, {0, -1}}, {PadButton::Down, {0, 1}}, {PadButton::Left, {-1, 0}}, {PadButton::Right, {1, 0}}};
	constexpr double FAR = 0.6, FIRST = 0.4, SLOW = 0.1, FAST = 0.03;  // of the stick's way; s
	constexpr int    A_FEW = 10;

	int way = -1;
	for (int i = 0; i < int(std::size(WAYS)); i++)
		if (pad.down(WAYS[i].button) || glm::dot(pad.left, WAYS[i].way) > FAR) way = i;
	const bool turned = std::exchange(_way, way) != way;
	if (turned) _steps = 0, _next_step = FIRST + seconds;  // this frame's time was before the press
	if (_controls.locked && way >= 0 && turned && !pad.down(WAYS[way].button)) _input.push(pad_down(WAYS[way].button));
	if (!_controls.locked) _steps = -1;  // a stick that was held when the menu opened must be let go first
	if (way < 0 || _steps < 0 || (_next_step -= seconds) > 0) return;
	_next_step = _steps++ < A_FEW ? SLOW : FAST;
	_input.push(pad_down(WAYS[way].button));
}

void GamePad::steer(const Pad& pad, double seconds) {
	Vec2 move = stick(pad.left, MOVE_DEAD);
	if (move != Vec2{0, 0}) {
		_controls.move = move;
		_moved         = true;
	} else if (std::exchange(_moved, false)) {
		_controls.move = {0, 0};  // only what we wrote: a finger may be steering, too
	}
	bool fast = pad.down(PadButton::L3);
	if (std::exchange(_ran, fast) != fast) {
		_controls.run  = fast;
		_controls.dive = fast && _controls.can_sink();  // in deep water the run button dives, as the run key does
	}
	_controls.turn(stick(pad.right, LOOK_DEAD) * (LOOK_SPEED * seconds));
}

// A button that was already down when a window closed counts as held, but not as freshly pressed: it was pressed for the
// window.
void GamePad::hold(bool now, bool before, Action action) {
	if (_controls.locked) return;
	if (now && !_input.held(action)) _input.press(action, !before);
	if (!now && before) _input.release(action);
}

// A button pressed in a window and still down afterwards was not meant for the game.
void GamePad::taps(const Pad& pad) {
	for (auto& tap : TAPS) {
		size_t i     = size_t(tap.button);
		bool   fresh = pad.down(tap.button) && !_down[i];
		_down[i]     = pad.down(tap.button);
		if (fresh && (tap.in_menus || !_controls.locked)) _input.tap(key_of(tap, _controls));
	}
}

void GamePad::release_holds() {
	for (Action action : {Action::Attack, Action::Interact, Action::Jump, Action::Guard}) _input.release(action);
	if (std::exchange(_ran, false)) _controls.run = _controls.dive = false;
	if (std::exchange(_moved, false)) _controls.move = {0, 0};
}

Vec2 GamePad::stick(const Vec2& way, double dead) {
	double length = glm::length(way);
	return length <= dead ? Vec2{0, 0} : way * (std::min(1.0, (length - dead) / (1 - dead)) / length);
}

std::string GamePad::job_of(PadButton button) {
	for (auto& hold : HOLDS)
		if (hold.button == button) return hold.job;
	for (auto& tap : TAPS)
		if (tap.button == button) return tap.job;
	return button == PadButton::L3 ? "달리기" : "";
}

std::vector<GamePad::GuideRow> GamePad::guide_rows() {
	std::vector<GuideRow> rows{
		{"왼쪽 스틱", "걷기, 창에서는 고르기"}, {"오른쪽 스틱", "둘러보기"}, {name_of(PadButton::A), job_of(PadButton::A)}, {name_of(PadButton::X) + " / RT", job_of(PadButton::X)},
		{name_of(PadButton::B), job_of(PadButton::B)}, {name_of(PadButton::Y), job_of(PadButton::Y)}, {"LT (왼쪽 방아쇠)", "방패 막기"}, {"L3 (왼스틱 누르기)", "달리기"}};
	for (auto& tap : TAPS)
		if (tap.button != PadButton::Y) rows.push_back({name_of(tap.button), tap.job});
	for (auto& row : ELSEWHERE) rows.push_back({fill("%s (%s)", name_of(row.button), row.when), row.job});
	rows.push_back({"LT (집 지을 때)", "부수기"});
	rows.push_back({"L3 (물속이나 하늘에서)", "아래로"});
	return rows;
}
