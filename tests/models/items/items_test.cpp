#include <gtest/gtest.h>

#include "gallery.h"
#include "models/beings/human.h"
#include "models/items/crop_plant.h"
#include "models/items/held_models.h"
#include "models/items/item_prop.h"
#include "models/items/item_tint.h"
#include "models/items/prop_icons.h"
#include "models/items/prop_kinds.h"
#include "models/items/worn_models.h"
#include "rules/content/game_data.h"
#include "stage.h"

#include <algorithm>
#include <set>

TEST(ItemTint, goes_by_whole_words_first) {
	const Colour none{0, 0, 0, 0};
	struct { const char *id, *like; } cases[] = {
		{"gold_ring", "gold"}, {"iron_swordfish", "iron"}, {"IRON_axe", "iron"}, {"ancient_dragon_scale", "ancient_dragon"}, {"dragon_scale", "dragon"},
		{"crystalline", "crystal"}, {"ice_wall", "frost"}, {"corn_rice_ball", ""}, {"office_key", ""}, {"cult_notice", ""}, {"strawberry", ""}, {"golden_egg", "gold"}, {"", ""}};
	for (auto [id, like] : cases) EXPECT_EQ(ItemTint::tone_of(id, none), ItemTint::tone_of(like, none)) << id;
	EXPECT_EQ(ItemTint::blend({2, 0, 0, 0.5}, "nothing_known", 1), (Colour{2, 0, 0, 0.5})) << "left alone, not even calmed";
	EXPECT_EQ(ItemTint::blend({1, 1, 1, 0.5}, "gold_ring", 9).a, 0.5);
}

TEST(PropKinds, are_told_by_record_and_id) {
	struct { const char *id, *type, *kind; } cases[] = {
		{"seed_carrot", "seed", "seedbag"}, {"carrot", "", "carrot"}, {"crystal_shard", "material", "shard"}, {"gold_bar", "", "ingot"}, {"rice_ball", "food", "riceball"},
		{"return_scroll", "potion", "scroll"}, {"potion_luck", "potion", "potion"}, {"glove_lost", "", "sock"}, {"feathers", "", "feather"}, {"fried_eggs", "food", "bread"},
		{"rubber_band", "accessory", "bracelet"}, {"whatever", "accessory", "ring"}, {"fish_eel", "fish", "fish"}, {"", "", "chunk"}, {"../../etc", "?", "chunk"}, {"당근", "", "chunk"}};
	for (auto [id, type, kind] : cases) {
		Item item;
		item.type = type;
		EXPECT_EQ(PropKinds::kind_of(id, item), kind) << id;
	}
}

TEST(HeldModels, hang_in_hands_until_their_keys_change) {
	Models models;
	auto   body = human(models);
	attach_held(models, *body, "axe:iron:goblin_axe", "shield:steel");
	Node* axe = held_node(*body);
	ASSERT_TRUE(axe);
	EXPECT_EQ(axe->parent()->name, "HandR");
	EXPECT_EQ(held_node(*body, false)->text("shape"), "shield");
	EXPECT_GT(held_length(*axe), 0.5);
	Handle<Node> same = *axe;
	attach_held(models, *body, "axe:iron:goblin_axe", "sword:steel");
	EXPECT_EQ(held_node(*body), same.get()) << "nothing is built again";
	EXPECT_FALSE(held_node(*body, false)) << "no sword in the left hand";

	for (const char* odd : {"none", "none:steel", "", "banana:gold", ":::", "칼:빨강", "../..:x:y:z"}) {
		attach_held(models, *body, "torch:fire", odd);
		attach_held(models, *body, odd, odd);
		EXPECT_FALSE(held_node(*body)) << odd;
		EXPECT_FALSE(held_node(*body, false)) << odd;
	}
	Node nobody;
	attach_held(models, nobody, "sword:steel", "none");
}

TEST(HeldModels, shimmer_where_their_tone_is_not_of_this_world) {
	Models models;
	struct { const char* key; bool shimmers; } cases[] = {
		{"sword:fire", true}, {"axe:ice", true}, {"mace:crystal:moon_mace", true}, {"dagger:dark", true}, {"spear:poison", true}, {"sword:blood", true},
		{"sword:iron", false}, {"mace:wood", false}, {"sword:gold", false}};
	for (auto [key, shimmers] : cases) {
		bool seen = false;
		held_model(models, key)->each([&](Node& node) {
			if (auto* piece = node.as<MeshNode>()) seen |= piece->material->emission_energy > 0 && piece->material->emission.luminance() > 0;
		});
		EXPECT_EQ(seen, shimmers) << key;
	}
}

TEST(ItemProps, that_nobody_drew_differ_by_their_ids) {
	Models models;
	struct { const char *type, *id; } cases[] = {{"fish", "blub"}, {"shield", "aspis"}, {"material", "thingy"}};
	for (auto [type, id] : cases) {
		std::set<double> forms;
		for (char letter = 'a'; letter <= 'p'; letter++) {
			Item item;
			item.id   = std::string(id) + letter;
			item.type = type;
			const Vec3 size = item_prop(models, item.id, item)->bounds().size();
			forms.insert(size.x / size.y);
		}
		EXPECT_EQ(forms.size(), 4u) << type;
	}
}

