#include "models/places/skyline.h"

#include "core/stable_hash.h"
#include "core/text.h"
#include "models/bricks/palette.h"

#include <algorithm>

namespace {

// A whole number of each wave fits on the circle, so that the ring of hills closes.
constexpr struct { int waves; double weight; } OCTAVES[] = {{2, 1}, {3, 0.78}, {5, 0.56}, {8, 0.4}, {13, 0.26}, {21, 0.16}};
constexpr double ALL_WEIGHTS = 3.16;

const glm::vec4 FOOT{1, 1, 1, 1}, PEAK{0.5, 0.56, 0.7, 1};  // × the ring's tint

}  // namespace

std::vector<double> skyline_heights(int64_t seed, int segments, double base, double amp) {
	double phase[std::size(OCTAVES)];
	for (size_t k = 0; k < std::size(OCTAVES); k++)
		phase[k] = static_cast<double>(StableHash::fnv31(fill("skyline_%d_%d", seed, k)) % 100000) / 100000 * TAU;

	std::vector<double> out(std::max(segments, 8));
	for (size_t i = 0; i < out.size(); i++) {
		double around = TAU * static_cast<double>(i) / static_cast<double>(out.size()), sum = 0;
		for (size_t k = 0; k < std::size(OCTAVES); k++)
			sum += OCTAVES[k].weight * (1 - std::abs(std::sin(OCTAVES[k].waves * around + phase[k])));
		out[i] = base + amp * std::pow(clamp(sum / ALL_WEIGHTS, 0, 1), 1.9);  // sharper peaks, flatter valleys
	}
	return out;
}

std::unique_ptr<MeshNode> skyline_ring(const std::vector<double>& heights, double radius, const Colour& tint) {
	auto mesh  = std::make_shared<MeshData>();
	auto count = static_cast<uint32_t>(heights.size());
	for (uint32_t i = 0; i < count; i++) {
		double around = TAU * i / count, x = std::cos(around) * radius, z = std::sin(around) * radius;
		for (double y : {-0.3 * radius, 0.0, heights[i]}) mesh->points.emplace_back(x, y, z);  // the first: a skirt below the horizon
		// The sun stands to one side of the hills, so slopes on the other side are in the shade.
		double rise = (heights[(i + 1) % count] - heights[(i + count - 1) % count]) / (2 * TAU / count * radius);
		auto   lit  = static_cast<float>(1 + 0.3 * clamp(1.6 * rise, -1, 1));
		for (auto& colour : {FOOT, FOOT, PEAK * glm::vec4(lit, lit, lit, 1)}) mesh->colours.push_back(colour);
		uint32_t a = i * 3, b = (i + 1) % count * 3;
		for (uint32_t up : {0u, 1u})
			for (uint32_t corner : {a + up, b + up, a + up + 1, a + up + 1, b + up, b + up + 1}) mesh->indices.push_back(corner);
	}

	auto material                = std::make_shared<Material>();
	material->albedo             = Palette::harmonize(tint);
	material->vertex_colour      = true;
	material->cull               = Material::Cull::None;
	material->unshaded           = true;
	material->no_fog             = true;
	material->no_received_shadow = true;

	auto made = std::make_unique<MeshNode>("Skyline", Form::made(mesh), material);
	made->showing.casts_shadow = false;
	made->showing.sky          = true;
	made->showing.cull_margin  = radius * 2;  // never gone while the camera turns
	return made;
}

Colour skyline_tint(const Colour& fog, const Colour& sky, double layer) {
	return Palette::harmonize(fog.mixed(sky, 0.04 + 0.34 * clamp(layer, 0, 1)));
}
