#include "engine/draw/surface_texts.h"

namespace SurfaceTexts {

const char VERTEX[] = R"(
in vec3 a_point, a_more;
in vec4 a_normal;
in vec2 a_uv;
in vec4 a_tint;
in vec4 a_row0, a_row1, a_row2, a_shape, a_colour, a_wears;

out vec3 v_at;
#ifndef DEPTH
out vec3 v_normal;
out vec4 v_colour;
out vec2 v_uv;
out vec3 v_mesh;
flat out vec3 v_origin;
flat out vec4 v_number0, v_number1, v_number2, v_number3, v_wears;
#endif

void main() {
	vec3 point = a_point * a_shape.xyz + a_more * a_shape.w;
	vec3 shift = vec3(0.0);
#ifdef MOVES
	take_numbers();
	origin = vec3(a_row0.w, a_row1.w, a_row2.w) + f_origin;
	colour = a_colour * mix(vec4(1.0), a_tint, mod(a_wears.w, 2.0));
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
	// Of pieces in metres the sizes are in a_shape, not in the matrix.
	if (a_normal.w == 0.0) n /= max(a_shape.xyz, 1e-5);
	lean /= a_shape.y;
	n.y += lean;
	vec3 cx = vec3(a_row0.x, a_row1.x, a_row2.x), cy = vec3(a_row0.y, a_row1.y, a_row2.y), cz = vec3(a_row0.z, a_row1.z, a_row2.z);
	vec3 yz = cross(cy, cz);
	v_normal = normalize((yz * n.x + cross(cz, cx) * n.y + cross(cx, cy) * n.z) * sign(dot(cx, yz)));
#ifdef MOVES
	v_colour = colour;
#else
	v_colour = a_colour * mix(vec4(1.0), a_tint, mod(a_wears.w, 2.0));
#endif
#ifndef OWN
	v_colour *= a_number0;
#endif
	v_uv      = a_uv;
	v_mesh    = point;
	v_origin  = vec3(a_row0.w, a_row1.w, a_row2.w) + f_origin;
	v_number0 = a_number0;
	v_number1 = a_number1;
	v_number2 = a_number2;
	v_number3 = a_number3;
	hand_on();
#ifdef VERTEX_LIT
	light_corner(v_at, point, v_normal, a_wears.z);
#endif
	v_wears   = a_wears;
	if (a_wears.w > 1.5 && a_normal.w > 0.0) {  // pillars: it runs round them, a whole number of times
		v_uv *= vec2(max(round(6.2832 * a_shape.x * a_number3.x), 1.0) / a_number3.x, a_shape.y);
		v_wears.w = 0.0;
	}
#endif
}
)";

const char LIGHT[] = R"(
struct Surface {
	vec3  albedo;
	float alpha, roughness, metallic, specular;
	vec3  emission;
	float emission_energy;
	vec3  normal;
};

vec3  world, mesh_point, view, f_normal;
float depth;

// Snow lies on it, or rain makes it dark. `lies`: how much of that would stay there.
vec3 covered(vec3 albedo, float lies) { return mix(albedo, snow.rgb, max(snow.a, 0.0) * lies) * (1.0 - 0.45 * max(-snow.a, 0.0) * lies); }

vec3 sky_light(vec3 n) { return f_ambient0.rgb + n.y * (f_ambient1.rgb + n.y * f_ambient2.rgb); }

// Puddles too thin to see show the sky. No `if`: software rasterisers go both ways, rain or not.
vec3 with_puddles(vec3 c, vec3 n, float wet) {
	vec3  ripple = mix(f_normal, n, 0.4);
	float flat_on = 1.0 - max(dot(f_normal, view), 0.0), low = flat_on * flat_on, over = 2.0 * dot(ripple, view) * ripple.y - view.y;
	return mix(c, mix(f_sky_top, f_sky_horizon, exp2(-abs(over) * f_sky_thin)), wet * (0.12 + 1.2 * low * low));
}

// The share of the light that comes from all around.
float from_around(vec3 light, vec3 around) { return 1.0 - dot(light, vec3(0.85)) / (dot(light + around, vec3(1.0)) + 1e-5); }

