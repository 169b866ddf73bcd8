// What only a browser needs: writing through a hidden text element, a pointer that can be taken away, the notch of a
// phone's screen. On a desktop these functions do nothing.
#pragma once
#include "core/rect.h"
#include "engine/input/input.h"

namespace Browser {

bool has_touch();
bool forgets();  // deletes what a page has stored when nobody has touched that page for some weeks
Rect safe_area(Vec2 device_size);  // device pixels
double dots();  // device pixels in a CSS pixel, which is equally large on every screen: a finger needs 44 of them. On a desktop 1

// Puts the hidden text element where the caret is: there the input method shows its list, and a phone opens its keyboard.
// Get what was written with read_typing: up to the next key that went to the game instead, and then it returns true.
void start_typing(int x, int y, int height);
void stop_typing();
bool read_typing(Input& input);

void wants_pointer();  // from now on
// Call it in each frame: true once, after the browser ended the capture. A browser grants a capture only soon after a click
// or a key, and none for Escape, so `ask` again after each of them.
bool lost_pointer(bool wanted, bool ask);

void copy(const std::string& text);  // to the clipboard. Call it while a click or a key is being handled: at other times browsers refuse

}  // namespace Browser
