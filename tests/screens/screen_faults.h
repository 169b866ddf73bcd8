// Looks over a screen as a careful player would: what is cut off, lies over something else, sticks out, is too small for a
// finger, or can't be reached with a gamepad?
#pragma once
#include "engine/ui/tree.h"
#include "engine/ui/ui.h"
#include "engine/ui/widgets.h"
#include "screens/widgets/item_grid.h"
#include "screens/widgets/ui_tokens.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

struct ScreenFault {
	std::string what;
	Rect        where;
};

class ScreenFaults {
public:
	// `root`: the window to look over.
	static std::vector<ScreenFault> of(Ui& ui, const Element& root) {
		ScreenFaults search{ui};
		search.walk(root, Rect{{0, 0}, ui.size()});
		search.find_overlaps();
		search.find_unreachable(root);
		search.find_unread(root);
		return std::move(search._faults);
	}

private:
	struct Leaf {
		const Element* element;
		Rect           rect;
	};

	explicit ScreenFaults(Ui& ui) : _ui(ui) {}

	Ui&                      _ui;
	std::vector<Leaf>        _leaves;
	std::vector<ScreenFault> _faults;

	static std::string name_of(const Element& element) {
		if (auto* button = dynamic_cast<const Button*>(&element)) return button->text->empty() ? button->name : *button->text;
		if (auto* label = dynamic_cast<const Label*>(&element)) return *label->text;
		return element.name;
	}
	void blame(const char* what, const Element& element, const Rect& where) { _faults.push_back({what + (": " + name_of(element)), where}); }

	// `room`: the part of the screen that is left for this element. Only a list may be higher than its room; nothing
	// may be wider.
	void walk(const Element& element, const Rect& room) {
		for (auto& child : element.children()) {
			if (!child->visible) continue;
			Rect rect = child->on_screen(), seen = rect.common(room);
			bool below = dynamic_cast<const Scroll*>(&element) && seen.size.y < rect.size.y;  // true for what a list has scrolled out of sight, wholly or in part
			bool shown = !seen.empty();
			if (shown && (seen.size.x < rect.size.x - 0.5 || (!below && !_scrolled && seen.size.y < rect.size.y - 0.5))) blame("cut off", *child, rect);
			if (shown) look_at(*child, rect, seen);

			bool before = _scrolled;
			_scrolled |= below || dynamic_cast<const Scroll*>(child.get()) != nullptr;
			walk(*child, child->clips ? seen : room);
			_scrolled = before;
		}
	}
	bool _scrolled = false;

	static constexpr int BOLD = 20;  // px: letters of this size and more have strokes that are two pixels wide

	void look_at(const Element& element, const Rect& rect, const Rect& seen) {
		const Font& font   = _ui.font;
		auto*       label  = dynamic_cast<const Label*>(&element);
		auto*       button = dynamic_cast<const Button*>(&element);
		if (label && !label->text->empty()) {
			bool wide = !label->style->wrap && font.width(*label->text, label->style->size) > rect.size.x + 0.5;
			if (wide) blame("text cut", element, rect);
			if (!inside_button(element)) _leaves.push_back({&element, seen});
		}
		if (button && element.pointer == Pointer::Takes) {
			double need = font.width(*button->text, std::min(12, button->style->size)) + button->style->normal.margin.both().x;
			if (element.name != "row" && element.name != "beside" && need > rect.size.x + 0.5) blame("text cut", element, rect);
			if (button->style->clip && button->style->size >= BOLD && font.width(*button->text, BOLD) > rect.size.x - button->style->normal.margin.both().x)
				blame("thin letters beside bold ones", element, rect);
		}
		if (element.focusable || (button && !button->text->empty())) _leaves.push_back({&element, seen});
		const bool press = element.focusable || button || dynamic_cast<const ItemGrid*>(element.parent());
		if (press && element.pointer == Pointer::Takes && !(button && button->disabled) && std::min(rect.size.x, rect.size.y) < _ui.finger() - 1)
			blame("too small for a finger", element, rect);
	}
	static bool inside_button(const Element& element) {
		for (const Element* up = element.parent(); up; up = up->parent())
			if (dynamic_cast<const Button*>(up)) return true;
		return false;
	}

