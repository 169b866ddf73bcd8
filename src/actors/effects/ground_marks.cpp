/*
 * Draws burns and pools of light as small grids draped over the ground. A new mark takes a slot,
 * searches the ground once for every corner and keeps the points; shape() then joins all running
 * marks into one new mesh. Since each mark's fading is stored in the colours of its points, tick()
 * has to rebuild that mesh while something fades, but never searches the ground again.
 */
#include "actors/effects/ground_marks.h"

#include "actors/effects/ground.h"
#include "engine/scene/scene.h"
#include "rules/feel/fx_rules.h"
#include "rules/feel/skill_impact.h"

static constexpr double LIFT = 0.04, STEP = 0.8;  // m above the ground; m of height by which neighbouring corners of a mark may differ at most
static constexpr double STRENGTH = 0.9, GLARE = 0.8;  // how much a burn and a light cover

// What one sees of paving and grass is a little higher than the ground on which one walks. So marks are moved a little
// toward the camera: they come out on top, and look the same.
static constexpr const char* NEARER = "void move(inout vec3 point, inout vec3 shift) { shift += (eye - point) * 0.05; }\n";
static constexpr const char* SOOT   = R"(
uniform sampler2D soot;
void surface(inout Surface s) {
	vec4 mark = texture(soot, uv) * colour;
	s.albedo = mark.rgb;
	s.alpha  = mark.a;
}
)";

static MaterialRef burnt(Models& models) {
	static const auto code = std::make_shared<const ShaderCode>(ShaderCode{.name = "soot", .vertex = NEARER, .fragment = SOOT});
	auto made      = std::make_shared<Material>();
	made->shader   = code;
	made->blend    = Material::Blend::Alpha;
	made->priority = -1;  // drawn before all other transparent things, because those stand on the ground or above it
	made->set("soot", models.scorch_tex());
	return made;
}

GroundMarks::GroundMarks(Node& holder, const Terrain& terrain, Models& models, int most, int lights)
	: _terrain(terrain), _shown(holder.make<MeshNode>("GroundMarks", Form::made(nullptr), burnt(models))), _marks(static_cast<size_t>(most)),
	  _lights(static_cast<size_t>(lights)) {
	_shown.showing.casts_shadow = false;
	// Hidden until shape() has points to show.
	_shown.visible              = false;
}

void GroundMarks::add(const Vec3& at, double size, const Colour& colour, double turn, bool crack) {
	Mark* mark = next_of(_marks);
	if (!mark) return;
	*mark = {.age = 0, .colour = colour, .crack = crack};
	// The slot was overwritten just before, which emptied its points and normals. lay() appends,
	// so a mark used again would otherwise keep its old grid as well.
	lay(*mark, at, size, turn);
}

void GroundMarks::light(const Vec3& at, double size, const Colour& colour) {
	Mark* mark = next_of(_lights);
	if (!mark) return;
	*mark = {.age = 0, .colour = colour, .light = true};
	lay(*mark, at, size, 0);
}

// Needs a mark with empty lists, and the node must already be in a scene. It costs 50 ground
// searches: one for the middle and 7 × 7 for the corners.
void GroundMarks::lay(Mark& mark, const Vec3& at, double size, double turn) {
	Scene& scene  = *_shown.scene();
	Ground middle = ground_below(scene, _terrain, at);
	// Steps of one cell, at right angles to each other: a size of 3 m gives 0.5 m each.
	Vec3   right  = Vec3{std::cos(turn), 0, -std::sin(turn)} * (size / CELLS), down = Vec3{std::sin(turn), 0, std::cos(turn)} * (size / CELLS);
	for (int v = 0; v <= CELLS; v++)
		for (int u = 0; u <= CELLS; u++) {
			Vec3 off = right * (u - CELLS / 2.0) + down * (v - CELLS / 2.0);
			// Puts the corner on the plane through the middle that has the ground's slope there.
			// With a normal of (0.6, 0.8, 0), 1 m along x lies 0.75 m lower.
			off.y    = -(middle.up.x * off.x + middle.up.z * off.z) / middle.up.y;
			Ground here = ground_below(scene, _terrain, middle.at + off);
			// The height is compared with that plane, not with the next corner, so an even slope
			// of any steepness passes. If the plane falls by 0.5 m but the ground found by 2 m,
			// the corner stays on the plane and juts out over the ledge.
			if (std::abs(here.at.y - middle.at.y - off.y) > STEP) here = {middle.at + off, middle.up};  // beside a ledge
			mark.points.emplace_back(here.at + Vec3{0, LIFT, 0});
			mark.normals.emplace_back(here.up);
		}
	shape();
}

void GroundMarks::tick(double dt) {
	bool fading = false;
	for (Mark& mark : _marks) {
		if (mark.age == RESTING) continue;
		mark.age += dt;
		// A fresh burn at full strength needs no rebuild. The fade must be below 1 by the time the
		// mark expires, since this is what removes it from the mesh.
		if (SkillImpact::scorch_fade(mark.age) < 1) fading = true;
		if (mark.age >= SkillImpact::SCORCH_SEC) mark.age = RESTING;
	}
	for (Mark& light : _lights) {
		if (light.age == RESTING) continue;
		light.age += dt;
		// Lights fade from their first moment.
		fading = true;
		if (light.age >= FxRules::LIGHT_SEC) light.age = RESTING;
	}
	if (fading) shape();
}

void GroundMarks::shape() {
	auto mesh = std::make_shared<MeshData>();
	auto show = [&mesh](const Mark& mark) {
		if (mark.age == RESTING) return;
		// Indices count through the whole mesh, so each mark starts after the points of those
		// before it: the second at 49.
		auto      first = static_cast<uint32_t>(mesh->points.size());
		glm::vec4 colour{mark.colour.r, mark.colour.g, mark.colour.b, mark.light ? GLARE * FxRules::light_fade(mark.age) : STRENGTH * SkillImpact::scorch_fade(mark.age)};
		mesh->points.insert(mesh->points.end(), mark.points.begin(), mark.points.end());
		mesh->normals.insert(mesh->normals.end(), mark.normals.begin(), mark.normals.end());
		mesh->colours.insert(mesh->colours.end(), mark.points.size(), colour);
		// The texture holds two pictures side by side: burns use u from 0 to 0.5, cracks from 0.5
		// to 1. The middle column of a crack gets (1 + 0.5) / 2 = 0.75.
		for (int v = 0; v <= CELLS; v++)
			for (int u = 0; u <= CELLS; u++) mesh->uvs.emplace_back((mark.crack + float(u) / CELLS) / 2, float(v) / CELLS);
		for (uint32_t v = 0; v < CELLS; v++)
			for (uint32_t u = 0; u < CELLS; u++) {
				// The four corners of a cell, with 7 points to a row. For first = 49, v = 1 and u
				// = 2 they are 58, 59, 65 and 66.
				uint32_t a = first + v * (CELLS + 1) + u, b = a + 1, c = a + CELLS + 1, d = c + 1;
				for (uint32_t i : {a, b, c, b, d, c}) mesh->indices.push_back(i);
			}
	};
	// Burns go first, so that lights come later in the same mesh and blend over them.
	std::for_each(_marks.begin(), _marks.end(), show);
	std::for_each(_lights.begin(), _lights.end(), show);
	// Must be read before the mesh is moved away in the next line.
	_shown.visible = !mesh->points.empty();
	_shown.form    = Form::made(std::move(mesh));
	_shown.reshaped();
}
