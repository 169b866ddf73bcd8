#include "rules/gear/item_slots.h"

#include <gtest/gtest.h>

using namespace ItemSlots;

namespace {

// Lists the cells that hold something: "9:herb99 10:herb52".
std::string read(const Layout& layout) {
	std::string out;
	for (size_t i = 0; i < layout.size(); i++)
		if (!is_empty(layout[i])) out += (out.empty() ? "" : " ") + std::to_string(i) + ":" + layout[i].id + std::to_string(layout[i].count);
	return out;
}

Item item(const char* id, const char* type, int grade, int heal = 0) {
	Item made;
	made.id = id, made.type = type, made.grade = grade, made.heal = heal;
	return made;
}

}  // namespace

TEST(ItemSlots, keep_their_places_as_far_as_the_bag_covers_them) {
	BagSlot a60{"a", 60}, a50{"a", 50}, none, b1{"b", 1};
	struct { Layout saved; Inventory bag; BagSlot held; std::string cells; size_t size = 45; } cases[] = {
		{{}, {{"a", 250}}, {}, "9:a99 10:a99 11:a52"},
		{{none, a60, b1, a50}, {{"a", 80}}, {}, "1:a60 3:a20"},
		{{a60, a50}, {{"a", 40}}, {}, "0:a40"},
		{{b1, none, none}, {{"b", 3}, {"new", 1}}, {}, "0:b3 9:new1"},  // new things are added to a quick slot that has them already, but never put into an empty one
		{{{"a", 150}}, {{"a", 150}}, {}, "0:a99 9:a51"},
		{{a60}, {{"a", 70}}, {"a", 30}, "0:a40"},                        // the other 30 are in the player's hand
	};
	for (auto& c : cases) {
		Layout layout = normalize(c.saved, c.bag, c.held);
		EXPECT_EQ(read(layout), c.cells);
		EXPECT_EQ(layout.size(), c.size);
	}
	Layout full(45, BagSlot{"b", 99});
	full.front() = {};
	EXPECT_EQ(normalize(full, {{"b", 44 * 99}, {"c", 1}}).size(), 54u);
	EXPECT_LT(normalize({}, {{"a", INT64_MAX}, {"b", 2}}).size(), 100u);  // a spoiled save
}

TEST(ItemSlots, move_by_hand_without_losing_any) {
	Layout layout = normalize({{"a", 50}, {"b", 7}}, {{"a", 50}, {"b", 7}});
	BagSlot hand = take(layout, 1, true);
	EXPECT_EQ(hand.count, 4);
	hand = place_one(layout, 2, hand);
	EXPECT_EQ(hand.count, 3);
	EXPECT_EQ(place_one(layout, 0, hand).count, 3);   // the cell holds something else, so nothing can be put there
	EXPECT_EQ(place(layout, 99, hand).count, 3);      // there is no such cell
	hand = place(layout, 0, hand);                    // swaps
	EXPECT_EQ(hand.id, "a");
	EXPECT_EQ(read(layout), "0:b3 1:b3 2:b1");
	EXPECT_EQ(place(layout, 20, {"a", 120}).count, 21);
	give_back(layout, hand);
	EXPECT_EQ(read(layout), "0:b3 1:b3 2:b1 9:a50 20:a99");
}

TEST(ItemSlots, save_no_empty_end) {
	EXPECT_TRUE(to_save(normalize({}, {})).empty());
	Layout layout(45);
	layout[20] = {"a", 1};
	EXPECT_EQ(to_save(layout).size(), 21u);
}

TEST(ItemSlots, tidy_by_kind_and_grade_but_leave_the_quick_slots) {
	Table<Item> items;
	items.replace({item("bread", "food", 1, 20), item("old", "weapon", 2), item("new", "weapon", 5), item("potion_elixir", "potion", 9, 500), item("potion", "potion", 1, 30)});
	Layout layout(45);
	layout[4]  = {"bread", 40};
	layout[12] = {"thing", 1};  // an item that the content doesn't have
	layout[20] = {"bread", 70};
	layout[30] = {"old", 1};
	layout[40] = {"new", 1};
	EXPECT_EQ(read(tidy(layout, items)), "4:bread99 9:new1 10:old1 11:bread11 12:thing1");

	layout[1]  = {"potion", 3};
	layout[33] = {"potion_elixir", 1};
	fill_owner_slots(layout, items);
	EXPECT_EQ(id_at(layout, FOOD_INDEX) + " " + id_at(layout, POTION_INDEX), "potion_elixir potion");
	Layout filled = layout;
	fill_owner_slots(layout, items);
	EXPECT_EQ(read(layout), read(filled));
}
