#include "world/sky/cloud_surface.h"

#include "core/geometry.h"
#include "core/noise.h"

// Clouds lie on a flat plane above the world: overhead they are far apart, near the horizon they are close together.
std::shared_ptr<const ShaderCode> cloud_surface() {
	auto code      = std::make_shared<ShaderCode>();
	code->name     = "clouds";
	code->unshaded = true;
	code->per_piece = {"vec3 lit_color", "vec3 dark_color", "float coverage", "float opacity", "float speed"};
	code->fragment  = R"(
// Chance without a sine, of which every pixel would need twenty.
float cell(vec2 at) {
	vec2 p = fract(at * vec2(0.1379, 0.0917));
	p += dot(p, p.yx + 19.37);
	return fract((p.x + p.y) * p.x * 1.371);
}

float bump(vec2 at) {
	vec2 corner = floor(at), f = fract(at);
	f = f * f * (3.0 - 2.0 * f);
	return mix(mix(cell(corner), cell(corner + vec2(1, 0)), f.x),
	           mix(cell(corner + vec2(0, 1)), cell(corner + vec2(1, 1)), f.x), f.y);
}

float billow(vec2 at) {
	float sum = 0.0, height = 0.5;
	for (int i = 0; i < 5; i++) {
		sum += bump(at) * height;
		at = at * 2.03 + vec2(11.3, 7.7);
		height *= 0.5;
	}
	return sum;
}

void surface(inout Surface s) {
	vec3 d = normalize(world - origin);
	vec2 at = d.xz / max(d.y, 0.03) * 0.5 + vec2(time * speed, time * speed * 0.6);
	float n = billow(at * 1.6);
	s.albedo = mix(dark_color, lit_color, smoothstep(coverage, coverage + 0.45, n));
	s.alpha = smoothstep(coverage, coverage + 0.22, n) * smoothstep(0.02, 0.26, d.y) * opacity;
}
)";
	return code;
}

TextureRef cloud_picture() {
	constexpr int W = 256, H = 128;
	auto          picture = std::make_shared<Texture>(W, H);
	auto          noise   = Noise(1018, 0.012, 4).seamless(W, H);
	auto          alpha   = [](double v) {  // clear, a thin rim, then dense
        return v < 0.42 ? v / 0.42 * 0.1 : v < 0.62 ? blend(0.1, 0.9, (v - 0.42) / 0.2) : blend(0.9, 1.0, (v - 0.62) / 0.38);
	};
	for (int y = 0; y < H; y++)
		for (int x = 0; x < W; x++) {
			double out = std::hypot(x - W / 2.0, (y - H / 2.0) * W / H) / (W / 2.0);  // a cloud ends before its card does
			picture->set(x, y, {1, 1, 1, alpha(noise[size_t(y) * W + x]) * smoothstep(0.98, 0.5, out)});
		}
	return picture;
}
