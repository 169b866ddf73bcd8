// Shader programs. Each is put together from texts and switches when something needs it for the first time.
#pragma once
#include "engine/draw/gl.h"
#include "engine/scene/material.h"

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

// Switches of a surface's program. Each is a word in the shader texts: the leaner the look, the cheaper the pixel.
enum Switch : uint32_t {
	PICTURE   = 1u << 0,   // a texture of its own, which doesn't repeat
	BUMPY     = 1u << 1,   // relief and rims: what shows near by
	FINE      = 1u << 4,   // of post-processing: what only the best level shows
	VERTEX_LIT = 1u << 5,  // light is worked out at the corners of triangles, see ShaderCode::small_triangles
	GLOSSY    = 1u << 6,   // smooth enough to need highlights and the sky's reflection
	UNSHADED  = 1u << 7,
	BLENDS    = 1u << 8,
	NO_FOG    = 1u << 9,
	NO_SHADOW = 1u << 10,
	TWO_SIDED = 1u << 11,
	DITHERS   = 1u << 12,
	FADES     = 1u << 13,
	ADDS      = 1u << 15,
	// Of the whole frame.
	SNOWED    = 1u << 14,  // snow lies
	NO_POST   = 1u << 16,  // no post-processing follows: the surface itself applies the tone curve
	AGX       = 1u << 17,
	LAMPS     = 1u << 18,
	SHADOWS   = 1u << 19,
	SOFT_1    = 1u << 20,
	SOFT_2    = 1u << 21,
	RICH      = 1u << 22,  // fill light, sun in the haze
	DEPTH     = 1u << 23,  // the shadow pass: no colours
	CASCADES_4 = 1u << 24,
	LAMP_SHADOWS = 1u << 27,
	MIRRORS   = 1u << 28,  // water mirrors what stands behind it
	FAR_MIRRORS = 1u << 25,  // water mirrors only what stands far behind it
	STRETCHED  = 1u << 29,  // of post-processing: the window has more or fewer pixels than the picture
	PLAIN      = 1u << 26,  // no tone curve: light that is brighter than white is cut off
};

enum TextureUnit : GLint { ShadowUnit, LampUnit, DepthUnit, LampShadowUnit, ColourUnit, ReliefUnit, SceneUnit, FIRST_SURFACE_UNIT };

struct Program {
	GLuint name = 0;
	GLint  fades = -1, params = -1;

	// Of a surface of the game's own: its uniforms in the order of their names.
	struct Slot {
		std::string name;
		GLint       place;
		GLenum      type;
		GLint       unit;  // of textures
	};
	std::vector<Slot> slots;

	GLuint vertex = 0, pixel = 0;  // its shaders, until the result of compiling them has been asked for
};

class Programs {
public:
	explicit Programs(bool hands_on) : _hands_on(hands_on) {}  // vertices hand the frame's numbers on to pixels: for Mesa's software rasteriser
	~Programs();

	Program& surface(uint32_t switches, const std::shared_ptr<const ShaderCode>& code);
	bool     has(uint32_t switches, const std::shared_ptr<const ShaderCode>& code) const;  // ready, and looked at
	bool     ask_for(uint32_t switches, const std::shared_ptr<const ShaderCode>& code);  // true when `surface` needn't wait for the driver
	Program& plain(std::string_view name, const char* vertex, const char* fragment, uint32_t switches = 0);  // passes over the whole picture

	GLuint white();  // pictures of a single pixel, used in place of what is switched off
	GLuint black();
	GLuint clear();

private:
	Program& begun(uint32_t switches, const std::shared_ptr<const ShaderCode>& code);

	const bool _hands_on;
	GlTexture _white, _black, _clear;
	struct Family {
		std::shared_ptr<const ShaderCode>     code;  // kept alive, because its address is the key
		std::unordered_map<uint32_t, Program> made;
	};
	std::unordered_map<const ShaderCode*, Family> _families;  // null: the standard surface
	std::unordered_map<std::string, Program>      _plain;
	std::optional<bool>                           _tells;  // can the driver tell whether a program is ready?
};

// Where a shader's `per_piece` numbers stand among the 16 of an instance.
struct PieceNumber {
	std::string name;
	int         at, parts;  // first float, how many
};
std::vector<PieceNumber> piece_numbers(const ShaderCode& code);
