// How a surface looks. Materials are shared: changing one changes every piece that wears it; copy it first otherwise.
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

// A surface of its own: GLSL ES 3.00 functions that the renderer sets into its lit (or unlit) frame.
// What they may use and must write stands in engine/draw/surface_code.h.
struct ShaderCode {
	std::string name;
	std::string vertex;    // may be empty: the vertex stays where it is
	std::string fragment;
	bool        reads_depth = false;  // wants the distance of the finished opaque scene behind the pixel
	bool        unshaded    = false;
	bool        moves_in_shadow = false;  // `vertex` counts in the shadow pass too
	std::vector<std::string> per_piece;   // "float strength", "vec3 tint": numbers that travel with each piece
	bool        relief      = false;  // `fragment` has parts that only show near by, between #ifdef BUMPY and #endif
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
	double sort_offset = 0;                // m; sorts as if it were so much farther

	// Distance fades, in m; both 0: none.
	double dither_begin = 0, dither_end = 0;  // pixels drop out one by one, from near to far
	double alpha_begin = 0, alpha_end = 0;    // the whole surface turns clear

	enum class Facing : uint8_t { Fixed, Camera, CameraKeepScale, Upright } facing = Facing::Fixed;

	// A surface of its own takes its colours and textures from `uniforms`; of the above it keeps all from `blend` on but `unshaded`.
	std::shared_ptr<const ShaderCode> shader;
	std::map<std::string, Uniform, std::less<>> uniforms;

	bool operator==(const Material&) const = default;
	bool standard() const { return !shader; }
	void set(std::string_view name, Uniform value) { uniforms.insert_or_assign(std::string(name), std::move(value)); }
};

using MaterialRef = std::shared_ptr<Material>;
