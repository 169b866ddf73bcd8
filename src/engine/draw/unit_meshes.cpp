#include "engine/draw/unit_meshes.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace {

struct Vertex {
	glm::vec3 point{0}, more{0};
	// The last number tells how the normal changes when the piece is stretched. 0: as usual for a stretched surface; 1:
	// it tilts up or down with the side of a cone, whose ends differ in width; below 0: it stays as it is.
	glm::vec4 normal{0, 1, 0, 0};
	glm::vec2 uv{0};
};

struct Drawing {
	std::vector<Vertex>   vertices;
	std::vector<uint16_t> indices;
	glm::vec4             sample{1, 1, 1, 0};  // a shape in which no triangle is flat, to tell front from back

	uint16_t add(const Vertex& v) {
		vertices.push_back(v);
		return static_cast<uint16_t>(vertices.size() - 1);
	}
	glm::vec3 at(uint16_t i) const { return vertices[i].point * glm::vec3(sample) + vertices[i].more * sample.w; }

	// Fronts run clockwise seen from outside.
	void triangle(uint16_t a, uint16_t b, uint16_t c) {
		glm::vec3 faces = glm::cross(at(b) - at(a), at(c) - at(a));
		glm::vec3 out   = glm::vec3(vertices[a].normal) + glm::vec3(vertices[b].normal) + glm::vec3(vertices[c].normal);
		if (glm::dot(faces, faces) < 1e-12f) return;
		if (glm::dot(faces, out) > 0) std::swap(b, c);
		for (uint16_t i : {a, b, c}) indices.push_back(i);
	}
	void quad(uint16_t a, uint16_t b, uint16_t c, uint16_t d) {  // a b above c d
		triangle(a, b, c);
		triangle(b, d, c);
	}
	void join_corners() {  // those in the same place become one: a box has 8 then instead of 24
		std::vector<Vertex>   kept;
		std::vector<uint16_t> now;
		for (const Vertex& v : vertices) {
			auto same = std::find_if(kept.begin(), kept.end(), [&](const Vertex& k) { return glm::distance(k.point, v.point) + glm::distance(k.more, v.more) < 1e-4f; });
			now.push_back(static_cast<uint16_t>(same - kept.begin()));
			if (same == kept.end()) kept.push_back(v);
		}
		vertices.swap(kept);
		for (uint16_t& i : indices) i = now[i];
	}
};

float turn(int i, int n) { return static_cast<float>(i) / static_cast<float>(n) * 6.2831853f; }

// The texture lies upright on each face, as seen from outside.
glm::vec2 face_uv(const glm::vec3& normal, const glm::vec3& p) {
	glm::vec3 a = glm::abs(normal);
	if (a.x >= a.y && a.x >= a.z) return {p.z + 0.5f, 0.5f - p.y};
	if (a.y >= a.z) return {p.x + 0.5f, p.z + 0.5f};
	return {p.x + 0.5f, 0.5f - p.y};
}

void box(Drawing& d) {
	for (int axis = 0; axis < 3; axis++)
		for (float side : {-1.f, 1.f}) {
			uint16_t corner[4];
			for (int i = 0; i < 4; i++) {
				Vertex v;
				v.normal                  = {0, 0, 0, 0};
				v.normal[axis]            = side;
				v.point[axis]             = side / 2;
				v.point[(axis + 1) % 3]   = i & 1 ? 0.5f : -0.5f;
				v.point[(axis + 2) % 3]   = i & 2 ? 0.5f : -0.5f;
				v.uv                      = face_uv(v.normal, v.point);
				corner[i]                 = d.add(v);
			}
			d.quad(corner[0], corner[1], corner[2], corner[3]);
		}
}

