#include "../../rules/small_game.h"

#include "core/random.h"
#include "core/text.h"
#include "engine/frame/frame.h"
#include "engine/ui/ui.h"
#include "net/net.h"
#include "net/servers.h"
#include "rules/character/surroundings.h"
#include "rules/dungeon/dungeon_layout.h"
#include "rules/land/terrain.h"
#include "rules/land/world_map.h"
#include "rules/life/shop.h"
#include "screens/menu/satchel.h"
#include "screens/menu/wishes.h"
#include "sound/sfx.h"

#include <gtest/gtest.h>

namespace {

struct Hiker : SmallGame {
	Input        input;
	Window       window{input, {.headless = true}};
	Font         font{""};
	Ui           ui{window, input, font};
	Frame        frame{clock};
	Icons        icons{""};
	Audio        audio{clock, Audio::Device::None};
	Sfx          sfx{audio, frame};
	Surroundings surroundings;
	WorldMap     map;
	Terrain      terrain;
	DungeonLayouts dungeons;
	Wishes       wishes;
	Doors        doors;
	Net          net{*this, surroundings, doors};
	Servers      servers{*this, net, doors};
	Signal<std::string>      toast;
	std::vector<std::string> toasts;
	Satchel      satchel{{ui, *this, frame, icons, sfx, surroundings, map, terrain, dungeons, wishes, net, servers, toast}};

	Hiker() {
		data.load_all();
		player.reset_all();
		toast.connect([this](std::string text) { toasts.push_back(text); });
		satchel.look();
	}

	Counts in_cells() const {
		Counts all = ItemSlots::totals(satchel.cells());
		if (!ItemSlots::is_empty(satchel.held())) all[satchel.held().id] += satchel.held().count;
		return all;
	}
};

bool same(const Counts& a, const Counts& b) {
	if (a.size() != b.size()) return false;
	for (auto& [id, count] : a)
		if (b.get(id, 0) != count) return false;
	return true;
}

}  // namespace

TEST(Satchel, never_loses_doubles_or_invents_anything) {
	Hiker       h;
	Player&     who = h.player;
	Random      dice(7);
	Shop::Sale  sale;
	Json        saved = who.to_save();
	std::vector<const Item*> items;
	for (auto& item : h.data.items) items.push_back(&item);
	auto any  = [&](int64_t below) { return dice.whole(0, below - 1); };
	auto thing = [&]() -> const Item& { return *items[size_t(any(int64_t(items.size())))]; };

	for (int step = 0; step < 100000; step++) {
		int64_t what = any(100);
		if (what < 35) h.satchel.press(int(any(60)) - 2, any(2) ? ItemGrid::Pick : ItemGrid::Split);
		else if (what < 50) who.add_item(thing().id, any(120));
		else if (what < 58) h.satchel.wear(ALL_SLOTS[any(GEAR_SLOTS)]);
		else if (what < 66) h.satchel.chosen = int(any(60)) - 2, h.satchel.use();
		else if (what < 76) {
			const Item& item = thing();
			int64_t     count = 1 + any(who.count_of(item.id) + 1);
			if (auto deal = Shop::sell(who, item, count)) sale = {item.id, count, deal.gold, deal.copies};
		} else if (what < 80) Shop::buy_back(who, std::exchange(sale, {}));
		else if (what < 84) h.satchel.tidy();
		else if (what < 90) h.satchel.put_down();
		else if (what < 98) who.eat_food(ItemSlots::id_at(who.state.bag_slots, ItemSlots::FOOD_INDEX));
		else if (step % 50 == 0) any(2) ? void(saved = who.to_save()) : void(who.from_save(saved));
		h.satchel.look();
		ASSERT_TRUE(same(h.in_cells(), who.inventory)) << "step " << step << ", " << what;
		if (h.toasts.size() > 100) h.toasts.clear();
	}
}

TEST(Satchel, puts_what_one_holds_back_before_it_is_worn_or_used) {
	Hiker h;
	h.player.add_item("club", 2);
	h.satchel.look();
	int at = 0;
	while (ItemSlots::id_at(h.satchel.cells(), at) != "club") at++;
	h.satchel.press(at, ItemGrid::Pick);
	h.satchel.wear(GearSlot::Head);  // the thing goes into the slot where it belongs, whichever slot was pressed
	EXPECT_EQ(h.player.equipment[GearSlot::Hand], "club");
	EXPECT_TRUE(ItemSlots::is_empty(h.satchel.held()));
	h.satchel.wear(GearSlot::Head);
	EXPECT_EQ(h.toasts, (std::vector<std::string>{"몽둥이 입었다!", "그 칸은 비어 있어."}));

	h.player.add_item("scroll");
	h.satchel.look();
	h.surroundings.no_warp = "감옥에서는 못 써";
	for (at = 0; ItemSlots::id_at(h.satchel.cells(), at) != "scroll";) at++;
	h.satchel.chosen = at;
	h.satchel.use();
	EXPECT_EQ(h.player.count_of("scroll"), 1);
	EXPECT_EQ(h.toasts.back(), "지금은 못 써 — 감옥에서는 못 써");
}

TEST(Satchel, a_double_tap_does_not_put_the_old_weapon_on_again) {
	Hiker h;
	h.player.add_item("club");
	h.player.equip_item("club");
	h.player.add_item("sword");
	h.satchel.look();
	h.satchel.chosen = ItemSlots::HOTBAR;
	for (int tap = 0; tap < 2; tap++) h.satchel.use();
	EXPECT_EQ(h.player.equipment[GearSlot::Hand], "sword");

	h.player.add_item("greatsword");  // from level 30
	h.satchel.look();
	for (h.satchel.chosen = 0; h.satchel.target() != "greatsword";) h.satchel.chosen++;
	h.satchel.use();
	EXPECT_EQ(h.satchel.target(), "greatsword") << "who was refused still looks at it";
}
