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
#include "world/dungeon/dungeon_looks.h"
#include "world/land/zone_decor.h"
#include "world/stage.h"
#include "world/village/signs.h"

namespace {

constexpr double WALL_H = DungeonLayout::WALL_H, WALL_T = DungeonLayout::WALL_T, FLOOR_H = DungeonLayout::FLOOR_H, DOOR_W = DungeonLayout::DOOR_W;
constexpr double BASE   = 0.2;  // of walls and frames, just inside the floor
constexpr double MOUTH  = -1.6;  // m behind a door, where the hill begins over its frame
constexpr double BANK   = 3.2;  // m that the hill reaches beyond the walls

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

// One cloth of grass over all rooms. It leaves the ways before both doors free.
void raise_hill(Stage& stage, Node& root, const DungeonDef& def, const DungeonLayout& layout) {
	constexpr double CELL = 1.25;
	std::vector<Vault> rooms = vaults(layout);
	struct Way { Vec2 door, out; };
	std::vector<Way> ways = {{layout.entrance, step_of(layout.entrance_side)}};
	if (layout.exit) ways.push_back({{layout.exit->x, layout.exit->z}, step_of(layout.exit->side)});

	Noise bumps(StableHash::fnv31(def.id + ":hill"), 0.3);
	auto  height = [&](double x, double z) {
		for (auto& way : ways) {
			Vec2   from  = Vec2{x, z} - way.door;
			double ahead = from.x * way.out.x + from.y * way.out.y, aside = std::abs(from.x * way.out.y - from.y * way.out.x);
			if (ahead > MOUTH && aside < DOOR_W / 2 + 1.5) return -0.6;  // the frame stands free
			if (ahead > 0.4 && aside < 9) return -0.6;                      // and nothing lies before it
		}
		double y = -0.6;
		for (auto& room : rooms) {
			double share = clamp(1 - room.away(x, z) / BANK, 0, 1);
			if (share > 0) y = std::max(y, room.top * std::sqrt(share) + 0.7 * share * bumps.at(x, z));
		}
		return y;
	};

	int  side = int(std::ceil(2 * (layout.radius + BANK + 2) / CELL));
	auto mesh = std::make_shared<MeshData>();
	auto at   = [&](int i) { return (i - side / 2.0) * CELL; };
	std::vector<double> y(size_t(side + 1) * size_t(side + 1));
	for (int r = 0; r <= side; r++)
		for (int c = 0; c <= side; c++) y[size_t(r * (side + 1) + c)] = height(at(c), at(r));
	Colour grass = def.wall_color.mixed({0.36, 0.5, 0.26}, 0.75), earth = def.wall_color.darkened(0.1);
	auto corner = [&](int c, int r) {
		auto   h      = [&](int cc, int rr) { return y[size_t(std::clamp(rr, 0, side) * (side + 1) + std::clamp(cc, 0, side))]; };
		Vec3   normal = glm::normalize(Vec3{h(c - 1, r) - h(c + 1, r), 2 * CELL, h(c, r - 1) - h(c, r + 1)});
		Colour colour = earth.mixed(grass, clamp((normal.y - 0.25) * 2.2, 0, 1));
		mesh->points.push_back(glm::vec3(at(c), h(c, r), at(r)));
		mesh->normals.push_back(glm::vec3(normal));
		mesh->uvs.push_back({float(at(c) * 0.2), float(at(r) * 0.2)});
		mesh->colours.push_back({float(colour.r), float(colour.g), float(colour.b), 1.f});
	};
	for (int r = 0; r < side; r++)
		for (int c = 0; c < side; c++) {
			auto cell = {y[size_t(r * (side + 1) + c)], y[size_t(r * (side + 1) + c + 1)], y[size_t((r + 1) * (side + 1) + c)], y[size_t((r + 1) * (side + 1) + c + 1)]};
			if (std::max(cell) < 0) continue;
			for (auto [dc, dr] : {std::pair{0, 0}, {1, 0}, {0, 1}, {1, 0}, {1, 1}, {0, 1}}) corner(c + dc, r + dr);
		}
	auto material            = std::make_shared<Material>(*stage.models.mat({1, 1, 1}, 0.95));
	material->vertex_colour  = true;
	material->snowed_on      = true;
	root.make<MeshNode>("Hill", Form::made(mesh), material);
}

// What nobody walks through: each wall as thick as the bank outside it.
void add_wall(Stage& stage, Node& on, const Dungeon::Wall& wall, Vec2 outward, double height, const Colour& tint) {
	auto body = dungeon_wall(stage.models, {wall.w, height - BASE, wall.d}, tint);
	body->at({wall.x, BASE, wall.z});
	Vec3 thick{wall.w + std::abs(outward.x) * BANK * 0.8, height + 2, wall.d + std::abs(outward.y) * BANK * 0.8};
	body->add_collider(Collider::box(thick, {outward.x * BANK * 0.4, height / 2 + 1 - BASE, outward.y * BANK * 0.4}));
	on.add(std::move(body));
}

void add_roof(Stage& stage, Node& on, double x, double z, double w, double d, double y, const Colour& tint) {
	on.add(floor_slab({w, 0.5, d}, stage.models.tex_mat("stonewall", std::max(w, d) * 0.3, tint.darkened(0.35), 0.95), {x, y + 0.25, z}));
}

}  // namespace

