#include "world/dungeon/dungeon_building.h"

#include <algorithm>

#include "core/noise.h"
#include "core/random.h"
#include "core/stable_hash.h"
#include "core/text.h"
#include "engine/scene/bodies.h"
#include "engine/scene/things.h"
#include "models/bricks/pieces.h"
#include "models/models.h"
#include "models/places/dungeon_kit.h"
#include "rules/dungeon/dungeon.h"
#include "rules/land/terrain_chunk.h"
#include "world/dungeon/dungeon_looks.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double WALL_H = DungeonLayout::WALL_H, WALL_T = DungeonLayout::WALL_T, FLOOR_H = DungeonLayout::FLOOR_H, DOOR_W = DungeonLayout::DOOR_W;
constexpr double BASE = 0.2;  // of walls and frames, just inside the floor
constexpr double BANK = 5;    // m that the hill reaches beyond the walls
constexpr double CELL = 1.25; // m between the points of its cloth

double ceiling_of(const DungeonLayout& layout, int room) { return layout.is_boss(room) ? DungeonBuilding::HALL : DungeonBuilding::CEILING; }

// A room or corridor seen from above, with the height of the earth on its roof.
struct Vault {
	double x, z, w, d, top;
	double away(double px, double pz) const { return std::hypot(std::max(0.0, std::abs(px - x) - w / 2), std::max(0.0, std::abs(pz - z) - d / 2)); }
};

std::vector<Vault> vaults(const DungeonLayout& layout) {
	std::vector<Vault> all;
	for (int i = 0; i < int(layout.rooms.size()); i++) {
		auto& r = layout.rooms[size_t(i)];
		all.push_back({r.cx, r.cz, 2 * (r.hw + WALL_T), 2 * (r.hd + WALL_T), ceiling_of(layout, i) + 1.5});
	}
	for (auto& c : layout.corridors) all.push_back({c.x, c.z, c.w + (c.along_x ? 0 : 2 * WALL_T), c.d + (c.along_x ? 2 * WALL_T : 0), DungeonBuilding::CEILING + 0.9});
	return all;
}

// A way into the hill. In front of it is a stone gate, which hides where the hill's grass ends.
struct HillGate {
	static constexpr double WIDE = 4.5;  // m to either side that the gate covers

	Vec2   door, out;
	double front, depth;  // m before the door, and back from there
	double top;           // of the gate

	double ahead(double x, double z) const { return (x - door.x) * out.x + (z - door.y) * out.y; }
	double aside(double x, double z) const { return std::abs((x - door.x) * out.y - (z - door.y) * out.x); }
	Vec2   middle() const { return door + out * (front - depth / 2); }  // of the gate
	double edge() const { return front - 1.04 * CELL; }  // the hill ends here

	// True when the place isn't in the way in, nor in front of the gate. `reach`: half the size of what would stand there.
	bool keeps_free(double x, double z, double reach = 0) const {
		double front_of_it = ahead(x, z) + reach, side_of_it = aside(x, z) - reach;
		return (front_of_it > edge() && side_of_it < WIDE - 0.5) || (front_of_it > front && side_of_it < 9);
	}
};

std::vector<HillGate> ways_of(const DungeonLayout& layout) {
	std::vector<HillGate> ways = {{layout.entrance, step_of(layout.entrance_side), 0.3, 3.4, DungeonBuilding::CEILING + 1.7}};
	if (auto& exit = layout.exit) ways.push_back({{exit->x, exit->z}, step_of(exit->side), 2.6, 2.2, DungeonBuilding::HALL + 2});
	return ways;
}

void add_gate(Stage& stage, Node& root, const HillGate& way, const Colour& tint) {
	constexpr double INNER = 2.3, FRAME = 5.3;  // m: where the door's frame ends
	auto stone = [&](double aside, double wide, double from, double to) {
		Vec2 at   = way.middle() + Vec2{way.out.y, -way.out.x} * aside;
		Vec3 size = way.out.x != 0 ? Vec3{way.depth, to - from, wide} : Vec3{wide, to - from, way.depth};
		auto wall = dungeon_wall(stage.models, size, tint.lightened(0.3));
		wall->at({at.x, from, at.y});
		root.add(std::move(wall));
	};
	for (double side : {-1.0, 1.0}) stone(side * (INNER + HillGate::WIDE) / 2, HillGate::WIDE - INNER, -0.3, FRAME);
	stone(0, 2 * HillGate::WIDE, FRAME, way.top);
}

// The hill: one surface of grass over all rooms, which leaves the ways to both doors free.
struct Hill {
	static constexpr double LOW = -0.6;  // m: under the meadow

	std::vector<Vault> rooms;
	std::vector<HillGate>   ways;
	GroundHeights      cloth;

