#include "models/bricks/tex_variant.h"

#include "core/geometry.h"
#include "core/stable_hash.h"
#include "core/text.h"

namespace {

// The largest change either way.
constexpr double HUE = 0.01, SATURATION = 0.05, VALUE = 0.065, ROUGH = 0.07;

double either_way(const std::string& key, int salt) { return TexVariant::unit(key, salt) * 2 - 1; }

}  // namespace

double TexVariant::unit(const std::string& key, int salt) {
	return static_cast<double>(StableHash::fnv(fill("%s#%d", key, salt)) % 100003) / 100002;
}

Colour TexVariant::tint(const Colour& base, const std::string& key) {
	Hsv hsv = to_hsv(base);
	hsv.h += either_way(key, 1) * HUE;
	hsv.s = clamp(hsv.s + either_way(key, 2) * SATURATION, 0, 1);
	hsv.v = clamp(hsv.v * (1 + either_way(key, 3) * VALUE), 0, 1);
	return from_hsv(hsv, base.a);
}

double TexVariant::roughness(double base, const std::string& key) { return clamp(base + either_way(key, 4) * ROUGH, 0.05, 1); }
