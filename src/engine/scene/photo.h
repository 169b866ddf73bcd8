// Pictures as photos: shrunken and packed small.
#pragma once
#include "engine/scene/texture.h"

std::string jpg_bytes(const Texture& picture, double quality);  // quality: 0..1. Transparency is lost
Texture     shrunk(const Texture& picture, int width, int height);
