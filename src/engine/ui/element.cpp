#include "engine/ui/element.h"

#include "engine/ui/ui.h"

#include <algorithm>
#include <cmath>

Element::Element(Element* parent) : _ui(parent->_ui), _parent(parent) {}

Element::Element(Ui& ui) : _ui(ui) {}

Element::~Element() = default;

void Element::adopt(std::unique_ptr<Element> child) {
	_children.push_back(std::move(child));
	changed();
}

void Element::remove() {
	if (going()) return;
	_ui.bury(*this);
}

void Element::clear() {
	while (!_children.empty()) _children.back()->remove();
}

void Element::changed() {
	for (Element* e = this; e; e = e->_parent) e->forget_sizes();
	_ui.ask_for_layout();
}

// ---- sizes

double Element::min_width() const {
	if (_min_width < 0) _min_width = std::ceil(std::max(min_size->x, content_width()));
	return _min_width;
}

double Element::min_height(double width) const {
	auto& [last, other] = _min_heights;
	if (last.width != width) std::swap(last, other);
	if (last.width != width) last = {width, std::ceil(std::max(min_size->y, content_height(width)))};
	return last.px;
}

Vec2 Element::minimum() const {
	double width = min_width();
	return {width, min_height(std::max(width, _rect.size.x))};
}

double Element::content_height(double) const { return 0; }

void Element::arrange() {
	for (auto& child : _children) {
		if (!child->visible) continue;
		const Place& place = child->place;
		Vec2 size = place.size + place.stretch * _rect.size;
		size.x    = std::max(size.x, child->min_width());
		size.y    = std::max(size.y, child->min_height(size.x));
		put(*child, {place.anchor * _rect.size + place.offset - place.hold * size, size});
	}
}

void Element::put(Element& child, const Rect& rect) {
	Vec2 from = glm::round(rect.at), to = glm::round(rect.end());
	if (to - from != child._rect.size) {
		child._stale = true;
		if (child.on_resize) child._ui.tell_size(child);
	}
	child._rect = {from, to - from};
}

void Element::lay_out() {
	if (!_stale) return;
	_stale = false;
	arrange();
	for (auto& child : _children)
		if (child->visible) child->lay_out();
}

// ---- where am I

Rect Element::on_screen() const {
	Rect rect = _rect;
	for (Element* e = _parent; e; e = e->_parent) rect.at += e->_rect.at;
	return rect;
}

Vec2 Element::inside(Vec2 on_screen) const { return from_parent(_parent ? _parent->inside(on_screen) : on_screen); }

Vec2 Element::from_parent(Vec2 point) const {
	Vec2 p = point - _rect.at;
	if (scale == 1 && turn == 0) return p;
	Vec2   middle = pivot * _rect.size;
	double c = std::cos(-turn), s = std::sin(-turn);
	p -= middle;
	return Vec2{p.x * c - p.y * s, p.x * s + p.y * c} / (scale == 0 ? 1e-9 : scale) + middle;
}

bool Element::shown() const {
	for (const Element* e = this; e; e = e->_parent)
		if (!e->visible || e->going()) return false;
	return true;
}

Element* Element::find(std::string_view wanted) const {
	for (auto& child : _children) {
		if (child->name == wanted) return child.get();
		if (Element* found = child->find(wanted)) return found;
	}
	return nullptr;
}

const Theme& Element::theme() const {
	const Element* top = this;
	while (top->_parent) top = top->_parent;
	auto* layer = dynamic_cast<const Layer*>(top);
	return layer && layer->own_theme ? *layer->own_theme : _ui.theme;
}

void Element::take_focus() { _ui.focus(this); }
bool Element::has_focus() const { return _ui.focused() == this; }
bool Element::marked() const { return has_focus() && _ui.shows_focus(); }