TEST(WornModels, lie_close_and_give_hair_and_skirt_back) {
	Models models;
	auto   body = human(models, {.female = true});
	const Bounds bare = body->bounds();
	PerSlot<std::string> suit, odd;
	suit[GearSlot::Body] = "plate:dark", suit[GearSlot::Head] = "helm:dark", suit[GearSlot::Hands] = "gauntlet:dark", suit[GearSlot::Feet] = "boots:dark";
	attach_gear(models, *body, suit);
	for (const char* hidden : {"Skirt", "HairLong"}) EXPECT_FALSE(body->find(hidden)->visible) << hidden;
	for (const char* pivot : {"Torso", "ArmL", "ArmR", "LegL", "LegR"}) EXPECT_TRUE(body->find(pivot)->child("Worn body")) << pivot;
	EXPECT_GT(body->bounds().low.y, bare.low.y - 0.01) << "boots don't sink into the ground";

	odd[GearSlot::Body] = "helm:steel", odd[GearSlot::Head] = "helm", odd[GearSlot::Hands] = "장갑:?:", odd[GearSlot::Feet] = "boots:of_another_world";
	attach_gear(models, *body, odd);
	EXPECT_TRUE(body->find("LegL")->child("Worn feet"));
	EXPECT_FALSE(body->find("Torso")->child("Worn body"));
	attach_gear(models, *body, {});
	body->each([](Node& node) { EXPECT_FALSE(node.name.starts_with("Worn")) << node.name; });
	for (const char* shown : {"Skirt", "HairLong"}) EXPECT_TRUE(body->find(shown)->visible) << shown;
}

TEST(CropPlant, grows_and_bears_fruit) {
	Models models;
	for (const char* crop : {"carrot", "corn", "tomato", "no_such_plant"}) {
		double last = 0;
		for (int stage : {0, 1, 2}) {
			auto plant = crop_plant(models, crop, {}, stage, false);
			EXPECT_GT(plant->bounds().high.y, last + 0.05) << crop << stage;
			EXPECT_FALSE(plant->find("ItemProp"));
			last = plant->bounds().high.y;
		}
		EXPECT_TRUE(crop_plant(models, crop, {}, 2, true)->find("ItemProp")) << crop;
	}
	EXPECT_FALSE(crop_plant(models, "", {}, 99, true)->find("ItemProp"));
}

namespace {

struct Studio : testing::Test {
	static inline std::unique_ptr<Proving::Screen> screen;
	static void SetUpTestSuite() { screen = std::make_unique<Proving::Screen>(256, 256); }
	static void TearDownTestSuite() { screen.reset(); }
	void SetUp() override {
		if (!*screen) GTEST_SKIP() << "no display";
		data.load_all();
		renderer = std::make_unique<Renderer>();
		photographs = std::make_unique<PropIcons>(models, icons, *renderer);
	}
	GameData  data{{PACKAGE_DIR, "/nowhere"}};
	Models    models{PACKAGE_DIR};
	Icons     icons{PACKAGE_DIR};
	std::unique_ptr<Renderer>  renderer;
	std::unique_ptr<PropIcons> photographs;
};

// How different two pictures are where either of them shows something, 0..1.
double difference(const Texture& a, const Texture& b) {
	double sum = 0, seen = 0;
	for (size_t i = 0; i < a.rgba.size(); i += 4) {
		const int cover = a.rgba[i + 3], other = b.rgba[i + 3];
		seen += std::max(cover, other);
		for (size_t c = 0; c < 3; c++) sum += std::abs(a.rgba[i + c] * cover - b.rgba[i + c] * other) / 255.0 / 3;
		sum += std::abs(cover - other);
	}
	return sum / std::max(seen, 1.0);
}

}  // namespace

TEST_F(Studio, photographs_every_item_whole_and_none_like_another) {
	constexpr int SIDE = 40;  // as the bag shows them
	std::vector<std::pair<std::string, Texture>> taken;
	for (const Item& item : data.items) {
		Texture photo = photographs->photograph(item.id, item, SIDE);
		double  cover = 0, edge = 0;
		for (int i = 0; i < SIDE; i++) {
			for (int k = 0; k < SIDE; k++) cover += photo.get(i, k).a;
			edge = std::max({edge, photo.get(i, 0).a, photo.get(i, SIDE - 1).a, photo.get(0, i).a, photo.get(SIDE - 1, i).a});
		}
		EXPECT_GT(cover / SIDE / SIDE, 0.05) << item.id << " is hardly to be seen";
		EXPECT_LT(edge, 0.3) << item.id << " is cut off";
		for (const auto& [id, other] : taken) EXPECT_GT(difference(photo, other), 0.012) << item.id << " looks like " << id << ": give it a row in held_models, worn_models or prop_shapes";
		taken.emplace_back(item.id, std::move(photo));
	}
}

TEST_F(Studio, puts_photographs_into_the_pictures_that_were_handed_out) {
	Item carrot = data.items["carrot"];
	auto icon   = icons.item_icon("carrot", carrot);
	ASSERT_TRUE(icon);
	EXPECT_EQ(icon, icons.item_icon("carrot", carrot));
	EXPECT_EQ(photographs->waiting(), 1);
	const int before = icon->revision;
	while (photographs->waiting()) EXPECT_GE(photographs->take(), 1);
	EXPECT_GT(icon->revision, before);
	EXPECT_EQ(icons.item_icon("carrot", carrot), icon);
	EXPECT_EQ(photographs->waiting(), 0);

	carrot.type = "potion";  // as if somebody had changed the record in the workshop
	carrot.crop = "";
	EXPECT_EQ(icons.item_icon("carrot", carrot), icon);
	EXPECT_EQ(photographs->waiting(), 1);
	EXPECT_FALSE(icons.item_icon("", carrot));
	for (const char* odd : {"../../x", "검은:것", "a/b"}) EXPECT_TRUE(icons.item_icon(odd, {})) << odd;
	while (photographs->waiting()) photographs->take();

	for (int i = 0; i < 700; i++) icons.item_icon("stranger" + std::to_string(i), {});
	EXPECT_LE(photographs->waiting(), static_cast<int>(PropIcons::MOST)) << "other players can't fill the memory";
}
