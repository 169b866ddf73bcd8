#include "screens/widgets/item_grid.h"

#include "engine/ui/painter.h"
#include "engine/ui/ui.h"
#include "screens/widgets/ui_tokens.h"

#include <cmath>

namespace {

constexpr Colour EDGE{0.34, 0.38, 0.45}, MARK{0.72, 0.16, 0.2}, COUNT{1, 0.96, 0.75}, TAG{0.75, 0.82, 0.92}, DIM{0.55, 0.58, 0.62};
constexpr int    LETTERS = 12, OUTLINE = 3;  // px
constexpr double INSET = 3;

TextStyle letters(const Colour& colour) { return {.size = LETTERS, .colour = colour, .outline = OUTLINE, .outline_colour = {0, 0, 0, 0.85}}; }

}  // namespace

class ItemGrid::Cell : public Element {
public:
	Cell(Element* parent, ItemGrid& grid, int index) : Element(parent), _grid(grid), _index(index) { name = "cell"; }

	ItemCell content;

protected:
	double content_width() const override { return _grid._size; }
	double content_height(double) const override { return _grid._size; }

	void paint(Painter& painter) override {
		bool     over  = focusable && (marked() || ui().hovered() == this);
		BoxStyle box{.fill = content.colour, .border = EDGE, .border_width = 1, .radius = 4};
		if (content.dim) box.fill = box.fill.darkened(0.5);
		if (int ring = content.mark ? 0 : Icons::grade_ring(content.grade); ring > 0) {
			box.border       = Icons::grade_color(content.grade);
			box.border_width = ring;
			box.fill         = box.fill.mixed(box.border.darkened(0.62), 0.45).with_alpha(box.fill.a);
		}
		if (content.mark) box.border = MARK, box.border_width = 3;
		if (over) box.border = Tok::INK_TITLE, box.border_width = 3;
		painter.box({{0, 0}, size()}, box);
		if (content.icon) paint_picture(painter);
		else if (!content.name.empty() && content.name != content.tag) paint_name(painter);

		const Font& font = ui().font;
		double      line = font.line_height(LETTERS), up = font.ascent(LETTERS);
		if (!content.tag.empty()) {  // the tag is cut if it is too long for the cell
			auto& lines = ui().scratch_lines();
			font.wrap(content.tag, LETTERS, size().x - INSET, lines);
			painter.line_of_text(lines.front(), {INSET, 1 + up}, letters(TAG));
		}
		if (content.count > 1) {
			std::string number = std::to_string(content.count);
			painter.line_of_text(number, {size().x - INSET - font.width(number, LETTERS), size().y - line - 1 + up}, letters(COUNT));
		}
	}

	// A mouse click acts when the button goes down. A finger acts only when it is lifted in the same place, because it may
	// want to scroll.
	bool hear(const Event& event) override {
		bool finger = event.by_finger() || ui().input.touch_mode;
		switch (event.kind) {
		case Event::PointerDown:
			if (finger) return _finger = true;
			return event.button == MouseButton::Right ? tell() : act(event.button == MouseButton::Middle ? Split : Pick);
		case Event::PointerUp:
			if (std::exchange(_finger, false) && Rect({0, 0}, size()).contains(inside(event.at))) act(Pick);
			return true;
		case Event::PointerMove:
			if (_grid.chosen && event.pointer == MOUSE && !content.empty()) _grid.chosen(_index);  // empty cells don't count: one only passes over them, with keys too
			return false;
		case Event::KeyDown:
			return event.enter() && (event.ctrl ? tell() : act(event.shift ? Split : Pick));
		case Event::PadDown:
			if (event.pad_button == PadButton::A) return act(Pick);
			if (event.pad_button == PadButton::X) return act(Split);
			return event.pad_button == PadButton::Y && tell();
		default: return false;
		}
	}

	void focus_changed(bool has) override {
		if (has && _grid.chosen && !content.empty()) _grid.chosen(_index);
	}

private:
	ItemGrid& _grid;
	int       _index;
	bool      _finger = false;

	Colour tint_of_content() const { return content.dim ? DIM : Colour{}; }

	void paint_picture(Painter& painter) {
		Vec2   own{content.icon->width, content.icon->height}, room = size() - Vec2{8};
		double zoom = std::min(room.x / own.x, room.y / own.y);
		if (zoom > 1) zoom = std::floor(zoom);  // pixel art stays square
		Vec2 drawn = glm::round(own * zoom);
		painter.picture({glm::floor((size() - drawn) * 0.5), drawn}, content.icon, tint_of_content(), content.icon->smooth && zoom < 1);
	}

	void paint_name(Painter& painter) {
		const Font& font  = ui().font;
		auto&       lines = ui().scratch_lines();
		font.wrap(content.name, LETTERS, size().x - 2 * INSET, lines);
		double line = font.line_height(LETTERS), y = std::floor((size().y - line * double(lines.size())) / 2) + font.ascent(LETTERS);
		for (auto words : lines) {
			painter.line_of_text(words, {std::floor((size().x - font.width(words, LETTERS)) / 2), y}, letters(tint_of_content()));
			y += line;
		}
	}

	bool act(Press press) {
		if (_grid.chosen) _grid.chosen(_index);
		ui().clicked();
		if (_grid.pressed) _grid.pressed(_index, press);
		return true;
	}

	bool tell() {
		if (_grid.chosen) _grid.chosen(_index);
		ui().explain(this);
		return true;
	}
};

ItemGrid::ItemGrid(Element* parent, int columns, double cell_size) : Grid(parent, std::max(1, columns), {4, 4}), _size(std::max(24.0, cell_size)) {}

void ItemGrid::set_cell_size(double size) {
	if (std::exchange(_size, size) != size) changed();
}

void ItemGrid::show(std::vector<ItemCell> cells) {
	while (_cells.size() > cells.size()) {
		_cells.back()->remove();
		_cells.pop_back();
	}
	while (_cells.size() < cells.size()) _cells.push_back(&add<Cell>(*this, int(_cells.size())));
	for (size_t i = 0; i < cells.size(); i++) {
		_cells[i]->tooltip = cells[i].tip.empty() ? cells[i].name : cells[i].tip;
		_cells[i]->tip_when_asked = told_beside;
		_cells[i]->visible = !hides_empty || !cells[i].empty();
		_cells[i]->content = std::move(cells[i]);
	}
	set_clickable(_clickable);
}

ItemGrid::Fit ItemGrid::fit(const Ui& ui, double size, int columns, double room) {
	size    = std::max(size, ui.finger());
	columns = std::clamp(int((room + 4) / (size + 4)), 1, columns);
	return {size, columns, room - columns * (size + 4)};
}

int ItemGrid::shown() const {
	return int(std::count_if(_cells.begin(), _cells.end(), [](Cell* cell) { return *cell->visible; }));
}

Element* ItemGrid::first_thing() const {
	const auto found = std::find_if(_cells.begin(), _cells.end(), [](Cell* cell) { return !cell->content.empty(); });
	return found == _cells.end() ? _cells.front() : *found;
}

void ItemGrid::set_clickable(bool on) {
	_clickable = on;
	for (Cell* cell : _cells) {
		cell->pointer   = on ? Pointer::Takes : Pointer::Ignores;
		cell->focusable = on;
	}
}
