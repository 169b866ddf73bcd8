// Ways through the tree of elements.
#pragma once
#include "engine/ui/widgets.h"

bool    is_inside(const Element* element, const Element& root);  // or the root itself; false for nobody
Layer&  layer_of(Element& element);
Scroll* scroll_round(Element* element);      // the nearest list round the element, or the element itself if it is one; null: there is none
Button* first_button(const Element& root);   // that shows and can be pressed with keys