Node& hang_door(Stage& stage, Node& root, const DungeonDef& def, const DungeonLayout::Door& door) {
	auto slab = door_slab(stage.models, DOOR_W, WALL_H - 0.8, def.accent_color);
	slab->at({door.x, BASE, door.z});
	slab->turn_y(door_yaw(door.side));
	return root.add(std::move(slab));
}

DungeonBuilding DungeonBuilding::build(Stage& stage, const DungeonDef& def, const DungeonLayout& layout, const Vec3& origin) {
	Models&         models = stage.models;
	const Colour&   tint   = def.wall_color;
	DungeonBuilding made{.root = stage.root().make<Node>("dungeon_" + def.id, origin)};
	const DungeonLook& look = dungeon_look(def.id);

	for (int i = 0; i < int(layout.rooms.size()); i++) {
		auto&  room = layout.rooms[size_t(i)];
		double top  = ceiling_of(layout, i);
		Node&  node = made.root.make<Node>(fill("room_%d", i));
		made.inside.emplace_back(node);

		node.add(floor_slab({2 * room.hw, FLOOR_H, 2 * room.hd}, models.tex_mat(def.floor_tex, std::max(room.hw, room.hd) * 0.4, tint.lightened(0.22)),
		                    {room.cx, FLOOR_H / 2, room.cz}));
		add_roof(stage, node, room.cx, room.cz, 2 * (room.hw + WALL_T), 2 * (room.hd + WALL_T), top, tint);
		for (auto& wall : Dungeon::wall_segments(layout, i)) {
			Vec2 outward = wall.d == WALL_T ? Vec2{0, wall.z > room.cz ? 1 : -1} : Vec2{wall.x > room.cx ? 1 : -1, 0};
			add_wall(stage, node, wall, outward, top, tint);
		}
		for (auto& door : layout.doors) {  // the wall above the openings of a high hall
			if (door.room != i || top <= CEILING) continue;
			Vec2 out = step_of(door.side);
			Vec3 size{out.x != 0 ? WALL_T : DOOR_W, top - WALL_H, out.x != 0 ? DOOR_W : WALL_T};
			auto lintel = dungeon_wall(models, size, tint);
			lintel->at({door.x, WALL_H, door.z});
			node.add(std::move(lintel));
		}

		Vec3 fire{room.cx + room.hw - 1.4, FLOOR_H, room.cz + room.hd - 1.4};
		auto bowl = brazier(models, def.accent_color);
		bowl->at(fire);
		node.add(std::move(bowl));
		auto& light       = node.make<LightNode>("Fire", LightNode::Point, def.accent_color, 2.2, std::max(room.hw, room.hd) * 1.8);
		light.at(fire + Vec3{0, 1.66, 0});
		light.attenuation = 1;
		furnish(stage, node, look, layout, i, Random(StableHash::fnv31(fill("%s:things:%d", def.id, i))));
		if (layout.is_boss(i)) add_title(node, fill("%s — 보스방", def.name), {room.cx, 4.4, room.cz});
	}

	for (auto& c : layout.corridors) {
		Node& node = c.from == DungeonLayout::OUTSIDE ? made.root.make<Node>("porch") : *made.inside[size_t(c.to)];
		if (c.from == DungeonLayout::OUTSIDE) made.porch = node;
		node.add(floor_slab({c.w, FLOOR_H, c.d}, models.tex_mat(def.floor_tex, 2, tint.lightened(0.14)), {c.x, FLOOR_H / 2, c.z}));
		add_roof(stage, node, c.x, c.z, c.w + (c.along_x ? 0 : 2 * WALL_T), c.d + (c.along_x ? 2 * WALL_T : 0), CEILING, tint);
		for (auto& wall : Dungeon::corridor_walls(c))
			add_wall(stage, node, wall, c.along_x ? Vec2{0, wall.z > c.z ? 1 : -1} : Vec2{wall.x > c.x ? 1 : -1, 0}, CEILING, tint.darkened(0.1));
	}

	for (auto& way : layout.ramps()) {
		auto apron = ramp(DungeonLayout::Ramp::LENGTH, DungeonLayout::Ramp::WIDTH, DungeonLayout::Ramp::RISE, models.tex_mat(def.floor_tex, 1.6, tint.lightened(0.18)), {way.x, 0, way.z});
		apron->turn_y(way.yaw);
		made.root.add(std::move(apron));
	}
	auto frame = [&](Vec2 at, Side side) {
		auto stones = door_frame(models, DOOR_W, WALL_H - 0.6, tint, def.accent_color);
		stones->at({at.x, BASE, at.y});
		stones->turn_y(door_yaw(side));
		made.root.add(std::move(stones));
	};
	for (auto& door : layout.doors) frame({door.x, door.z}, door.side);
	frame(layout.entrance, layout.entrance_side);  // the mouth of the porch, seen from the road

	Vec2 out = step_of(layout.entrance_side), aside{out.y, -out.x};
	for (double side : {-1.0, 1.0}) {
		Vec2 at   = layout.entrance + out * 1.6 + aside * (3.6 * side);
		auto bowl = brazier(models, def.accent_color);
		bowl->at({at.x, 0, at.y});
		made.root.add(std::move(bowl));
	}
	Vec2 title = layout.entrance + out * 0.8;
	add_title(made.root, fill("%s  (레벨 %d부터)", def.name, def.level_min), {title.x, 7.2, title.y});
	raise_hill(stage, made.root, def, layout);
	return made;
}
