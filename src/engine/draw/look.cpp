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
	// Emptied now and then rather than counted: a look is cheap to find again.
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
	Look look;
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
	on(DITHERS, m.dither_end != m.dither_begin);
	on(SNOWED_ON, m.snowed_on);
	on(FADES, m.alpha_end > m.alpha_begin && m.blend != Material::Blend::Opaque);
	if (look.switches & (DITHERS | FADES)) look.fades = {m.dither_begin, m.dither_end, m.alpha_begin, m.alpha_end};

	std::fill_n(out.numbers, 16, 0.f);
	if (m.shader) {
		on(UNSHADED, m.shader->unshaded);
		on(GLOSSY, m.shader->reads_depth || (m.blend != Material::Blend::Opaque && !m.shader->unshaded));  // water
		on(TINTED, true);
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
		look.albedo = m.albedo_texture;
		if (_rich) look.normal = m.normal_texture, look.roughness = m.roughness_texture;
		on(TEXTURED, look.albedo != nullptr);
		on(BUMPY, look.normal != nullptr);
		on(ROUGH_MAP, look.roughness != nullptr);
		on(TRIPLANAR, m.triplanar && (look.albedo || look.normal || look.roughness));
		on(RIMS, _rich && m.rim > 0);
		on(TINTED, m.vertex_colour);
		on(GLOWS, m.emission_energy > 0);
		on(UNSHADED, m.unshaded);
		on(GLOSSY, m.roughness < 0.45 || m.metallic > 0.3);
		glm::vec3 glow = to_linear(m.emission) * static_cast<float>(m.emission_energy);
		const double numbers[16] = {m.albedo.r, m.albedo.g, m.albedo.b, m.albedo.a, m.roughness, m.metallic, m.specular,
		                            m.rim, glow.r, glow.g, glow.b, m.normal_strength, m.uv_scale.x, m.uv_scale.y, m.uv_offset.x, m.uv_offset.y};
		std::copy_n(numbers, 16, out.numbers);
		out.vertex_colour = m.vertex_colour;
	}
	out.in_metres   = m.shader || (look.switches & TRIPLANAR);
	out.facing      = m.facing;
	out.priority    = m.priority;
	out.sort_offset = static_cast<float>(m.sort_offset);
	out.relief      = m.shader ? 0 : look.albedo ? 26 : 12;
	out.look = out.far_look = find(look);
	if (look.switches & (BUMPY | ROUGH_MAP | RIMS)) {
		look.switches &= ~uint32_t{BUMPY | ROUGH_MAP | RIMS};
		if (!look.albedo && !out.in_metres) look.switches &= ~uint32_t{TRIPLANAR};
		look.normal = look.roughness = nullptr;
		out.far_look = find(std::move(look));
	}
}

uint16_t Looks::find(Look look) {
	for (size_t i = 0; i < _looks.size(); i++)
		if (_looks[i].switches == look.switches && _looks[i] == look) return static_cast<uint16_t>(i);
	_looks.push_back(std::move(look));
	return static_cast<uint16_t>(_looks.size() - 1);
}
