#include "engine/ui/widgets.h"

#include "core/text.h"
#include "engine/ui/painter.h"
#include "engine/ui/ui.h"

#include <algorithm>
#include <cmath>

// ---- Label

namespace {
constexpr double ANY_WIDTH = 1e9;
constexpr int    SMALLEST  = 12;  // px that a button's letters shrink to
}

Label::Label(Element* parent, std::string text) : Label(parent, std::move(text), parent->theme().label) {}
Label::Label(Element* parent, std::string text, const TextStyle& style)
    : Element(parent), text(*this, std::move(text)), style(*this, style) {}

// A text that wraps could be as narrow as its longest word, but one word a line is too narrow to read.
double Label::content_width() const {
	if (style->clip) return 0;
	double width = ui().font.width(*text, style->size);
	return style->wrap ? std::min(width, 2.0 * style->size) : width;
}

double Label::content_height(double width) const {
	std::vector<std::string_view>& lines = ui().scratch_lines();
	ui().font.wrap(*text, style->size, style->wrap ? width : ANY_WIDTH, lines);
	return double(lines.size()) * ui().font.line_height(style->size);
}

void Label::arrange() {
	ui().font.wrap(*text, style->size, style->wrap ? size().x : ANY_WIDTH, _lines);
	_text_at = text->data();
}

void Label::paint(Painter& painter) {
	if (text->empty()) return;
	if (_text_at != text->data()) arrange();
	const Font& font = ui().font;
	double line = font.line_height(style->size), free = size().y - line * double(_lines.size());
	double y    = (style->upright == Align::Centre ? std::floor(free / 2) : style->upright == Align::End ? free : 0) + font.ascent(style->size);
	bool   cut  = style->clip && font.width(*text, style->size) > size().x;
	if (cut) {
		painter.push();
		painter.clip({{0, 0}, size()});
	}
	for (std::string_view words : _lines) {
		double left = style->align == Align::Start ? 0 : size().x - font.width(words, style->size);
		painter.line_of_text(words, {style->align == Align::Centre ? std::floor(left / 2) : left, y}, style);
		y += line;
	}
	if (cut) painter.pop();
}

// ---- Button

Button::Button(Element* parent, std::string text, std::function<void()> on_press)
    : Button(parent, std::move(text), std::move(on_press), parent->theme().button) {}

Button::Button(Element* parent, std::string text, std::function<void()> on_press, const ButtonStyle& style)
    : Element(parent), text(*this, std::move(text)), style(*this, style) {
	pointer   = Pointer::Takes;
	focusable = true;
	if (on_press) pressed.connect(std::move(on_press));
}

Vec2 Button::icon_space() const {
	if (!*icon) return {0, 0};
	Vec2 own = icon_size->x > 0 ? *icon_size : Vec2{(*icon)->width, (*icon)->height};
	return {own.x + (text->empty() ? 0 : 8), own.y};
}

double Button::content_width() const {
	double inner = icon_space().x + (style->clip ? 0 : ui().font.width(*text, style->size));
	for (auto& child : children())
		if (child->visible) inner = std::max(inner, child->min_width());
	return std::max({style->min_size.x, inner + style->normal.margin.both().x, ui().finger()});
}

double Button::content_height(double width) const {
	Vec2   margin = style->normal.margin.both();
	double inner  = std::max(icon_space().y, text->empty() ? 0.0 : ui().font.line_height(style->size));
	for (auto& child : children())
		if (child->visible) inner = std::max(inner, child->min_height(std::max(child->min_width(), width - margin.x)));
	return std::max({style->min_size.y, inner + margin.y, ui().finger()});
}

void Button::arrange() {
	for (auto& child : children())
		if (child->visible) put(*child, {style->normal.margin.corner(), size() - style->normal.margin.both()});
}

bool Button::hovered() const { return ui().hovered() == this; }

