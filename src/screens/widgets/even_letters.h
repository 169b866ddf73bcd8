// Lines of one list shrink together to fit: thin letters beside bold ones look like a mistake.
#pragma once
#include "engine/ui/widgets.h"

// `size`: px, where there is room. Looks at the buttons as they were laid out last.
void even_letters(const std::vector<Button*>& list, int size);
