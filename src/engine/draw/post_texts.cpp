#include "engine/draw/post_texts.h"

namespace PostTexts {

// Ambient occlusion: the light that is missing in corners and crevices, worked out from the depth of the solid world at half the size. FINE:
// also the coloured light that things near by throw there.
const char AMBIENT_OCCLUSION[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
// f_params: radius, strength, power; how much light is thrown
#ifdef FINE
uniform sampler2D picture1;  // light
#endif

vec3 place(vec2 uv) {
	// Uses the middle of the pixel that is read, or slopes would seem to have steps.
	vec2  size = vec2(textureSize(picture0, 0));
	ivec2 at = ivec2(clamp(uv, 0.0, 0.9999) * size);
	float z = depth_at(texelFetch(picture0, at, 0).r);
	return vec3(((vec2(at) + 0.5) / size * 2.0 - 1.0) * f_view.xy * z, z);
}

void main() {
	vec3 p = place(v_uv);
#ifdef FINE
	const vec4 NOTHING = vec4(0.0, 0.0, 0.0, 1.0);
	const int  LOOKS = 8;
#else
	const vec4 NOTHING = vec4(1.0);
	const int  LOOKS = 5;
#endif
	if (p.z > 150.0) { f_out = NOTHING; return; }
	vec3 n = normalize(cross(dFdy(p), dFdx(p)));
	n = n.z > 0.0 ? -n : n;
	ivec2 tile = ivec2(gl_FragCoord.xy) & 3;  // each pixel of a 4 × 4 tile looks in other directions; their mean is smooth
	float spin = float((tile.x * 4 + tile.y * 9 + (tile.x ^ tile.y) * 2) & 15) * 0.3927;
	float reach = min(f_params.x / (p.z * f_view.y), 0.35), hidden = 0.0;
	vec2  way = vec2(cos(spin), sin(spin));
	for (int i = 0; i < LOOKS; i++) {
		float far = (float(i) + 0.5) / float(LOOKS);
		vec3 v = place(v_uv + way * vec2(f_view.y / f_view.x, 1.0) * (far * reach * 0.5)) - p;
		way = way * -0.737393716 + vec2(-way.y, way.x) * 0.675463181;
		float d2 = dot(v, v);
		hidden += max(dot(v, n) - 0.002 * p.z - 0.015, 0.0) / (d2 + 0.05) * max(1.0 - d2 / (f_params.x * f_params.x), 0.0);
	}
	f_out = vec4(pow(clamp(1.0 - hidden * f_params.y / float(LOOKS), 0.0, 1.0), f_params.z));
#ifdef FINE
	const float FAR = 4.0;  // m that light is followed
	vec3 thrown = vec3(0.0);
	reach = min(FAR / (p.z * f_view.y), 0.8);
	for (int i = 0; i < 10; i++) {
		float far = sqrt((float(i) + 0.5) / 10.0), turn = spin + float(i) * 2.4;
		vec2  at = v_uv + vec2(cos(turn) * f_view.y / f_view.x, sin(turn)) * (far * reach * 0.5);
		if (clamp(at, 0.0, 1.0) != at) continue;
		vec3  v = place(at) - p;
		float d2 = dot(v, v);
		thrown += min(textureLod(picture1, at, 0.0).rgb, 2.0) * (max(dot(v, n) * inversesqrt(d2 + 1e-4) - 0.05, 0.0) * max(1.0 - d2 / (FAR * FAR), 0.0));
	}
	f_out = vec4(thrown * f_params.w, f_out.a);
#endif
}
)";

// What glows. Its alpha takes along what ambient occlusion leaves of the light: the mean of 4 × 4 pixels, which evens out its tiles.
const char BRIGHT[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0, picture1;  // light, occlusion
// f_params: threshold, bloom
void main() {
	vec3 c = min(texture(picture0, v_uv).rgb * f_exposure, vec3(16.0));
	float l = max(c.r, max(c.g, c.b));
	vec2 s = 1.0 / vec2(textureSize(picture1, 0));
	float open = 0.25 * (texture(picture1, v_uv - s).r + texture(picture1, v_uv + s * vec2(1.0, -1.0)).r +
	                     texture(picture1, v_uv + s * vec2(-1.0, 1.0)).r + texture(picture1, v_uv + s).r);
	f_out = vec4(c * max((l - f_params.x) / max(l, 1e-4), f_params.y), open);
}
)";

// Each pixel is the mean of 4 × 4 of a larger picture, which also evens out the tiles of ambient occlusion.
const char DOWNSAMPLE[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
void main() {
	vec2 s = 1.0 / vec2(textureSize(picture0, 0));
	f_out = 0.25 * (texture(picture0, v_uv + s * vec2(-1.0, -1.0)) + texture(picture0, v_uv + s * vec2(1.0, -1.0)) +
	                texture(picture0, v_uv + s * vec2(-1.0, 1.0)) + texture(picture0, v_uv + s));
}
)";

// The same once more in a single step: the mean of 8 × 8.
const char DOWNSAMPLE_TWICE[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
void main() {
	vec2 s = 1.0 / vec2(textureSize(picture0, 0));
	vec4 sum = vec4(0.0);
	for (int y = -3; y <= 3; y += 2)
		for (int x = -3; x <= 3; x += 2) sum += texture(picture0, v_uv + s * vec2(float(x), float(y)));
	f_out = sum / 16.0;
}
)";

// Adds up the glow of all sizes. It is stored in 8-bit colours, because the last pass reads it for every pixel, and floats
// are slow to read.
const char GLOW[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0, picture1, picture2;  // from the finest on
// f_params: strength
vec3 soft(sampler2D from) {
	vec2 s = 1.0 / vec2(textureSize(from, 0));
	return 0.25 * (texture(from, v_uv - s).rgb + texture(from, v_uv + s * vec2(1.0, -1.0)).rgb +
	               texture(from, v_uv + s * vec2(-1.0, 1.0)).rgb + texture(from, v_uv + s).rgb);
}
void main() {
	vec4 c = texelFetch(picture0, ivec2(gl_FragCoord.xy), 0);
	f_out = vec4(min((c.rgb + soft(picture1) + soft(picture2)) * f_params.x, 1.0), c.a);
}
)";

// Depth of field: the blurred picture of far things. alpha: how much of it replaces the sharp picture.
const char DEPTH_OF_FIELD[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;  // light
uniform sampler2D picture1;  // depth
// f_params: m from which, m over which; the blur's radius as a share of the picture's height
float soft(vec2 at) {
	float far = depth_at(textureLod(picture1, at, 0.0).r);
	return far > 99999.0 ? 0.35 : clamp((far - f_params.x) / f_params.y, 0.0, 1.0);  // stars stay points
}
void main() {
	float own = soft(v_uv);
	vec4  sum = vec4(0.0);
	for (int i = 0; i < 12; i++) {
		float turn = float(i) * 2.4, out_by = sqrt((float(i) + 0.5) / 12.0) * own * f_params.z;
		vec2  at = v_uv + vec2(cos(turn) * f_view.y / f_view.x, sin(turn)) * out_by;
		sum += vec4(min(textureLod(picture0, at, 0.0).rgb, 8.0), 1.0) * (soft(at) + 1e-4);  // near things don't bleed into it
	}
	f_out = vec4(sum.rgb / sum.a, own);
}
)";

// The light of lamps that mist on the ground throws toward the camera, added up along the line of sight. COMPOSITE lays the
// mist itself over the picture, since here edges would be as coarse as this small picture's pixels.
const char MIST[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;  // depth
// f_params: share of light that one metre of mist throws back
void main() {
	vec2  at = (v_uv * 2.0 - 1.0) * f_view.xy;
	vec3  way = f_forward + f_right * at.x + cross(f_right, f_forward) * at.y;
	float deep = min(depth_at(textureLod(picture0, v_uv, 0.0).r), 110.0) * length(way);
	way = normalize(way);
	vec3 lamps = vec3(0.0);
	for (int i = 0; i < int(f_burning); i++) {
		vec3  from = f_eye - f_lamp_at[i].xyz;
		float along = dot(from, way), aside2 = max(dot(from, from) - along * along, 0.0), reach = 1.0 - aside2 * f_lamp_at[i].w * f_lamp_at[i].w;
		if (reach <= 0.0) continue;
		float aside = sqrt(aside2 + 0.04);
		lamps += f_lamp_light[i].rgb * (reach * reach * (atan((deep + along) / aside) - atan(along / aside)) / aside);
	}
	f_out = vec4(lamps * f_params.x, 1.0);
}
)";

const char COMPOSITE[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;  // the picture's light; alpha: which share of it comes from all around
uniform sampler2D picture1;  // glow; alpha: what ambient occlusion leaves of the light, but not with FINE
// f_params: how much of the direct light ambient occlusion takes; how dark the edge gets here already; share of light that one metre of mist throws back; height of the mist, m
#ifdef FINE
uniform sampler2D picture2;  // the light that near things throw back; alpha: what ambient occlusion leaves
uniform sampler2D picture3;  // what is far
uniform sampler2D picture4;  // lamps in the mist
uniform sampler2D picture5;  // depth

// How much mist there is between the height of the player's feet and `up` m above it. Farther up it thins out.
float mist_below(float up) { return up < 0.0 ? up : f_params.w * (1.0 - exp(-up / f_params.w)); }

// The light of the sky and of a low sun that mist throws toward the camera. alpha: how much it hides.
vec4 mist() {
	vec2  at = (v_uv * 2.0 - 1.0) * f_view.xy;
	vec3  way = f_forward + f_right * at.x + cross(f_right, f_forward) * at.y;
	float deep = min(depth_at(textureLod(picture5, v_uv, 0.0).r), 110.0) * length(way);
	way = normalize(way);
	float up = eye.y - character_pos.y, rise = abs(way.y) < 1e-3 ? 1e-3 : way.y;
	float thick = (mist_below(up + rise * deep) - mist_below(up)) / rise;
	float hides = 1.0 - exp(-f_params.z * thick * mix(1.0, 0.15, clamp(f_sun_way.y * 2.0, 0.0, 1.0)));  // the day burns it off
	float toward = max(dot(way, f_sun_way), 0.0);
	return vec4(f_sky_horizon + f_sun * (0.5 * toward * toward * toward), hides);
}
#endif
void main() {
	vec4 c = texelFetch(picture0, ivec2(gl_FragCoord.xy), 0);
	vec4 glow = texture(picture1, v_uv);
#ifdef FINE
	vec4 around = texture(picture2, v_uv);
#else
	vec4 around = glow;
#endif
	float taken = (1.0 - around.a) * mix(f_params.x, 1.0, clamp(c.a, 0.0, 1.0));
#ifdef FINE
	vec4 far = texture(picture3, v_uv);
	// The surface's own colour isn't known any more at this point; that of its light is near enough.
	vec3 own = c.rgb / (max(c.r, max(c.g, c.b)) + 0.02);
	c.rgb = mix(c.rgb * (1.0 - taken) + around.rgb * own, far.rgb, far.a);
	vec4 haze = mist();
	c.rgb = mix(c.rgb, haze.rgb, haze.a) + texture(picture4, v_uv).rgb;
#else
	c.rgb *= 1.0 - taken;
#endif
	// Glow is laid over the finished picture like soft light: bright places get brighter, dark ones stay dark.
	vec3 shown = tone_mapped(c.rgb);
	// A grain finer than a step of colour keeps the evening sky free of bands.
	shown = (shown + glow.rgb * (sqrt(shown) - shown)) * vignette(v_uv, f_params.y) + (grain(gl_FragCoord.xy) - 0.5) / 255.0;
	f_out = vec4(shown, dot(shown, vec3(0.299, 0.587, 0.114)));  // ANTIALIAS reads how bright it is
}
)";

// Antialiasing: finds out in which direction an edge runs, and blends along it.
const char ANTIALIAS[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
// f_params: how dark the picture's edge gets
ivec2 size;
float grey_of(vec4 c) {
#ifdef NO_POST
	return dot(c.rgb, vec3(0.299, 0.587, 0.114));
#else
	return c.a;
#endif
}
float grey(ivec2 at) { return grey_of(texelFetch(picture0, at, 0)); }  // beyond the picture any value will do
void main() {
	size = textureSize(picture0, 0);
	ivec2 at = ivec2(v_uv * vec2(size));
	vec4  here = texelFetch(picture0, at, 0);
	float m = grey_of(here), nw = grey(at - 1), ne = grey(at + ivec2(1, -1)), sw = grey(at + ivec2(-1, 1)), se = grey(at + 1);
	float low = min(m, min(min(nw, ne), min(sw, se))), high = max(m, max(max(nw, ne), max(sw, se)));
	bool  edge = high - low > max(0.03, high * 0.08);
	vec2  way = vec2(-(nw + ne) + (sw + se), (nw + sw) - (ne + se));
	way = edge ? clamp(way / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03, 0.008)), -4.0, 4.0) * 0.25 / vec2(size) : vec2(0.0);
	// Two looks more where there is an edge. Not with `if`: software rasterisers would always take them.
#ifdef STRETCHED
	const float ELSE = 1.0;
#else
	const float ELSE = 0.0;
#endif
	vec3 c = vec3(0.0);
	for (float left = edge ? 2.0 : ELSE; left > 0.0;) {
		c += textureLod(picture0, v_uv - way, 0.0).rgb;
		way = -way, left -= 1.0;
		if (left <= 0.0) break;  // here, too, or it goes round once more for nothing
	}
	f_out = vec4((edge ? c * 0.5 : ELSE > 0.0 ? c : here.rgb) * vignette(v_uv, f_params.x), 1.0);
}
)";

// Only brings the picture to the window's size.
const char SHOW[] = R"(
in vec2 v_uv;
out vec4 f_out;
uniform sampler2D picture0;
// f_params: how dark the picture's edge gets
void main() { f_out = vec4(texture(picture0, v_uv).rgb * vignette(v_uv, f_params.x), 1.0); }
)";

const char UNDER_WATER[] = R"(
out vec4 f_out;
void main() { f_out = f_under_water; }
)";

}  // namespace PostTexts
