#include "screens/menu/row_line.h"

#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "screens/widgets/ui_tokens.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double GAP = 8, LEAST_TEXT = 120;  // px
constexpr Sides  NOTE{4, 3};
constexpr double PICTURE = 32, OWN_HEIGHT = 24;  // px; the picture may be higher than the row's text, and reaches into its margins

bool same(const Page::Row& a, const Page::Row& b) {  // compares all that is shown, but not what a press does
	return a.state == b.state && a.text == b.text && a.value == b.value && a.item == b.item && a.monster == b.monster && a.tip == b.tip && a.colour == b.colour &&
	       std::equal(a.beside.begin(), a.beside.end(), b.beside.begin(), b.beside.end(), same);
}

}  // namespace

RowButton::RowButton(Element* parent, const std::string& name) : Button(parent) { this->name = name; }

void RowButton::show(const Page::Row& row, Icons::Picture picture, double least_height) {
	bool note = row.state == Page::Row::Note;
	_state    = row.state;
	_value    = row.value;
	_colour   = row.colour;
	text      = row.text;
	tooltip   = row.tip;
	icon      = std::move(picture);
	disabled  = note || row.state == Page::Row::Off;
	focusable = !note;
	pointer   = note ? (row.tip.empty() ? Pointer::Ignores : Pointer::Passes) : Pointer::Takes;
	min_size  = Vec2{note || grow ? 0 : least_height, note ? 0 : least_height};
	changed();  // asks for a new layout: the value isn't a Live field, so changing it doesn't
}

Sides  RowButton::margin() const { return _state == Page::Row::Note ? NOTE : style->normal.margin; }
double RowButton::picture_room() const { return *icon ? PICTURE + GAP : 0; }

double RowButton::value_room(double width) const {
	if (_value.empty()) return 0;
	double own = ui().font.width(_value, style->size) + GAP * 2;
	return text->empty() || width - margin().both().x - picture_room() - own >= LEAST_TEXT ? own : 0;
}

double RowButton::text_room(double width) const { return std::max(20.0, width - margin().both().x - picture_room() - value_room(width)); }

// Blanks before a paragraph are its indent, for all its lines.
void RowButton::wrap(double width, std::vector<std::string_view>& lines) const {
	const Font& font = ui().font;
	font.wrap(*text, style->size, text_room(width), lines);
	double hang = 0;
	bool   hangs = false;
	for (std::string_view line : lines) {
		if (begins_paragraph(line)) hang = std::max(hang, indent(line));
		else hangs = true;
	}
	if (hangs && hang > 0) font.wrap(*text, style->size, text_room(width) - hang, lines);
}

bool RowButton::begins_paragraph(std::string_view line) const { return line.data() == text->data() || line.data()[-1] == '\n'; }

double RowButton::indent(std::string_view line) const {
	size_t blanks = line.find_first_not_of(' ');
	return blanks == line.npos ? 0 : double(blanks) * ui().font.width(" ", style->size);
}

double RowButton::content_width() const {
	double words = ui().font.width(*text, style->size);
	return margin().both().x + picture_room() + (grow ? std::min(words, LEAST_TEXT) : words);
}

double RowButton::content_height(double width) const {
	auto& lines = ui().scratch_lines();
	wrap(width, lines);
	size_t count = lines.size() + (!_value.empty() && value_room(width) == 0 ? 1 : 0);
	return std::max(*icon ? OWN_HEIGHT : 0, double(count) * ui().font.line_height(style->size)) + margin().both().y;
}

void RowButton::arrange() {
	wrap(size().x, _lines);
	_text_at = text->data();
}

void RowButton::paint(Painter& painter) {
	if (_text_at != text->data()) arrange();
	using enum Page::Row::State;
	const Font& font = ui().font;
	bool  over  = ui().hovered() == this, lit = _state != Note && _state != Off && (over || marked());
	bool  held  = lit && ui().held_by(MOUSE) == this && over;
	const BoxStyle* box = _state == Off ? &style->disabled : held ? &style->pressed : lit ? &style->hover : &style->normal;
	if (_state != Note) painter.box({{0, 0}, size()}, *box);

	Colour ink = _state == Off ? style->text_disabled : _colour ? *_colour : _state == Dimmed ? Tok::INK_SUB : lit ? style->text_hover : style->text;
	TextStyle letters{.size = style->size, .colour = ink, .outline = 0};
	double    line = font.line_height(style->size), beside = value_room(size().x);
	bool      below = !_value.empty() && beside == 0;
	double    tall = line * double(_lines.size() + (below ? 1 : 0)), x = margin().left;
	if (*icon) {
		Colour shade = _state == Off || _state == Dimmed ? Colour{0.7, 0.7, 0.7} : Colour{};
		painter.picture({x, std::floor((size().y - PICTURE) / 2), PICTURE, PICTURE}, *icon, shade, (*icon)->smooth);
		x += picture_room();
	}
	double y = std::floor((size().y - tall) / 2) + font.ascent(style->size), free = text_room(size().x);
	bool   middle = !grow && _state != Note;  // a small button beside a row
	double hang = 0;
	for (std::string_view words : _lines) {
		bool first = begins_paragraph(words);
		if (first) hang = indent(words);
		painter.line_of_text(words, {x + (middle ? std::floor(std::max(0.0, free - font.width(words, style->size)) / 2) : first ? 0 : hang), y}, letters);
		y += line;
	}
	if (_value.empty()) return;
	double right = size().x - margin().right - font.width(_value, style->size);
	painter.line_of_text(_value, {right, below ? y : std::floor((size().y - line) / 2) + font.ascent(style->size)}, letters);
}

// ---- a line

RowLine::RowLine(Element* parent, const RowHelp& help) : Row(parent, 4), _help(help) {}

void RowLine::show(const Page::Row& row) {
	if (_buttons.empty() || about(_row) != about(row)) _born = _help.presses;
	bool looks_new = _buttons.empty() || !same(row, _row);
	_row = row;
	if (!looks_new) return;

	while (_buttons.size() > row.beside.size() + 1) {
		_buttons.back()->remove();
		_buttons.pop_back();
	}
	while (_buttons.size() < row.beside.size() + 1) {
		size_t number = _buttons.size();
		auto&  button = add<RowButton>(number == 0 ? "row" : "beside");
		button.grow   = number == 0;
		button.down.connect([this] { _help.hold(true); });
		button.up.connect([this] { _help.hold(false); });
		button.pressed.connect([this, number, &button] {
			if (part(number).press) _help.press(part(number), _born);
			else ui().explain(&button);
		});
		_buttons.push_back(&button);
	}
	for (size_t i = 0; i < _buttons.size(); i++) _buttons[i]->show(part(i), _help.picture(part(i)), _help.least_height);
}
