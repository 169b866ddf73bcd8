// What all models share: how rich the graphics are, the materials that many pieces wear, and the textures.
// One object for the whole game, handed to whoever builds something.
//
// Colours are given as they come to mind; mat() and its kin calm them, so that all of it looks like one world.
#pragma once
#include "engine/scene/material.h"

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>

class Models {
public:
	explicit Models(std::string packaged = ".") : _packaged(std::move(packaged)) {}  // the folder with data/ and assets/
	Models(const Models&) = delete;
	Models& operator=(const Models&) = delete;

	// Models read this when they are built; models that already stand keep their look until they are built again.
	bool light = false;  // light graphics: plain boxes, no fine grain, fewer details
	int  tier  = 1;      // 0..2

	// Everybody who asks for the same values gets the same material, so never change it. `micro`: with a fine grain;
	// `raw`: colour, roughness and metal exactly as given.
	MaterialRef mat(const Colour& colour, double roughness = 0.85, double metallic = 0, bool micro = true, bool raw = false);
	// Your own, to be changed at will.
	MaterialRef mat_fresh(const Colour& colour, double roughness = 0.85, double metallic = 0, bool micro = true, bool raw = false);
	MaterialRef mat_glass(const Colour& colour);  // alpha: how much it hides
	MaterialRef emissive(const Colour& colour, double energy = 1.4);

	// A picture that comes with the game, by its name without an ending ("plank"); null when there is none. "<name>_n"
	// holds its relief, "<name>_r" its roughness.
	TextureRef  tex(const std::string& name);
	MaterialRef tex_mat(const std::string& name, double tiling = 1, const Colour& tint = {}, double roughness = 0.95, double bump = 1);
	// The same picture, a little different for each placement. Everybody who gives the same `key` gets the same material.
	MaterialRef tex_mat_varied(const std::string& name, const std::string& key, double tiling = 1, const Colour& tint = {},
	                           double roughness = 0.95, double bump = 1);

	// Living surfaces, each material your own.
	MaterialRef terrain_mat(const std::string& name = "grass");
	MaterialRef water_mat(const Colour& deep = {0.06, 0.2, 0.31}, const Colour& sky = {0.34, 0.6, 0.68}, double alpha = 0.74, bool light = false);
	// Sways in the wind: everything above `base_y` (m in the mesh) by `strength`. `push`: how far it gives way to the
	// player's feet.
	MaterialRef wind_mat(const Colour& tint = {}, double strength = 0.1, bool vertex_colour = false, double base_y = -0.25, double push = 1);

	// Pictures drawn by code, each once.
	TextureRef soft_dot_tex();
	TextureRef moon_tex();
	TextureRef scorch_tex();
	TextureRef wave_tex();
	TextureRef micro_normal();

	MaterialRef blob_mat();                                            // the dark spot under a body
	MaterialRef pool_material(const Colour& colour, double strength);  // light on the ground

	// True when a monster has far more hit points than others of its level: it gets a larger, glowing body.
	bool is_boss(const std::string& id);

	void clear_caches();  // new materials from now on; what is in use lives on

private:
	using MatKey = std::array<int, 8>;

	std::string                        _packaged;
	std::map<MatKey, MaterialRef>      _mats;
	std::map<std::string, MaterialRef> _varied, _pools;
	std::map<std::string, TextureRef>  _textures;  // also names without a picture, as null
	std::map<Texture (*)(), TextureRef> _drawn;
	MaterialRef                        _blob;
	std::set<std::string>              _bosses;
	bool                               _bosses_known = false;

	TextureRef drawn(Texture (*paint)());
};