// Each corner of the box has three points: each of them is at full extent along one axis, and a bevel short of it along
// the other two.
void bevel_box(Drawing& d) {
	d.sample = {1, 1, 1, 0.1f};
	auto at  = [&](glm::vec3 sign, int full, glm::vec3 normal) {
		Vertex v;
		v.point      = sign * 0.5f;
		v.more       = -sign;
		v.more[full] = 0;
		v.normal     = {glm::normalize(normal), -1};
		v.uv         = face_uv(v.normal, v.point);
		return d.add(v);
	};
	for (int axis = 0; axis < 3; axis++) {
		int j = (axis + 1) % 3, k = (axis + 2) % 3;
		for (float s : {-1.f, 1.f}) {
			glm::vec3 out{0};
			out[axis] = s;
			uint16_t face[4];
			for (int i = 0; i < 4; i++) {
				glm::vec3 sign;
				sign[axis] = s;
				sign[j]    = i & 1 ? 1.f : -1.f;
				sign[k]    = i & 2 ? 1.f : -1.f;
				face[i]    = at(sign, axis, out);
			}
			d.quad(face[0], face[1], face[2], face[3]);
			for (float t : {-1.f, 1.f}) {  // the edge towards the next axis
				out[j] = t;
				glm::vec3 near, far;
				near[axis] = far[axis] = s;
				near[j] = far[j] = t;
				near[k] = -1;
				far[k]  = 1;
				uint16_t a = at(near, axis, out), b = at(far, axis, out), c = at(near, j, out), e = at(far, j, out);
				d.quad(a, b, c, e);
				out[j] = 0;
			}
		}
	}
	for (int i = 0; i < 8; i++) {
		glm::vec3 sign{i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1};
		uint16_t  a = at(sign, 0, sign), b = at(sign, 1, sign), c = at(sign, 2, sign);
		d.triangle(a, b, c);
	}
}

void ball(Drawing& d, int segments, int rings) {
	for (int r = 0; r <= rings; r++)
		for (int s = 0; s <= segments; s++) {
			float     up = turn(r, rings) / 2, round = turn(s, segments);
			glm::vec3 n{std::sin(up) * std::cos(round), std::cos(up), std::sin(up) * std::sin(round)};
			d.add({n * 0.5f, {}, {n, 0}, {float(s) / float(segments), float(r) / float(rings)}});
		}
	for (int r = 0; r < rings; r++)
		for (int s = 0; s < segments; s++) {
			auto a = static_cast<uint16_t>(r * (segments + 1) + s), c = static_cast<uint16_t>(a + segments + 1);
			d.quad(a, a + 1, c, c + 1);
		}
}

void tube(Drawing& d, int segments) {
	d.sample = {1, 1, 1, 0.7f};
	for (int s = 0; s <= segments; s++) {
		glm::vec3 n{std::cos(turn(s, segments)), 0, std::sin(turn(s, segments))};
		float     u = float(s) / float(segments);
		d.add({{0, 0.5f, 0}, n, {n, 1}, {u, 0}});
		d.add({{n.x, -0.5f, n.z}, {}, {n, 1}, {u, 1}});
	}
	for (int s = 0; s < segments; s++) {
		auto a = static_cast<uint16_t>(s * 2);
		d.quad(a, a + 2, a + 1, a + 3);
	}
	for (float side : {1.f, -1.f}) {
		std::vector<uint16_t> rim;
		for (int s = 0; s < segments; s++) {
			glm::vec3 n{std::cos(turn(s, segments)), 0, std::sin(turn(s, segments))};
			glm::vec2 uv{n.x / 2 + 0.5f, n.z / 2 + 0.5f};
			rim.push_back(side > 0 ? d.add({{0, 0.5f, 0}, n, {0, 1, 0, 0}, uv}) : d.add({{n.x, -0.5f, n.z}, {}, {0, -1, 0, 0}, uv}));
		}
		for (size_t s = 2; s < rim.size(); s++) d.triangle(rim[0], rim[s - 1], rim[s]);
	}
}

void limb(Drawing& d, int segments, int rings) {
	d.sample = {1, 1, 1, 1};
	int rows = 0;
	for (int half = 0; half < 2; half++)
		for (int r = 0; r <= rings; r++, rows++)
			for (int s = 0; s <= segments; s++) {
				float     up = (turn(r, rings) / 4) + (half ? 1.5707963f : 0), round = turn(s, segments);
				glm::vec3 n{std::sin(up) * std::cos(round), std::cos(up), std::sin(up) * std::sin(round)};
				d.add({{n.x, half ? -0.5f : 0.5f, n.z}, {0, n.y, 0}, {n, -1}, {float(s) / float(segments), float(rows) / float(rings * 2 + 1)}});
			}
	for (int r = 0; r + 1 < rows; r++)
		for (int s = 0; s < segments; s++) {
			auto a = static_cast<uint16_t>(r * (segments + 1) + s), c = static_cast<uint16_t>(a + segments + 1);
			d.quad(a, a + 1, c, c + 1);
		}
}

