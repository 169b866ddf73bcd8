// Surfaces that move or change: the ground with its snow, water, and everything that sways in the wind.
// engine/draw/surface_code.h tells what this GLSL may use.
#include "models/models.h"

namespace {

using Code = std::shared_ptr<const ShaderCode>;

// The ground's meshes bring the values of TerrainChunk::patches along, so that meadows on the map and plants stand where
// one sees them.
constexpr const char* TERRAIN = R"(
uniform sampler2D albedo_tex, normal_tex;
const vec3 SNOW = vec3(0.93, 0.96, 1.0);

void surface(inout Surface s) {
	// By the place in the world: the chunks' own coordinates don't meet at their borders.
	vec2 at = world.xz * 0.12;
	vec3 t = texture(albedo_tex, at).rgb;
	// Only green ground takes the picture's colour; sand and rock take its grain.
	float greenish = clamp((colour.g - max(colour.r, colour.b)) * 6.0, 0.0, 1.0);
	vec3 bare = mix(vec3(dot(t, vec3(0.299, 0.587, 0.114))), t, greenish) * colour.rgb;
	float dry = uv.x, patch_here = uv.y;  // TerrainChunk::patches
	bare *= mix(vec3(1.0), season_tint.rgb * vec3(0.95, 0.85, 0.95), 0.45 * greenish);  // meadows change their colour with the leaves
	bare *= mix(vec3(1.0), vec3(1.2, 0.97, 0.72), smoothstep(0.08, 0.6, dry) * greenish);    // gold here,
	bare *= mix(vec3(0.97), vec3(0.62, 0.77, 0.66), smoothstep(0.05, 0.6, -dry) * greenish);  // deep green there

	float up = clamp(abs(s.normal.y), 0.001, 1.0);
	float tilt = sqrt(max(1.0 - up * up, 0.0)) / up;
	float line = snow_line - 2.0 * clamp(-s.normal.z, 0.0, 1.0) + patch_here;  // lower on northern slopes
	float snow_here = smoothstep(line - 6.0, line + 1.0, world.y) * (1.0 - smoothstep(0.7, 1.3, tilt));

	s.albedo = mix(bare * (1.0 + 0.3 * min(snow.a, 0.0)), SNOW, snow_here);  // dark in the rain
	s.roughness = mix(0.95, 0.92, snow_here);
	s.specular = mix(0.5, 0.32, snow_here);
#ifdef BUMPY
	float relief = normal_strength * (1.0 - snow_here) * mix(0.3, 1.0, greenish);  // blades of grass have no place in sand
	s.normal = bumped(texture(normal_tex, at).rgb, at, relief);
#endif
}
)";

constexpr const char* WATER = R"(
uniform sampler2D wave_tex;
uniform vec3 deep_color, sky_color, foam_color;
uniform float uv_scale, wave_strength, base_alpha, foam_depth, fade_depth;

void surface(inout Surface s) {
	vec2 at = world.xz * uv_scale;
	vec3 waves = 0.5 * (texture(wave_tex, at + vec2(0.018, 0.011) * time).rgb
	                  + texture(wave_tex, at * 1.73 + vec2(-0.013, 0.017) * time).rgb);
	float fresnel = pow(1.0 - clamp(dot(s.normal, view), 0.0, 1.0), 4.0);
	s.albedo = mix(deep_color, sky_color, fresnel);
	s.alpha = base_alpha;
	s.normal = bumped(waves, at, wave_strength);
	s.roughness = 0.06;
	s.specular = 0.9;
	SHORE
}
)";

// Soft shores and foam; only on machines that can tell how deep the water is.
constexpr const char* SHORE = R"(
	float thick = max(scene_depth() - depth, 0.0);
	float wobble = 0.6 + 0.4 * sin(time * 1.3 + world.x * 0.7 + world.z * 0.5);
	float foam = clamp((1.0 - smoothstep(0.0, foam_depth, thick)) * wobble, 0.0, 1.0);
	s.albedo = mix(s.albedo, foam_color, foam * 0.75);
	s.alpha = max(s.alpha * smoothstep(0.0, fade_depth, thick), foam * 0.55);
)";

// Plants farther along the wind sway a little later, so that waves run across a field.
constexpr const char* WIND_MOVE = R"(
const vec2 WIND = vec2(0.8, 0.6);
const float PUSH_RADIUS = 1.7;  // m

