#include "engine/draw/gather.h"

#include <glm/matrix.hpp>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <limits>
#include <tuple>

namespace {

// Flags that each node hands down to its children. The lowest one: the camera sees it; the next: one for each shadow map that
// does; the highest: what it is.
constexpr unsigned BY_EYE = 1;
constexpr unsigned OF_PLAYER = 1u << 31;  // the player and what they wear and hold: it never counts as hiding the player
constexpr unsigned GIVES_WAY = 1u << 30;  // the part of that which is drawn transparent now
constexpr unsigned OF_FOE    = 1u << 29;
constexpr unsigned SHOWS     = 1u << 28;  // the one whom the player's body would hide
constexpr unsigned KINDS     = OF_PLAYER | GIVES_WAY | OF_FOE | SHOWS;  // these don't say who sees it

// When the player stands with their back to a wall, the orbs round a boss pass right in front of the camera, and one of them
// would fill the picture. So parts of monsters whose radius is below SMALL shrink from BESIDE_EYE on, and are gone at IN_EYE.
constexpr double IN_EYE = 0.3, BESIDE_EYE = 0.9, SMALL = 1;  // m

constexpr double CELL = 14;  // m: a batch that is wider is cut into cells of this size, which are shown or left out one by one

constexpr double BENDS = 0.2;  // m by which the wind may move a piece

// Below this many pixels a piece is left out.
constexpr double LEAST_PIXELS = 0.6;

// Pieces grow out of nothing as one comes near, so that none appears from one frame to the next.
constexpr double GROWN = 0.95;  // of the distance at which they end

double grown(double near, double end) { return end <= 0 ? 1 : clamp((1 - near / end) / (1 - GROWN), 0, 1); }

void shrink(Instance& piece, double to) {
	for (auto& row : piece.row)
		for (int axis = 0; axis < 3; axis++) row[axis] *= static_cast<float>(to);
}

}  // namespace

bool Frustum::meets(const Vec3& middle, const Vec3& half) const {
	for (int i = 0; i < count; i++) {
		const Vec4& p = planes[static_cast<size_t>(i)];
		double      reach = std::abs(p.x) * half.x + std::abs(p.y) * half.y + std::abs(p.z) * half.z;
		if (p.x * middle.x + p.y * middle.y + p.z * middle.z + p.w < -reach) return false;
	}
	return true;
}

Frustum frustum_of(const Mat4& m, bool open_in_front) {
	auto   row = [&](int r) { return Vec4{m[0][r], m[1][r], m[2][r], m[3][r]}; };
	Frustum out;
	for (int axis = 0; axis < 2; axis++) {
		out.add(row(3) + row(axis));
		out.add(row(3) - row(axis));
	}
	out.add(row(3) - row(2));
	if (!open_in_front) out.add(row(3) + row(2));
	return out;
}

void Gather::collect(Scene& scene, const Eye& eye, const Frustum* cascades, int cascade_count, const std::vector<Ball>& lamps) {
	_eye           = eye;
	_lamps         = lamps;
	_cascades      = cascades;
	_cascade_count = cascade_count;
	_foe           = eye.foe_shows ? scene.foe.get() : nullptr;
	_frame++;
	for (size_t s = 0; s < PASSES; s++) {
		for (Bin* bin : _used[s]) bin->pieces.clear(), bin->run = {}, bin->lit = false, bin->top = -1e9;
		_used[s].clear();
	}
	transparent.clear();
	loose.clear();
	labels.clear();
	reads_depth = mirrors = false;
	if (_frame % 300 == 0) std::erase_if(_fields, [](auto& f) { return !f.second.node; });
	_sights.clear();
	if (scene.root().visible) walk(scene.root(), BY_EYE | ((2u << cascade_count) - 2));
	lay_occluders();
	for (auto& [node, seen_by] : _sights) node->kind() == Node::Kind::Mesh ? add(static_cast<MeshNode&>(*node), seen_by) : add(static_cast<BatchNode&>(*node), seen_by);
}