void wedge(Drawing& d) {
	auto add = [&](glm::vec3 p, glm::vec3 n, glm::vec2 uv) { return d.add({p, {}, {n, 0}, uv}); };
	glm::vec3 l0{-0.5f, -0.5f, -0.5f}, l1{-0.5f, -0.5f, 0.5f}, r0{0.5f, -0.5f, -0.5f}, r1{0.5f, -0.5f, 0.5f}, t0{0, 0.5f, -0.5f}, t1{0, 0.5f, 0.5f};
	for (float side : {-1.f, 1.f}) {
		glm::vec3 n = glm::normalize(glm::vec3{side, 0.5f, 0}), a = side < 0 ? l0 : r0, b = side < 0 ? l1 : r1;
		uint16_t  top0 = add(t0, n, {0, 0}), top1 = add(t1, n, {1, 0}), low0 = add(a, n, {0, 1}), low1 = add(b, n, {1, 1});
		d.quad(top0, top1, low0, low1);
		glm::vec3 z{0, 0, side};
		bool      back = side < 0;
		uint16_t  tip = add(back ? t0 : t1, z, {0.5f, 0}), left = add(back ? l0 : l1, z, {0, 1}), right = add(back ? r0 : r1, z, {1, 1});
		d.triangle(tip, left, right);
	}
	glm::vec3 down{0, -1, 0};
	uint16_t  a = add(l0, down, {0, 0}), b = add(r0, down, {1, 0}), c = add(l1, down, {0, 1}), e = add(r1, down, {1, 1});
	d.quad(a, b, c, e);
}

// A blade of grass gets the light of the ground on which it grows: with real normals, a meadow would be full of dark and
// bright needles.
void blade(Drawing& d) {
	glm::vec4 up{0, 1, 0, 0};
	uint16_t  a = d.add({{0, 0.5f, 0}, {}, up, {0.5f, 0}}), b = d.add({{-0.5f, -0.5f, 0}, {}, up, {0, 1}}), c = d.add({{0.5f, -0.5f, 0}, {}, up, {1, 1}});
	d.triangle(a, b, c);
}

void square(Drawing& d, int cells) {
	for (int z = 0; z <= cells; z++)
		for (int x = 0; x <= cells; x++) {
			glm::vec2 uv{float(x) / float(cells), float(z) / float(cells)};
			d.add({{uv.x - 0.5f, 0, uv.y - 0.5f}, {}, {0, 1, 0, 0}, uv});
		}
	for (int z = 0; z < cells; z++)
		for (int x = 0; x < cells; x++) {
			auto a = static_cast<uint16_t>(z * (cells + 1) + x), c = static_cast<uint16_t>(a + cells + 1);
			d.quad(a, a + 1, c, c + 1);
		}
}

void attribute(GLuint slot, GLint parts, size_t stride, size_t offset) {
	glEnableVertexAttribArray(slot);
	glVertexAttribPointer(slot, parts, GL_FLOAT, GL_FALSE, static_cast<GLsizei>(stride), reinterpret_cast<const void*>(offset));
}

template <class T>
void fill_buffer(GLenum kind, GlBuffer& buffer, const std::vector<T>& from) {
	glBindBuffer(kind, buffer.get());
	glBufferData(kind, static_cast<GLsizeiptr>(from.size() * sizeof(T)), from.data(), GL_STATIC_DRAW);
}

std::vector<glm::vec3> smooth_normals(const MeshData& data) {
	std::vector<glm::vec3> out(data.points.size(), glm::vec3{0});
	for (size_t i = 0; i + 2 < data.triangles() * 3; i += 3) {
		size_t v[3];
		for (size_t k = 0; k < 3; k++) v[k] = data.indices.empty() ? i + k : data.indices[i + k];
		glm::vec3 n = glm::cross(data.points[v[2]] - data.points[v[0]], data.points[v[1]] - data.points[v[0]]);
		for (size_t k : v) out[k] += n;
	}
	for (auto& n : out) n = glm::dot(n, n) > 0 ? glm::normalize(n) : glm::vec3{0, 1, 0};
	return out;
}

