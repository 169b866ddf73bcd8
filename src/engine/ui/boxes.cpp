#include "engine/ui/boxes.h"

#include "engine/ui/painter.h"
#include "engine/ui/ui.h"

#include <algorithm>
#include <cmath>

namespace {

using Children = std::vector<std::unique_ptr<Element>>;

double lead(Align align, double free) { return align == Align::Centre ? free / 2 : align == Align::End ? free : 0; }

int visible_count(const Children& children) {
	return int(std::count_if(children.begin(), children.end(), [](auto& child) { return bool(child->visible); }));
}

double gaps(const Children& children, double gap) { return std::max(0, visible_count(children) - 1) * gap; }

}  // namespace

// How a column shares its height, also inside a scroll area: each child gets its minimum, and those that grow share what
// is left.
struct ColumnRule {
	static double width_of(const Element& child, double width) {
		return child.fit == Align::Fill ? std::max(width, child.min_width()) : child.min_width();
	}

	static double min_width(const Children& children) {
		double widest = 0;
		for (auto& child : children)
			if (child->visible) widest = std::max(widest, child->min_width());
		return widest;
	}

	static double height(const Children& children, double width, double gap) {
		double sum = gaps(children, gap);
		for (auto& child : children)
			if (child->visible) sum += child->min_height(width_of(*child, width));
		return sum;
	}

	static void arrange(const Children& children, const Rect& room, double gap, Align align) {
		double free    = std::max(0.0, room.size.y - height(children, room.size.x, gap));
		int    growers = int(std::count_if(children.begin(), children.end(), [](auto& c) { return c->visible && c->grow; }));
		double y       = room.at.y + (growers ? 0 : lead(align, free));
		for (auto& child : children) {
			if (!child->visible) continue;
			double width = width_of(*child, room.size.x), tall = child->min_height(width);
			if (child->grow) tall += free / growers;
			Element::put(*child, {room.at.x + lead(child->fit, room.size.x - width), y, width, tall});
			y += tall + gap;
		}
	}
};

// ---- Column

Column::Column(Element* parent, double gap) : Element(parent), gap(*this, gap) {}
double Column::content_width() const { return ColumnRule::min_width(children()); }
double Column::content_height(double width) const { return ColumnRule::height(children(), width, gap); }
void   Column::arrange() { ColumnRule::arrange(children(), {{0, 0}, size()}, gap, align); }

// ---- Row

Row::Row(Element* parent, double gap) : Element(parent), gap(*this, gap) {}

double Row::content_width() const {
	double sum = gaps(children(), gap);
	for (auto& child : children())
		if (child->visible) sum += child->min_width();
	return sum;
}

// The width that is left for each child that grows; the whole rest when none does.
double Row::free_room(double width, int& growers) const {
	growers = int(std::count_if(children().begin(), children().end(), [](auto& c) { return c->visible && c->grow; }));
	return std::max(0.0, width - content_width()) / std::max(1, growers);
}

double Row::content_height(double width) const {
	int    growers;
	double extra = free_room(width, growers), tallest = 0;
	for (auto& child : children())
		if (child->visible) tallest = std::max(tallest, child->min_height(child->min_width() + (child->grow ? extra : 0)));
	return tallest;
}

void Row::arrange() {
	int    growers;
	double extra = free_room(size().x, growers);
	double x     = growers ? 0 : lead(align, extra);
	for (auto& child : children()) {
		if (!child->visible) continue;
		double wide = child->min_width() + (child->grow ? extra : 0), least = child->min_height(wide);
		double tall = child->fit == Align::Fill ? std::max(least, size().y) : least;
		put(*child, {x, lead(child->fit, size().y - tall), wide, tall});
		x += wide + gap;
	}
}

// ---- Grid

Grid::Grid(Element* parent, int columns, Vec2 gap) : Element(parent), columns(*this, columns), gap(*this, gap) {}

int Grid::columns_in(double width) const {
	if (!folds) return std::max(1, *columns);
	const double widest = ColumnRule::min_width(children());
	const int    cells  = std::max(1, visible_count(children())), most = std::clamp(int((width + gap->x) / (widest + gap->x)), 1, std::max(1, *columns));
	const int    rows   = (cells + most - 1) / most;
	return (cells + rows - 1) / rows;
}

void Grid::measure(double width, std::vector<double>& widths, std::vector<double>& heights) const {
	size_t count = size_t(columns_in(width)), cell = 0;
	widths.assign(count, folds ? ColumnRule::min_width(children()) : 0);
	heights.clear();
	std::vector<bool> grows(count, false);
	for (auto& child : children()) {
		if (!child->visible) continue;
		size_t column  = cell++ % count;
		widths[column] = std::max(widths[column], child->min_width());
		if (child->grow) grows[column] = true;
	}
	double sum = double(count - 1) * gap->x;
	for (double w : widths) sum += w;
	auto growers = std::count(grows.begin(), grows.end(), true);
	for (size_t i = 0; i < count; i++)
		if (grows[i]) widths[i] += std::max(0.0, width - sum) / double(growers);

	cell = 0;
	for (auto& child : children()) {
		if (!child->visible) continue;
		size_t column = cell % count;
		if (cell++ % count == 0) heights.push_back(0);
		heights.back() = std::max(heights.back(), child->min_height(widths[column]));
	}
}

double Grid::content_width() const {
	std::vector<double> widths, heights;
	measure(0, widths, heights);
	double sum = double(widths.size() - 1) * gap->x;
	for (double w : widths) sum += w;
	return sum;
}

