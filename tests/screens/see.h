// What a player reads on the screen.
#pragma once
#include "core/text.h"
#include "engine/ui/ui.h"

// The first button, label or field below an element whose text holds these words.
inline Element* see(const Element& in, std::string_view words) {
	if (!in.visible) return nullptr;
	for (auto& child : in.children()) {
		if (!child->visible) continue;
		std::string text;
		if (auto* button = dynamic_cast<Button*>(child.get())) text = *button->text;
		if (auto* label = dynamic_cast<Label*>(child.get())) text = *label->text;
		if (auto* field = dynamic_cast<Field*>(child.get())) text = field->typed() + field->placeholder;
		if (!text.empty() && contains(text, words)) return child.get();
		if (Element* found = see(*child, words)) return found;
	}
	return nullptr;
}

// The same on the topmost layer that has such an element.
inline Element* see(const Ui& ui, std::string_view words) {
	for (auto layer = ui.layers().rbegin(); layer != ui.layers().rend(); ++layer)
		if (Element* found = see(**layer, words)) return found;
	return nullptr;
}