// True when a box or a roof hides everything behind it (an occluder): none of its pixels are transparent, bent by the wind or cut off.
bool Gather::is_occluder(const MeshNode& node) {
	const Bounds bounds = node.form.bounds().moved(node.world());
	const Vec3   middle = bounds.centre(), half = bounds.size() * 0.5;
	const double near   = bounds.distance(_eye.at);
	if (near < 2 * _eye.near || grown(near, node.showing.visibility_end * _eye.decoration) < 1 || before_player(middle, half, 0)) return false;
	const Looks::Worn& worn = looks.of(node.material);
	const SurfaceLook& look = looks[worn.look];
	const bool drops = look.switches & DITHERS && near + 2 * glm::length(half) > worn.drop_from;
	return look.blend == Material::Blend::Opaque && look.cull == Material::Cull::Back && !drops && !look.no_depth_test && worn.facing == Material::Facing::Fixed && (!look.code || look.code->vertex.empty());
}

// The largest boxes and roofs on the screen.
void Gather::lay_occluders() {
	constexpr size_t MOST  = 64;
	constexpr double LEAST = 0.002;  // of the picture's height squared
	_occlusion.begin(_eye.at, _eye.right, _eye.up, _eye.forward, _eye.view);
	if (_eye.view == Vec2{0}) return;

	std::vector<std::pair<double, const MeshNode*>> large;
	for (auto& [node, seen_by] : _sights) {
		if (node->kind() != Node::Kind::Mesh || !(seen_by & BY_EYE) || seen_by & (OF_PLAYER | OF_FOE)) continue;
		auto& mesh = static_cast<const MeshNode&>(*node);
		if ((mesh.form.kind != Form::Box && mesh.form.kind != Form::BevelBox && mesh.form.kind != Form::Wedge) || mesh.showing.sky) continue;
		const Vec3&  size = mesh.form.size;
		const Vec3   away = Vec3{node->world()[3]} - _eye.at;
		const double side = std::max({size.x * size.y, size.y * size.z, size.z * size.x}) / std::max(glm::dot(away, away), 1.0) / (4 * _eye.view.y * _eye.view.y);
		if (side > LEAST) large.emplace_back(side, &mesh);
	}
	std::sort(large.begin(), large.end(), [](auto& a, auto& b) { return a.first > b.first; });
	size_t laid = 0;
	for (auto& [side, mesh] : large) {
		if (!is_occluder(*mesh)) continue;
		if (mesh->form.kind == Form::Wedge) _occlusion.add_wedge(mesh->world(), mesh->form.size);
		else _occlusion.add_box(mesh->world(), mesh->form.size - 1.4 * (mesh->form.kind == Form::BevelBox ? mesh->form.bevel : 0));  // within its chamfers
		if (++laid == MOST) break;
	}
	_occlusion.end();
}

// Frustum culling: which of the eye and the shadow maps in `seen_by` can see this box.
unsigned Gather::still_seen(const Vec3& middle, const Vec3& half, unsigned seen_by) const {
	unsigned out = 0, whose = seen_by & KINDS;
	if ((seen_by & BY_EYE) && _eye.frustum.meets(middle, half)) out = BY_EYE;
	for (int c = 0; c < _cascade_count; c++)
		if ((seen_by & (2u << c)) && _cascades[c].meets(middle, half)) out |= 2u << c;
	return out ? out | whose : 0;
}

void Gather::walk(Node& node, unsigned seen_by) {
	if (node.in_group("player")) seen_by |= _eye.foe_shows ? OF_PLAYER | GIVES_WAY : OF_PLAYER;
	if (node.in_group("monster")) seen_by |= OF_FOE;
	if (seen_by & GIVES_WAY && node.in_group("hides_foe")) seen_by &= ~GIVES_WAY;
	if (&node == _foe) seen_by |= SHOWS;
	// An awning hangs as high as the camera. A hole in it would be dots over half the picture, so it isn't drawn at all.
	if (node.in_group("awning") && before_player(node.seen_bounds().centre(), node.seen_bounds().size() * 0.5, seen_by)) seen_by &= ~BY_EYE;
	switch (node.kind()) {
		case Node::Kind::Mesh:
		case Node::Kind::Batch: _sights.push_back({&node, seen_by}); break;
		case Node::Kind::Label: labels.push_back(static_cast<LabelNode*>(&node)); break;
		default: break;
	}
	for (auto& child : node.children()) {
		if (!child->visible || child->going()) continue;
		const Bounds& bounds = child->seen_bounds();
		if (bounds.empty()) continue;
		if (unsigned seen = still_seen(bounds.centre(), bounds.size() * 0.5, seen_by)) walk(*child, seen);
	}
}