	void find_overlaps() {
		for (size_t i = 0; i < _leaves.size(); i++)
			for (size_t j = i + 1; j < _leaves.size(); j++)
				if (Rect both = _leaves[i].rect.common(_leaves[j].rect); both.size.x > 1 && both.size.y > 1) blame("lies over something", *_leaves[j].element, _leaves[j].rect);
	}

	// Presses a button of the cross until the focus has left this element, or nothing moves any more: lists scroll through
	// texts first.
	Element* press(PadButton way, Element& from) {
		Scroll* list = scroll_round(&from);
		double  before;
		do {
			before = list ? list->offset() : 0;
			_ui.input.push(pad_down(way));
			_ui.input.deliver();
			if (list && list->offset() != before) _ui.layout();
		} while (_ui.focused() == &from && list && list->offset() != before);
		return _ui.focused();
	}

	// Finds what a gamepad can't reach: starts at the first element, presses the cross in all four directions, and goes
	// on from wherever the focus gets. From everywhere there must also be a way back.
	void find_unreachable(const Element& root) {
		std::vector<Element*> wanted;
		collect(root, wanted);
		if (wanted.empty()) return;
		Element* before = _ui.focused();
		std::map<Element*, std::vector<Element*>> from_where;
		auto walk = [&](auto neighbours) {
			std::set<Element*> reached{wanted.front()};
			for (std::vector<Element*> open{wanted.front()}; !open.empty();) {
				Element* from = open.back();
				open.pop_back();
				for (Element* next : neighbours(*from))
					if (reached.insert(next).second) open.push_back(next);
			}
			return reached;
		};
		const auto reached = walk([&](Element& from) {
			std::vector<Element*> found;
			for (PadButton way : {PadButton::Down, PadButton::Up, PadButton::Right, PadButton::Left}) {
				if (Scroll* list = scroll_round(from.parent()); list && list->way_to(from) != 0) list->show(from), _ui.layout();
				_ui.focus(&from);
				if (Element* next = press(way, from)) found.push_back(next), from_where[next].push_back(&from);
			}
			return found;
		});
		const auto lead_back = walk([&](Element& to) { return from_where[&to]; });
		for (Element* element : wanted)
			if (!reached.count(element)) blame("out of a gamepad's reach", *element, element->on_screen());
			else if (!lead_back.count(element)) blame("no way back for a gamepad", *element, element->on_screen());
		_ui.focus(before);
	}

	// Reads each list from its top to its end with the cross alone. No press may jump over a text.
	void find_unread(const Element& root) {
		for (auto& child : root.children()) {
			auto* list = dynamic_cast<Scroll*>(child.get());
			if (child->visible && !list) find_unread(*child);
			if (!child->visible || !list || !list->can_scroll()) continue;
			Element* before = _ui.focused();
			list->to_top();
			_ui.focus(list);
			_ui.layout();
			for (bool moves = true; moves && is_inside(_ui.focused(), *list);) {
				const Element* from = _ui.focused();
				const double   top = list->offset();
				_ui.input.push(pad_down(PadButton::Down));
				_ui.input.deliver();
				if (list->offset() > top + list->size().y) blame("jumped over by a gamepad", *list, list->on_screen());
				moves = _ui.focused() != from || list->offset() != top;
			}
			if (list->scroll_by(1)) blame("not to be read to its end with a gamepad", *list, list->on_screen());
			_ui.focus(before);
		}
	}
	static void collect(const Element& root, std::vector<Element*>& out) {
		for (auto& child : root.children()) {
			if (!child->visible) continue;
			auto* button = dynamic_cast<Button*>(child.get());
			if (child->focusable && !(button && button->disabled)) out.push_back(child.get());
			collect(*child, out);
		}
	}
};
