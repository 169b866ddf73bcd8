// Pictures as photos: shrunken and packed small.
#pragma once
#include "engine/scene/texture.h"

std::string jpg_bytes(const Texture& picture, double quality);  // 0..1; without its transparency
Texture     shrunk(const Texture& picture, int width, int height);
