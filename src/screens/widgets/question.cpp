#include "screens/widgets/question.h"

#include "core/text.h"
#include "rules/settings/platform.h"
#include "screens/widgets/ui_style.h"

void Question::ask(const std::string& text, const std::string& yes, std::function<void()> on_yes) {
	if (_layer) _layer->remove();
	Layer& layer        = _ui.layer(Layers::TUTORIAL);
	_layer              = layer;
	layer.pointer       = Pointer::Takes;
	layer.frees_pointer = true;
	layer.add<Fill>(Colour{0, 0, 0, 0.4}).place = Place::whole();

	BoxStyle frame = UiStyle::panel_frame(_platform.light_gfx);
	frame.margin   = Tok::GAP_XL;
	auto& panel    = layer.add<Panel>(frame);
	panel.place    = Place::middle({std::min(480.0, _ui.size().x - 24), 0});
	auto& column   = panel.add<Column>(Tok::GAP_M);
	column.add<Label>(text, UiStyle::text(18, Tok::INK_BODY, Align::Centre, true));
	column.add<Gap>(Tok::GAP_S);
	column.add<Button>(fill("[%s]", yes), [this, on_yes] { answer(on_yes); }, UiStyle::button(20, {0, 48}));
	auto& no    = column.add<Button>("[그만두기]", [this] { close(); }, UiStyle::button(20, {0, 48}));
	no.on_event = [this](const Event& event) {
		bool back = event.tapped(Key::Escape) || (event.kind == Event::PadDown && event.pad_button == PadButton::B);
		if (back) close();
		return back;
	};
	no.take_focus();
	_platform.release_mouse();
}

void Question::answer(const std::function<void()>& on_yes) {
	std::function<void()> act = on_yes;  // closing may take the button and what it holds
	close();
	act();
}

void Question::close() {
	if (!_layer) return;
	_layer->remove();
	_platform.capture_mouse();
}
