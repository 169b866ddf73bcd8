#include "screens/title/title_board.h"

#include "rules/settings/platform.h"
#include "screens/widgets/ui_style.h"

#include <algorithm>

static constexpr double EDGE = 12;  // px to the window's

TitleBoard::TitleBoard(Ui& ui, const Platform& platform) : _ui(ui), _platform(platform) {
	ui.resized.connect(*this, [this](Vec2) { place(); });
}

// Sends no signal, because those who listened to it may be gone already.
TitleBoard::~TitleBoard() {
	if (_layer) _layer->remove();
}

Scroll& TitleBoard::open(const std::string& title, double width, bool with_x) {
	close();
	_width = width;
	_layer = &_ui.layer(Layers::TITLE);  // a layer of its own, so that keys and gamepads stay on the board
	_layer->pointer = Pointer::Takes;
	_layer->add<Fill>(Colour{0, 0, 0, 0.55}).place = Place::whole();

	BoxStyle box = UiStyle::panel_frame(_platform.light_gfx);
	box.margin   = Tok::GAP_L;
	_panel       = &_layer->add<Panel>(box);
	auto& column = _panel->add<Column>(Tok::GAP_M);
	_head        = &column.add<Row>();
	auto& words  = _head->add<Label>(title, UiStyle::text(26, Tok::INK_TITLE, with_x ? Align::Start : Align::Centre, true));
	words.grow   = true;
	words.fit    = Align::Centre;
	if (with_x) {
		auto& x     = UiStyle::close_button(*_head, [this] { close(); });
		x.min_size  = Vec2{56, Tok::TOUCH_MIN};
		x.focusable = true;
		if (!_platform.mobile || !_ui.input.pads.empty()) x.take_focus();  // Enter and A go on with the title
	}
	_list       = &column.add<Scroll>(Tok::GAP_XS);
	_list->grow = true;
	place();
	return *_list;
}

void TitleBoard::place() {
	if (!_layer) return;
	const Sides  margin = _panel->style->margin;
	const double wide   = std::min(_width, _ui.size().x - 2 * EDGE), inner = wide - margin.both().x;
	const double high   = margin.both().y + _head->min_height(inner) + Tok::GAP_M + _list->full_height(inner);
	_panel->place       = Place::middle({std::floor(wide), std::floor(std::min(high, _ui.size().y - 2 * EDGE))});
}

void TitleBoard::close() {
	if (!_layer) return;
	std::exchange(_layer, nullptr)->remove();
	closed();
}
