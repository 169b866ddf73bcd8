// Things that stand in hunting zones and high fields: ice, fire and ruins. In metres; they stand on their origin.
#pragma once
#include "core/random.h"
#include "engine/scene/bodies.h"
#include "models/bricks/pieces.h"
#include "models/models.h"
#include "models/places/props.h"

namespace Decor {

using Made = std::unique_ptr<Node>;

// Solid things get an upright collider with this radius and height; with 0 one can walk through them.
template <const auto& PIECES>
Made plain(Models& models, Random& random, double radius = 0, double height = 2, const Colour& tint = {}) {
	double size = random.real(0.8, 1.25);
	auto   made = std::make_unique<StaticBody>("Decor");
	if (radius > 0) made->add_collider(Collider::cylinder(radius * size, height * size, {0, height * size / 2, 0}));
	Bricks(models, *made).add(PIECES, tint, 0, size);
	return made;
}

template <const auto& PIECES>
Made soft(Models& models, Random& random, int) { return plain<PIECES>(models, random); }
template <const auto& PIECES>
Made solid(Models& models, Random& random, int) { return plain<PIECES>(models, random, 0.6); }
template <const auto& PIECES>
Made big(Models& models, Random& random, int) { return plain<PIECES>(models, random, 1.3); }

inline constexpr Ink ICE = ink({0.66, 0.88, 0.98}, 0.12), SNOW = ink({0.92, 0.95, 0.98}, 0.9), GREY_ROCK = ink({0.48, 0.52, 0.57});
inline constexpr Piece ICE_SPIKES[] = {
	{Tube,  {0.5, 3.2, 0.0},      {0, 1.5, 0},        {4, 0, -5},   ICE},
	{Tube,  {0.34, 2.1, 0.0},     {0.55, 0.95, 0.2},  {8, 0, -22},  ICE},
	{Tube,  {0.3, 1.7, 0.0},      {-0.5, 0.75, 0.25}, {14, 0, 20},  ICE},
	{Tube,  {0.24, 1.2, 0.0},     {0.1, 0.5, -0.6},   {-26, 0, 0},  ICE},
	{Ball,  {2.2, 0.5, 1.9},      {0, 0.05, 0},       {},           SNOW},
};
inline constexpr Piece SNOW_DRIFT[] = {
	{Ball,  {3.4, 0.9, 2.2},      {0, 0.05, 0},       {},           SNOW},
	{Ball,  {1.9, 0.7, 1.5},      {1.4, 0.05, 0.5},   {},           SNOW},
};
inline constexpr Piece SNOWY_ROCK[] = {
	{Ball,  {1.7, 1.3, 1.4},      {0, 0.45, 0},       {0, 20, 8},   GREY_ROCK},
	{Ball,  {1.5, 0.5, 1.25},     {0.05, 0.98, 0},    {0, 20, 8},   SNOW},
};
inline constexpr Piece CAIRN[] = {  // stones that travellers have piled up to mark the way
	{Ball,  {1.1, 0.5, 1.0},      {0, 0.22, 0},       {},           GREY_ROCK},
	{Ball,  {0.85, 0.42, 0.8},    {0.05, 0.62, 0},    {0, 40, 0},   GREY_ROCK},
	{Ball,  {0.6, 0.36, 0.56},    {-0.03, 0.97, 0},   {0, 80, 0},   GREY_ROCK},
	{Ball,  {0.36, 0.3, 0.36},    {0, 1.26, 0},       {},           GREY_ROCK},
	{Ball,  {0.4, 0.1, 0.4},      {0, 1.41, 0},       {},           SNOW},
};

inline constexpr Ink MARBLE = ink({0.72, 0.68, 0.6}), TIMBER = ink({0.36, 0.27, 0.18}), RED_CLOTH = ink({0.62, 0.2, 0.18}, 0.95);
inline constexpr Piece BROKEN_PILLAR[] = {
	{Box,   {1.4, 0.4, 1.4},      {0, 0.2, 0},        {},           MARBLE},
	{Tube,  {0.5, 2.4, 0.46},     {0, 1.6, 0},        {},           MARBLE},
	{Tube,  {0.46, 0.5, 0.2},     {0.06, 2.95, 0},    {10, 0, 14},  MARBLE},
	{Tube,  {0.46, 1.6, 0.46},    {1.6, 0.4, 0.5},    {90, 24, 0},  MARBLE},  // what fell off
};
inline constexpr Piece FLAG[] = {
	{Tube,  {0.07, 4.4, 0.05},    {0, 2.2, 0},        {},           TIMBER},
	{Box,   {0.04, 1.0, 1.5},     {0, 3.7, 0.78},     {},           RED_CLOTH},
	{Ball,  {0.3, 0.34, 0.3},     {0, 4.5, 0},        {},           ink({0.86, 0.84, 0.76})},
};

inline constexpr Ink BASALT = ink({0.2, 0.19, 0.2}), LAVA = glow({0.82, 0.28, 0.02}, 0.5), CHARCOAL = ink({0.13, 0.11, 0.11});
inline constexpr Piece LAVA_POOL[] = {
	{Tube,  {1.9, 0.12, 2.0},     {0, 0.04, 0},       {},           BASALT},
	{Tube,  {1.6, 0.14, 1.6},     {0, 0.05, 0},       {},           LAVA},
	{Ball,  {0.9, 0.3, 0.7},      {0.6, 0.08, 0.4},   {},           BASALT},
	{Ball,  {0.6, 0.2, 0.8},      {-0.7, 0.08, -0.2}, {},           BASALT},
};
inline constexpr Piece BASALT_COLUMNS[] = {
	{Tube,  {0.5, 2.8, 0.5},      {0, 1.3, 0},        {2, 0, 0},    BASALT},
	{Tube,  {0.46, 2.0, 0.46},    {0.85, 0.95, 0.2},  {0, 0, -3},   BASALT},
	{Tube,  {0.48, 1.4, 0.48},    {-0.6, 0.65, 0.7},  {},           BASALT},
	{Tube,  {0.44, 0.9, 0.44},    {0.3, 0.4, -0.85},  {3, 0, 2},    BASALT},
};
inline constexpr Piece CHARRED_TREE[] = {
	{Tube,  {0.28, 2.6, 0.14},    {0, 1.3, 0},        {0, 0, 4},    CHARCOAL},
	{Tube,  {0.1, 1.3, 0.03},     {0.4, 2.2, 0},      {0, 0, -46},  CHARCOAL},
	{Tube,  {0.09, 1.0, 0.03},    {-0.4, 2.5, 0.1},   {10, 0, 40},  CHARCOAL},
	{Box,   {0.06, 0.9, 0.3},     {0.15, 0.7, -0.1},  {0, 0, 4},    glow({1, 0.45, 0.15}, 1.4)},  // a crack in the burnt trunk: it still glows inside
};
inline constexpr Piece VENT[] = {
	{Tube,  {1.3, 1.1, 0.5},      {0, 0.5, 0},        {},           BASALT},
	{Tube,  {0.42, 0.1, 0.42},    {0, 1.05, 0},       {},           LAVA},
	{Ball,  {1.0, 0.9, 1.0},      {0.1, 1.9, 0},      {},           glass({0.4, 0.38, 0.38, 0.28})},
	{Ball,  {1.4, 1.2, 1.4},      {0.3, 2.9, 0.1},    {},           glass({0.4, 0.38, 0.38, 0.18})},
};

inline Made frozen_pool(Models& models, Random& random, int) { return water_pool(models, random.real(2.0, 4.2), {0.72, 0.86, 0.94, 0.9}); }

}  // namespace Decor
