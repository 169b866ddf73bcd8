// Makes the text on all buttons of a list equally large, small enough to fit: different sizes side by side look like a
// mistake.
#pragma once
#include "engine/ui/widgets.h"

// `size`: px, when there is room for it. Uses the sizes that the buttons had in the last layout.
void even_letters(const std::vector<Button*>& list, int size);
