#include "engine/draw/air.h"

#include "engine/draw/look.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace {
constexpr float SKY_SHOWN = 1.3f;
}

void Air::gather_sky(const FrameNumbers& now) {
	const glm::vec3 sky[4] = {now.sky_top, now.sky_horizon, now.ground_horizon, now.ground_bottom};
	if (std::equal(sky, sky + 4, _sky) && _thin[0] == now.sky_thin && _thin[1] == now.ground_thin) return;
	std::copy_n(sky, 4, _sky);
	_thin[0] = now.sky_thin;
	_thin[1] = now.ground_thin;

	// What reaches a surface that faces up, sideways, down; between them a parabola is close enough.
	glm::vec3 reaches[3]{};
	for (int facing = 0; facing < 3; facing++) {
		float weight = 0;
		for (int i = 0; i < 32; i++) {
			float     y = (static_cast<float>(i) + 0.5f) / 16 - 1, flat = std::sqrt(1 - y * y);  // bands of equal area
			glm::vec3 light = y >= 0 ? glm::mix(sky[0], sky[1], std::exp2(-y * _thin[0])) : glm::mix(sky[3], sky[2], std::exp2(y * _thin[1]));
			float     w = facing == 0 ? std::max(y, 0.f) : facing == 1 ? flat / 3.14159f : std::max(-y, 0.f);
			reaches[facing] += light * w;
			weight += w;
		}
		reaches[facing] /= weight;
		// A blue sky alone would turn every shadow blue; clouds and haze make its light whiter.
		float grey = glm::dot(reaches[facing], glm::vec3{0.2126f, 0.7152f, 0.0722f});
		reaches[facing] = glm::mix(reaches[facing], glm::vec3{grey}, 0.4f);
	}
	_around[0] = reaches[1];
	_around[1] = (reaches[0] - reaches[2]) * 0.5f;
	_around[2] = (reaches[0] + reaches[2]) * 0.5f - reaches[1];
}

void Air::look(Scene& scene, const Eye& eye, FrameNumbers& out) {
	const Environment& air = scene.environment;
	auto               f   = [](double v) { return static_cast<float>(v); };

	out.eye           = glm::vec3{eye.at};
	out.time          = f(std::fmod(scene.time, 36000));  // waves stay smooth for hours
	out.character_pos = glm::vec3{scene.character_pos};
	out.foe           = {glm::vec3{scene.foe_at - eye.origin}, f(scene.foe_reach)};
	const Colour& tint = scene.season_tint;
	out.season_tint    = {tint.r, tint.g, tint.b, tint.a};
	out.snow           = glm::vec4{to_linear({0.93, 0.96, 1}), f(scene.snow)};
	out.origin         = glm::vec3{eye.origin};
	out.eye_from       = glm::vec3{eye.at - eye.origin};
	out.forward        = glm::vec3{eye.forward};
	out.right          = glm::vec3{eye.right};
	out.exposure       = f(air.exposure);
	out.white          = f(std::max(air.white, 1.0));
	out.brightness     = f(air.brightness);
	out.contrast       = f(air.contrast);
	out.saturation     = f(air.saturation);

	float sky          = f(air.sky_energy);
	out.sky_top        = to_linear(air.sky_top) * sky;
	out.sky_horizon    = to_linear(air.sky_horizon) * sky;
	out.ground_horizon = to_linear(air.ground_horizon) * sky;
	out.ground_bottom  = to_linear(air.ground_bottom) * sky;
	out.sky_thin       = f(0.92 / std::max(air.sky_curve, 0.005));
	out.ground_thin    = f(0.92 / std::max(air.ground_curve, 0.005));
	gather_sky(out);
	float     energy = f(air.ambient_energy), share = f(air.ambient_sky_share);
	glm::vec3 own    = to_linear(air.ambient) * (energy * (1 - share));
	for (int i = 0; i < 3; i++) out.ambient[i] = glm::vec4{_around[i] * (energy * share), 0};
	out.ambient[0] += glm::vec4{own, 0};

	// The tone curve darkens bright things. So the sky is drawn a little brighter, and comes out in the colours that it was given.
	for (glm::vec3* c : {&out.sky_top, &out.sky_horizon, &out.ground_horizon, &out.ground_bottom}) *c *= SKY_SHOWN;

	out.fog         = to_linear(air.fog_colour) * SKY_SHOWN;
	out.fog_density = air.fog ? f(air.fog_density * 1.2011) : 0;
	out.fog_aerial  = f(air.fog_aerial);
	out.fog_scatter = f(air.fog_sun_scatter * 0.25);
	out.sun_glow    = {f(std::cos(radians(std::max(air.sun_disc, 0.5)))), f(1 / std::max(air.sun_curve, 0.01)), air.fog ? f(air.fog_on_sky) : 0, 0};
	out.under_water = {air.under_water.r, air.under_water.g, air.under_water.b, air.under_water.a};

	// The two suns: the first that casts shadows, and one that fills.
	const LightNode* fill = nullptr;
	sun                   = nullptr;
	for (Node* node : scene.group(LightNode::GROUP)) {
		auto* light = static_cast<LightNode*>(node);
		if (light->shape != LightNode::Sun || !light->shown()) continue;
		const LightNode*& place = light->shadow && !sun ? sun : fill;
		if (!place) place = light;
	}
	if (!sun) std::swap(sun, fill);
	auto way   = [](const LightNode* l) { return l ? glm::normalize(glm::vec3{l->world()[2]}) : glm::vec3{0, 1, 0}; };
	auto light = [&](const LightNode* l) { return l ? to_linear(l->colour) * f(l->energy) : glm::vec3{0}; };
	out.sun_way   = way(sun);
	out.sun       = light(sun);
	out.sun_gloss = sun ? f(sun->specular) : 0;
	out.fill_way  = way(fill);
	out.fill      = light(fill);

	// Sunlit ground throws a warm part back: it reaches what faces down or sideways.
	glm::vec3 thrown = out.sun * glm::vec3{0.23f, 0.195f, 0.14f} * std::max(out.sun_way.y, 0.f);
	out.ambient[0] += glm::vec4{thrown * 0.5f, 0};
	out.ambient[1] -= glm::vec4{thrown * 0.5f, 0};
}
