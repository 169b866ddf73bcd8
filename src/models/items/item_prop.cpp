/*
 * Builds an item as a thing by itself: a root "ItemProp" with one child "Shape" that holds the
 * geometry. Held things and armour are first tried with the models that characters wear; if that
 * leaves the shape without bounds, a prop shape for the item's kind is put there, with a smaller
 * garnish where the tables give one. At the end the shape is shrunk to a common size and lifted to
 * stand on y = 0, which needs its geometry and turns to be complete.
 */
#include "models/items/item_prop.h"

#include "models/items/held_models.h"
#include "models/items/item_tint.h"
#include "models/items/prop_kinds.h"
#include "models/items/prop_shapes.h"
#include "models/items/worn_models.h"
#include "rules/gear/held_items.h"
#include "rules/gear/worn_gear.h"

#include <algorithm>

namespace {

constexpr double LONGEST_SIDE = 0.45;  // m; a spear as an item is no larger than a pumpkin

// What lies on a dish, hangs on a chain, is painted on a bag: another item's shape, smaller.
struct Garnish {
	std::string_view kind;
	// Looked for in the item's id; empty words fit any id, so such a row must come last among
	// those of its kind.
	const char*      words;
	const char*      of_kind;
	const char*      id;
	double           size = 1;
};
constexpr Garnish GARNISHES[] = {
	{"bowl", "carrot", "carrot", "carrot"}, {"bowl", "rabbit", "flesh", "liver"}, {"bowl", "galosh boot", "boots", "boot"},
	{"bowl", "crucian", "fish", "crucian"}, {"bowl", "catfish", "fish", "catfish"}, {"bowl", "boar", "bone", "boar"},
	{"bowl", "lantern", "fish", "lantern"}, {"dish", "bass", "fish", "bass"}, {"dish", "dragon", "fish", "dragon"}, {"dish", "eel", "fish", "eel"}, {"dish", "trout", "fish", "trout"},
	{"dish", "watermelon", "melon", "watermelon", 0.62}, {"dish", "", "meat", "roast"},
	{"bread", "minnow", "fish", "minnow"}, {"bread", "sturgeon", "fish", "sturgeon"}, {"pie", "strawberry", "strawberry", "strawberry"}, {"pie", "pumpkin", "pumpkin", "pumpkin"},
	{"flask1", "luck", "charm", "clover"}, {"flask1", "strength", "bone", "strength"}, {"flask1", "stamina", "chili", "stamina"}, {"flask1", "iron_skin", "plate", "iron"}, {"flask1", "speed", "feather", "speed"},
	{"amulet", "clover", "charm", "clover"}, {"amulet", "boar", "fang", "boar_tusk"}, {"amulet", "harpy", "feather", "harpy"}, {"amulet", "dragon", "bone", "dragon"},
	{"amulet", "soul", "core", "soul"}, {"amulet", "star", "shard", "star"}, {"amulet", "", "gem", ""},
};
struct Place {
	std::string_view kind;
	Vec3             at;
	double           size;
};
// Positions are in the space of the dish or bag itself, so a garnish leans and shrinks with it. A
// kind without a row here gets no garnish, whatever GARNISHES says.
constexpr Place PLACES[] = {
	{"bowl", {0, 0.13, 0.01}, 0.6}, {"dish", {0, 0.035, 0}, 0.95}, {"bread", {0, 0.055, 0}, 0.62}, {"pie", {0, 0.08, 0}, 0.5}, {"amulet", {0, -0.05, 0.01}, 0.5}, {"seedbag", {0, 0.035, 0.085}, 0.4}, {"flask1", {0, 0.02, 0.12}, 0.3},
};

void put_shape(Models& models, Node& on, std::string_view kind, const std::string& id, const Colour& colour) {
	const PropShape& shape = prop_shape(kind, id);
	Bricks           bricks(models, on);
	bricks.small = true;
	// A shape with a colour of its own (alpha above 0) ignores the one passed in.
	bricks.add(shape.pieces, shape.colour.a > 0 ? shape.colour : colour);
	on.turn_x(radians(shape.lean));
}

void garnish(Models& models, Node& on, std::string_view kind, const std::string& id, const Item& item) {
	std::string of_kind, its_id;
	double      size = 1;
	// A seed bag shows its crop instead of a row from the table; without a crop it stays plain.
	if (kind == "seedbag") {
		its_id  = item.crop;
		of_kind = its_id.empty() ? "" : PropKinds::kind_of(its_id, {});
	}
	// Once of_kind is set the remaining rows are skipped, so the first match wins.
	for (const Garnish& row : GARNISHES)
		if (of_kind.empty() && row.kind == kind && (!*row.words || id_names(id, row.words))) of_kind = row.of_kind, its_id = row.id, size = row.size;
	auto place = std::find_if(std::begin(PLACES), std::end(PLACES), [&](const Place& row) { return row.kind == kind; });
	if (of_kind.empty() || place == std::end(PLACES)) return;
	Node& small = on.make<Node>("Garnish", place->at);
	// Both factors count: a watermelon on a dish gets 0.95 * 0.62 = 0.589 of its size.
	small.scale(place->size * size);
	put_shape(models, small, of_kind, its_id, PropKinds::colour_of(its_id, of_kind, {}));
}

// Armour without a body in it. A cuff gets fingers to be seen as a glove, and so on.
void put_armour(Models& models, Node& on, const Item& item, const std::string& id) {
	constexpr double U = 0.1;
	GearSlot part = slot_of_key(item.slot);
	// A slot that isn't among the worn parts is shown as body armour.
	if (std::find(std::begin(WornGear::PARTS), std::end(WornGear::PARTS), part) == std::end(WornGear::PARTS)) part = GearSlot::Body;
	on.meta("unit") = U;
	// Bare joints take the place of a body for attach_gear to dress. The loop at the end finds the
	// limbs again by these names.
	on.make<Node>(part == GearSlot::Head ? "Head" : "Torso");
	for (int side : {-1, 1}) {
		if (part == GearSlot::Hands && side < 0) continue;  // a single glove: two behind each other are harder to recognise
		Node& arm = on.make<Node>(side < 0 ? "ArmL" : "ArmR", Vec3{side * 1.52 * U, U, 0});
		arm.turn_z(radians(14 * side));
		if (part == GearSlot::Hands) arm.turn({PI, PI, radians(8)}), arm.scale({1, 1, 0.5});  // fingers up, flat as without a fist in it
		on.make<Node>(side < 0 ? "LegL" : "LegR", Vec3{side * (part == GearSlot::Feet ? 0.62 : 0.5) * U, -U, 0});
	}
	Item record = item;
	record.id   = id;
	PerSlot<std::string> keys;
	keys[part] = WornGear::key_of(part, record);
	attach_gear(models, on, keys);
	// The front looks to -z, where the eyes go below; half a turn brings it to +z.
	on.turn_y(PI);
	// Nothing was attached: item_prop sees the empty bounds too and falls back to a prop shape.
	if (on.bounds().empty()) return;

	Bricks inside(models, on);
	inside.small = true;
	const MaterialRef night = inside.material(ink({0.07, 0.06, 0.09}, 0.9)), eyes = inside.material(glow({0.95, 0.9, 0.7}, 0.6));
	// Sizes and places are given in units of U, so 1.26 becomes 0.126 m.
	auto add = [&](Node& to, const Vec3& size, const MaterialRef& material, const Vec3& at) { to.make<MeshNode>("", Form::box(size * U), material, at * U); };
	if (part == GearSlot::Body) add(on, {1, 0.1, 0.8}, night, {0, 1.03, 0});
	if (part == GearSlot::Head && WornGear::shape_of(part, record) != "crown") {  // two eyes look out of the dark helmet
		add(on, {1.26, 1.16, 1.2}, night, {0, -0.01, 0});
		for (int side : {-1, 1}) add(on, {0.16, 0.24, 0.04}, eyes, {0.26 * side, 0.07, -0.61});
	}
	for (const char* limb : {"ArmL", "ArmR", "LegL", "LegR"}) {
		Node* joint = on.find(limb);
		Node* worn  = joint ? joint->child("Worn " + std::string(slot_key(part))) : nullptr;
		if (worn && part == GearSlot::Feet) add(*worn, {0.7, 0.04, 0.7}, night, {0, WornGear::shape_of(part, record) == "boots" ? -0.94 : -1.5, 0});
		// Four fingers 0.19 apart and 0.155 wide leave narrow gaps; the middle two are longer
		// (0.66 against 0.5). They borrow the material of the glove's first child, which has to be
		// a MeshNode.
		if (worn && part == GearSlot::Hands)
			for (int finger = 0; finger < 4; finger++)
				add(*worn, {0.155, finger % 3 ? 0.66 : 0.5, 0.4}, worn->children()[0]->as<MeshNode>()->material, {0.19 * finger - 0.285, -2.14, 0});
	}
}

void put_held(Models& models, Node& on, const Item& item, const std::string& id) {
	Item record = item;
	record.id   = id;
	if (record.shape == "none") record.shape = "";  // the record calls it a weapon, but "none" means that one can't fight with it: so its name tells what it looks like
	auto model  = held_model(models, HeldItems::key_of(record));
	if (HeldItems::shape_of(record) == "shield") {
		model->turn_y(PI);
	} else {  // shows its broad side and lies from corner to corner of the picture. Thin things like spears are made thicker, or they couldn't be seen in the bag
		// Only the thickness grows, never the length: up to 0.9 m it stays 1, 1.35 m gives 1.5,
		// and from 1.71 m on it is 1.9.
		const double thick = HeldItems::shape_of(record) == "bow" ? 1.8 : clamp(held_length(*model) / 0.9, 1, 1.9);
		model->scale({thick, 1, thick});
		model->turn_y(PI / 2);
		// The slant goes on the parent, apart from the model's own quarter turn, so the thing is
		// turned about its handle first and then tilted as a whole.
		on.turn_z(radians(-42));
	}
	on.add(std::move(model));
}

}  // namespace