void Button::paint(Painter& painter) {
	bool is_held = _pointer != NO_POINTER && _inside;
	auto [box, colour] = disabled    ? std::pair(&style->disabled, &style->text_disabled)
	                     : is_held   ? std::pair(&style->pressed, &style->text_pressed)
	                     : hovered() ? std::pair(&style->hover, &style->text_hover)
	                     : marked() ? std::pair(&style->focus, &style->text_hover)
	                                   : std::pair(&style->normal, &style->text);
	painter.box({{0, 0}, size()}, *box);

	const Font& font  = ui().font;
	Vec2        room  = size() - style->normal.margin.both(), space = icon_space();
	TextStyle   letters{.size = style->size, .colour = *colour, .outline = style->outline};
	if (colour->r + colour->g + colour->b < 1) letters.outline_colour = {1, 1, 1, 0.7};  // dark letters get a pale outline
	while (style->clip && letters.size > SMALLEST && font.width(*text, letters.size) > room.x - space.x) letters.size--;
	double      free  = room.x - space.x - font.width(*text, letters.size);
	double      x     = style->normal.margin.left;
	if (free > 0) x += style->align == Align::Centre ? std::floor(free / 2) : style->align == Align::End ? free : 0;
	if (*icon) {
		Vec2 drawn{space.x - (text->empty() ? 0 : 8), space.y};
		painter.picture({{x, std::floor((size().y - drawn.y) / 2)}, drawn}, *icon, disabled ? Colour{0.5, 0.5, 0.5} : Colour{}, (*icon)->smooth);
	}
	if (text->empty()) return;
	double y   = std::floor((size().y - font.line_height(letters.size)) / 2) + font.ascent(letters.size);
	bool   cut = free < 0;
	if (cut) {
		painter.push();
		painter.clip({style->normal.margin.corner(), room});
	}
	painter.line_of_text(*text, {x + space.x, y}, letters);
	if (cut) painter.pop();
}

bool Button::hear(const Event& event) {
	bool presses = event.pressed(MouseButton::Left) || (event.kind == Event::PointerDown && event.by_finger());
	if (presses && !disabled && _pointer == NO_POINTER) {
		_pointer = event.pointer;
		_inside  = true;
		down();
	} else if (event.kind == Event::PointerMove && event.pointer == _pointer) {
		_inside = Rect({0, 0}, size()).contains(inside(event.at));
	} else if (event.kind == Event::PointerUp && event.pointer == _pointer) {
		bool fires = Rect({0, 0}, size()).contains(inside(event.at)) && !disabled && shown();
		_pointer   = NO_POINTER;
		up();
		if (fires) fire();
	} else if (event.enter() || event.tapped(Key::Space) || (event.kind == Event::PadDown && event.pad_button == PadButton::A)) {
		press();
		return true;
	}
	return presses;
}

void Button::press() {
	if (disabled) return;
	down();
	up();
	fire();
}

void Button::fire() {
	ui().clicked();
	pressed();
}

// ---- Fill, Image, Bar, Canvas

Fill::Fill(Element* parent, const Colour& colour, Vec2 least) : Element(parent), colour(colour) { min_size = least; }
void Fill::paint(Painter& painter) { painter.rectangle({{0, 0}, size()}, colour); }

Image::Image(Element* parent, TexturePtr picture, Vec2 least, Mode mode)
    : Element(parent), picture(std::move(picture)), mode(mode) {
	min_size = least;
	if (this->picture) smooth = this->picture->smooth;
}

void Image::paint(Painter& painter) {
	if (!picture || picture->width <= 0 || picture->height <= 0) return;
	Vec2 own{picture->width, picture->height}, ratio = size() / own;
	if (mode == Fit) {
		Vec2 drawn = glm::round(own * std::min(ratio.x, ratio.y));
		painter.picture({glm::floor((size() - drawn) * 0.5), drawn}, picture, {}, smooth);
	} else {
		Vec2 part = ratio / std::max(ratio.x, ratio.y);  // of the picture
		painter.picture({{0, 0}, size()}, picture, {(Vec2{1, 1} - part) * 0.5, part}, {}, smooth);
	}
}

