#include "actors/effects/effect_looks.h"

#include "models/models.h"

// The core of a particle keeps the colour that its burst gave it; toward the rim the white that makes it hot is taken
// out again, so that fire stays orange and ice blue.
static constexpr const char* SPARK = R"(
void surface(inout Surface s) {
	vec2  p    = abs(uv * 2.0 - 1.0);
	float star = pow(pow(p.x, 0.62) + pow(p.y, 0.62), 1.613);
	float body = clamp(1.0 - mix(length(p), star, glint), 0.0, 1.0), core = smoothstep(0.25, 0.75, body);
	vec3  hue  = pow(colour.rgb, vec3(7.0));
	s.albedo   = mix(hue, colour.rgb, core);
	s.emission = s.albedo;
	s.emission_energy = 0.5 + 1.5 * core;
	s.alpha    = colour.a * smoothstep(0.0, 0.25, body);
}
)";

static constexpr const char* VEIL = R"(
void surface(inout Surface s) {
	float along = 1.0 - abs(dot(s.normal, view));
	s.albedo    = colour.rgb * tint.rgb;
	s.emission  = s.albedo;
	s.emission_energy = heat;
	s.alpha     = colour.a * tint.a * mix(middle, rim, pow(along, turn));
}
)";

static MaterialRef made(const std::shared_ptr<const ShaderCode>& code, int layer) {
	auto made      = std::make_shared<Material>();
	made->shader   = code;
	made->blend    = Material::Blend::Alpha;
	made->cull     = Material::Cull::None;
	made->priority = layer;
	return made;
}

MaterialRef EffectLooks::spark(double glint) {
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{.name = "spark", .vertex = "", .fragment = SPARK, .unshaded = true, .per_piece = {"float glint"}});
	auto spark    = made(code, 9);
	spark->facing = Material::Facing::CameraKeepScale;
	spark->set("glint", glint);
	return spark;
}

MaterialRef EffectLooks::dust(Models& models) {
	auto dust            = std::make_shared<Material>();
	dust->albedo_texture = models.soft_dot_tex();
	dust->blend          = Material::Blend::Alpha;
	dust->facing         = Material::Facing::CameraKeepScale;
	dust->vertex_colour  = true;
	dust->priority       = 8;
	dust->no_received_shadow = true;
	return dust;
}

MaterialRef EffectLooks::veil(const Veil& v) {
	static const auto code = std::make_shared<const ShaderCode>(
		ShaderCode{.name = "veil", .vertex = "", .fragment = VEIL, .unshaded = true, .per_piece = {"vec4 tint", "float middle", "float rim", "float turn", "float heat"}});
	auto veil = made(code, v.layer);
	veil->set("middle", v.middle);
	veil->set("rim", v.rim);
	veil->set("turn", v.rim < v.middle ? 0.5 : 2.0);  // a clear rim is broad and soft, a bright one narrow
	veil->set("heat", v.heat);
	tint(*veil, {});
	return veil;
}

void EffectLooks::tint(Material& veil, const Colour& colour) { veil.set("tint", colour); }

std::shared_ptr<const MeshData> EffectLooks::turned(const std::vector<Turned>& line, int segments) {
	auto mesh = std::make_shared<MeshData>();
	auto high = static_cast<uint32_t>(line.size()), around = static_cast<uint32_t>(segments);
	for (uint32_t i = 0; i < around; i++)
		for (uint32_t j = 0; j < high; j++) {
			double angle = TAU * i / around;
			mesh->points.emplace_back(std::cos(angle) * line[j].radius, line[j].height, std::sin(angle) * line[j].radius);
			mesh->colours.emplace_back(line[j].colour.r, line[j].colour.g, line[j].colour.b, line[j].colour.a);
			if (j + 1 == high) continue;
			uint32_t here = i * high + j, next = (i + 1) % around * high + j;
			for (uint32_t corner : {here, next, here + 1, next, next + 1, here + 1}) mesh->indices.push_back(corner);
		}
	return mesh;
}
