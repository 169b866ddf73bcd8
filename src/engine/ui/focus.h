// Where the focus can go. Tab visits everything in the order of the tree. The arrow keys and a gamepad's cross follow the
// eye: up and down to the next row, left and right to the neighbour in the same row. A list of which only text is in
// sight takes the focus itself, so that it can be scrolled.
#pragma once
#include "engine/ui/boxes.h"

namespace Focus {

std::vector<Element*> stops(const Element& root);        // as Tab visits them
Element* toward(const Vec2& way, Element& from);         // null: there is nothing in this direction
Scroll*  hiding(const Element& element);                 // the list that has scrolled the element out of sight; null: it is in sight

}  // namespace Focus