	Hill(const DungeonDef& def, const DungeonLayout& layout) : rooms(vaults(layout)), ways(ways_of(layout)) {
		const Noise bumps(StableHash::fnv31(def.id + ":hill"), 0.16, 2);
		auto height = [&](double x, double z) {
			for (auto& way : ways)
				if (way.keeps_free(x, z)) return LOW;
			double y = LOW;
			for (auto& room : rooms) {
				double share = clamp(1 - room.away(x, z) / BANK, 0, 1);
				if (share > 0) y = std::max(y, room.top * std::sin(share * PI / 2) + 1.1 * share * bumps.at(x, z));
			}
			return y;
		};
		cloth.columns = cloth.rows = int(std::ceil(2 * (layout.radius + BANK + 2) / CELL)) + 1;
		cloth.spacing = CELL;
		for (int r = 0; r < cloth.rows; r++)
			for (int c = 0; c < cloth.columns; c++) cloth.metres.push_back(float(height(at(c), at(r))));
	}

	double at(double i) const { return (i - (cloth.columns - 1) / 2.0) * CELL; }  // of a column or row
	double y(int c, int r) const { return cloth.at(std::clamp(c, 0, cloth.columns - 1), std::clamp(r, 0, cloth.rows - 1)); }

	bool is_gate(int c, int r) const {  // here the hill's grass would hang down in front of the door
		const double x = at(c + 0.5), z = at(r + 0.5);
		return std::any_of(ways.begin(), ways.end(), [&](auto& way) { return way.ahead(x, z) > way.edge() - CELL && way.aside(x, z) < HillGate::WIDE - 1.1; });
	}

	void cover(Stage& stage, Node& root, const Colour& walls) const {
		const Colour grass = Colour{0.52, 0.68, 0.4}.mixed(walls, 0.15), earth = walls.lightened(0.1);
		auto mesh = std::make_shared<MeshData>();
		for (int r = 0; r < cloth.rows; r++)
			for (int c = 0; c < cloth.columns; c++) {
				Vec3   normal = glm::normalize(Vec3{y(c - 1, r) - y(c + 1, r), 2 * CELL, y(c, r - 1) - y(c, r + 1)});
				Colour colour = earth.mixed(grass, clamp((normal.y - 0.2) * 3, 0, 1));
				mesh->points.push_back(glm::vec3(at(c), y(c, r), at(r)));
				mesh->normals.push_back(glm::vec3(normal));
				mesh->uvs.push_back(TerrainChunk::patches(root.at().x + at(c), root.at().z + at(r)));
				mesh->colours.push_back({float(colour.r), float(colour.g), float(colour.b), 1.f});
			}
		for (int r = 0; r + 1 < cloth.rows; r++)
			for (int c = 0; c + 1 < cloth.columns; c++) {
				if (std::max({y(c, r), y(c + 1, r), y(c, r + 1), y(c + 1, r + 1)}) < 0 || is_gate(c, r)) continue;
				auto a = uint32_t(r * cloth.columns + c), b = a + 1, d = a + uint32_t(cloth.columns), e = d + 1;
				mesh->indices.insert(mesh->indices.end(), {a, b, d, b, e, d});
			}
		root.make<MeshNode>("Hill", Form::made(mesh), stage.models.terrain_mat("grass"));
	}

	// Makes the hill solid where it is higher than a knee, strip by strip, but leaves out the rooms. Otherwise one could
	// walk into it.
	void make_solid(Node& root) const {
		constexpr double KNEE = 0.5, STRIP = CELL / 2, TALL = WALL_H + 2, DEEP = 1;  // m
		const int        strips   = 2 * (cloth.columns - 1);
		auto             is_solid = [&](int i, int k) {
			const double x = at((i + 0.5) / 2), z = at((k + 0.5) / 2);
			auto dug_out   = [&](const Vault& room) { return room.away(x, z) < STRIP / 2; };
			return cloth.surface(x, z) > KNEE && !is_gate(i / 2, k / 2) && std::none_of(rooms.begin(), rooms.end(), dug_out);
		};
		auto& bank = root.make<StaticBody>("Bank");
		for (int k = 0; k < strips; k++)
			for (int i = 0, first = 0; i <= strips; i++) {
				if (i < strips && is_solid(i, k)) continue;
				if (i > first) bank.add_collider(Collider::box({(i - first) * STRIP, TALL, STRIP}, {at((first + i) / 4.0), TALL / 2 - DEEP, at((k + 0.5) / 2)}));
				first = i + 1;
			}
	}
};

void put(Node& on, std::unique_ptr<Node> thing, const Vec3& at, double yaw = 0) {
	thing->at(at);
	thing->turn_y(yaw);
	on.add(std::move(thing));
}

