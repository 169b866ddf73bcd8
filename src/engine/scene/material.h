// How a surface looks. Materials are shared: a change shows on every piece that uses the material. To change only one
// piece, give it a copy.
#pragma once
#include "core/colour.h"
#include "core/geometry.h"
#include "engine/scene/texture.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

using TextureRef = std::shared_ptr<const Texture>;

// A special surface with its own GLSL ES 3.00 functions, which the renderer builds into its shader. What they may use and
// must write is described in engine/draw/surface_code.h.
struct ShaderCode {
	std::string name;
	std::string vertex;    // may be empty: then vertices stay where they are
	std::string fragment;
	bool        reads_depth = false;  // wants the distance of the finished opaque scene behind the pixel
	bool        unshaded    = false;
	bool        moves_in_shadow = false;  // `vertex` counts in the shadow pass too
	std::vector<std::string> per_piece;   // "float strength", "vec3 tint": numbers of which each piece has its own
	bool        small_triangles = false;  // `fragment` runs at their corners, where that looks the same and costs less
	bool        relief      = false;  // parts of `fragment` between #ifdef BUMPY and #endif are only used near the camera
};

using Uniform = std::variant<bool, double, Vec2, Vec3, Colour, TextureRef>;

struct Material {
	// The standard surface.
	Colour albedo;
	double roughness = 1, metallic = 0, specular = 0.5;
	Colour emission{0, 0, 0};
	double emission_energy = 0;            // 0: doesn't glow
	double rim = 0;                        // 0: no rim light
	bool   vertex_colour = false;          // × the mesh's or the instance's colour

	TextureRef albedo_texture, normal_texture, roughness_texture;  // the last two must tile, see Textures::layer
	double     normal_strength = 1;
	Vec3       uv_scale{1}, uv_offset{0};
	bool       triplanar = false;          // by the mesh's own coordinates instead of its UVs

	enum class Blend : uint8_t { Opaque, Alpha, Add } blend = Blend::Opaque;
	enum class Cull : uint8_t { Back, Front, None } cull = Cull::Back;
	bool unshaded = false, no_fog = false, no_received_shadow = false, no_depth_test = false;
	int  priority = 0;                     // among blended surfaces: higher is drawn later
	bool snowed_on = false;                // stands outdoors: in winter snow lies on what looks up
	double sort_offset = 0;                // m: transparent things are sorted as if this one were so much farther away

	// Distance fades, in m; both 0: none.
	double dither_begin = 0, dither_end = 0;  // m: between these distances its pixels disappear one by one
	double alpha_begin = 0, alpha_end = 0;    // the whole surface turns clear

	enum class Facing : uint8_t { Fixed, Camera, CameraKeepScale, Upright } facing = Facing::Fixed;

	// null: an ordinary surface. With a shader, colours and textures come from `uniforms`. Of the fields above, only `blend`
	// and those after it still count, except for `unshaded`, which the shader decides.
	std::shared_ptr<const ShaderCode> shader;
	std::map<std::string, Uniform, std::less<>> uniforms;

	bool operator==(const Material&) const = default;
	bool standard() const { return !shader; }
	void set(std::string_view name, Uniform value) { uniforms.insert_or_assign(std::string(name), std::move(value)); }
};

using MaterialRef = std::shared_ptr<Material>;