double Grid::content_height(double width) const {
	std::vector<double> widths, heights;
	measure(width, widths, heights);
	double sum = heights.empty() ? 0 : double(heights.size() - 1) * gap->y;
	for (double h : heights) sum += h;
	return sum;
}

void Grid::arrange() {
	std::vector<double> widths, heights;
	measure(size().x, widths, heights);
	size_t cell = 0;
	Vec2   at{0, 0};
	for (auto& child : children()) {
		if (!child->visible) continue;
		size_t column = cell % widths.size(), row = cell / widths.size();
		if (column == 0 && row > 0) at = {0, at.y + heights[row - 1] + gap->y};
		put(*child, {at, {widths[column], heights[row]}});
		at.x += widths[column] + gap->x;
		cell++;
	}
}

// ---- Panel, Centre, Gap

Panel::Panel(Element* parent) : Panel(parent, parent->theme().panel) {}
Panel::Panel(Element* parent, const BoxStyle& style) : Element(parent), style(*this, style) {
	if (style.fill.a > 0) pointer = Pointer::Takes;
}

double Panel::content_width() const { return ColumnRule::min_width(children()) + style->margin.both().x; }

double Panel::content_height(double width) const {
	Vec2   margin  = style->margin.both();
	double tallest = 0;
	for (auto& child : children())
		if (child->visible) tallest = std::max(tallest, child->min_height(std::max(child->min_width(), width - margin.x)));
	return tallest + margin.y;
}

void Panel::arrange() {
	for (auto& child : children())
		if (child->visible) put(*child, {style->margin.corner(), size() - style->margin.both()});
}

void Panel::paint(Painter& painter) { painter.box({{0, 0}, size()}, style); }

Centre::Centre(Element* parent) : Element(parent) {}
double Centre::content_width() const { return ColumnRule::min_width(children()); }

double Centre::content_height(double) const {
	double tallest = 0;
	for (auto& child : children())
		if (child->visible) tallest = std::max(tallest, child->min_height(child->min_width()));
	return tallest;
}

void Centre::arrange() {
	for (auto& child : children()) {
		if (!child->visible) continue;
		Vec2 own{child->min_width(), child->min_height(child->min_width())};
		put(*child, {(size() - own) * 0.5, own});
	}
}

Gap::Gap(Element* parent, double size) : Element(parent) { min_size = {size, size}; }

// ---- Scroll

namespace {
constexpr double BAR = 8, BAR_GAP = 6;  // px
constexpr double TURN = 60;             // px for a click of the wheel
}  // namespace

Scroll::Scroll(Element* parent, double gap) : Element(parent), gap(*this, gap) {
	clips   = true;
	pointer = Pointer::Passes;
}

double Scroll::content_width() const { return ColumnRule::min_width(children()) + BAR + BAR_GAP; }

double Scroll::full_height(double width) const { return ColumnRule::height(children(), width, gap); }

void Scroll::arrange() {
	double width = size().x;
	_content     = ColumnRule::height(children(), width, gap);
	if (_content > size().y) {  // room for the bar makes texts wrap earlier
		width -= BAR + BAR_GAP;
		_content = ColumnRule::height(children(), width, gap);
	}
	_offset = _arranged = std::round(clamp(_offset, 0, std::max(0.0, _content - size().y)));
	ColumnRule::arrange(children(), {0, -_offset, width, std::max(_content, size().y)}, gap, Align::Start);
}

void Scroll::scroll_to(double offset) {
	_offset = offset;
	changed();
}

bool Scroll::scroll_by(double px) {
	const double to = clamp(_offset + px, 0, std::max(0.0, _content - size().y));
	if (std::abs(to - _offset) < 1) return false;
	scroll_to(to);
	return true;
}

double Scroll::way_to(const Element& inside) const {
	double top = _arranged - _offset;
	for (const Element* e = &inside; e && e != this; e = e->parent()) top += e->rect().at.y;
	return top < 0 ? top : std::max(0.0, std::min(top, top + inside.size().y - size().y));
}

void Scroll::paint_over(Painter& painter) {
	if (_content <= size().y) return;
	double length = std::max(24.0, size().y * size().y / _content);
	double top    = (size().y - length) * _offset / (_content - size().y);
	painter.box({size().x - BAR, 0, BAR, size().y}, {.fill = {1, 1, 1, 0.05}, .radius = BAR / 2});
	const Colour bar = marked() ? theme().button.focus.border : Colour{1, 1, 1, _dragged ? 0.5 : 0.28};
	painter.box({size().x - BAR, top, BAR, length}, {.fill = bar, .radius = BAR / 2});
}

bool Scroll::hear(const Event& event) {
	if (event.kind == Event::PointerUp) _dragged = false;
	if (_content <= size().y) return false;
	if (event.kind == Event::Wheel) {
		double before = _offset;
		scroll_to(clamp(_offset - event.step.y * TURN, 0, _content - size().y));
		return _offset != before || before > 0;
	}
	if (event.pressed(MouseButton::Left) || (event.kind == Event::PointerDown && event.by_finger()))
		return _dragged = inside(event.at).x >= size().x - BAR - BAR_GAP;
	if (event.kind == Event::PointerMove && _dragged)
		scroll_to(clamp(_offset + event.step.y * _content / size().y, 0, _content - size().y));
	return _dragged;
}

Layer::Layer(Ui& ui, int order) : Element(ui), order(order) {}
