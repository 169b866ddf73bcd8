#include "textures.h"
#include <algorithm>
#include <cmath>

namespace {

constexpr Rgb EARTH{1.0, 0.96, 0.9}, STONE{0.99, 0.99, 1.0}, TIMBER{1.0, 0.94, 0.85}, STRAW{1.0, 0.95, 0.8};

// A soft ground, then thousands of blades over it, later ones in front.
void grass(Canvas& c) {
	constexpr Rgb SHADE{0.50, 0.58, 0.46}, TIP{0.96, 1.0, 0.88};
	c.each([&](double u, double v, Rgb& colour, double& height) {
		double tuft = layers(u, v, 9, 9, 4, 11);
		colour = mix(SHADE, TIP, 0.15 + 0.4 * tuft);
		height = 0.3 * tuft;
	});
	for (uint32_t i = 0; i < 5200; i++) {
		double x = dice(21, i) * c.side(), y = dice(22, i) * c.side();
		double lean = (dice(23, i) - 0.5) * 1.2, bend = (dice(24, i) - 0.5) * 0.06;
		int    length = 12 + int(dice(25, i) * 18);
		double light  = 0.35 + 0.65 * dice(26, i);
		for (int s = 0; s < length; s++) {
			double up = double(s) / length;  // 0 at the root
			int    px = int(x + lean * s + bend * s * s), py = int(y) - s, wide = up < 0.3 ? 3 : up < 0.75 ? 2 : 1;
			Rgb    blade = mix(SHADE, TIP, light * (0.3 + 0.7 * up));
			for (int w = 0; w < wide; w++) {
				c.colour(px + w, py) = mix(c.colour(px + w, py), blade * (w ? 0.94 : 1), 0.9);
				c.height(px + w, py) = 0.35 + 0.65 * up * light;
			}
		}
	}
}

void dirt(Canvas& c) {
	c.each([](double u, double v, Rgb& colour, double& height) {
		double crumbs = layers(u, v, 12, 12, 5, 31), grit = noise(u, v, 170, 170, 32);
		height = 0.25 + 0.4 * crumbs + 0.06 * grit;
		colour = EARTH * (0.68 + 0.3 * crumbs + 0.08 * grit);
		for (int size : {13, 29}) {  // few big pebbles, many small ones, none of them round
			double a = u + (layers(u, v, size * 2, size * 2, 2, 37) - 0.5) / size * 0.9;
			double b = v + (layers(u, v, size * 2, size * 2, 2, 38) - 0.5) / size * 0.9;
			Cell   pebble = cell(a, b, size, size, 33 + size);
			double wide = dice(35, pebble.id, size) * 0.75 - 0.35;  // below 0: no pebble here
			if (wide < 0.1) continue;
			double top = smooth(wide, wide * 0.75, pebble.near), foot = smooth(wide * 1.2, wide, pebble.near) * (1 - top);
			colour = mix(colour * (1 - 0.2 * foot), mix(EARTH, STONE, 0.7) * (0.72 + 0.2 * dice(36, pebble.id) + 0.1 * crumbs), top);
			height += 0.35 * smooth(wide, wide * 0.3, pebble.near);
		}
	});
}

// Facets that lean different ways, split by cracks.
void minerock(Canvas& c) {
	c.each([](double u, double v, Rgb& colour, double& height) {
		double shake = 0.045;
		double a = u + shake * (layers(u, v, 7, 7, 3, 41) - 0.5), b = v + shake * (layers(u, v, 7, 7, 3, 42) - 0.5);
		Cell   big = cell(a, b, 6, 6, 43), small = cell(a, b, 15, 15, 44);
		double crack = smooth(0.0, 0.09, big.next - big.near), chip = smooth(0.0, 0.11, small.next - small.near);
		double rough = layers(u, v, 16, 16, 4, 45);
		double face  = 0.78 + 0.14 * dice(46, big.id) + 0.09 * dice(47, small.id);
		height = (0.35 + 0.25 * dice(46, big.id) + 0.15 * dice(47, small.id) + 0.2 * rough) * (0.45 + 0.55 * crack) * (0.85 + 0.15 * chip);
		colour = STONE * (face * (0.8 + 0.25 * rough) * (0.55 + 0.45 * crack) * (0.86 + 0.14 * chip));
	});
}

// Four boards lying along u, each with its seam elsewhere.
void plank(Canvas& c) {
	c.each([](double u, double v, Rgb& colour, double& height) {
		int    board = int(v * 4);
		double across = v * 4 - board, joint = dice(51, board);
		double along  = u - joint - std::floor(u - joint);  // the seam is at 0
		double wave = 0.05 * noise(u, v, 3, 8, 52);
		double grain = noise(u, v + wave, 4, 72, 53 + board), fine = noise(u, v + wave, 9, 128, 58);
		double edge = smooth(0.0, 0.07, across) * smooth(1.0, 0.93, across) * smooth(0.0, 0.012, along) * smooth(1.0, 0.988, along);
		double tone = 0.86 + 0.12 * dice(59, board);
		for (double nail : {0.04, 0.96}) {
			double dx = (along - nail) * 256, dy = (std::fabs(across - 0.5) - 0.25) * 64;
			if (dx * dx + dy * dy < 3.2) tone *= 0.62;
		}
		height = (0.6 + 0.25 * grain + 0.1 * fine) * edge;
		colour = TIMBER * (tone * (0.8 + 0.17 * grain + 0.08 * fine) * (0.42 + 0.58 * edge));
	});
}

// The same boards under a coat that is nearly white: the wall's own colour comes out, seams and grain still show.
void limewash(Canvas& c) {
	plank(c);
	c.each([](double, double, Rgb& colour, double&) { colour = mix(colour, {1, 1, 0.98}, 0.62); });
}

// Long plates that run up the trunk, with deep furrows between.
void bark(Canvas& c) {
	c.each([](double u, double v, Rgb& colour, double& height) {
		double sway  = u + 0.06 * (layers(u, v, 6, 4, 3, 61) - 0.5), rise = v + 0.2 * (noise(u, v, 16, 4, 62) - 0.5);
		Cell   plate = cell(sway, rise, 9, 3, 63);
		double top   = smooth(0.02, 0.34, plate.next - plate.near);
		double fibre = noise(sway, v, 72, 9, 64), split = smooth(0.25, 0.45, noise(sway, v, 34, 5, 65));
		height = top * (0.6 + 0.15 * dice(66, plate.id) + 0.15 * fibre) * (0.8 + 0.2 * split);
		colour = TIMBER * ((0.46 + 0.42 * top + 0.06 * dice(66, plate.id)) * (0.82 + 0.18 * fibre) * (0.86 + 0.14 * split));
	});
}

// Rows of straw, each hanging over the one below.
void thatch(Canvas& c) {
	c.each([](double u, double v, Rgb& colour, double& height) {
		constexpr int ROWS = 4;
		int    edge   = int(v * ROWS + 0.5);  // the nearest row of loose ends, ragged in its own way
		double ragged = 0.05 * noise(u, 0, 40, 1, 71 + edge % ROWS) * smooth(0.5, 0.25, std::fabs(v * ROWS - edge));
		double down   = (v + ragged) * ROWS;
		int    row    = int(down) % ROWS;
		double hang   = down - int(down);  // 0 at the roots of the straw, 1 at its loose ends
		double lean   = u + 0.012 * noise(u, v, 9, 4, 76);
		double straw  = noise(lean, v, 118, 3, 77 + row), bundle = noise(lean, v, 17, 2, 87 + row);
		double shadow = smooth(0.0, 0.22, hang);  // the roots are in the shadow of the row above
		height = (0.3 + 0.7 * hang) * (0.7 + 0.3 * straw);
		colour = STRAW * ((0.62 + 0.3 * straw + 0.14 * bundle) * (0.5 + 0.5 * shadow));
	});
}

// Courses of blocks with rounded corners; the joints lie deep.
void stonewall(Canvas& c) {
	constexpr int COURSES = 8, BLOCKS = 5;
	c.each([](double u, double v, Rgb& colour, double& height) {
		double a = u + 0.010 * (layers(u, v, 9, 9, 3, 81) - 0.5), b = v + 0.012 * (layers(u, v, 9, 9, 3, 82) - 0.5);
		b -= std::floor(b);
		int    course = int(b * COURSES);
		double x = (a - std::floor(a)) * BLOCKS + (course % 2) * 0.5;
		// Each joint is moved a little off the even beat.
		auto joint = [&](int n) { return n + 0.5 * (dice(83, course, ((n % BLOCKS) + BLOCKS) % BLOCKS) - 0.5); };
		int  block = int(std::floor(x));
		if (x < joint(block)) block--;
		if (x >= joint(block + 1)) block++;
		double left = (x - joint(block)) / BLOCKS, right = (joint(block + 1) - x) / BLOCKS;
		double top = b - double(course) / COURSES, low = double(course + 1) / COURSES - b;
		double in_x = std::min(left, right), in_y = std::min(top, low);
		constexpr double ROUND = 0.026;
		double dx = std::max(0.0, ROUND - in_x), dy = std::max(0.0, ROUND - in_y);
		double face = smooth(ROUND * 0.95, ROUND * 0.45, std::sqrt(dx * dx + dy * dy));
		uint32_t id = uint32_t(((block % BLOCKS) + BLOCKS) % BLOCKS);
		double rough = layers(u, v, 14, 14, 5, 84);
		height = face * (0.55 + 0.2 * dice(85, course, id) + 0.25 * rough);
		colour = mix(STONE * 0.48, mix(STONE, EARTH, dice(86, course, id)) * (0.78 + 0.12 * dice(87, course, id) + 0.25 * (rough - 0.5)), face);
	});
}

// Scales in rows, every other row moved by half, the upper row on top.
void roof(Canvas& c) {
	constexpr int ROWS = 10, TILES = 8;
	c.each([](double u, double v, Rgb& colour, double& height) {
		double down = v * ROWS;
		int    row  = int(down);
		for (int back = 1; back >= 0; back--) {  // the tiles of the row above reach down into this row
			int    r = (row - back + ROWS) % ROWS;
			double x = u * TILES + (r % 2) * 0.5, y = down - row + back;  // y: 0 at the top of that row
			int    tile = int(std::floor(x)) % TILES;
			double side = std::fabs(x - std::floor(x) - 0.5) * 2;  // 0 in the middle, 1 at the gap
			double end  = 1.32 - 0.42 * side * side;               // round lower edge
			if (y > end && back) continue;
			double rim  = smooth(0.0, 0.10, end - y) * smooth(1.0, 0.93, side);
			double grit = layers(u, v, 24, 24, 3, 91);
			double tone = 0.8 + 0.16 * dice(92, r, tile) + 0.1 * (grit - 0.5);
			double shade = back ? 1 : 0.62 + 0.38 * smooth(0.3, 1.0, y);
			height = (0.35 + 0.5 * y / 1.32) * (0.5 + 0.5 * rim);
			colour = EARTH * (tone * shade * (0.55 + 0.45 * rim));
			if (back) return;
		}
	});
}

}  // namespace

const std::vector<Texture> TEXTURES = {
	{"grass",     512, grass,     0.8, 0.85},
	{"dirt",      512, dirt,      1.8, 0.84},
	{"minerock",  512, minerock,  4.0, 0.80},
	{"plank",     256, plank,     2.0, 0.82},
	{"limewash",  256, limewash,  1.2, 0.95},
	{"bark",      256, bark,      3.0, 0.80},
	{"thatch",    256, thatch,    2.0, 0.80},
	{"stonewall", 512, stonewall, 4.0, 0.80},
	{"roof",      512, roof,      4.0, 0.80},
};
