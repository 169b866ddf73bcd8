#include "engine/draw/look.h"

#include <algorithm>
#include <cmath>

glm::vec3 to_linear(const Colour& c) {
	auto one = [](double v) { return static_cast<float>(v <= 0.04045 ? v / 12.92 : std::pow((v + 0.055) / 1.055, 2.4)); };
	return {one(c.r), one(c.g), one(c.b)};
}

glm::vec4 numbers_of(const Uniform& value) {
	if (auto* b = std::get_if<bool>(&value)) return {*b, 0, 0, 0};
	if (auto* d = std::get_if<double>(&value)) return {*d, 0, 0, 0};
	if (auto* v = std::get_if<Vec2>(&value)) return {v->x, v->y, 0, 0};
	if (auto* v = std::get_if<Vec3>(&value)) return {v->x, v->y, v->z, 0};
	if (auto* c = std::get_if<Colour>(&value)) return {c->r, c->g, c->b, c->a};
	return glm::vec4{0};
}

void Looks::begin(bool rich) {
	_frame++;
	std::fill(std::begin(_at_hand), std::end(_at_hand), std::decay_t<decltype(_at_hand[0])>{});
	// Nobody counts who still uses a look. Instead, all are forgotten when the lists get long: a look is quickly found again.
	bool full = _looks.size() > 1000 || _known.size() > 20000;
	if (rich != _rich || full) {
		_known.clear();
		_looks.clear();
	}
	_rich = rich;
	if (_frame % 600 == 0) std::erase_if(_known, [](auto& k) { return k.second.life.expired(); });
}

const Looks::Worn& Looks::of(const MaterialRef& material) {
	static const MaterialRef plain = std::make_shared<Material>();
	const MaterialRef&       m     = material ? material : plain;
	auto&                    hand  = _at_hand[reinterpret_cast<uintptr_t>(m.get()) / 64 % 512];
	if (hand.material == m.get()) return *hand.worn;
	Known& known = _known[m.get()];
	hand         = {m.get(), &known.worn};
	if (known.frame == _frame) return known.worn;
	if (!known.frame || !(known.as_it_was == *m)) {
		known.as_it_was = *m;
		known.life      = m;
		wear(*m, known.worn);
		known.worn.version = ++_version;
	}
	known.frame = _frame;
	return known.worn;
}

