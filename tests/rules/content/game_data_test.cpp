#include <gtest/gtest.h>
#include "rules/content/game_data.h"
#include "../../temp_folder.h"

namespace {

// Three items, one zone, one villager.
struct Content : TempFolder {
	Content() {
		put_empty_tables();
		put("packaged/data/items.json", R"([{"id": "club", "name": "몽둥이", "price": 5, "type": "weapon"},
			5, {"name": "no id"}, {"id": "apple", "heal": "20"}, {"id": "pear", "price": 1e99}, {"id": "club", "price": 6}])");
		put("packaged/data/zones.json", R"([{"id": "meadow", "color": " #fff ", "x": 3, "level_min": 4},
			{"id": "marsh", "color": "70ad59", "level_min": 4.0, "level_max": 7},
			{"id": "endless", "z": -1e300, "radius": 1e9, "tree": 2e9}, {"id": "hole", "radius": -1e9, "rock": -1}])");
		put("packaged/data/dungeons.json", R"([{"id": "abyss", "x": 1e300}])");
		put("packaged/data/npcs.json", R"([{"id": "smith", "services": " shop, quest ,shop,"}, {"id": "nobody"}])");
		put("packaged/data/monsters.json", R"([{"id": "rat", "gold": [5, 3], "drops": [{"item": "tail", "chance": "often", "count": [4]}, {"item": "ear", "count": []}]}])");
	}
};

std::string ids(const GameData& data) {
	std::string all;
	for (const Item& item : data.items) all += item.id + " ";
	return all;
}

}  // namespace

TEST(GameData, reads_records_as_they_come) {
	Content files;
	const GameData data(files.folders());
	EXPECT_EQ(ids(data), "club apple pear ");
	EXPECT_EQ(data.items["club"].price, 6);
	EXPECT_EQ(data.items["club"].type, "");  // the later record replaces the whole of the earlier
	EXPECT_EQ(data.items["apple"].heal, 20);
	EXPECT_EQ(data.items["apple"].name, "apple");
	EXPECT_GT(data.items["pear"].price, INT64_MAX / 2);
	EXPECT_FALSE(data.items.find("plum"));
	EXPECT_EQ(data.items["plum"].grow, 60);

	EXPECT_EQ(data.zones["meadow"].color, Colour(1, 1, 1));
	EXPECT_FALSE(data.zones["meadow"].levels);
	EXPECT_EQ(data.zones["marsh"].color, Colour(0.44, 0.68, 0.35));
	EXPECT_EQ(data.zones["marsh"].levels, (std::array<int, 2>{4, 7}));
	EXPECT_EQ(data.zones["endless"].origin.z, -20'000);  // places that are too far away are moved nearer, or building the zone would never end
	EXPECT_EQ(data.dungeons["abyss"].x, 20'000);
	EXPECT_EQ(data.zones["endless"].radius, 300);
	EXPECT_EQ(data.zones["endless"].tree, 5000);
	EXPECT_EQ(data.zones["hole"].radius, 1);
	EXPECT_EQ(data.zones["hole"].rock, 0);
	EXPECT_EQ(data.npcs["smith"].services, (std::vector<std::string>{"shop", "quest"}));
	EXPECT_EQ(data.npcs["nobody"].services, (std::vector<std::string>{"quest"}));
	EXPECT_EQ(data.npcs["nobody"].pos.y, 1);

	const Monster& rat = data.monsters["rat"];
	EXPECT_EQ(rat.gold, (Span{3, 5}));
	EXPECT_EQ(rat.drops[0].chance, 0);
	EXPECT_EQ(rat.drops[0].count, (Span{4, 4}));
	EXPECT_EQ(rat.drops[1].count, (Span{1, 1}));
}

TEST(GameData, stands_in_for_what_is_gone) {
	Content files;
	const GameData data(files.folders());
	const Item item = data.items.or_placeholder("sword_of_old");
	EXPECT_EQ(item.desc, "(사라진 물건)");
	EXPECT_EQ(item.name, "sword_of_old");
	EXPECT_TRUE(item.missing);
	EXPECT_EQ(data.dungeons.or_placeholder("x").desc, "(사라진 것)");
}

TEST(GameData, lays_the_overlay_over_the_package) {
	Content files;
	files.put("mods/items.json", R"({"mine": {"id": "other", "price": 1}, "club": {"name": "방망이"}, "apple": {"__deleted": true}, "plum": {"__deleted": true}, "bad": 5, "": {"name": "nobody"}})");
	GameData data(files.folders());
	EXPECT_EQ(ids(data), "club pear mine ");
	EXPECT_EQ(data.items["club"].price, 0);  // a change replaces the whole record, not only the fields that it has
	EXPECT_TRUE(data.is_custom(Kind::Items, "mine"));
	EXPECT_TRUE(data.is_modified(Kind::Items, "apple"));
	EXPECT_FALSE(data.is_custom(Kind::Items, "apple"));

	const Item* before = data.items.find("club");
	std::string told;
	data.data_changed.connect([&](std::string kind) { told += kind + " "; });
	data.reset_entry(Kind::Items, "apple");
	data.set_entry(Kind::Items, "new", *Json::parse(R"({"id": "x", "__deleted": true, "price": 3})"));
	data.delete_entry(Kind::Items, "mine");
	data.set_entry(Kind::Items, " ", Json::map());
	EXPECT_EQ(ids(data), "club apple pear new ");
	EXPECT_EQ(told, "items items items ");
	EXPECT_EQ(before->name, "방망이");  // old records stay for whoever keeps them
}

TEST(GameData, stores_the_overlay_and_loses_nothing_damaged) {
	Content files;
	const std::string broken = "{\"rat\": {\"hp\": 5}, ";
	files.put("mods/monsters.json", broken);
	GameData data(files.folders());
	EXPECT_EQ(data.monsters.size(), 1u);

	data.set_entry(Kind::Items, "new", Json::map());
	data.set_entry(Kind::Monsters, "new", Json::map());
	EXPECT_TRUE(data.save_mods());
	EXPECT_EQ(*SafeFile::load(files.in("mods/items.json")), "{\n\t\"new\": {\n\t\t\"id\": \"new\"\n\t}\n}");
	EXPECT_EQ(*SafeFile::load(files.in("mods/monsters.json.damaged")), broken);
	EXPECT_FALSE(SafeFile::exists(files.in("mods/zones.json")));

	data.reset_kind(Kind::Items);
	EXPECT_TRUE(data.save_mods());
	EXPECT_FALSE(SafeFile::exists(files.in("mods/items.json")));
}

TEST(GameData, keeps_what_another_window_has_stored) {
	Content files;
	GameData one(files.folders()), other(files.folders());
	one.set_entry(Kind::Monsters, "wolf", Json::map());
	one.set_entry(Kind::Items, "cake", Json::map());
	EXPECT_TRUE(one.save_mods());
	other.set_entry(Kind::Items, "bread", Json::map());
	EXPECT_TRUE(other.save_mods());

	one.load_mods();
	EXPECT_TRUE(one.monsters.has("wolf") && one.items.has("cake") && one.items.has("bread"));
	one.delete_entry(Kind::Items, "cake");
	EXPECT_TRUE(one.save_mods());
	other.load_mods();
	EXPECT_FALSE(other.items.has("cake"));
}

TEST(GameData, tells_when_the_overlay_could_not_be_stored) {
	Content files;
	GameData data(files.folders());
	files.put("mods", "a file where the folder should be");
	data.set_entry(Kind::Items, "new", Json::map());
	EXPECT_FALSE(data.save_mods());
	EXPECT_TRUE(data.items.find("new"));
}
