// How a blow feels, in numbers: how long it stops the world, how much it shakes the camera and lowers the music. Each
// effect has a table of its own; a kind ("hit", "crit", "ult" …) without a row there doesn't have that effect. `level` is
// how strong the player wants effects, 0..1.
#pragma once
#include "core/geometry.h"

#include <string_view>

namespace Juice {

inline constexpr double STOP_GAP         = 1.5;           // a new hitstop waits 1.5 times its own length after the last
inline constexpr Vec2   MAX_OFFSET       = {0.18, 0.14};  // m, camera sideways and up at full shake
inline constexpr double MAX_ROLL         = 0.06;          // rad
inline constexpr double FOV_KICK_MAX     = 12;            // °
inline constexpr double INPUT_BUFFER_SEC = 0.25;          // s a press of attack or skill is remembered
inline constexpr double FLASH_GAP        = 1 / 3.0;       // s from one skill to the next: each flashes, and more than three flashes a second can give people seizures
inline constexpr double VIGNETTE         = 0.12;          // resting opacity of the dark screen edge

int              hitstop_frames(std::string_view kind, double level = 1, bool online = false);  // 60 a second
double           hitstop_time(std::string_view kind, double level = 1, bool online = false);    // real s
bool             hitstop_allowed(double now, double last_end, double secs);
std::string_view stronger(std::string_view a, std::string_view b);
double           slowmo_scale(std::string_view kind, double level = 1);
double           slowmo_sec(std::string_view kind, double level = 1, bool online = false);

double trauma_of(std::string_view kind, double level = 1);
double shake_amount(double trauma);
double decay(double trauma, double delta);
double fov_kick_of(std::string_view kind, double level = 1);  // °
double fov_decay(double kick, double delta);
double punch_dolly(std::string_view kind, double level = 1);  // share of the camera's distance
double punch_fov(std::string_view kind, double level = 1);    // °
double punch_decay(double value, double delta);

// A duck dips a volume: down during the attack, held, and up again.
double duck_db(std::string_view kind, double elapsed);
double duck_total(std::string_view kind);                          // s; 0: no such duck
// The music is already lowered by `current_db`: at which second of its curve the new dip starts, so that the volume
// doesn't jump.
double duck_resume_sec(std::string_view kind, double current_db);

bool buffered(int64_t pressed_ms, int64_t now_ms);  // pressed_ms -1: nothing pressed

double flash_peak(std::string_view kind, double level = 1);  // × brightness
double flash_up(std::string_view kind);
double flash_down(std::string_view kind);
double vignette_pulse(std::string_view kind, double t, double level = 1);
double vignette_pulse_sec(std::string_view kind);
double low_hp_vignette(double ratio);
double low_hp_pulse(double ratio, double elapsed);

double jitter_x(int64_t counter);                                // m, of the damage number with this count
double lag_toward(double current, double target, double delta);  // a health bar's trailing end

}  // namespace Juice
