// The village's paving slabs: their heights, and how high lights and signs must be to lie on top of them.
#pragma once
#include "core/geometry.h"
#include "rules/life/market.h"

namespace Paving {

inline constexpr Vec3   PLAZA{0, 0, 6};
inline constexpr double PLAZA_RADIUS = 15;
inline constexpr double DIRT_RADIUS  = 33;    // of the trodden ground round the origin
inline constexpr double DIRT_TOP     = 0.13;
inline constexpr int    MARKET_SLOTS = Market::SLOTS;  // a place for each stall
inline constexpr double SLOT_TOP     = 0.36;  // where a seller stands on market day

Vec3   market_slot(int index);
double seller_y(double foot_offset);

// The height just above the highest slab that a spot of light with this radius touches.
double light_y(const Vec3& at, double radius);

}  // namespace Paving
