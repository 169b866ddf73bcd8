// The human body: boxes on named pivots that poses turn. No skeleton, no skin.
//
//	root ─ LegL, LegR, Spine ─ Torso, ArmL ─ HandL, ArmR ─ HandR, Neck ─ Head
//
// The names, places and parents are a promise: poses turn the limbs by name, hands hold items, armour hangs on Torso,
// Head, arms and legs. Torso and Head are empty: turning them moves only what hangs there. Some bodies also have HairTop and
// HairLong (on Neck), Skirt, Collar and Satchel (on Spine); these are hidden when a hat or armour takes their place. The
// origin is half the height above the soles; the face looks to -z; L is -x.
#pragma once
#include "engine/scene/node.h"
#include "models/models.h"

#include <memory>

inline constexpr Colour SKIN_TONES[] = {{0.94, 0.79, 0.66}, {0.87, 0.7, 0.56}, {0.76, 0.58, 0.44}, {0.58, 0.42, 0.31}};
inline constexpr Colour HAIR_TONES[] = {{0.1, 0.08, 0.07}, {0.22, 0.14, 0.09}, {0.35, 0.24, 0.13}, {0.55, 0.52, 0.5}};

struct HumanLook {
	double height = 1.8;  // m, soles to the top of the head
	Colour skin = SKIN_TONES[0], hair = HAIR_TONES[0];
	Colour shirt{0.35, 0.45, 0.62}, pants{0.24, 0.26, 0.33}, shoe{0.14, 0.12, 0.11};
	bool   female     = false;  // slimmer, long hair, a skirt
	double head_scale = 1;
	bool   ribbon     = true;   // in long hair
	bool   beard      = false;  // not on women
	int    cut        = 0;      // of the hair: 0 plain, 1 and 2 less so
	double stoop      = 0;      // °, the back bent forward; the head stays level
	bool   satchel    = false;  // a bag on a strap across the back, which the player's own character wears
};

// The node's meta values are for code that puts clothes on the body: "unit" (m, the height / 5.2), "body_w" (a factor),
// "head_w" and "head_h" (m).
std::unique_ptr<Node> human(Models& models, const HumanLook& look = {});