Bar::Bar(Element* parent, double height) : Bar(parent, height, parent->theme().bar) {}
Bar::Bar(Element* parent, double height, const BarStyle& style) : Element(parent), style(style) { min_size = {0, height}; }

void Bar::arrange() {
	for (auto& child : children())
		if (child->visible) put(*child, {{0, 0}, size()});
}

void Bar::paint(Painter& painter) {
	painter.box({{0, 0}, size()}, style.back);
	double width = std::round(size().x * clamp(value, 0, 1));
	if (width > 0) painter.box({0, 0, width, size().y}, style.fill);
}

Canvas::Canvas(Element* parent, std::function<void(Painter&)> draw) : Element(parent), draw(std::move(draw)) {}
void Canvas::paint(Painter& painter) {
	if (draw) draw(painter);
}

// ---- Field

Field::Field(Element* parent, std::string placeholder, int max_length)
    : Element(parent), text(*this, ""), placeholder(std::move(placeholder)), max_length(max_length), style(parent->theme().field) {
	pointer   = Pointer::Takes;
	focusable = true;
}

double Field::content_width() const { return 4 * style.size + style.normal.margin.both().x; }

double Field::content_height(double width) const {
	size_t lines = 1;
	if (rows > 1) lines = std::max(size_t(*rows), lines_of(whole(), width - style.normal.margin.both().x).size());
	return std::max(double(lines) * ui().font.line_height(style.size) + style.normal.margin.both().y, ui().finger());
}

int Field::caret_now() const { return std::clamp(caret, 0, int(length(*text))); }

std::string Field::whole() const {
	if (_composition.empty()) return *text;
	return cut(*text, 0, size_t(caret_now())) + _composition + cut(*text, size_t(caret_now()));
}

std::string Field::typed() const { return max_length > 0 ? cut(whole(), 0, size_t(max_length)) : whole(); }

void Field::select_all() {
	_chosen_from = 0;
	caret        = int(length(*text));
}

void Field::write(std::string_view what) {
	std::string clean;
	for (size_t at = 0; at < what.size();) {  // a pasted text may hold line ends
		char32_t letter = next_character(what, at);
		if ((letter >= ' ' && letter != 127) || (letter == '\n' && rows > 1)) clean += from_character(letter);
	}
	if (clean.empty()) return;  // an empty clipboard replaces nothing
	bool erased = erase_chosen();
	int  at = caret_now(), have = int(length(*text));
	if (max_length > 0) clean = cut(clean, 0, size_t(std::max(0, max_length - have)));
	if (clean.empty() && !erased) return;
	text  = cut(*text, 0, size_t(at)) + clean + cut(*text, size_t(at));
	caret = at + int(length(clean));
	edited();
}

bool Field::erase(int from, int to) {
	from = std::max(0, from);
	to   = std::min(to, int(length(*text)));
	if (from >= to) return false;
	text  = cut(*text, 0, size_t(from)) + cut(*text, size_t(to));
	caret = from;
	return true;
}

bool Field::erase_chosen() {
	int other    = std::min(_chosen_from, int(length(*text)));
	_chosen_from = -1;
	return other >= 0 && erase(std::min(other, caret_now()), std::max(other, caret_now()));
}

void Field::compose(const std::string& syllable) {
	if (_composition == syllable) return;
	_composition = syllable;
	if (rows > 1) changed();
}

void Field::land() {
	if (_composition.empty()) return;
	std::string settled = _composition;
	compose("");
	ui().ignore_once(settled);  // the input method may still send the syllable that the field has finished by itself
	write(settled);
}

void Field::focus_changed(bool has) {
	if (has) {
		compose("");
		focused();
	} else {
		land();
		_chosen_from = -1;
		_turning     = false;
		left();
	}
}

void Field::move_caret(int to, bool choosing) {
	if (!choosing) _chosen_from = -1;
	else if (_chosen_from < 0) _chosen_from = caret_now();
	caret = std::clamp(to, 0, int(length(*text)));
}

// ---- where its letters stand

