/*
 * Builds samples of the game's models and photographs them in a small daylit scene. exhibits()
 * returns recipes, not models: nothing is made until a recipe is called with a Models. A Room owns
 * one scene with a sun, a camera, a ground and a node for what is on show; show(), street() and
 * crowd() empty that node before they fill it. picture() and view() then draw the scene and read
 * the pixels back, and outline() turns two such pictures into text. Models often carry a
 * "foot_offset", the height at which their origin must be placed for them to stand on the ground.
 */
#include "gallery.h"

#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "models/beings/horse.h"
#include "models/beings/human.h"
#include "models/beings/monster.h"
#include "models/beings/monster_tint.h"
#include "models/beings/villager.h"
#include "models/items/crop_plant.h"
#include "models/items/held_models.h"
#include "models/items/prop_icons.h"
#include "models/items/worn_models.h"
#include "models/places/dungeon_kit.h"
#include "models/places/furniture.h"
#include "models/places/house.h"
#include "models/places/plants.h"
#include "models/places/props.h"
#include "models/places/skyline.h"
#include "rules/content/game_data.h"
#include "stage.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

namespace Gallery {

namespace {

constexpr Colour LEAF{0.34, 0.55, 0.27}, GRASS{0.42, 0.62, 0.3}, STONE{0.5, 0.48, 0.46}, ACCENT{1, 0.6, 0.25};

// The order matters: the first 22, up to ash_phoenix, go into the group "monsters1" and the rest
// into "monsters2". street() shows the first 14, and crowd() goes round the whole list.
constexpr const char* MONSTERS[] = {
	"grass_rabbit", "field_mouse", "burrow_mole", "marsh_frog", "meadow_sheep", "wild_boar", "forest_wolf", "magma_hound",
	"mine_goblin", "goblin_shaman", "road_bandit", "dungeon_skeleton", "prison_zombie", "abyss_knight", "black_mage", "the_admin",
	"orc_raider", "club_troll", "cave_bat", "cliff_harpy", "night_owl", "ash_phoenix", "bone_dragon", "frost_wyvern", "fire_drake",
	"star_pixie", "mud_slime", "shell_snail", "marsh_leech", "reed_viper", "brass_beetle", "web_spider", "sand_scorpion",
	"salt_salamander", "ash_basilisk", "reef_shark", "frost_wisp", "soul_wraith", "chain_ghost", "treant", "straw_scarecrow",
	"flame_golem", "rust_drill", "void_eater", "ridge_goat", "bone_archer", "pickaxe_goblin", "tide_siren", "rift_moth", "turret_engine",
};

// One thing of each shape, and one suit of armour for each step on the way up.
constexpr const char* HELD[] = {"sword:steel", "sword:iron:bandit_saber", "greatsword:steel", "greatsword:ice", "axe:iron", "mace:bronze", "mace:wood:wooden_club", "spear:steel", "bow:wood",
                                "staff:fire", "dagger:silver", "rod", "pick:iron", "pick:iron:hoe", "torch:fire"};
constexpr const char* SHIELDS[] = {"shield:iron:pot_lid", "shield:bronze:round", "shield:iron:kite", "shield:steel:wall", "shield:steel"};
// Holds pointers to string literals, so a copy captured in a recipe stays valid. The four keys are
// those of the body, head, hands and feet slots.
struct Suit { const char *name, *body, *head, *hands, *feet; };
constexpr Suit SUITS[] = {
	{"rags", "robe:cloth", "hood:cloth", "glove:cloth", "shoes:straw"}, {"jerkin", "leather:leather", "cap:leather", "glove:leather", "boots:leather"},
	{"coat", "coat:fur", "cap:fur", "glove:fur", "boots:fur"}, {"mail", "chain:iron", "helm:iron", "gauntlet:iron", "boots:iron"},
	{"bronze", "plate:bronze", "helm:bronze", "gauntlet:bronze", "boots:bronze"}, {"steel", "plate:steel", "helm:steel", "gauntlet:steel", "boots:steel"},
	{"tide", "robe:scale", "hood:scale", "glove:scale", "shoes:scale"}, {"dark", "plate:dark", "helm:dark", "gauntlet:dark", "boots:dark"},
	{"crystal", "plate:crystal", "crown:gold", "gauntlet:crystal", "boots:crystal"},
};

// Builds a bare body, hangs the four pieces of the suit on it and notes the height of its origin.
// The caller has to apply that height.
std::unique_ptr<Node> dressed(Models& models, const Suit& suit, bool female) {
	HumanLook look;
	look.female = female;
	look.cut    = female ? 2 : 1;
	auto body   = human(models, look);
	PerSlot<std::string> keys;
	keys[GearSlot::Body] = suit.body, keys[GearSlot::Head] = suit.head, keys[GearSlot::Hands] = suit.hands, keys[GearSlot::Feet] = suit.feet;
	attach_gear(models, *body, keys);
	body->meta("foot_offset") = 0.9;
	return body;
}

// The suits of line_up(), from the lowest level to the highest.
constexpr Suit RANKS[] = {
	{"level 2", "robe:cloth:cloth_shirt", "hood:cloth:cloth_hood", "glove:cloth:cloth_glove", "shoes:straw:straw_shoes"},
	{"level 50", "plate:crystal:frost_armor", "helm:crystal:frost_helm", "gauntlet:crystal:frost_gauntlet", "boots:crystal:frost_boots"},
	{"level 90", "plate:dark:void_armor", "helm:dark:void_helm", "gauntlet:dark:void_gauntlet", "boots:dark:void_boots"},
};

Persona person_of(const std::string& look, bool female) { return persona_of("", look, "", female ? "f" : "m"); }

}  // namespace

// Six bodies stand 1.5 apart from -3.75 to 3.75, so the line is centred on 0. In each pair the man
// comes first.
std::unique_ptr<Node> line_up(Models& models) {
	auto   line = std::make_unique<Node>("Line");
	double x    = -3.75;
	for (const Suit& suit : RANKS)
		for (bool female : {false, true}) {
			auto body = dressed(models, suit, female);
			// Repeats the foot_offset from dressed(), because show() reads only that of the
			// outermost node and not those of the children.
			body->at({x, 0.9, 0});
			body->turn_y(0.4);
			line->add(std::move(body));
			x += 1.5;
		}
	// The bodies are already raised, so the line itself stays on the ground.
	line->meta("foot_offset") = 0.0;
	return line;
}

// The recipes capture by value, since they run long after the loop variables are gone. Names may
// repeat, as with the man and woman of one look, and groups are told apart by their text alone.
std::vector<Exhibit> exhibits() {
	std::vector<Exhibit> all;
	for (const char* look : {"adult", "elder", "child", "golem"})
		for (bool female : {false, true})
			all.push_back({"people", look, [=](Models& m) { return villager(m, "wander", std::string(look) + (female ? "f" : "m"), person_of(look, female)); }});
	for (const char* role : {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty"})
		for (bool female : {false, true})
			all.push_back({"people", role, [=](Models& m) { return villager(m, role, std::string(role) + (female ? "f" : "m"), person_of("adult", female)); }});
	all.push_back({"people", "hero", [](Models& m) {
		// The offset is half the height: 1.78 / 2 = 0.89.
		auto body = human(m, {.height = 1.78, .shirt = {0.28, 0.42, 0.7}, .satchel = true});
		body->meta("foot_offset") = 0.89;
		return body;
	}});
	all.push_back({"people", "horse", [](Models& m) { return horse(m, {0.5, 0.36, 0.24}); }});

	for (const char* key : HELD)
		all.push_back({"held", key, [=](Models& m) {
			auto body = human(m);
			// The held thing is the third argument and the shield the fourth, with "none" for the
			// one left out. The shields below do it the other way round.
			attach_held(m, *body, key, "none");
			body->meta("foot_offset") = 0.9;
			return body;
		}});
	for (const char* key : SHIELDS)
		all.push_back({"held", key, [=](Models& m) {
			auto body = human(m);
			attach_held(m, *body, "none", key);
			body->meta("foot_offset") = 0.9;
			return body;
		}});
	for (const Suit& suit : SUITS)
		for (bool female : {false, true}) all.push_back({"armour", suit.name, [=](Models& m) { return dressed(m, suit, female); }});
	for (const char* crop : {"carrot", "cabbage", "strawberry", "pumpkin", "watermelon", "tomato", "corn", "wheat"})
		for (int stage : {0, 1, 2, 3})
			all.push_back({"crops", crop + std::to_string(stage), [=](Models& m) {
				// The fourth picture has the growth of the third but sets the last flag: "carrot3"
				// is built with stage 2 and true.
				auto plant = crop_plant(m, crop, {}, std::min(stage, 2), stage == 3);
				plant->meta("foot_offset") = 0.0;
				return plant;
			}});

	int number = 0;
	// Counts while it goes, to split the monsters over two sheets.
	for (const char* id : MONSTERS) all.push_back({number++ < 22 ? "monsters1" : "monsters2", id, [=](Models& m) { return monster(m, id, monster_tint(id)); }});

	// Wraps a builder that needs random numbers. The generator is seeded from the name each time
	// the recipe runs, so a thing looks the same in every run and whatever was built before it.
	// This is also what makes "tree 1" and "tree 2" differ, as their builders are the same.
	auto place = [&](const char* group, const char* name, auto build) {
		all.push_back({group, name, [=](Models& m) -> std::unique_ptr<Node> {
			Random random(StableHash::fnv31(name));
			return build(m, random);
		}});
	};
	for (const char* key : {"house 1", "house 2", "house 3", "house 4"}) place("places", key, [=](Models& m, Random& r) { return house(m, r, key); });
	place("places", "tree 1", [](Models& m, Random& r) { return tree(m, r, LEAF); });
	place("places", "tree 2", [](Models& m, Random& r) { return tree(m, r, LEAF); });
	place("places", "dead tree", [](Models& m, Random& r) { return tree(m, r, LEAF, true); });
	place("places", "rock", [](Models& m, Random& r) { return rock(m, r, STONE); });
	place("places", "bush", [](Models& m, Random& r) { return bush(m, r, LEAF); });
	// The batches scatter by their own word, so they have no use for the generator.
	place("places", "wood", [](Models& m, Random&) { return tree_batch(m, Scatter::placements("wood", 8, 9), LEAF, false); });
	place("places", "boulders", [](Models& m, Random&) { return rock_batch(m, Scatter::placements("rocks", 8, 5), STONE); });
	place("places", "grass", [](Models& m, Random& r) { return grass_field(m, {}, 2.5, 700, r, GRASS); });
	place("places", "flowers", [](Models& m, Random& r) { return flower_field(m, {}, 2, 60, r, {{0.95, 0.5, 0.5}, {0.95, 0.85, 0.4}, {0.7, 0.6, 0.95}}); });
	place("places", "reeds", [](Models& m, Random& r) { return reeds(m, r); });
	place("places", "pool", [](Models& m, Random&) { return water_pool(m, 3); });
	place("places", "mushroom", [](Models& m, Random& r) { return mushroom(m, r, {0.72, 0.3, 0.26}); });
	place("places", "stump", [](Models& m, Random& r) { return stump(m, r); });
	place("places", "signpost", [](Models& m, Random&) { return signpost(m); });
	place("mines", "cave mouth", [](Models& m, Random&) { return cave_mouth(m); });
	place("mines", "minecart", [](Models& m, Random& r) { return minecart(m, r); });
	place("mines", "rail", [](Models& m, Random&) { return rail(m); });
	place("mines", "support", [](Models& m, Random& r) { return mine_support(m, r); });
	place("mines", "crystal", [](Models& m, Random& r) { return crystal(m, r); });
	place("mines", "wall", [](Models& m, Random&) { return dungeon_wall(m, {6, 4, 1}, STONE); });
	place("mines", "door frame", [](Models& m, Random&) { return door_frame(m, 4, 3.6, STONE, ACCENT); });
	place("mines", "door", [](Models& m, Random&) { return door_slab(m, 4, 3.4, ACCENT); });
	place("mines", "brazier", [](Models& m, Random&) { return brazier(m, ACCENT); });
	place("mines", "chest", [](Models& m, Random&) { return treasure_chest(m, {0.4, 0.8, 0.9}); });
	place("mines", "exit gate", [](Models& m, Random&) { return exit_gate(m, {0.4, 0.8, 0.9}); });
	place("mines", "ramp", [](Models& m, Random&) { return ramp(6, 3, 2, m.tex_mat("stonewall", 2, STONE), {}); });
	for (const char* shape : {"bed", "table", "chair", "shelf", "chest", "stove", "rug", "lamp", "pot", "painting", "fence", "stairs", "door", "banner", "torch", "cube"})
		place("furniture", shape, [=](Models& m, Random&) { return furniture(m, shape, {0.62, 0.44, 0.28}, "plank"); });
	return all;
}

namespace {

// Draws letter by letter, moving x on by each letter's advance.
void write_text(Texture& on, Font& font, std::string_view text, int x, int y, int size) {
	for (size_t at = 0; at < text.size();) {
		// Moves `at` past the character that it reads, which is why the loop has no step of its
		// own and text beyond ASCII is not cut apart.
		const char32_t letter = next_character(text, at);
		const Glyph    glyph  = font.glyph(letter, size);
		// Copies the glyph from its place on the font's sheet. Cover above 127 becomes a full
		// white pixel and the rest leaves the background as it is, so edges are hard.
		for (int v = 0; v < glyph.height; v++)
			for (int u = 0; u < glyph.width; u++)
				if (font.sheet().cover[static_cast<size_t>((glyph.y + v) * font.sheet().width + glyph.x + u)] > 127) on.set(x + glyph.left + u, y + glyph.top + v, {1, 1, 1});
		x += font.advance(letter, size);
	}
}

}  // namespace

// Lays the icons out in rows of `across` cells. A cell is 8 wider than the icon and 22 higher,
// which leaves room for the name beneath.
Texture item_sheet(Models& models, Renderer& renderer, Font& font, int across) {
	constexpr int WIDE = PropIcons::SIZE + 8, HIGH = PropIcons::SIZE + 22;
	GameData      data({PACKAGE_DIR, "/tmp/nowhere"});
	// Has to come before the rows are counted, as the number of items sets the size of the sheet.
	data.load_all();
	Icons     icons(PACKAGE_DIR);
	PropIcons photographs(models, icons, renderer);
	// Rounds up, so a last row that is not full still gets its space: 50 items at 24 across make 3
	// rows.
	const int rows = (static_cast<int>(data.items.size()) + across - 1) / across;
	Texture   sheet(WIDE * across, HIGH * rows);
	// Fills the sheet with an opaque dark blue-grey: 42, 42, 54 and alpha 255.
	for (size_t i = 0; i < sheet.rgba.size(); i++) sheet.rgba[i] = i % 4 == 3 ? 255 : i % 4 == 2 ? 54 : 42;
	int at = 0;
	for (const Item& item : data.items) {
		// With 24 across, item 25 goes to column 1 of row 1. The 4 is the margin left of and above
		// the icon.
		const int     x0 = at % across * WIDE + 4, y0 = at / across * HIGH + 4;
		const Texture icon = photographs.photograph(item.id, item, PropIcons::SIZE);
		for (int y = 0; y < icon.height; y++)
			for (int x = 0; x < icon.width; x++) {
				const Colour its = icon.get(x, y);
				// Lays the icon over the background by the icon's own alpha, while the colour
				// mixed in is made opaque so that the sheet stays so.
				sheet.set(x0 + x, y0 + y, sheet.get(x0 + x, y0 + y).mixed(its.with_alpha(1), its.a));
			}
		write_text(sheet, font, item.name, x0, y0 + PropIcons::SIZE + 12, 11);
		at++;
	}
	return sheet;
}

// Keeps a reference to models, which must outlive the room, and sets its light flag for everyone
// else who uses it. The flag is set before the ground asks for its material, because mat() goes by
// it.
Room::Room(Models& models, bool light) : _models(models) {
	_quality.lightest        = light;
	_quality.msaa            = light ? 0 : 2;
	_quality.shadow_distance = 60;
	models.light             = light;

	Node& root = _scene.root();
	_sun       = &root.make<LightNode>("Sun", LightNode::Sun, Colour{}, 1);
	_camera    = &root.make<CameraNode>("Camera");
	_camera->fov  = 30;
	_scene.camera = _camera;
	// The box is 0.2 thick and centred at -0.1, so its upper face lies at height 0, where feet are
	// placed.
	_ground = &root.make<MeshNode>("Ground", Form::box({400, 0.2, 400}), models.mat(GRASS, 0.95), Vec3{0, -0.1, 0});
	_shown = &root.make<Node>("Shown");
	hour(11);
}

void Room::hour(double hour) { Proving::daylight(_scene.environment, *_sun, hour); }

// Replaces whatever stood here and sets turn and lens again, as street() and crowd() leave others
// behind. The first child is removed until none is left, because the list shrinks with each
// removal.
void Room::show(std::unique_ptr<Node> model) {
	while (!_shown->children().empty()) _shown->children()[0]->remove_now();
	_shown->turn_y(PI);  // the face toward the sun
	_camera->fov = 30;
	// The lowest point of the model after its own turn and scale, but without its position, which
	// is set only in the next step.
	double low = model->bounds().moved(placement(Vec3{0}, model->turn(), model->scale())).low.y;
	// A foot_offset comes first. Furniture without one is lifted until its lowest point touches
	// the ground: a low of -0.5 puts it at 0.5. Anything else is placed at 0.
	model->at({0, model->has_meta("foot_offset") ? model->number("foot_offset") : model->name == "Furniture" ? -low : 0, 0});
	_shown->add(std::move(model));
}

// Needs something on show, and frames the first child only.
Texture Room::picture(double yaw, double pitch, int size) {
	Node&  model  = *_shown->children()[0];
	Bounds all    = model.bounds().moved(model.world());
	Vec3   middle = all.centre();
	// The bounds fit in a ball of half their diagonal, and radius / sin(half the angle of view) is
	// the distance at which that ball just fills the picture. With a diagonal of 2 and 30 degrees
	// this is 3.86, and 0.96 brings it in to about 3.71.
	double away   = glm::length(all.size()) / 2 / std::sin(radians(_camera->fov / 2)) * 0.96;
	// Yaw 0 puts the camera on the +z side, 90 on the -x side. A positive pitch raises it.
	double a = radians(yaw + 180), b = radians(pitch);
	return view(middle + Vec3{std::sin(a) * std::cos(b), std::sin(b), -std::cos(a) * std::cos(b)} * away, middle, size, size);
}

// Each call moves the scene on by 0.1 seconds before it draws, so two calls in a row can show a
// moving model in different poses. The pixels are read back straight after the draw, before
// another can replace them.
Texture Room::view(const Vec3& from, const Vec3& at, int width, int height) {
	Vec3 to = at - from;
	_camera->at(from);
	// A camera with no turn looks along -z, hence the two minus signs in the yaw. The pitch is the
	// rise over the horizontal distance.
	_camera->turn({std::atan2(to.y, std::hypot(to.x, to.z)), std::atan2(-to.x, -to.z), 0});
	_scene.time += 0.1;
	_scene.update(0.1);
	_renderer.draw(_scene, _quality, width, height);
	return Renderer::read_back(width, height);
}

// Takes one picture with the model and one without, and counts in each square of 12 by 12 pixels
// how many differ.
std::string Room::outline(std::unique_ptr<Node> model) {
	constexpr int SIGNS = 16, SIDE = 12 * SIGNS;
	// Without the ground and the shadow, a difference between the two pictures comes from the
	// model itself. Both are switched on again below.
	_ground->visible = _sun->shadow = false;
	show(std::move(model));
	Texture full    = picture(-35, 15, SIDE);
	// Hides the model but leaves it in place, because picture() takes its distance and aim from
	// it. Both pictures thus have the same camera.
	_shown->visible = false;
	Texture empty   = picture(-35, 15, SIDE);
	_shown->visible = _ground->visible = _sun->shadow = true;

	std::string out;
	for (int row = 0; row < SIGNS; row++) {
		for (int column = 0; column < SIGNS; column++) {
			int covered = 0;
			for (int i = 0; i < 144; i++) {
				int    x = column * 12 + i % 12, y = row * 12 + i / 12;
				Colour a = full.get(x, y), b = empty.get(x, y);
				// Adds 1 for a pixel whose three channels together differ by more than 0.06, so
				// faint differences do not count.
				covered += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 0.06;
			}
			// Of 144 pixels, more than two thirds give '#' and more than a sixth '+': 97 is '#',
			// 96 is '+', 24 is '.'.
			out += covered > 96 ? '#' : covered > 24 ? '+' : '.';
		}
		out += '\n';
	}
	return out;
}

void Room::street() {
	while (!_shown->children().empty()) _shown->children()[0]->remove_now();
	_camera->fov = 60;
	// Takes back the half turn of show(), so that the positions below are those of the world.
	_shown->turn_y(0);
	// One generator runs through all the builders below, so adding or moving a thing changes the
	// look of those built after it.
	Random random(7);
	// Takes the yaw in degrees and raises the node by its foot_offset, or by nothing if it has
	// none.
	auto   put = [&](std::unique_ptr<Node> node, double x, double z, double yaw = 0) {
		double up = node->has_meta("foot_offset") ? node->number("foot_offset") : 0;
		node->at({x, up, z});
		node->turn_y(radians(yaw));
		_shown->add(std::move(node));
	};
	// Two rows of three at x = -23, -10 and 3. The second row is turned by 180 degrees to face the
	// first across the road.
	for (int i = 0; i < 6; i++) put(house(_models, random, "street" + std::to_string(i)), -26 + 13 * (i % 3) + 3, i < 3 ? 12 : -16, i < 3 ? 0 : 180);
	for (int i = 0; i < 6; i++) put(tree(_models, random, LEAF), -32 + 11 * i, i % 2 ? 21 : -26);
	for (int i = 0; i < 7; i++) put(bush(_models, random, LEAF), -30 + 9 * i, i % 2 ? 5.5 : -9);
	_shown->add(tree_batch(_models, Scatter::moved(Scatter::placements("street", 40, 26), {10, 0, -52}), LEAF, false));
	_shown->add(rock_batch(_models, Scatter::moved(Scatter::placements("street|rock", 9, 14), {16, 0, -14}), STONE));
	_shown->add(grass_field(_models, {10, 0, 0}, 16, 5200, random, GRASS, nullptr, [](double x, double z) { return std::abs(z) < 2.2 || x < -4; }));
	_shown->add(flower_field(_models, {12, 0, 0}, 11, 130, random, {{0.95, 0.5, 0.5}, {0.95, 0.85, 0.4}, {0.7, 0.6, 0.95}}, [](double, double z) { return std::abs(z) < 2.2; }));
	const char* roles[] = {"quest", "shop", "smith", "tanner", "alchemist", "job", "realty", "wander"};
	// Odd numbers are women, the tanner (3) is an elder and the last one a child. They stand 2.6
	// apart, with z going through -1, 0 and 1.
	for (int i = 0; i < 8; i++) put(villager(_models, roles[i], roles[i], person_of(i == 3 ? "elder" : i == 7 ? "child" : "adult", i % 2)), -9 + 2.6 * i, i % 3 - 1.0, 90 + 40 * i);
	int i = 0;
	for (const char* id : MONSTERS) {
		if (i >= 14) break;
		// Five to a row, with i / 5 as a whole number: monster 13 stands in column 3 of row 2, at
		// x = 20.2 and z = 2.2.
		put(monster(_models, id, monster_tint(id)), 13 + 2.4 * (i % 5), -5 + 3.6 * (i / 5), 200 + 23 * i);
		i++;
	}
	put(horse(_models, {0.5, 0.36, 0.24}), 5, 4.5, 120);
	// Takes the fog and horizon colours of this moment, so hour() should be called before
	// street().
	_shown->add(skyline_ring(skyline_heights(3, 180, 4, 42), 300, skyline_tint(_scene.environment.fog_colour, _scene.environment.sky_horizon, 0)));
}

void Room::crowd(int houses, int monsters, int people) {
	while (!_shown->children().empty()) _shown->children()[0]->remove_now();
	_camera->fov = 60;
	_shown->turn_y(0);
	Random random(3);
	// Thrown away, so that the first reads are not charged to the timed houses.
	house(_models, random, "warm up");  // reads the pictures
	// Builds all the models first and stops the clock before it places them, so the printed time
	// is that of building alone.
	auto   time = [&](const char* what, int count, const std::function<std::unique_ptr<Node>(int)>& build) {
		std::vector<std::unique_ptr<Node>> made;
		auto start = std::chrono::steady_clock::now();
		for (int i = 0; i < count; i++) made.push_back(build(i));
		std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
		std::printf("%d %s: %.3f ms each\n", count, what, took.count() / count);
		for (int i = 0; i < count; i++) {
			// The first letter of the label chooses the ring: houses at 30, monsters at 8, 11, 14
			// and 17 in turn, others at 5. A new label therefore also moves its models.
			double angle = TAU * i / count, away = *what == 'h' ? 30 : *what == 'm' ? 8 + i % 4 * 3 : 5;
			made[i]->at({away * std::cos(angle), made[i]->number("foot_offset"), away * std::sin(angle)});
			_shown->add(std::move(made[i]));
		}
	};
	time("houses", houses, [&](int i) { return house(_models, random, "crowd" + std::to_string(i)); });
	// Starts again at the first monster after the last, so any number can be asked for.
	time("monsters", monsters, [&](int i) { return monster(_models, MONSTERS[i % std::size(MONSTERS)], monster_tint(MONSTERS[i % std::size(MONSTERS)])); });
	time("villagers", people, [&](int i) { return villager(_models, i % 2 ? "smith" : "shop", std::to_string(i), person_of("adult", i % 3 == 0)); });
}

}  // namespace Gallery
