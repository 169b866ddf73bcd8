#include "rules/feel/juice.h"

#include "core/stable_hash.h"
#include "core/text.h"

#include <algorithm>

namespace Juice {
namespace {

struct Stop    { std::string_view kind; int frames; };
struct Amount  { std::string_view kind; double value; };
struct Punch   { std::string_view kind; double dolly, fov; };
struct Slow    { std::string_view kind; double scale, seconds; };
struct Flash   { std::string_view kind; double peak, up, down; };
struct Pulse   { std::string_view kind; double add, seconds; };
struct Duck    { std::string_view kind; double depth, attack, hold, release; };

constexpr Stop STOP[] = {{"hit", 3}, {"weak", 7}, {"guard", 8}, {"stagger", 7}, {"crit", 6}, {"kill", 6}, {"skill", 5}, {"slam", 9}, {"ult", 11}, {"boss", 12}};
constexpr Amount TRAUMA[] = {{"hit", 0.4}, {"weak", 0.45}, {"guard", 0.45}, {"stagger", 0.3}, {"crit", 0.38}, {"skill", 0.7}, {"slam", 0.62}, {"ult", 1}, {"boss", 1}, {"hurt", 0.25}};
constexpr Amount FOV_KICK[] = {{"hit", -1.6}, {"crit", -3.2}, {"skill", -8}, {"slam", 9}, {"ult", 12}, {"hurt", 4}, {"dash", 12}, {"ult_charge", -12}};  // °
constexpr Punch PUNCH[] = {{"hit", 0.006, -1.2}, {"weak", 0.013, -2.6}, {"crit", 0.011, -2.2}, {"skill", 0.015, -3}, {"ult", 0.035, -5}};
constexpr Slow SLOWMO[] = {{"ult", 0.35, 0.45}, {"boss", 0.3, 0.6}};
constexpr Flash FLASH[] = {{"skill", 1.22, 0.03, 0.12}, {"ult", 1.45, 0.033, 0.14}};
constexpr Pulse VIGNETTE_PULSE[] = {{"skill", 0.1, 0.22}, {"ult", 0.2, 0.35}, {"boss", 0.24, 0.45}};
constexpr Duck DUCK[] = {{"hit", -3, 0.01, 0.02, 0.1}, {"skill", -6, 0.03, 0.08, 0.3}, {"ult", -12, 0.03, 0.6, 0.9}, {"ult_sfx", -6, 0.03, 0.6, 0.4}};

constexpr int    STOP_MAX = 12, STOP_ONLINE_MAX = 8;  // frames
constexpr double SLOWMO_ONLINE_MAX = 0.22;            // s: in a room slow motion must be short, because the others' games go on at full speed
constexpr double TRAUMA_DECAY = 1.6, FOV_KICK_DECAY = 6, PUNCH_DECAY = 8;  // per s
constexpr double FLASH_UP_MAX = 0.034;
constexpr double LOW_HP_START = 0.4, LOW_HP_MAX = 0.42, PULSE_BELOW = 0.15, PULSE_SEC = 1.2, PULSE_AMP = 0.08;
constexpr double JITTER = 0.42;    // m
constexpr double LAG_SPEED = 0.8;  // bar lengths per s

template <class Row, size_t N>
const Row* row(const Row (&table)[N], std::string_view kind) {
	for (auto& one : table)
		if (one.kind == kind) return &one;
	return nullptr;
}

double level_of(double level) { return clamp(level, 0, 1); }

template <size_t N>
double amount(const Amount (&table)[N], std::string_view kind, double level) {
	auto* found = row(table, kind);
	return found ? found->value * level_of(level) : 0;
}

double fade(double value, double rate, double delta, double nothing) {
	double left = value * std::max(0.0, 1 - rate * std::max(delta, 0.0));
	return std::abs(left) < nothing ? 0 : left;
}

int frames_of(std::string_view kind) {
	auto* found = row(STOP, kind);
	return found ? found->frames : 0;
}

}  // namespace

int hitstop_frames(std::string_view kind, double level, bool online) {
	int frames = std::min(frames_of(kind), online ? STOP_ONLINE_MAX : STOP_MAX);
	return static_cast<int>(round_half_away(frames * level_of(level)));
}

double hitstop_time(std::string_view kind, double level, bool online) { return hitstop_frames(kind, level, online) / 60.0; }

bool hitstop_allowed(double now, double last_end, double secs) { return secs > 0 && now - last_end >= secs * STOP_GAP; }

std::string_view stronger(std::string_view a, std::string_view b) { return frames_of(a) >= frames_of(b) ? a : b; }

double slowmo_scale(std::string_view kind, double level) {
	auto* found = row(SLOWMO, kind);
	return found ? clamp(blend(1, found->scale, level_of(level)), 0.05, 1) : 1;
}

double slowmo_sec(std::string_view kind, double level, bool online) {
	auto* found = row(SLOWMO, kind);
	if (!found || level_of(level) == 0) return 0;
	return online ? std::min(found->seconds, SLOWMO_ONLINE_MAX) : found->seconds;
}

double trauma_of(std::string_view kind, double level) { return amount(TRAUMA, kind, level); }

double shake_amount(double trauma) {
	double t = clamp(trauma, 0, 1);
	return t * t;
}

double decay(double trauma, double delta) { return std::max(0.0, trauma - TRAUMA_DECAY * std::max(delta, 0.0)); }

double fov_kick_of(std::string_view kind, double level) { return clamp(amount(FOV_KICK, kind, level), -FOV_KICK_MAX, FOV_KICK_MAX); }

double fov_decay(double kick, double delta) { return fade(kick, FOV_KICK_DECAY, delta, 0.01); }

double punch_dolly(std::string_view kind, double level) {
	auto* found = row(PUNCH, kind);
	return found ? found->dolly * level_of(level) : 0;
}

double punch_fov(std::string_view kind, double level) {
	auto* found = row(PUNCH, kind);
	return found ? clamp(found->fov * level_of(level), -FOV_KICK_MAX, FOV_KICK_MAX) : 0;
}

double punch_decay(double value, double delta) { return fade(value, PUNCH_DECAY, delta, 0.0005); }

double duck_db(std::string_view kind, double elapsed) {
	auto* duck = row(DUCK, kind);
	if (!duck || elapsed < 0) return 0;
	double attack = std::max(duck->attack, 0.001), release = std::max(duck->release, 0.001);
	if (elapsed < attack) return duck->depth * elapsed / attack;
	double rising = elapsed - attack - duck->hold;
	if (rising < 0) return duck->depth;
	return rising >= release ? 0 : duck->depth * (1 - rising / release);
}

double duck_total(std::string_view kind) {
	auto* duck = row(DUCK, kind);
	return duck ? duck->attack + duck->hold + duck->release : 0;
}

double duck_resume_sec(std::string_view kind, double current_db) {
	auto* duck = row(DUCK, kind);
	if (!duck || current_db >= 0) return 0;
	return std::max(duck->attack, 0.001) * clamp(current_db / duck->depth, 0, 1);
}

bool buffered(int64_t pressed_ms, int64_t now_ms) {
	if (pressed_ms < 0) return false;
	double ago = static_cast<double>(now_ms - pressed_ms) / 1000;
	return ago >= 0 && ago <= INPUT_BUFFER_SEC;
}

double flash_peak(std::string_view kind, double level) {
	auto*  found = row(FLASH, kind);
	double l     = level_of(level);
	return found ? 1 + (found->peak - 1) * l * l : 1;
}

double flash_up(std::string_view kind) {
	auto* found = row(FLASH, kind);
	return found ? std::min(found->up, FLASH_UP_MAX) : 0.03;
}

double flash_down(std::string_view kind) {
	auto* found = row(FLASH, kind);
	return found ? found->down : 0.12;
}

double vignette_pulse(std::string_view kind, double t, double level) {
	auto* found = row(VIGNETTE_PULSE, kind);
	if (!found || t < 0 || t >= found->seconds) return 0;
	return found->add * level_of(level) * std::pow(1 - t / found->seconds, 1.5);
}

double vignette_pulse_sec(std::string_view kind) {
	auto* found = row(VIGNETTE_PULSE, kind);
	return found ? found->seconds : 0;
}

double low_hp_vignette(double ratio) { return clamp((1 - clamp(ratio, 0, 1) / LOW_HP_START) * LOW_HP_MAX, 0, LOW_HP_MAX); }

double low_hp_pulse(double ratio, double elapsed) {
	double base = low_hp_vignette(ratio);
	if (base == 0 || clamp(ratio, 0, 1) >= PULSE_BELOW) return base;
	return clamp(base + std::sin(elapsed * TAU / PULSE_SEC) * PULSE_AMP, 0, 1);
}

double jitter_x(int64_t counter) {
	auto hash = StableHash::fnv31(fill("dmg#%d", counter));
	return (static_cast<double>(hash % 1000) / 999 * 2 - 1) * JITTER;
}

double lag_toward(double current, double target, double delta) {
	return current <= target ? target : std::max(target, current - LAG_SPEED * std::max(delta, 0.0));
}

}  // namespace Juice