// In which passes a box takes part.
unsigned Gather::passes_of(const Vec3& middle, const Vec3& half, double near, const Showing& showing, unsigned seen_by) const {
	unsigned out = 0;
	if (seen_by & BY_EYE) {
		if (showing.sky) {
			out = 1u << SkyPass;
		} else {
			double depth = glm::dot(middle - _eye.at, _eye.forward);
			double reach = glm::dot(glm::abs(_eye.forward), half);
			if (depth + reach > NEAR_END) out |= 1u << FarPass;
			if (depth - reach < NEAR_END && near < _eye.near_reach) out |= 1u << NearPass;
		}
	}
	if (showing.casts_shadow && !showing.sky) out |= ((seen_by & ~KINDS) >> 1) << FIRST_CASCADE;
	return out;
}

// The box round the ground nearly always surrounds the eye, too. Whether a large mesh really has a part before NEAR_END is
// found triangle by triangle: that is much less work than drawing them all.
bool Gather::comes_near(const MeshNode& node) const {
	constexpr size_t MANY = 100;  // triangles
	const MeshData*  mesh = node.form.mesh.get();
	if (!mesh || mesh->indices.size() < 3 * MANY || _eye.view == Vec2{0} || (node.material && node.material->shader && !node.material->shader->vertex.empty())) return true;

	const Mat4 into = glm::inverse(node.world());
	glm::vec3  corners[5], low{1e9f}, high{-1e9f};  // of the part of the view before NEAR_END
	for (int i = 0; i < 5; i++) {
		const Vec3 side = _eye.right * (i & 1 ? _eye.view.x : -_eye.view.x) + _eye.up * (i & 2 ? _eye.view.y : -_eye.view.y);
		corners[i]      = glm::vec3{Vec3{into * Vec4{i < 4 ? _eye.at + (_eye.forward + side) * (NEAR_END + 0.03) : _eye.at, 1}}};
		low = glm::min(low, corners[i]), high = glm::max(high, corners[i]);
	}
	for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
		const glm::vec3 &a = mesh->points[mesh->indices[i]], &b = mesh->points[mesh->indices[i + 1]], &c = mesh->points[mesh->indices[i + 2]];
		bool beside = false;
		for (int axis = 0; axis < 3; axis++) beside |= std::max({a[axis], b[axis], c[axis]}) < low[axis] || std::min({a[axis], b[axis], c[axis]}) > high[axis];
		if (beside) continue;
		const glm::vec3 out   = glm::cross(b - a, c - a);
		auto            above = [&](const glm::vec3& corner) { return glm::dot(out, corner - a) > 0; };
		const auto      sides = std::count_if(std::begin(corners), std::end(corners), above);
		if (sides != 0 && sides != 5) return true;
	}
	return false;
}

// Of a wide mesh: the triangles from the first square in sight to the last, by rows or by columns, whatever makes fewer.
// Nothing: none of them can be seen in this pass.
std::optional<UnitMeshes::Run> Gather::run_of(const UnitMeshes::Mesh& mesh, const MeshNode& node, int pass) const {
	if (mesh.squares.empty() || pass == SkyPass || (node.material && node.material->shader && !node.material->shader->vertex.empty())) return UnitMeshes::Run{};
	struct Span {
		GLsizei first = std::numeric_limits<GLsizei>::max(), end = 0;
		void    add(const UnitMeshes::Run& run) { first = std::min(first, run.first), end = std::max(end, run.first + run.count); }
	} rows, columns;
	for (const UnitMeshes::Square& square : mesh.squares) {
		const Bounds around = square.around.moved(node.world());
		const Vec3   middle = around.centre(), half = around.size() * 0.5;
		if (!_eye.frustum.meets(middle, half) || !(passes_of(middle, half, around.distance(_eye.at), node.showing, BY_EYE) >> pass & 1)) continue;
		if (!occluded(middle, half, node.material)) rows.add(square.in_rows), columns.add(square.in_columns);
	}
	if (!rows.end) return {};
	const Span& least = rows.end - rows.first < columns.end - columns.first ? rows : columns;
	return UnitMeshes::Run{least.first, least.end - least.first};
}

