// Clouds: a surface for the inside of the sky dome, and a picture for the flat cards of light graphics.
#pragma once
#include "engine/scene/material.h"

std::shared_ptr<const ShaderCode> cloud_surface();
TextureRef                        cloud_picture();
