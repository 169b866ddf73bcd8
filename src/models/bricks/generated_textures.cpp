#include "models/bricks/generated_textures.h"

#include "core/geometry.h"
#include "core/noise.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "models/models.h"

#include <algorithm>

namespace {

double part(std::string_view name, int i) { return static_cast<double>(StableHash::fnv31(fill(name, i)) % 1000) / 1000; }

// Keeps what is stronger where two cracks meet.
void blot(Texture& picture, const Vec2& at, double wide, double strength) {
	int reach = static_cast<int>(std::ceil(wide));
	int cx = static_cast<int>(std::floor(at.x)), cy = static_cast<int>(std::floor(at.y));
	for (int dy = -reach; dy <= reach; dy++)
		for (int dx = -reach; dx <= reach; dx++) {
			double d = std::hypot(dx, dy);
			if (d > wide) continue;
			double alpha = strength * (1 - d / std::max(wide, 0.001));
			if (alpha > picture.get(cx + dx, cy + dy).a) picture.set(cx + dx, cy + dy, {1, 1, 1, alpha});
		}
}

}  // namespace

Texture Pictures::soft_dot() {
	constexpr int SIZE = 32;
	Texture       out(SIZE, SIZE);
	out.repeats = false;
	for (int y = 0; y < SIZE; y++)
		for (int x = 0; x < SIZE; x++) {
			double d     = std::hypot(x + 0.5 - SIZE / 2.0, y + 0.5 - SIZE / 2.0) / (SIZE / 2.0);
			double alpha = d < 0.45 ? blend(1, 0.85, d / 0.45) : 0.85 * (1 - (d - 0.45) / 0.55);
			out.set(x, y, {1, 1, 1, std::max(alpha, 0.0)});
		}
	return out;
}

Texture Pictures::moon() {
	constexpr int SIZE = 128;
	struct { Vec2 at; double radius; } craters[5];
	for (int i = 0; i < 5; i++) craters[i] = {{0.25 + 0.5 * part("moon_x_%d", i), 0.25 + 0.5 * part("moon_y_%d", i)}, 0.06 + 0.1 * part("moon_r_%d", i)};

	Texture out(SIZE, SIZE);
	out.mipmaps = out.repeats = false;
	for (int y = 0; y < SIZE; y++)
		for (int x = 0; x < SIZE; x++) {
			Vec2   at{(x + 0.5) / SIZE, (y + 0.5) / SIZE};
			double alpha = 1 - smoothstep(0.86, 1, 2 * glm::distance(at, Vec2{0.5}));
			double shade = 1;
			for (auto& crater : craters) shade -= 0.22 * (1 - smoothstep(0.4 * crater.radius, crater.radius, glm::distance(at, crater.at)));
			shade = std::max(shade, 0.62);
			out.set(x, y, {shade, shade, 0.97 * shade, alpha});
		}
	return out;
}

Texture Pictures::scorch() {
	constexpr int SIZE = 128, ARMS = 9;
	Texture       out(2 * SIZE, SIZE);
	out.repeats = false;
	const Noise ragged(7, 0.045, 3);
	for (int y = 0; y < SIZE; y++)
		for (int x = 0; x < 2 * SIZE; x++) {
			bool   cracked = x >= SIZE;
			double edge    = 0.78 + 0.2 * ragged.at(x, y), far = std::hypot(x % SIZE + 0.5 - SIZE / 2.0, y + 0.5 - SIZE / 2.0) / (SIZE / 2.0);
			double alpha   = (1 - smoothstep(edge - 0.4, edge, far)) * (0.85 + 0.3 * ragged.at(y * 3, x * 3));
			out.set(x, y, {1, 1, 1, clamp(alpha, 0, 1) * (cracked ? 0.85 : 1)});
		}
	for (int arm = 0; arm < ARMS; arm++) {
		int64_t hash   = StableHash::fnv31(fill("crack#%d", arm));
		double  angle  = TAU * arm / ARMS + static_cast<double>(hash % 100) / 100 * 0.5;
		double  length = SIZE * (0.26 + static_cast<double>(hash / 7 % 100) / 100 * 0.2);
		for (int t = 0; t < length; t++) {
			double left = 1 - t / length;
			double bend = std::sin(0.18 * t + static_cast<double>(hash % 31)) * 0.35 * (1 - left);
			Vec2   along{std::cos(angle + bend), std::sin(angle + bend)};
			blot(out, Vec2{SIZE * 1.5, SIZE * 0.5} + along * static_cast<double>(t), std::max(9 * left, 4.0), 0.75 + 0.25 * left);
		}
	}
	return out;
}

Texture Pictures::waves() { return normal_map(Noise(20261018, 0.016, 3).seamless(256, 256), 256, 256, 5); }
Texture Pictures::micro_normal() { return normal_map(Noise(0, 0.035, 4).seamless(256, 256), 256, 256, 3); }

TextureRef Models::drawn(Texture (*paint)()) {
	TextureRef& kept = _drawn[paint];
	if (!kept) kept = std::make_shared<Texture>(paint());
	return kept;
}

TextureRef Models::soft_dot_tex() { return drawn(Pictures::soft_dot); }
TextureRef Models::moon_tex() { return drawn(Pictures::moon); }
TextureRef Models::scorch_tex() { return drawn(Pictures::scorch); }
TextureRef Models::wave_tex() { return drawn(Pictures::waves); }
TextureRef Models::micro_normal() { return drawn(Pictures::micro_normal); }
