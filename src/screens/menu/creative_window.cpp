// Everything that exists, for the owner in creative mode: a click puts some of it into the bag.
#include "core/text.h"
#include "engine/ui/ui.h"
#include "rules/game.h"
#include "rules/gear/item_slots.h"
#include "rules/player/owner_gifts.h"
#include "rules/player/player.h"
#include "rules/settings/creative.h"
#include "rules/settings/screen_layout.h"
#include "screens/menu/item_text.h"
#include "screens/menu/rows.h"
#include "screens/menu/windows.h"
#include "screens/widgets/item_grid.h"
#include "screens/widgets/ui_style.h"

namespace {

struct Shelf {
	Label*    head = nullptr;
	ItemGrid* grid = nullptr;
	std::vector<std::string> ids;  // as they stand in the grid
};

void take(const Desk& desk, const std::string& id) {
	Player& who = desk.game.player;
	bool    given = OwnerGifts::give(who, desk.game.creative, id);
	desk.toast(given ? fill("%s %d개 받았다!", desk.game.data.items.name_of(id), OwnerGifts::STACK) : "크리에이티브를 켜야 받을 수 있어.");
}

}  // namespace

Page creative_window(const Desk& desk) {
	auto shelf = std::make_shared<Shelf>();
	Page page{
		.title = "무기 목록",
		.field = "찾기 — 무기 이름 (예: 검, 활)",
		.build = [&desk, shelf](Element& room) {
			shelf->head = &room.add<Label>("", UiStyle::text(Tok::BODY, Tok::INK_TITLE, Align::Start, true));
			const ItemGrid::Fit cells = ItemGrid::fit(desk.ui, 48, ItemSlots::COLS, ScreenLayout::panel_rect(desk.ui.size()).size.x - 40);
			shelf->grid = &room.add<ItemGrid>(cells.columns, cells.size);
			shelf->grid->pressed = [&desk, shelf = shelf.get()](int index, ItemGrid::Press) { take(desk, std::string(shelf->ids[size_t(index)])); };
		},
		.refits = true,
		.rows = [&desk, shelf](const Page::Asked& asked) {
			std::vector<ItemCell> cells;
			shelf->ids.clear();
			for (const Item* item : OwnerGifts::catalog(desk.game.data.items, asked.tab, asked.text)) {
				shelf->ids.push_back(item->id);
				cells.push_back(ItemText::cell(desk, *item, 1));
			}
			shelf->head->text = fill("여기 보이는 것 %d개 — 칸을 누르면 그 물건이 가방에 가득 들어온다.", cells.size());
			shelf->grid->show(std::move(cells));
			return std::vector<Page::Row>{};
		},
	};
	for (auto& tab : OwnerGifts::TABS) page.tabs.push_back({tab.key, tab.label});
	return page;
}
