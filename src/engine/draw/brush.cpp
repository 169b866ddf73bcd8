#include "engine/draw/brush.h"

#include <algorithm>
#include <utility>

void Brush::upload(uint32_t switches) {
	_common    = switches;
	draw_calls = triangles = 0;
	_textures.bind_stacks();
	// All in one go: each call of its own costs a driver more than the bytes.
	_all.assign(_gather.loose.begin(), _gather.loose.end());
	for (int s = 0; s < PASSES; s++)
		for (Gather::Bin* bin : _gather.bins(s)) {
			bin->offset = _all.size() * sizeof(Instance);
			_all.insert(_all.end(), bin->pieces.begin(), bin->pieces.end());
		}
	send(_all.data(), _all.size());
}

void Brush::send(const Instance* pieces, size_t count) {
	_turn = (_turn + 1) % std::size(_piles);
	Pile& pile = _piles[_turn];
	glBindBuffer(GL_ARRAY_BUFFER, pile.buffer.get());
	if (count > pile.room) {
		pile.room = count + count / 2;
		glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(pile.room * sizeof(Instance)), nullptr, GL_STREAM_DRAW);
	}
	glBufferSubData(GL_ARRAY_BUFFER, 0, static_cast<GLsizeiptr>(count * sizeof(Instance)), pieces);
}

void Brush::use(const SurfaceLook& look, uint32_t switches) {
	const Program& program = _programs.surface(look.switches | switches, look.code);
	glUseProgram(program.name);
	auto bind = [&](int to, const TextureRef& texture) {
		glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(to));
		glBindTexture(GL_TEXTURE_2D, _textures.of(texture));
	};
	static const Uniform NOT_SET;
	if (program.fades >= 0) glUniform4fv(program.fades, 1, &look.fades.x);
	for (auto& slot : program.slots) {
		if (!look.code) {
			bind(slot.unit, look.picture);
			continue;
		}
		auto           found = std::find_if(look.uniforms.begin(), look.uniforms.end(), [&](auto& u) { return u.first == slot.name; });
		const Uniform& value = found != look.uniforms.end() ? found->second : NOT_SET;
		if (slot.unit >= 0) {
			auto* texture = std::get_if<TextureRef>(&value);
			bind(slot.unit, texture ? *texture : nullptr);
			continue;
		}
		glm::vec4 parts = numbers_of(value);
		switch (slot.type) {
			case GL_BOOL:
			case GL_INT: glUniform1i(slot.place, static_cast<GLint>(parts.x)); break;
			case GL_FLOAT: glUniform1f(slot.place, parts.x); break;
			case GL_FLOAT_VEC2: glUniform2fv(slot.place, 1, &parts.x); break;
			case GL_FLOAT_VEC3: glUniform3fv(slot.place, 1, &parts.x); break;
			case GL_FLOAT_VEC4: glUniform4fv(slot.place, 1, &parts.x); break;
			default: break;
		}
	}
	if (look.cull == Material::Cull::None) {
		glDisable(GL_CULL_FACE);
	} else {
		glEnable(GL_CULL_FACE);
		glCullFace(look.cull == Material::Cull::Back ? GL_BACK : GL_FRONT);
	}
}

void Brush::draw(UnitMeshes::Id id, size_t offset, size_t count, UnitMeshes::Run run) {
	UnitMeshes::Mesh& mesh = _gather.meshes[id];
	if (!mesh.count || !count) return;
	glBindVertexArray(mesh.array.get());
	auto field = [&](GLuint slot, GLint parts, GLenum type, size_t at) {
		if (!mesh.takes_pieces) {
			glEnableVertexAttribArray(slot);
			glVertexAttribDivisor(slot, 1);
		}
		glVertexAttribPointer(slot, parts, type, slot == ColourSlot, sizeof(Instance), reinterpret_cast<const void*>(offset + at));
	};
	for (GLuint i = 0; i < 3; i++) field(RowSlot + i, 4, GL_FLOAT, offsetof(Instance, row) + i * 16);
	field(ShapeSlot, 4, GL_FLOAT, offsetof(Instance, shape));
	for (GLuint i = 0; i < 4; i++) field(NumberSlot + i, 4, GL_FLOAT, offsetof(Instance, numbers) + i * 16);
	field(ColourSlot, 4, GL_UNSIGNED_BYTE, offsetof(Instance, colour));
	field(WearsSlot, 4, GL_UNSIGNED_BYTE, offsetof(Instance, wears));
	mesh.takes_pieces = true;
	if (!run.count) run.count = mesh.count;
	const size_t from = static_cast<size_t>(run.first) * (mesh.index == GL_UNSIGNED_INT ? 4 : 2);
	glDrawElementsInstanced(GL_TRIANGLES, run.count, mesh.index, reinterpret_cast<const void*>(from), static_cast<GLsizei>(count));
	draw_calls++;
	triangles += run.count / 3 * static_cast<int>(count);
}

