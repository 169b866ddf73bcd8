// The village before sunrise, behind the title: sky, hills, roofs and the meadow, one layer before the other.
#pragma once
#include <string>

void save_title_view(const std::string& path);
