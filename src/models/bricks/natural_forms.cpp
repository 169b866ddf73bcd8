#include "models/bricks/natural_forms.h"

#include <algorithm>

namespace {

// The points of a ball, as directions from its middle, and its triangles, which go clockwise seen from outside. Every
// second ring is turned by half a step, so that no edge runs straight from top to bottom.
struct Net {
	std::vector<Vec3>     ways;
	std::vector<uint32_t> corners;

	Net(uint32_t segments, uint32_t rings) {
		for (uint32_t r = 0; r <= rings; r++)
			for (uint32_t s = 0; s < segments; s++) {
				double up = PI * r / rings, round = TAU * (s + 0.5 * (r % 2)) / segments;
				ways.emplace_back(std::sin(up) * std::cos(round), std::cos(up), std::sin(up) * std::sin(round));
				if (r == rings) continue;
				uint32_t a = r * segments + s, b = r * segments + (s + 1) % segments, c = a + segments, d = b + segments;
				if (r > 0) corners.insert(corners.end(), {a, r % 2 ? d : c, b});
				if (r + 1 < rings) corners.insert(corners.end(), {r % 2 ? a : b, c, d});
			}
	}
};

double crown(const Vec3& way) { return 0.84 + 0.07 * std::sin(4.3 * way.x + 5 * way.y) + 0.07 * std::sin(4.7 * way.z - 3.1 * way.x + 1); }

// Hollows and what looks down get less light.
glm::vec4 leaf_shade(const Vec3& way, double own) {
	auto light = static_cast<float>((0.84 + 0.22 * way.y) * (1 + 1.5 * (crown(way) - 0.84)) * own);
	return {light, light, light, 1};
}

// The outermost points are tufts of leaves, with hollows between them: so the clump has a ragged edge without any single
// leaves.
std::shared_ptr<MeshData> bare_clump(uint32_t segments, uint32_t rings, double ragged) {
	auto mesh = std::make_shared<MeshData>();
	Net  net(segments, rings);
	for (size_t i = 0; i < net.ways.size(); i++) {
		const Vec3& way  = net.ways[i];
		const bool  pole = i < segments || i >= size_t(segments) * rings;  // at the top and the bottom all points of a ring lie in the same place
		double      tuft = pole ? 0 : i % 2 ? ragged : -ragged;
		mesh->points.emplace_back(way * (crown(way) * (1 + tuft)));
		mesh->normals.emplace_back(way);
		mesh->colours.push_back(leaf_shade(way, 0.92 + tuft));
	}
	mesh->indices = std::move(net.corners);
	return mesh;
}

std::shared_ptr<const MeshData> clump_with_leaves() {
	constexpr int LEAVES = 150;
	auto mesh = bare_clump(8, 5, 0), far = bare_clump(8, 4, 0.1), farther = bare_clump(6, 3, 0.08), core = bare_clump(6, 3, 0);
	for (auto& point : core->points) point *= 0.85f;  // the last one casts the shadow: it lies inside the others, or it would darken them
	farther->coarse = core;
	far->coarse     = farther;
	mesh->coarse    = far;
	for (int i = 0; i < LEAVES; i++) {
		double y = 1 - 2 * (i + 0.5) / LEAVES, round = 2.4 * i, aside = std::sqrt(1 - y * y);
		Vec3   way{aside * std::cos(round), y, aside * std::sin(round)};
		Vec3   along = glm::normalize(glm::cross(way, Vec3{std::sin(7.0 * i), 0.2, std::cos(7.0 * i)})), across = glm::cross(way, along);
		Vec3   root  = way * (crown(way) * 0.92);  // a leaf's root lies inside the clump, whose sides are flat between its points: else leaves would hang in the air
		auto   first = static_cast<uint32_t>(mesh->points.size());
		for (const Vec3& point : {root - across * 0.085, root + across * 0.085, root + way * 0.08 + along * 0.16}) mesh->points.emplace_back(point);
		mesh->normals.insert(mesh->normals.end(), 3, way);
		mesh->colours.insert(mesh->colours.end(), 3, leaf_shade(way, 0.94 + 0.07 * (i % 4)));
		mesh->indices.insert(mesh->indices.end(), {first, first + 1, first + 2});
	}
	return mesh;
}

std::shared_ptr<const MeshData> broken_stone() {
	auto mesh = std::make_shared<MeshData>();
	Net  net(7, 4);
	for (Vec3& way : net.ways) way *= 0.9 + 0.13 * std::sin(5.3 * way.x + 3.1 * way.z + 0.7) + 0.09 * std::sin(7.1 * way.z - 4.3 * way.y);
	for (size_t i = 0; i < net.corners.size(); i += 3) {
		Vec3 a = net.ways[net.corners[i]], b = net.ways[net.corners[i + 1]], c = net.ways[net.corners[i + 2]];
		Vec3 out = glm::normalize(glm::cross(c - a, b - a)), flat = glm::abs(out);
		auto light = static_cast<float>(0.97 + 0.06 * std::sin(1.7 * static_cast<double>(i)));
		for (const Vec3& point : {a, b, c}) {
			mesh->points.emplace_back(point);
			mesh->normals.emplace_back(out);
			mesh->uvs.emplace_back((flat.x > flat.z ? point.z : point.x) * 0.5 + 0.5, (flat.y > 0.7 ? point.z : -point.y) * 0.5 + 0.5);
			mesh->colours.emplace_back(light, light, light, 1);
		}
	}
	return mesh;
}

std::shared_ptr<const MeshData> ragged_cone() {
	constexpr int POINTS = 18;
	auto mesh = std::make_shared<MeshData>();
	auto hem  = [](int i) {
		double round = TAU * i / POINTS, far = i % 2 ? 0.74 : 1 - 0.05 * (i % 3);
		return Vec3{far * std::cos(round), i % 2 ? -0.36 : -0.5, far * std::sin(round)};
	};
	for (int i = 0; i < POINTS; i++)
		for (bool below : {false, true}) {
			Vec3 a = hem(i), b = hem(i + 1), tip{0, below ? -0.25 : 0.5, 0};
			if (below) std::swap(a, b);
			for (const Vec3& point : {tip, a, b}) {
				bool  end = point == tip;
				float light = below ? 0.6f : end ? 0.92f : point.y < -0.4 ? 1.08f : 0.84f;
				mesh->points.emplace_back(point);
				mesh->normals.emplace_back(below ? Vec3{0, -1, 0} : glm::normalize(Vec3{(a + b).x, end ? 0.9 : 2.4, (a + b).z}));  // the ends of the boughs carry snow
				mesh->colours.emplace_back(light, light, light, 1);
			}
		}
	return mesh;
}

std::shared_ptr<const MeshData> six_sided() {
	constexpr struct { double y, wide; } RINGS[] = {{-0.5, 0.78}, {0.14, 1}, {0.5, 0}};
	auto mesh = std::make_shared<MeshData>();
	auto at   = [&](int ring, int side) { return Vec3{RINGS[ring].wide * std::cos(TAU * side / 6), RINGS[ring].y, RINGS[ring].wide * std::sin(TAU * side / 6)}; };
	for (int side = 0; side < 6; side++)
		for (int ring : {0, 1}) {
			Vec3 a = at(ring, side), b = at(ring, side + 1), c = at(ring + 1, side), d = at(ring + 1, side + 1);
			Vec3 out = glm::normalize(glm::cross(b - a, c - a)) * -1.0;
			for (const Vec3& point : {c, a, b, c, b, d}) {
				mesh->points.emplace_back(point);
				mesh->normals.emplace_back(out);
			}
		}
	return mesh;
}

std::shared_ptr<MeshData> round_ring() {
	constexpr uint32_t SEGMENTS = 20, SIDES = 8;
	constexpr double   THICK = 0.15;  // half of the ring's thickness. The mesh itself is 1 high, and is pressed flat when it is drawn
	auto mesh = std::make_shared<MeshData>();
	for (uint32_t s = 0; s < SEGMENTS; s++)
		for (uint32_t k = 0; k < SIDES; k++) {
			double round = TAU * s / SEGMENTS, over = TAU * k / SIDES, away = 1 - THICK + THICK * std::cos(over);
			mesh->points.emplace_back(away * std::cos(round), std::sin(over), away * std::sin(round));
			mesh->normals.emplace_back(glm::normalize(Vec3{std::cos(over) * std::cos(round), THICK * std::sin(over), std::cos(over) * std::sin(round)}));
			uint32_t a = s * SIDES + k, b = s * SIDES + (k + 1) % SIDES, c = (s + 1) % SEGMENTS * SIDES + k, d = (s + 1) % SEGMENTS * SIDES + (k + 1) % SIDES;
			mesh->indices.insert(mesh->indices.end(), {a, c, b, b, c, d});
		}
	return mesh;
}

}  // namespace

Form hoop() {
	static const Form form = Form::made(round_ring());
	return form;
}

Form leaf_clump() {
	static const Form form = Form::made(clump_with_leaves());
	return form;
}

Form boulder() {
	static const Form form = Form::made(broken_stone());
	return form;
}

Form crystal_shard() {
	static const Form form = Form::made(six_sided());
	return form;
}

Form fir_tier() {
	static const Form form = Form::made(ragged_cone());
	return form;
}
