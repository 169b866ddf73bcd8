#include "screens/widgets/even_letters.h"

#include "engine/ui/ui.h"

static constexpr int SMALLEST = 12;  // px

void even_letters(const std::vector<Button*>& list, int size) {
	for (const Button* button : list) {
		const double room = button->size().x - button->style->normal.margin.both().x;
		while (room > 0 && size > SMALLEST && button->ui().font.width(*button->text, size) > room) size--;
	}
	for (Button* button : list) {
		if (button->style->size == size) continue;
		ButtonStyle style = *button->style;
		style.size        = size;
		button->style     = style;
	}
}
