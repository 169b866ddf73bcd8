/*
 * Hangs a flat unit sheet on a node and leaves all movement to the graphics card. One mesh and one
 * shader serve every cloth; hang_cloth() gives each its own material, whose four values set
 * colour, swing, pace and stripes, and stretches the sheet to size.
 */
#include "models/places/cloth.h"

#include "models/bricks/palette.h"

namespace {

constexpr int FOLDS = 9, ROWS = 3;  // of the mesh, along and across

// Its length runs along x from 0 to 1, its width along y from -0.5 to 0.5.
std::shared_ptr<const MeshData> sheet() {
	auto mesh = std::make_shared<MeshData>();
	for (uint32_t i = 0; i <= FOLDS; i++)
		for (uint32_t k = 0; k <= ROWS; k++) {
			mesh->points.emplace_back(double(i) / FOLDS, double(k) / ROWS - 0.5, 0);
			mesh->normals.emplace_back(0, 0, 1);
			if (i == FOLDS || k == ROWS) continue;
			// Points lie in columns of ROWS + 1 = 4, so i = 1, k = 2 gives a = 6, b = 7, c = 10, d
			// = 11: one cell, cut into two triangles.
			uint32_t a = i * (ROWS + 1) + k, b = a + 1, c = a + ROWS + 1, d = c + 1;
			mesh->indices.insert(mesh->indices.end(), {a, b, c, b, d, c});
		}
	return mesh;
}

// The factor point.x keeps the held edge still and lets the free end swing most. The origin shifts
// the phase, so that cloths in different places don't move in step.
constexpr const char* MOVE = R"(
void move(inout vec3 point, inout vec3 shift) {
	float t = time * pace - point.x * 4.6 + dot(origin.xz, vec2(0.9, 0.5));
	point.z += swing * point.x * (sin(t) + 0.35 * sin(2.3 * t + point.y * 3.0) + 0.4 * sin(0.31 * time + origin.x));
}
)";

// The badge is a hollow diamond, the area within 0.24 minus that within 0.13. The normal comes
// from the moved surface, since those of the mesh stay flat, and is flipped toward the viewer
// because both sides are drawn.
constexpr const char* LOOK = R"(
void surface(inout Surface s) {
	vec2  p     = mesh_point.xy;
	float badge = step(abs(p.x - 0.46) * 1.5 + abs(p.y), 0.24) - step(abs(p.x - 0.46) * 1.5 + abs(p.y), 0.13);
	float trim  = max(badge, step(0.93, p.x)) * (1.0 - striped);
	float pale  = striped * step(0.5, fract(p.y * 7.0 + 0.25));
	s.albedo    = mix(mix(tint, vec3(0.9, 0.78, 0.46), trim), vec3(0.93, 0.9, 0.82), pale);
	vec3 fold   = normalize(cross(dFdx(v_at), dFdy(v_at)));
	s.normal    = dot(fold, view) < 0.0 ? -fold : fold;
	s.roughness = 0.95;
	s.specular  = 0.2;
}
)";

}  // namespace

MeshNode& hang_cloth(Models& models, Node& on, Cloth kind, const Colour& colour, double length, double width, const Vec3& at, double turn) {
	static const Form form = Form::made(sheet());
	static const auto code = [] {
		ShaderCode cloth{"cloth", MOVE, LOOK};
		cloth.per_piece = {"vec3 tint", "float swing", "float pace", "float striped"};
		return std::make_shared<const ShaderCode>(std::move(cloth));
	}();
	const bool hem = kind == Cloth::Hem;
	auto       made = std::make_shared<Material>();
	made->shader = code;
	made->cull   = Material::Cull::None;
	made->set("tint", Palette::harmonize(colour));
	made->set("swing", hem ? 0.05 : 0.17);
	made->set("pace", hem ? 2.1 : 2.8);
	made->set("striped", hem ? 1.0 : 0.0);
	// A hem's -90 degrees about z turn the sheet's length from +x to straight down and its width
	// along x.
	auto& cloth = on.make<MeshNode>("Cloth", form, made, at, Vec3{0, turn, hem ? -90.0 : 0.0});
	cloth.scale({length, width, 1});
	// The waves add up to at most 1.75 times the swing, for a banner 0.17 * 1.75 = 0.2975 m. A
	// larger swing needs a larger margin, or cloth at the edge of the view could vanish too early.
	cloth.showing.cull_margin  = 0.3;
	cloth.showing.casts_shadow = !models.light && !hem;
	return cloth;
}
