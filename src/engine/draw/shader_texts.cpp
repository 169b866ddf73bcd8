#include "engine/draw/shader_texts.h"

namespace ShaderTexts {

const char COMMON[] = R"(
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp usampler2D;
precision highp sampler2DArrayShadow;

layout(std140) uniform Frame {
	vec3 eye;              float time;
	vec3 character_pos;    float f_brightness;
	vec4 season_tint;
	vec4 snow;
	vec3 f_origin;         float f_exposure;
	vec3 f_eye;            float f_white;
	vec3 f_forward;        float f_contrast;
	vec3 f_sun_way;        float f_sun_gloss;
	vec3 f_sun;            float f_saturation;
	vec3 f_fill_way;       float f_shadow_strength;
	vec3 f_fill;           float f_shadow_end;
	vec4 f_ambient[3];
	vec3 f_sky_top;        float f_sky_thin;
	vec3 f_sky_horizon;    float f_ground_thin;
	vec3 f_ground_horizon; float f_fog_density;
	vec3 f_ground_bottom;  float f_fog_aerial;
	vec3 f_fog;            float f_fog_scatter;
	vec4 f_sun_glow;
	vec4 f_under_water;
	vec4 f_cascade_end;
	vec4 f_cascade_layer;
	vec4 f_cascade_texel;
	vec4 f_cascade[12];
	vec4 f_lamp_grid;
	vec4 f_lamp_at[32];
	vec4 f_lamp_light[32];
};
layout(std140) uniform Pass {
	mat4 f_to_clip;
	vec4 f_depth_of;
	vec4 f_view;
};

// Metres from the eye's plane for a value of the depth buffer. Sky: very far.
float depth_at(float d) { return d > 0.995 ? 100000.0 : d < 0.08 ? f_depth_of.x / (f_depth_of.y - d) : f_depth_of.z / (f_depth_of.w - d); }

vec3 to_linear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 to_display(vec3 c) {
	vec3 a = sqrt(c), b = sqrt(a);
	return max(0.662002687 * a + 0.684122060 * b - 0.323583601 * sqrt(b) - 0.0225411470 * c, 0.0);
}

// The sky's light in a direction whose height is y.
vec3 sky_at(float y) {
	return y >= 0.0 ? mix(f_sky_top, f_sky_horizon, exp2(-y * f_sky_thin)) : mix(f_ground_bottom, f_ground_horizon, exp2(y * f_ground_thin));
}

// What the air between shows of the sky behind it. Looking down that is the ground's darker side, so near things keep their colours.
vec3 haze_at(float y) { return y >= 0.0 ? sky_at(y) : mix(f_ground_horizon, f_sky_horizon, exp2(y * 5.0)); }

// Bends the scale about its middle: unlike a straight line it leaves something to see in the darkest and brightest parts.
vec3 contrast(vec3 c, float more) { return c + 2.0 * more * c * (1.0 - c) * (2.0 * c - 1.0); }

// From light to what the screen shows: exposure, tone curve, then brightness, contrast and saturation as the eye sees them.
vec3 lens(vec3 c) {
	c *= f_exposure;
#ifdef PLAIN
	return to_display(min(c, 1.0));
#endif
	float w = f_white;
#ifdef AGX
	// Bright colours bleed into each other before the curve, so that they pale instead of turning.
	float l = dot(c, vec3(0.2126, 0.7152, 0.0722));
	c = max(l + (c - l) * 0.9, 1e-5);
	c = c / (c + 1.2) * (1.0 + 1.2 / w) + 0.012 / (1.0 + 14.0 * c);  // the last part: a film's blacks are never quite black
	l = dot(c, vec3(0.2126, 0.7152, 0.0722));
	c = clamp(l + (c - l) * 1.12, 0.0, 1.0);
#else
	c = min(c * (c + 0.12) / (c * (c + 0.62) + 0.2) * ((w * (w + 0.62) + 0.2) / (w * (w + 0.12))), 1.0);
#endif
	c = to_display(c);
	c = contrast(min(c * f_brightness, 1.0), f_contrast - 1.0);
	float grey = dot(c, vec3(0.2126, 0.7152, 0.0722));
	return clamp(grey + (c - grey) * f_saturation, 0.0, 1.0);
}

#ifdef UNSHADED
// The light that the lens turns into this colour at plain exposure: far hills, clouds and flakes look as they were painted.
vec3 before_lens(vec3 c) {
#ifdef PLAIN
	return to_linear(c);
#endif
	float grey = dot(c, vec3(0.2126, 0.7152, 0.0722));
	c = grey + (c - grey) / f_saturation;
	c = to_linear(clamp(contrast(clamp(c, 0.0, 1.0), 1.0 - f_contrast), 0.0, 0.95));
#ifdef AGX
	float l = dot(c, vec3(0.2126, 0.7152, 0.0722));
	c = max(l + (c - l) / 1.12, 1e-5);
	c = 1.2 * c / (1.0 + 1.2 / f_white - c);
	l = dot(c, vec3(0.2126, 0.7152, 0.0722));
	return max(l + (c - l) / 0.9, 0.0);
#else
	c *= (f_white * (f_white + 0.12)) / (f_white * (f_white + 0.62) + 0.2);
	vec3 b = 0.12 - 0.62 * c, a = 1.0 - c;
	return (sqrt(b * b + 0.8 * a * c) - b) / (2.0 * a);
#endif
}
#endif
)";