bool Gather::stands_in(const Eye::Way& way, const Vec3& middle, const Vec3& half) const {
	if (way.to == Vec3{0} || middle.y + half.y < way.low || std::max(half.x, half.z) > _eye.widest) return false;
	Vec3   reach = half + way.reach, from = _eye.at - middle;
	double enters = 0, leaves = 1;  // of the way
	for (int axis = 0; axis < 3; axis++) {
		double along = std::abs(way.to[axis]) < 1e-6 ? 1e-6 : way.to[axis];
		double a = (-reach[axis] - from[axis]) / along, b = (reach[axis] - from[axis]) / along;
		enters = std::max(enters, std::min(a, b)), leaves = std::min(leaves, std::max(a, b));
	}
	return enters < leaves;
}

// True when a thing may hide the player, or whom they fight.
bool Gather::before_player(const Vec3& middle, const Vec3& half, unsigned seen_by) const {
	return !(seen_by & OF_PLAYER) && (stands_in(_eye.to_player, middle, half) || (!(seen_by & OF_FOE) && stands_in(_eye.to_foe, middle, half)));
}

bool Gather::lamplit(const Vec3& middle, const Vec3& half) const {
	return std::any_of(_lamps.begin(), _lamps.end(), [&](const Ball& lamp) {
		if (lamp.indoors && std::max(half.x, half.z) > lamp.radius) return false;
		Vec3 away = glm::max(glm::abs(lamp.middle - middle) - half, Vec3{0});
		return glm::dot(away, away) < lamp.radius * lamp.radius;
	});
}

uint16_t Gather::look_in(int pass, const Looks::Worn& worn, double near, double far, uint16_t cutaway) const {
	const auto& code = looks[worn.look].code;
	if (pass >= FIRST_CASCADE || pass == FoeDepth || pass == PlayerDepth) return code && code->moves_in_shadow ? worn.far_whole : ANY_LOOK;
	if (cutaway != ANY_LOOK && pass != SkyPass) return cutaway;
	bool drops = far > worn.drop_from;
	if (near < worn.relief) return drops ? worn.look : worn.whole;
	return drops ? worn.far_look : worn.far_whole;
}

Gather::Bin& Gather::bin(int pass, uint16_t mesh, uint16_t look, bool mirrored) {
	auto&    table = _table[static_cast<size_t>(pass)];
	auto&    bins  = _bins[static_cast<size_t>(pass)];
	if (table.size() < bins.size() * 4 + 16) {
		table.assign(table.empty() ? 256 : table.size() * 2, -1);
		for (size_t i = 0; i < bins.size(); i++) {
			size_t at = (bins[i]->mesh * 31u + bins[i]->look * 7919u + bins[i]->mirrored) % table.size();
			while (table[at] >= 0) at = (at + 1) % table.size();
			table[at] = static_cast<int>(i);
		}
	}
	size_t at = (mesh * 31u + look * 7919u + mirrored) % table.size();
	for (; table[at] >= 0; at = (at + 1) % table.size()) {
		Bin& b = *bins[static_cast<size_t>(table[at])];
		if (b.mesh != mesh || b.look != look || b.mirrored != mirrored) continue;
		if (b.pieces.empty()) _used[static_cast<size_t>(pass)].push_back(&b);
		return b;
	}
	table[at] = static_cast<int>(bins.size());
	bins.push_back(std::make_unique<Bin>());
	Bin& b = *bins.back();
	b.mesh = mesh;
	b.look = look;
	b.mirrored = mirrored;
	_used[static_cast<size_t>(pass)].push_back(&b);
	return b;
}

