#include "engine/ui/focus.h"

#include "engine/ui/tree.h"

#include <algorithm>
#include <cmath>

namespace {

bool can_focus(const Element& element) {
	auto* button = dynamic_cast<const Button*>(&element);
	return element.focusable && !(button && button->disabled);
}

bool in_sight(const Element& element, const Scroll& list) {
	const double middle = element.on_screen().centre().y;
	return middle > list.on_screen().top() && middle < list.on_screen().bottom();
}

void collect(const Element& root, std::vector<Element*>& out) {
	for (auto& child : root.children()) {
		if (!child->visible) continue;
		if (can_focus(*child)) out.push_back(child.get());
		const size_t before = out.size();
		collect(*child, out);
		auto* list = dynamic_cast<Scroll*>(child.get());
		if (!list) continue;
		const bool only_text = std::none_of(out.begin() + ptrdiff_t(before), out.end(), [&](Element* inside) { return in_sight(*inside, *list); });
		if (list->has_focus() || (list->can_scroll() && only_text)) out.insert(out.begin() + ptrdiff_t(before), list);
	}
}

// The part of an element that can be seen, or could be if the list in which the focus already is were scrolled.
Rect visible_part(const Element& element, const Element& from) {
	Rect rect = element.on_screen();
	for (const Element* round = element.parent(); round; round = round->parent())
		if (round->clips && !is_inside(&from, *round)) rect = rect.common(round->on_screen());
	return rect;
}

}  // namespace

std::vector<Element*> Focus::stops(const Element& root) {
	std::vector<Element*> all;
	collect(root, all);
	return all;
}

Scroll* Focus::hiding(const Element& element) {
	for (Scroll* list = scroll_round(element.parent()); list; list = scroll_round(list->parent()))
		if (!in_sight(element, *list)) return list;
	return nullptr;
}

// Up and down lead to the next row, and in it to what is nearest to the side; left and right never leave the row. Inside a
// list the focus first reaches the entries that are scrolled out of sight, and only then leaves the list.
Element* Focus::toward(const Vec2& way, Element& from) {
	constexpr double LEAVES = 1e6, ASIDE = 2, OFF_CENTRE = 0.05;  // px that count for leaving a list, and for each px to the side
	const bool    upright = way.y != 0;
	const int     along = upright, across = !upright;  // 0: x, 1: y
	const Scroll* list    = scroll_round(&from);
	Element*      best    = nullptr;
	double        nearest = 1e9;
	for (Element* other : stops(layer_of(from))) {
		const bool inside = list && is_inside(other, *list);
		const Rect there  = visible_part(*other, from);
		Rect       here   = from.on_screen();
		if (other == &from || there.empty()) continue;
		if (list == &from && inside && upright) here = {here.left(), way.y > 0 ? here.top() : here.bottom(), 0, 0};  // who has read a text goes on with the first thing in sight

		const Vec2   off = there.centre() - here.centre(), both = (here.size + there.size) * 0.5;
		const double ahead = off[along] * way[along] - both[along], aside = std::abs(off[across]) - both[across];  // px between their edges; below 0 they overlap
		const double least = std::min(here.size[along], there.size[along]) * 0.5;
		if (ahead < -least || (!upright && aside >= 0)) continue;
		const double measure = std::max(0.0, ahead) + ASIDE * std::max(0.0, aside) + OFF_CENTRE * std::abs(off[across]) + (upright && list && !inside ? LEAVES : 0);
		if (measure < nearest) nearest = measure, best = other;
	}
	return best;
}
