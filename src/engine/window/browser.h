// What only a browser needs: writing through a hidden text element, a pointer that may be taken away, notches.
// Elsewhere all of it does nothing.
#pragma once
#include "core/rect.h"
#include "engine/input/input.h"

namespace Browser {

bool has_touch();
Rect safe_area(Vec2 device_size);  // device pixels
double dots();  // device pixels in a point: that is as large on every screen, and a finger needs 44. Elsewhere 1

// The hidden element stands where the caret is, so that the input method shows its list there and a phone opens its
// keyboard. What is written comes back with read_typing.
void start_typing(int x, int y, int height);
void stop_typing();
void read_typing(Input& input);

void wants_pointer();
bool lost_pointer();  // once, after the browser ended or refused the capture

void copy(const std::string& text);  // to the clipboard, from within what a press has led to

}  // namespace Browser
