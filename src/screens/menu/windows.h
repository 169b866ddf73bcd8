// Every window of the game: a line for each, by alphabet. `hud.windows.open(settings_window(hud.desk))` shows one.
// Each is made in a file of its own name. Windows that a key or the hub opens also have a row in windows.cpp.
#pragma once
#include "screens/menu/desk.h"
#include "screens/menu/page.h"

#include <span>

enum class Key;

Page booth_window(const Desk& desk);
Page menu_hub(const Desk& desk);
Page settings_window(const Desk& desk);

// What a key or a tile of the hub opens.
struct WindowEntry {
	std::string_view label, icon, about;
	Key              key;  // None: only the hub
	Page (*make)(const Desk& desk);
};
std::span<const WindowEntry> window_entries();