// The colour of the air before something so far away; a: how much one sees through it.
vec4 air_before(float far) {
	float thick = far * f_fog_density;
	vec3  air = mix(f_fog, haze_at(-view.y), f_fog_aerial);
#ifdef RICH
	float toward = max(-dot(view, f_sun_way), 0.0);
	toward *= toward; toward *= toward;
	air += f_sun * (f_fog_scatter * toward * toward);
#endif
	return vec4(air, exp2(-thick * thick));
}
)";

const char CORNER[] = R"(
out vec4 v_shady;  // what is there without the sun; a: the share of its light that comes from all around
out vec4 v_sunny;  // what the sun adds where it shines straight on it; a: how much the surface looks at the sun
out vec4 v_in_map;  // its place in the nearer of the sun's shadow maps; a: m from the eye

void light_corner(vec3 at, vec3 point, vec3 normal, float takes_snow) {
	vec3  to_eye = f_eye - at;
	float far = length(to_eye);
	view = to_eye / far;
#ifdef TWO_SIDED
	normal = dot(normal, view) < 0.0 ? -normal : normal;
#endif
	f_normal = normal, world = at + f_origin, mesh_point = point, depth = -dot(to_eye, f_forward);
	Surface s = Surface(vec3(1.0), 1.0, 1.0, 0.0, 0.5, vec3(0.0), 1.0, normal);
	surface(s);

	float lies = takes_snow * clamp(normal.y * 4.0 - 1.4, 0.0, 1.0);
	vec3  albedo = covered(to_linear(s.albedo), lies), around = sky_light(s.normal), fill = vec3(0.0);
#ifdef RICH
	fill = f_fill * max(dot(s.normal, f_fill_way), 0.0);
#endif
	vec3 shady = with_puddles(albedo * (fill + around), s.normal, max(-snow.a, 0.0) * lies * s.specular) + to_linear(s.emission) * s.emission_energy;
	v_shady = vec4(shady, from_around(fill, around));
	v_sunny = vec4(albedo * f_sun, dot(s.normal, f_sun_way));
#ifndef NO_FOG
	vec4 air = air_before(far);
	v_shady = mix(vec4(air.rgb, 0.0), v_shady, air.a);
	v_sunny.rgb *= air.a;
#endif
#if defined(SHADOWS) && !defined(NO_SHADOW)
	float out_by = 0.08 * (1.0 - max(v_sunny.a, 0.0));
	vec4  p = vec4(at + normal * ((far > f_cascade_end.x ? f_cascade_texel.y : f_cascade_texel.x) + out_by), 1.0);
	v_in_map = vec4(dot(f_cascade0, p), dot(f_cascade1, p), dot(f_cascade2, p), far);
#endif
}
)";

const char LEFT_OUT[] = R"(
in vec3 v_at;

#if defined(DITHERS) || defined(FADES)
uniform vec4 f_fades;  // dither from, to; alpha from, to
#endif

#ifdef DITHERS
bool dropped(vec3 to_eye, float far) {
	// Pixels drop out one by one: far away, or (when it ends nearer than it begins) where they stand between eye and player.
	float keep = 1.0 - clamp((far - f_fades.x) / (f_fades.y - f_fades.x), 0.0, 1.0);
	if (f_fades.y < f_fades.x) {
		vec3  player = character_pos - eye;
		float away = dot(player, player), along = -dot(to_eye, player) / away;
		float aside = length(to_eye + player * along);
		float above = v_at.y + f_origin.y - character_pos.y + 0.4;  // the player's knees
		keep = along > 0.0 && along < 0.93 ? max(smoothstep(0.5, 1.0, aside / mix(min(1.6, 0.3 * sqrt(away)), 1.0, along)), 1.0 - smoothstep(0.0, 0.2, above)) : 1.0;
#ifdef MOVES
		keep = min(keep, smoothstep(2.0, 4.0, far));  // boughs hang all round the eye
#endif
		if (f_fades.z * f_foe.w > 0.0) {  // a cone from the eye, as wide as whom the player fights
			vec3 foe = f_foe.xyz - f_eye;
			away  = length(foe);
			along = -dot(to_eye, foe) / away;
			aside = length(to_eye + foe * (along / away)) * away / (max(along, 0.01) * f_foe.w);
			above = v_at.y - f_foe.y + 0.8 * f_foe.w;  // its feet
			if (along < away) keep = min(keep, max(smoothstep(1.0, 1.5, aside), 1.0 - smoothstep(0.0, 0.2, above)));
		}
	}
	return grain(gl_FragCoord.xy) >= keep;
}
#endif