Field::Lines& Field::lines_of(const std::string& whole, double width) const {
	Lines& lines = ui().scratch_lines();
	if (rows > 1) ui().font.wrap(whole, style.size, width, lines);
	else lines.assign(1, whole);
	return lines;
}

Vec2 Field::spot_of(const std::string& whole, const Lines& lines, int character) const {
	size_t byte = cut(whole, 0, size_t(character)).size(), line = 0;
	while (line + 1 < lines.size() && size_t(lines[line + 1].data() - whole.data()) <= byte) line++;
	size_t begin = size_t(lines[line].data() - whole.data());
	return {ui().font.width(lines[line].substr(0, byte - begin), style.size), double(line) * ui().font.line_height(style.size)};
}

int Field::character_at(Vec2 point) const {
	const std::string& whole = *text;
	Lines& lines  = lines_of(whole, inner_width());
	double number = clamp(point.y / ui().font.line_height(style.size), 0, double(lines.size()) - 1);
	std::string_view line = lines[size_t(number)];
	size_t at = 0;
	for (double x = 0; at < line.size();) {
		size_t next  = at;
		double width = ui().font.advance(next_character(line, next), style.size);
		if (point.x < x + width / 2) break;
		x += width;
		at = next;
	}
	return int(length(std::string_view(whole).substr(0, size_t(line.data() - whole.data()) + at)));
}

// ---- what it hears

bool Field::hear(const Event& event) {
	bool drags = event.kind == Event::PointerMove && ui().held_by(event.pointer) == this;
	if (event.kind == Event::Text) {
		compose("");
		write(event.text);
	} else if (event.kind == Event::Composition) {
		if (!event.text.empty() && erase_chosen()) edited();
		compose(event.text);
	} else if (event.kind == Event::PointerDown || drags) {
		land();
		move_caret(character_at(inside(event.at) - style.normal.margin.corner() + Vec2{_scrolled, 0}), drags || event.shift);
	} else {
		return event.kind == Event::PadDown ? hear_pad(event.pad_button) : event.kind == Event::KeyDown && hear_key(event);
	}
	return true;
}

// Writing with a gamepad: A begins and ends, up and down change the last letter, right adds a letter and left removes one.
bool Field::hear_pad(PadButton button) {
	const int last = int(length(*text)) - 1, letters = int(length(by_pad));
	auto      turn = [&](int by) {
		const size_t now = by_pad.find(cut(*text, size_t(last)));
		erase(last, last + 1);
		write(by_pad.substr(now == std::string::npos ? 0 : size_t(positive_mod(int64_t(now) + by, int64_t(letters))), 1));
	};
	if (letters == 0 || (!_turning && button != PadButton::A)) return false;
	_chosen_from = -1;  // marks the letter that is being changed
	switch (button) {
	case PadButton::A:     _turning = !_turning; break;
	case PadButton::B:     _turning = false; break;
	case PadButton::Up:    if (last >= 0) turn(-1); break;
	case PadButton::Down:  if (last >= 0) turn(1); break;
	case PadButton::Left:  if (erase(last, last + 1)) edited(); break;
	case PadButton::Right: write(by_pad.substr(0, 1)); break;
	default: return false;
	}
	if (_turning && text->empty()) write(by_pad.substr(0, 1));
	caret        = int(length(*text));
	_chosen_from = _turning ? caret - 1 : -1;
	if (_turning) ui().explain(this);
	else if (button == PadButton::A) entered();
	return true;
}