// Sorts the triangles by squares of land, see UnitMeshes::Square. Narrow meshes, and those of few triangles, stay as they are.
std::vector<UnitMeshes::Square> cut_in_squares(const MeshData& data, std::vector<uint32_t>& order) {
	constexpr double WIDE = 40;  // m
	constexpr size_t MANY = 300, SIDE = 8;  // triangles; squares a side
	if (order.size() < 3 * MANY) return {};
	const Bounds all = data.bounds();
	if (std::min(all.size().x, all.size().z) < WIDE) return {};

	struct Cut {
		Bounds                around;
		std::vector<uint32_t> indices;
	};
	std::vector<Cut> cuts(SIDE * SIDE);
	for (size_t i = 0; i + 2 < order.size(); i += 3) {
		const Vec3 corners[] = {Vec3{data.points[order[i]]}, Vec3{data.points[order[i + 1]]}, Vec3{data.points[order[i + 2]]}};
		const Vec3 share     = ((corners[0] + corners[1] + corners[2]) / 3.0 - all.low) / all.size();
		auto       number    = [](double part) { return static_cast<size_t>(clamp(part * SIDE, 0, SIDE - 1)); };
		Cut&       cut       = cuts[number(share.z) * SIDE + number(share.x)];
		for (size_t k = 0; k < 3; k++) cut.around.add(corners[k]), cut.indices.push_back(order[i + k]);
	}
	std::vector<UnitMeshes::Square> squares(SIDE * SIDE);
	order.clear();
	auto add = [&](size_t at, UnitMeshes::Run UnitMeshes::Square::*its) {
		squares[at].*its = {static_cast<GLsizei>(order.size()), static_cast<GLsizei>(cuts[at].indices.size())};
		order.insert(order.end(), cuts[at].indices.begin(), cuts[at].indices.end());
	};
	for (size_t i = 0; i < squares.size(); i++) squares[i].around = cuts[i].around, add(i, &UnitMeshes::Square::in_rows);
	for (size_t i = 0; i < squares.size(); i++) add(i % SIDE * SIDE + i / SIDE, &UnitMeshes::Square::in_columns);
	std::erase_if(squares, [](auto& square) { return square.around.empty(); });
	return squares;
}

constexpr Form::Kind BLADE = Form::Made;  // a blade of grass; it borrows the number of Made, for which there is no unit mesh

}  // namespace

UnitMeshes::Id UnitMeshes::room() {
	if (!_free.empty()) {
		Id id = _free.back();
		_free.pop_back();
		return id;
	}
	_meshes.emplace_back();
	return static_cast<Id>(_meshes.size() - 1);
}

UnitMeshes::Id UnitMeshes::unit(Form::Kind kind, int segments, int rings, bool outline) {
	uint32_t key = static_cast<uint32_t>(outline << 24 | kind << 16 | segments << 8 | rings);
	if (auto found = _units.find(key); found != _units.end()) return found->second;

	Drawing d;
	switch (kind) {
		case Form::Box: box(d); break;
		case Form::BevelBox: bevel_box(d); break;
		case Form::Ball: ball(d, segments, rings); break;
		case Form::Tube: tube(d, segments); break;
		case Form::Limb: limb(d, segments, rings); break;
		case Form::Wedge: wedge(d); break;
		case Form::Square: square(d, rings); break;
		case BLADE: blade(d); break;
	}
	if (outline) d.join_corners();
	Id    id = room();
	Mesh& m  = _meshes[id];
	glBindVertexArray(m.array.get());
	fill_buffer(GL_ARRAY_BUFFER, m.vertices, d.vertices);
	fill_buffer(GL_ELEMENT_ARRAY_BUFFER, m.indices, d.indices);
	attribute(PointSlot, 3, sizeof(Vertex), offsetof(Vertex, point));
	attribute(MoreSlot, 3, sizeof(Vertex), offsetof(Vertex, more));
	attribute(NormalSlot, 4, sizeof(Vertex), offsetof(Vertex, normal));
	attribute(UvSlot, 2, sizeof(Vertex), offsetof(Vertex, uv));
	glBindVertexArray(0);
	m.count = static_cast<GLsizei>(d.indices.size());
	return _units[key] = id;
}

