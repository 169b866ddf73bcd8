// Translates materials into what the graphics card needs. Materials that differ only in their numbers share a look, and
// can be drawn in one call.
#pragma once
#include "engine/draw/instance.h"
#include "engine/draw/programs.h"
#include "engine/draw/textures.h"
#include "engine/scene/material.h"

#include <glm/vec4.hpp>

#include <memory>
#include <unordered_map>
#include <vector>

struct SurfaceLook {
	uint32_t                          switches = 0;
	std::shared_ptr<const ShaderCode> code;
	TextureRef                        picture;  // a picture that doesn't repeat; those that do are in stacks and are chosen for each piece
	glm::vec4                         fades{0};
	Material::Cull                    cull  = Material::Cull::Back;
	Material::Blend                   blend = Material::Blend::Opaque;
	bool                              no_depth_test = false;
	std::vector<std::pair<std::string, Uniform>> uniforms;  // of the game's own shaders, without the numbers that each piece has for itself

	bool operator==(const SurfaceLook&) const = default;
};

class Looks {
public:
	struct Worn {
		uint16_t         look = 0;
		uint16_t         far_look = 0;           // without what can't be seen from afar: relief, rims, highlights
		uint16_t         whole = 0, far_whole = 0;  // the same two for pieces nearer than `drop_from`
		uint16_t         cutaway = 0;            // the look with which it becomes transparent where it hides the player, or whom they fight
		uint16_t         cutaway_player = 0;     // the same for monsters: they only give way to the player
		double           relief = 0;             // m until which relief can be seen
		double           drop_from = 0;          // m from which pixels drop out
		uint8_t          wears[4];      // see Instance
		float            numbers[16];   // standard: albedo sRGB | roughness, metallic, specular, rim | glow linear, normal strength | texture scale, offset
		bool             vertex_colour = true;
		bool             in_metres     = false;  // the shader looks at places on the mesh
		Material::Facing facing        = Material::Facing::Fixed;
		int              priority      = 0;
		float            sort_offset   = 0;
		unsigned         version       = 0;  // grows when the numbers change
	};

	explicit Looks(Textures& textures) : _textures(textures) {}

	// `rich`: whether the frame's lights can show off rims, relief and roughness at all.
	void        begin(bool rich);
	const Worn& of(const MaterialRef& material);  // the look for the material as it is now: materials may change at any time
	const SurfaceLook& operator[](uint16_t look) const { return _looks[look]; }

private:
	struct Known {
		std::weak_ptr<const Material> life;
		Material                      as_it_was;
		Worn                          worn;
		unsigned                      frame = 0;
	};
	Textures&                                  _textures;
	std::unordered_map<const Material*, Known> _known;
	struct { const Material* material; const Worn* worn; } _at_hand[512] = {};  // of this frame, by address: most pieces ask again
	std::vector<SurfaceLook>                   _looks;
	unsigned                                   _frame = 0, _version = 0;
	bool                                       _rich  = true;

	void     wear(const Material& material, Worn& out);
	uint16_t find(SurfaceLook look);
};

glm::vec3 to_linear(const Colour& colour);
glm::vec4 numbers_of(const Uniform& value);  // as GLSL takes them; missing parts are 0