void wear_season() {
	vec3 own = use_vertex_color > 0.5 ? tint * colour.rgb : tint;
	vec3 c = own * mix(season_tint.rgb, vec3(1.0), evergreen * 0.7);
	c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, mix(season_tint.a, 1.0, evergreen * 0.7));
	// In autumn a red × green would be mud: every tree turns to a colour of its own, from yellow to red.
	float autumn = clamp((season_tint.r - season_tint.g) * 2.0, 0.0, 1.0) * (1.0 - evergreen) * (1.0 - 0.5 * thin);
	float which = fract(sin(dot(floor(origin.xz * 0.2), vec2(12.9898, 78.233))) * 43758.5453);
	vec3 turned = mix(vec3(1.9, 1.2, 0.35), vec3(1.75, 0.5, 0.28), which * (1.0 - thin)) * dot(own, vec3(0.299, 0.587, 0.114));
	colour.rgb = clamp(mix(c, turned, autumn), 0.0, 1.0);
}

void move(inout vec3 point, inout vec3 shift) {
	wear_season();
	float amp = max(point.y - base_y, 0.0);
	float along = dot(origin.xz, WIND);
	float t = time * 1.4 - along * 0.085;
	float gust = 0.6 + 0.4 * sin(time * 0.21 - along * 0.015);
	shift.xz += vec2(sin(t), cos(0.83 * t) * 0.55) * amp * strength * gust;

	vec3 away = origin - character_pos;
	float far = length(away), flat_far = length(away.xz);
	if (push > 0.0 && far < PUSH_RADIUS && flat_far > 0.001) {
		float near = 1.0 - far / PUSH_RADIUS;
		shift.xz += away.xz / flat_far * (near * near * amp * 0.75 * push);
	}
}
)";

constexpr const char* WIND_LOOK = R"(
void surface(inout Surface s) {
	s.albedo = colour.rgb;
	// Thin blades get the same light as the ground below them: with normals of their own, half of a meadow would be black.
	// They are darker near the root.
	s.normal = normalize(mix(s.normal, vec3(0, 1, 0), thin));
	s.albedo *= mix(1.0, clamp(0.6 + 1.4 * (mesh_point.y - base_y), 0.0, 1.0), thin);
	s.roughness = 0.95;
	s.specular = 0.25;
}
)";

std::string water(const char* shore) {
	std::string code = WATER;
	return code.replace(code.find("SHORE"), 5, shore);
}

Code shared(ShaderCode code) { return std::make_shared<const ShaderCode>(std::move(code)); }

// All materials of a surface share one ShaderCode, so that the renderer compiles it only once.
Code terrain_code() {
	static const Code code = shared({.name = "terrain", .vertex = "", .fragment = TERRAIN, .per_piece = {"float snow_line", "float normal_strength"}, .relief = true});
	return code;
}

Code water_code(bool light) {
	static const Code full = shared({"water", "", water(SHORE), true}), shallow = shared({"water_light", "", water("")});
	return light ? shallow : full;
}

Code wind_code() {
	static const Code code = [] {
		ShaderCode wind{"wind", WIND_MOVE, WIND_LOOK};
		wind.moves_in_shadow = wind.small_triangles = true;
		wind.per_piece       = {"vec3 tint", "float strength", "float base_y", "float push", "float use_vertex_color", "float thin", "float evergreen"};
		return shared(std::move(wind));
	}();
	return code;
}

}  // namespace

MaterialRef Models::terrain_mat(const std::string& name) {
	auto made    = std::make_shared<Material>();
	made->shader = terrain_code();
	made->set("albedo_tex", tex(name));
	auto relief = tex(name + "_n");
	made->set("normal_tex", relief);
	made->set("normal_strength", !relief ? 0.0 : light ? 0.7 : 1.0);
	made->set("snow_line", 32.0);
	return made;
}

MaterialRef Models::water_mat(const Colour& deep, const Colour& sky, double alpha, bool shallow) {
	auto made    = std::make_shared<Material>();
	made->shader = water_code(shallow);
	made->blend  = Material::Blend::Alpha;
	made->cull   = Material::Cull::None;
	made->set("wave_tex", wave_tex());
	made->set("deep_color", deep);
	made->set("sky_color", sky);
	made->set("foam_color", Colour{0.93, 0.97, 1});
	made->set("uv_scale", 0.072);  // one wave tile is about 14 m
	made->set("wave_strength", 0.55);
	made->set("base_alpha", alpha);
	made->set("foam_depth", 0.55);  // m of water along the view
	made->set("fade_depth", 0.9);
	return made;
}

MaterialRef Models::wind_mat(const Colour& tint, double strength, bool vertex_colour, double base_y, double push) {
	auto made    = std::make_shared<Material>();
	made->shader = wind_code();
	if (strength > 0.1) made->cull = Material::Cull::None;  // blades are thin, crowns are not
	made->snowed_on = strength < 0.1;                       // snow lies on crowns and bushes; grass sticks out of it
	made->set("tint", tint);
	made->set("strength", strength);
	made->set("base_y", base_y);
	made->set("push", push);
	made->set("use_vertex_color", vertex_colour ? 1.0 : 0.0);
	made->set("thin", strength > 0.1 ? 0.85 : 0.0);  // what bends so far is grass, a stalk or a petal
	return made;
}
