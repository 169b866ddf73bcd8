#include "engine/ui/tree.h"

bool is_inside(const Element* element, const Element& root) {
	while (element && element != &root) element = element->parent();
	return element;
}

Layer& layer_of(Element& element) {
	Element* top = &element;
	while (top->parent()) top = top->parent();
	return static_cast<Layer&>(*top);  // only layers have no parent
}

Scroll* scroll_round(Element* element) {
	for (; element; element = element->parent())
		if (auto* scroll = dynamic_cast<Scroll*>(element)) return scroll;
	return nullptr;
}

Button* first_button(const Element& root) {
	for (auto& child : root.children()) {
		if (!child->visible) continue;
		if (auto* button = dynamic_cast<Button*>(child.get()); button && button->focusable && !button->disabled) return button;
		if (Button* found = first_button(*child)) return found;
	}
	return nullptr;
}