const char SURFACE_VERTEX[] = R"(
in vec3 a_point, a_more;
in vec4 a_normal;
in vec2 a_uv;
in vec4 a_tint;
in vec4 a_row0, a_row1, a_row2, a_shape, a_colour;

out vec3 v_at;
#ifndef DEPTH
out vec3 v_normal;
out vec4 v_colour;
out vec2 v_uv;
out vec3 v_mesh;
flat out vec3 v_origin;
flat out vec4 v_number0, v_number1, v_number2, v_number3;
#endif

void main() {
	vec3 point = a_point * a_shape.xyz + a_more * a_shape.w;
	vec3 shift = vec3(0.0);
#ifdef MOVES
	take_numbers();
	origin = vec3(a_row0.w, a_row1.w, a_row2.w) + f_origin;
	colour = a_tint * a_colour;
	uv     = a_uv;
	move(point, shift);
#endif
	vec4 p = vec4(point, 1.0);
	v_at = vec3(dot(a_row0, p), dot(a_row1, p), dot(a_row2, p)) + shift;
	gl_Position = f_to_clip * vec4(v_at, 1.0);
#ifdef DEPTH
	if (f_view.z > 0.0) gl_Position.z = max(gl_Position.z, -gl_Position.w);  // what stands between sun and map still casts
#else
	vec3 n = a_normal.xyz;
	float lean = max(a_normal.w, 0.0) * (a_shape.x - a_shape.w);
#if defined(OWN) || defined(TRIPLANAR)
	// Here the sizes are in a_shape, not in the matrix.
	if (a_normal.w == 0.0) n /= a_shape.xyz;
	lean /= a_shape.y;
#endif
	n.y += lean;
	vec3 cx = vec3(a_row0.x, a_row1.x, a_row2.x), cy = vec3(a_row0.y, a_row1.y, a_row2.y), cz = vec3(a_row0.z, a_row1.z, a_row2.z);
	vec3 yz = cross(cy, cz);
	v_normal = normalize((yz * n.x + cross(cz, cx) * n.y + cross(cx, cy) * n.z) * sign(dot(cx, yz)));
	v_colour = a_colour;
#ifdef TINTED
	v_colour *= a_tint;
#endif
#ifndef OWN
	v_colour *= a_number0;
#if !defined(TEXTURED) && !defined(UNSHADED)
	v_colour.rgb = to_linear(v_colour.rgb);
#endif
#endif
	v_uv      = a_uv;
	v_mesh    = point;
	v_origin  = vec3(a_row0.w, a_row1.w, a_row2.w) + f_origin;
	v_number0 = a_number0;
	v_number1 = a_number1;
	v_number2 = a_number2;
	v_number3 = a_number3;
#endif
}
)";

