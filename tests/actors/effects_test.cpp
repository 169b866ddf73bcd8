#include "actors/effects/effects.h"

#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"
#include "models/models.h"
#include "rules/land/terrain.h"
#include "rules/settings/platform.h"

#include <gtest/gtest.h>

namespace {

constexpr double FLOOR = 50;  // m, far above the land: a storey of a tower

struct Arena {
	Scene    scene;
	Terrain  terrain;
	Models   models;
	Hardware hardware;
	Platform platform{Folders{}, hardware};
	std::unique_ptr<Effects> effects;
	Node&    hero = scene.root().make<Node>("Hero", Vec3{-6, FLOOR + 0.9, 0});

	explicit Arena(double juice = 1, bool light = false) {
		platform.juice_level = juice;
		platform.light_gfx = models.light = light;
		scene.root().make<StaticBody>("Floor", std::vector<Collider>{Collider::box({40, 1, 40})}, Vec3{0, FLOOR - 0.5, 0});
		scene.root().make<CharacterBody>("Wolf", 1.0, 0.4, Vec3{0, FLOOR + 0.5, 0});
		effects = std::make_unique<Effects>(scene, terrain, models, platform);
		effects->build();
	}
	void run(double seconds) {
		for (int i = 0; i < std::lround(seconds * 60); i++) {
			effects->tick(1 / 60.0);
			scene.update(1 / 60.0);
		}
	}
	std::vector<Node*> seen(std::string_view name) {
		std::vector<Node*> out;
		scene.root().find("Effects")->each([&](Node& node) {
			auto* batch   = node.as<BatchNode>();
			auto* emitter = node.as<EmitterNode>();
			bool  shows   = batch ? !batch->instances().empty() : emitter ? emitter->bursting() : node.visible;
			if (node.name == name && shows) out.push_back(&node);
		});
		return out;
	}
	// Where the pieces of a batch are.
	std::vector<Vec3> pieces(std::string_view name) {
		std::vector<Vec3> out;
		for (auto& piece : scene.root().find_as<BatchNode>(name)->instances()) out.emplace_back(piece.place()[3]);
		return out;
	}
	void kill_wolf() {
		Vec3 middle{0, FLOOR + 0.5, 0};
		effects->burst("skill_burst", middle);
		effects->burst("slam_dust", middle);
		effects->ring(middle, 2);
		effects->nova(middle, 4, {1, 0.5, 0});
		effects->flash_light(middle, {1, 0.5, 0}, 3);
		effects->scorch(middle, 2, {0.2, 0.1, 0.1}, 1);
		effects->level_pillar(middle);
		effects->trail_push({1, FLOOR + 1, 0}, {0, FLOOR + 1, 0}, {});
		effects->trail_push({1, FLOOR + 2, 0}, {0, FLOOR + 2, 0}, {});
		effects->remains(middle, {0.5, 0.5, 0.5}, "beast", "forest_wolf");
		effects->motes(middle, hero, 300, 50);
		run(1 / 60.0);
	}
};

}  // namespace

TEST(Effects, show_a_kill_where_it_happened_and_leave_nothing) {
	struct { const char* name; size_t count; double lasts; } shown[] = {
		{"WeaponTrail", 1, 0.18}, {"ImpactLight", 2, 0.18}, {"Ring", 2, 0.38}, {"Nova", 1, 0.55}, {"Motes", 1, 0.8},
		{"Sparks", 2, 0.85}, {"LevelPillar", 1, 1.2}, {"Remains", 1, 6}, {"GroundMarks", 1, 8},
	};
	for (auto& s : shown) {
		Arena a;
		int   nodes = a.scene.node_count();
		a.kill_wolf();
		a.run(0.06);
		EXPECT_EQ(a.seen(s.name).size(), s.count) << s.name;
		a.run(s.lasts - 0.16);
		EXPECT_FALSE(a.seen(s.name).empty()) << s.name << " ends too soon";
		a.run(0.15);
		EXPECT_TRUE(a.seen(s.name).empty()) << s.name << " stays";
		EXPECT_EQ(a.scene.node_count(), nodes);
	}
}

