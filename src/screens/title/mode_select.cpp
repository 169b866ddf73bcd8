#include "screens/title/mode_select.h"

#include "core/text.h"
#include "rules/settings/platform.h"
#include "screens/widgets/ui_style.h"

ModeSelect::ModeSelect(Ui& ui, Platform& platform) : _platform(platform), _layer(&ui.layer(Layers::MODE_SELECT)) {
	_layer->hides_world   = true;
	_layer->frees_pointer = true;
	_layer->pointer       = Pointer::Takes;
	_layer->add<Fill>(Colour{0.03, 0.045, 0.08}).place = Place::whole();

	auto line = [](int size, const Colour& colour) {
		TextStyle style = UiStyle::text(size, colour, Align::Centre, true);
		style.outline   = 6;
		return style;
	};
	int   letters = ui.size().x < 600 ? 22 : 26;  // px; the longest answer fits
	auto& column  = _layer->add<Column>(14);
	column.place = Place::middle({std::min(520.0, ui.size().x - 24), 0});
	column.add<Label>("무엇으로 할 거예요?", line(38, Tok::ACCENT));
	column.add<Label>("한 번만 고르면 돼요. 나중에 시작 화면에서 바꿀 수 있어요.", line(16, Tok::INK_BODY));
	column.add<Gap>(16);

	struct { const char* text; bool mobile; } choices[] = {{"폰 · 태블릿 — 손가락으로 하기", true}, {"컴퓨터 — 키보드 + 마우스로 하기", false}};
	for (auto choice : choices) {
		bool  fits   = platform.looks_like_touch() == choice.mobile;
		auto& button = column.add<Button>(choice.text + std::string(fits ? "   ← 추천" : ""),
		                                  [this, mobile = choice.mobile] { choose(mobile); }, UiStyle::button(letters, {0, 76}));
		if (!choice.mobile) button.take_focus();  // the focus is on "computer": a player who confirms with Enter or a gamepad's A doesn't play with fingers
	}
	column.add<Gap>(10);
	column.add<Label>("폰으로 고르면 화면에 조이스틱과 버튼이 생겨요.", line(15, {0.7, 0.87, 1}));
	platform.release_mouse();
}

ModeSelect::~ModeSelect() { _layer->remove(); }

void ModeSelect::choose(bool mobile) {
	_platform.choose(mobile);
	chosen.emit(mobile);  // whoever listens may destroy us
}
