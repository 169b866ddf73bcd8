#include "rules/movement/anim_pose.h"

#include <algorithm>

namespace AnimPose {
namespace {

constexpr double LEG_SWING = 0.62, ARM_SWING = 0.46, QUAD_SWING = 0.52;
constexpr double BREATH_RATE = 1.55, BREATH_AMP = 0.016;
constexpr double DEATH_TILT = 1.45, FALL_SEC = DEATH_SEC * 0.55;

// How a swing goes on after it has met its target: from `back` to `peak`, where it arrives after the share `split` of
// the time that is left, and then back to rest.
struct Swing {
	std::string_view style;
	double           back, peak, split, ease;
};
constexpr Swing SWINGS[] = {
	{"slash", -1.0,  1.15, 0.42, 0.5},
	{"stab",  -0.7,  1.0,  0.3,  0.45},
	{"heavy", -1.0,  1.25, 0.52, 0.62},
	{"punch", -0.45, 1.0,  0.26, 0.4},
};

double wind_up(std::string_view style, double a) {
	if (style == "stab") return -0.7 * std::pow(a, 1.6);
	if (style == "heavy") return -std::pow(a, 0.75);
	if (style == "punch") return -0.45 * std::pow(a, 1.8);
	return -std::sin(a * PI / 2);
}

}  // namespace

double gait_phase(double phase, double speed, double step) {
	return positive_mod(phase + std::max(speed, 0.0) * std::max(step, 0.0) / STRIDE * TAU, TAU);
}

double speed_factor(double speed) { return clamp(speed / FULL_SPEED, 0, 1); }

Pose walk_pose(double phase, double speed) {
	double f = speed_factor(speed), s = std::sin(phase), c = std::cos(phase), flap = s * (0.3 + 0.45 * f);
	Pose   p;
	p[LegL]  = {LEG_SWING * f * s, 0, 0};
	p[LegR]  = {-LEG_SWING * f * s, 0, 0};
	p[ArmL]  = {-ARM_SWING * f * s, 0, 0};
	p[ArmR]  = {ARM_SWING * f * s, 0, 0};
	p[Torso] = {0.1 * f, 0, 0.045 * f * s};
	p[LegFL] = p[LegBR] = {QUAD_SWING * f * s, 0, 0};
	p[LegFR] = p[LegBL] = {-QUAD_SWING * f * s, 0, 0};
	p[Tail]  = {-0.1 * f, 0.22 * f * c, 0};
	p[WingL] = {0, 0, -flap};
	p[WingR] = {0, 0, flap};
	p[Head]  = {-0.035 * f * s, 0, 0};
	return p;
}

Pose idle_pose(double t, double offset) {
	double b = std::sin((t + offset) * BREATH_RATE), w = std::sin((t + offset) * 0.8);
	Pose   p;
	p[ArmL] = p[ArmR] = {BREATH_AMP * 1.6 * b, 0, 0};
	p[Torso] = {BREATH_AMP * b, 0, 0};
	p[Head]  = {BREATH_AMP * 0.8 * b, 0.05 * w, 0};
	p[Tail]  = {0, 0.16 * w, 0};
	p[WingL] = {0, 0, -0.1 - 0.08 * b};
	p[WingR] = {0, 0, 0.1 + 0.08 * b};
	return p;
}

Pose attack_pose(double progress, double speed) {
	double k = clamp(progress, 0, 1), q = (k - ATTACK_CONTACT) / (1 - ATTACK_CONTACT);
	double swing = k < ATTACK_CONTACT ? -std::sin(k / ATTACK_CONTACT * PI / 2)
	                                  : ::blend(-1, 1, std::sqrt(q)) * (1 - 0.65 * q);
	double lunge = 0.18 * std::sin(k * PI), stands = 1 - speed_factor(speed);
	Pose   p     = idle_pose(0);
	p[ArmR]  = {1.35 * swing, 0, 0};
	p[ArmL]  = {-0.35 * swing, 0, 0};
	p[Torso] = {lunge, 0.12 * swing, 0};
	p[Head]  = {0.5 * lunge, 0, 0};
	p[LegFL] = p[LegFR] = {-0.75 * swing, 0, 0};
	p[Tail]  = {-1.4 * lunge, 0, 0};
	p[WingL] = {0, 0, -0.55 - lunge};
	p[WingR] = {0, 0, 0.55 + lunge};
	p[LegL]  = {0.3 * lunge * stands, 0, 0};
	p[LegR]  = {-0.3 * lunge * stands, 0, 0};
	return p;
}

Pose hit_pose(double strength) {
	double k = clamp(strength, 0, 1);
	Pose   p = idle_pose(0);
	p[Torso] = {-0.3 * k, 0, 0.1 * k};
	p[Head]  = {-0.38 * k, 0, 0};
	p[ArmL] = p[ArmR] = {-0.45 * k, 0, 0};
	p[LegFL] = p[LegFR] = {-0.28 * k, 0, 0};
	p[Tail]  = {0.3 * k, 0, 0};
	p[WingL] = {0, 0, -0.05 * k};
	p[WingR] = {0, 0, 0.05 * k};
	return p;
}

Pose blend(const Pose& a, const Pose& b, double share) {
	Pose out;
	for (int i = 0; i < PARTS; i++) out.turn[i] = ::blend(a.turn[i], b.turn[i], clamp(share, 0, 1));
	return out;
}

bool pose_is_sane(const Pose& pose) {
	return std::all_of(pose.turn.begin(), pose.turn.end(), [](const Vec3& t) {
		return std::abs(t.x) <= MAX_ANGLE && std::abs(t.y) <= MAX_ANGLE && std::abs(t.z) <= MAX_ANGLE;
	});
}

double death_tilt(double since) { return DEATH_TILT * smoothstep(0, 1, clamp(since / FALL_SEC, 0, 1)); }

double death_scale(double since) { return clamp(1 - (since - FALL_SEC) / (DEATH_SEC - FALL_SEC), 0, 1); }

bool contact_crossed(double before, double now) { return before < ATTACK_CONTACT && ATTACK_CONTACT <= now; }

double swing_curve(double progress, std::string_view style) {
	double t = clamp(progress, 0, 1);
	if (t < ATTACK_CONTACT) return wind_up(style, t / ATTACK_CONTACT);
	Swing swing = SWINGS[0];
	for (const Swing& row : SWINGS)
		if (row.style == style) swing = row;
	double q = (t - ATTACK_CONTACT) / (1 - ATTACK_CONTACT);
	if (q <= swing.split) return ::blend(swing.back, swing.peak, std::pow(q / swing.split, swing.ease));
	double r = (q - swing.split) / (1 - swing.split);
	return swing.peak * (1 - r) * (1 - 0.35 * r);
}

std::string_view emote_name(int number) {
	return number >= 0 && number < int(std::size(EMOTES)) ? EMOTES[number] : "";
}

int emote_id(std::string_view name) {
	auto found = std::find(std::begin(EMOTES), std::end(EMOTES), name);
	return found == std::end(EMOTES) ? -1 : int(found - std::begin(EMOTES));
}

EmotePose emote_pose(int number, double progress) {
	double           p    = clamp(progress, 0, 1);
	double           fade = p < 0.85 ? 1 : (1 - p) / 0.15;
	std::string_view name = emote_name(number);
	EmotePose        e;
	if (name == "wave") {
		e.arm_r = -2.3 + 0.35 * std::sin(6 * PI * p);
		e.arm_l = 0.12;
	} else if (name == "dance") {
		double w = std::sin(4 * PI * p);
		e = {.arm_l = -1.6 + 0.6 * w, .arm_r = -1.6 - 0.6 * w, .leg_l = -0.3 * w, .leg_r = 0.3 * w, .body_y = 0.35 * w, .bob = 0.08 * std::abs(w)};
	} else if (name == "sit") {
		double s = std::min(4 * p, 1.0);
		return {.arm_l = 0.55 * s, .arm_r = 0.55 * s, .leg_l = 1.45 * s, .leg_r = 1.45 * s, .bob = -0.42 * s};  // stays seated to the end
	} else if (name == "clap") {
		double c = std::abs(std::sin(8 * PI * p));
		e.arm_r = e.arm_l = -1.25 - 0.25 * c;
		e.lean  = 0.08 * c;
	} else if (name == "laugh") {
		double s = std::sin(10 * PI * p);
		e.lean  = -0.26 + 0.1 * s;
		e.arm_r = e.arm_l = -0.75;
		e.bob   = 0.05 * s;
	} else if (name == "bow") {
		double b = std::sin(PI * p);
		e.lean  = 1.05 * b;
		e.arm_r = e.arm_l = 0.3 * b;
	} else if (name == "angry") {
		double s = std::sin(8 * PI * p);
		e.leg_r  = -0.55 * std::max(s, 0.0);
		e.leg_l  = -0.55 * std::max(-s, 0.0);
		e.arm_r = e.arm_l = -0.55;
		e.body_y = 0.12 * s;
	} else if (name == "heart") {
		double h = std::min(3 * p, 1.0);
		e.arm_r = e.arm_l = -2.6 * h;
		e.bob   = 0.04 * std::sin(6 * PI * p) * h;
	}
	return {e.arm_l * fade, e.arm_r * fade, e.leg_l * fade, e.leg_r * fade, e.body_y * fade, e.lean * fade, e.bob * fade};
}

}  // namespace AnimPose
