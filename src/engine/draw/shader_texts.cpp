#include "engine/draw/shader_texts.h"

namespace ShaderTexts {

const char NUMBERS[] = R"(
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp usampler2D;
precision highp sampler2DArray;
precision highp sampler2DArrayShadow;

layout(std140) uniform Frame {
	vec3 eye;              float time;
	vec3 character_pos;    float f_brightness;
	vec4 f_foe;
	vec4 season_tint;
	vec4 snow;
	vec3 f_origin;         float f_exposure;
	vec3 f_eye;            float f_white;
	vec3 f_forward;        float f_contrast;
	vec3 f_right;          float f_burning;
	vec3 f_sun_way;        float f_sun_gloss;
	vec3 f_sun;            float f_saturation;
	vec3 f_fill_way;       float f_shadow_strength;
	vec3 f_fill;           float f_shadow_end;
	vec4 f_ambient0, f_ambient1, f_ambient2;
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
	vec4 f_cascade0, f_cascade1, f_cascade2, f_cascade3, f_cascade4, f_cascade5, f_cascade6, f_cascade7, f_cascade8, f_cascade9, f_cascade10, f_cascade11;
	vec4 f_lamp_grid;
	vec4 f_lamp_at[32];
	vec4 f_lamp_light[32];
};
layout(std140) uniform View {
	mat4 f_to_clip;
	vec4 f_depth_of;
	vec4 f_view;
};
uniform vec4 f_params;  // what a pass over the whole picture is told
)";

const char COMMON[] = R"(

// Metres from the eye's plane for a value of the depth buffer. Sky: very far.
float depth_at(float d) {
	vec2 range = d < 0.08 ? f_depth_of.xy : f_depth_of.zw;
	return d > 0.995 ? 100000.0 : range.x / (range.y - d);
}

// 0..1, evenly mixed among neighbouring pixels.
float grain(vec2 pixel) { return fract(52.9829189 * fract(dot(floor(pixel), vec2(0.06711056, 0.00583715)))); }

vec3 to_linear(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 to_display(vec3 c) {
	vec3 a = sqrt(c);
	return max(0.885003 * a + 0.255097 * sqrt(a) - 0.073281 * c - 0.067558, 0.0);
}

// The sky's light in a direction whose height is y.
vec3 sky_at(float y) {
	bool up = y >= 0.0;
	return mix(up ? f_sky_top : f_ground_bottom, up ? f_sky_horizon : f_ground_horizon, exp2(-abs(y) * (up ? f_sky_thin : f_ground_thin)));
}

// What the air between shows of the sky behind it. Looking down that is the ground's darker side, so near things keep their colours.
vec3 haze_at(float y) { return mix(y >= 0.0 ? f_sky_top : f_ground_horizon, f_sky_horizon, exp2(-abs(y) * (y >= 0.0 ? f_sky_thin : 5.0))); }

// Bends the scale about its middle: unlike a straight line it leaves something to see in the darkest and brightest parts.
vec3 contrast(vec3 c, float more) { return c + 2.0 * more * c * (1.0 - c) * (2.0 * c - 1.0); }

// From light to what the screen shows: exposure, tone curve, then brightness, contrast and saturation as the eye sees them.
vec3 tone_mapped(vec3 c) {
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

// What is left of the picture's light when the corners of the window lose the share `dark`: hardly anything is lost before half-way out.
float vignette(vec2 uv, float dark) {
	float out_by = min(length(uv * 2.0 - 1.0), 1.0);
	return 1.0 - dark * max(0.22 * out_by, 1.96 * out_by - 0.96);
}

#ifdef UNSHADED
// The light that the tone curve turns into this colour at plain exposure: far hills, clouds and flakes look as they were painted.
vec3 before_tone_curve(vec3 c) {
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

const char WHOLE_VERTEX[] = R"(
out vec2 v_uv;
void main() {
	vec2 p = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
	v_uv = p * 0.5 + 0.5;
	hand_on();
	gl_Position = vec4(p, 1.0, 1.0);
}
)";

const char SKY_VERTEX[] = R"(
out vec3 v_way;
void main() {
	gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 1.0, 1.0);
	v_way = (f_to_clip * gl_Position).xyz;  // here: back from the screen
	hand_on();
}
)";

const char SKY[] = R"(
in vec3 v_way;
out vec4 f_out;
void main() {
	vec3 way = normalize(v_way);
	// The world ends somewhere, the haze over it doesn't: just below the horizon it hides the ground.
	vec3 c = mix(sky_at(way.y), f_sky_horizon, clamp(1.0 + way.y * 5.0, 0.0, 1.0) * float(way.y < 0.0));
	float toward = min(dot(way, f_sun_way), 1.0);  // by rounding it can be more, and then it has no square root
	if (toward > f_sun_glow.x) {
		float t = 1.0 - sqrt((1.0 - toward) / (1.0 - f_sun_glow.x));  // 1 in the middle of the sun, 0 where its glow ends
		c += f_sun * (pow(t, f_sun_glow.y) * 0.5 + smoothstep(0.84, 0.88, t) * 4.0) * f_sun_gloss;
	}
	c = mix(c, mix(f_fog, f_sky_horizon, f_fog_aerial), f_sun_glow.z * exp2(-max(way.y, 0.0) * 14.0));
#ifdef NO_POST
	c = tone_mapped(c);
#ifdef RICH
	c += (grain(gl_FragCoord.xy) - 0.5) / 255.0;
#endif
#endif
	f_out = vec4(c, 0.0);
}
)";

}  // namespace ShaderTexts