#ifdef SHADOWS
uniform sampler2DArrayShadow f_shadow;

// How dark shadows are so far away: they fade over the last fifth.
float shadow_at(float far) { return f_shadow_strength * clamp(5.0 - 5.0 * far / f_shadow_end, 0.0, 1.0); }

float in_sun(vec4 at) {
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
	return lit;
}

// Of only two maps: both are seen from the same side, so the second is the first, shrunk and moved.
float in_sun_of_two(vec3 near, float far) {
	return in_sun(far > f_cascade_end.x ? vec4(near.xy * f_cascade3.w + f_cascade3.xy, f_cascade_layer.y, near.z + f_cascade3.z) : vec4(near.xy, f_cascade_layer.x, near.z));
}
#endif
)";

const char LIT_CORNERS[] = R"(
in vec4 v_sunny, v_shady, v_in_map;
out vec4 f_out;

void main() {
#ifdef DITHERS
	vec3 to_eye = f_eye - v_at;
	if (dropped(to_eye, length(to_eye))) discard;
#endif
	float lit = max(v_sunny.a, 0.0);
#if defined(SHADOWS) && !defined(NO_SHADOW)
	lit *= mix(1.0, in_sun_of_two(v_in_map.xyz, v_in_map.w), shadow_at(v_in_map.w));
#endif
	vec3 c = v_shady.rgb + v_sunny.rgb * lit;
	f_out = vec4(c, mix(v_shady.a, 0.15, lit * dot(v_sunny.rgb, vec3(1.0)) / (dot(c, vec3(1.0)) + 1e-5)));
#ifdef NO_POST
	f_out.rgb = tone_mapped(f_out.rgb);
#endif
}
)";

const char TOOLS[] = R"(
in vec3 v_normal;
in vec4 v_colour;
in vec2 v_uv;
in vec3 v_mesh;
flat in vec3 v_origin;
flat in vec4 v_number0, v_number1, v_number2, v_number3, v_wears;
out vec4 f_out;

vec3 origin;
vec4 colour;
vec2 uv;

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

// The same for what one sees that many metres above.
float scene_depth_above(float metres) {
#ifdef READS_DEPTH
	int tall = textureSize(f_scene_depth, 0).y, up = max(int(metres * float(tall) * 0.5 / (f_view.y * depth)), 2);
	return depth_at(texelFetch(f_scene_depth, ivec2(int(gl_FragCoord.x), min(int(gl_FragCoord.y) + up, tall - 1)), 0).r);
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
#ifdef PICTURE
uniform sampler2D albedo_texture;
#else
uniform sampler2DArray f_colours;
#endif
#ifdef BUMPY
uniform sampler2DArray f_reliefs;
#endif

// Triplanar: the side of the mesh that the pixel faces most decides, in the mesh's own metres. Chamfers face two sides
// alike: they go with the upper one, then with the front.
vec2 mapped_uv() {
	vec3 n = abs(cross(dFdx(v_mesh), dFdy(v_mesh))) * vec3(1.0, 1.1, 1.05);
	vec2 planar = n.y > n.x && n.y > n.z ? v_mesh.xz : n.x > n.z ? v_mesh.zy * vec2(1.0, -1.0) : v_mesh.xy * vec2(1.0, -1.0);
	return v_wears.w > 1.5 ? planar : v_uv;
}

void surface(inout Surface s) {
	vec2 at = mapped_uv() * v_number3.xy + v_number3.zw;
	s.alpha     = v_colour.a;
	s.roughness = v_number1.x;
	s.metallic  = v_number1.y;
	s.specular  = v_number1.z;
#ifdef PICTURE
	vec4 t = texture(albedo_texture, at);
	s.alpha *= t.a;
#else
	vec4 t = texture(f_colours, vec3(at, v_wears.x));
	s.roughness *= t.a;
#endif
	s.albedo = v_colour.rgb * t.rgb;
#ifdef BUMPY
	s.normal = bumped(texture(f_reliefs, vec3(at, v_wears.y)).xyz, at, v_number2.w);
#endif
}
)";