void Brush::draw_opaque(int pass) {
	std::pair worn{-1, false};
	int       handed_over = triangles;  // sent so far: a software rasteriser draws them meanwhile
	glBindBuffer(GL_ARRAY_BUFFER, _piles[_turn].buffer.get());
	for (Gather::Bin* bin : _gather.bins(pass)) {
		const std::pair its{static_cast<int>(bin->look), bin->lit};
		if (std::exchange(worn, its) != its) use(_gather.looks[bin->look], common(bin->lit));
		glFrontFace(bin->mirrored ? GL_CCW : GL_CW);
		draw(bin->mesh, bin->offset, bin->pieces.size(), bin->run);
		if (_software && triangles - handed_over > 5000) {
			glFlush();
			handed_over = triangles;
		}
	}
	glFrontFace(GL_CW);
}

void Brush::draw_depth(int pass) {
	int worn = -1;
	glBindBuffer(GL_ARRAY_BUFFER, _piles[_turn].buffer.get());
	for (Gather::Bin* bin : _gather.bins(pass)) {
		if (std::exchange(worn, bin->look) == bin->look) {
			// The same look as before: nothing to switch.
		} else if (bin->look == Gather::ANY_LOOK) {
			glUseProgram(_programs.surface(DEPTH, nullptr).name);
			glEnable(GL_CULL_FACE);
			glCullFace(GL_BACK);
		} else {
			use(_gather.looks[bin->look], DEPTH);
		}
		draw(bin->mesh, bin->offset, bin->pieces.size());
	}
}

bool Brush::water_shows() {
	GLuint told = 1, shows = _asked == 0;  // nobody knows about water that wasn't there a moment ago
	for (size_t i = 0; i < _asked && told; i++) glGetQueryObjectuiv(_waters[i].get(), GL_QUERY_RESULT_AVAILABLE, &told);
	_asking = told;
	if (!told) return _water_shows;
	for (size_t i = 0; i < _asked && !shows; i++) glGetQueryObjectuiv(_waters[i].get(), GL_QUERY_RESULT, &shows);
	_asked = 0;
	return _water_shows = shows;
}

void Brush::draw_water(UnitMeshes::Id mesh, size_t offset, size_t count) {
	if (_asked == _waters.size()) _waters.emplace_back();
	glBeginQuery(GL_ANY_SAMPLES_PASSED, _waters[_asked++].get());
	draw(mesh, offset, count);
	glEndQuery(GL_ANY_SAMPLES_PASSED);
}

void Brush::draw_transparent(Pass pass) {
	glDepthMask(GL_FALSE);
	glEnable(GL_BLEND);
	glBindBuffer(GL_ARRAY_BUFFER, _piles[_turn].buffer.get());
	auto& all = _gather.transparent;
	for (size_t i = 0; i < all.size();) {
		const Gather::Transparent& one = all[i];
		size_t               end = i + 1, count = one.count;
		bool                 lit = one.lit;
		if (!(pass == SkyPass ? one.sky : !one.sky && (pass == NearPass ? one.near : one.far))) {
			i++;
			continue;
		}
		// Neighbours in distance that look alike go together: instances are drawn in their order.
		while (end < all.size() && all[end].mesh == one.mesh && all[end].look == one.look && all[end].sky == one.sky && all[end].near == one.near &&
		       all[end].far == one.far && all[end].first == one.first + count)
			lit |= all[end].lit, count += all[end++].count;
		const SurfaceLook& look = _gather.looks[one.look];
		use(look, common(lit));
		// The target's alpha tells which share of a pixel's light comes from all around, because ambient occlusion takes from that share later.
		// What is drawn over the pixel covers it, too.
		glBlendFuncSeparate(GL_SRC_ALPHA, look.blend == Material::Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
		if (look.no_depth_test) glDisable(GL_DEPTH_TEST);
		if (_asking && look.code && look.code->reads_depth) draw_water(one.mesh, one.first * sizeof(Instance), count);
		else draw(one.mesh, one.first * sizeof(Instance), count);
		if (look.no_depth_test) glEnable(GL_DEPTH_TEST);
		i = end;
	}
	glDisable(GL_BLEND);
	glDepthMask(GL_TRUE);
}

void Brush::draw_fullscreen(const Program& program) {
	glUseProgram(program.name);
	glBindVertexArray(_no_array.get());
	glDrawArrays(GL_TRIANGLES, 0, 3);
	draw_calls++;
	triangles++;
}

void Brush::warm_up(const SurfaceLook& look, uint32_t switches) {
	const Instance nothing{};
	send(&nothing, 1);
	bool clear = look.blend != Material::Blend::Opaque;
	clear ? glEnable(GL_BLEND) : glDisable(GL_BLEND);
	glDepthMask(!clear);
	use(look, switches);
	const UnitMeshes::Id box = _gather.meshes.find(Form::box(Vec3{1}), 1).mesh;
	if (look.code && look.code->reads_depth) draw_water(box, 0, 1), _asked = 0;
	else draw(box, 0, 1);
	glDisable(GL_BLEND);
	glDepthMask(GL_TRUE);
}