const char SURFACE_TOOLS[] = R"(
in vec3 v_at;
in vec3 v_normal;
in vec4 v_colour;
in vec2 v_uv;
in vec3 v_mesh;
flat in vec3 v_origin;
flat in vec4 v_number0, v_number1, v_number2, v_number3;
out vec4 f_out;

struct Surface {
	vec3  albedo;
	float alpha, roughness, metallic, specular;
	vec3  emission;
	float emission_energy;
	vec3  normal;
};

vec3  world, mesh_point, view, origin, f_normal;
vec4  colour;
vec2  uv;
float depth;

#if defined(DITHERS) || defined(FADES)
uniform vec4 f_fades;  // dither from, to; alpha from, to
#endif

#ifdef READS_DEPTH
uniform sampler2D f_scene_depth;
#endif
float scene_depth() {
#ifdef READS_DEPTH
	return depth_at(texelFetch(f_scene_depth, ivec2(gl_FragCoord.xy), 0).r);
#else
	return 100000.0;
#endif
}

// The frame of the coordinates `at` on the surface, found from how they change from pixel to pixel.
vec3 bumped(vec3 map, vec2 at, float strength) {
	vec3 px = dFdx(v_at), py = dFdy(v_at);
	vec2 tx = dFdx(at), ty = dFdy(at);
	vec3 a = cross(py, f_normal), b = cross(f_normal, px);
	vec3 t = a * tx.x + b * ty.x, u = a * tx.y + b * ty.y;
	float size = inversesqrt(max(max(dot(t, t), dot(u, u)), 1e-20));
	vec2 m = (map.xy * 2.0 - 1.0) * strength;
	return normalize(t * (m.x * size) + u * (m.y * size) + f_normal * max(map.z * 2.0 - 1.0, 0.2));
}
)";

const char STANDARD[] = R"(
#ifdef TEXTURED
uniform sampler2D albedo_texture;
#endif
#ifdef BUMPY
uniform sampler2D normal_texture;
#endif
#ifdef ROUGH_MAP
uniform sampler2D roughness_texture;
#endif

#ifdef TRIPLANAR
// The side of the mesh that the pixel faces most decides, in the mesh's own metres.
vec2 mapped_uv() {
	vec3 n = abs(normalize(cross(dFdx(v_mesh), dFdy(v_mesh))));
	return n.y > n.x && n.y > n.z ? v_mesh.xz : n.x > n.z ? v_mesh.zy * vec2(1.0, -1.0) : v_mesh.xy * vec2(1.0, -1.0);
}
#else
vec2 mapped_uv() { return v_uv; }
#endif

void surface(inout Surface s) {
	s.albedo    = v_colour.rgb;
	s.alpha     = v_colour.a;
	s.roughness = v_number1.x;
	s.metallic  = v_number1.y;
	s.specular  = v_number1.z;
#if defined(TEXTURED) || defined(BUMPY) || defined(ROUGH_MAP)
	vec2 at = mapped_uv() * v_number3.xy + v_number3.zw;
#endif
#ifdef TEXTURED
	vec4 t = texture(albedo_texture, at);
	s.albedo *= t.rgb;
	s.alpha  *= t.a;
#endif
#ifdef ROUGH_MAP
	s.roughness *= texture(roughness_texture, at).g;
#endif
#ifdef BUMPY
	s.normal = bumped(texture(normal_texture, at).xyz, at, v_number2.w);
#endif
}
)";

const char SURFACE_PIXEL[] = R"(
#ifdef SHADOWS
uniform sampler2DArrayShadow f_shadow;

