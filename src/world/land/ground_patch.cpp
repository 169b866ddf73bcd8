#include "world/land/ground_patch.h"

#include "core/stable_hash.h"

namespace {

constexpr uint32_t AROUND = 72;

// From the middle outward: share of the radius, and how the top goes over into the ground (m below it at the end).
constexpr struct { double out, height; bool winds; } RINGS[] = {{0.5, 1, false}, {0.88, 1, true}, {0.97, 0.6, true}, {1.0, 0, true}, {1.02, -1, true}};
constexpr double   SKIRT = 0.3;

}  // namespace

std::unique_ptr<MeshNode> ground_patch(const std::string& name, double radius, double top, MaterialRef material) {
	double phase = double(StableHash::fnv31(name) % 1000) / 1000 * TAU;
	auto   mesh  = std::make_shared<MeshData>();
	auto   add   = [&](double x, double y, double z) {
        mesh->points.emplace_back(x, y, z);
        mesh->normals.emplace_back(0, 1, 0);
        mesh->uvs.emplace_back(x / (2 * radius) + 0.5, z / (2 * radius) + 0.5);
	};
	add(0, top, 0);
	for (auto& ring : RINGS)
		for (uint32_t i = 0; i < AROUND; i++) {
			double a    = TAU * i / AROUND;
			double wind = 0.03 * std::sin(3 * a + phase) + 0.025 * std::sin(5 * a - phase) + 0.018 * std::sin(11 * a + 2 * phase);
			double out  = radius * ring.out * (ring.winds ? 1 + wind : 1);
			add(std::cos(a) * out, ring.height < 0 ? -SKIRT : top * ring.height, std::sin(a) * out);
		}
	for (uint32_t i = 0; i < AROUND; i++) {
		uint32_t next = (i + 1) % AROUND;
		mesh->indices.insert(mesh->indices.end(), {0, 1 + i, 1 + next});
		for (uint32_t ring = 0; ring + 1 < std::size(RINGS); ring++) {
			uint32_t a = 1 + ring * AROUND + i, b = 1 + ring * AROUND + next, c = a + AROUND, d = b + AROUND;
			mesh->indices.insert(mesh->indices.end(), {a, c, b, b, c, d});
		}
	}
	auto patch = std::make_unique<MeshNode>(name, Form::made(mesh), std::move(material));
	patch->showing.casts_shadow = false;
	return patch;
}
