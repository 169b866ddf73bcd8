#include "world/village/town_buildings.h"

#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "models/places/house.h"
#include "rules/land/village_buildings.h"
#include "world/land/zone_decor.h"
#include "world/stage.h"
#include "world/village/lamps.h"
#include "world/village/signs.h"

namespace {

// A building while it is being built. All places are relative to its origin.
struct Site {
	const VillageBuilding& plan;
	Models&                models;
	StaticBody&            body;
	Bricks                 bricks, small;  // the latter's pieces are seen only from near by
	MaterialRef            wall, floor, roof, wood, pane, blind;

	MeshNode& box(const Vec3& size, const MaterialRef& material, const Vec3& at) { return bricks.box(size, material, at); }
	void      solid(const Vec3& size, const MaterialRef& material, const Vec3& at) {
        box(size, material, at);
        body.add_collider(Collider::box(size, at));
	}
	MaterialRef paint(const Colour& colour, double roughness = 0.85) { return models.mat(colour, roughness); }
};

// A window, visible from both sides of its wall; z goes through the wall.
void cut_window(Site& site, const Vec3& at, double turn, double wide, double high, double thick) {
	Node& hole = site.body.make<Node>("Window", at);
	hole.turn_y(radians(turn));
	Bricks on(site.models, hole);
	on.box({wide, high, thick + 0.04}, site.pane);
	const double inward = glm::dot(turn_matrix({0, radians(turn), 0}) * Vec3{0, 0, 1}, Vec3{-at.x, 0, -at.z}) < 0 ? -1 : 1;
	on.box({wide, high, 0.02}, site.blind, {0, 0, inward * (thick / 2 + 0.03)});  // from inside one can't look out through it, but light comes in
	for (double face : {-1.0, 1.0}) {
		const double z = face * (thick / 2 + 0.04);
		for (double edge : {-1.0, 1.0}) {
			on.box({0.16, high + 0.2, 0.2}, site.wood, {edge * wide / 2, 0, z});
			on.box({wide + 0.4, 0.18, 0.28}, site.wood, {0, edge * high / 2, z});
		}
		on.box({0.07, high, 0.1}, site.wood, {0, 0, z});
		on.box({wide, 0.07, 0.1}, site.wood, {0, 0.1 * high, z});
	}
}

void build_shell(Site& site) {
	const VillageBuilding& b = site.plan;
	double p = b.pod, front = -b.d / 2 + b.wall / 2;

	site.solid({b.w + 2, p, b.d + 2}, site.floor, {0, p / 2, 0});
	site.solid({b.w, b.h, b.wall}, site.wall, {0, p + b.h / 2, b.d / 2 - b.wall / 2});
	for (double side : {-1.0, 1.0}) {
		double beside_door = (b.w - b.door_w) / 2;
		site.solid({b.wall, b.h, b.d - 2 * b.wall}, site.wall, {side * (b.w / 2 - b.wall / 2), p + b.h / 2, 0});  // fits between the front and the back wall: surfaces in the same place would flicker
		site.solid({beside_door, b.h, b.wall}, site.wall, {side * (b.door_w / 2 + beside_door / 2), p + b.h / 2, front});
		cut_window(site, {side * 0.32 * b.w, p + 0.6 * b.h, front}, 0, 0.14 * b.w, 0.4 * b.h, b.wall);
		for (double along : {-0.22, 0.22}) cut_window(site, {side * (b.w / 2 - b.wall / 2), p + 0.6 * b.h, along * b.d}, 90, 1.5, 0.36 * b.h, b.wall);
		for (double end : {-1.0, 1.0}) site.box({0.5, b.h, 0.5}, site.wood, {side * (b.w / 2 - 0.12), p + b.h / 2, end * (b.d / 2 - 0.12)});
		site.box({0.3, b.door_h, b.wall + 0.24}, site.wood, {side * (b.door_w / 2 + 0.12), p + b.door_h / 2, front});
	}
	if (b.h - b.door_h > 0.05)
		site.solid({b.door_w, b.h - b.door_h, b.wall}, site.wall, {0, p + b.door_h + (b.h - b.door_h) / 2, front});
	// A little lower than the wall above it: two surfaces in the same place would flicker.
	site.box({b.door_w + 1.2, 0.4, b.wall + 0.3}, site.wood, {0, p + b.door_h + 0.18, front});

	site.bricks.wedge({b.w + 1.6, 3.2, b.d + 1.6}, site.roof, {0, p + b.h + 1.6, 0});
	site.box({b.w + 1.8, 0.3, b.d + 1.8}, site.wood, {0, p + b.h + 0.1, 0});
	if (!site.models.light) add_gables(site.bricks, {b.w + 1.6, 3.2, b.d + 1.6}, {0, p + b.h, 0}, site.wall, site.wood);
	site.body.add_collider(Collider::box({b.w, 0.4, b.d}, {0, p + b.h + 0.2, 0}));

	// One sees steps and walks on a ramp.
	for (int i = 0; i < 3; i++) {
		double height = p * (i + 1) / 3;
		site.box({b.door_w + 3, height, 0.8}, site.wall, {0, height / 2, -b.d / 2 - 1.4 - 0.8 * (2 - i)});
	}
	site.body.add_collider(Collider::box({b.door_w + 3, 0.3, 2.48}, {0, 0.15, -b.d / 2 - 2.2}, {radians(-14), 0, 0}));
}

void put_flask(Site& site, const Colour& potion, const Vec3& foot) {
	site.small.ball(0.12, site.paint(potion, 0.4), foot + Vec3{0, 0.11, 0});
	site.small.tube(0.045, 0.035, 0.14, site.paint(potion.lightened(0.35), 0.4), foot + Vec3{0, 0.27, 0});
	site.small.tube(0.04, 0.05, 0.07, site.paint({0.6, 0.44, 0.28}), foot + Vec3{0, 0.36, 0});
}

// Furniture stands where the plan has its obstacles.
void furnish_hall(Site& site, const VillageBuilding::Obstacle& o) {
	double p = site.plan.pod;
	if (o.r >= 0.7) return;  // the notice board
	if (std::abs(o.z - 4.6) < 0.1) {
		site.box({1.6, 0.2, 0.5}, site.wood, {o.x, p + 1.6, o.z});
		site.box({0.1, 2.2, 0.1}, site.wood, {o.x, p + 1.1, o.z});
		site.small.tube(0.36, 0.26, 0.14, site.wood, {o.x, p + 0.07, o.z});
		site.box({1.3, 1.25, 0.06}, site.paint(o.x < -0.1 ? Colour{0.28, 0.42, 0.68} : o.x > 0.1 ? Colour{0.34, 0.56, 0.38} : Colour{0.84, 0.66, 0.3}, 0.95), {o.x, p + 0.96, o.z - 0.28});  // a banner hangs on it
		site.body.add_collider(Collider::box({1.6, 2.2, 0.6}, {o.x, p + 1.1, o.z}));
		return;
	}
	const double r = o.r * 0.74;  // thinner than the plan says, so that the camera can see past it
	site.bricks.tube(r, r, site.plan.h, site.wall, {o.x, p + site.plan.h / 2, o.z});
	site.body.add_collider(Collider::cylinder(r, site.plan.h, {o.x, p + site.plan.h / 2, o.z}));
}

void furnish_shop(Site& site, const VillageBuilding::Obstacle& o) {
	double p = site.plan.pod;
	if (o.z < 2) site.solid({1.9, 1.0, 1.1}, site.wood, {o.x, p + 0.5, o.z});  // counter
	else site.solid({1.1, 2.2, 0.7}, site.wood, {o.x, p + 1.1, o.z});          // shelf
	constexpr Colour GOODS[] = {{0.8, 0.3, 0.3}, {0.35, 0.6, 0.8}, {0.9, 0.75, 0.35}, {0.45, 0.7, 0.45}, {0.7, 0.5, 0.8}};
	for (int i = 0; i < 9 && o.z >= 2; i++)
		put_flask(site, GOODS[i % 5], {o.x - 0.32 + 0.32 * (i % 3), p + 0.38 + 0.62 * (i / 3), o.z - 0.4});
	for (int i = 0; i < 3 && o.z >= 2; i++) site.box({1.0, 0.05, 0.2}, site.wood, {o.x, p + 0.355 + 0.62 * i, o.z - 0.44});
	for (int i = 0; i < 3 && o.z < 2; i++) put_flask(site, GOODS[i], {o.x - 0.5 + 0.45 * i, p + 1, o.z});
}

void furnish_realty(Site& site, const VillageBuilding::Obstacle& o) {
	double p = site.plan.pod;
	if (o.z < 2) {  // desk
		site.solid({1.7, 1.0, 1.1}, site.wood, {o.x, p + 0.5, o.z});
		site.box({0.5, 0.03, 0.36}, site.paint({0.95, 0.93, 0.86}), {o.x, p + 1.02, o.z});
		return;
	}
	site.solid({1.1, 2.2, 0.7}, site.wood, {o.x, p + 1.1, o.z});
	for (double y : {0.5, 1.1, 1.7}) site.box({0.9, 0.06, 0.74}, site.paint({0.9, 0.87, 0.78}), {o.x, p + y, o.z});
}

void furnish_smithy(Site& site, const VillageBuilding::Obstacle& o) {
	double p = site.plan.pod;
	if (o.r > 1.0) {  // forge
		site.solid({2, 1.4, 2}, site.wall, {o.x, p + 0.7, o.z});
		site.small.tube(0.78, 0.62, 0.14, site.paint({0.15, 0.13, 0.13}), {o.x, p + 1.47, o.z});  // coal
		for (int i = 0; i < 7; i++)
			site.small.stone({0.3, 0.2, 0.26}, i % 2 ? site.paint({0.2, 0.17, 0.16}) : site.models.emissive({1, 0.32, 0.1}, 0.9), {o.x + 0.42 * std::cos(0.9 * i), p + 1.56, o.z + 0.42 * std::sin(0.9 * i)}, {0, 50.0 * i, 0});
		site.bricks.flame(0.27, site.models.emissive({1, 0.45, 0.15}, 2.2), {o.x, p + 1.5, o.z});
		const MaterialRef iron = site.paint({0.26, 0.25, 0.26}, 0.6);
		site.bricks.tube(1.0, 0.34, 0.75, iron, {o.x, p + 2.95, o.z});  // the hood, and its flue up to the roof
		site.bricks.tube(0.28, 0.28, site.plan.h - 3.3, iron, {o.x, p + 3.3 + (site.plan.h - 3.3) / 2, o.z});
	} else if (o.r > 0.8) {  // anvil
		const MaterialRef steel = site.paint({0.34, 0.35, 0.39}, 0.4);
		site.bricks.tube(0.4, 0.36, 0.6, site.wood, {o.x, p + 0.3, o.z});
		site.box({0.56, 0.1, 0.44}, steel, {o.x, p + 0.65, o.z});
		site.box({0.34, 0.16, 0.26}, steel, {o.x, p + 0.77, o.z});
		site.box({0.84, 0.2, 0.36}, steel, {o.x - 0.12, p + 0.95, o.z});
		site.small.tube(0.15, 0.02, 0.46, steel, {o.x + 0.52, p + 0.96, o.z}, {0, 0, -90});  // its horn
		site.body.add_collider(Collider::box({1.3, 1.1, 0.6}, {o.x, p + 0.55, o.z}));
	} else {  // barrel
		site.bricks.tube(o.r * 0.85, o.r * 0.85, 0.9, site.wood, {o.x, p + 0.45, o.z});
		site.body.add_collider(Collider::cylinder(o.r, 0.9, {o.x, p + 0.45, o.z}));
	}
}

// A shelf on the back wall, above people's heads or flat against the wall. x, y: from the middle of the floor.
void wall_shelf(Site& site, double x, double y) {
	constexpr Colour JARS[] = {{0.72, 0.36, 0.3}, {0.4, 0.58, 0.66}, {0.84, 0.7, 0.4}, {0.46, 0.6, 0.4}, {0.62, 0.48, 0.66}};
	const Vec3       at{x, site.plan.pod + y, site.plan.d / 2 - site.plan.wall - 0.16};
	site.box({2.0, 0.06, 0.32}, site.wood, at);
	for (int i = 0; i < 7; i++) {
		const double high = 0.2 + 0.05 * ((i * 3 + int(y * 4)) % 4);
		const Vec3   spot = at + Vec3{-0.84 + 0.28 * i, 0.03 + high / 2, 0};
		if ((i + int(y * 2)) % 3) site.bricks.tube(0.09, 0.08, high, site.paint(JARS[(i + int(y * 3)) % 5], 0.5), spot);
		else site.box({0.2, high, 0.2}, site.paint(JARS[(i * 2) % 5], 0.85), spot);
	}
}

void tool_rack(Site& site, double x) {
	constexpr struct { double handle; Vec3 head; } TOOLS[] = {{0.7, {0.26, 0.12, 0.1}}, {0.9, {0.14, 0.3, 0.05}}, {0.6, {0.18, 0.18, 0.12}}, {0.95, {0.34, 0.08, 0.06}}, {0.75, {0.1, 0.34, 0.05}}};
	const Vec3 at{x, site.plan.pod + 2.1, site.plan.d / 2 - site.plan.wall - 0.05};
	site.box({2.4, 0.14, 0.08}, site.wood, at);
	for (int i = 0; i < 5; i++) {
		const Vec3 spot = at + Vec3{-0.96 + 0.48 * i, 0, -0.1};
		site.box({0.05, TOOLS[i].handle, 0.05}, site.paint({0.5, 0.36, 0.22}), spot - Vec3{0, TOOLS[i].handle / 2 - 0.1, 0});
		site.box(TOOLS[i].head, site.paint({0.42, 0.43, 0.47}, 0.4), spot + Vec3{0, 0.1, 0});
	}
}

void furnish_walls(Site& site) {
	const std::string_view id = site.plan.id;
	if (id == "smithy") return tool_rack(site, -0.2 * site.plan.w), tool_rack(site, 0.22 * site.plan.w);
	if (id == "hall") {
		for (double side : {-1.0, 1.0}) {
			const Vec3 at{side * 0.24 * site.plan.w, site.plan.pod + 0.6 * site.plan.h, site.plan.d / 2 - site.plan.wall / 2};
			cut_window(site, at, 0, 1.4, 0.42 * site.plan.h, site.plan.wall);
			const Vec3 cloth{side * 0.38 * site.plan.w, site.plan.pod + 0.56 * site.plan.h, at.z - site.plan.wall / 2 - 0.05};
			site.box({1.3, 0.58 * site.plan.h, 0.05}, site.paint({0.54, 0.2, 0.22}, 0.95), cloth);
			site.box({0.9, 0.5 * site.plan.h, 0.07}, site.paint({0.72, 0.58, 0.34}, 0.95), cloth);
			site.box({0.8, 0.48 * site.plan.h, 0.09}, site.paint({0.54, 0.2, 0.22}, 0.95), cloth);
		}
		return;
	}
	for (double x : {-0.28, 0.0, 0.28})
		for (double y : {1.75, 2.5}) wall_shelf(site, x * site.plan.w, y);
}

void build_notice_board(Site& site) {
	Vec3 at = VillageBuildings::NOTICE_BOARD + Vec3{0, site.plan.pod, 0};
	site.box({0.24, 1.2, 0.24}, site.wood, at + Vec3{0, 0.6, 0});
	site.solid({0.3, 1.7, 2.6}, site.models.tex_mat("plank", 1.2, {0.8, 0.66, 0.44}), at + Vec3{0, 2.0, 0});
	for (int i = 0; i < 4; i++)
		site.box({0.06, 0.34, 0.26}, site.paint({0.96, 0.94, 0.88}), at + Vec3{0.17, 1.5 + 0.7 * (i % 2), -0.8 + 0.55 * i});
	add_sign(site.body, "게시판", VillageBuildings::NOTICE_BOARD + Vec3{1.2, site.plan.pod + 3.0, 0});
}

// With a woven border and a medallion; in a shop before the counter.
void lay_rug(Site& site) {
	const VillageBuilding& b = site.plan;
	const Vec3   middle{0, b.pod, &b == &VillageBuildings::hall() ? 0.6 : -0.14 * b.d};
	const Colour red{0.58, 0.2, 0.22}, gold{0.76, 0.6, 0.34}, blue{0.26, 0.32, 0.44};
	const struct { double less; Colour wool; } borders[] = {{0, blue}, {0.3, gold}, {0.42, red}, {1.0, gold}, {1.08, red}};
	for (int i = 0; auto& border : borders)
		site.box({0.45 * b.w - 2 * border.less, 0.06, 0.4 * b.d - 2 * border.less}, site.paint(border.wool, 0.95), middle + Vec3{0, 0.036 + 0.003 * i++, 0});
	site.bricks.tube(0.95, 0.95, 0.06, site.paint(gold, 0.95), middle + Vec3{0, 0.052, 0});
	site.bricks.tube(0.8, 0.8, 0.06, site.paint(blue, 0.95), middle + Vec3{0, 0.055, 0});
}

constexpr struct {
	std::string_view building;
	void (*furnish)(Site&, const VillageBuilding::Obstacle&);
} FURNITURE[] = {{"hall", furnish_hall}, {"shop", furnish_shop}, {"realty", furnish_realty}, {"smithy", furnish_smithy}};

// Makes stones and planks equally large on long and on short walls.
MaterialRef even(const MaterialRef& shared) {
	auto wall       = std::make_shared<Material>(*shared);
	wall->triplanar = true;
	wall->uv_scale  = Vec3{0.36};
	return wall;
}

Site begin(Models& models, const VillageBuilding& b, StaticBody& body, Node& small) {
	const std::string key = std::string("bld:") + b.id;
	return {
		.plan   = b,
		.models = models,
		.body   = body,
		.bricks = Bricks(models, body),
		.small  = Bricks(models, small),
		.wall   = even(b.stone ? models.tex_mat_varied("stonewall", key, 4, {0.86, 0.84, 0.8}) : models.tex_mat_varied("plank", key, 4, {0.72, 0.56, 0.38})),
		.floor  = models.tex_mat_varied("stonewall", key + ":f", 3, {0.66, 0.62, 0.58}),
		.roof   = models.tex_mat_varied("roof", key + ":r", 6, {0.8, 0.6, 0.55}),
		.wood   = models.tex_mat_varied("plank", key + ":w", 2, {0.42, 0.3, 0.2}),
		.pane   = lit_pane(models),
		.blind  = models.mat_fresh({0.1, 0.12, 0.18}, 0.6),
	};
}

void furnish(Site& site) {
	for (auto& [building, put] : FURNITURE)
		if (building == site.plan.id)
			for (auto& obstacle : site.plan.obstacles) put(site, obstacle);
}

void hang_titles(Site& site) {
	const VillageBuilding& b = site.plan;
	const double over_door = -b.d / 2 - 0.6;
	add_title(site.body, b.title, {0, b.pod + b.h + 3.4, over_door});
	add_title(site.body, b.sub, {0, b.pod + b.h + 2.4, over_door}, 36);
}

// Where the light inside comes from.
void hang_chandelier(Site& site, Node& small) {
	const Vec3 at{0, site.plan.pod + site.plan.h - 1.1, 0};
	site.bricks.tube(0.03, 0.03, 1.1, site.wood, at + Vec3{0, 0.55, 0});
	const Piece chandelier[] = {
		{Hoop, {1.3, 0.1, 1.3},   {0, 0, 0},       {},          ink({0.22, 0.2, 0.2}, 0.6)},
		{Box,  {1.2, 0.05, 0.05}, {0, 0, 0},       {},          ink({0.22, 0.2, 0.2}, 0.6)},
		{Box,  {0.05, 0.05, 1.2}, {0, 0, 0},       {},          ink({0.22, 0.2, 0.2}, 0.6)},
		{Tube, {0.05, 0.2, 0.05}, {0.58, 0.14, 0}, {},          ink({0.93, 0.9, 0.8}), Six},
		{Tube, {0.04, 0.15, 0},   {0.58, 0.31, 0}, {},          glow({1, 0.78, 0.42}, 1.6), Six},
	};
	Bricks(site.models, small.make<Node>("Chandelier", at)).add(chandelier);
}

void light_inside(Stage& stage, const VillageBuilding& b) {
	auto& light = stage.root().make<LightNode>("HouseLight", LightNode::Point, Colour{1, 0.86, 0.68}, 3, 22);
	light.at(b.to_world({0, b.pod + 0.75 * b.h, 0}));
	light.meta("room") = 0.9 * std::hypot(b.w, b.d);
	light.join("house light");
}

// On both sides of the steps.
void set_torches(Stage& stage, const VillageBuilding& b) {
	Models& models = stage.models;
	for (double side : {-1.0, 1.0}) {
		Vec3   at = b.to_world({side * (b.door_w / 2 + 1.2), 0, -b.d / 2 - 2.6});
		Bricks torch(models, stage.root());
		torch.tube(0.12, 0.12, 2.4, models.mat({0.32, 0.24, 0.16}), at + Vec3{0, 1.2, 0});
		torch.tube(0.14, 0.24, 0.2, models.mat({0.2, 0.19, 0.2}, 0.6, 0.5), at + Vec3{0, 2.42, 0});
		torch.flame(0.19, models.emissive({1, 0.55, 0.18}, 1.8), at + Vec3{0, 2.48, 0});
		add_lamp(stage, TORCH, at + Vec3{0, 2.8, 0});
	}
}

void build(Stage& stage, const VillageBuilding& b) {
	auto& body  = stage.root().make<StaticBody>(std::string("bld_") + b.id);
	Node& small = body.make<Node>("Small");
	Site  site  = begin(stage.models, b, body, small);

	build_shell(site);
	if (b.id != std::string_view("smithy")) lay_rug(site);
	furnish(site);
	furnish_walls(site);
	if (&b == &VillageBuildings::hall()) build_notice_board(site);
	hang_titles(site);
	hang_chandelier(site, small);
	show_near(small, 34);
	body.turn_y(b.yaw());
	body.at(b.center);

	stage.sky.show_daylight(site.blind);
	body.each([&](Node& part) {
		if (part.name == "Window") stage.sky.glow_at_night(part, 0.2);
	});
	light_inside(stage, b);
	set_torches(stage, b);
}

}  // namespace

void build_town(Stage& stage) {
	for (auto& building : VillageBuildings::all()) build(stage, building);
}