// Effects must lie on the floor on which the wolf stands: not on the land far below, and not at the height of its
// belly.
TEST(Effects, find_the_floor_below_a_body) {
	Arena a;
	a.kill_wolf();
	for (Node* ring : a.seen("Ring")) EXPECT_NEAR(ring->world_at().y, FLOOR + 0.06, 1e-6);
	EXPECT_NEAR(a.seen("GroundMarks")[0]->bounds().high.y, FLOOR + 0.04, 1e-4);
	a.run(0.7);
	ASSERT_FALSE(a.pieces("Motes").empty());
	for (Vec3 orb : a.pieces("Motes")) EXPECT_LT(glm::distance(orb, a.hero.world_at()), 2.5);
	a.run(3);
	for (Vec3 piece : a.pieces("Remains")) EXPECT_NEAR(piece.y, FLOOR, 1e-6);
}

TEST(Effects, show_with_effects_off_only_what_one_has_to_know) {
	Arena a(0);
	a.kill_wolf();
	for (const char* name : {"WeaponTrail", "ImpactLight", "Ring", "Nova", "Motes", "Sparks", "LevelPillar"}) EXPECT_TRUE(a.seen(name).empty()) << name;
	EXPECT_FALSE(a.seen("Remains").empty());
	EXPECT_FALSE(a.seen("GroundMarks").empty());
}

TEST(Effects, leave_the_line_of_a_blade_in_a_body_and_light_round_it) {
	struct { const char* what; void (*play)(Effects&, const Vec3&); const char* shows; double lasts; } cases[] = {
		{"cut", [](Effects& e, const Vec3& at) { e.stroke("slash", at, {}, 2); }, "WeaponTrail", 0.26},
		{"thrust", [](Effects& e, const Vec3& at) { e.stroke("spike", at, {}, 0); }, "WeaponTrail", 0.26},
		{"fire from the hand", [](Effects& e, const Vec3& at) { e.skill(at + Vec3{1, 0, 0}, at, "fire", 3, {}); }, "WeaponTrail", 0},
		{"thrown fire", [](Effects& e, const Vec3& at) { e.skill(at + Vec3{4, 0, 0}, at, "fire", 3, {}); }, "WeaponTrail", 0.26},
		{"light", [](Effects& e, const Vec3& at) { e.flash_light(at, {1, 0.5, 0}, 3); }, "GroundMarks", 0.18},
	};
	for (auto& c : cases) {
		Arena a;
		c.play(*a.effects, {0, FLOOR + 0.5, 0});
		a.run(0.05);
		EXPECT_EQ(a.seen(c.shows).size(), c.lasts > 0) << c.what;
		a.run(c.lasts);
		EXPECT_TRUE(a.seen(c.shows).empty()) << c.what;
	}
}

TEST(Effects, take_the_place_of_the_oldest_when_all_are_busy) {
	Arena a;
	for (int i = 0; i < 40; i++) {
		Vec3 at{i * 0.5, FLOOR + 0.5, 0};
		a.effects->burst("death_poof", at);
		a.effects->ring(at, 1);
		a.effects->remains(at, {}, "slime", "slime");
		a.effects->motes(at, a.hero, 1000, 0);
		a.effects->scorch(at, 1, {}, 0);
		a.run(1 / 60.0);
	}
	a.run(0.1);
	struct { const char* name; size_t count; } shown[] = {{"Sparks", 10}, {"Ring", 3}};
	for (auto& s : shown) EXPECT_EQ(a.seen(s.name).size(), s.count) << s.name;
	for (Node* ring : a.seen("Ring")) EXPECT_GE(ring->world_at().x, 18.5);
	EXPECT_EQ(a.pieces("Remains").size(), 12u * 7u);
	EXPECT_LE(a.pieces("Motes").size(), 24u);
}

TEST(Effects, let_orbs_end_where_their_earner_was) {
	Arena a;
	auto  passer_by = std::make_unique<Node>("Friend", Vec3{5, FLOOR, 0});
	Node& who       = a.scene.root().add(std::move(passer_by));
	a.effects->motes({0, FLOOR, 0}, who, 300, 0);
	a.run(0.4);
	who.remove_now();
	a.run(0.33);
	for (Vec3 orb : a.pieces("Motes")) EXPECT_LT(glm::distance(orb, Vec3{5, FLOOR, 0}), 2.5);
	a.run(0.2);
	EXPECT_TRUE(a.pieces("Motes").empty());
}