// facing: how much the surface looks at the sun. One that hardly does is looked up farther out, or the flat
// sides of round things would draw their corners in its shadow.
float sunlit(vec3 normal, float far, float facing) {
	float out_by = 0.08 * (1.0 - facing);
	// Chosen, not looked up by number: software rasterisers fetch indexed numbers pixel by pixel.
#ifdef CASCADES_4
	vec4 x = f_cascade[0], y = f_cascade[1], z = f_cascade[2];
	vec2 map = vec2(f_cascade_layer.x, f_cascade_texel.x);
	if (far > f_cascade_end.x) x = f_cascade[3], y = f_cascade[4], z = f_cascade[5], map = vec2(f_cascade_layer.y, f_cascade_texel.y);
	if (far > f_cascade_end.y) x = f_cascade[6], y = f_cascade[7], z = f_cascade[8], map = vec2(f_cascade_layer.z, f_cascade_texel.z);
	if (far > f_cascade_end.z) x = f_cascade[9], y = f_cascade[10], z = f_cascade[11], map = vec2(f_cascade_layer.w, f_cascade_texel.w);
	vec4 p = vec4(v_at + normal * (map.y + out_by), 1.0);
	vec4 at = vec4(dot(x, p), dot(y, p), map.x, dot(z, p));
#else
	// Both maps are seen from the same side: the second is the first, shrunk and moved.
	bool second = far > f_cascade_end.x;
	vec3 p = v_at + normal * ((second ? f_cascade_texel.y : f_cascade_texel.x) + out_by);
	vec4 at = vec4(dot(f_cascade[0].xyz, p), dot(f_cascade[1].xyz, p), f_cascade_layer.x, dot(f_cascade[2].xyz, p));
	if (second) at = vec4(at.xy * f_cascade[3].w, f_cascade_layer.y, at.w) + f_cascade[3].xyxz * vec4(1.0, 1.0, 0.0, 1.0);
	else at += vec4(f_cascade[0].w, f_cascade[1].w, 0.0, f_cascade[2].w);
#endif
	float lit;
#if defined(SOFT_2)
	float w = f_sun_glow.w;
	lit = 0.0;
	for (int v = -1; v <= 1; v++)
		for (int u = -1; u <= 1; u++) lit += texture(f_shadow, at + vec4(float(u), float(v), 0.0, 0.0) * w);
	lit /= 9.0;
#elif defined(SOFT_1)
	float w = f_sun_glow.w * 0.6;
	lit = 0.25 * (texture(f_shadow, at + vec4(w, w * 0.4, 0.0, 0.0)) + texture(f_shadow, at + vec4(-w * 0.4, w, 0.0, 0.0)) +
	              texture(f_shadow, at + vec4(-w, -w * 0.4, 0.0, 0.0)) + texture(f_shadow, at + vec4(w * 0.4, -w, 0.0, 0.0)));
#else
	lit = texture(f_shadow, at);
#endif
	return mix(1.0, lit, f_shadow_strength * clamp(5.0 - 5.0 * far / f_shadow_end, 0.0, 1.0));  // fades over the last fifth
}
#endif

#ifdef LAMPS
uniform usampler2D f_lamps;
#endif
#ifdef LAMP_SHADOWS
uniform sampler2DArrayShadow f_lamp_shadow;

// Its map looks straight down from the lamp, see lamps.cpp; what is beside or above is lit.
float lamplit(vec3 lamp, float reach, float layer, vec3 normal) {
	vec3  p = v_at + normal * 0.05 - lamp;
	vec2  at = vec2(p.x, -p.z) * (0.268 / max(-p.y, 0.01));
	float z = (reach + 0.5 + reach / p.y) / (reach - 0.5);
	return p.y > -0.6 || max(abs(at.x), abs(at.y)) > 0.98 ? 1.0 : texture(f_lamp_shadow, vec4(at * 0.5 + 0.5, layer, z * 0.5 + 0.4995));
}
#endif