void Looks::wear(const Material& m, Worn& out) {
	bool planar = false;
	SurfaceLook look;
	look.code          = m.shader;
	look.cull          = m.cull;
	look.blend         = m.blend;
	look.no_depth_test = m.no_depth_test;
	auto on            = [&](uint32_t what, bool when) { if (when) look.switches |= what; };

	on(BLENDS, m.blend != Material::Blend::Opaque);
	on(ADDS, m.blend == Material::Blend::Add);
	on(TWO_SIDED, m.cull != Material::Cull::Back);
	on(NO_FOG, m.no_fog || m.blend == Material::Blend::Add);
	on(NO_SHADOW, m.no_received_shadow);
	on(DITHERS, m.dither_end > m.dither_begin);
	on(FADES, m.alpha_end > m.alpha_begin && m.blend != Material::Blend::Opaque);
	if (look.switches & (DITHERS | FADES)) look.fades = {m.dither_begin, m.dither_end, m.alpha_begin, m.alpha_end};

	std::fill_n(out.numbers, 16, 0.f);
	std::fill_n(out.wears, 4, uint8_t{0});
	out.wears[2] = m.snowed_on;
	out.wears[3] = m.shader || m.vertex_colour;
	if (m.shader) {
		on(UNSHADED, m.shader->unshaded);
		on(BUMPY, m.shader->relief);
		on(GLOSSY, m.shader->reads_depth || (m.blend != Material::Blend::Opaque && !m.shader->unshaded));  // water
		auto numbers = piece_numbers(*m.shader);
		for (auto& [name, value] : m.uniforms) {
			auto place = std::find_if(numbers.begin(), numbers.end(), [&name = name](auto& n) { return n.name == name; });
			if (place == numbers.end()) {
				look.uniforms.emplace_back(name, value);
				continue;
			}
			glm::vec4 parts = numbers_of(value);
			for (int i = 0; i < place->parts; i++) out.numbers[place->at + i] = parts[i];
		}
		out.vertex_colour = true;
	} else {
		out.wears[0] = _textures.layer(Textures::Colours, m.albedo_texture, m.roughness_texture);
		out.wears[1] = _rich ? _textures.layer(Textures::Reliefs, m.normal_texture) : uint8_t{0};
		if (m.albedo_texture && !out.wears[0]) look.picture = m.albedo_texture;
		on(PICTURE, look.picture != nullptr);
		on(BUMPY, _rich && (m.rim > 0 || out.wears[1]));
		planar = m.triplanar && (m.albedo_texture || out.wears[1]);
		out.wears[3] |= planar ? 2 : 0;
		on(UNSHADED, m.unshaded);
		on(GLOSSY, m.roughness < 0.45 || m.metallic > 0.3);
		glm::vec3 glow = to_linear(m.emission) * static_cast<float>(m.emission_energy);
		const Texture* tile  = out.wears[0] ? m.albedo_texture.get() : out.wears[1] ? m.normal_texture.get() : nullptr;
		double         share = tile ? static_cast<double>(tile->width) / Textures::SIDE : 1;  // of its layer
		Vec3           scale = m.uv_scale * share, offset = m.uv_offset * share;
		const double numbers[16] = {m.albedo.r, m.albedo.g, m.albedo.b, m.albedo.a, m.roughness, m.metallic, m.specular,
		                            m.rim, glow.r, glow.g, glow.b, out.wears[1] ? m.normal_strength : 0, scale.x, scale.y, offset.x, offset.y};
		std::copy_n(numbers, 16, out.numbers);
		out.vertex_colour = m.vertex_colour;
	}
	out.in_metres   = m.shader || planar;
	out.facing      = m.facing;
	out.priority    = m.priority;
	out.sort_offset = static_cast<float>(m.sort_offset);
	out.relief      = m.shader ? 60 : look.switches & GLOSSY ? 40 : m.albedo_texture ? 26 : 12;
	out.drop_from   = m.dither_begin;

	SurfaceLook cutaway = look;
	if (m.blend == Material::Blend::Opaque) {
		cutaway.switches |= DITHERS;
		cutaway.fades = {1, 0, 0, 0};  // backwards: see the shader
		if (!m.shader) cutaway.switches |= TWO_SIDED, cutaway.cull = Material::Cull::None;  // through the gap one sees a house's other walls from inside
	}
	out.cutaway_player = find(SurfaceLook{cutaway});
	if (m.blend == Material::Blend::Opaque) cutaway.fades.z = 1;
	out.cutaway = find(std::move(cutaway));

	auto both = [&](uint16_t& dropping, uint16_t& whole) {
		dropping = whole = find(look);
		if (!(look.switches & DITHERS)) return;
		SurfaceLook other = look;
		other.switches &= ~uint32_t{DITHERS};
		if (!(other.switches & FADES)) other.fades = glm::vec4{0};
		whole = find(std::move(other));
	};
	both(out.look, out.whole);
	if (m.blend == Material::Blend::Opaque) look.switches &= ~uint32_t{m.shader ? BUMPY : BUMPY | GLOSSY};
	both(out.far_look, out.far_whole);
}

uint16_t Looks::find(SurfaceLook look) {
	for (size_t i = 0; i < _looks.size(); i++)
		if (_looks[i].switches == look.switches && _looks[i] == look) return static_cast<uint16_t>(i);
	_looks.push_back(std::move(look));
	return static_cast<uint16_t>(_looks.size() - 1);
}
