#include "actors/effects/effects.h"

Effects::Effects(Scene&, const Terrain&, Models&, const Platform&) {}
Effects::~Effects() = default;

void Effects::build() {}
void Effects::tick(double) {}
void Effects::set_burst_scale(double) {}

void Effects::burst(std::string_view, const Vec3&, double, std::optional<Colour>) {}
void Effects::ring(const Vec3&, double) {}
void Effects::nova(const Vec3&, double, const Colour&) {}
void Effects::flash_light(const Vec3&, const Colour&, int, bool) {}
void Effects::scorch(const Vec3&, double, const Colour&, double, bool) {}
void Effects::level_pillar(const Vec3&) {}
void Effects::trail_push(const Vec3&, const Vec3&, const Colour&) {}
void Effects::remains(const Vec3&, const Colour&, std::string_view, std::string_view) {}
void Effects::motes(const Vec3&, Node&, int64_t, int64_t) {}