#ifdef GLOSSY
// How much of a light comes back as a highlight, for a light that shows its own colour on a white wall.
float highlight(vec3 n, vec3 to_light, float rough) {
	vec3  h  = normalize(to_light + view);
	float nh = max(dot(n, h), 0.0), lh = max(dot(to_light, h), 0.0), a = rough * rough, d = nh * nh * (a * a - 1.0) + 1.00001;
	return a * a / (d * d * max(0.1, lh * lh) * (rough * 4.0 + 2.0));
}
#endif

void main() {
	vec3 to_eye = f_eye - v_at;
	depth = -dot(to_eye, f_forward);
	float far = length(to_eye);
	view = to_eye / far;

#ifdef DITHERS
	// Pixels drop out one by one.
	float keep = 1.0 - clamp((far - f_fades.x) / (f_fades.y - f_fades.x), 0.0, 1.0);
	if (fract(52.9829189 * fract(dot(floor(gl_FragCoord.xy), vec2(0.06711056, 0.00583715)))) >= keep) discard;
#endif
	vec3 n = normalize(v_normal);
#ifdef TWO_SIDED
	n = dot(n, view) < 0.0 ? -n : n;
#endif
	f_normal = n;
	world = v_at + f_origin;
	mesh_point = v_mesh;
	origin = v_origin;
	colour = v_colour;
	uv = v_uv;

#ifdef OWN
	take_numbers();
#endif
	Surface s = Surface(vec3(1.0), 1.0, 1.0, 0.0, 0.5, vec3(0.0), 1.0, n);
	surface(s);
	n = s.normal;
#if defined(OWN) || defined(TEXTURED) || defined(UNSHADED)
	vec3 albedo = to_linear(s.albedo);
#else
	vec3 albedo = s.albedo;
#endif

#ifdef SNOWED_ON
	albedo = mix(albedo, snow.rgb, snow.a * clamp(f_normal.y * 4.0 - 1.4, 0.0, 1.0));
#endif

#ifdef UNSHADED
#ifdef ADDS
	vec3 c = albedo;
#else
	vec3 c = before_lens(s.albedo);
#endif
	float shade = 0.0;
#else
	float facing = max(dot(n, f_sun_way), 0.0);
#if defined(SHADOWS) && !defined(NO_SHADOW)
	facing *= sunlit(f_normal, far, facing);
#endif
	vec3 around = f_ambient[0].rgb + n.y * (f_ambient[1].rgb + n.y * f_ambient[2].rgb);
	vec3 light = f_sun * facing;
#ifdef RICH
	light += f_fill * max(dot(n, f_fill_way), 0.0);
#endif
	vec3 gloss = vec3(0.0);
#ifdef GLOSSY
	gloss = f_sun * (facing * f_sun_gloss * highlight(n, f_sun_way, s.roughness));
#endif
#ifdef LAMPS
	uvec4 near = texelFetch(f_lamps, ivec2(clamp((v_at.xz - f_lamp_grid.xy) * f_lamp_grid.z, 0.0, 63.0)), 0);
	for (int i = 0; i < 4; i++) {
		uint k = near[i];
		if (k == 0u) break;
		vec4 lamp = f_lamp_at[k - 1u], glow = f_lamp_light[k - 1u];
		vec3 way = lamp.xyz - v_at;
		float d2 = dot(way, way), away = d2 * lamp.w * lamp.w;
		if (away < 1.0) {
			way *= inversesqrt(d2);
			float left = 1.0 - away * away;
			float power = left * left * pow(max(d2, 0.01), -0.5 * glow.w) * max(dot(n, way), 0.0);
#ifdef LAMP_SHADOWS
			if (float(k) <= f_lamp_grid.w) power *= lamplit(lamp.xyz, 1.0 / lamp.w, float(k) - 1.0, f_normal);
#endif
			light += glow.rgb * power;
#ifdef GLOSSY
			gloss += glow.rgb * power * highlight(n, way, s.roughness);
#endif
		}
	}
#endif
#ifdef GLOSSY
	vec3  f0 = mix(vec3(0.08 * s.specular), albedo, s.metallic);
	float slant = 1.0 - max(dot(n, view), 0.0), s2 = slant * slant;
#ifdef OWN
	const float RIPPLES = 0.15;  // too small to see, they show water the blue above instead of the pale horizon
#else
	const float RIPPLES = 0.0;
#endif
	vec3  mirrored = sky_at(reflect(-view, n).y * (1.0 - s.roughness * 0.7) + RIPPLES);
	vec3  back = f0 + (max(vec3(1.0 - s.roughness), f0) - f0) * (s2 * s2 * slant);
	vec3  c = albedo * (1.0 - s.metallic) * (light + around) + f0 * gloss + mix(mirrored, around, s.roughness) * back * (1.0 - s.roughness * 0.6);
#else
	vec3 c = albedo * (light + around);
#endif
#ifdef RIMS
	float edge = 1.0 - max(dot(n, view), 0.0);
	c += mix(vec3(1.0), albedo, 0.5) * (light + around) * (v_number1.w * 0.5 * edge * edge * edge);
#endif
	float shade = 1.0 - dot(light, vec3(0.85)) / (dot(light + around, vec3(1.0)) + 1e-5);
#if defined(OWN)
	c += to_linear(s.emission) * s.emission_energy;
#elif defined(GLOWS)
	c += v_number2.rgb;
#endif
#endif

#ifndef NO_FOG
	float thick = far * f_fog_density, clear = exp2(-thick * thick);
	vec3  air = mix(f_fog, haze_at(-view.y), f_fog_aerial);
#ifdef RICH
	float toward = max(-dot(view, f_sun_way), 0.0);
	toward *= toward; toward *= toward;
	air += f_sun * (f_fog_scatter * toward * toward);
#endif
	c = mix(air, c, clear);
	shade *= clear;
#endif

	float alpha = s.alpha;
#ifdef FADES
	alpha *= 1.0 - clamp((far - f_fades.z) / (f_fades.w - f_fades.z), 0.0, 1.0);
#endif
#ifdef LENS
	c = lens(c);
#endif
#ifdef BLENDS
	f_out = vec4(c, alpha);
#else
	f_out = vec4(c, shade);  // the share of its light that comes from all around: what corners take away later
#endif
}
)";

