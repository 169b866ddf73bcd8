#include "engine/scene/bodies.h"
#include "engine/scene/scene.h"
#include "engine/scene/things.h"

#include <gtest/gtest.h>

namespace {

struct Diary : Node {
	Diary(std::string name, std::string& page) : Node(std::move(name)), page(page) { wants(EachFrame | EachStep); }
	void enter() override { page += name + " in, "; }
	void leave_scene() override { page += name + " out, "; }
	void update(double) override { page += name + ", "; }
	std::string& page;
};

}  // namespace

TEST(Node, composes_places_and_can_stand_in_the_world_despite_its_parent) {
	Scene scene;
	Node& house = scene.root().make<Node>("House", Vec3{10, 0, 0});
	house.turn_y(PI / 2);
	house.scale({2, 1, 1});
	Node& door = house.make<Node>("Door", Vec3{1, 0, 0});
	EXPECT_LT(glm::length(door.world_at() - Vec3{10, 0, -2}), 1e-12);
	house.at({0, 5, 0});
	EXPECT_LT(glm::length(door.world_at() - Vec3{0, 5, -2}), 1e-12);
	door.world_at({3, 3, 3});
	EXPECT_LT(glm::length(door.world_at() - Vec3{3, 3, 3}), 1e-12);
	door.free_of_parent(true);
	door.at({7, 7, 7});
	house.at({100, 0, 0});
	EXPECT_EQ(door.world_at(), (Vec3{7, 7, 7}));
	door.turn_x(-1.87);
	EXPECT_EQ(door.turn().x, -1.87);
}

TEST(Node, is_updated_in_order_and_stays_valid_until_the_frame_ends) {
	std::string page;
	Scene       scene;
	Node&       a = scene.root().make<Diary>("a", page);
	a.make<Diary>("b", page);
	Handle<Node> c = scene.root().make<Diary>("c", page);
	c->join("monster");
	c->make<Node>("lantern").join("light");
	EXPECT_EQ(page, "a in, b in, c in, ");
	page.clear();
	scene.update(0.1);
	EXPECT_EQ(page, "a, b, c, ");

	c->leave("monster");
	EXPECT_TRUE(scene.group("monster").empty());
	c->join("monster");
	EXPECT_EQ(scene.group("monster").size(), 1u);

	c->remove_later();
	EXPECT_TRUE(c);
	EXPECT_TRUE(c->going());
	EXPECT_TRUE(scene.group("monster").empty());
	EXPECT_TRUE(scene.group("light").empty()) << "what goes takes its children along";
	EXPECT_EQ(scene.root().find("c"), nullptr);
	page.clear();
	scene.update(0.1);
	scene.end_frame();
	EXPECT_EQ(page, "a, b, c out, ");
	EXPECT_FALSE(c);
	EXPECT_EQ(scene.node_count(), 3);  // the root too
}

TEST(Node, finds_names_depth_first_and_measures_below_itself) {
	Node root("Root");
	root.make<Node>("Torso").make<Node>("Hand").meta("side") = std::string("left");
	root.make<Node>("Hand").meta("side")                     = std::string("right");
	EXPECT_EQ(root.find("Hand")->text("side"), "left");
	EXPECT_EQ(root.child("Hand")->text("side"), "right");
	root.make<MeshNode>("Box", Form::box({2, 2, 2}), nullptr, Vec3{5, 0, 0}, Vec3{0, 45, 0});
	EXPECT_NEAR(root.bounds().high.x, 5 + std::sqrt(2.0), 1e-9);
}

TEST(Scene, rays_and_slides_see_moved_bodies_at_once) {
	Scene scene;
	auto& floor = scene.root().make<StaticBody>("Floor", std::vector{Collider::box({20, 1, 20})}, Vec3{0, -0.5, 0});
	auto& hero  = scene.root().make<CharacterBody>("Hero", 1.8, 0.4, Vec3{0, 0.95, 0});
	for (int i = 0; i < 30; i++) {
		if (!hero.on_floor()) hero.velocity.y -= 9.8 / 60;
		hero.slide(1.0 / 60);
	}
	EXPECT_TRUE(hero.on_floor());
	EXPECT_NEAR(hero.at().y, 0.9, 0.02);

	auto hit = scene.ray({5, 5, 0}, {5, -5, 0});
	ASSERT_TRUE(hit);
	EXPECT_EQ(hit->node, &floor);
	EXPECT_NEAR(hit->at.y, 0, 1e-3);
	floor.at({0, 1.5, 0});
	EXPECT_NEAR(scene.ray({5, 5, 0}, {5, -5, 0})->at.y, 2, 1e-3);
	EXPECT_FALSE(scene.ray({5, 5, 0}, {5, -5, 0}, {&floor}));
	floor.solid(false);
	EXPECT_FALSE(scene.ray({5, 5, 0}, {5, -5, 0}));
	floor.solid(true);
	floor.visible = false;
	EXPECT_TRUE(scene.ray({5, 5, 0}, {5, -5, 0})) << "what is hidden still blocks the way";
	Node& tower = scene.root().make<Node>("Tower");
	tower.make<StaticBody>("Roof", std::vector{Collider::box({2, 1, 2})}, Vec3{5, 4, 0});
	floor.remove_later();
	EXPECT_TRUE(scene.ray({5, 9, 0}, {5, -5, 0}));
	tower.remove_later();
	EXPECT_FALSE(scene.ray({5, 9, 0}, {5, -5, 0}));
}

TEST(Scene, draws_bodies_between_two_steps_and_nowhere_else) {
	Scene scene;
	auto& bird = scene.root().make<CharacterBody>("Bird", 1.8, 0.4, Vec3{3, 9, 0});
	auto& jumper = scene.root().make<CharacterBody>("Warped", 1.8, 0.4, Vec3{-3, 9, 0});
	scene.step(1.0 / 60);
	bird.velocity = jumper.velocity = {6, 0, 0};
	bird.slide(1.0 / 60);
	jumper.slide(1.0 / 60);
	jumper.at({50, 9, 0});  // the game puts it there: no way between both places may be shown
	Vec3 exact = bird.at();
	scene.show_between(0.25);
	EXPECT_NEAR(bird.at().x, 3.025, 1e-9);
	EXPECT_EQ(jumper.at().x, 50);
	scene.show_exact();
	EXPECT_EQ(bird.at(), exact);
	bird.remove_now();
	scene.show_between(0.5);  // a body that was removed must be forgotten here as well
}
