#include <gtest/gtest.h>

#include "engine/scene/things.h"
#include "models/beings/monster.h"

namespace {

constexpr const char* BEASTS[] = {"rabbit", "rodent", "mole", "bat", "wyvern", "dragon", "lizard", "snake", "frog", "slime", "snail", "spider",
	"scorpion", "worm", "bug", "fish", "scarecrow", "bird", "sheep", "boar", "beast", "treant", "fairy", "wisp", "ghost", "zombie", "skeleton",
	"goblin", "orc", "troll", "golem", "machine", "knight", "bandit", "tentacle", "mage"};
constexpr const char* HOVERING = "bat bird dragon wyvern fairy wisp ghost fish";

int pieces(const Node& root) {
	int count = 0;
	const_cast<Node&>(root).each([&](Node& node) { count += node.kind() == Node::Kind::Mesh; });
	return count;
}

}  // namespace

TEST(Monster, is_sorted_by_the_first_word_that_fits) {
	struct { const char *id, *kind; } cases[] = {
		{"Grass_Rabbit", "rabbit"}, {"bone_dragon", "dragon"}, {"sea_serpent", "snake"}, {"guardian", "golem"}, {"goblin_shaman", "goblin"},
		{"pirate", "rodent"}, {"fire_drake", "wyvern"}, {"duel_bot", "knight"}, {"", "beast"}, {"grey_goose", "bird"}, {"sorcerer", "caster"},
	};
	for (auto [id, kind] : cases) EXPECT_EQ(monster_kind(id), kind) << id;
	std::set<std::string_view> kinds;
	for (auto id : BEASTS) kinds.insert(monster_kind(id));
	EXPECT_EQ(kinds.size(), 36u);
}

TEST(Monster, stands_on_the_ground_or_hovers_above_it) {
	Models models;
	for (std::string kind : BEASTS) {
		auto   model = monster(models, kind, {0.5, 0.4, 0.3});
		double feet  = model->bounds().low.y + model->number("foot_offset");
		bool   hovers = std::string(HOVERING).find(kind) != std::string::npos;
		EXPECT_TRUE(hovers ? feet > 0.05 : std::abs(feet) < 1e-9) << kind << " " << feet;
		EXPECT_GT(pieces(*model), 4) << kind;
	}
}

TEST(Monster, has_the_joints_that_poses_turn) {
	Models models;
	struct { const char* kind; std::vector<const char*> joints; } cases[] = {
		{"rabbit", {"LegFL", "LegFR", "LegBL", "LegBR"}},
		{"beast", {"LegFL", "LegFR", "LegBL", "LegBR", "Tail"}},
		{"boar", {"LegFL", "LegFR", "LegBL", "LegBR", "Tail"}},
		{"dragon", {"WingL", "WingR", "LegFL", "LegFR", "LegBL", "LegBR"}},
		{"bird", {"WingL", "WingR", "LegFL", "LegFR", "Tail"}},
		{"skeleton", {"ArmL", "ArmR", "LegL", "LegR"}},
		{"knight", {"ArmL", "ArmR", "LegL", "LegR"}},
		{"golem", {"ArmL", "ArmR", "LegL", "LegR"}},
		{"bandit", {"ArmL", "ArmR", "LegL", "LegR", "Torso", "Head"}},
	};
	for (auto& [kind, joints] : cases) {
		auto body = monster_body(models, kind, {});
		for (auto joint : joints) {
			ASSERT_TRUE(body->find(joint)) << kind << " " << joint;
			EXPECT_EQ(body->find(joint)->turn(), Vec3{0}) << kind << " " << joint;
		}
		// Hanging pieces on a joint must not move them: right and left are still mirror images of each other.
		Bounds all = body->bounds();
		bool armed = std::string("skeleton knight").find(kind) != std::string::npos;
		EXPECT_TRUE(armed || std::abs(all.low.x + all.high.x) < 1e-9) << kind;
	}
}

TEST(Monster, shows_what_is_special_about_single_ones) {
	Models models;
	struct { const char *plain, *special; int more; } cases[] = {
		{"lava_hound", "magma_hound", 1}, {"chainless", "chainless", 0}, {"ghost", "chained_ghost", 5}, {"lizard", "fire_lizard", 3},
		{"drake", "fire_drake", 1}, {"hawk", "phoenix", 1}, {"hawk", "owl", 2}, {"Magma_Hound", "lava_hound", 0}, {"goblin", "goblin_shaman", 1},
	};
	for (auto [plain, special, more] : cases)
		EXPECT_EQ(pieces(*monster(models, special, {})) - pieces(*monster(models, plain, {})), more) << special;
}

TEST(Monster, is_a_boss_when_it_is_far_tougher_than_its_peers) {
	auto among = [](double hp) { return find_bosses({{"a", 5, 10}, {"b", 5, 12}, {"c", 15, 14}, {"d", 5, 200}, {"e", 5, 400}, {"x", 5, hp}, {"far", 40, 999}}); };
	EXPECT_TRUE(among(60).count("x"));
	EXPECT_FALSE(among(59).count("x"));
	EXPECT_FALSE(among(60).count("far")) << "has no peers";
}

TEST(Monster, keeps_a_boss_on_its_feet) {
	Models models(SOURCE_DIR);
	ASSERT_TRUE(models.is_boss("the_admin"));
	ASSERT_FALSE(models.is_boss("grass_rabbit"));
	auto boss = monster(models, "the_admin", {});
	EXPECT_NEAR(boss->bounds().low.y + boss->number("foot_offset"), 0, 0.08) << "only its shine reaches into the ground";
	EXPECT_DOUBLE_EQ(boss->children()[0]->scale().y, 1.55);
}
