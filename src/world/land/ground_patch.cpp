#include "world/land/ground_patch.h"

#include <span>

#include "core/stable_hash.h"

namespace {

constexpr uint32_t AROUND = 72;

// From the middle outward: share of the radius, of the top's height, and how much of the patch one still sees.
struct Ring { double out, height, seen; };
constexpr Ring INNER[] = {{0.45, 1, 1}, {0.78, 1, 1}}, RIM[] = {{0.78, 1, 1}, {0.88, 0.85, 0.72}, {0.97, 0.6, 0.3}, {1.06, 0.5, 0}};

// How far the rim swings out here: bays and tongues, never a circle.
double winding(double angle, double phase) {
	return 1 + 0.05 * std::sin(2 * angle + phase) + 0.04 * std::sin(5 * angle - phase) + 0.025 * std::sin(9 * angle + 2 * phase);
}

std::shared_ptr<MeshData> rings(std::span<const Ring> rings, double radius, double top, double phase) {
	auto mesh = std::make_shared<MeshData>();
	auto add  = [&](double x, double y, double z, double seen) {
		mesh->points.emplace_back(x, y, z);
		mesh->normals.emplace_back(0, 1, 0);
		mesh->uvs.emplace_back(x / (2 * radius) + 0.5, z / (2 * radius) + 0.5);
		mesh->colours.emplace_back(1, 1, 1, seen);
	};
	for (auto& ring : rings)
		for (uint32_t i = 0; i < AROUND; i++) {
			double angle = TAU * i / AROUND, out = radius * ring.out * winding(angle, phase);
			add(std::cos(angle) * out, top * ring.height, std::sin(angle) * out, ring.seen);
		}
	for (uint32_t i = 0; i < AROUND; i++)
		for (uint32_t ring = 0; ring + 1 < rings.size(); ring++) {
			uint32_t next = (i + 1) % AROUND, a = ring * AROUND + i, b = ring * AROUND + next, c = a + AROUND, d = b + AROUND;
			mesh->indices.insert(mesh->indices.end(), {a, c, b, b, c, d});
		}
	return mesh;
}

}  // namespace

std::unique_ptr<MeshNode> ground_patch(const std::string& name, double radius, double top, MaterialRef material) {
	double phase = double(StableHash::fnv31(name) % 1000) / 1000 * TAU;
	auto   inner = rings(INNER, radius, top, phase);
	auto   middle = uint32_t(inner->points.size());
	inner->points.emplace_back(0, top, 0);
	inner->normals.emplace_back(0, 1, 0);
	inner->uvs.emplace_back(0.5, 0.5);
	inner->colours.emplace_back(1, 1, 1, 1);
	for (uint32_t i = 0; i < AROUND; i++) inner->indices.insert(inner->indices.end(), {middle, i, (i + 1) % AROUND});

	auto rim           = std::make_shared<Material>(*material);  // only this part is see-through: it costs more to draw
	rim->blend         = Material::Blend::Alpha;
	rim->vertex_colour = true;
	rim->priority      = -1;  // under pools and panes

	auto patch = std::make_unique<MeshNode>(name, Form::made(inner), std::move(material));
	auto& edge = patch->make<MeshNode>("Rim", Form::made(rings(RIM, radius, top, phase)), rim);
	for (MeshNode* part : {patch.get(), &edge}) part->showing.casts_shadow = false;
	return patch;
}
