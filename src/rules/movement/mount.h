// Riding: who may mount, on which horse, and how fast.
#pragma once
#include "core/colour.h"
#include "core/result.h"
#include "rules/settings/platform.h"

namespace Mount {

inline constexpr const char* ITEM_ID    = "horse_whistle";
inline constexpr double      RIDE_SPEED = 13;    // m/s, before buffs
inline constexpr double      SEAT_Y     = 0.95;  // m that the rider sits higher
inline constexpr double      HOOF_Y     = -0.9;  // m from the middle of the player's body to the hooves

struct Rider {
	bool whistle = false, dead = false, jailed = false, swimming = false, flying = false, building = false;
};
Result can_mount(const Rider& who, PlayedBy by);
double ride_speed(double bonus);  // a slowing buff never slows the horse

// A character rides the same horse on every device.
struct Coat {
	Colour      colour;
	const char* name;
};
int         coat_index(const std::string& character);  // 0..3
const Coat& coat(const std::string& character);

// Of a leg: 0 front left, 1 front right, 2 back left, 3 back right. `amount`: 0 standing, 1 full trot.
double leg_angle(double phase, int leg, double amount);

}  // namespace Mount