void Gather::place(Instance& out, const Mat4& world, const UnitMeshes::Drawn& unit, const Looks::Worn& worn, bool card) const {
	UnitMeshes::Drawn drawn = worn.in_metres ? unit.in_metres() : unit;
	Vec3 x{world[0]}, y{world[1]}, z{world[2]}, at = Vec3{world[3]} - _eye.origin;
	if (worn.facing != Material::Facing::Fixed) {
		Vec3 size{glm::length(x), glm::length(y), glm::length(z)};
		if (worn.facing == Material::Facing::Camera) size = Vec3{1};
		Vec3 right = _eye.right, up = _eye.up, back = -_eye.forward;
		if (worn.facing == Material::Facing::Upright) {
			up    = {0, 1, 0};
			right = glm::normalize(glm::cross(up, Vec3{back.x, 0, back.z} + Vec3{1e-9, 0, 0}));
			back  = glm::cross(right, up);
		}
		x = right * size.x;
		y = (card ? back : up) * size.y;  // a square lies on its back, with the picture's top towards -z
		z = (card ? -up : back) * size.z;
	}
	x *= drawn.stretch.x;
	y *= drawn.stretch.y;
	z *= drawn.stretch.z;
	for (int r = 0; r < 3; r++) {
		out.row[r][0] = static_cast<float>(x[r]);
		out.row[r][1] = static_cast<float>(y[r]);
		out.row[r][2] = static_cast<float>(z[r]);
		out.row[r][3] = static_cast<float>(at[r]);
	}
	std::memcpy(out.shape, &drawn.shape, sizeof out.shape);
	std::memcpy(out.numbers, worn.numbers, sizeof out.numbers);
	std::memset(out.colour, 255, 4);
	std::memcpy(out.wears, worn.wears, 4);
}

// Occlusion culling: true when large solid things hide all of the box.
bool Gather::occluded(const Vec3& middle, const Vec3& half, const MaterialRef& material) const {
	if (_eye.view == Vec2{0} || (material && material->no_depth_test)) return false;
	return _occlusion.hides(middle, material && material->shader && !material->shader->vertex.empty() ? half + BENDS : half);
}

void Gather::add(MeshNode& node, unsigned seen_by) {
	Bounds own = node.children().empty() ? node.seen_bounds() : node.form.bounds().moved(node.world());
	if (own.empty()) return;
	Vec3 middle = own.centre(), half = own.size() * 0.5;

	double near = own.distance(_eye.at);
	double size = grown(near, node.showing.visibility_end * _eye.decoration);
	double radius = std::max({half.x, half.y, half.z});
	if (seen_by & OF_FOE && radius < SMALL) size *= clamp((near - IN_EYE) / (BESIDE_EYE - IN_EYE), 0, 1);
	if (size <= 0) return;
	double far    = near + 2 * glm::length(half);
	double pixels = size * radius * _eye.pixels / std::max(near + radius, 0.01);
	if (!node.showing.sky) {
		if (pixels < LEAST_PIXELS) return;
		if (pixels < _eye.least_shadow) seen_by &= BY_EYE | KINDS;
		for (int c = 0; c < _cascade_count; c++)
			if (radius < _cascades[c].least) seen_by &= ~(2u << c);
		if (seen_by & BY_EYE && occluded(middle, half, node.material)) seen_by &= ~BY_EYE;
	}
	unsigned passes = passes_of(middle, half, near, node.showing, seen_by);
	if (passes >> NearPass & 1 && !comes_near(node)) passes &= ~(1u << NearPass);
	if (!passes) return;

	const Looks::Worn& worn  = looks.of(node.material);
	const SurfaceLook& look  = looks[worn.look];
	auto               drawn = meshes.single(node.form, static_cast<float>(pixels), _eye.pixels / std::max(near, 0.01));
	const Mat4&        world = node.world();
	Instance           piece;
	place(piece, world, drawn, worn, node.form.kind == Form::Square);
	if (size < 1) shrink(piece, size);

	if (look.blend != Material::Blend::Opaque) {
		if (!(seen_by & BY_EYE)) return;
		transparent.push_back({glm::dot(middle - _eye.at, _eye.forward) + worn.sort_offset, worn.priority, drawn.mesh, worn.look,
		                       (passes >> FarPass & 1) != 0, (passes >> NearPass & 1) != 0, node.showing.sky, lamplit(middle, half), loose.size(), 1});
		loose.push_back(piece);
		return;
	}
	bool mirrored = glm::determinant(glm::dmat3(world)) < 0;
	uint16_t cutaway = !before_player(middle, half, seen_by) ? ANY_LOOK : seen_by & OF_FOE ? worn.cutaway_player : worn.cutaway;
	if (constexpr unsigned BY_BOTH = 1u << FarPass | 1u << NearPass; passes & BY_BOTH) {
		if (seen_by & GIVES_WAY) passes = (passes & ~BY_BOTH) | 1u << PlayerDepth | 1u << PlayerPass;
		if (seen_by & SHOWS) passes |= 1u << FoeDepth;
	}
	for (int s = 0; s < FIRST_CASCADE; s++)
		if (passes >> s & 1) {
			const auto run = size < 1 ? UnitMeshes::Run{} : run_of(meshes[drawn.mesh], node, s);
			if (!run) continue;
			Bin& to = bin(s, drawn.mesh, look_in(s, worn, near, far, cutaway), mirrored);
			to.run = to.pieces.empty() ? *run : UnitMeshes::Run{};
			to.pieces.push_back(piece);
			to.lit = to.lit || lamplit(middle, half);
			if (meshes[drawn.mesh].made) to.top = std::max(to.top, middle.y + half.y);
		}
	if (!(passes >> FIRST_CASCADE)) return;
	auto outline = meshes.find(node.form, 0);  // whatever the distance: a shadow doesn't change as one comes near
	if (outline.shape != drawn.shape || outline.stretch != drawn.stretch) {
		place(piece, world, outline, worn, node.form.kind == Form::Square);
		if (size < 1) shrink(piece, size);
	}
	const double metre = std::max({glm::length(Vec3{world[0]}), glm::length(Vec3{world[1]}), glm::length(Vec3{world[2]})});
	for (int s = FIRST_CASCADE; s < PASSES; s++) {
		if (!(passes >> s & 1)) continue;
		const uint16_t its = look_in(s, worn, near, far, ANY_LOOK);
		bin(s, its == ANY_LOOK ? meshes.outline(node.form, _cascades[s - FIRST_CASCADE].least / metre) : outline.mesh, its, false).pieces.push_back(piece);
	}
}

