/*
 * Supplies the transparent materials and turned meshes that effects are made of. Each material
 * function keeps its shader in a static, made on the first call, and returns a new Material each
 * time, so one piece can be tinted without recolouring the others. What the materials have in
 * common is set in one helper. A veil's final colour and cover are the product of the colours
 * stored in the mesh by `turned` and the tint set on its material, which callers change from frame
 * to frame to fade it.
 */
#include "actors/effects/effect_looks.h"

#include "core/geometry.h"

// A particle's core has the colour that its burst gave it. Hot particles have white mixed in; toward the rim that is taken
// out again, so that fire stays orange and ice blue.
static constexpr const char* SPARK = R"(
// 1 in the middle of the particle, 0 at its rim.
float body_of(vec2 p) {
	vec2 q = abs(p);
	if (outline < 0.5) return 1.0 - length(p);
	if (outline < 1.5) return 1.0 - pow(pow(q.x, 0.62) + pow(q.y, 0.62), 1.613);
	if (outline < 2.5) {  // a drop that licks upward
		float up = p.y * 0.5 + 0.5;
		return min(1.0 - q.x / max(1.7 * sqrt(up) * (1.0 - up), 1e-3), 5.0 * up);
	}
	if (outline < 3.5) return 1.0 - q.x * 2.6 - q.y;
	if (outline < 4.5) {  // down, back, and down again
		float fold = 0.42 * (abs(fract(p.y * 0.75 + 0.25) * 4.0 - 2.0) - 1.0);
		return min(1.0 - abs(p.x - fold) * 3.2, 3.0 - 3.0 * q.y);
	}
	if (outline < 5.5) return 1.0 - length(p);
	if (outline < 6.5) return 1.0 - min(abs(length(p) - 0.7) * 3.4, length(p - vec2(-0.25, 0.3)) * 5.0);
	if (outline < 7.5) return 1.0 - min(max(q.x * 3.0, q.y), max(q.y * 3.0, q.x));
	return 1.0 - length(vec2(q.x, p.y + 0.2 - 0.75 * sqrt(q.x))) / 0.85;
}

void surface(inout Surface s) {
	vec2  p    = vec2(uv.x, 1.0 - uv.y) * 2.0 - 1.0;
	float body = clamp(body_of(p), 0.0, 1.0), core = smoothstep(0.25, 0.75, body);
	vec3  hue  = pow(colour.rgb, vec3(outline < 0.5 ? 2.5 : 7.0)), hot = colour.rgb;
	if (outline > 1.5 && outline < 2.5) hot = mix(hot, vec3(1.0, 0.86, 0.3), core);
	if (outline > 2.5 && outline < 3.5) hot *= p.x > 0.0 ? 1.0 : 0.72;  // two faces of a crystal
	if (outline > 4.5 && outline < 5.5) hot = mix(hot, vec3(0.02, 0.0, 0.05), smoothstep(0.3, 0.5, body)), hue = hot;
	s.albedo   = mix(hue, hot, core);
	s.emission = s.albedo;
	s.emission_energy = 0.5 + 1.5 * core;
	s.alpha    = colour.a * smoothstep(0.0, 0.25, body);
}
)";

// A lump of cloud. It is a flat square, but lit as if it were a ball.
static constexpr const char* PUFF_SHADER = R"(
void surface(inout Surface s) {
	vec2  p    = vec2(uv.x, 1.0 - uv.y) * 2.0 - 1.0;
	float far  = length(p) / (0.84 + 0.1 * sin(5.0 * atan(p.y, p.x) + 1.0));
	vec3  side = normalize(cross(vec3(0.0, 1.0, 0.0), view));
	s.normal   = normalize(side * p.x + cross(view, side) * p.y + view * sqrt(max(1.0 - far * far, 0.05)));
	s.albedo   = colour.rgb;
	s.emission = vec3(0.0);
	s.alpha    = colour.a * smoothstep(1.0, 0.6, far);
}
)";

