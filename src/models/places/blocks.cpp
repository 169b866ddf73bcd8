/*
 * Turns blocks into nodes in two steps: pattern() models a kind once and keeps it as a flat list
 * of forms, materials and places, and copy() lays new mesh nodes from that list under a node.
 * make() adds collision and light to this, ghost() one see-through material. solid_part() builds
 * no nodes, but relies on the same collision shapes and quarter turns as make().
 */
#include "models/places/blocks.h"

#include "models/bricks/pieces.h"
#include "models/places/furniture.h"

using Building::Block, Building::BlockKind;

namespace {

constexpr double FURNITURE_SEEN = 70;  // m
constexpr Colour GHOST{1, 0.95, 0.55, 0.36};

bool is_cube(const BlockKind& kind) { return !*kind.shape; }

MaterialRef window_pane(Models& models, const Colour& tint) {  // it glows, as if somebody were at home
	auto pane             = models.mat_glass(tint);
	pane->emission        = {1, 0.76, 0.42};
	pane->emission_energy = 0.6;
	return pane;
}

}  // namespace

const std::vector<Blocks::Piece>& Blocks::pattern(const BlockKind& kind) {
	// Light graphics count as 0 and the tiers 0 to 2 as 1 to 3, so the initial -1 matches none of
	// them. A change of detail empties the map, and lists returned earlier die with it: don't hold
	// one across calls.
	if (int detail = _models.light ? 0 : _models.tier + 1; detail != _detail) {
		_patterns.clear();
		_detail = detail;
	}
	std::vector<Piece>& pieces = _patterns[&kind];
	if (!pieces.empty()) return pieces;

	std::unique_ptr<Node> model = is_cube(kind) ? std::make_unique<Node>() : furniture(_models, kind.shape, kind.tint, kind.tex);
	if (is_cube(kind)) model->make<MeshNode>("", Form::box(Vec3{1}), *kind.tex ? _models.tex_mat(kind.tex, 1, kind.tint) : window_pane(_models, kind.tint));
	// Only direct children that are meshes are taken, with their place and turn; a scale or a
	// deeper node in a furniture model would not reach the copies.
	for (auto& child : model->children())
		if (auto* mesh = child->as<MeshNode>()) pieces.push_back({mesh->form, mesh->material, mesh->at(), mesh->turn()});
	return pieces;
}

void Blocks::copy(Node& into, const Block& block, const MaterialRef& instead) {
	for (const Piece& piece : pattern(*block.kind)) {
		auto& mesh = into.make<MeshNode>("", piece.form, instead ? instead : piece.material, piece.at);
		mesh.turn(piece.turn);
		mesh.showing.casts_shadow = !instead;
		if (!is_cube(*block.kind)) mesh.showing.visibility_end = FURNITURE_SEEN;
	}
	// Quarter turns: rot 1 gives -90 degrees, rot 2 a half turn. solid_part() must use the same
	// angle, or its bounds would no longer fit the block.
	into.turn_y(-PI / 2 * block.rot);
}

std::unique_ptr<Node> Blocks::make(const Block& block) {
	std::unique_ptr<Node> made;
	if (!block.kind->solid) made = std::make_unique<Node>("Block");
	else made = std::make_unique<StaticBody>("Block", std::vector{is_cube(*block.kind) ? Collider::box(Vec3{1}) : furniture_collision(block.kind->shape)});
	copy(*made, block, nullptr);
	if (block.kind->light) made->make<LightNode>("Light", LightNode::Point, *block.kind->light, 1.5, 7).at({0, 0.1, 0});
	return made;
}

void Blocks::add_step(Node& door) {
	auto step = make({&Building::kind_by_id("stairs"), 2});  // turned so that one climbs toward the door
	step->at({0, -1, -1});
	door.add(std::move(step));
}

std::unique_ptr<Node> Blocks::ghost(const Block& block) {
	if (!_ghost) _ghost = _models.mat_glass(GHOST);
	auto made = std::make_unique<Node>("Ghost");
	copy(*made, block, _ghost);
	made->scale(1.02);
	return made;
}

Bounds Blocks::solid_part(const Block& block) {
	Bounds part;
	if (!block.kind->solid || std::string_view(block.kind->shape) == "stairs") return part;
	Collider box = is_cube(*block.kind) ? Collider::box(Vec3{1}) : furniture_collision(block.kind->shape);
	part.add(box.at - box.size * 0.5);
	part.add(box.at + box.size * 0.5);
	return part.moved(placement(Vec3{0}, {0, -PI / 2 * block.rot, 0}, Vec3{1}));
}
