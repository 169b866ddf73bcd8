// How bodies move. There are no skeletons and no recorded animations: only parts with names, and these functions, which
// give the angle of each part for a time, a progress or a speed. Angles are radians about the part's own axes: x swings a
// limb, y turns it, z rolls it sideways.
#pragma once
#include "core/geometry.h"

#include <array>
#include <string_view>

namespace AnimPose {

inline constexpr double STRIDE         = 1.55;  // m of ground for a full gait cycle
inline constexpr double FULL_SPEED     = 5.5;   // m/s at which the walk reaches its full swing
inline constexpr double DEATH_SEC      = 0.45;
inline constexpr double ATTACK_CONTACT = 0.28;  // progress at which a swing or a lunge meets its target
inline constexpr double EMOTE_SEC      = 2.2;
inline constexpr double MAX_ANGLE      = 1.75;  // no sane pose holds more

enum Part { Torso, Head, ArmL, ArmR, LegL, LegR, LegFL, LegFR, LegBL, LegBR, Tail, WingL, WingR, PARTS };
inline constexpr const char* PART_NAMES[PARTS] = {  // names of the parts; a body only has those that its shape needs
	"Torso", "Head", "ArmL", "ArmR", "LegL", "LegR", "LegFL", "LegFR", "LegBL", "LegBR", "Tail", "WingL", "WingR"};

// Added to each pivot's rest.
struct Pose {
	std::array<Vec3, PARTS> turn{};

	Vec3&       operator[](Part part) { return turn[part]; }
	const Vec3& operator[](Part part) const { return turn[part]; }
};

double gait_phase(double phase, double speed, double step);  // 0..2π
double speed_factor(double speed);                           // 0..1
Pose   walk_pose(double phase, double speed);
Pose   idle_pose(double t, double offset = 0);               // the offset lets bodies breathe out of step
Pose   attack_pose(double progress, double speed = 0);       // wind-up until ATTACK_CONTACT, then the strike
Pose   hit_pose(double strength);                            // 1: just hit
Pose   blend(const Pose& a, const Pose& b, double share);
bool   pose_is_sane(const Pose& pose);

double death_tilt(double since);   // first it tips over,
double death_scale(double since);  // then it flattens: × height

bool   contact_crossed(double before, double now);                          // once a swing
double swing_curve(double progress, std::string_view style = "slash");      // slash, stab, heavy, punch; about -1..1.25

// Emotes travel between players by number.
inline constexpr const char* EMOTES[] = {"wave", "dance", "sit", "clap", "laugh", "bow", "angry", "heart"};
struct EmotePose {  // set, not added
	double arm_l = 0, arm_r = 0, leg_l = 0, leg_r = 0;  // about x. The sign of an arm's angle doesn't matter: arms always swing forward
	double body_y = 0, lean = 0;                        // of the trunk
	double bob = 0;                                     // m that the whole body rises
};
std::string_view emote_name(int number);           // "" when there is none
int              emote_id(std::string_view name);  // -1 when there is none
EmotePose        emote_pose(int number, double progress);

}  // namespace AnimPose
