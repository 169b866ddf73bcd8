#include "world/land/ground_patch.h"

#include <span>

#include "core/stable_hash.h"

namespace {

constexpr uint32_t AROUND = 72;

// The patch is made of rings, from the middle outward. out: share of the radius; height: share of the height; seen: how
// opaque it is.
struct Ring { double out, height, seen; };
// The transparent rim is narrow, because below it the land must be drawn as well.
constexpr Ring INNER[] = {{0, 1, 1}, {0.45, 1, 1}, {0.9, 1, 1}}, RIM[] = {{0.9, 1, 1}, {0.95, 0.85, 0.72}, {1, 0.6, 0.3}, {1.06, 0.5, 0}};

// How far the rim swings out here: bays and tongues, never a circle.
double winding(double angle, double phase) {
	return 1 + 0.05 * std::sin(2 * angle + phase) + 0.04 * std::sin(5 * angle - phase) + 0.025 * std::sin(9 * angle + 2 * phase);
}

// A patch with a radius and a height of 1 m; each patch is this one, stretched and turned.
std::shared_ptr<MeshData> rings(std::span<const Ring> rings) {
	constexpr double PHASE = 1.1;
	auto mesh = std::make_shared<MeshData>();
	for (auto& ring : rings)
		for (uint32_t i = 0; i < AROUND; i++) {
			double angle = TAU * i / AROUND, out = ring.out * winding(angle, PHASE);
			double x = std::cos(angle) * out, z = std::sin(angle) * out;
			mesh->points.emplace_back(x, ring.height, z);
			mesh->normals.emplace_back(0, 1, 0);
			mesh->uvs.emplace_back(x / 2 + 0.5, z / 2 + 0.5);
			mesh->colours.emplace_back(1, 1, 1, ring.seen);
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
	static const Form WHOLE = Form::made(rings(INNER)), FADING = Form::made(rings(RIM));

	auto rim           = std::make_shared<Material>(*material);  // only the rim is transparent, because transparent surfaces cost more to draw
	rim->blend         = Material::Blend::Alpha;
	rim->vertex_colour = true;
	rim->priority      = -1;  // under pools and panes

	auto patch = std::make_unique<MeshNode>(name, WHOLE, std::move(material));
	patch->scale({radius, top, radius});
	patch->turn_y(double(StableHash::fnv31(name) % 1000) / 1000 * TAU);
	auto& edge = patch->make<MeshNode>("Rim", FADING, rim);
	for (MeshNode* part : {patch.get(), &edge}) part->showing.casts_shadow = false;
	return patch;
}