Gather::Field& Gather::field_of(BatchNode& node, const Looks::Worn& worn) {
	Field& field = _fields[&node];
	if (field.node.get() == &node && field.revision == node.revision() && field.moves == node.moves() && field.version == worn.version &&
	    field.origin == _eye.origin && worn.facing == Material::Facing::Fixed)  // otherwise it must be placed anew, because it turns with the camera
		return field;
	bool moving    = field.node.get() == &node && field.moves != node.moves();
	field.node     = Handle<Node>(node);
	field.revision = node.revision();
	field.moves    = node.moves();
	field.version  = worn.version;
	field.origin   = _eye.origin;
	field.pieces.clear();
	field.cells.clear();
	field.extents.clear();

	auto   drawn = meshes.find(node.form, 1e6f);
	Bounds one   = node.form.bounds();
	const Mat4& world = node.world();

	struct Sorted {
		int64_t  cell;
		uint32_t index;
	};
	std::vector<Sorted> order;
	std::vector<Mat4>   places;
	Bounds              all;
	for (auto& instance : node.instances()) {
		places.push_back(world * instance.place());
		all.add(Vec3{places.back()[3]});
	}
	const bool apart = !moving && std::max(all.size().x, all.size().z) > CELL;
	for (auto& place : places) {
		int64_t cell = apart ? static_cast<int64_t>(std::floor(place[3].x / CELL)) * 100003 + static_cast<int64_t>(std::floor(place[3].z / CELL)) : 0;
		order.push_back({cell, static_cast<uint32_t>(order.size())});
	}
	std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.cell < b.cell; });

	field.radius = 0;
	Bounds around;
	for (size_t i = 0; i < order.size(); i++) {
		const Mat4& at = places[order[i].index];
		auto&       from = node.instances()[order[i].index];
		Instance    piece;
		place(piece, at, drawn, worn, node.form.kind == Form::Square);
		if (worn.vertex_colour)
			for (int c = 0; c < 4; c++) piece.colour[c] = colour_byte(from.colour[c]);
		field.pieces.push_back(piece);
		Bounds its = one.moved(at);
		field.radius = std::max(field.radius, static_cast<float>(glm::length(its.size()) * 0.5));
		field.extents.push_back({glm::vec3{its.centre() - _eye.origin}, glm::vec3{its.size() * 0.5 + node.showing.cull_margin}});
		around.add(its);
		if (i + 1 == order.size() || order[i + 1].cell != order[i].cell) {
			size_t first = field.cells.empty() ? 0 : field.cells.back().first + field.cells.back().count;
			field.cells.push_back({first, i + 1 - first, around.centre(), around.size() * 0.5 + node.showing.cull_margin});
			around = {};
		}
	}
	return field;
}