// `along` is 0 where the surface faces the camera and 1 where it is seen edge-on; abs() makes this
// hold for the back faces too. Where `line` reaches 1, the glow is gone and the colour is squared
// and dimmed, so 0.5 becomes 0.1. The cover is capped at 1, which is why `middle`, `rim` and the
// tint's alpha may go beyond 1.
static constexpr const char* VEIL = R"(
void surface(inout Surface s) {
	float along = 1.0 - abs(dot(s.normal, view)), line = edge * smoothstep(0.7, 0.92, along);
	vec3  hue   = colour.rgb * tint.rgb;
	s.albedo    = mix(hue, hue * hue * 0.4, line);
	s.emission  = s.albedo;
	s.emission_energy = heat * (1.0 - line);
	s.alpha     = min(colour.a * tint.a * mix(middle, rim, pow(along, turn)), 1.0);
}
)";

static MaterialRef made(const std::shared_ptr<const ShaderCode>& code, int layer) {
	auto made      = std::make_shared<Material>();
	made->shader   = code;
	made->blend    = Material::Blend::Alpha;
	// Open shapes such as a dome or a pillar also show their inner side.
	made->cull     = Material::Cull::None;
	// Higher layers are drawn later: dust at 8 and sparks at 9 come after the veils, whose layers
	// are lower.
	made->priority = layer;
	return made;
}

MaterialRef EffectLooks::spark(Outline outline) {
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{.name = "spark", .vertex = "", .fragment = SPARK, .unshaded = true, .per_piece = {"float outline"}});
	auto spark    = made(code, 9);
	spark->facing = Material::Facing::CameraKeepScale;
	// The shader receives the enum as a number and finds it by half steps: Flame is 2, so the
	// first test that holds is `outline < 2.5`. The order of the enum and of the branches in
	// body_of() must therefore stay the same.
	spark->set("outline", double(outline));
	return spark;
}

// Unlike sparks and veils, dust isn't unshaded: the shader gives it the normals of a ball, and the
// scene's light does the rest.
MaterialRef EffectLooks::dust() {
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{.name = "puff", .vertex = "", .fragment = PUFF_SHADER});
	auto dust    = made(code, 8);
	dust->facing = Material::Facing::CameraKeepScale;
	dust->no_received_shadow = true;
	return dust;
}

MaterialRef EffectLooks::veil(const Veil& v) {
	static const auto code = std::make_shared<const ShaderCode>(
		ShaderCode{.name = "veil", .vertex = "", .fragment = VEIL, .unshaded = true, .per_piece = {"vec4 tint", "float middle", "float rim", "float turn", "float heat", "float edge"}});
	auto veil = made(code, v.layer);
	veil->set("middle", v.middle);
	veil->set("rim", v.rim);
	veil->set("turn", v.rim < v.middle ? 0.5 : 2.0);  // a veil that is clearer at its rim fades out softly; one that is brighter there has a narrow rim
	veil->set("heat", v.heat);
	veil->set("edge", v.edge);
	// Gives `tint` a value from the start, for veils that are drawn before anyone tints them.
	tint(*veil, {});
	return veil;
}

void EffectLooks::tint(Material& veil, const Colour& colour) { veil.set("tint", colour); }

// Stores the points column by column, `high` of them for each angle, so point j of column i has
// the index i * high + j. The line's order decides which way the triangles wind.
std::shared_ptr<const MeshData> EffectLooks::turned(const std::vector<Turned>& line, int segments) {
	auto mesh = std::make_shared<MeshData>();
	auto high = static_cast<uint32_t>(line.size()), around = static_cast<uint32_t>(segments);
	for (uint32_t i = 0; i < around; i++)
		for (uint32_t j = 0; j < high; j++) {
			double angle = TAU * i / around;
			mesh->points.emplace_back(std::cos(angle) * line[j].radius, line[j].height, std::sin(angle) * line[j].radius);
			mesh->colours.emplace_back(line[j].colour.r, line[j].colour.g, line[j].colour.b, line[j].colour.a);
			// The last point of a column has no cell beyond it.
			if (j + 1 == high) continue;
			// The remainder joins the last column to the first without doubling any points. With 3
			// points and 10 segments, i = 9 and j = 1 give here = 28 and next = 1.
			uint32_t here = i * high + j, next = (i + 1) % around * high + j;
			for (uint32_t corner : {here, next, here + 1, next, next + 1, here + 1}) mesh->indices.push_back(corner);
		}
	return mesh;
}