std::unique_ptr<Node> item_prop(Models& models, const std::string& id, const Item& item, double scale) {
	auto  root  = std::make_unique<Node>("ItemProp");
	Node& shape = root->make<Node>("Shape");

	std::string kind = PropKinds::kind_of(id, item);
	if (kind == "held") put_held(models, shape, item, id);
	if (kind == "armor") put_armour(models, shape, item, id);
	if (shape.bounds().empty()) {
		const Colour colour = PropKinds::colour_of(id, kind, item);
		// The colour is taken before the kind is renamed, so it is still that of "potion". Of the
		// three flasks only flask1, for grades 3 and 4, has garnishes.
		if (kind == "potion") kind = item.grade >= 5 ? "flask2" : item.grade >= 3 ? "flask1" : "flask0";
		put_shape(models, shape, kind, id, colour);
		garnish(models, shape, kind, id, item);
	}

	const Vec3 size = shape.bounds().size();
	// Only shrinks: 0.9 m is halved, 0.3 m stays. The 0.01 keeps an empty shape from dividing by
	// zero.
	shape.scale(std::min(1.0, LONGEST_SIDE / std::max({size.x, size.y, size.z, 0.01})));
	// Comes after the scaling because it reads the shape's turn and scale to find its lowest
	// point: one at -0.1 lifts the shape by 0.1.
	shape.at({0, -shape.bounds().moved(placement(Vec3{0}, shape.turn(), shape.scale())).low.y, 0});
	// Scaling the root keeps the foot at y = 0; the lower limit rules out zero and negative
	// scales.
	root->scale(std::max(scale, 0.05));
	return root;
}