const char WHOLE_VERTEX[] = R"(
out vec2 v_uv;
void main() {
	vec2 p = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
	v_uv = p * 0.5 + 0.5;
	gl_Position = vec4(p, 1.0, 1.0);
}
)";

const char SKY[] = R"(
in vec2 v_uv;
out vec4 f_out;
void main() {
	vec4 far = f_to_clip * vec4(v_uv * 2.0 - 1.0, 1.0, 1.0);  // here: back from the screen
	vec3 way = normalize(far.xyz);
	// The world ends somewhere, the haze over it doesn't: just below the horizon it hides the ground.
	vec3 c = mix(sky_at(way.y), f_sky_horizon, clamp(1.0 + way.y * 5.0, 0.0, 1.0) * float(way.y < 0.0));
	float toward = dot(way, f_sun_way);
	if (toward > f_sun_glow.x) {
		float t = 1.0 - sqrt((1.0 - toward) / (1.0 - f_sun_glow.x));  // 1 in the middle of the sun, 0 where its glow ends
		c += f_sun * (pow(t, f_sun_glow.y) * 0.5 + smoothstep(0.84, 0.88, t) * 4.0) * f_sun_gloss;
	}
	c = mix(c, mix(f_fog, f_sky_horizon, f_fog_aerial), f_sun_glow.z * exp2(-max(way.y, 0.0) * 14.0));
#ifdef LENS
	c = lens(c);
#endif
	f_out = vec4(c, 0.0);
}
)";

}  // namespace ShaderTexts