UnitMeshes::Id UnitMeshes::made(const std::shared_ptr<const MeshData>& data) {
	auto found = _made.find(data.get());
	if (found != _made.end() && _meshes[found->second].data.lock() == data) return found->second;

	Id    id = found != _made.end() ? found->second : room();  // found: a deleted mesh had the same address
	Mesh& m  = _meshes[id];
	m        = Mesh{};
	m.data   = data;
	m.made   = true;

	size_t n       = data->points.size();
	auto   normals = data->normals.size() == n ? data->normals : smooth_normals(*data);
	bool   uvs = data->uvs.size() == n && n, tints = data->colours.size() == n && n;
	size_t stride = 6 + (uvs ? 2 : 0) + (tints ? 4 : 0);

	std::vector<float> all;
	all.reserve(n * stride);
	for (size_t i = 0; i < n; i++) {
		for (int k = 0; k < 3; k++) all.push_back(data->points[i][k]);
		for (int k = 0; k < 3; k++) all.push_back(normals[i][k]);
		for (int k = 0; uvs && k < 2; k++) all.push_back(data->uvs[i][k]);
		for (int k = 0; tints && k < 4; k++) all.push_back(data->colours[i][k]);
	}
	std::vector<uint32_t> order = data->indices;
	if (order.empty())
		for (uint32_t i = 0; i < n; i++) order.push_back(i);
	order.resize(order.size() / 3 * 3);
	for (uint32_t& i : order) i = std::min<uint32_t>(i, n ? static_cast<uint32_t>(n - 1) : 0);

	m.count   = static_cast<GLsizei>(order.size());
	m.squares = cut_in_squares(*data, order);

	glBindVertexArray(m.array.get());
	fill_buffer(GL_ARRAY_BUFFER, m.vertices, all);
	if (n < 65535) {
		fill_buffer(GL_ELEMENT_ARRAY_BUFFER, m.indices, std::vector<uint16_t>(order.begin(), order.end()));
	} else {
		fill_buffer(GL_ELEMENT_ARRAY_BUFFER, m.indices, order);
		m.index = GL_UNSIGNED_INT;
	}
	attribute(PointSlot, 3, stride * 4, 0);
	attribute(NormalSlot, 3, stride * 4, 12);
	if (uvs) attribute(UvSlot, 2, stride * 4, 24);
	if (tints) attribute(TintSlot, 4, stride * 4, uvs ? 32 : 24);
	glBindVertexArray(0);
	_made[data.get()] = id;
	return id;
}

void UnitMeshes::forget_dead() {
	for (auto i = _made.begin(); i != _made.end();) {
		if (_meshes[i->second].data.expired()) {
			_meshes[i->second] = Mesh{};
			_free.push_back(i->second);
			i = _made.erase(i);
		} else {
			++i;
		}
	}
}

