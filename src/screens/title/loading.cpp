#include "screens/title/loading.h"

#include "core/text.h"
#include "screens/widgets/ui_style.h"

LoadingScreen::LoadingScreen(Ui& ui) : _layer(&ui.layer(Layers::LOADING)) {
	_layer->hides_world = true;
	_layer->pointer     = Pointer::Takes;
	_layer->add<Fill>(Colour{0.03, 0.045, 0.08}).place = Place::whole();

	auto& column = _layer->add<Column>(14);
	column.place = Place::middle({std::min(520.0, ui.size().x - 24), 0});
	column.add<Label>("모라칸 RPG", UiStyle::text(28, Tok::INK_TITLE, Align::Centre));
	_caption = &column.add<Label>("세상을 만드는 중…", UiStyle::text(18, Tok::INK_BODY, Align::Centre));
	_bar     = &column.add<Bar>(16, UiStyle::bar(Tok::GOOD));
}

LoadingScreen::~LoadingScreen() { _layer->remove(); }

void LoadingScreen::set_step(std::string_view what, double ratio) {
	_caption->text = fill("%s…", what);
	_bar->value    = clamp(ratio, 0, 1);
}
