// Makes the draw calls: draws what Gather found into the bound framebuffer. For each bin or transparent piece it binds the
// program, textures and uniforms of its look, and draws all of its instances at once.
#pragma once
#include "engine/draw/gather.h"
#include "engine/draw/textures.h"

class Brush {
public:
	Brush(Gather& gather, Programs& programs, Textures& textures, bool software) : _gather(gather), _programs(programs), _textures(textures), _software(software) {}

	void upload(uint32_t switches);                // all pieces of the frame in one buffer; `switches`: shader switches that all its surfaces share
	void draw_opaque(int pass);
	void draw_transparent(Pass pass);              // of the sky, or of the world in one of its two depth ranges
	void draw_depth(int pass);                     // without colours, as for a shadow map
	void draw_fullscreen(const Program& program);  // one triangle over the whole picture
	// Draws one piece of no size with this look: drivers finish a shader program only when something is drawn with it.
	void warm_up(const SurfaceLook& look, uint32_t switches);

	// Did the last GPU query find visible water, or whatever else reads the scene behind it? Often all water lies below the
	// land, and then nobody needs the copies that it reads.
	bool water_shows();

	int draw_calls = 0, triangles = 0;  // since upload()

private:
	Gather&   _gather;
	Programs& _programs;
	Textures& _textures;
	const bool _software;
	// Buffers for the frame's pieces, which take turns: the card may still draw the frame before. They keep their memory, because
	// a driver that has to find new memory for each frame spends more time on that than on copying.
	struct Pile {
		GlBuffer buffer;
		size_t   room = 0;  // pieces
	};
	Pile      _piles[3];
	size_t    _turn = 0;
	GlVertexArray _no_array;
	uint32_t  _common = 0;
	std::vector<Instance> _all;  // the frame's pieces as they go up
	std::vector<GlQuery>  _waters;          // one for each draw of water
	size_t                _asked = 0;       // how many of them the driver still works at
	bool                  _asking = false, _water_shows = true;

	void send(const Instance* pieces, size_t count);  // into the next buffer
	void use(const SurfaceLook& look, uint32_t switches);
	uint32_t common(bool lit) const { return lit ? _common : _common & ~uint32_t{LAMPS | LAMP_SHADOWS}; }
	void draw(UnitMeshes::Id mesh, size_t offset, size_t count, UnitMeshes::Run run = {});
	void draw_water(UnitMeshes::Id mesh, size_t offset, size_t count);  // and asks the driver whether one saw it
};