UnitMeshes::Drawn UnitMeshes::find(const Form& form, float pixels, bool flat, double a_metre) {
	glm::vec3 size{form.size};
	int       s = form.segments, r = form.rings;
	// Two meshes a round shape, for each takes a draw of its own.
	auto at_most = [&](int corners) { return pixels < 14 ? corners : 255; };
	switch (form.kind) {
		case Form::Box: return {unit(Form::Box, 0, 0), {1, 1, 1, 0}, size};
		case Form::BevelBox: {
			float least = std::min({std::abs(size.x), std::abs(size.y), std::abs(size.z)});
			float bevel = std::min(static_cast<float>(form.bevel), 0.3f * least);
			float part  = bevel / std::max({size.x, size.y, size.z, 1e-6f});
			if (bevel < 0.0001f || part * pixels < 0.5f) return {unit(Form::Box, 0, 0), {1, 1, 1, 0}, size};
			return {unit(Form::BevelBox, 0, 0), {glm::abs(size), bevel}, glm::vec3{1}};
		}
		case Form::Ball: {
			s = std::min(s ? s : 16, at_most(10));
			r = std::min(r ? r : 8, at_most(5));
			return {unit(Form::Ball, s, r), {1, 1, 1, 0}, size};
		}
		case Form::Tube: {
			float wide = std::max({size.x, size.z, 1e-6f});
			float thin = wide / std::max(wide, size.y / 2);  // long thin poles are seen by their thickness
			pixels *= thin;
			s = std::min(s ? s : 12, at_most(8));
			return {unit(Form::Tube, s, 0), {size.x / wide, 1, size.x / wide, size.z / wide}, {wide, size.y, wide}};
		}
		case Form::Limb: {
			float wide = std::max(size.x, 1e-6f);
			pixels *= wide / std::max(wide, size.y / 2);
			s = std::min(s ? s : 10, at_most(7));
			r = std::min(r ? r : 4, at_most(2));
			return {unit(Form::Limb, s, r), {1, std::max(size.y / wide - 2, 0.f), 1, 1}, glm::vec3{wide}};
		}
		case Form::Wedge: return {unit(flat ? BLADE : Form::Wedge, 0, 0), {1, 1, 1, 0}, size};
		case Form::Square: return {unit(Form::Square, 0, std::max(r, 1)), {1, 1, 1, 0}, {size.x, 1, size.z}};
		case Form::Made: break;
	}
	static const auto nothing = std::make_shared<const MeshData>();
	const auto* mesh = &form.mesh;
	constexpr float SMALL = 18;  // pixels: above, one would see a shape change that has only two dozen triangles
	for (float enough = lod_from; *mesh && (*mesh)->coarse; enough = std::min(enough / 2.5f, SMALL)) {
		const double off = (*mesh)->coarse_off;
		if (off > 0 ? off * a_metre > lod_error : pixels >= enough) break;
		mesh = &(*mesh)->coarse;
	}
	return {made(*mesh ? *mesh : nothing), {1, 1, 1, 1}, glm::vec3{1}};
}

// A box has few triangles, of which one sees few at once: a processor pays for each that touches a pixel.
UnitMeshes::Drawn UnitMeshes::single(const Form& form, float pixels, double a_metre) {
	constexpr float TINY = 1.2f;  // pixels of radius: the box is off by a third of a pixel at most
	const glm::vec3 size{form.size};
	auto box = [&](const glm::vec3& its) { return Drawn{unit(Form::Box, 0, 0), {1, 1, 1, 0}, its}; };
	auto thin = [&](float radius) { return pixels * radius / std::max({radius, size.y / 2, 1e-6f}) < TINY; };
	switch (form.kind) {
		case Form::Ball:
			if (pixels < TINY) return box(size * 0.8f);
			break;
		case Form::Tube:
			if (thin(std::max(size.x, size.z)) && std::min(size.x, size.z) > 0.5f * std::max(size.x, size.z)) return box({0.88f * (size.x + size.z), size.y, 0.88f * (size.x + size.z)});
			break;
		case Form::Limb:
			if (thin(size.x)) return box({1.77f * size.x, size.y - 0.4f * size.x, 1.77f * size.x});
			break;
		default: break;
	}
	return find(form, pixels, false, a_metre);
}

UnitMeshes::Id UnitMeshes::outline(const Form& form, double texel) {
	const int around = form.segments ? form.segments : 16, rings = form.rings ? form.rings : 8;
	switch (form.kind) {
		case Form::Box:
		case Form::BevelBox: return unit(Form::Box, 0, 0, true);
		case Form::Ball: {
			const bool small = std::max({form.size.x, form.size.y, form.size.z}) / 2 < 7 * texel;  // six corners are off by an eighth of the radius
			return unit(Form::Ball, std::min(around, small ? 6 : 10), std::min(rings, small ? 4 : 5), true);
		}
		case Form::Tube: return unit(Form::Tube, std::min(around, 8), 0, true);
		case Form::Limb: return unit(Form::Limb, std::min(around, 7), std::min(rings, 2), true);
		default: return find(form, 0).mesh;
	}
}
