#include "models/bricks/pieces.h"

#include "models/bricks/natural_forms.h"
#include "models/bricks/palette.h"

#include <algorithm>

namespace {

double shortest(const Vec3& size) { return std::min({std::abs(size.x), std::abs(size.y), std::abs(size.z)}); }

Form form_of(const Piece& piece, double k) {
	Vec3 s = piece.size * k;
	switch (piece.shape) {
		case Ball: return {Form::Ball, s, 0, 16, 8};
		case Tube: return Form::tube(s.x, s.z, s.y);
		case Limb: return Form::limb(s.x, s.y);
		case Wedge: return Form::wedge(s);
		default: return Form::box(s);
	}
}

std::string name_on_side(std::string name, int side) { return name + (side < 0 ? "L" : side > 0 ? "R" : ""); }

}  // namespace

Colour Ink::colour_for(const Colour& tint) const {
	Colour base = tinted ? tint.with_alpha(colour.a) : colour;
	return shade > 0 ? base.lightened(shade) : base.darkened(-shade);
}

double auto_bevel(const Vec3& size) {
	double side = shortest(size);
	return side < 1 ? 0 : clamp(side * 0.05, 0.02, 0.09);
}

MeshNode& Bricks::box(const Vec3& size, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	return bevel_box(size, material, at, turn, auto_bevel(size));
}

MeshNode& Bricks::bevel_box(const Vec3& size, const MaterialRef& material, const Vec3& at, const Vec3& turn, double bevel) {
	bool plain = _models.light || bevel <= 0.0001;
	Form form  = plain ? Form::box(size) : Form::bevel_box(size, std::min(bevel, shortest(size) * 0.3));
	return _on.make<MeshNode>("", form, material, at, turn);
}

MeshNode& Bricks::ball(double radius, const MaterialRef& material, const Vec3& at, const Vec3& stretch, const Vec3& turn) {
	return _on.make<MeshNode>("", Form{Form::Ball, stretch * (radius * 2), 0, 16, 8}, material, at, turn);
}

MeshNode& Bricks::tube(double bottom, double top, double height, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	return _on.make<MeshNode>("", Form::tube(bottom, top, height), material, at, turn);
}

MeshNode& Bricks::limb(double radius, double length, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	return _on.make<MeshNode>("", Form::limb(radius, length), material, at, turn);
}

MeshNode& Bricks::wedge(const Vec3& size, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	return _on.make<MeshNode>("", Form::wedge(size), material, at, turn);
}

// These two shapes have meshes of their own, so the node is scaled to their size.
MeshNode& Bricks::stone(const Vec3& size, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	auto& made = _on.make<MeshNode>("", boulder(), material, at, turn);
	made.scale(size / 2.0);
	return made;
}

MeshNode& Bricks::leaves(const Vec3& size, const MaterialRef& material, const Vec3& at, const Vec3& turn) {
	auto& made = _on.make<MeshNode>("", leaf_clump(), material, at, turn);
	made.scale(size / 2.0);
	return made;
}

void Bricks::flame(double radius, const MaterialRef& glow, const Vec3& foot) {
	constexpr struct { Vec3 at; double wide, high; Vec3 turn; } TONGUES[] = {
		{{0, 1.4, 0}, 0.7, 2.8, {0, 0, 0}}, {{0.6, 0.85, 0.2}, 0.5, 1.7, {4, 0, -10}}, {{-0.6, 0.95, -0.1}, 0.5, 1.9, {-4, 0, 8}}, {{0.1, 0.65, -0.6}, 0.45, 1.3, {-12, 0, 0}}};
	for (auto& tongue : TONGUES) tube(tongue.wide * radius, 0, tongue.high * radius, glow, foot + tongue.at * radius, tongue.turn);
}

MaterialRef Bricks::material(const Ink& ink, const Colour& tint) {
	for (auto& made : _made)
		if (made.ink == ink && (made.any_tint || made.tint == tint)) return made.material;
	Colour colour   = ink.colour_for(tint);
	auto   material = ink.kind == Ink::Glass ? _models.mat_glass(colour)
	                : ink.kind == Ink::Glow  ? _models.emissive(colour, ink.energy)
	                : small                  ? _models.mat(Palette::accent(colour), ink.roughness, ink.metallic, false, true)
	                                         : _models.mat(colour, ink.roughness, ink.metallic);
	if (small && ink.kind != Ink::Matt) material->normal_texture = nullptr;
	_made.push_back({ink, tint, false, material});
	return material;
}

void Bricks::dress(const Ink& ink, MaterialRef material) { _made.push_back({ink, {}, true, std::move(material)}); }

void Bricks::add(std::span<const Piece> pieces, const Colour& tint, unsigned looks, double size) {
	auto wanted = [looks](const Piece& piece) {
		if (piece.look == 0) return true;
		return piece.look > 0 ? (looks >> piece.look & 1) != 0 : (looks >> -piece.look & 1) == 0;
	};
	for (size_t i = 0; i < pieces.size();) {
		if (pieces[i].times != Pair) {
			const int count = pieces[i].times == Once ? 1 : pieces[i].times - Three + 3;
			for (int k = 0; wanted(pieces[i]) && k < count; k++) put(pieces[i], 0, tint, size, 360.0 * k / count);
			i++;
			continue;
		}
		size_t end = i;
		while (end < pieces.size() && pieces[end].times == Pair) end++;
		for (int side : {-1, 1})
			for (size_t k = i; k < end; k++)
				if (wanted(pieces[k])) put(pieces[k], side, tint, size);
		i = end;
	}
}

void Bricks::put(const Piece& piece, int side, const Colour& tint, double size, double round) {
	double mirror = side < 0 ? -1 : 1;
	Vec3   at     = turn_matrix({0, radians(round), 0}) * piece.at * size * Vec3{mirror, 1, 1};
	if (piece.shape == Joint) {
		_on.make<Node>(name_on_side(piece.on, side), at);
		return;
	}
	Node* holder = *piece.on ? _on.child(name_on_side(piece.on, side)) : &_on;
	if (!holder) holder = &_on;
	if (holder != &_on) at -= holder->at();
	Vec3 turn = piece.turn * Vec3{1, mirror, mirror} + Vec3{0, round, 0};
	auto look = material(piece.ink, tint);
	if (piece.shape == Hoop || piece.shape == Crystal) {
		Vec3 stretch = piece.size * size * (piece.shape == Hoop ? Vec3{0.5} : Vec3{0.5, 1, 0.5});
		holder->make<MeshNode>("", piece.shape == Hoop ? hoop() : crystal_shard(), look, at, turn).scale(stretch);
	} else if (piece.shape == Stone || piece.shape == Leaves) {
		Bricks on(_models, *holder);
		auto&  made = piece.shape == Stone ? on.stone(piece.size * size, look, at, turn) : on.leaves(piece.size * size, look, at, turn);
		made.scale(made.scale() * Vec3{mirror, 1, 1});
	} else {
		holder->make<MeshNode>("", form_of(piece, size), look, at, turn);
	}
}