// The planes on which a batch's cell is cut by what a pass shows, counted from the frame's origin: only these tell its pieces apart.
Frustum Gather::cut_of(int pass, const Cell& cell) const {
	Frustum all, cut;
	if (pass >= FIRST_CASCADE) all = _cascades[pass - FIRST_CASCADE];
	else if (pass != SkyPass) all = _eye.frustum;
	const double end = glm::dot(_eye.forward, _eye.at) + NEAR_END;
	if (pass == FarPass) all.add({_eye.forward, -end});
	if (pass == NearPass) all.add({-_eye.forward, end + 0.02});
	for (int i = 0; i < all.count; i++) {
		const Vec4&  plane = all.planes[static_cast<size_t>(i)];
		const Vec3   out{plane};
		const double wind = glm::dot(glm::abs(out), Vec3{BENDS});
		if (glm::dot(out, cell.middle) + plane.w < glm::dot(glm::abs(out), cell.half) + wind) cut.add({out, plane.w + glm::dot(out, _eye.origin) + wind});
	}
	return cut;
}

void Gather::add(BatchNode& node, unsigned seen_by) {
	if (node.instances().empty() || grown(node.seen_bounds().distance(_eye.at), node.showing.visibility_end * _eye.decoration) <= 0) return;
	const Looks::Worn& worn  = looks.of(node.material);
	const SurfaceLook& look  = looks[worn.look];
	Field&             field = field_of(node, worn);
	bool               blends = look.blend != Material::Blend::Opaque;
	bool thin = node.form.kind == Form::Wedge && look.cull == Material::Cull::None && node.form.size.z < node.form.size.x * 0.5;

	bool small = look.code && !node.showing.casts_shadow && !node.showing.sky && field.radius < 0.8;

	for (const Cell& cell : field.cells) {
		unsigned seen = field.cells.size() > 1 ? still_seen(cell.middle, cell.half, seen_by) : seen_by;
		if (!seen) continue;
		double near = glm::length(glm::max(glm::abs(_eye.at - cell.middle) - cell.half, Vec3{0}));
		double size = grown(near, node.showing.visibility_end * _eye.decoration);
		if (size <= 0) continue;
		double far    = near + 2 * glm::length(cell.half);
		double pixels = node.showing.sky ? 1e6 : field.radius * _eye.pixels / std::max(near + field.radius, 0.01);
		if (pixels < LEAST_PIXELS) continue;
		if (pixels < _eye.least_shadow) seen &= BY_EYE | KINDS;
		if (!node.showing.sky && seen & BY_EYE && occluded(cell.middle, cell.half, node.material)) seen &= ~BY_EYE;
		unsigned passes = passes_of(cell.middle, cell.half, near, node.showing, seen);
		if (!passes) continue;
		bool chamfered = node.form.kind == Form::BevelBox;  // its instances carry the chamfer
		auto drawn     = meshes.find(node.form, chamfered ? 1e6f : static_cast<float>(pixels), thin, _eye.pixels / std::max(near, 0.01));
		auto outline   = meshes.find(node.form, chamfered ? 1e6f : 0, thin);

		if (blends) {
			if (!(seen & BY_EYE)) continue;
			transparent.push_back({glm::dot(cell.middle - _eye.at, _eye.forward) + worn.sort_offset, worn.priority, drawn.mesh, worn.look,
			                       (passes >> FarPass & 1) != 0, (passes >> NearPass & 1) != 0, node.showing.sky, lamplit(cell.middle, cell.half), loose.size(), cell.count});
			loose.insert(loose.end(), field.pieces.begin() + static_cast<long>(cell.first), field.pieces.begin() + static_cast<long>(cell.first + cell.count));
			continue;
		}
		// Where blades of grass are thinner than a pixel, fewer of them look the same. They are listed in random order, so the
		// first ones are spread evenly.
		size_t count = cell.count;
		if (small) count = static_cast<size_t>(std::ceil(static_cast<double>(count) * clamp(pixels / 9, 0.2, 1)));
		const bool some_before_player = before_player(cell.middle, cell.half, seen_by);
		const bool some_occluded      = !node.showing.sky && seen & BY_EYE && _eye.view != Vec2{0} && _occlusion.may_hide(cell.middle, cell.half);
		for (int s = 0; s < PASSES; s++) {
			if (!(passes >> s & 1)) continue;
			const Frustum cut = cut_of(s, cell);
			glm::vec4    planes[std::tuple_size_v<decltype(cut.planes)>];
			std::copy_n(cut.planes.begin(), cut.count, planes);
			Bin* bins[2] = {};  // for those that hide the player, and for the others
			auto into = [&](bool in_the_way) -> Bin& {
				Bin*& its = bins[in_the_way];
				if (its) return *its;
				its      = &bin(s, (s < FIRST_CASCADE ? drawn : outline).mesh, look_in(s, worn, near, far, in_the_way ? worn.cutaway : ANY_LOOK), false);
				its->run = {};
				its->lit = its->lit || (s < FIRST_CASCADE && lamplit(cell.middle, cell.half));
				return *its;
			};
			const auto first = field.pieces.begin() + static_cast<long>(cell.first);
			if (!cut.count && !some_occluded && !some_before_player && size >= 1) {
				auto& pieces = into(false).pieces;
				pieces.insert(pieces.end(), first, first + static_cast<long>(count));
				continue;
			}
			for (size_t i = cell.first; i < cell.first + count; i++) {
				const auto& [middle, half] = field.extents[i];
				bool beside = false;
				for (int p = 0; p < cut.count; p++) beside |= glm::dot(glm::vec3{planes[p]}, middle) + planes[p].w < -glm::dot(glm::abs(glm::vec3{planes[p]}), half);
				if (beside) continue;
				const Vec3 at = Vec3{middle} + _eye.origin, reach{half};
				if (some_occluded && s < FIRST_CASCADE && occluded(at, reach, node.material)) continue;
				auto& pieces = into(some_before_player && s < FIRST_CASCADE && before_player(at, reach, seen_by)).pieces;
				pieces.push_back(field.pieces[i]);
				if (size < 1) shrink(pieces.back(), size);
			}
		}
	}
}