// Builds one dungeon, part by part.
struct Mason {
	Stage&               stage;
	const DungeonDef&    def;
	const DungeonLayout& layout;
	DungeonBuilding&     made;
	const DungeonLook&   look   = dungeon_look(def.id);
	Models&              models = stage.models;
	const Colour&        tint   = def.wall_color;
	std::optional<Hill>  hill   = {};

	void wall(Node& on, const Dungeon::Wall& piece, double height, const Colour& colour) {
		put(on, dungeon_wall(models, {piece.w, height - BASE, piece.d}, colour, look.stone), {piece.x, BASE, piece.z});
	}

	void roof(Node& on, double x, double z, double w, double d, double y) {
		on.add(floor_slab({w, 0.5, d}, models.tex_mat(look.stone, std::max(w, d) * 0.3, tint.darkened(0.35), 0.95), {x, y + 0.25, z}));
	}

	void room(int number) {
		auto&        room = layout.rooms[size_t(number)];
		const double top  = ceiling_of(layout, number);
		Node&        node = made.root.make<Node>(fill("room_%d", number));
		made.inside.emplace_back(node);
		node.add(floor_slab({2 * room.hw, FLOOR_H, 2 * room.hd}, models.tex_mat(def.floor_tex, std::max(room.hw, room.hd) * 0.4, tint.lightened(0.22)),
		                    {room.cx, FLOOR_H / 2, room.cz}));
		roof(node, room.cx, room.cz, 2 * (room.hw + WALL_T), 2 * (room.hd + WALL_T), top);
		for (auto& piece : Dungeon::wall_segments(layout, number)) wall(node, piece, top, tint);
		if (top > DungeonBuilding::CEILING) lintels(node, number, top);
		fires(node, number, top);
		furnish(stage, node, look, layout, number, Random(StableHash::fnv31(fill("%s:things:%d", def.id, number))));
		if (layout.is_boss(number))
			add_title(node, fill("%s — 보스방", def.name), {room.cx, DungeonBuilding::HALL - 1.8, room.cz});  // above the boss, and above the sign at the exit
	}

	// The wall above the openings of a high hall.
	void lintels(Node& node, int room, double top) {
		for (auto& door : layout.doors) {
			if (door.room != room) continue;
			Vec2 out = step_of(door.side);
			Vec3 size{out.x != 0 ? WALL_T : DOOR_W, top - WALL_H, out.x != 0 ? DOOR_W : WALL_T};
			put(node, dungeon_wall(models, size, tint, look.stone), {door.x, WALL_H, door.z});
		}
	}

	void fires(Node& node, int number, double top) {
		auto& room  = layout.rooms[size_t(number)];
		auto  shine = [&](const Vec3& from) {
			auto& light       = node.make<LightNode>("Fire", LightNode::Point, def.accent_color.mixed({1, 0.9, 0.75}, 0.35), 6, std::max(room.hw, room.hd) * 3);
			light.at(from);
			light.attenuation = 1;
		};
		for (double corner : {1.0, -1.0}) {  // in the south-east and the north-west, so deep in the corner that nobody can get stuck behind them
			Vec3 at{room.cx + corner * (room.hw - 0.85), FLOOR_H, room.cz + corner * (room.hd - 0.85)};
			put(node, brazier(models, def.accent_color), at);
			shine(at + Vec3{0, 2.1, 0});
		}
		if (!layout.is_boss(number)) return;
		put(node, hanging_fire(models, def.accent_color, 0.8), {room.cx, top, room.cz});  // lights near the middle, so that one sees whom one fights
		shine({room.cx, top - 1.6, room.cz});
	}

	void corridor(const DungeonLayout::Corridor& way) {
		const bool outside = way.from == DungeonLayout::OUTSIDE;
		Node&      node    = outside ? made.root.make<Node>("porch") : *made.inside[size_t(way.to)];
		if (outside) made.porch = node;
		node.add(floor_slab({way.w, FLOOR_H, way.d}, models.tex_mat(def.floor_tex, 2, tint.lightened(0.14)), {way.x, FLOOR_H / 2, way.z}));
		roof(node, way.x, way.z, way.w + (way.along_x ? 0 : 2 * WALL_T), way.d + (way.along_x ? 2 * WALL_T : 0), DungeonBuilding::CEILING);
		for (auto& piece : Dungeon::corridor_walls(way)) wall(node, piece, DungeonBuilding::CEILING, tint.darkened(0.1));
	}

