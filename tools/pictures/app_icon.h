// The window's icon: an angry rabbit with the village's first weapon, drawn in pixels.
#pragma once
#include <string>

void save_app_icon(const std::string& path);