// Takes all keys that write or edit. It leaves Escape, the F keys and Tab to others, and in a field of one line also up
// and down.
bool Field::hear_key(const Event& event) {
	int  at  = caret_now();
	int  low = _chosen_from < 0 ? at : std::min(at, _chosen_from), high = _chosen_from < 0 ? at : std::max(at, _chosen_from);
	auto beside = [&](double x, double lines) {  // the character there, seen from the caret
		double line = ui().font.line_height(style.size);
		Vec2   spot = spot_of(*text, lines_of(*text, inner_width()), caret_now());
		return character_at({x < 0 ? spot.x : x, spot.y + (lines + 0.5) * line});
	};
	switch (event.key) {
	case Key::Escape: case Key::Tab: return false;
	case Key::Enter: case Key::KeypadEnter:
		if (event.repeat && rows == 1) break;
		land();
		if (rows > 1) write("\n");
		else entered();
		break;
	case Key::Up: case Key::Down:
		if (rows == 1) return false;
		land();
		move_caret(beside(-1, event.key == Key::Up ? -1 : 1), event.shift);
		break;
	case Key::Left:  land(); move_caret(!event.shift && low < high ? low : caret_now() - 1, event.shift); break;
	case Key::Right: land(); move_caret(!event.shift && low < high ? high : caret_now() + 1, event.shift); break;
	case Key::Home:  land(); move_caret(beside(0, 0), event.shift); break;
	case Key::End:   land(); move_caret(beside(1e9, 0), event.shift); break;
	case Key::Backspace:
		if (!_composition.empty()) break;  // the input method takes its syllable apart itself
		if (erase_chosen() || erase(at - 1, at)) edited();
		break;
	case Key::Delete:
		if (_composition.empty() && (erase_chosen() || erase(at, at + 1))) edited();
		break;
	case Key::A:
		if (event.ctrl) land(), select_all();
		break;
	case Key::C: case Key::X:
		if (!event.ctrl || low == high) break;
		ui().window.set_clipboard(cut(*text, size_t(low), size_t(high - low)));
		if (event.key == Key::X && erase_chosen()) edited();
		break;
	case Key::V:
		if (event.ctrl) land(), write(ui().window.clipboard());
		break;
	default: return event.key < Key::F1 || event.key > Key::F12;
	}
	return true;
}

void Field::paint(Painter& painter) {
	const Font&     font = ui().font;
	bool            has  = has_focus();
	const BoxStyle& box  = has ? style.focus : style.normal;
	painter.box({{0, 0}, size()}, box);

	Rect        room{box.margin.corner(), size() - box.margin.both()};
	double      line   = font.line_height(style.size);
	std::string shown  = whole();
	Lines&      lines  = lines_of(shown, room.size.x);
	int         before = caret_now(), composed = int(length(_composition));
	Vec2        caret_spot = spot_of(shown, lines, before + composed), from = spot_of(shown, lines, before);
	double      longest = rows > 1 ? 0 : font.width(shown, style.size) + 2;
	_scrolled = clamp(_scrolled, caret_spot.x + 2 - room.size.x, caret_spot.x);
	_scrolled = std::max(0.0, std::min(_scrolled, longest - room.size.x));

	painter.push();
	if (longest > room.size.x) painter.clip(room);
	painter.move(room.at + Vec2{-_scrolled, rows > 1 ? 0 : std::floor((room.size.y - line) / 2)});
	if (has && _chosen_from >= 0 && _composition.empty()) {
		Vec2 a = spot_of(shown, lines, std::min(before, _chosen_from)), b = spot_of(shown, lines, std::max(before, _chosen_from));
		for (double y = a.y; y <= b.y; y += line) {
			double left = y == a.y ? a.x : 0, right = y == b.y ? b.x : room.size.x;
			painter.rectangle({left, y, right - left, line}, style.chosen);
		}
	}
	TextStyle letters{.size = style.size, .colour = style.text, .outline = 0};
	double    y = font.ascent(style.size);
	for (std::string_view words : lines) {
		painter.line_of_text(words, {0, y}, letters);
		y += line;
	}
	if (shown.empty()) {
		letters.colour = style.placeholder;
		painter.line_of_text(placeholder, {0, font.ascent(style.size)}, letters);
	}
	if (composed && from.y == caret_spot.y) painter.rectangle({from.x, from.y + line - 2, caret_spot.x - from.x, 1}, style.caret);
	if (has) painter.rectangle({caret_spot.x, caret_spot.y + 1, 1, line - 2}, style.caret);
	painter.pop();
}