const char PIXEL[] = R"(
#ifdef SHADOWS
// facing: how much the surface looks at the sun. One that hardly does is looked up farther out, or the flat
// sides of round things would draw their corners in its shadow.
float sunlit(vec3 normal, float far, float facing) {
	float out_by = 0.08 * (1.0 - facing);
	// Chosen, not looked up by number: software rasterisers fetch indexed numbers pixel by pixel.
#ifdef CASCADES_4
	vec4 x = f_cascade0, y = f_cascade1, z = f_cascade2;
	vec2 map = vec2(f_cascade_layer.x, f_cascade_texel.x);
	if (far > f_cascade_end.x) x = f_cascade3, y = f_cascade4, z = f_cascade5, map = vec2(f_cascade_layer.y, f_cascade_texel.y);
	if (far > f_cascade_end.y) x = f_cascade6, y = f_cascade7, z = f_cascade8, map = vec2(f_cascade_layer.z, f_cascade_texel.z);
	if (far > f_cascade_end.z) x = f_cascade9, y = f_cascade10, z = f_cascade11, map = vec2(f_cascade_layer.w, f_cascade_texel.w);
	vec4 p = vec4(v_at + normal * (map.y + out_by), 1.0);
	float lit = in_sun(vec4(dot(x, p), dot(y, p), map.x, dot(z, p)));
#else
	vec4  p = vec4(v_at + normal * ((far > f_cascade_end.x ? f_cascade_texel.y : f_cascade_texel.x) + out_by), 1.0);
	float lit = in_sun_of_two(vec3(dot(f_cascade0, p), dot(f_cascade1, p), dot(f_cascade2, p)), far);
#endif
	return mix(1.0, lit, shadow_at(far));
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

#if defined(FAR_MIRRORS) && defined(READS_DEPTH)
uniform sampler2D f_scene;

// Hills, woods and clouds far behind the water look much the same from the eye as from the water: one look will do.
vec3 mirrored_at(vec3 way, vec3 sky) {
	vec4 there = f_to_clip * vec4(v_at + way * (40.0 + 1.5 * depth), 1.0);
	vec2 uv = clamp(there.xy / max(there.w, 1e-4) * 0.5 + 0.5, vec2(0.002, 0.0), vec2(0.998, 1.0));
	bool behind = there.w > 0.0 && depth_at(textureLod(f_scene_depth, uv, 0.0).r) > depth;
	return behind ? mix(sky, textureLod(f_scene, uv, 0.0).rgb, smoothstep(1.0, 0.9, uv.y)) : sky;
}
#endif

#if defined(MIRRORS) && defined(READS_DEPTH)
uniform sampler2D f_scene;

// What a ray from here meets in the picture; where it meets nothing, the sky behind, drawn or not.
vec3 mirrored_at(vec3 way, vec3 sky) {
	vec4  from = f_to_clip * vec4(v_at, 1.0), along = f_to_clip * vec4(way, 0.0);
	float at = 0.3, stride = 0.5;
	for (int i = 0; i < 16; i++) {
		vec4  p = from + along * at;
		vec2  uv = p.xy / p.w * 0.5 + 0.5;
		if (p.w < 0.1 || clamp(uv, 0.0, 1.0) != uv) break;
		float behind = p.w - depth_at(textureLod(f_scene_depth, uv, 0.0).r);
		if (behind > 0.0 && behind < stride * 2.0 + 0.5) {
			float low = at - stride, high = at;
			for (int k = 0; k < 4; k++) {
				at = (low + high) * 0.5;
				p  = from + along * at;
				uv = p.xy / p.w * 0.5 + 0.5;
				if (p.w > depth_at(textureLod(f_scene_depth, uv, 0.0).r)) high = at; else low = at;
			}
			vec2 edge = smoothstep(0.0, 0.1, uv) * smoothstep(1.0, 0.9, uv);
			return mix(sky, textureLod(f_scene, uv, 0.0).rgb, edge.x * edge.y);
		}
		stride *= 1.45;
		at += stride;
	}
	vec2 uv = along.xy / max(along.w, 1e-4) * 0.5 + 0.5, edge = smoothstep(0.0, 0.1, uv) * smoothstep(1.0, 0.9, uv);
	bool open = along.w > 0.0 && depth_at(textureLod(f_scene_depth, uv, 0.0).r) > 99999.0;
	return open ? mix(sky, textureLod(f_scene, uv, 0.0).rgb, edge.x * edge.y) : sky;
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
	if (dropped(to_eye, far)) discard;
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
	vec3 albedo = to_linear(s.albedo);
	float lies = v_wears.z * clamp(f_normal.y * 4.0 - 1.4, 0.0, 1.0);
	albedo = covered(albedo, lies);

#ifdef UNSHADED
#ifdef ADDS
	vec3 c = albedo;
#else
	vec3 c = before_tone_curve(s.albedo);
#endif
#ifdef OWN
	c += to_linear(s.emission) * s.emission_energy;
#endif
	float shade = 0.0;
#else
	float facing = max(dot(n, f_sun_way), 0.0);
#if defined(SHADOWS) && !defined(NO_SHADOW)
	facing *= sunlit(f_normal, far, facing);
#endif
	vec3 around = sky_light(n);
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
	// Not counted to four, or compilers unroll it: software rasterisers then go through all four where hardly one shines.
	while (near.x != 0u) {
		uint k = near.x;
		vec4 lamp = f_lamp_at[k - 1u], glow = f_lamp_light[k - 1u];
		vec3 way = lamp.xyz - v_at;
		float d2 = dot(way, way), away = d2 * lamp.w * lamp.w;
		if (away < 1.0) {
			float near_by = inversesqrt(max(d2, 0.01)), left = 1.0 - away * away;
			way *= near_by;
			// Approximates pow(near_by, attenuation) for attenuations from 1 to 1.5: where processors draw, pow() is slow.
			float fallen = near_by * (1.0 + (glow.w - 1.0) * (near_by - 1.0) * max(1.8 - 1.31 * near_by, 0.9));
			float power = left * left * fallen * max(dot(n, way), 0.0);
#ifdef LAMP_SHADOWS
			if (float(k) <= f_lamp_grid.w) power *= lamplit(lamp.xyz, 1.0 / lamp.w, float(k) - 1.0, f_normal);
#endif
			light += glow.rgb * power;
#ifdef GLOSSY
			gloss += glow.rgb * power * highlight(n, way, s.roughness);
#endif
		}
		near = uvec4(near.yzw, 0u);
		if (near.x == 0u) break;  // here, too, or they go round once more for nothing; and Direct3D refuses the shadow's look-up in a loop without it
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
#if (defined(MIRRORS) || defined(FAR_MIRRORS)) && defined(READS_DEPTH)
	// Ripples stretch the picture, but don't tear it.
	mirrored = mirrored_at(reflect(-view, normalize(mix(f_normal, n, 0.12))), mirrored);
	slant = min(slant * 1.15, 1.0), s2 = slant * slant;
	around *= 1.0 - s2, light *= 1.0 - s2;
#endif
	vec3  back = f0 + (max(vec3(1.0 - s.roughness), f0) - f0) * (s2 * s2 * slant);
	vec3  c = albedo * (1.0 - s.metallic) * (light + around) + f0 * gloss + mix(mirrored, around, s.roughness) * back * (1.0 - s.roughness * 0.6);
#else
	vec3 c = albedo * (light + around);
#endif
	c = with_puddles(c, n, max(-snow.a, 0.0) * lies * s.specular);
#if defined(BUMPY) && !defined(OWN)
	float edge = 1.0 - max(dot(n, view), 0.0);
	c += mix(vec3(1.0), albedo, 0.5) * (light + around) * (v_number1.w * 0.5 * edge * edge * edge);
#endif
	float shade = from_around(light, around);
#if defined(OWN)
	c += to_linear(s.emission) * s.emission_energy;
#else
	c += v_number2.rgb;
#endif
#endif

#ifndef NO_FOG
	vec4 air = air_before(far);
	c = mix(air.rgb, c, air.a);
	shade *= air.a;
#endif

	float alpha = s.alpha;
#ifdef FADES
	alpha *= 1.0 - clamp((far - f_fades.z) / (f_fades.w - f_fades.z), 0.0, 1.0);
#endif
#ifdef NO_POST
	c = tone_mapped(c);
#endif
#ifdef BLENDS
	f_out = vec4(c, alpha);
#else
	f_out = vec4(c, shade);  // the share of its light that comes from all around: what ambient occlusion takes away later
#endif
}
)";

}  // namespace SurfaceTexts