	// A dark surface fills an open doorway while the room behind it isn't drawn.
	void darkness() {
		auto black      = std::make_shared<Material>(*models.mat({0.015, 0.014, 0.018}));
		black->unshaded = true;
		auto veil       = std::make_shared<Material>(*black);  // for the doors that lead outside: it gets thinner as the player comes near
		veil->blend     = Material::Blend::Alpha;
		auto fill_door  = [&](double x, double z, Side side, int from, int to) {
			Vec2  out  = step_of(side);
			Vec3  size = out.x != 0 ? Vec3{0.1, WALL_H, DOOR_W} : Vec3{DOOR_W, WALL_H, 0.1};
			auto& dark = made.root.make<MeshNode>("Dark", Form::box(size), to < 0 ? std::make_shared<Material>(*veil) : black, Vec3{x, FLOOR_H + WALL_H / 2, z});
			dark.showing.casts_shadow = false;
			made.dark.push_back({dark, from, to});
		};
		for (auto& door : layout.doors)
			if (door.to > door.room || door.to == DungeonLayout::EXIT) fill_door(door.x, door.z, door.side, door.room, door.to);
		fill_door(layout.entrance.x, layout.entrance.y, layout.entrance_side, 0, DungeonLayout::OUTSIDE);
	}

	void ramps() {
		using Ramp = DungeonLayout::Ramp;
		for (auto& way : layout.ramps()) {
			const Vec3 at{way.x, 0, way.z};
			put(made.root, ramp(Ramp::LENGTH, Ramp::WIDTH, Ramp::RISE, models.tex_mat(def.floor_tex, 1.6, tint.lightened(0.18)), at), at, way.yaw);
		}
	}

	void door_frames() {
		auto frame = [&](Vec2 at, Side side) {
			put(made.root, door_frame(models, DOOR_W, WALL_H - 0.6, tint, def.accent_color), {at.x, BASE, at.y}, door_yaw(side));
		};
		for (auto& door : layout.doors) frame({door.x, door.z}, door.side);
		frame(layout.entrance, layout.entrance_side);  // the opening of the porch, which can be seen from the road
	}

	// Before the gate stand some of the things that one will find inside.
	void forecourt() {
		const Vec2   out = step_of(layout.entrance_side), aside{out.y, -out.x};
		const double yaw = std::atan2(out.x, out.y);
		for (double side : {-1.0, 1.0}) {
			auto place = [&](double before, double far) {
				Vec2 at = layout.entrance + out * before + aside * far * side;
				return Vec3{at.x, 0, at.y};
			};
			put(made.root, brazier(models, def.accent_color), place(1.8, 3.4));
			put_thing(stage, made.root, look.corner, place(1.8, 6.8), yaw - side * 0.4, 1.7);
		}
		Vec2 glow = layout.entrance + out * 3.0;
		made.root.make<LightNode>("GateFire", LightNode::Point, def.accent_color.mixed({1, 0.9, 0.75}, 0.5), 3, 13).at({glow.x, 2.6, glow.y});
	}

	void gates() {
		const Vec2             out  = step_of(layout.entrance_side), title = layout.entrance + out * 0.8;
		const std::vector<HillGate> ways = ways_of(layout);
		for (auto& way : ways) add_gate(stage, made.root, way, tint);
		const Vec2 top = ways[0].middle();
		put_thing(stage, made.root, look.crest, {top.x, ways[0].top + 0.2, top.y}, std::atan2(out.x, out.y), 1.9);
		add_title(made.root, fill("%s  (레벨 %d부터)", def.name, def.level_min), {title.x, 6.2, title.y});
	}

	void heap_up() { hill.emplace(def, layout); }
	void sow_grass() { hill->cover(stage, made.root, tint); }
	void make_solid() { hill->make_solid(made.root); }
};

}  // namespace

Node& hang_door(Stage& stage, Node& root, const DungeonDef& def, const DungeonLayout::Door& door) {
	auto slab = door_slab(stage.models, DOOR_W, WALL_H - 0.8, def.accent_color);
	slab->at({door.x, BASE, door.z});
	slab->turn_y(door_yaw(door.side));
	return root.add(std::move(slab));
}

std::deque<std::function<void()>> DungeonBuilding::steps(Stage& stage, const DungeonDef& def, const DungeonLayout& layout, DungeonBuilding& made) {
	auto mason = std::make_shared<Mason>(Mason{stage, def, layout, made});
	std::deque<std::function<void()>> steps;
	for (int i = 0; i < int(layout.rooms.size()); i++) steps.push_back([mason, i] { mason->room(i); });
	for (auto& corridor : layout.corridors) steps.push_back([mason, &corridor] { mason->corridor(corridor); });  // it belongs to the room to which it leads
	for (auto part : {&Mason::darkness, &Mason::ramps, &Mason::door_frames, &Mason::forecourt, &Mason::gates, &Mason::heap_up, &Mason::sow_grass, &Mason::make_solid})
		steps.push_back([mason, part] { (*mason.*part)(); });
	return steps;
}