void Gather::add_transparent(const MaterialRef& material, double distance, const Instance* pieces, size_t count, UnitMeshes::Id mesh) {
	const Looks::Worn& worn = looks.of(material);
	transparent.push_back({distance + worn.sort_offset, worn.priority, mesh, worn.look, true, false, false, !_lamps.empty(), loose.size(), count});
	loose.insert(loose.end(), pieces, pieces + count);
}

void Gather::sort() {
	// What only adds light looks the same in any order, so alike pieces stand together and share a draw.
	auto adds = [&](const Transparent& c) { return looks[c.look].blend == Material::Blend::Add; };
	// Other transparent things share a draw when they are about equally far away, because nobody sees which of them covers the
	// other. These bands of distance get wider with the distance.
	auto band = [&](const Transparent& c) { return adds(c) ? 0 : static_cast<int>(std::floor(-2 * std::log2(std::max(c.distance, 1.0)))); };
	std::stable_sort(transparent.begin(), transparent.end(), [&](const Transparent& a, const Transparent& b) {
		auto order = [&](const Transparent& c) { return std::tuple{c.priority, adds(c), band(c), c.look, c.mesh}; };
		auto first = order(a), second = order(b);
		return first != second ? first < second : a.distance > b.distance;
	});
	std::vector<Instance> in_order;
	in_order.reserve(loose.size());
	for (Transparent& c : transparent) {
		const auto& code = looks[c.look].code;
		if (code && code->reads_depth) reads_depth = true, mirrors |= !code->unshaded;
		in_order.insert(in_order.end(), loose.begin() + static_cast<long>(c.first), loose.begin() + static_cast<long>(c.first + c.count));
		c.first = in_order.size() - c.count;
	}
	loose.swap(in_order);

	// The ground is drawn last of all solid things: by then most of it is hidden, and hidden pixels cost little. It is known by
	// its mesh and shader of its own, which moves no vertices. Before it come paving and roads, which lie in sheets over each
	// other: the highest first. What looks alike stands together.
	auto ground = [&](const Bin* bin) { return bin->look != ANY_LOOK && looks[bin->look].code && looks[bin->look].code->vertex.empty(); };
	for (auto& bins : _used)
		std::sort(bins.begin(), bins.end(), [&](Bin* a, Bin* b) {
			auto order = [&](Bin* bin) { return std::tuple{meshes[bin->mesh].made, ground(bin), -bin->top, bin->look, bin->lit, bin->mesh, bin->mirrored}; };
			return order(a) < order(b);
		});
}
