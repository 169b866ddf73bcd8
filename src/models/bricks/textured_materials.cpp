// Packaged pictures and the surfaces that show them.
#include "core/safe_file.h"
#include "core/text.h"
#include "core/warn.h"
#include "models/bricks/tex_variant.h"
#include "models/models.h"

TextureRef Models::tex(const std::string& name) {
	auto known = _textures.find(name);
	if (known != _textures.end()) return known->second;

	// The entry is made before the name is checked, so a refused name stays in the map as an empty
	// reference and isn't checked again.
	TextureRef& found = _textures[name];
	if (SafeFile::harmless(name)) found = load_picture(_packaged + "/assets/textures/" + name + ".jpg");
	return found;
}

MaterialRef Models::tex_mat(const std::string& name, double tiling, const Colour& tint, double roughness, double bump) {
	auto made            = mat_fresh(tint, roughness, 0, false);
	made->albedo_texture = tex(name);
	made->snowed_on      = name == "roof" || name == "thatch";
	if (!made->albedo_texture) return made;

	made->uv_scale = Vec3{tiling};
	if (bump > 0) made->normal_texture = tex(name + "_n");
	// With `light` set, a bump of 1 becomes a strength of 0.7, and the next line asks for no
	// roughness picture.
	if (made->normal_texture) made->normal_strength = bump * (light ? 0.7 : 1);
	if (!light) made->roughness_texture = tex(name + "_r");
	return made;
}

MaterialRef Models::tex_mat_varied(const std::string& name, const std::string& key, double tiling, const Colour& tint,
                                   double roughness, double bump) {
	// Numbers enter the key with three decimals: a roughness of 0.7001 and one of 0.7004 both read
	// 0.700 and share one material, made from the values that came first.
	MaterialRef& shared = _varied[fill("%s|%s|%.3f|%s|%.3f|%.3f", name, key, tiling, colour_text(tint), roughness, bump)];
	if (!shared) shared = tex_mat(name, snap(tiling, 0.5), TexVariant::tint(tint, key), TexVariant::roughness(roughness, key), bump);
	return shared;
}
